#include "windows/dungeon/gui_experience_bar.h"

#include <utility>

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "rules/balance/experience_manager.h"
#include "windows/hero/ui_player.h"

using enum AnimationContainer::PlayMode;
using enum AnimationContainer::PlaySequence;

void GUIExperienceBar::Describe(engine::Fields& fields) {
    fields("levelText", levelText);
    fields("expText", expText);
    fields("sliderAnimation", sliderAnimation);
    fields("sliderTextAnimation", sliderTextAnimation);
    fields("levelUpTextAnimation", levelUpTextAnimation);
    fields("levelUpLightAnimation", levelUpLightAnimation);
}

void GUIExperienceBar::Init(GameEvent::EventConnections& connections) {
    slider_animation_container.AddAnimation(sliderAnimation, Forward, Parallel);
    slider_animation_container.AddAnimation(sliderTextAnimation, Forward, Parallel);
    slider_animation_container.EventComplete().Connect(connections, [this] { on_stretch_end(); });

    level_up_animation.AddAnimation(levelUpTextAnimation, Forward, Parallel);
    level_up_animation.AddAnimation(levelUpLightAnimation, Forward, Parallel);
    level_up_animation.EventComplete().Connect(connections, [this] {
        prepare_stretch();
        slider_animation_container.Play();
    });
}

void GUIExperienceBar::SetStretches(std::vector<RunGains::ExpLevel> all) {
    level_up_data = std::move(all);
    stretch = 0;
    show_level();
    prepare_stretch();
}

void GUIExperienceBar::Play() {
    const RunGains::ExpLevel& first = level_up_data.front();
    if (level_up_data.size() == 1 && first.StartExp == first.EndExp) return event_complete.Run();
    slider_animation_container.Play();
}

void GUIExperienceBar::Skip() {
    stretch = level_up_data.size() - 1;
    show_level();
    prepare_stretch();
    level_up_animation.ToEndValues();
    slider_animation_container.ToEndValues();
    show_number();
}

void GUIExperienceBar::Update() {
    level_up_animation.Update();
    if (!slider_animation_container.IsPlaying()) return;
    slider_animation_container.Update();
    show_number();
}

void GUIExperienceBar::prepare_stretch() {
    const auto [level, start, end] = level_up_data[stretch];
    next_level_exp = ExperienceManager::GetExp(level);
    const auto part = [this](std::uint64_t experience) {
        return next_level_exp == 0 ? 1 : static_cast<float>(experience) / static_cast<float>(next_level_exp);
    };
    sliderAnimation.SetValues(part(start), part(end));
    sliderTextAnimation.SetValues(start, end);
    slider_animation_container.ToStartValues();
    show_number();
}

void GUIExperienceBar::on_stretch_end() {
    if (stretch + 1 == level_up_data.size()) return event_complete.Run();
    ++stretch;
    show_level();
    level_up_animation.Play();
    if (UIPlayer* const figure = UIPlayer::Instance()) figure->PlayLevelUpEffect();
}

void GUIExperienceBar::show_level() {
    GUIParts::SetText(
        levelText, GUIParts::Translated("level") + " " + std::to_string(level_up_data[stretch].PlayerLevel));
}

void GUIExperienceBar::show_number() {
    GUIParts::SetText(expText,
                      std::to_string(sliderTextAnimation.Number()) + "/" + std::to_string(next_level_exp));
}
