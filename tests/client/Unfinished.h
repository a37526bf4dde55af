#pragma once

#include <gtest/gtest.h>

// Programs are linked while others still write the rest (TORVANE_UNFINISHED). Tests that need code of the rest skip themselves until it is
// there. This goes when that option goes.
extern "C" {
[[gnu::weak]] extern const char gameState asm("_ZN13KrDataManagerC1Ev");
[[gnu::weak]] extern const char
    serverSettings asm("_ZNK14ServerSettings17getGeneralSettingESt17basic_string_viewIcSt11char_traitsIcEERK5Valueb");
[[gnu::weak]] extern const char tutorial asm("_ZNK17KrTutorialManager22getTutorialDestinationEb");
[[gnu::weak]] extern const char profiles asm("_ZN15KrPlayerProfileC1Ev");
[[gnu::weak]] extern const char rewards asm("_ZN12KrRewardDataC1ERK5Value");
[[gnu::weak]] extern const char
    mechs asm("_ZN15KrMechStructure27getEquipmentSlotByTypeAndIDB5cxx11ESt17basic_string_viewIcSt11char_traitsIcEEj");
}

#define NEEDS(code)                                                                                                                        \
    if (!&code) GTEST_SKIP() << "nobody has written the " #code " yet"
