/*
 * Turns 32 draws from the system's random device into hexadecimal digits.
 */
#include "platform/random_id.h"

#include <random>

std::string platform::RandomId() {
    std::random_device random;
    std::string id;
    while (id.size() < 32) id += "0123456789abcdef"[random() % 16];
    return id;
}
