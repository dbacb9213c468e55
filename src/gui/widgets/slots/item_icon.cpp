#include "gui/widgets/slots/item_icon.h"

#include <algorithm>
#include <string>

#include "core/assets/assets_manager.h"
#include "core/math/game_random.h"
#include "engine/scene/scene.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "items/equipment/dress_item_info.h"
#include "items/item_data.h"

namespace {

constexpr int kMaxEpicLevel = 8;

/// The sprite that its image waits for. Loads don't end in the order in which they began.
struct AwaitedSprite : engine::Component {
    std::string key;
};

void load_sprite(engine::Image& layer, const std::string& key) {
    auto* found = layer.Object().Find<AwaitedSprite>();
    const engine::Ref awaited = found ? *found : layer.Object().Add<AwaitedSprite>();
    awaited->key = key;
    AssetsManager::LoadAsync<engine::Sprite>(
        key, [image = engine::Ref(layer), awaited, key](LoadResult, const auto& sprite) {
            if (awaited && awaited->key == key) GUIParts::SetSprite(image, sprite);
        });
}

/// Out of step with the icons beside it.
void start_pulse(ImageAlphaAnimation& pulse, engine::Image& layer, float max_alpha, float period) {
    pulse.SetImage(&layer);
    pulse.SetValues(0, max_alpha);
    pulse.SetDuration(period);
    pulse.SetEasingType(EasingFunctions::Type::Sin);
    pulse.SetLooped(true);
    pulse.Play(GameRandom::GetValue(GameRandom::Main));
}

}  // namespace

void ItemIconManager::SetItem(engine::Image* image, const ItemInfo* item) {
    if (!image) return;
    if (auto* awaited = image->Object().Find<AwaitedSprite>()) awaited->key.clear();
    GUIParts::SetSprite(image, item ? item->Icon() : nullptr);
    // In the first frames after the data load the icons are still on their way.
    if (item && !item->Icon() && !item->IconAddress().empty()) load_sprite(*image, item->IconAddress());
    const auto* dress = dynamic_cast<const DressItemInfo*>(item);
    const int epic_level = dress ? dress->EpicLevel() : 0;
    auto* icon = image->Object().Find<ItemIcon>();
    if (epic_level > 0 && icon) {
        icon->SetEpicLevel(epic_level);
    } else if (epic_level > 0) {
        icon = &image->Object().Add<ItemIcon>();
        icon->Init(*image, epic_level);
    }
    if (icon) icon->SetActive(epic_level > 0);
}

void ItemIconManager::Remove(engine::Image& image) {
    if (auto* icon = image.Object().Find<ItemIcon>()) icon->Destroy();
}

void ItemIconManager::ShowQuality(engine::Image* light, const ItemData* item) {
    if (!light) return;
    const bool is_better = item && item->ItemQuality() != ItemQuality::Common;
    light->SetEnabled(is_better);
    if (is_better) light->SetColor(GameGUIBase::GetItemQualityColor(item->ItemQuality()));
}

void ItemIcon::Init(engine::Image& image, int epic_level) {
    engine::Rectangle::For(image.Object());
    background_image = add_layer("EpicBackground");
    black_image = add_layer("EpicBackgroundBlack");
    glow_image = add_layer("EpicBackgroundGlow");
    fit_layers();
    load_sprite(*black_image, "UI/Weapon/WeaponEpic[epic_background_black]");
    load_sprite(*glow_image, "UI/Weapon/EpicIcons[epic_background_glow]");
    start_pulse(black_animation, *black_image, 0.5f, 3.5f);
    start_pulse(glow_animation, *glow_image, 0.1f, 2);
    SetEpicLevel(epic_level);
}

void ItemIcon::SetEpicLevel(int level) {
    level = std::clamp(level, 1, kMaxEpicLevel);
    if (level == current_epic_level) return;
    current_epic_level = level;
    load_sprite(*background_image, "UI/Weapon/EpicIcons[epic_background_" + std::to_string(level) + "]");
}

void ItemIcon::SetActive(bool active) {
    for (engine::Image* layer : layers()) GUIParts::SetActive(layer, active);
    SetEnabled(active);
}

void ItemIcon::Update() {
    black_animation.Update();
    glow_animation.Update();
    if (engine::Rectangle::For(Object()).Size() != fitted_size) fit_layers();
}

void ItemIcon::Destroyed() {
    for (engine::Image* layer : layers())
        if (layer) layer->Object().Destroy();
}

engine::Image& ItemIcon::add_layer(std::string_view name) {
    engine::SceneObject& object = engine::Scene::Create(name, Object().Parent());
    object.SetOrder(Object().Order());  // right behind the icon
    engine::Rectangle::For(object);
    auto& layer = object.Add<engine::Image>();
    layer.SetTakesHits(false);
    layer.SetEnabled(false);
    return layer;
}

void ItemIcon::fit_layers() {
    engine::Rectangle& icon = engine::Rectangle::For(Object());
    fitted_size = icon.Size();
    for (engine::Image* layer : layers()) {
        if (!layer) continue;
        engine::Rectangle& node = layer->Node();
        node.SetAnchors(icon.AnchorMin(), icon.AnchorMax());
        node.SetPivot(icon.Pivot());
        node.SetAnchoredPosition(icon.AnchoredPosition());
        node.SetSize(fitted_size);
        layer->Object().SetLocalScale(Object().LocalScale());
        layer->Object().SetLocalRotation(Object().LocalRotation());
    }
}
