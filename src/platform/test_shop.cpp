/*
 * Plays a shop without moving money: Answers decides how each request ends, and the shop fills in
 * a result where the reply brings none. The products of the last good fetch give purchases their
 * type, price and currency. Two-step purchases wait in a list, mirrored in a file, until Confirm
 * or Cancel removes them, so a new TestShop on the same file finds them again.
 */
#include <algorithm>
#include <sstream>

#include "engine/base/enum_words.h"
#include "platform/answers.h"
#include "platform/local_files.h"
#include "platform/random_id.h"
#include "platform/shop.h"
#include "platform/test_windows.h"
#include "platform/texts.h"

namespace platform {
namespace {

// Gives no error for a good reply, a Purchase error when the player cancelled and a Network error
// otherwise. A ShopError that the reply itself carries takes the place of these.
ShopFailure failure_of(const Reply& reply) {
    if (reply.IsGood()) return {};
    if (reply.outcome == Outcome::Cancelled)
        return reply.ValueOr(
            ShopError{ShopError::Kind::Purchase, "Cancelled", "the player has cancelled", "", "", true});
    return reply.ValueOr(ShopError{ShopError::Kind::Network, "Unreachable", "no answer", "0", "0", {}});
}

class TestShop : public Shop {
public:
    explicit TestShop(std::string file_path) : file(std::move(file_path)) { read_unsettled(); }

    void Connect(std::function<void(Connection, const ShopFailure&)> answer) override {
        // The file's path is also the subject of the request, so shops with different files ask
        // different questions.
        Answers::Ask(Request::ConnectShop, file, [this, answer](const Reply& reply) {
            if (reply.IsGood()) {
                // Set before the answer, so the callback can already rely on IsInstalled.
                is_installed = reply.ValueOr(false);
                watch_connection();
            }
            answer(reply.IsGood()                        ? Connection::Open
                   : reply.outcome == Outcome::Cancelled ? Connection::Refused
                                                         : Connection::Failed,
                   failure_of(reply));
        });
    }
    GameEvent::Event<ShopError>& ConnectionLost() override { return connection_lost; }

    bool IsInstalled() const override { return is_installed; }
    void CheckSignIn(std::function<void(const ShopFailure&, bool)> answer) override {
        Answers::Ask(Request::CheckSignIn, file, [answer](const Reply& reply) {
            answer(failure_of(reply), reply.IsGood() && reply.ValueOr(true));
        });
    }

    void FetchProducts(
        std::vector<ShopProduct> wanted,
        std::function<void(const ShopFailure&, const std::vector<ShopProduct>&)> answer) override {
        // Filled in before the lambda below copies the list. The numeric price stays as the caller
        // gave it.
        for (ShopProduct& product : wanted) {
            product.price_text = Texts::Get("sandbox.price", "Free");
            product.currency = "XTS";  // the code that is kept free for tests
        }
        Answers::Ask(Request::FetchProducts, file, [this, wanted, answer](const Reply& reply) {
            // A bad reply keeps the former products for later purchases, though the caller gets an
            // empty list.
            if (reply.IsGood()) products = reply.ValueOr(wanted);
            answer(failure_of(reply), reply.IsGood() ? products : std::vector<ShopProduct>());
        });
    }
    void FetchPurchases(
        std::function<void(const ShopFailure&, const std::vector<Purchase>&)> answer) override {
        Answers::Ask(Request::FetchPurchases, file, [this, answer](const Reply& reply) {
            // The list is taken when the reply comes, so a purchase made in between is included.
            answer(failure_of(reply), reply.IsGood() ? reply.ValueOr(unsettled) : std::vector<Purchase>());
        });
    }

    void Buy(const std::string& product,
             std::function<void(const ShopFailure&, const Purchase&)> answer) override {
        const auto pay = [this, product, answer](const Reply& reply) {
            if (!reply.IsGood()) return answer(failure_of(reply), {});
            const Purchase purchase = reply.ValueOr(paid(product));
            // Stored before the game is told: if the program ends before the goods are confirmed,
            // FetchPurchases can bring the purchase up again.
            if (purchase.two_step) unsettled.push_back(purchase);
            write_unsettled();
            answer({}, purchase);
        };
        Answers::Ask(Request::Buy, product, pay, AskWhetherToBuy);
    }
    void Confirm(const std::string& purchase, std::function<void(const ShopFailure&)> answer) override {
        settle(Request::ConfirmPurchase, purchase, answer);
    }
    void Cancel(const std::string& purchase, std::function<void(const ShopFailure&)> answer) override {
        settle(Request::CancelPurchase, purchase, answer);
    }

private:
    void watch_connection() {
        const auto lose = [this](const Reply& reply) {
            // A good reply yields no failure and so raises no event.
            if (const ShopFailure failure = failure_of(reply)) connection_lost.Run(*failure);
        };
        Answers::Ask(Request::StayConnected, file, lose, [](const Answers::Answer&) {});
    }

    // A product that was never fetched can be bought too: it stays a Consumable with price 0 and
    // no currency. two_step keeps its default, true, so the purchase waits to be settled.
    Purchase paid(const std::string& product) const {
        Purchase purchase{.id = RandomId(), .invoice = RandomId(), .product = product, .test = true};
        const auto known = std::ranges::find(products, product, &ShopProduct::id);
        if (known != products.end()) {
            purchase.type = known->type;
            purchase.price = known->price;
            purchase.currency = known->currency;
        }
        purchase.receipt = R"({"Store":"Test","TransactionID":")" + purchase.id + "\"}";
        return purchase;
    }

    // Confirm and Cancel differ only in the request they pass. A bad reply leaves the purchase in
    // the list for another try, and an id that isn't listed removes nothing.
    void settle(Request request, const std::string& purchase,
                std::function<void(const ShopFailure&)> answer) {
        Answers::Ask(request, purchase, [this, purchase, answer](const Reply& reply) {
            if (reply.IsGood()) {
                std::erase_if(unsettled, [&](const Purchase& one) { return one.id == purchase; });
                write_unsettled();
            }
            answer(failure_of(reply));
        });
    }

    /// One purchase a line: its id, its invoice, the product and the product's type.
    void read_unsettled() {
        std::istringstream lines(LocalFiles::Read(file));
        Purchase purchase{.test = true, .currency = "XTS"};
        // Fields are split at white space, so none may contain any or be empty. Reading stops when
        // fewer than four words are left. Price and receipt aren't stored, so they come back as 0
        // and empty.
        for (std::string type; lines >> purchase.id >> purchase.invoice >> purchase.product >> type;) {
            // A type name that can't be parsed counts as Consumable.
            purchase.type = engine::ParseEnum<ProductType>(type).value_or(ProductType::Consumable);
            unsettled.push_back(purchase);
        }
    }
    // Rewrites the whole file; an empty list leaves an empty file, which reads back as no
    // purchases.
    void write_unsettled() const {
        std::ostringstream lines;
        for (const Purchase& purchase : unsettled)
            lines << purchase.id << ' ' << purchase.invoice << ' ' << purchase.product << ' '
                  << engine::EnumText(purchase.type) << '\n';
        LocalFiles::Write(file, lines.str());
    }

    std::string file;
    bool is_installed = false;  // it has no program, unless a test answers the connection with `true`
    std::vector<ShopProduct> products;
    std::vector<Purchase> unsettled;
    GameEvent::EventInvoker<ShopError> connection_lost;
};

}  // namespace

std::unique_ptr<Shop> MakeTestShop(std::string file) {
    return std::make_unique<TestShop>(std::move(file));
}

}  // namespace platform
