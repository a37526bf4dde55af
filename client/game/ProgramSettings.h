#pragma once

/// What the server sets about the program itself, with our defaults.
struct ProgramSettings {
    bool useNameChange = false;
    uint32_t nameChangeCostTokensBase = 0, nameChangeCostTokensAddon = 0;
    bool useRateBox = false;
    uint32_t rateBoxRankRequired = 5;
    bool useClientIsAlive = false;
    bool useExtraMusicTracksForMobile = false;
    double serverRestartTimeDisplay = 0; ///< when a restart is planned, 0 for none
};
