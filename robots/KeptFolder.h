#pragma once

#include "runtime/value/Value.h"

#include <filesystem>
#include <map>

/// What a folder holds now, so that it can be given back after others have worked there. Who has a file open sees the old content in it
/// again.
class KeptFolder {
public:
    explicit KeptFolder(std::filesystem::path folder);
    void restore() const;

private:
    const std::filesystem::path _folder;
    std::map<std::filesystem::path, Value::Bytes> _files;
};
