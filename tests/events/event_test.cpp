/*
 * Checks what an event promises while its listeners change it: who is called, in what order and
 * with which arguments. Many tests connect callbacks that append to a string, run the event and
 * compare the string, so one expectation covers order, omissions and repeats. Letters does this
 * for events without arguments, and its callbacks reach back into its list of connections in mid
 * run. The later tests cover how long callbacks, connections and the event itself live.
 */
#include "events/event.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>

using namespace GameEvent;

namespace {

enum class Door { Closed, Open };

/// Connects letters that write themselves down, some of which do something more.
struct Letters {
    EventInvoker<> event;
    std::string heard;
    std::vector<EventConnection> connections;

    // The letter is written before the action runs, so it is heard even when the action throws.
    // The callback holds this, so a Letters must stay where it is while connected.
    void Connect(char letter, std::function<void()> action = nullptr) {
        connections.push_back(event.Connect([this, letter, action] {
            heard += letter;
            if (action) action();
        }));
    }
    std::string Run() {
        heard.clear();
        event.Run();
        return heard;
    }
};

struct Listener {
    int heard = 0;
    void OnChanged(int value) { heard += value; }
};

int free_function_calls = 0;
void FreeFunction() {
    ++free_function_calls;
}

}  // namespace

TEST(Event, CallbacksThatDisconnectOthersSkipAndRepeatNobody) {
    struct Case {
        size_t who, whom;
        const char *first, *second;
    };
    // Gives the first and the second run. With {1, 3}, b removes d before its turn, so both give
    // abc. With {2, 0}, a has already been called when c removes it, so the first run is still
    // abcd and the second bcd.
    const Case cases[] = {
        {1, 1, "abcd", "acd"},                                               // itself
        {0, 0, "abcd", "bcd"}, {3, 3, "abcd", "abc"}, {1, 2, "abd", "abd"},  // a later one
        {1, 3, "abc", "abc"},  {2, 0, "abcd", "bcd"},                        // an earlier one
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.who << " disconnects " << c.whom);
        Letters letters;
        for (size_t i = 0; i < 4; ++i) {
            letters.Connect(static_cast<char>('a' + i), [&, i] {
                if (i == c.who) letters.connections[c.whom].Disconnect();
            });
        }
        EXPECT_EQ(letters.Run(), c.first);
        EXPECT_EQ(letters.Run(), c.second);
    }
}

TEST(Event, WhoConnectsDuringARunHearsTheNextOne) {
    Letters letters;
    letters.Connect('a', [&] {
        letters.Connect('x');
        letters.Connect('y');
        // This takes out x, the last but one. The second run hears the y of the first run, but not
        // the pair that a adds anew, hence aby.
        letters.connections[letters.connections.size() - 2].Disconnect();
    });
    letters.Connect('b');
    EXPECT_EQ(letters.Run(), "ab");
    EXPECT_EQ(letters.Run(), "aby");
}

// The outer run writes ab, and b starts an inner one. That writes ab too, its b removes a and c,
// and it goes on with d and with x, which was connected before it began. Back in the outer run c
// is gone and x is too new, so only d follows: ab, ab, dx, d.
TEST(Event, RunInsideItsOwnRunCallsEverybodyAndCorrectsBoth) {
    Letters letters;
    int depth = 0;
    letters.Connect('a');
    letters.Connect('b', [&] {
        if (++depth > 1) {
            letters.connections[0].Disconnect();
            letters.connections[2].Disconnect();
            return;
        }
        letters.Connect('x');
        // Letters::Run would clear what the outer run has written.
        letters.event.Run();
    });
    letters.Connect('c');
    letters.Connect('d');
    EXPECT_EQ(letters.Run(), "ababdxd");
}

TEST(Event, MutedCallbacksKeepTheirPlace) {
    Letters letters;
    for (const char letter : {'a', 'b', 'c'}) letters.Connect(letter);
    letters.connections[1].SetEnabled(false);
    EXPECT_EQ(letters.Run(), "ac");
    letters.connections[1].SetEnabled(true);
    EXPECT_EQ(letters.Run(), "abc");
    letters.event.SetEnabled(false);
    EXPECT_EQ(letters.Run(), "");
}

TEST(Event, AnErrorLeavesItUsable) {
    Letters letters;
    bool fails = true;
    letters.Connect('a', [&] {
        if (fails) throw std::runtime_error("broken");
    });
    letters.Connect('b');
    EXPECT_THROW(letters.Run(), std::runtime_error);
    EXPECT_EQ(letters.heard, "a");
    fails = false;
    letters.connections[0].Disconnect();
    EXPECT_EQ(letters.Run(), "b");
}

TEST(Event, FunctionsTakeTheEventsFirstArgumentsAndTheirBoundValues) {
    EventInvoker<Door, int> event;
    std::string heard;
    const auto hear = [&](auto... values) {
        ((heard += std::to_string(static_cast<int>(values)) + ' '), ...);
        heard += '|';
    };
    event.Connect([&] { hear(); });
    event.Connect([&](Door door) { hear(door); });
    event.Connect([&](const Door& door, int value) { hear(door, value); });
    event.Connect([&](Door door, bool bound) { hear(door, bound); }, true);
    event.Connect([&](int bound) { hear(bound); }, 7);
    event.Connect([&](int a, Door b) { hear(a, b); }, 8, Door::Closed);
    // A bound value gives way when the event supplies an argument for its parameter: Closed would
    // be 0, but the event's Open, 1, is heard. The 7 and 8 above stay, because a Door doesn't
    // convert to int.
    event.Connect([&](Door replaced) { hear(replaced); }, Door::Closed);
    event.Connect([&](Door replaced, int also, int bound) { hear(replaced, also, bound); }, Door::Closed, 3,
                  4);
    event.Run(Door::Open, 5);
    EXPECT_EQ(heard, "|1 |1 5 |1 1 |7 |8 0 |1 |1 5 4 |");
}

TEST(Event, FreeFunctionsAndOperationsOfObjectsCanBeFoundAgain) {
    EventInvoker<int> event;
    Listener one, other;
    event.Connect(EventDelegate(&one, &Listener::OnChanged));
    event.Connect(EventDelegate(&other, &Listener::OnChanged));
    event.Connect(EventDelegate(&one, &Listener::OnChanged));
    event.Connect(&FreeFunction);

    EXPECT_TRUE(event.Disconnect(FreeFunction));
    // The same operation of one is connected twice and each call removes one of them, so one still
    // hears the run once and a third attempt finds nothing.
    EXPECT_TRUE(event.Disconnect(EventDelegate(&one, &Listener::OnChanged)));
    event.Run(1);
    EXPECT_EQ(one.heard, 1);
    EXPECT_EQ(other.heard, 1);
    EXPECT_EQ(free_function_calls, 0);
    EXPECT_TRUE(event.Disconnect(EventDelegate(&one, &Listener::OnChanged)));
    EXPECT_FALSE(event.Disconnect(EventDelegate(&one, &Listener::OnChanged)));
}

TEST(Event, AMissingFunctionIsRefused) {
    EventInvoker<> event;
    EventConnections connections;
    const auto expect_refused = [&](auto function) {
        try {
            event.Connect(connections, function);
            ADD_FAILURE() << "was connected";
        } catch (const std::invalid_argument& error) {
            EXPECT_STREQ(error.what(), "EventDelegate");
        }
    };
    expect_refused(static_cast<void (*)()>(nullptr));
    expect_refused(std::function<void()>());
    EXPECT_TRUE(event.Empty());
    EXPECT_TRUE(connections.Empty());
}

TEST(EventConnection, DisconnectsExactlyItsOwnCallback) {
    EventInvoker<> event;
    std::string heard;
    const auto hear = [&](char letter) { heard += letter; };
    event.Connect(hear, 'a');
    EventConnection second = event.Connect(hear, 'b');
    second.Disconnect();
    second.Disconnect();
    EXPECT_FALSE(second.IsValid());
    event.Run();
    EXPECT_EQ(heard, "a");
}

TEST(EventConnection, FunctionKeepsItsCapturesWhileItRunsAndNoLonger) {
    EventInvoker<> event;
    const auto captured = std::make_shared<int>(5);
    EventConnection connection;
    // The connection is captured by reference because it is assigned only after the callback has
    // been made.
    connection = event.Connect([&connection, captured] {
        connection.Disconnect();
        EXPECT_EQ(*captured, 5);
    });
    event.Run();
    EXPECT_EQ(captured.use_count(), 1);
}

TEST(EventConnections, EndWithTheirListener) {
    EventInvoker<> event;
    int heard = 0;
    {
        EventConnections connections;
        event.Connect(connections, [&] { ++heard; });
        event.Connect([&] { heard += 10; });
        connections.DisconnectAll();
        EXPECT_TRUE(connections.Empty());
        event.Connect(connections, [&] { heard += 100; });
        // This run adds 10 and 100. The block's end then disconnects the 100, and the next run
        // adds 10 more: 120.
        event.Run();
    }
    event.Run();
    EXPECT_EQ(heard, 120);
}

// A window may be destroyed by a listener of its own closing, together with some of those that still wait.
TEST(Event, DestroyedInItsOwnRunStillReachesTheLivingListeners) {
    auto closed = std::make_unique<EventInvoker<std::string>>();
    auto child = std::make_unique<EventConnections>();
    EventConnections others;
    std::string heard;
    closed->Connect(others, [&] {
        // The function is still running when its event goes, and it reads its captures once more
        // for child, so the run has to keep it alive.
        closed.reset();
        child.reset();
    });
    closed->Connect(*child, [&] { heard += "dead listener"; });
    const EventConnection last = closed->Connect(others, [&](const std::string& name) { heard += name; });
    closed->Run("Inventory");
    EXPECT_EQ(heard, "Inventory");
    EXPECT_FALSE(last.IsValid());
    // These connections have outlived their event, and ending them must do no harm.
    others.DisconnectAll();
}
