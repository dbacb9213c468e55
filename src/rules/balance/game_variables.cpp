/*
 * Holds the game's tunable values in one object and fills them from XML. DocumentGroups ties
 * element names to the addresses of fields; Load walks the document's groups, looks up each listed
 * value, and ValueElement::Read parses it by the field's type. Other code reads through the
 * constant references such as Stats, which look into that same object and so show a Load or Reset
 * at once. Load doesn't reset first: what the document leaves out keeps its present value. At the
 * end it puts unusable times right and passes the item chance on to GameUtils.
 */
#include "rules/balance/game_variables.h"

#include <algorithm>
#include <optional>
#include <string>

#include "core/files/game_log.h"
#include "core/math/game_utils.h"
#include "core/math/utils_math.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/xml_audit.h"
#include "rules/balance/game_variables_document.h"

namespace GameVariables {
namespace {

// One member for each group element of the document. A new group needs a member here, a reference
// below and an entry in DocumentGroups; without the entry Load skips its element. A fresh Values
// holds the defaults, which Reset and mend_bleeding_times rely on.
struct Values {
    StatsValues Stats;
    StaminaValues Stamina;
    // Named hero in mend_bleeding_times, and the next one enemy: they go by who deals the wound,
    // not by who bleeds.
    PlayerToEnemyEffectsValues PlayerToEnemyEffects;
    EnemyToPlayerEffectsValues EnemyToPlayerEffects;
    AIValues AI;
    PowerValues Power;
    WeaponDPSValues WeaponDPS;
    HeadMessagesValues HeadMessages;
    GUIPopupMessagesValues GUIPopupMessages;
    StoreValues Store;
    ResurrectionValues Resurrection;
    OtherValues Other;
    ItemValues Item;
    // Its PlayerLevelItemChance has a second copy in GameUtils, which has to be renewed whenever
    // this one changes.
    LevelLootGenerationValues LevelLootGeneration;
    // Unreadable numbers leave this group and the next as they were, as their entries in
    // DocumentGroups are marked Keeps.
    MagicChestValues MagicChest;
    ChristmasChestValues ChristmasChest;
    // After a Load its RefreshPeriod is at least 1, or else the default.
    ArenaValues Arena;
    SalaryValues Salary;
};
// Initialised at compile time, so code that runs before main can already read the defaults,
// whatever the order of the source files. For that, the defaults of all groups must stay constant
// expressions.
constinit Values values;

// Serves as a mark as well as a colour: parse hands it to ParseColor as the fallback and takes
// getting it back for a failure. So a text that really means this colour counts as unreadable too,
// though the field ends up with the same colour.
constexpr Color kUnreadableColor{0.9725491f, 0.9725491f, 1, 1};

// Turns the text of an element into the type of its field. An empty result means unreadable; what
// then becomes of the field is decided in Read, not here.
template <class T>
std::optional<T> parse(const std::string& text) {
    if constexpr (std::is_same_v<T, std::uint8_t>) {  // the low byte of any number
        // Read as a wider number first and then cut down, so 300 becomes 44 and -1 becomes 255.
        // Just a text that is no 32-bit integer is unreadable.
        const auto number = NumberForms::ParseInteger<std::int32_t>(text);
        return number ? std::optional(static_cast<std::uint8_t>(*number)) : std::nullopt;
    } else if constexpr (std::is_same_v<T, Color>) {
        const Color color = UtilsMath::ParseColor(text, kUnreadableColor);
        return color == kUnreadableColor ? std::nullopt : std::optional(color);
    } else {
        // A new field type in ValueElement has to be one that NumberForms can parse, or needs a
        // branch of its own above.
        return NumberForms::Parse<T>(text);
    }
}

/// The draw of item levels lies below the game and can't ask for it.
void hand_down_item_chance() {
    // GameUtils holds a copy, not a reference, so both Reset and Load have to end with this call.
    // Otherwise items would go on being drawn with the earlier chance.
    GameUtils::player_level_item_chance = values.LevelLootGeneration.PlayerLevelItemChance;
}

/// The damage of a wound is divided by these, and would be endless.
void mend_bleeding_times() {
    // Puts one duration back to its default and says so in the log. The name is there for the
    // warning alone; the field is reached through the reference.
    const auto mend = [](float& seconds, float usual, const std::string& name) {
        // A NaN isn't above 0 either, so it is replaced like zero and negative numbers.
        if (seconds > 0) return;
        GameLog::Warning("GameVariables::Load: " + name + " must be above 0, the default is taken");
        seconds = usual;
    };
    // A fresh set, since values may already hold what the document said. Each field is mended with
    // the default of its own group, as the two sides may differ.
    const Values usual;
    auto& hero = values.PlayerToEnemyEffects;
    auto& enemy = values.EnemyToPlayerEffects;
    // The hero's duration has Base in its name and the enemy's hasn't, so the two pairs can't
    // share one piece of code as they stand.
    mend(hero.BaseBleedingDuration, usual.PlayerToEnemyEffects.BaseBleedingDuration, "BaseBleedingDuration");
    mend(hero.BleedingTickPeriod, usual.PlayerToEnemyEffects.BleedingTickPeriod, "BleedingTickPeriod");
    mend(enemy.BleedingDuration, usual.EnemyToPlayerEffects.BleedingDuration, "BleedingDuration");
    mend(enemy.BleedingTickPeriod, usual.EnemyToPlayerEffects.BleedingTickPeriod, "BleedingTickPeriod");
}

}  // namespace

// These references give the rest of the program a read-only view of the groups. They are bound
// once to the members of values and can't be bound anew, which is why Reset and Load must change
// that object in place and never put another in its stead. Whoever copies a number out of them has
// to fetch it again after a Load.
const StatsValues& Stats = values.Stats;
const StaminaValues& Stamina = values.Stamina;
const PlayerToEnemyEffectsValues& PlayerToEnemyEffects = values.PlayerToEnemyEffects;
const EnemyToPlayerEffectsValues& EnemyToPlayerEffects = values.EnemyToPlayerEffects;
const AIValues& AI = values.AI;
const PowerValues& Power = values.Power;
const WeaponDPSValues& WeaponDPS = values.WeaponDPS;
const HeadMessagesValues& HeadMessages = values.HeadMessages;
const GUIPopupMessagesValues& GUIPopupMessages = values.GUIPopupMessages;
const StoreValues& Store = values.Store;
const ResurrectionValues& Resurrection = values.Resurrection;
const OtherValues& Other = values.Other;
const ItemValues& Item = values.Item;
const LevelLootGenerationValues& LevelLootGeneration = values.LevelLootGeneration;
const MagicChestValues& MagicChest = values.MagicChest;
const ChristmasChestValues& ChristmasChest = values.ChristmasChest;
const ArenaValues& Arena = values.Arena;
const SalaryValues& Salary = values.Salary;

void Reset() {
    // Assigned in place, so the references above and the addresses kept by DocumentGroups stay
    // valid.
    values = {};
    hand_down_item_chance();
}

// The groups may come in any order, and a group that appears twice is read twice, with the later
// value winning. A text that can't be read doesn't stop the loading: it is noted for the audit and
// the next value follows.
void Load(const XmlNode& root) {
    for (const XmlNode& child : root.children) {
        // Just a view of the table, which is built once, so asking for it again with each child
        // costs next to nothing.
        const auto groups = DocumentGroups();
        const auto group = std::ranges::find(groups, child.name, &GroupElement::name);
        // Elements that the table doesn't know are passed over without a word. A misspelt group
        // therefore leaves all its values as they were, and neither the log nor the audit hears of
        // it from here.
        if (group == groups.end()) continue;
        // Goes through the table and not through the element's children, so a child with an
        // unknown name is ignored. A missing element isn't an error and leaves its field alone;
        // Read is called just for one that was found.
        for (const ValueElement& value : group->values)
            if (const XmlNode* element = XmlExtensions::Find(child, value.name);
                element && !value.Read(*element))
                engine::XmlAudit::NoteUnreadable(*element, element->InnerText());
    }
    // Has to follow the reading of all groups. It catches a 0 written in the document as well as
    // one that Read put in place of an unreadable number.
    mend_bleeding_times();
    // Written as a negation so that a NaN would fail the test too. A period of 0 gives way to the
    // default, while 1 is kept. Unlike the bleeding times, this is mended without a warning.
    if (!(values.Arena.RefreshPeriod >= 1)) values.Arena.RefreshPeriod = ArenaValues().RefreshPeriod;
    // After the reading, or GameUtils would get the chance from before this document.
    hand_down_item_chance();
}

// Parses the text and writes it straight into the field that value points to; the method can be
// const because the pointer itself stays the same. The result tells whether the text was readable,
// and not whether the field was changed: a colour or number may have been overwritten although it
// is false.
bool ValueElement::Read(const XmlNode& element) const {
    // The pointer type held by the variant picks T, and T picks the parser, so the table needs no
    // separate note of a field's type. On failure a colour becomes the mark colour, and a number
    // becomes 0 if its entry says BecomesZero. In the other cases the field keeps what it had,
    // which is the default or the value from an earlier Load.
    return std::visit(
        [&]<class T>(T* target) {
            const auto read = parse<T>(element.InnerText());
            if (read)
                *target = *read;
            else if constexpr (std::is_same_v<T, Color>)
                *target = kUnreadableColor;
            else if constexpr (std::is_arithmetic_v<T>)
                if (unreadable_number == BecomesZero) *target = 0;
            return read.has_value();
        },
        value);
}

// Lists which element fills which field. The span looks into a static table that is built at the
// first call and lives until the program ends, so callers may keep it. The addresses inside point
// into values; writing through them is what Read does.
std::span<const GroupElement> DocumentGroups() {
    // The string is the spelling in the document and needn't be the field's name: MessageTextColor
    // fills TextColor. Changing a string, even an odd one such as LevelGeneraionSpread, makes Load
    // miss the documents that use it. A name has to be unique just within its group, so GoldBase
    // can stand under both LevelLootGeneration and Salary. MagicChest and ChristmasChest share six
    // names; an address copied from the wrong one would still compile if the types agree. An entry
    // marked Keeps holds on to its number when the text is unreadable.
    static const std::vector<GroupElement> groups = {
        {"Stats",
         {
             {"StartStats", &values.Stats.StartStats},
             {"StatPointsOnLevel", &values.Stats.StatPointsOnLevel},
             {"SkillPointsOnLevel", &values.Stats.SkillPointsOnLevel},
             {"ShrineHealingBase", &values.Stats.ShrineHealingBase},
             {"ResurrectionHpPercent", &values.Stats.ResurrectionHpPercent},
             {"GoodWeight", &values.Stats.GoodWeight},
             {"OverweightLowerSpeed", &values.Stats.OverweightLowerSpeed},
             {"OverweightNoRun", &values.Stats.OverweightNoRun},
             {"OverweightNoMove", &values.Stats.OverweightNoMove},
             {"NoShieldAttackSpeedModifier", &values.Stats.NoShieldAttackSpeedModifier},
             {"PotionHealEffectAddedByIntelligence", &values.Stats.PotionHealEffectAddedByIntelligence},
             {"PotionDurationPercentAddedByIntelligence",
              &values.Stats.PotionDurationPercentAddedByIntelligence},
             {"BestBlockingBaseTime", &values.Stats.BestBlockingBaseTime},
             {"MiddleBlockingTime", &values.Stats.MiddleBlockingTime},
             {"LongBlockingStaminaWasteSpeed", &values.Stats.LongBlockingStaminaWasteSpeed},
             {"BlockStaminaUse", &values.Stats.BlockStaminaUse},
             {"StrikeRecoveryTime", &values.Stats.StrikeRecoveryTime},
             {"AfterSuccessBlockEffectsTime", &values.Stats.AfterSuccessBlockEffectsTime},
             {"RangeAttackWeaponBlockChance", &values.Stats.RangeAttackWeaponBlockChance},
             {"ArmorEnemyLevelCoeff", &values.Stats.ArmorEnemyLevelCoeff},
         }},
        {"Stamina",
         {
             {"RecoverTime", &values.Stamina.RecoverTime},
             {"Tired", &values.Stamina.Tired},
             {"NoShieldWasteReduce", &values.Stamina.NoShieldWasteReduce},
             {"ZeroRecoverDelay", &values.Stamina.ZeroRecoverDelay},
             {"AfterAttackRecoverDelay", &values.Stamina.AfterAttackRecoverDelay},
         }},
        {"PlayerToEnemyEffects",
         {
             {"BaseBleedingDamagePercent", &values.PlayerToEnemyEffects.BaseBleedingDamagePercent},
             {"BaseBleedingDuration", &values.PlayerToEnemyEffects.BaseBleedingDuration},
             {"BleedingTickPeriod", &values.PlayerToEnemyEffects.BleedingTickPeriod},
             {"AfterBlockEnemyDamageReducePercent",
              &values.PlayerToEnemyEffects.AfterBlockEnemyDamageReducePercent},
             {"AfterBlockEnemyDamageReduceDuration",
              &values.PlayerToEnemyEffects.AfterBlockEnemyDamageReduceDuration},
             {"AxeArmorCorruptDuration", &values.PlayerToEnemyEffects.AxeArmorCorruptDuration},
             {"AxeArmorCorruptMaxStacks", &values.PlayerToEnemyEffects.AxeArmorCorruptMaxStacks},
         }},
        {"EnemyToPlayerEffects",
         {
             {"BleedingDamagePercent", &values.EnemyToPlayerEffects.BleedingDamagePercent},
             {"BleedingDuration", &values.EnemyToPlayerEffects.BleedingDuration},
             {"BleedingTickPeriod", &values.EnemyToPlayerEffects.BleedingTickPeriod},
             {"AxeArmorCorruptDuration", &values.EnemyToPlayerEffects.AxeArmorCorruptDuration},
             {"AxeArmorCorruptMaxStacks", &values.EnemyToPlayerEffects.AxeArmorCorruptMaxStacks},
         }},
        {"AI",
         {
             {"SpawnRadius", &values.AI.SpawnRadius},
             {"NoBlockAfterShieldDropTime", &values.AI.NoBlockAfterShieldDropTime},
             {"BlockChance", &values.AI.BlockChance},
             {"ItemsLevelGenerationSpread", &values.AI.ItemsLevelGenerationSpread},
         }},
        {"Power",
         {
             {"EffectsCoeff", &values.Power.EffectsCoeff},
             {"DpsCoeff", &values.Power.DpsCoeff},
             {"WeaponBlockCoeff", &values.Power.WeaponBlockCoeff},
             {"ShieldsBlockCoeff", &values.Power.ShieldsBlockCoeff},
             {"LightShieldsCoeff", &values.Power.LightShieldsCoeff},
             {"MediumShieldsCoeff", &values.Power.MediumShieldsCoeff},
             {"HeavyShieldsCoeff", &values.Power.HeavyShieldsCoeff},
             {"ClothesArmorCoeff", &values.Power.ClothesArmorCoeff},
             {"LightArmorCoeff", &values.Power.LightArmorCoeff},
             {"MediumArmorCoeff", &values.Power.MediumArmorCoeff},
             {"HeavyArmorCoeff", &values.Power.HeavyArmorCoeff},
         }},
        {"WeaponDPS",
         {
             {"CalcTime", &values.WeaponDPS.CalcTime},
             {"CalcStamina", &values.WeaponDPS.CalcStamina},
         }},
        {"HeadMessages",
         {
             {"LowOverweightMessageCooldown", &values.HeadMessages.LowOverweightMessageCooldown},
             {"MaxOverweightMessageCooldown", &values.HeadMessages.MaxOverweightMessageCooldown},
             {"LowHpMessageCooldown", &values.HeadMessages.LowHpMessageCooldown},
             {"PoisonedMessageCooldown", &values.HeadMessages.PoisonedMessageCooldown},
             {"UsePotionMessageCooldown", &values.HeadMessages.UsePotionMessageCooldown},
             {"ShrineMessageCooldown", &values.HeadMessages.ShrineMessageCooldown},
             {"MessageDisplayDuration", &values.HeadMessages.MessageDisplayDuration},
             {"MessageTextColor", &values.HeadMessages.TextColor},
             {"HpPercentToShowHpMessage", &values.HeadMessages.HpPercentToShowHpMessage},
             {"HpPercentToShowPoisonMessage", &values.HeadMessages.HpPercentToShowPoisonMessage},
         }},
        {"GUIPopupMessages",
         {
             {"MessageDisplayDuration", &values.GUIPopupMessages.MessageDisplayDuration},
         }},
        {"Store",
         {
             {"ItemsGenerationLevelSpread", &values.Store.ItemsGenerationLevelSpread},
             {"DiamondGoldExchangeRate", &values.Store.DiamondGoldExchangeRate},
             {"SellPriceDivider", &values.Store.SellPriceDivider},
             {"DiamondsSellPriceDivider", &values.Store.DiamondsSellPriceDivider},
             {"StoreRefreshDiamonds", &values.Store.StoreRefreshDiamonds},
             {"MaxRefreshes", &values.Store.MaxRefreshes},
         }},
        {"Resurrection",
         {
             {"DiamondsPrice", &values.Resurrection.DiamondsPrice},
             {"LevelAttempts", &values.Resurrection.LevelAttempts},
             {"SavePeriod", &values.Resurrection.SavePeriod},
             {"DistanceEps", &values.Resurrection.DistanceEps},
             {"MaxSaveTime", &values.Resurrection.MaxSaveTime},
             {"CheckEnemyRadius", &values.Resurrection.CheckEnemyRadius},
         }},
        {"Other",
         {
             {"FreeWeaponId", &values.Other.FreeWeaponId},
             {"SkillsResetDiamondsCount", &values.Other.SkillsResetDiamondsCount},
             {"ShieldKnockOutSpeedAmplify", &values.Other.ShieldKnockOutSpeedAmplify},
             {"PainSoundChance", &values.Other.PainSoundChance},
             {"MinPlayerLevelToShowInterAds", &values.Other.MinPlayerLevelToShowInterAds},
             {"FacebookDiamondsReward", &values.Other.FacebookDiamondsReward},
             {"FacebookPopUpFirstLevel", &values.Other.FacebookPopUpFirstLevel},
             {"FacebookPopUpPeriod", &values.Other.FacebookPopUpPeriod},
             {"RateUsPopUpFirstLevel", &values.Other.RateUsPopUpFirstLevel},
             {"RateUsPopUpPeriod", &values.Other.RateUsPopUpPeriod},
             {"MinPlayerLevelToShowTownRewardButton", &values.Other.MinPlayerLevelToShowTownRewardButton},
             {"TownRewardButtonSecondsDelay", &values.Other.TownRewardButtonSecondsDelay},
             {"DungeonRewardButtonSecondsDelay", &values.Other.DungeonRewardButtonSecondsDelay},
             {"DungeonRewardButtonPlayerHpPercent", &values.Other.DungeonRewardButtonPlayerHpPercent},
             {"DungeonRewardButtonShowSeconds", &values.Other.DungeonRewardButtonShowSeconds},
             {"PopUpsStartShowDelay", &values.Other.PopUpsStartShowDelay},
             {"PopUpsBetweenShowDelay", &values.Other.PopUpsBetweenShowDelay},
             {"StatsFirstResetDiamondsPrice", &values.Other.StatsFirstResetDiamondsPrice},
             {"StatsSecondResetDiamondsPrice", &values.Other.StatsSecondResetDiamondsPrice},
             {"StatsThirdResetDiamondsPrice", &values.Other.StatsThirdResetDiamondsPrice},
             {"FriendlyGroupDamageResistance", &values.Other.FriendlyGroupDamageResistance},
         }},
        {"Item",
         {
             {"PriceFirstCoeff", &values.Item.PriceFirstCoeff},
             {"PriceSecondCoeff", &values.Item.PriceSecondCoeff},
             {"PriceSimpleEffectCoeff", &values.Item.PriceSimpleEffectCoeff},
             {"PriceMagicEffectCoeff", &values.Item.PriceMagicEffectCoeff},
             {"GemStarsCount", &values.Item.GemStarsCount},
             {"GemCombineCount", &values.Item.GemCombineCount},
             {"MaxIncreaseLevel", &values.Item.MaxIncreaseLevel},
             {"IntelligenceBookEffect", &values.Item.IntelligenceBookEffect},
         }},
        {"LevelLootGeneration",
         {
             {"PlayerLevelIsTooHigh", &values.LevelLootGeneration.PlayerLevelIsTooHigh},
             {"PlayerLevelFits", &values.LevelLootGeneration.PlayerLevelFits},
             {"PlayerLevelIsLess", &values.LevelLootGeneration.PlayerLevelIsLess},
             {"PlayerLevelIsTooSmall", &values.LevelLootGeneration.PlayerLevelIsTooSmall},
             {"GemsPlayerLevelIsTooHigh", &values.LevelLootGeneration.GemsPlayerLevelIsTooHigh},
             {"GemsPlayerLevelFits", &values.LevelLootGeneration.GemsPlayerLevelFits},
             {"GemsPlayerLevelIsLess", &values.LevelLootGeneration.GemsPlayerLevelIsLess},
             {"GemsPlayerLevelIsTooSmall", &values.LevelLootGeneration.GemsPlayerLevelIsTooSmall},
             {"DiamondsPlayerLevelIsTooHigh", &values.LevelLootGeneration.DiamondsPlayerLevelIsTooHigh},
             {"DiamondsPlayerLevelFits", &values.LevelLootGeneration.DiamondsPlayerLevelFits},
             {"DiamondsPlayerLevelIsLess", &values.LevelLootGeneration.DiamondsPlayerLevelIsLess},
             {"DiamondsPlayerLevelIsTooSmall", &values.LevelLootGeneration.DiamondsPlayerLevelIsTooSmall},
             {"MagicKeysPlayerLevelIsTooHigh", &values.LevelLootGeneration.MagicKeysPlayerLevelIsTooHigh},
             {"MagicKeysPlayerLevelFits", &values.LevelLootGeneration.MagicKeysPlayerLevelFits},
             {"MagicKeysPlayerLevelIsLess", &values.LevelLootGeneration.MagicKeysPlayerLevelIsLess},
             {"MagicKeysPlayerLevelIsTooSmall", &values.LevelLootGeneration.MagicKeysPlayerLevelIsTooSmall},
             {"PlayerEarlyLevel", &values.LevelLootGeneration.PlayerEarlyLevel, ValueElement::Keeps},
             {"PlayerItemsEarlyLevelSpread", &values.LevelLootGeneration.PlayerItemsEarlyLevelSpread},
             {"CommonItemsLevelSpread", &values.LevelLootGeneration.CommonItemsLevelSpread},
             {"TopItemsLevelSpread", &values.LevelLootGeneration.TopItemsLevelSpread},
             {"GoldBase", &values.LevelLootGeneration.GoldBase},
             {"GoldLevelAdd", &values.LevelLootGeneration.GoldLevelAdd},
             {"TopChestsGoldPercent", &values.LevelLootGeneration.TopChestsGoldPercent},
             {"RegularChestsGoldPercent", &values.LevelLootGeneration.RegularChestsGoldPercent},
             {"BooksPlayerLevelIsTooHigh", &values.LevelLootGeneration.BooksPlayerLevelIsTooHigh},
             {"BooksPlayerLevelFits", &values.LevelLootGeneration.BooksPlayerLevelFits},
             {"BooksPlayerLevelIsLess", &values.LevelLootGeneration.BooksPlayerLevelIsLess},
             {"BooksPlayerLevelIsTooSmall", &values.LevelLootGeneration.BooksPlayerLevelIsTooSmall},
             {"PotionsCount", &values.LevelLootGeneration.PotionsCount},
             {"PlayerLevelItemChance", &values.LevelLootGeneration.PlayerLevelItemChance},
         }},
        {"MagicChest",
         {
             {"FirstButtonOpenCount", &values.MagicChest.FirstButtonOpenCount, ValueElement::Keeps},
             {"FirstButtonDiamondsPrice", &values.MagicChest.FirstButtonDiamondsPrice, ValueElement::Keeps},
             {"FirstButtonKeysPrice", &values.MagicChest.FirstButtonKeysPrice, ValueElement::Keeps},
             {"SecondButtonOpenCount", &values.MagicChest.SecondButtonOpenCount, ValueElement::Keeps},
             {"SecondButtonDiamondsPrice", &values.MagicChest.SecondButtonDiamondsPrice, ValueElement::Keeps},
             {"SecondButtonKeysPrice", &values.MagicChest.SecondButtonKeysPrice, ValueElement::Keeps},
         }},
        {"ChristmasChest",
         {
             {"FirstButtonOpenCount", &values.ChristmasChest.FirstButtonOpenCount, ValueElement::Keeps},
             {"FirstButtonDiamondsPrice", &values.ChristmasChest.FirstButtonDiamondsPrice,
              ValueElement::Keeps},
             {"FirstButtonKeysPrice", &values.ChristmasChest.FirstButtonKeysPrice, ValueElement::Keeps},
             {"SecondButtonOpenCount", &values.ChristmasChest.SecondButtonOpenCount, ValueElement::Keeps},
             {"SecondButtonDiamondsPrice", &values.ChristmasChest.SecondButtonDiamondsPrice,
              ValueElement::Keeps},
             {"SecondButtonKeysPrice", &values.ChristmasChest.SecondButtonKeysPrice, ValueElement::Keeps},
             {"OpensToEpic", &values.ChristmasChest.OpensToEpic, ValueElement::Keeps},
             {"LevelGeneraionSpread", &values.ChristmasChest.LevelGeneraionSpread, ValueElement::Keeps},
         }},
        {"Arena",
         {
             {"WarmupMaxAttempts", &values.Arena.WarmupMaxAttempts},
             {"MaxAttempts", &values.Arena.MaxAttempts},
             {"RefreshPeriod", &values.Arena.RefreshPeriod},
             {"RefreshDiamonds", &values.Arena.RefreshDiamonds},
             {"MaxRefreshes", &values.Arena.MaxRefreshes},
             {"WinMultiplier", &values.Arena.WinMultiplier},
             {"LoseGoldRangeMultiplier", &values.Arena.LoseGoldRangeMultiplier},
             {"LoseDiamondsMultiplier", &values.Arena.LoseDiamondsMultiplier},
             {"LoseExpMultiplier", &values.Arena.LoseExpMultiplier},
             {"GoldCompetitionBetMultiplier", &values.Arena.GoldCompetitionBetMultiplier},
             {"DiamondsBet", &values.Arena.DiamondsBet},
             {"BaseWarmupDifficulty", &values.Arena.BaseWarmupDifficulty},
             {"BaseCompetitionDifficulty", &values.Arena.BaseCompetitionDifficulty},
             {"AdditionalCompetitionDifficulty", &values.Arena.AdditionalCompetitionDifficulty},
             {"AdditionalUnrealDifficulty", &values.Arena.AdditionalUnrealDifficulty},
         }},
        {"Salary",
         {
             {"GoldBase", &values.Salary.GoldBase},
             {"GoldPlayerLevelMultiplier", &values.Salary.GoldPlayerLevelMultiplier},
             {"GoldSalaryDayMultiplier", &values.Salary.GoldSalaryDayMultiplier},
             {"MaxStackDays", &values.Salary.MaxStackDays},
         }},
    };
    // The vector turns into a span here without being copied, which works because it is static.
    return groups;
}

// Keeps the factor between a hundredth and ten times the normal speed: 0 or a negative sum of
// penalties becomes 0.01, so movement never stops or turns round, and 25 becomes 10.
float StatsValues::ClampMoveSpeedModifier(float modifier) {
    return std::clamp(modifier, 0.01f, 10.0f);
}

// Has the same bounds as movement but is a method of its own, so one limit can change without the
// other. The lower one also keeps the factor above 0 for code that divides by it.
float StatsValues::ClampAttackSpeedModifier(float modifier) {
    return std::clamp(modifier, 0.01f, 10.0f);
}

}  // namespace GameVariables
