#pragma once

#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/screens/KrBaseScreen.h"

/// The nine saved teams. The player looks through them, names them, copies one onto another, and leaves with the one that his mechs shall
/// carry. Where a team is chosen for a battle, there is nothing but to choose.
class KrScreenMechBuilds final : public KrBaseScreen {
public:
    KrScreenMechBuilds();
    void initialize() override;
    void backClicked() override { closeClicked(); }
    void newPlayerData() override;
    void keepChanges(); ///< as on the way back
    void activateSelectOnlyMode(uint32_t mechsPerPlayer = 1, bool requireThreeReady = false);

    // Answers to questions.
    void changeBuildName(std::string_view name);
    void cloneConfirmed();
    void cloneCancelled() { setCloning(false); }

private:
    KrBasicSelectable& buildButton(int32_t buildID) const { return child("btnBuild" + std::to_string(buildID)); }
    Node& cloneMarker(int32_t buildID) const { return child("mcCloneMarker" + std::to_string(buildID)); }
    bool canFight(int32_t buildID, uint32_t mechs) const;
    std::string captionOf(int32_t buildID) const;
    void refreshCaption(int32_t buildID);
    void buildClicked(const Event& event);
    void inspect(int32_t buildID);
    void refreshName();
    void refreshThumbs();
    void refreshWeights();

    void renameClicked();
    void cloneClicked() { setCloning(true); }
    void setCloning(bool cloning);
    void saveTeams();

    void selectClicked();
    void turnFromEmptyTeam();
    void closeClicked();
    void applyChanges();
    void applyChangesSub();
    bool haveMechsChanged() const { return _buildCloned || _selectedBuildAltered || _mechs456Migrated; }
    void useInspectedBuild();
    void openPreviousScreen();

    TextField& txtTitle = child("txtTitle");
    TextField& txtSelectedBuildName = child("txtSelectedBuildName");
    Node& mcBuildIcon = child("mcBuildIcon");
    Node& mcSelectedBuildMarker = child("mcSelectedBuildMarker");
    Node& mcWorkshopGuide = child("mcWorkshopGuide");
    TextField& txtWorkshopGuide = child("txtWorkshopGuide");
    KrBasicButton &btnClone = child("btnClone"), &btnCancelClone = child("btnCancelClone"), &btnRename = child("btnRename");
    KrBasicButton &btnSelect = child("btnSelect"), &btnClose = child("btnClose");

    int32_t _inspectBuildID = 0;
    bool _cloning = false;
    int32_t _cloningToBuildID = 0;
    bool _buildCloned = false, _selectedBuildAltered = false, _mechs456Migrated = false; // since it was opened
};
