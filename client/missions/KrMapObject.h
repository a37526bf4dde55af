#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>

class Clip;

/// An object on the base map of a mission, with its picture.
class KrMapObject final : public Object {
public:
    KrMapObject();
    ~KrMapObject() override;
    void initialize(uint32_t row, uint32_t column, Ref<Clip> clip, std::string_view code, std::string_view grp);
    void removeMe(); ///< takes the picture off the map

    uint32_t row = 0; ///< from 1, as columns
    uint32_t column = 0;
    std::string code;
    std::string grp;
    Ref<Clip> mcGrp;
};
