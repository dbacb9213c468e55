#pragma once

#include <cstddef>
#include <functional>

/// Does the jobs from 0 on, each in a process of its own and so many at a time: by default as many as there
/// are cores. False when one has failed or crashed.
bool InProcesses(std::size_t count, const std::function<bool(std::size_t)>& job, unsigned at_a_time = 0);
