#pragma once

/// Knows when a campaign player should be shown the arena.
class KrMultiplayerCallToActionHelper {
public:
    KrMultiplayerCallToActionHelper() = delete;
    static bool shouldDirectPlayerToMultiplayer();
};
