/*
 * Puts purchases into the validation client's queue file, lets the client send them and checks
 * what the server's answer makes of each entry. Most tests hold back the platform's answers: they
 * enqueue, run a frame, read the request in flight and hand over an answer themselves. Where the
 * connection itself matters, that hold is lifted and the client talks to a local HTTPS server
 * until the queue file changes. Pauses are measured by moving the held clock, so an hour costs no
 * hour, and a restart on the same folder shows what outlasts a run.
 */
#include <gtest/gtest.h>

#include <limits>
#include <string>
#include <thread>

#include "core/player_folder.h"
#include "core/save/game_version.h"
#include "core/texts/json_reader.h"
#include "engine/scene/main_thread.h"
#include "game/shared_folder.h"
#include "platform/answers.h"
#include "platform/services.h"
#include "platform/web_client.h"
#include "services/https_server.h"
#include "services/purchases/purchase_validation_client.h"
#include "services/purchases/validation_queue.h"
#include "services/statistics/metrics.h"
#include "support/calendar.h"

namespace {

using platform::Outcome;
using platform::Request;
using platform::WebAnswer;
using std::chrono::seconds;
namespace Answers = platform::Answers;
namespace Client = PurchaseValidationClient;

constexpr const char* kKey = "0123456789abcdef0123456789abcdef0123456789abcdef0123456789abcdef";
constexpr const char* kQueueFile = "iap_validation_queue.dat";
// Unix seconds of 2026-07-15 12:00 UTC, the same moment as Calendar::Set(2026, 7, 15) with its
// default hour. Another held date needs another number here.
constexpr std::int64_t kNow = 1'784'116'800;  // the tests' day in July

struct Validation : testing::Test {
    Validation() { Restart(); }
    ~Validation() override { platform::WebClient::Reset(); }

    // Plays a new run of the program on the same folder, so the queue file of the run before is
    // still there. The server is set after Reset and before Init. It can be const because it
    // changes global services and no member.
    void Restart(Client::Server server = {"https://server", kKey}) const {
        platform::StartLocalServices(folder.path);
        Answers::HoldBack();
        Client::Reset();
        Client::SetServer(std::move(server));
        Client::Init();
    }
    // An order with all that the queue asks for; with an empty first argument the entry would be
    // refused, as a test below shows.
    static void Buy(const std::string& order) {
        Client::EnqueueRuStore("invoice", order, "gold", 100, "RUB", true);
    }

    /// The body of the request that is in flight after a frame; empty without one.
    static std::string Sent() {
        // The frame comes first, because it is Update that sends an entry that is due. The
        // recorded request has other text before the body, so it is cut at the first brace.
        Client::Update();
        const std::string request = Answers::Asked(Request::PostToWeb);
        return request.empty() ? "" : request.substr(request.find('{'));
    }
    static std::string Sent(const std::string& key) {
        JsonReader::Dictionary body;
        JsonReader::Parse(Sent(), body);
        return body[key];
    }
    // Runs a frame before answering, so that a due entry has its request out, and runs the posted
    // work afterwards, so that the client has dealt with the answer when this returns.
    static void Answer(int status, const std::string& body = "") {
        Client::Update();
        EXPECT_TRUE(Answers::Give(Request::PostToWeb, Outcome::Success, WebAnswer{status, body}));
        engine::MainThread::RunPosted();
    }
    /// Until the next request.
    static int SecondsOfPause() {
        int pause = 0;
        // Goes second by second with a frame at each, so the result is exact to the second and 0
        // means that the request went out at once. The limit of 5000 lies above the longest pause
        // of 3600. The request found stays in flight for the next Answer.
        for (; Sent().empty() && pause < 5000; ++pause) Calendar::Pass(seconds(1));
        return pause;
    }

    /// Frames, until the queue in the file has changed.
    void AwaitServer() const {
        // Lifts the hold on the answers, so that requests go out over the network. The answer has
        // to change the file, if only by noting a failed attempt, for the loop has no other end.
        Answers::Reset();
        for (const std::string queue = folder.Read(kQueueFile); folder.Read(kQueueFile) == queue;) {
            Client::Update();
            std::this_thread::yield();
            engine::MainThread::RunPosted();
        }
    }

    // Built before the constructor's body and destroyed after the destructor's, so it is there for
    // Restart and still there while the web client is reset.
    PlayerFolder folder;
};

// The purchase is JSON within a JSON string within another one, so it is escaped twice: a quote in
// it becomes \" in the payload and \\\" in the receipt.
std::string Receipt(const std::string& purchase, const std::string& store = "GooglePlay") {
    const std::string payload = R"({"json":")" + Client::Escape(purchase) + R"("})";
    return R"({"Store":")" + store + R"(","Payload":")" + Client::Escape(payload) + R"("})";
}

}  // namespace

TEST_F(Validation, APurchaseReachesOnlyAServerThatIsKnownAndIsSigned) {
    const std::string valid = "HTTP/1.1 200 OK\r\nContent-Length: 14\r\n\r\n{\"valid\":true}";
    HttpsServer server, stranger;
    // The address is the stranger's but the certificate the other server's, so the connection must
    // fail before the stranger hears a word of the request. The entry stays queued.
    Restart({stranger.address, kKey, server.certificate});
    Buy("first");
    auto heard = stranger.Serve(valid);
    AwaitServer();
    EXPECT_EQ(heard.get(), "");
    EXPECT_EQ(Client::LoadQueue().size(), 1u);

    Restart({server.address, kKey, server.certificate});
    // The failure above has cost the entry a pause of 30 seconds. Without this step nothing would
    // be due and AwaitServer would wait for ever; the second failure makes it 60.
    Calendar::Pass(seconds(30));
    heard = server.Serve("HTTP/1.1 200 OK\r\n\r\n", std::string(1000, 'x'));
    AwaitServer();
    heard.wait();
    EXPECT_EQ(Client::LoadQueue().size(), 1u) << "an answer without an end is none";

    Calendar::Pass(seconds(60));
    heard = server.Serve(valid);
    AwaitServer();
    // The body starts behind the four characters of the empty line. It has to be cut out exactly,
    // since the signature is reckoned over these very bytes.
    const std::string request = heard.get(), body = request.substr(request.find("\r\n\r\n") + 4);
    EXPECT_TRUE(request.starts_with("POST /v1/iap/validate HTTP/1.1\r\n")) << request;
    EXPECT_NE(request.find("\r\nContent-Type: application/json\r\n"), request.npos);
    EXPECT_NE(request.find("\r\nX-App-Signature: " + platform::Sign(kKey, body) + "\r\n"), request.npos);
    EXPECT_NE(body.find(R"("order_id":"first")"), body.npos);
    EXPECT_EQ(Client::LoadQueue().size(), 0u);
    EXPECT_EQ(folder.Log().find(kKey), std::string::npos);
}

TEST_F(Validation, AServerThatSaysNothingDoesNotHoldUpTheEnd) {
    const HttpsServer server;
    Restart({server.address, kKey, server.certificate});
    Answers::Reset();
    Buy("order");
    Client::Update();
    // Waits until the client has connected, so that the reset below meets a request under way and
    // not one that has yet to begin.
    server.AwaitCaller();
    const auto start = std::chrono::steady_clock::now();
    platform::WebClient::Reset();
    EXPECT_LT(std::chrono::steady_clock::now() - start, seconds(10)) << "the time-out is 20";
    EXPECT_EQ(Client::LoadQueue().size(), 1u);
}

TEST_F(Validation, TheServersAnswerDecidesWhatBecomesOfAnEntry) {
    // SecondsOfPause counts from 0 upwards, so -1 can't be mistaken for a pause.
    constexpr int kRemoved = -1;
    struct Case {
        int status;
        const char* body;
        int pause;  // seconds
    };
    // Without an answer (0), at 429 and at 503 the entry waits, whatever the body says; 302 and
    // 404 remove it. At 200 the body decides: "pending" waits unless valid is true, of a repeated
    // key the first counts, and a body that isn't JSON removes the entry. A stale request is
    // repeated at once, even with a server_ts at either end of the 64-bit range, where reckoning
    // with it could overflow.
    const Case cases[] = {
        {0, "", 30},
        {429, "", 30},
        {503, R"({"valid":true})", 30},
        {200, R"({"valid":true,"reason":"pending"})", kRemoved},
        {200, R"({"valid":"true"})", kRemoved},
        {200, R"({"valid":false,"reason":"pending"})", 30},
        {200, R"({"reason":"pending","reason":"forged"})", 30},
        {200, R"({"valid":false,"reason":"forged"})", kRemoved},
        {200, "<html>Welcome to the hotel", kRemoved},
        {200, R"({"reason":"stale_request"})", 0},
        {200, R"({"reason":"stale_request","server_ts":9223372036854775807})", 0},
        {200, R"({"reason":"stale_request","server_ts":-9223372036854775808})", 0},
        {302, "", kRemoved},
        {404, "<script>", kRemoved},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.status) + c.body);
        // The queue lies in the file and outlasts Restart, so a waiting entry of the case before
        // would otherwise be sent in place of this one.
        Client::SaveQueue({});
        Restart();
        Buy("order");
        Answer(c.status, c.body);
        // Emptiness is asked first, because with an empty queue SecondsOfPause would run through
        // all its 5000 seconds.
        EXPECT_EQ(Client::LoadQueue().empty() ? kRemoved : SecondsOfPause(), c.pause);
    }
    EXPECT_NE(folder.Log().find("response 404 &lt;script> - dropping from the queue"), std::string::npos);
}

TEST_F(Validation, PausesGrowUpToAnHourWhateverTheClockOnceSaid) {
    Buy("order");
    // Each failure doubles the pause: 30, 60 and so on to 1920. The next would be 3840 and is cut
    // to 3600, where it stays.
    for (const int pause : {30, 60, 120, 240, 480, 960, 1920, 3600, 3600}) {
        Answer(500);
        // The client forgets all it has in memory, so the count of attempts and the time of the
        // next one must come from the file.
        Restart();
        EXPECT_EQ(SecondsOfPause(), pause);
    }
    Answer(500);
    // The clock now stands a year before the stored time of the next attempt. No pause is longer
    // than an hour, so such a time can't be right and the entry is due at once.
    Calendar::Set(2025, 7, 15);
    EXPECT_EQ(SecondsOfPause(), 0);
}

TEST_F(Validation, AStaleRequestCorrectsTheClockAndASecondOneLetsOthersGoFirst) {
    const auto stale = [](std::int64_t server_ts) {
        return R"({"reason":"stale_request","server_ts":)" + std::to_string(server_ts) + "}";
    };
    Buy("first");
    EXPECT_EQ(Sent("client_ts"), std::to_string(kNow));
    const std::string nonce = Sent("nonce");
    Buy("second");
    // The server's clock is 1000 seconds ahead. The same entry goes out again at once with the
    // corrected time and a new nonce, and this doesn't count as an attempt.
    Answer(200, stale(kNow + 1000));
    EXPECT_EQ(Sent("order_id"), "first");
    EXPECT_EQ(Sent("client_ts"), std::to_string(kNow + 1000));
    EXPECT_NE(Sent("nonce"), nonce);
    EXPECT_EQ(Client::LoadQueue().front().attempts, 0);

    // Stale for the second time, the first entry steps back for 30 seconds and the second is sent.
    // The clock correction belongs to the client and not to the entry: the second one already
    // carries kNow - 5.
    Answer(200, stale(kNow - 5));
    EXPECT_EQ(Sent("order_id"), "second");
    EXPECT_EQ(Sent("client_ts"), std::to_string(kNow - 5));
    Answer(200, R"({"valid":true})");
    EXPECT_EQ(SecondsOfPause(), 30);
    EXPECT_EQ(Sent("order_id"), "first");
}

TEST_F(Validation, NothingIsSentWithoutAddressKeyOrTheAwaitedDeviceId) {
    Buy("order");
    const std::string user = Sent("user_id");
    EXPECT_EQ(user.size(), 32u);
    Restart({"", kKey});
    EXPECT_EQ(Sent(), "");
    Restart({"https://server", ""});
    EXPECT_EQ(Sent(), "");

    Restart();
    // From here on the client waits for the device id, and the entry stays unsent until the
    // platform has given it. The id then goes out in the body.
    Metrics::Activate("key");
    EXPECT_EQ(Sent(), "");
    Answers::Give(Request::FetchDeviceId, Outcome::Success, std::string("device"));
    engine::MainThread::RunPosted();
    EXPECT_EQ(Sent("appmetrica_device_id"), "device");
    Buy("later");
    // The client has been reset three times since the first entry, so an equal id can't come from
    // its memory.
    EXPECT_EQ(Client::LoadQueue().back().user_id, user) << "he is the same in every run";
}

TEST_F(Validation, APlayerWithASharedFolderIsNotCalledAsAllOthersAre) {
    const SharedFolder shared;
    SavedGame game;
    shared.Start(game);
    ASSERT_TRUE(GameServices::IsInit());
    Client::Reset();
    Buy("order");
    EXPECT_EQ(Client::LoadQueue().back().user_id.size(), 32u);
}

TEST_F(Validation, AnAddressWhereNobodyAnswersIsToldOnceInARun) {
    Restart({"https://nobody.invalid", kKey});
    Buy("order");
    // An hour is the longest pause, so the entry is due in both rounds and the same failure
    // happens twice.
    for (int i = 0; i < 2; ++i) {
        Calendar::Pass(std::chrono::hours(1));
        Client::Update();
        EXPECT_TRUE(Answers::Give(Request::PostToWeb, Outcome::Success, WebAnswer{0, "", "no such name"}));
        engine::MainThread::RunPosted();
    }
    const std::string log = folder.Log(), line = "no answer from https://nobody.invalid: no such name";
    EXPECT_NE(log.find(line), log.npos);
    // The first and the last find are the same place, so the line stands there once. The check
    // above is needed too, as both would also be equal if it were missing.
    EXPECT_EQ(log.find(line), log.rfind(line));
}

TEST_F(Validation, OnlyAWholeReceiptOfItsOwnShopIsQueued) {
    const std::string purchase =
        R"({"packageName":"p","productId":"gold","purchaseToken":"a\"b\\\n","orderId":"o"})";
    platform::ShopProduct product{.price = 99, .currency = "EUR"};
    // Refused one after the other: no receipt, another shop, no payload, a purchase without its
    // other fields, and one with a repeated key.
    for (const std::string& receipt :
         {std::string(), Receipt(purchase, "Test"), std::string(R"({"Store":"GooglePlay"})"),
          Receipt(R"({"orderId":"o"})"), Receipt(R"({"orderId":"o","orderId":"o"})")})
        Client::EnqueueGoogle(&product, receipt);
    Client::EnqueueGoogle(nullptr, Receipt(purchase));
    // Prices come in hundredths and are queued in millionths, so they are multiplied by 10,000. A
    // hundredth of the largest number would overflow by that and must be refused.
    const platform::ShopProduct too_dear{.price = std::numeric_limits<std::int64_t>::max() / 100};
    Client::EnqueueGoogle(&too_dear, Receipt(purchase));
    Client::EnqueueRuStore("", "order", "gold", 100, "RUB", false);
    EXPECT_EQ(Sent(), "");

    Client::EnqueueGoogle(&product, Receipt(purchase));
    const Client::Item item = Client::LoadQueue().front();
    EXPECT_EQ(item.platform + item.package_name + item.product_id + item.order_id, "google_playpgoldo");
    EXPECT_EQ(item.purchase_token, "a\"b\\\n");
    // 99 hundredths times 10,000.
    EXPECT_EQ(item.price_micros, 990'000);
    EXPECT_EQ(item.app_version, GameVersion::BuildVersion);
    EXPECT_EQ(item.user_id, "");
}

TEST_F(Validation, TheBodyIsOneLineInItsOrder) {
    const std::string body = Client::BuildBody(
        {.platform = "rustore", .order_id = "ä/\"\\\t\n\r\x1f", .price_micros = -1, .is_test = true}, "n", 7);
    EXPECT_EQ(body,
              R"({"platform":"rustore","package_name":null,"product_id":null,"purchase_token":null,)"
              R"("order_id":"ä/\"\\\t\n\r\u001f","currency":null,"app_version":null,"appsflyer_id":null,)"
              R"("appmetrica_device_id":null,"user_id":null,"advertising_id":null,"os_version":null,)"
              R"("device_model":null,"nonce":"n","price_micros":-1,"client_ts":7,"is_test":true})");
    // A fixed result for a fixed key and text. The test of the request signs with the same
    // function as the client and wouldn't notice if that function changed.
    EXPECT_EQ(platform::Sign(kKey, "{}"), "414ca0b5952f6fcc95b648a37612e7b69ecf80f1a71204cefe6c953c1d50a0db");
}

TEST_F(Validation, ADamagedQueueCostsOnlyTheEntriesFromTheDamageOn) {
    Client::SaveQueue(Client::Queue(1));
    // Four bytes for the number of entries and 73 for an entry with empty texts. The cuts at 77
    // and 81 below rest on this size.
    EXPECT_EQ(folder.Read(kQueueFile).size(), 77u);

    Client::SaveQueue(Client::Queue(3));
    const std::string whole = folder.Read(kQueueFile), huge = "\xff\xff\xff\x7f";
    // In turn: the last byte is missing, so the third entry is lost; the count claims
    // 2,147,483,647 entries, but the three that are there are read; the first four bytes of the
    // second entry are damaged, so one is left; the count is -1; the file is empty.
    const std::pair<std::string, std::size_t> cases[] = {
        {whole.substr(0, whole.size() - 1), 2},
        {huge + whole.substr(4), 3},
        {whole.substr(0, 77) + huge + whole.substr(81), 1},
        {"\xff\xff\xff\xff" + whole.substr(4), 0},
        {"", 0},
    };
    for (const auto& [file, entries] : cases) {
        folder.Write(kQueueFile, file);
        EXPECT_EQ(Client::LoadQueue().size(), entries);
    }
}
