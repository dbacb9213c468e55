// Fights the bosses of levels, and tells how long it took and what it cost.

#include <algorithm>
#include <cstdio>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "ai/spawners/level_ai_spawner.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"
#include "engine/animation/animator.h"
#include "engine/base/numbers.h"
#include "engine/base/values.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/window.h"
#include "engine/ground/ground.h"
#include "engine/scene/scene.h"
#include "gui/cameras/game_camera.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "support/play_through.h"
#include "support/processes.h"
#include "support/running_game.h"
#include "support/scripted_player.h"
#include "support/window_answers.h"

namespace {

constexpr const char* kUsage = R"(usage: boss_fight LEVEL... [OPTION...]
A scripted player meets the boss of each level in its own hall: 32 times, with the seeds from 1 on.
  --fights N         so many times
  --seed N           only with this one
  --alone            who else stood in the hall is dead already
What he has learned about the boss:
  --answer WAY       he runs "aside" or "away", or stands behind his guard: "guard"
  --move STATE       while the boss's animator is in this state (Attack4)
  --seen S           so many seconds after its beginning (0.5)
  --heeded S         and until so many seconds after it (1.6); then, while it lasts, he strikes
  --opening STATE    and in this state too
To see him, with a line for each of his moves:
  --pictures FOLDER  draws there, and names each file after its second of the fight
  --begin S          from this second of the fight on (0)
  --end S            to this one, which ends it (20)
  --every N          one frame of so many, of 30 in a second (3)
)";

struct Options {
    std::vector<std::uint16_t> levels;
    int fights = 32, seed = 0;
    bool alone = false;
    std::string answer, move = "Attack4", opening;
    float seen = 0.5f, heeded = 1.6f;
    std::string pictures;
    float begin = 0, end = 20;
    int every = 3;

    bool Draws() const { return !pictures.empty(); }
};

template <class T>
using Field = std::pair<std::string_view, T Options::*>;
constexpr Field<std::string> kWords[] = {{"--answer", &Options::answer},
                                         {"--move", &Options::move},
                                         {"--opening", &Options::opening},
                                         {"--pictures", &Options::pictures}};
constexpr Field<int> kCounts[] = {
    {"--fights", &Options::fights}, {"--seed", &Options::seed}, {"--every", &Options::every}};
constexpr Field<float> kSeconds[] = {{"--seen", &Options::seen},
                                     {"--heeded", &Options::heeded},
                                     {"--begin", &Options::begin},
                                     {"--end", &Options::end}};

bool set(Options& options, const auto& fields, std::string_view name, std::string_view value) {
    for (const auto& [known, field] : fields)
        if (known == name) return engine::ParseValue(value, options.*field);
    return false;
}

std::optional<Options> read_options(const std::vector<std::string>& words) {
    Options options;
    for (std::size_t i = 0; i < words.size(); ++i) {
        if (const auto level = engine::ParseNumber<std::uint16_t>(words[i]))
            options.levels.push_back(*level);
        else if (words[i] == "--alone")
            options.alone = true;
        else if (i + 1 < words.size() && (set(options, kWords, words[i], words[i + 1]) ||
                                          set(options, kCounts, words[i], words[i + 1]) ||
                                          set(options, kSeconds, words[i], words[i + 1])))
            ++i;
        else
            return {};
    }
    const std::string_view answers[] = {"", "aside", "away", "guard"};
    if (options.levels.empty() || std::ranges::count(answers, options.answer) == 0) return {};
    return options;
}

void enter(RunningGame& game, std::uint16_t level, int seed) {
    GameRandom::SetSeed(seed, GameRandom::Main);
    game.SkipLessons();
    PrepareHeroFor(level);
    game.Enter(level, seed);
}

/// Where the boss stands, or who takes a boss's place.
const engine::SceneObject* boss_post() {
    const auto spawners = engine::Scene::FindAll<LevelAISpawner>();
    for (const std::string_view name : {"Boss", "Strong"})
        for (const LevelAISpawner* spawner : spawners)
            if (spawner->Object().Name() == name) return &spawner->Object();
    return nullptr;
}

/// As far before the boss as the hall allows, with a straight way to him.
std::optional<Vec3> place_before(const engine::SceneObject& post) {
    constexpr int kWalkable = 1;
    const auto goal = engine::Ground::Nearest(post.Position(), 2, kWalkable);
    for (float distance = 6; goal && distance > 2; distance -= 0.5f)
        for (const float angle : {0.0f, 30.0f, -30.0f, 60.0f, -60.0f, 90.0f, -90.0f}) {
            const Vec3 way = UtilsMath::RotateVector(distance * post.Forward(), engine::kUp, angle);
            const auto place = engine::Ground::Nearest(post.Position() + way, 0.5f, kWalkable);
            if (!place) continue;
            const engine::GroundPath path = engine::Ground::FindPath(*place, *goal, kWalkable);
            if (path.status == engine::PathStatus::Complete && path.Length() < distance + 1) return place;
        }
    return {};
}

CharacterBase* strongest_enemy_near(Vec3 place) {
    CharacterBase* strongest = nullptr;
    for (CharacterBase* const enemy : ScriptedPlayer::LivingEnemies())
        if (glm::distance(enemy->Position(), place) < 3 &&
            (!strongest || enemy->MaxHP() > strongest->MaxHP()))
            strongest = enemy;
    return strongest;
}

class Fight {
public:
    Fight(const Options& with_options, RunningGame& running_game)
        : options(with_options), game(running_game) {}

    /// "won", "lost", or what went wrong.
    std::string Play();
    float Seconds() const { return seconds; }
    /// What it was like.
    std::string Line() const;

private:
    struct Over {};

    /// Null when he doesn't come.
    CharacterBase* meet_boss();
    void watch();
    /// The blow or call in which he is, or else nothing.
    std::string current_move() const;
    void tell(const std::string& boss_move) const;
    void draw();
    std::optional<Vec3> answer() const;
    bool sees_opening() const;
    bool is_learned_move() const;
    float move_time() const { return seconds - move_begin; }

    const Options& options;
    RunningGame& game;
    engine::Ref<CharacterBase> boss;
    float seconds = 0, time_in_reach = 0, move_begin = 0;
    std::string move;
    std::map<std::string, int> moves;
    double lowest_health = 1;
    int frame = 0;
};

std::string Fight::Play() {
    boss = meet_boss();
    if (!boss) return "no boss";
    ScriptedPlayer player(game, [this] {
        if (Player::Current()->IsDead()) throw Over();
        WindowAnswers::Answer(game);
    });
    player.learned_answer = [this] { return answer(); };
    player.sees_opening = [this] { return sees_opening(); };
    game.on_frame = [this](double) { watch(); };
    try {
        player.Kill(*boss);
        return "won";
    } catch (const Over&) {
        return Player::Current()->IsDead() ? "lost" : "left";
    } catch (const ScriptedPlayer::LevelOver&) {
        return "lost";
    } catch (const ScriptedPlayer::Stuck& stuck) {
        return stuck.what();
    }
}

CharacterBase* Fight::meet_boss() {
    const engine::SceneObject* const post = boss_post();
    const std::optional<Vec3> place = post ? place_before(*post) : std::nullopt;
    if (!place) return nullptr;
    const Vec3 home = post->Position();
    Player::Current()->Teleport(*place, home - *place);
    game.RunUntil([home] { return strongest_enemy_near(home) != nullptr; }, 5);
    CharacterBase* const strongest = strongest_enemy_near(home);
    if (!options.alone) return strongest;
    game.Run(0.5f);  // until the others are there
    for (CharacterBase* const enemy : ScriptedPlayer::LivingEnemies())
        if (enemy != strongest) enemy->ForceDie();
    return strongest;
}

void Fight::watch() {
    if (!boss || boss->IsDead() || !Player::Current()) return;
    seconds += RunningGame::kFrame;
    lowest_health = std::min(lowest_health, Player::Current()->HPPercent());
    const float distance = glm::distance(boss->Position(), Player::Current()->Position());
    if (distance < boss->AttackDistance() + 0.8f) time_in_reach += RunningGame::kFrame;
    if (const std::string now = current_move(); now != std::exchange(move, now)) {
        move_begin = seconds;
        if (!now.empty()) ++moves[now];
        if (!now.empty() && options.Draws()) tell(now);
    }
    if (options.Draws()) draw();
}

/// And where on the screen it is to be seen.
void Fight::tell(const std::string& boss_move) const {
    const Vec3 way = boss->Position() - Player::Current()->Position();
    std::printf("%6.1f s %s, %.1f m to the right of him and %.1f m up\n", static_cast<double>(seconds),
                boss_move.c_str(), static_cast<double>(glm::dot(way, GameCamera::Right())),
                static_cast<double>(glm::dot(way, GameCamera::Forward())));
}

std::string Fight::current_move() const {
    for (const int layer : {0, 2, 3, 14})
        for (const char* kind : {"Attack", "Hit", "Power", "Stomp", "Call", "Jump", "Hidden", "Rise"})
            if (const std::string& state = boss->Animator()->State(layer);
                state.starts_with(kind) && !state.ends_with("Step"))
                return state;
    return {};
}

void Fight::draw() {
    if (engine::Window::IsWatched()) {
        char name[20];
        std::snprintf(name, sizeof name, "%06.2f.png", static_cast<double>(seconds));
        engine::Drawing::SavePicture(options.pictures + "/" + name);
    }
    if (seconds > options.end) throw Over();
    const bool is_time = seconds >= options.begin;
    engine::Window::SetWatched(is_time && frame++ % std::max(1, options.every) == 0);
}

bool Fight::is_learned_move() const {
    return boss && !boss->IsDead() && !options.answer.empty() && move == options.move;
}

bool Fight::sees_opening() const {
    return (is_learned_move() && move_time() > options.heeded) || (!move.empty() && move == options.opening);
}

std::optional<Vec3> Fight::answer() const {
    if (!is_learned_move() || move_time() < options.seen) return {};
    if (move_time() > options.heeded) return {};
    const std::string& learned = options.answer;
    if (learned == "guard") return Vec3(0);
    const Vec3 away = Player::Current()->Position() - boss->Position();
    if (glm::length(away) < 0.1f) return engine::kForward;  // whoever comes from above
    return learned == "away" ? away : UtilsMath::RotateVector(away, engine::kUp, 90);
}

std::string Fight::Line() const {
    char line[80];
    std::snprintf(line, sizeof line, "%7.0f %7d %6.0f%% %5.0f%%", static_cast<double>(seconds),
                  LevelsStatistics::PotionsUsed(), 100 * lowest_health,
                  static_cast<double>(100 * time_in_reach / std::max(seconds, 1.0f)));
    std::string text = line;
    for (const auto& [name, count] : moves) text += "  " + name + " " + std::to_string(count);
    return text;
}

/// False when errors were logged.
bool fight_boss_of(std::uint16_t level, const Options& options) {
    if (options.Draws())
        engine::Window::Open({.width = 960, .height = 540, .kind = engine::Window::Kind::Hidden});
    const int fights = options.seed ? 1 : options.fights;
    int wins = 0, potions = 0;
    bool has_errors = false;
    float seconds = 0;  // of the fights that he has won
    for (int i = 1; i <= fights; ++i) {
        const int seed = options.seed ? options.seed : i;
        RunningGame game;
        enter(game, level, seed);
        Fight fight(options, game);
        const std::string outcome = fight.Play();
        std::printf("%5d %4d %s  %s\n", level, seed, fight.Line().c_str(), outcome.c_str());
        for (const std::string& error : game.TakeErrors()) {
            std::puts(error.c_str());
            has_errors = true;
        }
        std::fflush(stdout);
        potions += LevelsStatistics::PotionsUsed();
        if (outcome != "won") continue;
        ++wins;
        seconds += fight.Seconds();
    }
    if (options.Draws()) engine::Window::Close();
    std::printf("level %d: %d of %d won, in %.0f s; %.1f potions a fight\n", level, wins, fights,
                static_cast<double>(seconds) / std::max(wins, 1), static_cast<double>(potions) / fights);
    return !has_errors;
}

}  // namespace

int main(int count, char** words) {
    const std::optional<Options> options = read_options({words + 1, words + count});
    if (!options) return std::fputs(kUsage, stderr), 2;
    std::puts("level seed seconds potions lowest% near%");
    const auto fight = [&](std::size_t number) { return fight_boss_of(options->levels[number], *options); };
    return InProcesses(options->levels.size(), fight) ? 0 : 1;
}
