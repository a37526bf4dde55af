#pragma once

#include <gtest/gtest.h>

// Programs are linked while others still write the rest (TORVANE_UNFINISHED). Tests that need code of the rest skip themselves until it is
// there. This goes when that option goes.
extern "C" {
[[gnu::weak]] extern const char mechs asm("_ZN11PlayerMechs19updateMechStructureEjj");
[[gnu::weak]] extern const char tutorial asm("_ZNK17KrTutorialManager22getTutorialDestinationEb");
}

#define NEEDS(code)                                                                                                                        \
    if (!&code) GTEST_SKIP() << "nobody has written the " #code " yet"
