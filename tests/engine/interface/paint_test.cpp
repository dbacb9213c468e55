/*
 * Builds small canvases from markup and checks what the interface hands to the renderer: its
 * batches, their textures and their triangles. The fixture resets the interface, registers its
 * components and writes a font, a palette and an atlas, which the tests then load by address.
 * Place arranges the new nodes before it returns the canvas, so a test can paint at once. Most
 * checks read the batches directly, while the fill test adds up the area of their triangles.
 */
#include <algorithm>

#include "engine/content.h"
#include "engine/drawing/sprite.h"
#include "engine/interface/components.h"
#include "engine/interface/image.h"
#include "engine/interface/interface.h"
#include "engine/interface/sheet.h"
#include "engine/interface/text.h"
#include "engine/interface/text_font.h"

using namespace engine;

namespace {

struct InterfacePaint : testing::Test {
    InterfacePaint() {
        Interface::Reset();
        Components::Register(AddInterfaceComponents);
        content.Write("Font.woff", TextFontFile());
        content.Write("Materials/Palette.xml", "<Palette><Color name='gold' value='#ffcc00'/></Palette>");
        content.Write("Atlas.xml", R"(<Atlas scale='1'>
            <Sprite name='coin' size='16 16'><Circle at='8 8' radius='6' fill='gold'/></Sprite>
            <Sprite name='frame' size='30 30' border='10'><Box at='15 15' size='30 30' fill='gold'/></Sprite>
            <Sprite name='broken'><Box at='15 15' colour='gold'/></Sprite>
            <Sprite name='thin'><Group outline='gold' width='-5'><Box size='9 9' fill='gold'/></Group></Sprite></Atlas>)");
    }
    SceneObject& Place(std::string_view nodes) {
        auto& canvas =
            content.Place("<Object name='Canvas'><Canvas font='Font'/>" + std::string(nodes) + "</Object>");
        Interface::Arrange();
        return canvas;
    }
    /// How much of the screen the triangles cover, in square pixels.
    static float PaintedArea() {
        float area = 0;
        for (const Batch& batch : Interface::Paint()) {
            // Vertices come without indices, three to a triangle. Half the cross product of two
            // sides is the area, whichever way the triangle turns. Places covered twice count
            // twice, so overlapping pieces show up as too large a sum.
            for (std::size_t i = 0; i < batch.vertices.size(); i += 3) {
                const Vec2 a = batch.vertices[i + 1].position - batch.vertices[i].position;
                const Vec2 b = batch.vertices[i + 2].position - batch.vertices[i].position;
                area += std::abs(a.x * b.y - a.y * b.x) / 2;
            }
        }
        return area;
    }
    TestContent content;
};

}  // namespace

TEST_F(InterfacePaint, ShapesBecomeSprites) {
    const auto coin = Assets::LoadNow<Sprite>("Atlas[coin]");
    const auto pixel = [&](int x, int y) {
        // Four bytes a pixel, in rows of 16, since the sprite is 16 wide at scale 1. Pixel (8, 8)
        // therefore begins at byte 4 * (8 * 16 + 8) = 544.
        const auto* bytes = &coin->texture->Pixels()[4 * static_cast<std::size_t>(y * 16 + x)];
        return std::vector<int>(bytes, bytes + 4);
    };
    EXPECT_EQ(pixel(8, 8), (std::vector<int>{255, 204, 0, 255}));
    EXPECT_EQ(pixel(0, 0)[3], 0);
    EXPECT_EQ(Assets::LoadNow<Sprite>("Atlas[frame]")->border, Vec4(10));
    // Empties the log, so that the three entries counted below come from the three loads that
    // fail.
    content.TakeLog();
    EXPECT_EQ(Assets::LoadNow<Sprite>("Atlas[broken]"), nullptr);
    EXPECT_EQ(Assets::LoadNow<Sprite>("Atlas[none]"), nullptr);
    EXPECT_EQ(Assets::LoadNow<Sprite>("Atlas[thin]"), nullptr);
    const auto log = content.TakeLog();
    ASSERT_EQ(log.size(), 3u);
    EXPECT_NE(log[0].find("line 4: <Box> has no colour"), std::string::npos) << log[0];
}

TEST_F(InterfacePaint, AWindowOfSpritesAndTextsIsOneBatch) {
    auto& canvas = Place(R"(<Object name='A'><Image sprite='Atlas[frame]'/><Text text='Hello'/></Object>
                            <Object name='B'><Rectangle size='50 50'/><Image color='#ff000080'/></Object>
                            <Object name='C'><Image sprite='Atlas[coin]'/><Text text='you' strikeThrough='true'/></Object>)");
    // A bordered sprite, a plain rectangle, a half transparent one and struck-through text must
    // all share one texture and look, or the window would need several batches.
    EXPECT_EQ(Interface::Paint().size(), 1u);
    canvas.SetActive(false);
    EXPECT_TRUE(Interface::Paint().empty());
}

TEST_F(InterfacePaint, ImagesFillInTheirWay) {
    auto& canvas = Place("<Object name='A'><Rectangle size='100 100'/><Image/></Object>");
    auto& image = *canvas.FindChild("A")->Find<Image>();
    struct Case {
        Image::Fill fill;
        float amount, area;
    };
    // The image is 100 by 100, so the areas are shares of 10000: a quarter turn covers 2500. Whole
    // ignores the amount, and an amount of 7 paints no more than 1 does.
    for (const auto& c : {Case{Image::Fill::Whole, 0.3f, 10000},
                          {Image::Fill::Horizontal, 0.3f, 3000},
                          {Image::Fill::Vertical, 0.3f, 3000},
                          {Image::Fill::Radial, 0.25f, 2500},
                          {Image::Fill::Radial, 0.5f, 5000},
                          {Image::Fill::Radial, 0.875f, 8750},
                          {Image::Fill::Radial, 1, 10000},
                          {Image::Fill::Radial, 0, 0},
                          {Image::Fill::Horizontal, 7, 10000}}) {
        image.SetFill(c.fill);
        image.SetFillAmount(c.amount);
        for (const char* sprite : {"", "Atlas[frame]"}) {
            // Radial cases run with the plain image alone. In the others the bordered frame,
            // stretched from 30 to 100, must cover as much as the plain image, without gaps or
            // overlaps between its pieces.
            if (*sprite && c.fill == Image::Fill::Radial) continue;
            SCOPED_TRACE(std::to_string(static_cast<int>(c.fill)) + sprite + std::to_string(c.amount));
            image.SetSprite(*sprite ? Assets::LoadNow<Sprite>(sprite) : nullptr);
            EXPECT_NEAR(PaintedArea(), c.area, 1);
        }
    }
}

TEST_F(InterfacePaint, EditedPicturesAndMaterialsShow) {
    auto& canvas = Place("<Object name='A'><Rectangle size='100 100'/><Image/></Object>");
    auto& image = *canvas.FindChild("A")->Find<Image>();
    const auto picture = std::make_shared<Texture>(8, 8);
    image.SetSprite(std::make_shared<Sprite>(Sprite{picture, {0, 0, 8, 8}}));
    EXPECT_EQ(Interface::Paint()[0].texture, &Sheet::Picture());
    // Until now the picture was drawn from the shared sheet. Once it is edited, the batch has to
    // use the texture itself, or the copy on the sheet would show the old pixels.
    picture->Edit()[0] = 255;
    EXPECT_EQ(Interface::Paint()[0].texture, picture.get());

    const auto fog = std::make_shared<Texture>(8, 8, Texture::Kind::Coverage);
    image.SetTexture(fog);
    EXPECT_EQ(Interface::Paint()[0].look, BatchLook::Coverage);
    image.OwnMaterial().numbers["uncovered"] = 1;
    image.OwnMaterial().colors["_EmissionColor"] = {0.4f, 0.3f, 0.1f, 1};
    EXPECT_EQ(Interface::Paint()[0].look, BatchLook::Uncovered);
    EXPECT_EQ(Interface::Paint()[0].glow.r, 0.4f);
}

TEST_F(InterfacePaint, AFullSheetBeginsAnew) {
    auto& canvas = Place(
        "<Object name='A'><Text text='ABCDEFGHIJKLMNOPQRSTUVWXYZ' size='20'/></Object>"
        "<Object name='B'><Text text='ABCDEFGHIJKLMNOPQRSTUVWXYZ' size='20'/></Object>");
    Interface::Paint();
    const unsigned generation = Sheet::Generation();
    // Each new size asks for 26 more letters on the sheet, until one no longer fits and the
    // generation changes. The limit of 400 ends the loop if that does not happen, and the
    // assertion after it then fails.
    for (int size = 21; size < 400 && Sheet::Generation() == generation; size += 7) {
        canvas.FindChild("A")->Find<Text>()->SetSize(static_cast<float>(size));
        Interface::Paint();
    }
    ASSERT_NE(Sheet::Generation(), generation);
    // With equal sizes both texts need the same letters from the sheet. A's vertices fill the
    // first half of the batch and B's the second, so a place kept from before the restart would
    // differ between the halves.
    canvas.FindChild("B")->Find<Text>()->SetSize(canvas.FindChild("A")->Find<Text>()->Size());
    const auto vertices = Interface::Paint()[0].vertices;
    ASSERT_EQ(vertices.size(), 2 * 26 * 6u);
    for (std::size_t i = 0; i < vertices.size() / 2; ++i)
        EXPECT_EQ(vertices[i].uv, vertices[i + vertices.size() / 2].uv) << "letter " << i / 6;
}

TEST_F(InterfacePaint, WithoutItsFontATextTakesTheCanvasesOne) {
    auto& canvas = Place("<Object name='A'><Text text='Hello' font='Lost'/></Object>");
    EXPECT_EQ(content.TakeLog().size(), 1u);
    // Six vertices for each of the five letters: the text is drawn in the canvas's font, after one
    // message about the lost one.
    EXPECT_EQ(Interface::Paint()[0].vertices.size(), 5 * 6u);
    canvas.SetActive(false);

    // Without any the rest still shows.
    content.Place("<Object name='Poor'><Canvas/><Text text='Hello'/><Fitter/><Image/></Object>");
    Interface::Arrange();
    // The six vertices are those of the image. The text has no font to take and adds none, and the
    // Fitter beside it must not stop the arranging.
    EXPECT_EQ(Interface::Paint()[0].vertices.size(), 6u);
}
