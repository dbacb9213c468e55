#pragma once

#include <string>
#include <string_view>

#include "core/files/data_stream.h"

enum class DataFileMode {
    Read,
    Write,       // starts empty
    WriteToEnd,  // starts with the caret behind the old content
};

/// A stream that comes from a file of the game's folder and goes back to it. The file is touched only by
/// `Open` and `Save`, and a save that fails leaves the old file whole. Paths are relative to the folder.
class DataFile : public DataStream {
public:
    bool Open(std::string_view path, DataFileMode mode);
    bool Save();
    void Close();
    bool IsOpened() const { return !file_path.empty(); }

private:
    std::string file_path;  // whole; empty when closed
};
