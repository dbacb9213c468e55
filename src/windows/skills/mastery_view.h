#pragma once

#include <string_view>

#include "engine/interface/image.h"
#include "engine/interface/text.h"

class MasteryData;

/// A mastery's icon, its title, and its level with what that gives. A part of its window.
class MasteryView {
public:
    /// The title follows the text of `caption_key`, if there is one.
    void ShowCurrent(const MasteryData& mastery, std::string_view caption_key = {});
    /// Also what the next level will give.
    void ShowNext(const MasteryData& mastery, std::string_view caption_key = {});

    void Describe(engine::Fields& fields);

private:
    void show(const MasteryData& mastery, std::string_view caption_key, std::string_view description);

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> title, levelInfo;
};
