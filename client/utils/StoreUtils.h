#pragma once

#include <string_view>

class Store;

/// Writes stores of the device. What goes wrong is logged; the program goes on with what it has in memory.
class StoreUtils {
public:
    StoreUtils() = delete;
    static void flush(Store& store, std::string_view owner); ///< the owner is named in the log
    static void clear(Store& store, std::string_view owner);
};
