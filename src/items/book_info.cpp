#include "items/book_info.h"

#include "characters/game_player.h"
#include "core/math/utils_math.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"
#include "rules/balance/game_variables.h"

void BookInfo::Load(const XmlNode& element) {
    StackableItemInfo::Load(element);
    if (const XmlNode* const node = XmlExtensions::Find(element, "Exp"))
        experience = XmlExtensions::GetValueUlong(*node);
}

std::string BookInfo::GUIInfo() const {
    return Localization::Format("item.book.exp.info", {std::to_string(Experience())});
}

std::uint64_t BookInfo::Experience() const {
    const std::uint64_t intelligence =
        PlayerProfile::GamePlayer().PlayerStats().GetStat(PlayerStatType::Intelligence);
    return UtilsMath::AddPercentToUlong(
        experience, GameVariables::Item.IntelligenceBookEffect * static_cast<float>(intelligence));
}

std::shared_ptr<ItemData> BookInfo::new_data() const {
    return std::make_shared<BookData>(*this);
}

void BookData::Use(GamePlayer& player) {
    player.OnBookRead(static_cast<const BookInfo&>(Info()).Experience());
}
