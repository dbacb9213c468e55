#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "core/save/saved_values.h"
#include "rules/building_type.h"
#include "rules/window_types.h"
#include "save/save_blocks.h"
#include "town/tutorials/tutorial_base.h"

/// What the town's lessons share. A short pause lies before each of their steps, and in it the hero may do
/// whatever he likes. He may also leave: the lesson then rests, and goes on when he is back.
class TownTutorialBase : public TutorialBase {
public:
    using TutorialBase::TutorialBase;

    void Update() override;
    bool Load(BinaryUnit& unit) override;

protected:
    /// What the current stage shows and opens.
    virtual void update_stage() = 0;
    /// Any other stage waits until no window is open.
    virtual bool plays_in_a_window() const { return false; }
    /// Back in the town, after the set-up.
    virtual void resume();

    /// `update_stage` follows after the pause, at once, or not at all.
    void begin_pause();
    void enter();
    void cancel_pause();
    /// Whether `update_stage` has run. Until then a speech or a bubble that closes is somebody else's.
    bool is_entered() const { return has_entered; }

    void on_window(WindowEvent& event, WindowAction wanted, std::function<void()> handler);

    static void guard_says(std::string_view text_key, TownerMode mode = TownerMode::Text);
    /// It is saved at once. So the saved stage must be the next one as soon as this one is entered.
    static void guard_pays();
    static void set_building_locked(BuildingType building, bool locked);
    static void open_tab(BuildingType building, int tab);

private:
    void onSceneLoaded(SceneLoadType scene) final;
    bool may_go_on() const;

    std::optional<float> timer;  // seconds of the pause so far
    bool has_entered = false;
};

/// A lesson of the town whose stage is saved. `Stage` counts from 0 to its `Count`.
template <class Stage>
class TownTutorial : public TownTutorialBase {
public:
    using TownTutorialBase::TownTutorialBase;

    void Start() override {
        stage = {};
        TownTutorialBase::Start();
        go_to_stage(stage);
    }

    void Save(BinaryUnit& unit) const override {
        TownTutorialBase::Save(unit);
        if (State() == TutorialState::Running) SaveWriter(unit.Stream())(saved_stage());
    }
    bool Load(BinaryUnit& unit) override {
        if (!TownTutorialBase::Load(unit)) return false;
        if (State() != TutorialState::Running) return true;
        Stage saved;
        if (!SaveReader(unit.Stream())(saved) || saved >= Stage::Count) return false;
        stage = saved;
        return true;
    }

protected:
    /// The one from which it can be taken up again.
    virtual Stage saved_stage() const { return stage; }
    virtual void save_progress() const { PlayerProfile::SaveGame(); }

    void go_to_stage(Stage next) {
        stage = next;
        begin_pause();
        save_progress();
    }
    void enter_stage(Stage next) {
        stage = next;
        enter();
        save_progress();
    }
    /// That stage has been entered, and waits for the hero.
    bool waits_in(Stage expected) const { return stage == expected && is_entered(); }
    /// The window that this stage has opened leads to the next one when it closes.
    void go_on_after(WindowEvent& window, Stage opener, Stage next) {
        on_window(window, WindowAction::Closed, [=, this] {
            if (waits_in(opener)) go_to_stage(next);
        });
    }

    Stage stage{};
};
