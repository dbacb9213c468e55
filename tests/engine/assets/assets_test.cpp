#include "engine/assets/assets.h"

#include "engine/content.h"
#include "engine/scene/frame.h"

using namespace engine;

namespace {

struct Lamp {
    int light = 1;
    std::vector<int> hours;
    void Describe(Fields& fields) {
        fields("light", light);
        fields.Each("Hour", hours);
    }
};

/// Names another of its kind, as materials may name materials.
struct Link {
    Asset<Link> next;
};

}  // namespace

template <>
struct engine::AssetKind<Link> {
    static constexpr std::string_view kExtensions[] = {".txt"};
    static std::shared_ptr<Link> Read(const AssetFile& file) {
        return std::make_shared<Link>(Assets::LoadNow<Link>(file.Read()));
    }
};

class AssetStore : public testing::Test {
protected:
    /// Steps frames until nothing is running any more.
    template <class Load>
    static LoadStatus Wait(const Load& load) {
        while (load.Status() == LoadStatus::Running) Assets::FinishAll();
        return load.Status();
    }
    TestContent content;
};

TEST_F(AssetStore, ShowsAResultInALaterFrameAndSharesIt) {
    content.Write("Lamps/Red.xml", "<Lamp light='3'><Hour>7</Hour><Hour>19</Hour></Lamp>");
    const auto load = Assets::Load<Lamp>("Lamps/Red");
    EXPECT_EQ(load.Status(), LoadStatus::Running);
    EXPECT_EQ(load.Get(), nullptr);
    ASSERT_EQ(Wait(load), LoadStatus::Done);
    EXPECT_EQ(load.Get()->light, 3);
    EXPECT_EQ(load.Get()->hours, (std::vector{7, 19}));

    const auto again = Assets::Load<Lamp>("Lamps/Red");
    EXPECT_EQ(again.Status(), LoadStatus::Running) << "also when it is there already";
    Frame::Step(0.01f);
    EXPECT_EQ(again.Get(), load.Get());
    EXPECT_EQ(Assets::LoadNow<Lamp>("Lamps/Red"), load.Get());
}

TEST_F(AssetStore, ListsALabelSortedByPath) {
    for (const char* path : {"Levels/b.xml", "Levels/a/z.xml", "Levels/a.xml"})
        content.Write(path, "<Lamp/>");
    content.Write("Levels/notes.md", "none of them");
    content.Write("LevelsOld/c.xml", "<Lamp/>");
    const auto load = Assets::LoadAll<Lamp>("Levels");
    ASSERT_EQ(Wait(load), LoadStatus::Done);
    std::vector<std::string> addresses;
    for (const auto& [address, lamp] : load.Get()) addresses.push_back(address);
    EXPECT_EQ(addresses, (std::vector<std::string>{"Levels/a", "Levels/a/z", "Levels/b"}));

    content.Write("Levels/c.xml", "<Lamp");
    const auto broken = Assets::LoadAll<Lamp>("Levels");
    EXPECT_EQ(Wait(broken), LoadStatus::Failed);
    EXPECT_TRUE(broken.Get().empty());
    const auto missing = Assets::LoadAll<Lamp>("Nothing");
    EXPECT_EQ(missing.Status(), LoadStatus::Running);
    EXPECT_EQ(Wait(missing), LoadStatus::Failed);
    EXPECT_EQ(content.TakeLog().size(), 2u);
}

TEST_F(AssetStore, TellsOnceOfEachFailureAndTriesAgainWhenAsked) {
    const auto first = Assets::Load<Lamp>("Lamp"), second = Assets::Load<Lamp>("Lamp");
    EXPECT_EQ(Wait(first), LoadStatus::Failed);
    EXPECT_EQ(Wait(second), LoadStatus::Failed);
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{"Lamp: no such file"});
    content.Write("Lamp.xml", "<Lamp>\n<Hour>\n</Lamp>");
    EXPECT_EQ(Assets::LoadNow<Lamp>("Lamp"), nullptr);
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{"Lamp: line 3: Start-end tags mismatch"});
    content.Write("Lamp.xml", "<Lamp/>");
    EXPECT_TRUE(Assets::LoadNow<Lamp>("Lamp"));
}

TEST_F(AssetStore, ReadsARecordInSpiteOfWhatIsWrongInIt) {
    content.Write("Lamp.xml", "<Lamp light='5'\n size='2'>\n<Hour>x</Hour><Hour>8</Hour>\nlate</Lamp>");
    const auto lamp = Assets::LoadNow<Lamp>("Lamp");
    ASSERT_TRUE(lamp);
    EXPECT_EQ(lamp->light, 5);
    EXPECT_EQ(lamp->hours, (std::vector{0, 8}));
    EXPECT_EQ(content.TakeLog(),
              (std::vector<std::string>{"Lamp.xml:3: Lamp.Hour: 'x' is no whole number of this size",
                                        "Lamp.xml:1: Lamp.size: is no value of it",
                                        "Lamp.xml:4: Lamp.text: is no value of it"}));
}

TEST_F(AssetStore, EndsCirclesOfAssetsThatWaitForEachOther) {
    for (int i = 0; i < 8; ++i)
        content.Write("L" + std::to_string(i) + ".txt", "L" + std::to_string((i + 1) % 8));
    std::vector<AssetLoad<Link>> loads;
    for (int i = 0; i < 8; ++i) loads.push_back(Assets::Load<Link>("L" + std::to_string(i)));
    for (const auto& load : loads) EXPECT_EQ(Wait(load), LoadStatus::Failed);
}

TEST_F(AssetStore, LetsTestsFinishLoadsInAnyOrder) {
    content.Write("A/1.xml", "<Lamp/>");
    content.Write("B.xml", "<Lamp/>");
    Assets::HoldBack(true);
    const auto a = Assets::LoadAll<Lamp>("A");
    const auto b = Assets::Load<Lamp>("B"), c = Assets::Load<Lamp>("B");
    Assets::FinishAll();
    Frame::Step(0.01f);
    EXPECT_EQ(a.Status(), LoadStatus::Running);
    Assets::Fail("B");
    EXPECT_EQ(b.Status(), LoadStatus::Failed);
    EXPECT_EQ(c.Status(), LoadStatus::Failed);
    EXPECT_EQ(a.Status(), LoadStatus::Running);
    Assets::Finish("A");
    EXPECT_EQ(a.Status(), LoadStatus::Done);
}
