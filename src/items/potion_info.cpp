/*
 * Reads a potion's effects, messages, sound and visual effect, and passes the drinking on to the
 * player. The potion's data object does nothing itself: it hands its kind to the player, who
 * applies it.
 */
#include "items/potion_info.h"

#include <random>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/values.h"

void PotionInfo::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    StackableItemInfo::Load(element);
    try {
        effects.Load(element, EffectList::EffectSource::Potion);
    } catch (AssetLoadException& error) {
        // The error is caught by reference and thrown on as the same object, so whoever catches it
        // next sees the potion's id as well.
        error.AddMessage("PotionInfo::Load:: unable load effects for potion " + std::to_string(Id()));
        throw;
    }
    if (const XmlNode* const node = element.Child("DrinkMessages")) {
        const std::string keys = GetValueString(*node);
        // Empty pieces of the list are dropped, so a stray separator can't make the player say an
        // empty text.
        for (const std::string_view key : engine::SplitList(keys))
            if (!key.empty()) drink_messages.emplace_back(key);
    }
    if (const XmlNode* const node = Find(element, "VFX")) vfx = GetValueString(*node);
    if (const XmlNode* const node = Find(element, "DrinkSound")) drink_sound = GetValueString(*node);
}

std::string PotionInfo::GUIInfo() const {
    std::string text;
    for (const auto& effect : effects) text += effect->Description() + "\n";
    return text + "\n";
}

std::string PotionInfo::GetRandomDrinkMessage() const {
    if (drink_messages.empty()) return {};
    // What he says must not change what happens to him.
    static std::minstd_rand random{std::random_device{}()};
    // Both bounds are inclusive, hence the size less 1: three messages give 0 to 2. An empty list
    // has to return earlier, since 0 less 1 would wrap round to a huge index.
    return drink_messages[std::uniform_int_distribution<std::size_t>(0, drink_messages.size() - 1)(random)];
}

std::shared_ptr<ItemData> PotionInfo::new_data() const {
    return std::make_shared<PotionData>(*this);
}

void PotionData::Use(GamePlayer& player) {
    // The cast holds because the constructor takes nothing but a PotionInfo.
    player.OnPotionDrink(static_cast<const PotionInfo&>(Info()));
}
