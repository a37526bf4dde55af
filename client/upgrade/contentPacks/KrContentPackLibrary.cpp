/*
 * Lays the packs out in one row inside a holder and turns pages by moving that holder sideways.
 * initialize builds the packs, and showPacks then sets the position, tells each pack whether it is
 * in view and refreshes the buttons. An unlocking runs inside the pack itself, while the library
 * blocks both buttons until the pack reports back.
 */
#include "client/upgrade/contentPacks/KrContentPackLibrary.h"

#include "client/game/KrDataManager.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"

namespace {
const ClipClass<KrContentPackLibrary> KR_CONTENT_PACK_LIBRARY;
}

KrContentPackLibrary::KrContentPackLibrary() {
    generateSingletonClassesPointers();
    btnNext.on(HIT, this, &KrContentPackLibrary::nextClicked);
    btnPrevious.on(HIT, this, &KrContentPackLibrary::previousClicked);
}
KrContentPackLibrary::~KrContentPackLibrary() = default;

void KrContentPackLibrary::initialize(uint32_t packsInView, const std::vector<KrContentPackLibraryPack::Rows>& packs,
                                      KrContentPackLibraryPack::ItemTapped onItemTapped, uint32_t firstPack) {
    const auto count = uint32_t(packs.size());
    _packsInView = packsInView;
    // The last page is kept full: with 5 packs and 3 in view, a wish for 4 becomes 2. The
    // comparison comes first because the unsigned subtraction would wrap with fewer packs than
    // fit.
    _firstPack = std::min(firstPack, count > packsInView ? count - packsInView : 0);
    const double width = mcPackSizer.width();
    for (uint32_t pack = 0; pack < count; ++pack) {
        // Packs start out of view, and showPacks below reveals the right ones.
        _packs.push_back(make<KrContentPackLibraryPack>(pack, width, mcPackSizer.height(), packs[pack], onItemTapped, false,
                                                        !dataM->contentPackResolver->isPackUnlocked(pack)));
        _packs.back()->setX(width * pack);
        packsHolder.addChild(_packs.back());
    }
    showPacks();
}

void KrContentPackLibrary::turnOver(int direction) {
    // There is no range check here: refreshButtons disables the button that would lead past either
    // end.
    _firstPack = uint32_t(int(_firstPack) + direction);
    showPacks();
}

void KrContentPackLibrary::showPacks() {
    packsHolder.setX(_holderX - mcPackSizer.width() * _firstPack);
    for (uint32_t pack = 0; pack < _packs.size(); ++pack) _packs[pack]->setInView(pack >= _firstPack && pack < _firstPack + _packsInView);
    refreshButtons();
}

void KrContentPackLibrary::refreshButtons() {
    const auto enable = [this](KrBasicButton& button, bool leads) { leads && !_isUnlocking ? button.enableMe() : button.disableMe(); };
    enable(btnPrevious, _firstPack > 0);
    enable(btnNext, _firstPack + _packsInView < _packs.size());
}

void KrContentPackLibrary::addPackLockMessage(uint32_t packID, const Ref<Clip>& message) { _packs.at(packID)->addLockedMessage(message); }

void KrContentPackLibrary::startUnlockPackAnimation(uint32_t packID, Answer<> completed) {
    // A refused call drops its answer without calling it.
    if (_isUnlocking || packID >= _packs.size()) return;
    _isUnlocking = true;
    _completed = std::move(completed);
    refreshButtons();
    _packs[packID]->startUnlockPackAnimation({this, &KrContentPackLibrary::unlocked});
}

void KrContentPackLibrary::unlocked() {
    // The state is restored before the answer runs, so the caller finds the buttons usable again.
    _isUnlocking = false;
    refreshButtons();
    _completed();
}
