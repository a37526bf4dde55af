#pragma once

#include "client/common/ManagerArea.h"

#include <map>

class Value;

/// The way between the large areas of the game.
class ScreenNavigation final : public ManagerArea {
public:
    void initialize(); ///< listens to the bus
    void forgetPlayer() override;
    void newPlayerData() override;

    void goToMainMenu(); ///< by the open area's own way, if it has one; an error inside missions and battles
    void exitMissionBaseMapIfOpened();
    void enterMission();      ///< its base map, or the first battle of one that hides it
    void addBattleScreens();  ///< and starts the battle
    void leaveForBattle();    ///< wherever the player is, for the same
    void showNewPlayerData(); ///< tells every open screen, lower layers first

    bool isBattleOpened() const;
    bool isBattleComing() const { return _isBattleComing; }  ///< it opens as soon as the screen is black
    bool isDialogOpened(std::string_view except = "") const; ///< anything that lies over the player's screen and waits for him
    bool isPrizeShown() const; ///< something that the player has just won. A new day is loaded when he has seen it
    bool isDailyLoginStreakBonus() const;
    // One of the screens that may cover a battle is open. Both are always the same.
    bool secondaryBattleScreensOpened = false;
    bool secondaryBattleScreensOpenedIgnoringBattleBonus = false;
    void refreshSecondaryBattleScreensCheck();

    void openWebView(std::string_view address);
    void displayMessageWhenScreenIsOpened(std::string_view screenName, std::string_view message); ///< now, or when it is next made

private:
    void closePrizes();
    void blackScreenInactive();
    void screenOpened(const Value& data);
    bool _returnToMainMenuWhenBlackScreenIsInactive = false;
    bool _isBattleComing = false;
    std::multimap<std::string, std::string, std::less<>> _messagesByScreen; // that wait for their screen
};
