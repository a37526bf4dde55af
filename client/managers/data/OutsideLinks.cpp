#include "client/managers/data/OutsideLinks.h"

struct OutsideLinks::State {};

OutsideLinks::OutsideLinks() = default;
OutsideLinks::~OutsideLinks() = default;
