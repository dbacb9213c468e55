#pragma once

#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "characters/game_player.h"
#include "characters/i_interactable.h"
#include "characters/player.h"
#include "engine/interface/interface.h"
#include "engine/interface/text.h"
#include "engine/physics/collider.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "gui/input/game_controls.h"
#include "items/items_manager.h"
#include "rules/game_layer.h"
#include "support/hero.h"
#include "support/started_game.h"

/// Something to select that counts how often it is used.
struct Thing : engine::Component, IInteractable {
    void StartInteraction(GamePlayer*) override { ++uses; }
    void EndInteraction(GamePlayer*) override {}
    void SetSelected(bool selected) override { is_selected = selected; }
    void SetSelectionColor(std::string_view, Color color) override { glow = color.r; }
    bool IsActive() const override { return is_usable; }
    bool IsSelected() const override { return is_selected; }
    Vec3 Position() const override { return Object().Position(); }
    InteractionSetup GetInteractionSetup(const CharacterBase&) const override { return {}; }
    bool NeedShowTooltip() const override { return false; }
    std::string Tooltip() const override { return {}; }

    int uses = 0;
    float glow = 0;
    bool is_usable = true, is_selected = false;
};

/// The hero on an empty floor, with his camera, the selector and the shipped HUD and windows.
struct HudScene : testing::Test, StartedGame {
    using Key = engine::Key;
    using StartedGame::Run;
    using TouchPhase = engine::TouchPhase;

    HudScene() {
        AddFloor();
        hero = Place("Characters/Hero").Find<Player>();
        Dress(*hero, {kSword, kBuckler});
        camera = Place("GUI/PlayerCamera");
        Place("GUI/ObjectSelector");
        engine::Scenes::Add("GUIScene");
        Run(0.5f);
        hud = engine::Scene::FindNamed("Hud");
    }

    static Thing& AddThing(Vec3 position, float width = 0.1f) {
        engine::SceneObject& object = engine::Scene::Create("Thing");
        object.SetLayer(GameLayer::Item);
        object.SetPosition(position);
        object.Add<engine::BoxCollider>().SetBox({0, 0.1f, 0}, {width, 0.2f, 0.1f});
        return object.Add<Thing>();
    }
    static void Give(std::uint16_t item_id, int count) {
        const ItemInfo& info = *ItemsManager::GetInfo(item_id);
        Hero::Bags().AddInventoryItems(info.CreateData(1, info.Quality()), count);
    }

    // Each takes the frames that it needs to be noticed.
    static void Mouse(TouchPhase phase, Vec2 pixel) {
        engine::Input::Feed::TouchChanged(engine::kMouseTouch, pixel, phase);
        Step();
    }
    static void Click(Vec2 pixel) {
        Mouse(TouchPhase::Began, pixel);
        Mouse(TouchPhase::Ended, pixel);
    }
    static void Tap(Key key) {
        Hold(key, 0.05f);
        Step();
    }
    static float Value(ControlAction action) { return GameControls::GetActionState(action); }

    engine::SceneObject& Part(std::string_view name) const { return *hud->FindNamed(name); }
    Vec2 MiddleOf(std::string_view name) const {
        return engine::Rectangle::For(Part(name)).ScreenRect().Middle();
    }
    static std::string TextOf(const engine::SceneObject& object, std::string_view name) {
        return object.FindNamed(name)->Find<engine::Text>()->Content();
    }

    engine::Ref<Player> hero;
    engine::Ref<engine::SceneObject> camera, hud;
};
