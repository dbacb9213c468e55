#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "platform/answers.h"

namespace platform {

/// A thread for work that may hang for ever, as on a share that has gone. So nobody waits for its end: what
/// is under way then runs out unanswered, and must own all that it touches.
class Errands {
public:
    using Work = std::function<Reply()>;

    Errands();
    ~Errands();
    Errands(const Errands&) = delete;
    Errands& operator=(const Errands&) = delete;

    /// One with a topic takes the place of a waiting one with the same.
    void Add(Work work, Answers::Answer answer, std::string topic = "");
    /// Waits until all are done. False when that takes longer.
    bool Finish(std::chrono::milliseconds patience);

private:
    struct List;
    std::shared_ptr<List> list;  // shared with the thread
};

}  // namespace platform
