#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "core/animations/animation_base.h"
#include "core/engine_types.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"

class ItemInfo;
struct CountedItemData;

/// One part of a reward: an item, an amount of gold or diamonds, or experience.
class GUIPrizeSlot : public engine::Component {
public:
    // A prize that is new comes in; one whose amount has changed only twitches.
    void SetItem(const ItemInfo* item, std::uint64_t count, bool is_new);
    void SetExperience(std::uint64_t amount, bool is_new);
    void SetBigItem(const CountedItemData& item);

    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    void set_count(std::string_view count, Color color, int icon_size);
    void play(bool is_new);

    int smallIconSize = 50, bigIconSize = 80;
    engine::Ref<engine::Rectangle> itemRect;
    engine::Ref<engine::Image> itemImage;
    engine::Ref<engine::Text> countText;
    engine::Asset<engine::Sprite> expIcon;
    Color normalColor, goldColor, diamondsColor;
    std::unique_ptr<AnimationBase> showAnimation, updateAnimation;
};
