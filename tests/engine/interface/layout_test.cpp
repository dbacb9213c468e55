/*
 * Places small trees of interface objects from XML and compares the pixels they cover with ones
 * worked out by hand. Content is placed first, then changed, and Interface::Arrange brings scales,
 * layouts and positions up to date before they are read. Pixels count from the bottom left, so the
 * top of the screen is at its full height. Where a test sets no screen size, it relies on 1280 x
 * 720, at which a canvas has a scale of 1.
 */
#include "engine/interface/layout.h"
#include "engine/content.h"
#include "engine/interface/canvas.h"
#include "engine/interface/components.h"
#include "engine/interface/interface.h"
#include "engine/interface/text.h"
#include "engine/interface/text_font.h"

using namespace engine;

namespace {

struct InterfaceLayout : testing::Test {
    InterfaceLayout() {
        Interface::Reset();
        // The XML can name Canvas, Rectangle and the layouts only once they are registered.
        Components::Register(AddInterfaceComponents);
    }
    TestContent content;
};

void ExpectRect(const Rect& actual, const Rect& expected) {
    EXPECT_NEAR(actual.x, expected.x, 0.01f);
    EXPECT_NEAR(actual.y, expected.y, 0.01f);
    EXPECT_NEAR(actual.width, expected.width, 0.01f);
    EXPECT_NEAR(actual.height, expected.height, 0.01f);
}

// The path must lead to an object, since the result of FindChild is used unchecked.
Rect PixelsOfNode(const SceneObject& root, std::string_view path) {
    return Rectangle::For(*root.FindChild(path)).ScreenRect();
}

}  // namespace

TEST_F(InterfaceLayout, RectanglesHoldOnToTheirParent) {
    struct Case {
        const char* values;
        Rect expected;  // in pixels; the parent covers 100..500, 50..350
    };
    // An inset counts inwards from the edges held on to: at the top left, x = 100 + 16 and y = 350
    // - 20 - 30 = 300. With four values the order is left, top, right, bottom. Between two
    // different anchors the size is added to the distance: 0.5 * 400 + 10 = 210. A pivot in the
    // middle puts the centre at the position, here (150, 300).
    const Case cases[] = {
        {"at='TopLeft' inset='16 20' size='60 30'", {116, 300, 60, 30}},
        {"at='BottomRight' inset='16' size='60 30'", {424, 66, 60, 30}},
        {"at='Right' inset='16 0' size='60 30'", {424, 185, 60, 30}},
        {"at='Top' inset='0 110' size='60 30'", {270, 210, 60, 30}},
        {"at='Center' position='10 -20' size='60 30'", {280, 165, 60, 30}},
        {"at='Stretch'", {100, 50, 400, 300}},
        {"at='Stretch' inset='1 2 3 4'", {101, 54, 396, 294}},
        {"at='StretchTop' inset='10 5' size='0 40'", {110, 305, 380, 40}},
        {"at='StretchRight' inset='5 10' size='40 0'", {455, 60, 40, 280}},
        {"anchorMin='0.25 0.5' anchorMax='0.75 0.5' size='10 20'", {195, 190, 210, 20}},
        {"at='TopLeft' pivot='0.5 0.5' position='50 -50' size='60 30'", {120, 285, 60, 30}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.values);
        const auto& canvas = content.Place(
            "<Object name='Canvas'><Canvas/><Object name='Parent'>"
            "<Rectangle at='BottomLeft' inset='100 50' size='400 300'/><Object name='Node'><Rectangle " +
            std::string(c.values) + "/></Object></Object></Object>");
        ExpectRect(PixelsOfNode(canvas, "Parent/Node"), c.expected);
    }
    // Attributes that were misread or unknown would have left a message.
    EXPECT_TRUE(content.TakeLog().empty());
}

TEST_F(InterfaceLayout, CanvasesFollowTheScreen) {
    struct Case {
        Vec2 screen;
        const char* values;
        float scale;
    };
    // The scale is measured against 1280 x 720: a match of 0 takes the width, 1440 / 1280 = 1.125,
    // and 1 the height, 1080 / 720 = 1.5. Halfway, 2 by width and 1 by height give their geometric
    // mean, the root of 2. The tiny screen follows its height, 100 / 720.
    const Case cases[] = {
        {{1920, 1080}, "", 1.5f},
        {{1440, 1080}, "match='0'", 1.125f},
        {{1440, 1080}, "match='1'", 1.5f},
        {{2560, 720}, "match='0.5'", 1.4142f},
        {{1920, 1080}, "scaling='ConstantSize' scaleFactor='2'", 2},
        {{200, 100}, "", 0.1389f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.values);
        auto& canvas = content.Place(
            "<Object name='Canvas'><Canvas " + std::string(c.values) +
            "/><Object name='Corner'><Rectangle at='TopRight' size='10 10'/></Object></Object>");
        // Set after the canvas is placed, so the canvas has to notice the change when arranged.
        Interface::SetScreenSize(c.screen);
        Interface::Arrange();
        const float side = 10 * c.scale;
        EXPECT_NEAR(canvas.Find<Canvas>()->ScaleFactor(), c.scale, 0.001f);
        ExpectRect(PixelsOfNode(canvas, "Corner"), {c.screen.x - side, c.screen.y - side, side, side});
    }
}

TEST_F(InterfaceLayout, ACanvasIsBackWithAWindowThatWasScaledToNothing) {
    auto& window = content.Place(
        "<Object name='Window' scale='0 0 0'><Object name='Canvas'><Canvas/><Object name='Icon'>"
        "<Rectangle size='10 10'/></Object></Object></Object>");
    SceneObject& icon = *window.FindChild("Canvas/Icon");
    // Under a scale of zero no local position can be worked out from this one, as such a matrix
    // has no inverse. The place must still be right once the window has its size back.
    icon.SetPosition({50, 60, 0});
    window.SetLocalScale(Vec3(1));
    Interface::Arrange();
    EXPECT_EQ(icon.Position(), Vec3(50, 60, 0));
}

TEST_F(InterfaceLayout, MovingTheObjectItselfMovesTheNode) {
    auto& canvas = content.Place(R"(<Object name='Canvas'><Canvas/>
        <Object name='Left'><Rectangle at='TopLeft' size='200 200'/>
          <Object name='Icon'><Rectangle at='TopLeft' inset='10' size='20 20'/></Object></Object>
        <Object name='Right'><Rectangle at='TopRight' size='100 100'/></Object></Object>)");
    SceneObject& icon = *canvas.FindChild("Left/Icon");
    auto& node = Rectangle::For(icon);
    icon.SetPosition({50, 600, 0});
    Interface::Arrange();
    // Measured from the parent's top left corner at (0, 720): 600 - 720 = -120.
    EXPECT_EQ(node.AnchoredPosition(), Vec2(50, -120));

    // In another parent it keeps its place on the screen, and follows that parent from then on.
    icon.SetParent(canvas.FindChild("Right"));
    Interface::Arrange();
    EXPECT_EQ(icon.Position(), Vec3(50, 600, 0));
    node.SetAnchoredPosition({5, -5});
    // The parent's corner is at (1180, 720). No Arrange is called in between, so the object has to
    // follow its node at once.
    EXPECT_EQ(icon.Position(), Vec3(1185, 715, 0));
    Rectangle::For(*canvas.FindChild("Right")).SetAnchoredPosition({-100, 0});
    Interface::Arrange();
    EXPECT_EQ(icon.Position(), Vec3(1085, 715, 0));
}

TEST_F(InterfaceLayout, RowsColumnsAndGridsArrangeWhatIsActive) {
    auto& canvas = content.Place(R"(<Object name='Canvas'><Canvas/>
        <Object name='Row'><Rectangle at='BottomLeft' size='300 100'/>
          <RowLayout spacing='10 0' padding='5' align='Right'/>
          <Object name='A'><Rectangle size='40 20'/></Object>
          <Object name='Hidden' active='false'><Rectangle size='500 20'/></Object>
          <Object name='B'><Rectangle size='60 30'/></Object></Object>
        <Object name='Column'><Rectangle at='BottomLeft' size='100 300'/>
          <ColumnLayout share='true' stretch='true' spacing='0 20'/>
          <Object name='A'/><Object name='B'/></Object>
        <Object name='Grid'><Rectangle at='BottomLeft' size='132 0'/><Fitter width='false'/>
          <GridLayout cell='40 30' spacing='4 6' padding='2'/>
          <Object name='A'/><Object name='B'/><Object name='C'/><Object name='D'/></Object></Object>)");
    // These have no Rectangle in the XML, so theirs are asked for before the layouts run.
    for (const char* name : {"Column/A", "Column/B", "Grid/A", "Grid/B", "Grid/C", "Grid/D"})
        Rectangle::For(*canvas.FindChild(name));
    Interface::Arrange();
    // Aligned right, B ends at 300 - 5 = 295 and begins at 235, and A ends 10 before that. The
    // hidden one takes up neither width nor spacing.
    ExpectRect(PixelsOfNode(canvas, "Row/A"), {185, 40, 40, 20});
    ExpectRect(PixelsOfNode(canvas, "Row/B"), {235, 35, 60, 30});
    // The two share 300 - 20 = 280 evenly, and the first is on top.
    ExpectRect(PixelsOfNode(canvas, "Column/A"), {0, 160, 100, 140});
    ExpectRect(PixelsOfNode(canvas, "Column/B"), {0, 0, 100, 140});
    // Three cells and two gaps, 3 * 40 + 2 * 4 = 128, just fill the width within the padding. The
    // fitter makes the height 2 * 30 + 6 + 2 * 2 = 70.
    ExpectRect(PixelsOfNode(canvas, "Grid"), {0, 0, 132, 70});  // two rows of three
    ExpectRect(PixelsOfNode(canvas, "Grid/C"), {90, 38, 40, 30});
    ExpectRect(PixelsOfNode(canvas, "Grid/D"), {2, 2, 40, 30});

    canvas.FindChild("Row/Hidden")->SetActive(true);
    Rectangle::For(*canvas.FindChild("Row/Hidden")).SetWidth(10);
    canvas.FindChild("Row/B")->SetActive(false);
    Interface::Arrange();
    // The hidden one now fills 285 to 295, and A ends 10 before it.
    ExpectRect(PixelsOfNode(canvas, "Row/A"), {235, 40, 40, 20});
}

TEST_F(InterfaceLayout, AListGrowsWithItsTexts) {
    // The font has to be there before the canvas that names it is placed.
    content.Write("Font.woff", TextFontFile());
    auto& canvas = content.Place(R"(<Object name='Canvas'><Canvas font='Font'/>
        <Object name='List'><Rectangle at='TopLeft' size='200 0'/><Fitter width='false'/>
          <ColumnLayout stretch='true' spacing='0 4'/>
          <Object name='First'><Text text='One line' size='20'/><Fitter width='false'/></Object>
          <Object name='Second'><Text text='One line' size='20'/><Fitter width='false'/></Object></Object></Object>)");
    const auto height = [&](const char* path) { return PixelsOfNode(canvas, path).height; };
    Interface::Arrange();
    const float line = height("List/First");
    EXPECT_GT(line, 20);
    EXPECT_NEAR(height("List"), 2 * line + 4, 0.01f);
    canvas.FindChild("List/First")->Find<Text>()->SetContent("As much text as needs more than one line");
    // A single call must settle it all: the text wraps at the list's width of 200, its fitter
    // grows, and then the list grows and moves the second text down.
    Interface::Arrange();
    EXPECT_GT(height("List/First"), 1.8f * line);
    EXPECT_NEAR(height("List"), height("List/First") + line + 4, 0.01f);
    // The list hangs from the top at 720, so its last text begins where the list ends.
    EXPECT_NEAR(PixelsOfNode(canvas, "List/Second").y, 720 - height("List"), 0.01f);
}
