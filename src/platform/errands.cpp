#include "platform/errands.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace platform {

struct Errands::List {
    struct Errand {
        Work work;
        Answers::Answer answer;
        std::string topic;
    };

    void Run() {
        std::unique_lock lock(mutex);
        for (;;) {
            news.wait(lock, [this] { return is_given_up || !waiting.empty(); });
            if (is_given_up) return;
            const Errand errand = std::move(waiting.front());
            waiting.pop_front();
            is_working = true;
            lock.unlock();
            Reply reply = errand.work();
            lock.lock();
            is_working = false;
            if (!is_given_up) errand.answer(std::move(reply));
            news.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable news;
    std::deque<Errand> waiting;
    bool is_working = false, is_given_up = false;
};

Errands::Errands() : list(std::make_shared<List>()) {
    std::thread(&List::Run, list).detach();
}

Errands::~Errands() {
    const std::lock_guard lock(list->mutex);
    list->is_given_up = true;
    list->news.notify_all();
}

void Errands::Add(Work work, Answers::Answer answer, std::string topic) {
    {
        const std::lock_guard lock(list->mutex);
        if (!topic.empty())
            std::erase_if(list->waiting, [&](const List::Errand& errand) { return errand.topic == topic; });
        list->waiting.push_back({std::move(work), std::move(answer), std::move(topic)});
    }
    list->news.notify_all();
}

bool Errands::Finish(std::chrono::milliseconds patience) {
    std::unique_lock lock(list->mutex);
    return list->news.wait_for(lock, patience, [this] { return list->waiting.empty() && !list->is_working; });
}

}  // namespace platform
