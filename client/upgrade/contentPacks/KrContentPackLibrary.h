/*
 * Declares the row of packs with its two buttons, where _firstPack determines which packs are in
 * view and _isUnlocking holds the buttons back.
 */
#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/upgrade/contentPacks/KrContentPackLibraryPack.h"

/// The packs side by side, turned over one at a time.
class KrContentPackLibrary final : public KrBaseClass {
public:
    KrContentPackLibrary();
    ~KrContentPackLibrary() override;
    // Call it once and before the rest, since it appends to the packs without clearing them.
    void initialize(uint32_t packsInView, const std::vector<KrContentPackLibraryPack::Rows>& packs,
                    KrContentPackLibraryPack::ItemTapped onItemTapped, uint32_t firstPack = 0);
    void addPackLockMessage(uint32_t packID, const Ref<Clip>& message);
    void startUnlockPackAnimation(uint32_t packID, Answer<> completed); ///< one at a time

private:
    void nextClicked() { turnOver(1); }
    void previousClicked() { turnOver(-1); }
    void turnOver(int direction);
    void showPacks();
    void refreshButtons();
    void unlocked();

    KrBasicButton& btnPrevious = child("btnPrevious");
    KrBasicButton& btnNext = child("btnNext");
    Container& packsHolder = child("packsHolder");
    Node& mcPackSizer = child("mcPackSizer");
    // The index is the packID.
    std::vector<Ref<KrContentPackLibraryPack>> _packs;
    uint32_t _firstPack = 0, _packsInView = 0;
    // The resting position, read before any turning. It must stay declared after packsHolder, as
    // members are initialised in that order.
    const double _holderX = packsHolder.x();
    bool _isUnlocking = false;
    Answer<> _completed;
};
