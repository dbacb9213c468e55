#pragma once

/// What the process has in use, in megabytes. The resident size swings by more than a small leak adds; the
/// heap shows that.
namespace Memory {

double Resident();
double Heap();

}  // namespace Memory
