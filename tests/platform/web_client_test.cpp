/*
 * Posts to the web and waits for the answer, which is handed over while frames are stepped. One
 * test lets a plain http address fail; the other reads the request as text and answers it by hand.
 */
#include "platform/web_client.h"

#include <thread>

#include "platform/outside.h"

namespace platform {

TEST(WebClient, SendsNothingInTheClear) {
    std::optional<WebAnswer> answer;
    WebClient::Post({.url = "http://localhost:1/"}, [&](const WebAnswer& got) { answer = got; });
    // The number of frames isn't known beforehand, so this steps until the callback has run. A
    // step of 0 moves no game time.
    while (!answer) {
        std::this_thread::yield();
        engine::Frame::Step(0);
    }
    EXPECT_EQ(answer->status, 0);
    EXPECT_NE(answer->error, "");
    WebClient::Reset();
}

TEST(WebClient, TestsReadTheRequestAndAnswerIt) {
    Answers::HoldBack();
    WebAnswer answer;
    WebClient::Post({.url = "https://a/b", .headers = {"X-Sign: 1"}, .body = "{}"},
                    [&](const WebAnswer& got) { answer = got; });
    // The request reads as the address, one line for each header, an empty line and the body.
    EXPECT_EQ(Answers::Asked(Request::PostToWeb), "https://a/b\nX-Sign: 1\n\n{}");
    Answers::Give(Request::PostToWeb, Outcome::Success, WebAnswer{.status = 503, .body = "busy"});
    engine::Frame::Step(0);
    EXPECT_EQ(answer.status, 503);
    EXPECT_EQ(answer.body, "busy");
    Answers::Reset();
}

TEST(Sign, GivesThePublishedDigest) {
    EXPECT_EQ(Sign("Jefe", "what do ya want for nothing?"),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}

}  // namespace platform
