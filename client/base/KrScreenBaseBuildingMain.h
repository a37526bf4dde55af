#pragma once

#include "client/base/KrBaseBuildingFlowerMenu.h"
#include "client/base/KrBaseBuildingStructureDisplay.h"
#include "client/screens/KrBaseScreen.h"

#include <array>

class BaseLesson;
class BaseOrders;

/// The player's base: nine places, with a structure or room for one. A tap on a place opens its ring of actions. The screen knows which
/// place is chosen; what there is, and what may be done with it, says the game state's `baseBuildingManager`.
class KrScreenBaseBuildingMain final : public KrBaseScreen {
public:
    static constexpr uint32_t NUM_OF_LOCATIONS = 9;
    static constexpr int32_t NO_STRUCTURE_SELECTED = -1;

    KrScreenBaseBuildingMain();
    ~KrScreenBaseBuildingMain() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override; ///< there may be no bases any more
    void notifyRemoved() override;
    void backClicked() override;

    const std::unique_ptr<BaseOrders> orders; ///< what the player wants done
    const std::unique_ptr<BaseLesson> lesson; ///< the tutorial's

    void structureClicked(uint32_t position);
    void deselectStructure();
    void flowerMenuButtonClicked(std::string_view button);
    uint32_t lastActivePosition() const { return _lastActiveStructurePosition; } ///< which the ring, a sign or a pop-up is about
    KrBaseBuildingStructureDisplay& display(uint32_t position) const { return *_structureDisplays[position]; }
    Node& place(uint32_t position) const;

    Container& mcEffectsHolder2 = child("mcEffectsHolder2");
    KrBaseBuildingFlowerMenu& mcFlowerMenu = child("mcFlowerMenu");
    KrBasicButton& btnClose = child("btnClose");

private:
    void buildLocations();
    void removeDisplays();
    void refreshChosen();
    void collectClicked(uint32_t position);
    void openHQUpgrade();
    void groundClicked();
    void stateModified();
    void handleSecondPassed();
    void screenClosed(Value message);

    Container& mcFloorHolder = child("mcFloorHolder");
    Node& mcYard = child("mcYard");
    Container& mcStructurePlacementsHolder = child("mcStructurePlacementsHolder");
    Container& mcStructuresHolder = child("mcStructuresHolder");
    Container& mcSignsHolder = child("mcSignsHolder");

    std::array<Ref<KrBaseBuildingStructureDisplay>, NUM_OF_LOCATIONS> _structureDisplays;
    int32_t _selectedStructurePosition = NO_STRUCTURE_SELECTED;
    uint32_t _lastActiveStructurePosition = 0;
    uint32_t _nextEventTime = 0; // when the base changes by itself; 0 for never
};
