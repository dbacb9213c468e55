/*
 * Cuts holes into a mask over the screen and checks its alpha, 255 where it is whole and 0 inside
 * a hole. Cut places the target and has the mask redrawn; mask and working_rect live on between
 * calls, and a later cut closes the hole before it.
 */
#include "core/screen/cutout_mask.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/interface/interface.h"
#include "engine/scene/scene.h"

using namespace engine;
using UtilsMath::PixelRect;

namespace {

/// On a screen of 256 x 512, so that the mask has its columns and half its rows.
struct CutoutMask : testing::Test {
    CutoutMask() { Interface::SetScreenSize(Vec2{256, 512}); }

    void Cut(const Rect& pixels, const Sprite* shape = nullptr) {
        // The pivot is the middle of the lower edge, hence half the width is added to x and
        // nothing to y.
        target.SetPivot({0.5f, 0});
        target.SetSize({pixels.width, pixels.height});
        target.Object().SetPosition({pixels.x + pixels.width / 2, pixels.y, 0});
        UtilsMath::CreateCutoutSprite(target, shape, 100, working_rect, mask);
    }
    int Alpha(int x, int y) const { return mask->Pixels()[4 * (static_cast<std::size_t>(y) * 256 + x) + 3]; }
    bool IsWhole() const {
        return std::ranges::all_of(mask->Pixels(), [](int value) { return value == 255; });
    }

    Rectangle& target = Scene::Create("Target").Add<Rectangle>();
    PixelRect working_rect;
    std::shared_ptr<Texture> mask;
};

}  // namespace

TEST_F(CutoutMask, HolesAreSoftAndCloseAgain) {
    Cut({100, 100, 40, 80});
    // Rows are halved, so the hole is 40 by 40 from (100, 50); a soft edge of 5 on each side makes
    // 50 by 50 from (95, 45).
    EXPECT_EQ(working_rect, (PixelRect{95, 45, 50, 50}));
    EXPECT_EQ(Alpha(120, 70), 0);
    EXPECT_EQ(Alpha(94, 70), 255);
    for (int x = 95; x < 105; ++x) EXPECT_LE(Alpha(x + 1, 70), Alpha(x, 70)) << x;
    EXPECT_NEAR(Alpha(99, 70), 255 * 6 / 10, 1);  // its own column counts twice, as do three to the left

    Cut({10, 10, 20, 20});
    EXPECT_EQ(Alpha(120, 70), 255);
    EXPECT_EQ(Alpha(99, 70), 255);
    EXPECT_EQ(Alpha(20, 10), 0);
}

TEST_F(CutoutMask, HolesEndAtTheEdgesOfTheScreen) {
    struct Case {
        Rect pixels;
        PixelRect changed;
    };
    // In the first case 236 - 5 = 231, and 25 remain up to the edge at 256.
    const Case cases[] = {
        {{236, 472, 60, 100}, {231, 231, 25, 25}},
        {{-10, -20, 30, 40}, {0, 0, 40, 30}},  // moved in, not cut
        {{300, 100, 40, 40}, {}},
        {{100, 600, 40, 40}, {}},
        {{100, 100, 0, 40}, {}},
    };
    for (const auto& c : cases) {
        // Leaves a hole to be closed, so that a case which cuts nothing has to make the mask whole
        // again.
        Cut({50, 50, 50, 50});
        Cut(c.pixels);
        EXPECT_EQ(working_rect, c.changed);
        EXPECT_EQ(IsWhole(), c.changed == PixelRect{});
    }
}

TEST_F(CutoutMask, PicturesGiveTheirShapeAndNothingOfTheirNeighbours) {
    // 4 x 4 pixels of an atlas: the left half opaque, everything around them too.
    const auto atlas = std::make_shared<Texture>(6, 4);
    std::ranges::fill(atlas->Edit(), 255);
    for (int y = 0; y < 4; ++y) {
        // Columns 1 to 4 are the picture: 3 and 4 get alpha 100, while 0 and 5 outside it stay
        // opaque. Stretched over x from 100 to 200, it cuts the left 50, and column 5 must not
        // open the right edge.
        for (int x = 3; x < 5; ++x) atlas->Edit()[4 * (y * 6 + x) + 3] = 100;
    }
    const Sprite shape{atlas, {1, 0, 4, 4}};
    Cut({100, 100, 100, 200}, &shape);
    EXPECT_EQ(Alpha(120, 100), 0);
    EXPECT_EQ(Alpha(170, 100), 255);
    EXPECT_EQ(Alpha(199, 149), 255);

    // With alpha 100 in the whole atlas nothing is cut at all.
    for (std::size_t i = 3; i < atlas->Edit().size(); i += 4) atlas->Edit()[i] = 100;
    Cut({100, 100, 100, 200}, &shape);
    EXPECT_TRUE(IsWhole());
}
