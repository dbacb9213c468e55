/*
 * Keeps one mastery's level, training and skills, and holds its effects in step with the level.
 * Training, clearing and loading all end in SetLevel, which unlocks skills, swaps the effects and
 * tells listeners. A training is just a flag and an end time that Update compares with the clock,
 * so it goes on while the game is closed. Starting asks MasteryManager whether another mastery
 * trains, and ending reports back to it.
 */
#include "town/masteries/mastery_data.h"

#include <algorithm>

#include "characters/game_player.h"
#include "characters/skills/skill_data.h"
#include "core/files/game_log.h"
#include "core/save/binary_unit.h"
#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "engine/base/enum_words.h"
#include "engine/base/numbers.h"
#include "engine/scene/clock.h"
#include "save/refill_grid.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/mastery_manager.h"
#include "town/masteries/training_info.h"

namespace {

/// The end of a training follows while one runs.
bool list_progress(const auto& save, auto& level, auto& is_training, auto& packed_end) {
    // Writer and reader share this list, so their order can't drift apart. When reading,
    // is_training is already filled when it is tested; without a training the stream holds just
    // the level and the flag.
    return save(level, is_training) && (!is_training || save(packed_end));
}

}  // namespace

MasteryData::MasteryData(const MasteryInfo& definition, const ::TrainingInfo& table)
    : info(definition), training_info(table) {
    // SetLevel dereferences the effects, so they must exist from the start. The constructor
    // doesn't hand them to the hero; SetLevel does.
    create_effects();
    for (std::int32_t i = 0; i < info.NumSkill(); ++i) skills.push_back(info.GetSkill(i).CreateData(*this));
    create_skills_tree();
}

MasteryData::~MasteryData() = default;

// Needs the complete list of skills, because a parent may stand behind its child in the document.
void MasteryData::create_skills_tree() {
    for (const auto& skill : skills) {
        const SkillType parent_type = skill->Info().ParentSkillType();
        if (parent_type == SkillType::Unknown) root_skill = skill.get();
        // A skill that names itself as parent is left unlinked, which keeps the tree free of that
        // loop.
        if (SkillData* const parent = GetSkillData(parent_type); parent && parent != skill.get()) {
            skill->SetParent(parent);
            parent->AddChild(*skill);
        }
        // A new level in one skill can fulfil what another waits for, so the whole list is tried
        // again.
        skill->EventLevelChanged().Connect(connections, [this] { unlock_skills(); });
        skill->EventStatusChanged().Connect(connections, [this] { event_skill_status_changed.Run(); });
    }
}

bool MasteryData::IsMaxLevel() const {
    return level >= info.MaxLevel();
}

void MasteryData::SetLevel(std::int32_t new_level) {
    using enum CharacterEffectsManager::RecalculateMode;
    // With a last level of 5, 7 becomes 5 and -2 becomes 0.
    level = std::max(std::min(new_level, info.MaxLevel()), 0);
    unlock_skills();
    auto& manager = PlayerProfile::GamePlayer().PlayerEffectsManager();
    // The old effects must leave the hero before create_effects destroys their list. Recalculation
    // waits until the new ones are in, so it is asked for once and not with the effects missing.
    manager.RemoveEffects(*effects, DontRecalculate);
    create_effects();
    manager.AddEffects(*effects, Recalculate);
    // Runs last, so listeners find the new level, skills and effects in place.
    event_level_changed.Run(level);
}

void MasteryData::ClearMasteryData() {
    // A running training is dropped here without paying its price back, unlike in BreakTraining.
    is_training_in_progress = false;
    SetLevel(0);
    ResetSkillPoints();
    for (const auto& skill : skills) skill->ForgetViewed();
}

void MasteryData::unlock_skills() {
    for (const auto& skill : skills) skill->TryUnlock();
}

void MasteryData::create_effects() {
    effects = std::make_unique<EffectDataList>(info.Effects().CreateDataList(
        level, CharacterEffectInfo::EffectMagicType::Simple, CharacterGroup::Unknown));
}

SkillData* MasteryData::GetSkillData(SkillType type) const {
    const auto found =
        std::ranges::find(skills, type, [](const auto& skill) { return skill->Info().SkillType(); });
    return found == skills.end() ? nullptr : found->get();
}

std::uint64_t MasteryData::SkillPoints() const {
    std::uint64_t points = 0;
    for (const auto& skill : skills) points += static_cast<std::uint64_t>(skill->SkillPoints());
    return points;
}

void MasteryData::ResetSkillPoints() {
    for (const auto& skill : skills) skill->ResetSkillPoints();
}

bool MasteryData::NeedShowAttentionMark() const {
    return std::ranges::any_of(skills, &SkillData::NeedShowAttentionMark);
}

Price MasteryData::TrainingPrice() const {
    // The row is that of the level being trained: at level 2 it is row 3. A refund equals the
    // payment only while the level stays the same, so price and duration must be read before the
    // level rises.
    return training_info.GetRequirements(level + 1).Price;
}

float MasteryData::TrainingDuration() const {
    return training_info.GetRequirements(level + 1).Duration;
}

std::int64_t MasteryData::training_ticks() const {
    // Whole milliseconds, and few enough that any date can take them.
    const auto milliseconds = engine::ToInteger<std::uint32_t>(TrainingDuration() * 1000.0);
    // A duration that doesn't convert counts as 0, and such a training ends at the next Update.
    // 1.5 seconds become 1500 milliseconds and then one and a half times kTicksPerSecond.
    return milliseconds.value_or(0) * (kTicksPerSecond / 1000);
}

std::int64_t MasteryData::RemainTrainingTime() const {
    if (!is_training_in_progress) return 0;
    // The cap matters when the clock has been set back. For a training of 60 seconds and a clock
    // moved back by an hour, this gives 60 seconds instead of up to 3660.
    return std::min(end_training_time - engine::Clock::UtcNow(), training_ticks());
}

bool MasteryData::TryStartTraining() {
    if (IsMaxLevel() || is_training_in_progress || MasteryManager::TrainingMastery()) return false;
    GamePlayer& hero = PlayerProfile::GamePlayer();
    // Paying is the last condition, so a start refused for another reason costs nothing.
    if (!hero.PlayerInventory().TryBuy(TrainingPrice())) return false;
    is_training_in_progress = true;
    end_training_time = engine::Clock::UtcNow() + training_ticks();
    Metrics::SendCurrencyWastedEvent(TrainingPrice(), Metrics::CurrencyWasteTarget::Training);
    PlayerProfile::SavePlayer(true);
    hero.RunPlayerActionEvent(PlayerActionEvent::StartTraining);
    return true;
}

void MasteryData::BreakTraining() {
    if (!is_training_in_progress) return;
    // The flag alone decides whether a training runs; the old end time may stay behind.
    is_training_in_progress = false;
    PlayerProfile::GamePlayer().PlayerInventory().AddCurrency(TrainingPrice());
    Metrics::SendCurrencyEarnedEvent(TrainingPrice(), Metrics::CurrencyEarnSource::BreakTraining);
    PlayerProfile::SavePlayer(true);
}

void MasteryData::Update() {
    if (!is_training_in_progress) return;
    const std::int64_t now = engine::Clock::UtcNow();
    if (now >= end_training_time) return end_training();
    // The device's clock stood in the future when it began.
    if (const std::int64_t latest_end = now + training_ticks(); end_training_time > latest_end) {
        end_training_time = latest_end;
        PlayerProfile::SaveMastery(true);
    }
}

void MasteryData::end_training() {
    // The flag falls before SetLevel, so listeners to the level see no training any more. The
    // manager is told before saving, because the ended mastery is part of what it saves.
    is_training_in_progress = false;
    SetLevel(level + 1);
    MasteryManager::SetEndedTrainingMastery(*this);
    PlayerProfile::SaveMastery(true);
    GameLog::Message("Mastery training (" + std::string(engine::EnumText(info.Type())) + ") ended at " +
                     RefillGrid::MomentText(engine::Clock::UtcNow()) + ", new level " +
                     std::to_string(level));
}

std::string MasteryData::GetDescription() const {
    if (IsMaxLevel()) return GetCurrentDescription();
    std::string text;
    for (const auto& effect : *effects)
        text += effect->Description() + "\n" + effect->AdditionalDescription() + "\n\n";
    return text;
}

std::string MasteryData::GetCurrentDescription() const {
    std::string text;
    for (const auto& effect : *effects) text += effect->Description() + "\n\n";
    return text;
}

void MasteryData::Save(BinaryUnit& unit) const {
    const std::int64_t packed_end = PackDate(end_training_time);
    list_progress(SaveWriter(unit.Stream()), level, is_training_in_progress, packed_end);
    for (const auto& skill : skills) {
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::Skill);
        // The type goes first, since load_skill needs it to find the skill before handing over the
        // rest of the stream.
        child.Stream().WriteByte(static_cast<std::uint8_t>(skill->Info().SkillType()));
        skill->Save(child);
    }
}

bool MasteryData::Load(BinaryUnit& unit) {
    bool is_whole = load_progress(unit);
    // The &= still calls load_skill after a failure, so one damaged skill doesn't cost the others.
    for (int i = 0; i < unit.NumChildren(); ++i) is_whole &= load_skill(unit.GetChild(i));
    // The level was read straight into its field. Setting it again cuts it to the allowed range
    // and, now that the skills are restored, unlocks them and renews the effects.
    SetLevel(level);
    // There is no next level to train for, which can happen when the saved level reaches or
    // exceeds MaxLevel.
    if (IsMaxLevel()) is_training_in_progress = false;
    return is_whole;
}

bool MasteryData::load_progress(BinaryUnit& unit) {
    std::int64_t packed_end = 0;
    // Reading goes on behind the type byte that the manager has already taken from this stream.
    const bool is_read = list_progress(SaveReader(unit.Stream()), level, is_training_in_progress, packed_end);
    // After a failed read the end time may be missing, so the training is given up.
    is_training_in_progress &= is_read;
    end_training_time = UnpackDate(packed_end);
    return is_read;
}

bool MasteryData::load_skill(BinaryUnit& unit) {
    std::uint8_t type;
    unit.Stream().Seek(0);
    if (unit.Type() != BinaryUnitType::Skill || !unit.Stream().ReadByte(type)) return false;
    SkillData* const skill = GetSkillData(static_cast<SkillType>(type));
    return skill && skill->Load(unit);
}
