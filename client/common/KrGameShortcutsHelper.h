/*
 * Holds nothing but compile-time constants, so a branch that tests one is settled when the program
 * is built, and changing a value means rebuilding whatever includes it.
 */
#pragma once

/// Shortcuts for developers. All are off.
class KrGameShortcutsHelper {
public:
    KrGameShortcutsHelper() = delete;
    static constexpr bool extraDamamgeShortcut = false, missionCompletedShortcut = false, battleStompGuideShortcut = false,
                          battleResultScreenShortcut = false, mechDestructionShortcut = false, vsShortcut = false, shopShortcut = false,
                          openingSequenceShortcut = false, screenItemCardsShortcut = false, gameSpeedShortcut = false,
                          levelUpShortcut = false;
};
