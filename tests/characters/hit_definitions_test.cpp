/*
 * Checks how hit definitions are read from XML, which defaults fill the gaps, and what a broken
 * document reports. Both tests go through the static HitsManager.
 */
#include <gtest/gtest.h>

#include "characters/combat/hits_manager.h"
#include "core/documents.h"

namespace {

TEST(Hits, AreReadWithTheirDefaults) {
    HitsManager::Load(ParseDocument(
        "<Hits><Hit name='a'><HitType> Power </HitType><CanStun>TRUE</CanStun><DamageType>Poison</DamageType>"
        "<PushDistance>1</PushDistance><PushDistance>2</PushDistance></Hit>"
        "<Hit name='b'><HitType>power</HitType><DamageModifier/></Hit></Hits>"));
    // Text is trimmed, and TRUE counts in capitals, but a hit type is case-sensitive: 'power'
    // falls back to First. Of two PushDistance elements the last wins. A missing DamageModifier
    // means 1, while an empty one means 0.
    const HitInfo &a = *HitsManager::GeHitInfo("a"), &b = *HitsManager::GeHitInfo("b");
    EXPECT_EQ(a.HitType(), HitComboType::Power);
    EXPECT_EQ(a.DamageType(), DamageType::Poison);
    EXPECT_TRUE(a.CanStun());
    EXPECT_EQ(a.PushDistance(), 2);
    EXPECT_EQ(a.DamageModifier(), 1);
    EXPECT_EQ(b.HitType(), HitComboType::First);
    EXPECT_EQ(b.DamageModifier(), 0);
    EXPECT_EQ(HitsManager::GeHitInfo("c"), nullptr);
}

TEST(Hits, ABrokenDocumentSaysWhy) {
    // Messages are compared whole, including spelling and the final newline. A faulty hit puts its
    // own reason on a second line.
    const std::pair<const char*, const char*> cases[] = {
        {"<Blows/>", "HitsManager::Load: wrong xml tag: Blows\n"},
        {"<Hits><Hit/></Hits>",
         "HitsManager::Load: can't load hit\nHitInfo::Load: Can't load hit with empty name.\n"},
        {"<Hits><Hit name='a'/><Hit name='a'/></Hits>", "HitsManager::Load: dublicate hit name = a\n"},
    };
    for (const auto& [document, reason] : cases)
        EXPECT_EQ(LoadError(HitsManager::Load, ParseDocument(document)), reason);
}

}  // namespace
