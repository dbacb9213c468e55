#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "core/player_folder.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

class CharacterBase;
class HumanAI;
class Player;

/// The whole game with its shipped data and a new player, stepped by hand at 60 frames a second. Chance
/// decides the same each time.
///
///     struct Traps : GameTest {};
///     AddFloor();
///     Player& hero = AddHero();
///     Hold(engine::Key::W, 2);
class StartedGame {
public:
    /// Returns when the data and the save game are loaded. Without a scene it makes an empty one.
    explicit StartedGame(std::string_view scene_address = {});
    ~StartedGame();

    /// What a frame asks for has arrived by the next one.
    static void Step(float seconds = 1 / 60.f);
    static void Run(float seconds);
    /// False when it hasn't come true in so many seconds.
    static bool RunUntil(const std::function<bool()>& condition, float seconds);

    // The player's keys.
    static void Press(engine::Key key) { engine::Input::Feed::KeyChanged(key, true); }
    static void Release(engine::Key key) { engine::Input::Feed::KeyChanged(key, false); }
    static void Hold(engine::Key key, float seconds);

    /// A level with a square floor around the origin, and paths on it.
    static void AddFloor(float size = 60);
    /// A box that stands on the floor. The paths lead around it.
    static engine::SceneObject& AddWall(Vec3 position, Vec3 size);
    static engine::SceneObject& Place(std::string_view template_address, Vec3 position = Vec3(0));

    /// With his camera and the keys that fight. He faces north and has sword and buckler.
    static Player& AddHero(Vec3 position = Vec3(0));
    /// Of level 1 and without a mind. He faces south and has the same.
    static HumanAI& AddBandit(Vec3 position);
    /// Common ones of their lowest level.
    static void Dress(CharacterBase& human, std::initializer_list<std::uint16_t> item_ids);

    /// The errors in the log, a line each.
    std::string Errors() const;

    static constexpr std::uint16_t kSword = 1110, kBuckler = 501;
    PlayerFolder folder;
};
