#include "core/texts/localization.h"

#include "core/assets/asset_load_exception.h"
#include "core/assets/assets_manager.h"
#include "core/components.h"
#include "core/documents.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"
#include "core/player_folder.h"
#include "core/texts/localized_text.h"
#include "engine/content.h"
#include "engine/scene/frame.h"

using namespace engine;

namespace {

constexpr const char* kLangs = R"(<LocalizationInfo>
  <Language name="eng" uiName="English"><Font type=" Title " gameFont="amarante"/></Language>
  <Language name="rus"><Font type="title" gameFont="CyrillicOld"/><Font type="text" gameFont="comic"/></Language>
  <Language name="deu"/>
</LocalizationInfo>)";

struct LocalizationTest : testing::Test {
    LocalizationTest() { Localization::Reset(); }

    static void LoadLangs(std::string_view text = kLangs) {
        Localization::LoadLocalizationInfo(ParseDocument(text));
    }
    static std::string NameOf(const LocalizationInfo* info) { return info ? info->Name() : "none"; }

    PlayerFolder folder;
};

}  // namespace

TEST_F(LocalizationTest, TranslatesIntoTheChosenLanguageOnly) {
    using Localization::Translate;
    Localization::Init("eng");
    Localization::LoadJson("eng", R"({"ok": "OK", "level": "Level\n{0}"})");
    EXPECT_EQ(Translate("ok", "?"), "?") << "the languages are not there yet";
    EXPECT_FALSE(Localization::CanTranslate("ok"));
    LoadLangs();
    Localization::LoadJson("rus", R"({"nur": "да", "ok": "ладно", "time_hour_short": "ч"})");
    EXPECT_EQ(Translate("level", "?"), "Level\n{0}");
    EXPECT_EQ(Translate("nur", "?"), "?");
    EXPECT_TRUE(Localization::CanTranslate("nur"));
    EXPECT_EQ(Translate("ok", "rus", "?"), "ладно");
    EXPECT_EQ(Translate("", "?"), "?");
    Localization::SetLang("rus");
    EXPECT_EQ(Translate("ok", "?"), "ладно");
    EXPECT_EQ(UtilsMath::GetTimeText(3725, UtilsMath::TimeStringType::Long), "1ч 02m 05s");

    Localization::LoadJson("rus", R"({"ok": "хорошо"})");
    EXPECT_EQ(Translate("ok", "?"), "хорошо");
    EXPECT_NE(folder.Log().find("dublicate language item rus for ok."), std::string::npos);
    EXPECT_THROW(Localization::LoadJson("rus", R"({"new": "1", "ok": "2", "new": "3"})"), AssetLoadException);
    EXPECT_EQ(Translate("ok", "?"), "хорошо");
    EXPECT_FALSE(Localization::CanTranslate("new"));
}

TEST_F(LocalizationTest, StepsThroughKeysAndLanguagesAroundTheirEnds) {
    using namespace Localization;
    LoadJson("eng", R"({"b.1": "", "a": "", "b.2": ""})");
    EXPECT_EQ(GetNextID("a"), "");
    EXPECT_EQ(NameOf(GetNextLangInfo("eng")), "none");
    EXPECT_EQ(NumLangs(), 0);
    LoadLangs();
    EXPECT_EQ(GetNextID("b.1"), "a");
    EXPECT_EQ(GetNextID("b.2"), "b.1");
    EXPECT_EQ(GetPrevID("b.1"), "b.2");
    EXPECT_EQ(GetPrevID("c"), "");
    std::vector<std::string> keys;
    FindKeys("b.", keys);
    EXPECT_EQ(keys, (std::vector<std::string>{"b.1", "b.2"}));

    EXPECT_EQ(NumLangs(), 3);
    EXPECT_EQ(GetLangInfo("eng")->UIName(), "English");
    EXPECT_EQ(NameOf(GetLangInfo(2)), "deu");
    EXPECT_EQ(NameOf(GetLangInfo(3)), "none");
    EXPECT_EQ(NameOf(GetNextLangInfo("deu")), "eng");
    EXPECT_EQ(NameOf(GetPrevLangInfo("eng")), "deu");
    EXPECT_EQ(NameOf(GetPrevLangInfo("pol")), "none");
    EXPECT_FALSE(HasLang("ENG"));
}

TEST_F(LocalizationTest, RefusesLanguagesWithoutANameOrWithOneThatIsTaken) {
    struct Case {
        const char *text, *cause;
    };
    const Case cases[] = {
        {"<L><Language uiName='English'/></L>", "LocalizationInfo::Load: null language name"},
        {"<L><!-- no place for comments --></L>", "null language name"},
        {"<L><Language name='eng'/><Language name='eng'/></L>", "dublicate localization info: eng"},
    };
    for (const auto& c : cases) {
        Localization::Reset();
        EXPECT_PRED_FORMAT2(testing::IsSubstring, c.cause, LoadError(LoadLangs, c.text));
        EXPECT_FALSE(Localization::IsLoaded());
    }
}

TEST_F(LocalizationTest, KnowsTheDevicesLanguage) {
    Localization::Init("pol");
    const std::pair<const char*, const char*> cases[] = {
        {"de_DE", "deu"}, {"en", "eng"},          {"ru-RU", "rus"}, {"pt-BR", "bra"},
        {"pt_PT", "pol"}, {"pt_BR.UTF-8", "bra"}, {"C", "pol"},     {"", "pol"},
    };
    for (const auto& [locale, lang] : cases) {
        Localization::device_locale = locale;
        EXPECT_EQ(Localization::GetSystemLang(), lang) << locale;
    }
}

TEST_F(LocalizationTest, TextsTakeTheFontsOfTheLanguage) {
    static std::vector<GameFont> asked;
    asked.clear();
    Localization::get_font_asset = [](GameFont font) {
        asked.push_back(font);
        return Asset<Font>();
    };
    const auto take = [] { return std::exchange(asked, {}); };
    using enum GameFont;
    using Fonts = std::vector<GameFont>;

    TestContent content;
    Components::Register(AddCoreComponents);
    const char* text = "<Object><TMPTextLocalization fontType='Title'/></Object>";
    content.Place(text);
    Frame::Step(0.01f);
    EXPECT_EQ(take(), Fonts{}) << "without languages it keeps its own";
    Localization::GetLocalizationFont(FontType::Title);
    EXPECT_EQ(take(), Fonts{Roboto});

    LoadLangs();
    EXPECT_NE(folder.Log().find("unknown game font comic"), std::string::npos);
    SceneObject& second = content.Place(text);
    Frame::Step(0.01f);
    EXPECT_EQ(take(), Fonts{Amarante});
    int changes = 0;
    Localization::EventLangChanged().Connect([&] {
        ++changes;
        EXPECT_EQ(take(), (Fonts{CyrillicOld, CyrillicOld})) << "all fonts come first";
    });
    Localization::SetLang("rus");
    EXPECT_EQ(changes, 1);
    second.Destroy();
    Frame::Step(0.01f);
    Localization::EventLangChanged().SetEnabled(false);
    Localization::SetLang("unknown");
    EXPECT_EQ(take(), Fonts{Roboto});
}

TEST_F(LocalizationTest, ComponentsWriteTextsByTheirKeys) {
    LoadLangs();
    Localization::LoadJson("eng", R"({"ok": "Fine", "a": "A", "b": "B"})");
    TestContent content;
    Components::Register(AddCoreComponents);
    Components::Register([](ComponentList& list) { list.Add<Text>(); });
    const auto& known =
        content.Place("<Object name='x'><Text/><Translate text='.' localizationKey='ok'/></Object>");
    const auto& unknown =
        content.Place("<Object name='x'><Text/><Translate text='.' localizationKey='no'/></Object>");
    Frame::Step(0.01f);
    EXPECT_EQ(known.Find<Text>()->Content(), "Fine");
    EXPECT_EQ(unknown.Find<Text>()->Content(), "no");

    GameRandom::SetSeed(5, GameRandom::Main);
    const float next = GameRandom::GetValue(GameRandom::Main);
    GameRandom::SetSeed(5, GameRandom::Main);
    EXPECT_EQ(PhrasesList().GetRandomPhrase(), "");
    EXPECT_EQ(GameRandom::GetValue(GameRandom::Main), next) << "nothing was drawn";
    const PhrasesList phrases{{"a", "b", "c"}};
    std::string heard;
    for (int i = 0; i < 50; ++i)
        if (const std::string phrase = phrases.GetRandomPhrase(); heard.find(phrase) == std::string::npos)
            heard += phrase;
    std::ranges::sort(heard);
    EXPECT_EQ(heard, "ABc");
}

TEST_F(LocalizationTest, TheGamesOwnTextsLoad) {
    AssetsManager::LoadAsync<XmlNode>("System/LocalizationInfo", [](LoadResult, const Asset<XmlNode>& root) {
        ASSERT_TRUE(root);
        Localization::LoadLocalizationInfo(*root);
    });
    AssetsManager::LoadAllAsync<std::string>("Localization", [](LoadResult, const auto& texts) {
        for (const auto& [address, text] : texts)
            Localization::LoadJson(address.substr(address.size() - 3), *text);
    });
    Assets::FinishAll();
    AssetsManager::Update();
    AssetsManager::Update();
    EXPECT_EQ(Localization::Translate("item.sword_short", "?"), "Short sword");
    EXPECT_EQ(Localization::Translate("loading_screen.advice.8", "?"),
              "A cracked wall hides a room. Look for the button beside it.");
    EXPECT_EQ(folder.Log().find("class=\"e\""), std::string::npos) << folder.Log();
}
