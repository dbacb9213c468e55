/*
 * Starts the game in a fixed state, fills its scene with floor, walls and characters, and advances
 * it frame by frame. The constructor pins date and chance, loads a scene and steps until the save
 * is loaded; the other functions then work on the global scene, which is why nearly all are
 * static. Run, RunUntil and Hold come down to Step, which finishes loading before each frame.
 */
#include "support/started_game.h"

#include <cmath>
#include <sstream>
#include <stdexcept>

#include "ai/enemies/human_ai.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "core/sound/sound_components.h"
#include "engine/ground/ground.h"
#include "engine/physics/collider.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "engine/templates/template.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "game/start/game_system_helper.h"
#include "items/inventory/inventory.h"
#include "items/items_manager.h"
#include "levels/run/test_level.h"
#include "rules/game_layer.h"
#include "rules/game_state.h"
#include "support/calendar.h"

using namespace engine;

namespace {

SceneObject& add_box(std::string_view name, int layer, Vec3 center, Vec3 size) {
    SceneObject& box = Scene::Create(name);
    box.SetLayer(layer);
    box.SetPosition(center);
    box.Add<BoxCollider>().SetBox(Vec3(0), size);
    // The paths are built from the boxes in the scene, so this comes after the box has its layer,
    // place and size, and is repeated for each new one.
    Ground::Build({GameLayer::Ground, GameLayer::Wall}, {GameLayer::Ground});
    return box;
}

}  // namespace

StartedGame::StartedGame(std::string_view scene_address) {
    // Date and seed are set before the scene exists, so that nothing in it starts with others.
    Calendar::Hold();
    GameRandom::SetSeed(1, GameRandom::Main);
    GameSystem::StartSound();
    if (scene_address.empty())
        Scene::Create("GameSystemHelper").Add<GameSystemHelper>();
    else
        Scenes::Load(std::string(scene_address));
    // Allows 600 frames, then throws.
    if (!RunUntil(GameState::IsSaveLoaded, 10))
        throw std::runtime_error("the game doesn't start: " + GameSystemData::Failure());
}

StartedGame::~StartedGame() {
    // The folder is a member and is destroyed after this body, so the scene still has it while it
    // is torn down.
    Scene::Reset();
    Ground::Clear();
}

void StartedGame::Step(float seconds) {
    Assets::FinishAll();
    Frame::Step(seconds);
}

void StartedGame::Run(float seconds) {
    // Rounds to whole frames: 0.1 s gives 6, and less than half a frame gives none.
    for (long frames = std::lround(seconds * 60); frames > 0; --frames) Step();
}

bool StartedGame::RunUntil(const std::function<bool()>& condition, float seconds) {
    // The condition is tested before each frame and once more after the last, so with 0 seconds it
    // is still tested once.
    for (long frames = std::lround(seconds * 60); !condition(); --frames) {
        if (frames == 0) return false;
        Step();
    }
    return true;
}

void StartedGame::Hold(Key key, float seconds) {
    Press(key);
    Run(seconds);
    Release(key);
}

void StartedGame::AddFloor(float size) {
    // A centre at -0.5 and a height of 1 put the floor's top at 0.
    add_box("Floor", GameLayer::Ground, {0, -0.5f, 0}, {size, 1, size}).Add<SoundProvider>();
    Scene::Create("Level").Add<TestLevel>();
}

SceneObject& StartedGame::AddWall(Vec3 position, Vec3 size) {
    // The position is the middle of the wall's foot: a height of 3 raises the centre by 1.5.
    return add_box("Wall", GameLayer::Wall, position + kUp * size.y / 2.f, size);
}

SceneObject& StartedGame::Place(std::string_view template_address, Vec3 position) {
    const auto read = Assets::LoadNow<Template>(template_address);
    if (!read) throw std::runtime_error("no template " + std::string(template_address));
    SceneObject& object = Instantiate(*read);
    object.SetPosition(position);
    return object;
}

Player& StartedGame::AddHero(Vec3 position) {
    Player& hero = *Place("Characters/Hero", position).Find<Player>();
    Dress(hero, {kSword, kBuckler});
    Place("GUI/PlayerCamera");
    Place("GUI/FightControls");
    // Six frames let the hero, the camera and the controls start before the caller uses them.
    Run(0.1f);
    return hero;
}

HumanAI& StartedGame::AddBandit(Vec3 position) {
    HumanAI& bandit = *Place("Characters/Bandit").Find<HumanAI>();
    bandit.Teleport(position, -kForward);
    bandit.SetLevelSettings("human");
    bandit.SetLevel(1);
    Dress(bandit, {kSword, kBuckler});
    return bandit;
}

void StartedGame::Dress(CharacterBase& human, std::initializer_list<std::uint16_t> item_ids) {
    for (const std::uint16_t id : item_ids) {
        // The id must be known to the items manager, as the result is dereferenced unchecked.
        const ItemInfo& info = *ItemsManager::GetInfo(id);
        human.GetInventory()->AddClothes(info.CreateData(info.Level().Min, ItemQuality::Common));
    }
}

std::string StartedGame::Errors() const {
    std::istringstream log(folder.Log());
    std::string errors;
    // An error that spans several lines is given by its first alone.
    for (std::string line; std::getline(log, line);)
        if (line.starts_with("<div class=\"e\">")) errors += line + '\n';
    return errors;
}
