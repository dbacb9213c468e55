#include "items/gem_info.h"

#include <string>

#include "core/assets/asset_load_exception.h"
#include "gui/front/game_gui_base.h"
#include "rules/balance/game_variables.h"

void GemInfo::Load(const XmlNode& element) {
    LevelItemInfo::Load(element);
    try {
        effects.Load(element, EffectList::EffectSource::Gem);
    } catch (AssetLoadException& error) {
        error.AddMessage("GemInfo::Load:: unable load effects for gem " + std::to_string(Id()));
        throw;
    }
}

std::shared_ptr<ItemData> GemInfo::new_data() const {
    return std::make_shared<GemData>(*this);
}

Color GemData::GetStarsColor() const {
    return GameGUIBase::GetStarsColor(Level());
}

std::uint64_t GemData::GemsMaxLevel() {
    return static_cast<std::uint64_t>(GameVariables::Item.GemStarsCount) *
               static_cast<std::uint64_t>(GameGUIBase::NumGemStarsColors()) +
           1;
}

bool GemData::Load(BinaryUnit& unit) {
    if (!LevelItemData::Load(unit)) return false;
    create_effects();
    return true;
}

void GemData::Generate(std::uint64_t new_level, ::ItemQuality quality) {
    LevelItemData::Generate(new_level, quality);
    create_effects();
}

void GemData::create_effects() {
    effects = static_cast<const GemInfo&>(Info()).Effects().CreateDataList(
        static_cast<std::int64_t>(Level()), CharacterEffectInfo::EffectMagicType::Simple,
        CharacterGroup::Unknown);
}
