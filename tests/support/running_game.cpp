#include "support/running_game.h"

#include <chrono>
#include <stdexcept>

#include "core/math/game_random.h"
#include "engine/assets/assets.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "game/start/reset_game.h"
#include "levels/level.h"
#include "levels/map/levels_manager.h"
#include "platform/services.h"
#include "save/one_write.h"
#include "services/cloud/game_services.h"
#include "support/calendar.h"
#include "support/screen.h"
#include "support/window_answers.h"
#include "town/tutorials/tutorial_manager.h"

RunningGame::RunningGame() {
    launch();
}

RunningGame::~RunningGame() {
    engine::Scene::Reset();
}

void RunningGame::Relaunch() {
    engine::Scene::Reset();
    folder.Start();
    launch();
}

void RunningGame::RelaunchFrom(const std::string& save_name) {
    engine::Scene::Reset();
    std::filesystem::copy_file("tests/saves/" + save_name + ".data", folder.path / "Data/Save.data",
                               std::filesystem::copy_options::overwrite_existing);
    folder.Start();
    launch();
}

void RunningGame::launch() {
    Calendar::Hold();
    const std::int64_t now = engine::Clock::UtcNow();
    engine::Frame::Reset();
    engine::Clock::SetUtcNow(now);
    ResetGame();
    platform::StartLocalServices(folder.path.string());
    GameSystem::StartSound();
    engine::Scenes::Load("menu");
    if (!RunUntil(GameState::IsSaveLoaded, 10))
        throw std::runtime_error("the game doesn't start: " + GameSystemData::Failure());
}

void RunningGame::SkipLessons() {
    const PlayerProfile::OneWrite all_at_once;
    using enum TutorialType;
    for (const TutorialType lesson : {Intro, TownFirst, Level, TownSecond, TownThird, MagicChest})
        TutorialManager::DoneTutorial(lesson);
}

Level& RunningGame::Enter(std::uint16_t level_id, std::int32_t seed) {
    GameRandom::SetSeed(seed, GameRandom::Main);
    GameSystem::LoadLevel(LevelsManager::GetLevel(level_id));
    return await_level();
}

Level& RunningGame::Continue() {
    GameSystem::LoadSavedLevel();
    return await_level();
}

Level& RunningGame::EnterArena() {
    GameSystem::LoadArena();
    return await_level();
}

Level& RunningGame::await_level() {
    const engine::Ref<Level> old_level = Level::Instance();
    const auto is_playable = [&] {
        return !old_level && Level::Instance() && Level::Instance()->State() != Level::LevelState::Loading;
    };
    if (!RunUntil(is_playable, 10)) throw std::runtime_error("the level doesn't load");
    const auto is_uncovered = [this] {
        return !WindowAnswers::LeaveAdvice(*this) && !Screen::Find("AdviceScreen/BlackImage");
    };
    if (!RunUntil(is_uncovered, 10)) throw std::runtime_error("the advice doesn't go");
    return *Level::Instance();
}

void RunningGame::Step() {
    engine::Assets::FinishAll();  // frames take no time here, so nothing else would wait for the loads
    GameServices::AwaitRead(std::chrono::seconds(10));
    const auto start = std::chrono::steady_clock::now();
    engine::Frame::Step(kFrame);
    if (on_frame) on_frame(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
}

void RunningGame::Run(float seconds) {
    RunUntil([] { return false; }, seconds);
}

bool RunningGame::RunUntil(const std::function<bool()>& is_done, float seconds) {
    for (float time = 0; time < seconds; time += kFrame) {
        if (is_done()) return true;
        Step();
    }
    return is_done();
}

std::vector<std::string> RunningGame::TakeErrors() {
    constexpr std::string_view kError = "<div class=\"e\">";
    const std::string log = folder.Log();
    std::vector<std::string> errors;
    for (auto at = log.find(kError); at != std::string::npos; at = log.find(kError, at)) {
        at += kError.size();
        errors.push_back(log.substr(at, log.find("</div>", at) - at));
    }
    for (const auto& file : std::filesystem::directory_iterator(folder.path))
        if (file.path().extension() == ".html") std::filesystem::resize_file(file, 0);
    return errors;
}
