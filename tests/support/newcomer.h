#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "rules/building_type.h"
#include "support/mouse_hand.h"
#include "support/running_game.h"
#include "support/scripted_player.h"

class GUIWindow;

/// Somebody who has never seen the game. He reads the bubbles and does what they say, and finds his way from
/// wherever he is: main menu, movie, cellar, town or dungeon. Where no way remains he throws `Stuck`.
class Newcomer {
public:
    enum class Manner {
        Obedient,   // presses the key that a bubble names
        Contrary,   // first does everything else, then takes the mouse
        MouseOnly,  // never touches a key
    };

    explicit Newcomer(Manner his_manner);

    /// Goes on with the game until this holds; it is asked between his deeds.
    void PlayUntil(const std::function<bool()>& is_done);
    /// He falls where he stands, and plays until he is on his feet or has left the level.
    void Fall(bool gets_up);
    /// The program is killed and started again; also from the two below.
    void Restart();

    /// One step at whatever holds the game up.
    void Answer();
    /// From the street. Whatever comes up on the way stops him.
    void GoInto(BuildingType building);

    /// Hears the text of each bubble before he answers it. When it returns true he leaves that one alone.
    std::function<bool(const std::string&)> on_bubble;
    /// The same for the other windows, by their names.
    std::function<bool(const std::string&)> on_window;
    /// How often he has seen the bubble with this key.
    long TimesRead(std::string_view key) const;
    /// What only the contrary one does, and only once.
    bool HasTried(const std::string& what) const { return tried.contains(what); }
    /// Of the bubble that is shown without a button.
    static Vec2 MiddleOfHole();
    static bool IsAskedFor(std::string_view quest);

    RunningGame game;

private:
    void go_on();
    void start_game();
    void go_on_in_cellar();
    void go_on_in_dungeon();
    void use(IInteractable& thing);

    void visit_town();
    void answer_in_town(const std::string& window);
    /// What the tracker asks for; the contrary one buys all that he can.
    void trade();
    /// Buys or sells one piece of what lies there. False when no gold has moved.
    bool deal(std::size_t place);
    void choose_level();
    void close_by(const std::string& button);
    /// Enter, Escape and I, in the pause before a lesson's next step.
    void fidget();

    void answer_bubble();
    void obey(const std::string& text);
    void answer_window(const GUIWindow& window);
    /// True the first time, for the contrary one.
    bool is_tempted_by(const std::string& what);
    void try_everything_but(engine::Key spared);

    void press(engine::Key key, float seconds);
    void click(Vec2 pixel, float seconds);
    void click(std::string_view names);

    Manner manner;
    MouseHand hand;
    std::optional<ScriptedPlayer> player;  // a new one for each level
    std::vector<std::string> read;
    std::set<std::string> tried;
    bool wants_to_get_up = true;
};
