#include "gui/widgets/slots/gui_prize_slot.h"

#include <string>

#include "gui/widgets/gui_parts.h"
#include "gui/widgets/slots/item_icon.h"
#include "items/item_data.h"

void GUIPrizeSlot::Describe(engine::Fields& fields) {
    fields("smallIconSize", smallIconSize);
    fields("bigIconSize", bigIconSize);
    fields("itemRect", itemRect);
    fields("itemImage", itemImage);
    fields("countText", countText);
    fields("expIcon", expIcon);
    fields("normalColor", normalColor);
    fields("goldColor", goldColor);
    fields("diamondsColor", diamondsColor);
    fields("showAnimation", showAnimation);
    fields("updateAnimation", updateAnimation);
}

void GUIPrizeSlot::SetItem(const ItemInfo* item, std::uint64_t count, bool is_new) {
    ItemIconManager::SetItem(itemImage, item);
    const ItemType type = item ? item->ItemType() : ItemType::Unknown;
    const Color color = type == ItemType::Diamond ? diamondsColor
                        : type == ItemType::Gold  ? goldColor
                                                  : normalColor;
    set_count("x" + std::to_string(count), color, smallIconSize);
    play(is_new);
}

void GUIPrizeSlot::SetExperience(std::uint64_t amount, bool is_new) {
    ItemIconManager::SetItem(itemImage, nullptr);
    GUIParts::SetSprite(itemImage, expIcon);
    set_count("x" + std::to_string(amount), normalColor, smallIconSize);
    play(is_new);
}

void GUIPrizeSlot::SetBigItem(const CountedItemData& item) {
    ItemIconManager::SetItem(itemImage, item.Item ? &item.Item->Info() : nullptr);
    if (item.Count > 1)
        set_count(std::to_string(item.Count), normalColor, smallIconSize);
    else
        set_count("", normalColor, bigIconSize);
}

void GUIPrizeSlot::Update() {
    if (showAnimation) showAnimation->Update();
    if (updateAnimation) updateAnimation->Update();
}

void GUIPrizeSlot::set_count(std::string_view count, Color color, int icon_size) {
    GUIParts::SetText(countText, count, color);
    GUIParts::SetActive(countText, !count.empty());
    if (itemRect) itemRect->SetSize(Vec2(static_cast<float>(icon_size)));
}

void GUIPrizeSlot::play(bool is_new) {
    if (AnimationBase* animation = (is_new ? showAnimation : updateAnimation).get()) animation->Play(0);
}
