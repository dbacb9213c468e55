/*
 * Runs projectiles, floating signs and boss landing effects in a small physics scene built from
 * XML. The fixture writes the assets, and tests request them, call Arrive to have them delivered,
 * then call Step to let time pass. Fighters record the hits they take as text, which the tests
 * compare. The expected positions and moments follow from the speeds, sizes and lifetimes in the
 * XML, so changing one of those means working out the steps again.
 */
#include <gtest/gtest.h>

#include "core/animations/position_animation.h"
#include "engine/drawing/sprite_shape.h"
#include "engine/drawing/world_text.h"
#include "engine/physics/collider.h"
#include "items/item_scene.h"
#include "items/vfx/projectile.h"
#include "items/vfx/vfx_boss_jump_effect.h"
#include "support/dummy.h"

using namespace engine;

namespace {

/// Writes down what is done to it.
struct Fighter : Dummy {
    // Takes one point off, so a shot of 10 is recorded as 9, which shows that armour was asked
    // before the hit was reported.
    void armorBlockDamage(const CharacterBase*, Damage& damage) override { damage.damage -= 1; }
    void onRecieveHit(CharacterBase* from, const Damage& damage) override {
        story += (from ? from->Object().Name() : "nobody") + " " + std::to_string(damage.damage) + ";";
    }
    std::string story;
};

struct Shots : testing::Test, ItemScene {
    Shots() {
        // Fighter has to be registered before Place can build it from its XML element.
        Components::Register([](ComponentList& list) { list.Add<Fighter>(); });
        content.Write("Shot.xml",
                      "<Object name='Shot' layer='EnemyProjectile'><Body gravity='false'/><SphereCollider "
                      "radius='0.1'/>"
                      "<PhysicalProjectile moveVfxKey='Trail' hitVfxKey='Impact'/></Object>");
        content.Write(
            "Trail.xml",
            "<Object name='Trail'><ProjectileMoveVFX particles='.' lifeTime='1'/><Particles/></Object>");
        content.Write("Impact.xml", "<Object name='Impact'><VFXDestroyer lifeTime='0.5'/></Object>");
    }

    // The box is 0.2 deep and centred on z, so a fighter at 4 is met from 3.9 on.
    Fighter& Place(const std::string& name, float z) {
        return *content
                    .Place("<Object name='" + name + "' layer='Player' position='0 0 " + std::to_string(z) +
                           "'><BoxCollider size='1 1 0.2'/><Fighter/></Object>")
                    .Find<Fighter>();
    }
    /// Along z, ten metres a second.
    PhysicalProjectile& Shoot(CharacterBase* shooter) {
        PhysicalProjectile* shot = nullptr;
        AssetsManager::InstantiateAsync(
            "Shot", [&](LoadResult, SceneObject* object) { shot = object->Find<PhysicalProjectile>(); });
        // The callback fills in the pointer while assets arrive, so this must come before its
        // first use. The second Arrive, after Shoot, delivers the trail that shooting has
        // requested.
        Arrive();
        shot->Init(shooter);
        shot->Shoot(Damage(DamageType::Physical, 10, CharacterGroup::Unknown), {0, 0, 0}, kForward, 10);
        Arrive();
        return *shot;
    }
    static bool IsActive(std::string_view name) {
        const SceneObject* const object = Scene::FindNamed(name);
        return object && object->IsActive();
    }
};

}  // namespace

TEST_F(Shots, HitTheFirstWhoIsNotTheirShooter) {
    Fighter &shooter = Place("Shooter", 1), &target = Place("Target", 4), &behind = Place("Behind", 6);
    PhysicalProjectile& shot = Shoot(&shooter);
    EXPECT_EQ(Scene::FindNamed("Trail")->Parent(), &shot.Object());
    shooter.Object().SetPosition({0, 0, 0.2f});  // it grazes him
    Step(0.1f);
    shooter.Object().SetPosition({5, 0, 0});
    // Touching the shooter may have turned or slowed the shot, so its course is restored before
    // the long step.
    shot.Object().Find<Body>()->SetVelocity({0, 0, 10});
    Step(1);
    // The name in a story is the one who fired, not the one who was hit. Joining the three stories
    // also shows that there was just one hit: the shot neither counted its shooter nor went on to
    // a second fighter.
    EXPECT_EQ(shooter.story + target.story + behind.story, "Shooter 9;");
    EXPECT_FALSE(shot.Object().IsActive());
}

TEST_F(Shots, OutliveTheirShooter) {
    Fighter &shooter = Place("Shooter", -1), &target = Place("Target", 4);
    Shoot(&shooter);
    // The shot is still in flight here; its hit then arrives with a null attacker and the full
    // damage.
    shooter.Object().Destroy();
    Step(1);
    EXPECT_EQ(target.story, "nobody 9;");
}

TEST_F(Shots, LeaveTrailAndImpactAtAWall) {
    content.Place("<Object name='Wall' layer='Wall' position='0 0 3'><BoxCollider size='4 4 0.2'/></Object>");
    PhysicalProjectile& shot = Shoot(nullptr);
    // The wall's near face is at 2.9 and the shot's radius is 0.1, so they touch with the shot at
    // 2.8, after 0.28 seconds.
    Step(0.35f);
    EXPECT_FALSE(shot.Object().IsActive());
    shot.Object().SetRotation(FromEuler({0, 90, 0}));  // it flies elsewhere when the impact arrives
    Arrive();
    EXPECT_EQ(Scene::FindNamed("Impact")->Rotation(), kNoRotation);
    const SceneObject* const trail = Scene::FindNamed("Trail");
    // The trail has let go of the shot, so it can fade where the flight ended although the shot is
    // inactive. Its lifetime of 1 outlasts the impact's 0.5, which is why 0.6 seconds end one and
    // 1.2 seconds end both.
    EXPECT_FALSE(trail->Parent());
    EXPECT_NEAR(trail->Position().z, 2.8f, 0.2f);
    Step(0.6f);
    EXPECT_FALSE(IsActive("Impact"));
    EXPECT_TRUE(IsActive("Trail"));
    Step(0.6f);
    EXPECT_FALSE(IsActive("Trail"));
}

TEST_F(Shots, OfOneProjectileHaveOneTrail) {
    // Holding assets back lets the second Shoot run while the first trail is still on its way.
    // Both trails arrive in the end, but one of them is left inactive.
    Assets::HoldBack(true);
    auto& object =
        content.Place("<Object name='Own'><Body/><PhysicalProjectile moveVfxKey='Trail'/></Object>");
    auto& shot = *object.Find<PhysicalProjectile>();
    for (int i = 0; i < 2; ++i) shot.Shoot({}, {0, 0, 0}, kForward, 1);
    Assets::HoldBack(false);
    Arrive();
    EXPECT_EQ(Scene::FindAll<ProjectileMoveVFX>().size(), 1u);
    EXPECT_EQ(Scene::FindAll<ProjectileMoveVFX>(Inactive::Included).size(), 2u);
}

TEST_F(Shots, SignsReturnToThePoolWhenTheyHaveFaded) {
    content.Write(
        "Sign.xml",
        "<Object name='Sign'><VFXSpritesEffect lifeTime='1' objectTransform='Turned'>"
        "<showAnimation duration='0.2' renderers='Turned'/>"
        "<positionAnimation duration='0.4' transform='Turned' endValue='0 1 0' setLocalPosition='true'/>"
        "<partsPositionAnimations><Part kind='PositionAnimation' duration='0.2' transform='Part' "
        "endValue='1 0 0' setLocalPosition='true'/></partsPositionAnimations></VFXSpritesEffect>"
        "<Object name='Turned'><SpriteShape/><Object name='Part'/></Object></Object>");
    Components::Register([](ComponentList& list) { list.AddKinds<PositionAnimation>(); });
    // The second round checks that a sign taken up again starts out transparent and unmoved, with
    // nothing left over from its first use.
    for (int use = 0; use < 2; ++use) {
        SCOPED_TRACE(use);
        AssetsManager::InstantiateAsync("Sign");
        Arrive();
        const SceneObject &sign = *Scene::FindNamed("Sign"), &turned = *sign.FindNamed("Turned");
        EXPECT_EQ(turned.Find<SpriteShape>()->color.a, 0);
        Step(0.45f);
        EXPECT_EQ(turned.Find<SpriteShape>()->color.a, 1);
        EXPECT_EQ(turned.LocalPosition(), Vec3(0, 1, 0));
        // A move of 0.2 seconds that began together with the sign would be over by 0.45. Being
        // short of 1 shows that the parts start later than the sign's own 0.4 second move.
        EXPECT_LT(sign.FindNamed("Part")->LocalPosition().x, 1);
        Step(0.6f);  // it has begun to fade
        EXPECT_EQ(sign.FindNamed("Part")->LocalPosition(), Vec3(1, 0, 0));
        EXPECT_TRUE(sign.IsActive());
        Step(0.3f);
        EXPECT_FALSE(sign.IsActive());
    }
}

TEST_F(Shots, SignsCanBeWritten) {
    const SceneObject& sign = content.Place(
        "<Object name='Sign'><WorldText/><VFXTextEffect lifeTime='0.5' objectTransform='.'>"
        "<showAnimation duration='0.2' text='.'/><positionAnimation transform='.' endValue='0 1 0'/>"
        "</VFXTextEffect></Object>");
    EXPECT_EQ(sign.Find<WorldText>()->color.a, 0);
    // The position animation names no duration, yet it has reached its end after 0.25 seconds.
    Step(0.25f);
    EXPECT_EQ(sign.Find<WorldText>()->color.a, 1);
    EXPECT_EQ(sign.Position(), Vec3(0, 1, 0));
    Step(0.5f);
    EXPECT_EQ(Scene::FindNamed("Sign"), nullptr);  // it came from no pool
}

TEST_F(Shots, TheBossIsAnnouncedUntilHeLands) {
    content.Write("VFX/RatBossTarget.xml", "<Object name='Mark'><AssetsBase/></Object>");
    content.Write("VFX/RatBossGround.xml", "<Object name='Dust'><AssetsBase/></Object>");
    const auto marks = [] {
        int active = 0;
        for (const SceneObject* root : Scene::Roots()) active += root->IsActive() && root->Name() == "Mark";
        return active;
    };
    // A size of 0 turns both effects off, so nothing is even requested.
    VFXBossJumpEffect small(0);
    small.SpawnTelegraph({0, 0, 0});
    small.SpawnLandingVfx({0, 0, 0});
    Arrive();
    EXPECT_EQ(Scene::Roots().size(), 0u);

    auto boss = std::make_unique<VFXBossJumpEffect>(2.0f);
    boss->SpawnTelegraph({1, 0, 0});
    // The mark has not arrived yet, so destroying it must also cancel the pending request;
    // otherwise it would appear after the landing. The dust is not affected.
    boss->DestroyTelegraph();  // he has landed first
    boss->SpawnLandingVfx({1, 0, 0});
    Arrive();
    EXPECT_EQ(marks(), 0);
    EXPECT_TRUE(IsActive("Dust"));
    boss->SpawnTelegraph({1, 0, 0});
    // A second telegraph replaces the first, even while both are still loading, so one mark is
    // left.
    boss->SpawnTelegraph({2, 0, 0});
    Arrive();
    EXPECT_EQ(marks(), 1);
    boss->DestroyTelegraph();
    EXPECT_EQ(marks(), 0);
}
