#include "game/demos/fight_demo.h"

#include <string>

#include "ai/enemies/human_ai.h"
#include "characters/effects/kinds/parameter_effect.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/screen/visualizer.h"
#include "engine/ground/ground.h"
#include "engine/input/input.h"
#include "engine/physics/shown_motion.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "items/potion_info.h"
#include "levels/level.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"

using namespace engine;
using GameRandom::Main;

namespace {

constexpr float kStanceDistance = 3;  // from here on he is in battle
constexpr float kOpening = 0.6f;      // seconds for which his guard is down before he comes again

/// Counts how long he has been dead; true when that is enough.
bool is_due_to_rise(const CharacterBase& fighter, float& dead_time) {
    dead_time = fighter.IsDead() ? dead_time + Clock::Delta() : 0;
    return dead_time >= 3;
}

std::shared_ptr<CharacterEffectData> stun_chance(float chance) {
    using Info = CharacterEffectInfo;
    const ParameterEffectInfo info(Info::EffectSource::Enemy, EffectType::StunChance,
                                   CharacterParameterType::StunChance, GUIBuffType::Unknown,
                                   Info::EffectKind::Constant, Info::CalculationType::Absolute, chance);
    return info.CreateData(1, Info::EffectMagicType::Simple, CharacterGroup::Enemy);
}

void show_over(const CharacterBase& fighter, const std::string& more, const Color& color) {
    // Each message stays for three frames.
    if (fighter.IsDead() || Clock::FrameCount() % 3 != 0) return;
    Visualizer::Message3D(ShownMotion::PositionOf(fighter.Object()) + kUp * 2.05f,
                          std::to_string(fighter.HP()) + more, color);
}

}  // namespace

void SparringMind::SetOpponent(CharacterBase& fighter) {
    opponent = fighter;
}

void SparringMind::Created() {
    self = Object().Find<HumanAI>();
    // Half of his wounds make him forget his guard, so that a whole combo can land.
    self->GetEvent(CharacterCallback::HitRecieve).Connect(connections, [this] {
        if (self->IsBlocking() || self->IsAutoMoving() || !GameRandom::CheckChance(0.5f, Main)) return;
        step = Step::Rest;
        rest_left = kOpening;
    });
}

void SparringMind::Update() {
    if (GameState::IsPaused()) return;
    if (!opponent || opponent->IsDead() || self->IsDead()) return stand_down();
    if (self->IsStunned()) return;

    switch (step) {
        case Step::WalkUp:
            return walk_up();
        case Step::CloseIn:
            return close_in();
        case Step::Strike:
            return strike();
        case Step::Rest:
            return rest();
    }
}

void SparringMind::stand_down() {
    step = Step::WalkUp;
    self->EndBlock();
    if (self->IsDead() || self->IsAttackInProgress()) return;
    self->StopAutoMovement();
    if (self->IsBattleMode()) self->LeaveBattle();
    self->Idle();
}

void SparringMind::walk_up() {
    if (distance() > kStanceDistance || !self->IsTargetVisible(opponent, true)) {
        if (self->IsAutoMoving()) return;
        self->OffBattleMode();
        return self->MoveTo(*opponent, self->AttackDistance(), {}, MovementMode::Walk);
    }
    self->StopAutoMovement();
    self->SetBattle(*opponent);
    self->SetAttackTarget(opponent);
    self->UpdateBattlePosition();
    step = Step::CloseIn;
}

void SparringMind::close_in() {
    if (distance() > self->AttackDistance()) {
        const bool goes_to_slot =
            self->HasBattlePosition() && distance() > CharacterBattle::position_distance + 0.3f;
        const Vec3 goal = goes_to_slot ? self->BattlePosition() : opponent->Position();
        self->BattleMode(goal - self->Position(), MovementMode::Walk);
        if (distance() > kStanceDistance + 0.5f) step = Step::WalkUp;
        return;
    }
    self->BattleMode(Vec3(0), MovementMode::Walk);
    const int blows = GameRandom::Rand(0, 4, Main);  // none stands for the power blow
    self->MeleeAttack(opponent, blows, blows == 0, [this](ActionResult result) {
        if (result == ActionResult::Started) step = Step::Strike;
    });
}

void SparringMind::strike() {
    if (self->IsAttackInProgress()) return;
    step = Step::Rest;
    rest_left = GameRandom::Rand(1.4f, 2.4f, Main);
    side = GameRandom::Rand(-80.f, 80.f, Main);
}

void SparringMind::rest() {
    rest_left -= Clock::Delta();
    if (rest_left > kOpening)
        self->StartBlock();
    else
        self->EndBlock();
    const bool gives_ground = rest_left > 1.4f && distance() < self->MaxAttackDistance();
    self->BattleMode(gives_ground ? UtilsMath::Turned(-self->CurrentDirection(), side) : Vec3(0),
                     MovementMode::Walk);
    if (rest_left <= 0 && !self->IsAttackInProgress()) step = Step::WalkUp;
}

float SparringMind::distance() const {
    return glm::distance(self->Position(), opponent->Position());
}

void FightDemo::Describe(Fields& fields) {
    fields("opponent", opponent);
    fields("opponentPlace", opponentPlace);
    fields("opponentStunChance", opponentStunChance);
    fields("ground", ground);
    lent.Describe(fields);
}

void FightDemo::Created() {
    PlayerProfile::KeepFileUntouched();
    Visualizer::is_enabled = Visualizer::show_messages_3d = true;
    Visualizer::show_fps = Visualizer::show_messages = false;
}

void FightDemo::Update() {
    if (!GameState::IsSaveLoaded()) return;
    if (!bandit) begin();

    const Player& hero = *Player::Current();
    if (is_due_to_rise(hero, hero_dead_time)) revive_hero();
    if (is_due_to_rise(*bandit, bandit_dead_time)) revive_bandit();
    if (!hero.IsDead()) drink();

    const auto stamina = static_cast<int>(PlayerProfile::GamePlayer().PlayerStats().Stamina());
    show_over(hero, " | " + std::to_string(stamina),
              hero.IsTired() ? Color{1, 0.8f, 0.3f} : Color{0.7f, 1, 0.7f});
    show_over(*bandit, "", {1, 0.6f, 0.5f});
}

void FightDemo::begin() {
    ground->Build();
    lent.Lend();

    SceneObject& figure = Instantiate(*opponent);
    bandit = figure.Find<HumanAI>();
    bandit->Teleport(opponentPlace->Position(), opponentPlace->Forward());
    bandit->SetLevelSettings("human");
    bandit->SetLevel(1);
    bandit->AddEffect(stun_chance(opponentStunChance));
    dress_bandit();
    figure.Add<SparringMind>().SetOpponent(*Player::Current());
}

void FightDemo::dress_bandit() {
    bandit->GetInventory()->Clear();
    bandit->AddInventoryList("bandit", {1, 1});
}

void FightDemo::drink() const {
    GamePlayer& hero = PlayerProfile::GamePlayer();
    for (std::size_t i = 0; i < lent.potions.size(); ++i) {
        if (!Input::WentDown(static_cast<Key>(static_cast<std::size_t>(Key::Digit1) + i))) continue;
        if (const auto potion =
                std::dynamic_pointer_cast<PotionData>(hero.PlayerInventory().TakeItem(lent.potions[i], 0)))
            potion->Use(hero);
    }
}

void FightDemo::revive_hero() const {
    PlayerProfile::GamePlayer().Resurrect();
    lent.RefillPotions();
}

void FightDemo::revive_bandit() {
    Level::Instance()->ReleaseDroppedItems();
    bandit->RemoveLevelEffects();
    bandit->SetHPPercent(1);
    bandit->Resurrect();
    bandit->Idle();
    dress_bandit();
}
