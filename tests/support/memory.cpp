#include "support/memory.h"

#include <malloc.h>
#include <unistd.h>

#include <fstream>

double Memory::Resident() {
    malloc_trim(0);  // what is free, but not yet given back, would hide a leak or feign one
    double total_pages = 0, resident_pages = 0;
    std::ifstream("/proc/self/statm") >> total_pages >> resident_pages;
    return resident_pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

double Memory::Heap() {
    const auto heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd) / (1 << 20);
}
