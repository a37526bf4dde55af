#pragma once

#include <string>
#include <typeinfo>

/// The name of a class as its source has it.
std::string typeName(const std::type_info& type);
