#include "platform/answers.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/scene/main_thread.h"

namespace platform::Answers {
namespace {

struct Waiting {
    Request request;
    std::string about;
    Answer answer;
};
std::vector<Waiting> waiting;
bool hold_back = false;

auto find_oldest(Request request) {
    return std::ranges::find(waiting, request, &Waiting::request);
}

}  // namespace

void Reset() {
    waiting.clear();
    hold_back = false;
}

void HoldBack() {
    hold_back = true;
}

bool Give(Request request, Outcome outcome, std::any value) {
    const auto oldest = find_oldest(request);
    if (oldest == waiting.end()) return false;
    const Answer answer = std::move(oldest->answer);
    waiting.erase(oldest);
    answer({outcome, std::move(value)});
    return true;
}

std::string Asked(Request request) {
    const auto oldest = find_oldest(request);
    return oldest == waiting.end() ? "" : oldest->about;
}

void Ask(Request request, std::string about, Answer answer, const std::function<void(Answer)>& work) {
    const Answer deliver = [answer = std::move(answer)](Reply reply) {
        engine::MainThread::Post([answer, reply = std::move(reply)] { answer(reply); });
    };
    if (hold_back)
        waiting.push_back({request, std::move(about), deliver});
    else if (work)
        work(deliver);
    else
        deliver({});
}

}  // namespace platform::Answers
