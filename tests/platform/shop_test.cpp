/*
 * Takes purchases through the local shop from the question to the player up to their settlement,
 * across restarts on the same folder. Answers arrive with a later frame and not inside the call,
 * so the tests step frames between asking and checking. The first test presses the buttons of the
 * shop's window; the others hold the answers back and choose them.
 */
#include "platform/shop.h"

#include "platform/outside.h"

namespace platform {
namespace {

struct ShopTest : OutsideTest {
    static Shop& TheShop() { return *Outside().main_shop; }

    /// What the shop says to a purchase: the error's name, or the product.
    std::string heard;
    // The old answer is cleared first, so an empty string afterwards means that the shop has not
    // answered yet.
    void Buy(const std::string& product) {
        heard.clear();
        TheShop().Buy(product, [this](const ShopFailure& error, const Purchase& purchase) {
            heard = error ? error->name : purchase.product;
        });
    }
    // The callback writes to a local variable, so the frame must pass before this returns: it
    // brings the answer while that variable still lives.
    static std::vector<Purchase> Unsettled() {
        std::vector<Purchase> found;
        TheShop().FetchPurchases(
            [&](const ShopFailure&, const std::vector<Purchase>& listed) { found = listed; });
        Frames();
        return found;
    }
};

}  // namespace

TEST_F(ShopTest, ThePlayerIsAskedAndWhatHeHasPaidIsRememberedUntilItIsSettled) {
    std::vector<ShopProduct> products;
    TheShop().FetchProducts({{.id = "gold", .type = ProductType::NonConsumable}},
                            [&](const ShopFailure&, const auto& found) { products = found; });
    EXPECT_TRUE(products.empty());
    Frames();
    ASSERT_EQ(products.size(), 1u);
    EXPECT_EQ(products[0].price_text, "Free");

    // The window and its answers have to work while game time stands still.
    engine::Clock::SetTimeScale(0);  // the game is paused
    Buy("gold");
    ASSERT_TRUE(Press("Cancel"));
    Frames();
    EXPECT_EQ(heard, "Cancelled");
    // The window went away with the first answer, so there is no button left to find.
    EXPECT_FALSE(Press("Cancel"));
    EXPECT_TRUE(Unsettled().empty());

    Buy("gold");
    ASSERT_TRUE(Press("Buy"));
    EXPECT_EQ(heard, "");
    Frames();
    EXPECT_EQ(heard, "gold");

    // The purchase is paid but not confirmed. After the restart it can come only from what was
    // stored in the folder.
    Restart();
    const auto left = Unsettled();
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0].product, "gold");
    EXPECT_EQ(left[0].type, ProductType::NonConsumable);
    EXPECT_EQ(left[0].status, Purchase::Status::Paid);
    EXPECT_TRUE(left[0].test);
    TheShop().Confirm(left[0].id, [](const ShopFailure& error) { EXPECT_FALSE(error); });
    Frames();
    // The list is empty after another restart, so the confirmation was stored too.
    Restart();
    EXPECT_TRUE(Unsettled().empty());
}

TEST_F(ShopTest, TestsDecideHowAndWhenItAnswers) {
    Answers::HoldBack();
    Buy("gold");
    Frames(100);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(Answers::Asked(Request::Buy), "gold");
    EXPECT_TRUE(Answers::Give(Request::Buy));
    EXPECT_EQ(heard, "");
    Frames();
    EXPECT_EQ(heard, "gold");
    // An answer uses the request up; with nothing asked, Give returns false.
    EXPECT_FALSE(Answers::Give(Request::Buy));

    struct Case {
        Outcome outcome;
        std::any value;
        const char* expected;
    };
    // Without a value the outcome alone decides what is heard, as Failure gives "Unreachable". A
    // value takes its place: the last case delivers another product than the "gold" that was asked
    // for.
    const Case cases[] = {
        {Outcome::Failure, {}, "Unreachable"},
        {Outcome::Cancelled, {}, "Cancelled"},
        {Outcome::Failure, ShopError{.name = "NoMoney"}, "NoMoney"},
        {Outcome::Success, Purchase{.product = "something else"}, "something else"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.expected);
        Buy("gold");
        Answers::Give(Request::Buy, c.outcome, c.value);
        Frames();
        EXPECT_EQ(heard, c.expected);
    }
}

TEST_F(ShopTest, TellsWhetherItCanBeReachedAndWhenItIsLost) {
    using Connection = Shop::Connection;
    Answers::HoldBack();
    std::string lost;
    GameEvent::EventConnections connections;
    TheShop().ConnectionLost().Connect(connections, [&](const ShopError& error) { lost = error.name; });
    for (const auto& [outcome, expected] :
         {std::pair(Outcome::Failure, Connection::Failed), std::pair(Outcome::Cancelled, Connection::Refused),
          std::pair(Outcome::Success, Connection::Open)}) {
        std::optional<Connection> connection;
        TheShop().Connect([&](Connection now, const ShopFailure&) { connection = now; });
        // Nobody waits for the loss of a connection that isn't open yet, so this finds no request.
        // Open must stay the last case, or a later round would find one here.
        EXPECT_FALSE(Answers::Give(Request::StayConnected, Outcome::Failure));
        Answers::Give(Request::ConnectShop, outcome);
        Frames();
        EXPECT_EQ(connection, expected);
    }
    // A failed or refused attempt does not count as a lost connection.
    EXPECT_EQ(lost, "");
    Answers::Give(Request::StayConnected, Outcome::Failure);
    Frames();
    EXPECT_EQ(lost, "Unreachable");
}

}  // namespace platform
