/*
 * Makes a type's name readable, or returns it as it is when demangling fails.
 */
#include "runtime/base/Names.h"

#include <cstdlib>
#include <cxxabi.h>

std::string typeName(const std::type_info& type) {
    int status = 0;
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string result = name ? name : type.name();
    // The demangler allocates with malloc; freeing null does nothing.
    std::free(name);
    return result;
}
