/*
 * Loads three documents in turn into one passport, so later checks also depend on what the earlier
 * loads left behind.
 */
#include <gtest/gtest.h>

#include "characters/character_passport.h"
#include "core/documents.h"

namespace {

TEST(CharacterPassport, KeepsWhatAnElementLeavesOut) {
    engine::Assets::SetFolder("data");
    CharacterPassport passport;
    passport.Load(ParseDocument("<Passport><Face>7</Face></Passport>"));
    EXPECT_EQ(passport.Name(), "");
    EXPECT_FALSE(passport.Portrait());

    passport.Load(ParseDocument(
        "<Passport><Name>smith</Name><Portrait path='UI/Skills' icon_name='axes'/></Passport>"));
    EXPECT_EQ(passport.Name(), "smith");
    EXPECT_TRUE(passport.Portrait());
    EXPECT_EQ(passport.FaceId(), 7);

    // 70000 does not fit in 16 bits: the face becomes 0, neither the old 7 nor a wrapped 4464.
    passport.Load(ParseDocument("<Passport><Face>70000</Face></Passport>"));
    EXPECT_EQ(passport.FaceId(), 0);
}

}  // namespace
