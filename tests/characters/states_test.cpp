/*
 * Puts one fighter on a floor, gives it six states and checks how requests, time and the animator
 * move it between them. The fixture registers Dummy, writes the animator and places floor and
 * fighter; tests then ask for a state, pass time with Step and read back state, parameters and
 * collision. No clip ends by itself, so a test plays the one a state waits for. Health limits, the
 * shadow and broken templates follow.
 */
#include <gtest/gtest.h>

#include "characters/states/action_states.h"
#include "characters/states/start_hidden_state.h"
#include "characters/states/stun_states.h"
#include "engine/drawing/sprite_shape.h"
#include "engine/physics/collider.h"
#include "items/item_scene.h"
#include "support/dummy.h"

using namespace engine;
using enum CharacterStateType;

namespace {

/// The animator has no transitions: it is wherever the test puts it.
struct States : testing::Test, ItemScene {
    States() {
        Components::Register([](ComponentList& list) { list.Add<Dummy>(); });
        // Both layers have a Busy that ends nothing, beside the clip that lets a state go: Idle in
        // layer 0, Wait in layer 1.
        content.Write(
            "Puppet.xml",
            "<Animator><Truth name='Stagger'/><Truth name='StartHidden'/><Truth name='CallMinions'/>"
            "<Truth name='TakeFromGround'/><Truth name='Flip'/><Number name='AnimationSpeed'/>"
            "<Layer><State name='Busy'/><State name='Idle'/><State name='InCage_A'/><State "
            "name='InCage_B'/></Layer>"
            "<Layer><State name='Busy'/><State name='Wait'/></Layer></Animator>");
        // 1 high around -0.5, so the top lies at height 0, where the shadow is later expected.
        content.Place(
            "<Object name='Floor' layer='Ground'><BoxCollider size='9 1 9' center='0 -0.5 0'/></Object>");
        fighter = Place("<Animator controller='Puppet'/>", kSector).Find<Dummy>();
        animator = fighter->Animator();
        fighter->addState<IdleStunState>(*fighter);
        fighter->addState<StartHiddenState>(*fighter, false);
        fighter->addState<CallMinionsState>(*fighter, 1);
        fighter->addState<TakeFromGroundState>(*fighter, 1);
        fighter->addState<FlipState>(*fighter);
        fighter->addState<InCageState>(*fighter);
    }

    // Either text may be empty, which is how the last test gets its broken dummies.
    SceneObject& Place(const std::string& animator_text, const std::string& sectors) {
        return content.Place(
            "<Object name='Dummy'><CapsuleCollider/>" + animator_text +
            "<Dummy rotateNode='.' eyePosition='.'><hitDetectionParameters>" + sectors +
            "</hitDetectionParameters>"
            "<shadow><Shadow shadow='Spot' connectToTransform='Belly' useTimedFadeIn='true' "
            "correctFromHeight='true' "
            "heightRange='#f:1,2' alphaRange='0.8 0.4'/></shadow></Dummy>"
            "<Object name='Belly' position='0 1 0'/><Object name='Spot'><SpriteShape/></Object></Object>");
    }

    static constexpr const char* kSector = "<Sector AttackType='bite'/>";
    Dummy* fighter = nullptr;
    Animator* animator = nullptr;
};

}  // namespace

// The stun holds requests back and keeps the latest, so Flip is forgotten and CallMinions begins
// once 0.5 seconds are over.
TEST_F(States, TheLastRequestWaitsBehindAStunAndAForcedOneEndsIt) {
    ASSERT_TRUE(fighter->RecieveIdleStun(0.5f));
    // Refused, the 5 seconds don't lengthen the first stun: at 0.7 seconds it is over.
    EXPECT_FALSE(fighter->RecieveIdleStun(5));
    fighter->Flip(Vec3(0));
    fighter->CallMinions();
    Step(0.4f);
    EXPECT_TRUE(fighter->IsStunned() && fighter->IsBusy() && !fighter->CanMove());
    EXPECT_TRUE(animator->Get("Stagger"));
    Step(0.3f);
    EXPECT_TRUE(fighter->IsInState(CallMinions));
    EXPECT_FALSE(animator->Get("Stagger"));

    fighter->RecieveIdleStun(5);
    // Forced, the change happens within the call, without a Step, and must lower Stagger as well.
    fighter->setState(Move, true);
    EXPECT_TRUE(fighter->IsInState(Move) && fighter->CanMove() && !fighter->IsBusy());
    EXPECT_FALSE(animator->Get("Stagger"));
    fighter->RecieveIdleStun(0.1f);
    Step(0.2f);
    EXPECT_TRUE(fighter->IsInState(Idle));
}

TEST_F(States, ThatHoldHimEndWhenTheAnimatorHas) {
    struct Case {
        CharacterStateType state;
        const char* parameter;
        int layer;
        const char* end;
    };
    const Case cases[] = {
        {CallMinions, "CallMinions", 1, "Wait"},
        {TakeFromGround, "TakeFromGround", 1, "Wait"},
        {StartHidden, "StartHidden", 0, "Idle"},
        {Flip, "Flip", 0, "Idle"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.parameter);
        // Comes before the state is entered: some rounds find the layer still at the clip that
        // ended the last one, which would end this one at once.
        animator->Play(c.layer, "Busy");
        fighter->setState(c.state, false);
        EXPECT_TRUE(animator->Get(c.parameter));
        fighter->Idle();
        Step(1);
        EXPECT_TRUE(fighter->IsInState(c.state) && fighter->IsBusy() && !fighter->CanMove());
        animator->Play(c.layer, c.end);
        Step(0.15f);
        EXPECT_TRUE(fighter->IsInState(Idle) && !fighter->IsBusy() && fighter->CanMove());
        EXPECT_FALSE(animator->Get(c.parameter));
    }
}

TEST_F(States, TheHiddenWaitForTheirDelayAndForAnOrder) {
    // With the clip that ends StartHidden already playing, what is lacking is the order; he stays
    // hidden until Idle is asked for.
    animator->Play(0, "Idle");
    fighter->SetStartHidden(true, 0, false, 1);
    Step(0.9f);
    EXPECT_EQ(animator->Get("AnimationSpeed"), 0);
    Step(2);
    EXPECT_NEAR(animator->Get("AnimationSpeed"), 1, 0.151f);
    EXPECT_TRUE(fighter->IsHidden() && !fighter->IsCollisionActive());
    fighter->Idle();
    Step(0.15f);
    EXPECT_TRUE(!fighter->IsHidden() && fighter->IsCollisionActive());
}

TEST_F(States, WhoIsKeptFromHidingStaysWithinReach) {
    // The stun makes the hiding wait. A forced Flip ends the stun, an unforced one replaces the
    // waiting request; in both cases he keeps his collision.
    for (const bool is_forced : {true, false}) {
        fighter->RecieveIdleStun(5);
        fighter->SetStartHidden(true, 0, false, 1);
        fighter->setState(Flip, is_forced);
        EXPECT_TRUE(!fighter->IsHidden() && fighter->IsCollisionActive());
        fighter->setState(Move, true);
    }

    // Here he begins to hide, which stops the animator for the delay. Breaking off must start it
    // again.
    fighter->SetStartHidden(true, 0, false, 1);
    fighter->setState(Flip, true);
    EXPECT_GT(animator->Get("AnimationSpeed"), 0) << "his next clips would stand still";
}

TEST_F(States, WhoDiesHiddenOrCagedLeavesNoBodyInTheWay) {
    for (const CharacterStateType state : {StartHidden, InCage}) {
        // The second round finds him dead from the first. One point of health makes the blow of 5
        // deadly.
        fighter->SetHP(1);
        fighter->Resurrect();
        fighter->setState(state, true);
        fighter->EffectHit(Damage(DamageType::Physical, 5, CharacterGroup::Unknown));
        EXPECT_TRUE(fighter->IsInState(Die));
        EXPECT_FALSE(fighter->IsCollisionActive());
    }
}

TEST_F(States, HealthKeepsToItsLimits) {
    fighter->ReduceHP(500, 1);
    EXPECT_EQ(fighter->HP(), 1u);
    // 1 + UINT64_MAX would wrap to 0; healing stops at the full 100.
    fighter->AddHP(UINT64_MAX);
    EXPECT_EQ(fighter->HP(), 100u);
    // 0.001 of 100 is 0.1, which is raised to 1, not rounded down to death.
    fighter->SetHPPercent(0.001);
    EXPECT_EQ(fighter->HP(), 1u);

    int deaths = 0;
    fighter->GetEvent(CharacterCallback::Die).Connect([&] { ++deaths; });
    // Takes the last point, since the floor given is 0; with both calls of Die the event still
    // comes once.
    fighter->ReduceHP(1, 0);
    fighter->Die();
    fighter->Die();
    EXPECT_EQ(deaths, 1);
}

TEST_F(States, TheShadowFadesInAndThinsWithHeight) {
    SceneObject &belly = *fighter->Object().FindNamed("Belly"), &spot = *fighter->Object().FindNamed("Spot");
    const float& alpha = spot.Find<SpriteShape>()->color.a;
    // From 0 to 1 in 1 second, after 0.5 of delay. After 1 second in all it is half done, and
    // Belly at height 1 allows 0.8, which makes 0.4.
    fighter->shadowFadeIn(0, 1, 1, 0.5f);
    Step(0.5f);
    EXPECT_NEAR(alpha, 0, 0.001f);
    Step(0.5f);
    EXPECT_NEAR(alpha, 0.8f * 0.5f, 0.001f);
    // 1.5 is halfway through the heights 1 to 2, so alpha is halfway from 0.8 to 0.4. The shadow
    // follows sideways but stays on the floor.
    belly.SetLocalPosition({2, 1.5f, 0});
    Step(1);
    EXPECT_NEAR(alpha, 0.6f, 0.001f);
    EXPECT_LT(glm::distance(spot.Position(), Vec3(2, 0, 0)), 0.001f);
}

TEST_F(States, ABrokenTemplateIsNamedAndCanBeBeaten) {
    const std::string twice = std::string(kSector) + kSector;
    Dummy& bare = *Place("", twice).Find<Dummy>();
    Place("<Animator controller='Puppet'/>", "");
    Dummy& headless = *content
                           .Place(
                               "<Object name='Headless'><CapsuleCollider/><Animator controller='Puppet'/>"
                               "<Dummy eyePosition='.' rotateNode='Neck'><hitDetectionParameters>" +
                               std::string(kSector) + "</hitDetectionParameters></Dummy></Object>")
                           .Find<Dummy>();
    // The missing node is reported to content; the other complaints go to the folder's log.
    const auto complaints = content.TakeLog();
    ASSERT_EQ(complaints.size(), 1u);
    EXPECT_NE(complaints[0].find("Neck"), std::string::npos) << complaints[0];
    for (const char* line : {"Dummy need Animator component!", "Dummy has no hit detection parameters.",
                             "Dummy already has hit detection paramerets for bite attack. 1 parameters"})
        EXPECT_NE(folder.Log().find(line), std::string::npos) << line;

    for (Dummy* broken : {&bare, &headless}) {
        Step(0.2f);
        broken->Hit(fighter, Damage(DamageType::Physical, 100, CharacterGroup::Player), {});
        Step(0.2f);
        EXPECT_TRUE(broken->IsInState(Die));
    }
}
