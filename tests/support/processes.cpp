#include "support/processes.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <thread>

namespace {

bool await_child() {
    int status = 0;
    wait(&status);
    if (WIFSIGNALED(status)) std::printf("a process has crashed with signal %d\n", WTERMSIG(status));
    return status == 0;
}

bool does(const std::function<bool(std::size_t)>& job, std::size_t number) {
    try {
        return job(number);
    } catch (const std::exception& error) {
        std::puts(error.what());
        return false;
    }
}

}  // namespace

bool InProcesses(std::size_t count, const std::function<bool(std::size_t)>& job, unsigned at_a_time) {
    if (at_a_time == 0) at_a_time = std::max(1u, std::thread::hardware_concurrency());
    bool has_passed = true;
    unsigned running = 0;
    for (std::size_t number = 0; number < count; ++number) {
        for (; running >= at_a_time; --running) has_passed &= await_child();
        std::fflush(nullptr);
        const pid_t child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM);  // whoever stops the program stops them all
            std::exit(does(job, number) ? 0 : 1);
        }
        if (child < 0) std::perror("fork");
        has_passed &= child > 0;
        running += child > 0;
    }
    for (; running > 0; --running) has_passed &= await_child();
    return has_passed;
}
