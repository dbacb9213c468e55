/*
 * Loads the game's data and checks that the caller gets one answer, success or failure. Each load
 * runs on a small set of content with its managers reset. One test lets everything finish by
 * itself; two others hold the assets back and finish or fail them label by label, to show the
 * order of the phases and the end after a failure. The remaining test hands single documents to
 * LoadAsset and asks the audit what it found.
 */
#include "game/start/game_system_data.h"

#include <optional>

#include "core/documents.h"
#include "core/player_folder.h"
#include "core/texts/localization.h"
#include "engine/base/xml_audit.h"
#include "game/small_content.h"
#include "town/masteries/mastery_manager.h"
#include "town/masteries/training_info.h"

using engine::Assets::Finish;

namespace {

/// One start of the game.
struct DataLoad {
    // The managers are static, so what an earlier load left in them has to go before the next one
    // starts.
    DataLoad() {
        AssetsManager::Reset();
        Localization::Reset();
        MasteryManager::Reset();
        TrainingInfoManager::Reset();
        player.Start();  // after the content: from here on the log takes the engine's lines
    }

    // The callback keeps a pointer to this object, which therefore has to live until the load is
    // over. Reports are counted, so that a second one shows.
    void Start() {
        GameSystemData::LoadDataAsync([this](LoadResult loaded) {
            ++reports;
            result = loaded;
        });
    }
    /// Until nothing is running any more.
    void FinishAll() {
        // One pass isn't enough: a finished phase asks for new labels, and those need another
        // FinishAll and Update.
        for (int frame = 0; frame < 12; ++frame) {
            engine::Assets::FinishAll();
            AssetsManager::Update();
        }
    }

    SmallContent content;
    PlayerFolder player;
    int reports = 0;
    std::optional<LoadResult> result;
};

TEST(GameSystemData, ReportsOnceWhetherEverythingIsThere) {
    struct Case {
        const char* file;
        const char* text;
        LoadResult expected;
        const char* logged;
    };
    // Each row puts one file into the small content. A localization file in a language that isn't
    // known, as more_fra, is logged but doesn't fail the load, whereas a broken one, a strange tag
    // or a name given twice does. The suffix may be in capitals, as in more_DEU.
    const Case cases[] = {
        {"Levels/More.xml", "<MapLevels/>", LoadResult::Ok, ""},
        {"Levels/More.xml", "<levels/>", LoadResult::Fail, "unknown asset xml tag: levels"},
        {"GameInfo/More.xml", "<GameInfo><a></GameInfo>", LoadResult::Fail,
         "can't read asset xml from More: "},
        {"System/More.xml", "<LocalizationInfo><Language/></LocalizationInfo>", LoadResult::Fail,
         "can't load text asset from System"},
        {"HitInfo/Twice.xml", "<Hits><Hit name='jab'/><Hit name='jab'/></Hits>", LoadResult::Fail,
         "dublicate hit name = jab"},
        {"MasteryInfo/Document.xml", "<MasteryInfo/>", LoadResult::Fail,
         "no file in MasteryInfo has Survival"},
        {"TrainingInfo/Document.xml", "<TrainingInfo/>", LoadResult::Fail, "no file in TrainingInfo has"},
        {"Localization/more_DEU.json", R"({"hello": "Hallo"})", LoadResult::Ok, ""},
        {"Localization/more_fra.json", "{}", LoadResult::Ok, "Can't find lang for more_fra"},
        {"Localization/more_eng.json", R"({"a": "\u12"})", LoadResult::Fail,
         "can't load localization from: more_eng"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.file) + " " + c.text);
        DataLoad load;
        // The file has to be written before Start, or the load might not see it.
        load.content.Write(c.file, c.text);
        load.Start();
        load.FinishAll();
        EXPECT_EQ(load.reports, 1);
        EXPECT_EQ(load.result, c.expected);
        EXPECT_EQ(GameSystemData::IsLoaded(), c.expected == LoadResult::Ok);
        EXPECT_NE(load.player.Log().find(c.logged), std::string::npos) << load.player.Log();
    }
}

TEST(GameSystemData, AnAuthorIsToldOfAMisspeltWordAndItsLine) {
    // The wrong word always stands in the second line, which is what the "2: " looked for below
    // relies on. Where the value is a list, as in 'Body,Wrogn', a valid entry comes first, so one
    // good word must not hide a bad one.
    const char* const documents[] = {
        "<GameInfo><Info id='1' type='Potion'>\n"
        "<Quality>Wrogn</Quality></Info></GameInfo>",
        "<GameInfo><Info id='2' type='Clothes' address='A'>\n"
        "<ClothesInfo type='Wrogn'/></Info></GameInfo>",
        "<GameInfo><Info id='3' type='Clothes' address='A'><ClothesInfo type='Shoes'>\n"
        "<Boots height='Wrogn'/></ClothesInfo></Info></GameInfo>",
        "<GameInfo><Info id='4' type='Clothes' address='A'><ClothesInfo type='Body'>\n"
        "<HideBodyParts parts='Body,Wrogn'/></ClothesInfo></Info></GameInfo>",
        "<MagicChest>\n"
        "<Query itemType='Weapon' qualityRange='#q:Rare,Wrogn'/></MagicChest>",
        "<BehaviourLists><BehaviourList name='fights'>\n"
        "<Behavior name='fight' address='AI/Fight' signal='attack, Wrogn'/></BehaviourList></BehaviourLists>",
        "<BehaviourLists><BehaviourList name='sees'>\n"
        "<BehaviorMod type='empty' name='sees' behavior='fight' mode='Wrogn'/></BehaviourList>"
        "</BehaviourLists>",
    };
    for (const char* const text : documents) {
        const engine::XmlNode document = ParseDocument(text);
        // The audit has to exist before LoadAsset reads the document, and its findings are asked
        // for afterwards.
        const engine::XmlAudit audit;
        GameSystemData::LoadAsset(document);
        const auto tells_of_it = [](const std::string& line) {
            return line.starts_with("2: ") && line.find("Wrogn") != line.npos;
        };
        EXPECT_TRUE(std::ranges::any_of(audit.Findings(document), tells_of_it)) << text;
    }
}

TEST(GameSystemData, APhaseWaitsForAllLabelsOfTheLast) {
    DataLoad load;
    engine::Assets::HoldBack(true);
    // Finishing a label isn't enough: Update has to run for the load to hear of it.
    const auto arrives = [](std::string_view label) {
        Finish(label);
        AssetsManager::Update();
    };
    load.Start();
    arrives("System");
    // These belong to the phase after System. Chests is left out on purpose, so the phase is still
    // open when MasteryInfo is finished too early.
    for (const char* label :
         {"FaceInfo", "HitInfo", "Localization", "InventoryLists", "ItemParameters", "BehaviourLists",
          "Levels", "LevelSchemes", "LevelCells", "StoresInfo", "TrainingInfo", "QuestsInfo"})
        arrives(label);
    arrives("MasteryInfo");  // not asked for yet
    arrives("Chests");
    arrives("GameInfo");
    arrives("CharacterInfo");
    EXPECT_EQ(load.reports, 0);
    // The same label as before, but now it has been asked for, and it is the last one missing: the
    // load reports right away.
    arrives("MasteryInfo");
    EXPECT_EQ(load.result, LoadResult::Ok);
}

TEST(GameSystemData, TheFirstFailureEndsTheLoad) {
    DataLoad load;
    engine::Assets::HoldBack(true);
    load.Start();
    Finish("System");
    AssetsManager::Update();
    // Two labels fail before the next Update, and still there must be one report.
    engine::Assets::Fail("Levels");
    engine::Assets::Fail("Chests");
    AssetsManager::Update();
    EXPECT_EQ(load.reports, 1);
    EXPECT_EQ(load.result, LoadResult::Fail);
    // What was held back now arrives late. It must neither bring a second report nor turn the
    // failed load into a loaded one.
    engine::Assets::HoldBack(false);
    load.FinishAll();
    EXPECT_EQ(load.reports, 1);
    EXPECT_FALSE(GameSystemData::IsLoaded());
}

}  // namespace
