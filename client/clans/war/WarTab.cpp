/*
 * Runs what the war tabs share: timer, background mechs and the reaction to new data. The clan
 * menu hears of each change, while refresh runs only if the tab is open.
 */
#include "client/clans/war/WarTab.h"

#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"

void WarTab::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanWar");
    mcTimer.initialize([this] { return dataM->clanWarsM->getPhaseSecLeft(); }, {this, &WarTab::phaseEnded});
    _eyeCandyMechs->createMechs({find<Container>("mcMechsHolder1"), find<Container>("mcMechsHolder2"), find<Container>("mcMechsHolder3")});
}

void WarTab::newPlayerData() {
    screensM->tellIfOpened(SCR_CLAN_MENU, "warChanged");
    // Asked after the menu was told, so a tab that it has just closed is not redrawn.
    if (screensM->isScreenOpened(name())) refresh();
}

void WarTab::phaseEnded() { screensM->tell(SCR_CLAN_MENU, "refreshClanData"); }

void WarTab::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    _eyeCandyMechs->removeMechs();
}
