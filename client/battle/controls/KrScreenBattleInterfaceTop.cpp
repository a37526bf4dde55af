#include "client/battle/controls/KrScreenBattleInterfaceTop.h"

#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/BattleSettings.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/chat/KrChatData.h"
#include "client/clans/KrClanBossData.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/KrClanWarsManager.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/ComputerMechs.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Timer.h"
#include "runtime/time/Tween.h"

namespace {
const ScreenClass<KrScreenBattleInterfaceTop> KR_SCREEN_BATTLE_INTERFACE_TOP;

constexpr double OVERHEAT_WARNING_RATIO_SLOW = 0.75, OVERHEAT_WARNING_RATIO_FAST = 1;
constexpr double HP_SEPARATORS = 25, OTHER_SEPARATORS = 20;
constexpr uint32_t TICKS_WAITED_QUIETLY = 150;
constexpr int FINISH_TITLE_DONE = 59; // its frame

struct Control {
    std::string_view name, kind, picture;
};
constexpr Control CONTROLS[]{
    {"btnZoomIn", "pictureI", "interface_zoomIn"},
    {"btnZoomOut", "pictureI", "interface_zoomOut"},
    {"btnQuit", "pictureC", "interface_quit"},
    {"btnOptions", "pictureI", "interface_options"},
    {"btnEmotesOpen", "pictureI", "interface_emotesOpen"},
    {"btnEmotesClose", "pictureI", "interface_emotesClose"},
    {"btnPauseReplay", "pictureI", "interface_pause"},
    {"btnPlayReplay", "pictureI", "interface_play"},
};

std::string of(int32_t value, int32_t most) { return TextUtils::getNumberWithComma(value) + " / " + TextUtils::getNumberWithComma(most); }
}

KrScreenBattleInterfaceTop::KrScreenBattleInterfaceTop() {
    member("btnQuit", btnQuit);
    member("btnOptions", btnOptions);
    member("btnZoomIn", btnZoomIn);
    member("btnZoomOut", btnZoomOut);
    member("btnEmotesOpen", btnEmotesOpen);
    member("btnEmotesClose", btnEmotesClose);
    member("btnPauseReplay", btnPauseReplay);
    member("btnPlayReplay", btnPlayReplay);
    handler("zoomInMouseOver", &KrScreenBattleInterfaceTop::zoomInMouseOver);
    handler("zoomOutMouseOver", &KrScreenBattleInterfaceTop::zoomOutMouseOver);
    handler("quitMouseOver", &KrScreenBattleInterfaceTop::quitMouseOver);
    handler("optionsMouseOver", &KrScreenBattleInterfaceTop::optionsMouseOver);
    handler("emotesOpenMouseOver", &KrScreenBattleInterfaceTop::emotesOpenMouseOver);
    handler("emotesCloseMouseOver", &KrScreenBattleInterfaceTop::emotesCloseMouseOver);
    handler("pauseReplayMouseOver", &KrScreenBattleInterfaceTop::pauseReplayMouseOver);
    handler("playReplayMouseOver", &KrScreenBattleInterfaceTop::playReplayMouseOver);
    handler("refreshHP", &KrScreenBattleInterfaceTop::refreshHP);
    handler("refreshEnergy", &KrScreenBattleInterfaceTop::refreshEnergy);
    handler("refreshHeat", &KrScreenBattleInterfaceTop::refreshHeat);
    handler("refreshBullets", &KrScreenBattleInterfaceTop::refreshBullets);
    handler("refreshRockets", &KrScreenBattleInterfaceTop::refreshRockets);
    handler("refreshResistance", &KrScreenBattleInterfaceTop::refreshResistance);
    handler("blinkResistance", &KrScreenBattleInterfaceTop::blinkResistance);
    handler("refreshAP", &KrScreenBattleInterfaceTop::refreshAP);
    handler("refreshLevelAndRank", &KrScreenBattleInterfaceTop::refreshLevelAndRank);
    handler("refreshOpponentBars", &KrScreenBattleInterfaceTop::refreshOpponentBars);
    handler("setNameAndFlag", &KrScreenBattleInterfaceTop::setNameAndFlag);
    handler("showAvatarImage", &KrScreenBattleInterfaceTop::showAvatarImage);
    handler("removeAvatarImage", &KrScreenBattleInterfaceTop::removeAvatarImage);
    handler("removeAvatarItem", &KrScreenBattleInterfaceTop::removeAvatarItem);
    handler("createTextsBitmapForMobile", &KrScreenBattleInterfaceTop::createTextsBitmapForMobile);
    handler("cleanTexts", &KrScreenBattleInterfaceTop::cleanTexts);
    handler("showOpponentInterface", &KrScreenBattleInterfaceTop::showOpponentInterface);
    handler("hideOpponentInterface", &KrScreenBattleInterfaceTop::hideOpponentInterface);
    handler("displayOpponentModules", &KrScreenBattleInterfaceTop::displayOpponentModules);
    handler("clearOpponentModules", &KrScreenBattleInterfaceTop::clearOpponentModules);
    handler("toolTipAreaMouseOverSub", &KrScreenBattleInterfaceTop::toolTipAreaMouseOverSub);
    handler("activateClock", &KrScreenBattleInterfaceTop::activateClock);
    handler("clockTimerNotice", &KrScreenBattleInterfaceTop::clockTimerNotice);
    handler("disableTimer", &KrScreenBattleInterfaceTop::disableTimer);
    handler("startClockDelay", &KrScreenBattleInterfaceTop::startClockDelay);
    handler("stopAndResetDelayTimer", &KrScreenBattleInterfaceTop::stopAndResetDelayTimer);
    handler("openEmotesClicked", &KrScreenBattleInterfaceTop::openEmotesClicked);
    handler("closeEmotesClicked", &KrScreenBattleInterfaceTop::closeEmotesClicked);
    handler("pauseReplayClicked", &KrScreenBattleInterfaceTop::pauseReplayClicked);
    handler("playReplayClicked", &KrScreenBattleInterfaceTop::playReplayClicked);
    handler("showReplayProgressBar", &KrScreenBattleInterfaceTop::showReplayProgressBar);
    handler("hideReplayProgressBar", &KrScreenBattleInterfaceTop::hideReplayProgressBar);
    handler("setReplayProgress", &KrScreenBattleInterfaceTop::setReplayProgress);
    handler("playFinishMoveTitle", &KrScreenBattleInterfaceTop::playFinishMoveTitle);
    handler("showTaunt", &KrScreenBattleInterfaceTop::showTaunt);
    handler("showAnnouncerText", &KrScreenBattleInterfaceTop::showAnnouncerText, {2, 1, true});
    handler("activateTurnOwnerMessage", &KrScreenBattleInterfaceTop::activateTurnOwnerMessage);
    handler("deactivateTurnOwnerMessage", &KrScreenBattleInterfaceTop::deactivateTurnOwnerMessage);
    handler("activateDestroyMechBadge", &KrScreenBattleInterfaceTop::activateDestroyMechBadge);
    handler("resetDestroyMechBadges", &KrScreenBattleInterfaceTop::resetDestroyMechBadges);
    handler("finishMoveTextAnimationDone", &KrScreenBattleInterfaceTop::finishMoveTextAnimationDone);
    handler("sendMessageSuccess", &KrScreenBattleInterfaceTop::sendMessageSuccess);
    handler("resetWaitingForBattleResult", &KrScreenBattleInterfaceTop::resetWaitingForBattleResult);
}
KrScreenBattleInterfaceTop::~KrScreenBattleInterfaceTop() = default;

KrScreenBattleInterfaceTop::Panel::Panel(KrScreenBattleInterfaceTop& bar, uint32_t side)
    : HP(bar.child("player" + std::to_string(side) + "HPBar")), energy(bar.child("player" + std::to_string(side) + "EnergyBar")),
      heat(bar.child("player" + std::to_string(side) + "HeatBar")), bullets(bar.child("player" + std::to_string(side) + "BulletsRoundBar")),
      rockets(bar.child("player" + std::to_string(side) + "RocketsRoundBar")),
      txtName(bar.child("txtPlayer" + std::to_string(side) + "Name")), txtHP(bar.child("txtPlayer" + std::to_string(side) + "HP")),
      txtEnergy(bar.child("txtPlayer" + std::to_string(side) + "Energy")), txtHeat(bar.child("txtPlayer" + std::to_string(side) + "Heat")),
      txtBullets(bar.child("txtPlayer" + std::to_string(side) + "Bullets")),
      txtRockets(bar.child("txtPlayer" + std::to_string(side) + "Rockets")),
      txtLevel(bar.child("txtPlayer" + std::to_string(side) + "Level")), texts{&txtName,    &txtHP,      &txtEnergy, &txtHeat,
                                                                               &txtBullets, &txtRockets, &txtLevel},
      overheat(bar.child("player" + std::to_string(side) + "Overheat")),
      energyIcon(bar.child("mcPlayer" + std::to_string(side) + "Icon_energy")),
      heatIcon(bar.child("mcPlayer" + std::to_string(side) + "Icon_heat")),
      bulletsIcon(bar.child("mcPlayer" + std::to_string(side) + "Icon_bullets")),
      rocketsIcon(bar.child("mcPlayer" + std::to_string(side) + "Icon_rockets")),
      avatarSizer(bar.child("mcSizer_player" + std::to_string(side) + "Avatar")),
      rankSizer(bar.child("mcSizer_player" + std::to_string(side) + "Rank")) {
    for (size_t i = 0; i < 3; ++i) {
        const std::string number = std::to_string(i + 1);
        Clip& point = bar.child("player" + std::to_string(side) + "AP" + number);
        Clip& resistance = bar.child("mcPlayer" + std::to_string(side) + "Resist" + number);
        AP[i] = &point;
        resistances[i] = &resistance;
    }
}

void KrScreenBattleInterfaceTop::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("battleInterfaceTop");
}

void KrScreenBattleInterfaceTop::refreshScreen() {
    resetDestroyMechBadges();
    if (std::exchange(_isBuilt, true)) return;
    for (auto& [panel, direction] : {std::pair<Panel&, std::string_view>(_left, "right"), {_right, "left"}}) {
        panel.HP.initialize(KrBar::COLOR_GREEN, direction);
        panel.energy.initialize(KrBar::COLOR_BLUE, direction);
        panel.heat.initialize(KrBar::COLOR_ORANGE, direction);
        panel.HP.addSeparateorLines(HP_SEPARATORS);
        for (KrBar* bar : {&panel.energy, &panel.heat}) bar->addSeparateorLines(OTHER_SEPARATORS);
        for (KrRoundBar* ring : {&panel.bullets, &panel.rockets}) ring->initialize();
    }
    replayBar.initialize(KrBar::COLOR_ORANGE, "right");
    createControls();
    mcClock.showDisabled();
    for (KrChatBubble* bubble : {&mcPlayer1ChatBubble, &mcPlayer2ChatBubble}) {
        bubble->initialize();
        bubble->closeMessage(true);
        bubble->setTakesInput(false);
        bubble->setChildrenTakeInput(false);
    }
    TextField& title = mcFinishMove.child("mcTitle").operator Clip&().child("txtTitle");
    updateTextAndFormat(title, getScreenText("finishMove"));
    mcFinishMove.setTakesInput(false);
    mcFinishMove.setChildrenTakeInput(false);
    mcFinishMove.setScript(FINISH_TITLE_DONE, this, &KrScreenBattleInterfaceTop::finishMoveTextAnimationDone);
}

void KrScreenBattleInterfaceTop::createControls() {
    for (const Control& control : CONTROLS) {
        screensM->buttonFactory->createButtonFromSizer(SCR_BATTLE_INTERFACE_TOP, control.name, control.kind);
        auto& button = dynamic_cast<KrButton&>(*getMember(control.name));
        button.initialize("", "", externalAssetsM->getAsset("general", control.picture));
        screensM->buttonFactory->activateButtonSounds(button);
    }
}

void KrScreenBattleInterfaceTop::onEnterFrameTrigger() {
    _badges.step();
    if (!_isWaitingForResult || screensM->screenBlack()->isActive()) return;
    if (!screensM->ask<bool>(SCR_BATTLE, "allowWaitingForBattleResultPopup") || ++_ticksWaitedForResult != TICKS_WAITED_QUIETLY) return;
    const bool isShown = screensM->isScreenOpened(SCR_BATTLE_RESULT) || screensM->isScreenOpened(SCR_LADDER_STATUS);
    if (!isShown) screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

void KrScreenBattleInterfaceTop::resetWaitingForBattleResult() { _isWaitingForResult = false; }

// Both sides' values.

KrScreenBattleInterfaceTop::Panel& KrScreenBattleInterfaceTop::panelOf(uint32_t playerID) {
    return KrDataManager::getInterfacePlayerID(playerID) == 1 ? _left : _right;
}

/// None while the opponent is hidden: its values stay as they are.
Ref<KrMechBattleData> KrScreenBattleInterfaceTop::mechOf(uint32_t playerID) const {
    if (!_isOpponentShown && KrDataManager::getInterfacePlayerID(playerID) == 2) return nullptr;
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    return battle ? battle->getMechBattleData(playerID) : nullptr;
}

void KrScreenBattleInterfaceTop::showGauge(KrBar& bar, TextField& text, int32_t value, int32_t most, bool animate) {
    bar.setVisible(most > 0);
    text.setText(most > 0 ? std::to_string(value) + " / " + std::to_string(most) : "");
    if (most > 0) bar.setFill(std::clamp(double(value) / most, 0.0, 1.0), animate);
}

void KrScreenBattleInterfaceTop::refreshHP(uint32_t playerID, bool animate) {
    const auto mech = mechOf(playerID);
    if (!mech) return;
    Panel& panel = panelOf(playerID);
    showGauge(panel.HP, panel.txtHP, mech->HP, mech->HPMax, animate);
    panel.txtHP.setText(of(mech->HP, mech->HPMax));
    panel.txtHP.setFormat({.colour = mech->HP < 0 ? 0xFF5A3C : 0xFFF3D9});
    const bool isCounted = dataM->gameType == KrDataManager::GAME_TYPE_PVP || dataM->gameType == KrDataManager::GAME_TYPE_PVE;
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    if (mech->HP > 0 || !isCounted || battle->fight.getPlayerLostID() != playerID) return;
    _isWaitingForResult = true;
    _ticksWaitedForResult = 0;
}

void KrScreenBattleInterfaceTop::refreshEnergy(uint32_t playerID, bool animate) {
    const auto mech = mechOf(playerID);
    if (mech) showGauge(panelOf(playerID).energy, panelOf(playerID).txtEnergy, mech->energy, mech->energyMax, animate);
}

void KrScreenBattleInterfaceTop::refreshHeat(uint32_t playerID, bool animate) {
    const auto mech = mechOf(playerID);
    if (!mech) return;
    Panel& panel = panelOf(playerID);
    showGauge(panel.heat, panel.txtHeat, mech->heat, mech->heatMax, animate);
    const double share = mech->heatMax > 0 ? double(mech->heat) / mech->heatMax : 0;
    panel.overheat.stopAt(share > OVERHEAT_WARNING_RATIO_FAST   ? "animOn_fast"
                          : share > OVERHEAT_WARNING_RATIO_SLOW ? "animOn_slow"
                                                                : "animOff");
    if (share > OVERHEAT_WARNING_RATIO_SLOW) warnOfHeat(playerID, share);
}

/// Nobody is warned of the heat of a mech that falls in this action.
void KrScreenBattleInterfaceTop::warnOfHeat(uint32_t playerID, double) {
    const bool isCounted = dataM->gameType == KrDataManager::GAME_TYPE_PVP || dataM->gameType == KrDataManager::GAME_TYPE_PVE;
    if (!isCounted || playerID != dataM->player1PlayerID) return;
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    if (battle->fight.mech(playerID).HP <= 0) return;
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "setHeatCriticalAlertCountdownToMax");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "activateActionErrorMessage", "heatCritical");
}

void KrScreenBattleInterfaceTop::showAmmunition(KrRoundBar& ring, TextField& text, Node& icon, int32_t value, int32_t most, bool hasOther) {
    ring.hideEmptyCover();
    ring.setVisible(most > 0 || hasOther);
    icon.setVisible(most > 0);
    text.setText(most > 0 ? std::to_string(value) : "");
    ring.fillBar(most > 0 ? std::clamp(double(value) / most, 0.0, 1.0) : 0);
    if (most <= 0 && hasOther) ring.showEmptyCover();
}

void KrScreenBattleInterfaceTop::refreshBullets(uint32_t playerID, bool) {
    Panel& panel = panelOf(playerID);
    if (const auto mech = mechOf(playerID))
        showAmmunition(panel.bullets, panel.txtBullets, panel.bulletsIcon, mech->bullets, mech->bulletsMax, mech->rocketsMax > 0);
}

void KrScreenBattleInterfaceTop::refreshRockets(uint32_t playerID, bool) {
    Panel& panel = panelOf(playerID);
    if (const auto mech = mechOf(playerID))
        showAmmunition(panel.rockets, panel.txtRockets, panel.rocketsIcon, mech->rockets, mech->rocketsMax, mech->bulletsMax > 0);
}

/// What the mech's step does to resistances counts.
void KrScreenBattleInterfaceTop::refreshResistance(uint32_t playerID, int32_t damageType, bool) {
    const auto mech = mechOf(playerID);
    if (!mech || damageType < 1 || damageType > 3) return;
    const std::array values{mech->resist1, mech->resist2, mech->resist3};
    const bool hasAny = std::ranges::any_of(values, [](int32_t value) { return value != 0; });
    int32_t value = values[size_t(damageType - 1)];
    const auto buff = dataM->battleState->battle_floorBuffsData.find(mech->currentStepCode);
    const std::string_view kind = buff != dataM->battleState->battle_floorBuffsData.end() ? std::string_view(buff->second.type) : "";
    if (kind == "resistanceIncrease") value += int32_t(dataM->battleSettings->floorBuff_resistanceDelta);
    if (kind == "resistanceDecrease") value -= int32_t(dataM->battleSettings->floorBuff_resistanceDelta);
    const bool isIgnored = kind == "ignoreResistance";
    Clip& holder = *panelOf(playerID).resistances[size_t(damageType - 1)];
    holder.stopAt(!hasAny ? "hidden" : isIgnored || value == 0 ? "empty" : "resist");
    TextField& text = holder.child("textField");
    text.setText(isIgnored ? "0" : value != 0 ? std::to_string(value) : "");
    text.setFormat({.colour = isIgnored ? 0x8F8389 : 0xFFF3D9});
}

void KrScreenBattleInterfaceTop::blinkResistance(uint32_t playerID, int32_t damageType) {
    const auto mech = mechOf(playerID);
    if (!mech || damageType < 1 || damageType > 3) return;
    if (std::array{mech->resist1, mech->resist2, mech->resist3}[size_t(damageType - 1)] == 0) return;
    constexpr double LARGE = 1.2, BRIGHT = 0.4;
    constexpr Colour WHITE = 0xFFFFFF;
    Clip& holder = *panelOf(playerID).resistances[size_t(damageType - 1)];
    tween(holder, this).seconds(0.05).to(SCALE, LARGE).to(tintBy(WHITE), 0);
    tween(holder, this).delay(0.1).seconds(0.2).to(SCALE, LARGE).to(tintBy(WHITE), BRIGHT);
    tween(holder, this).delay(0.4).seconds(0.3).to(SCALE, 1).to(tintBy(WHITE), 0);
}

void KrScreenBattleInterfaceTop::refreshAP(uint32_t playerID) {
    if (!mechOf(playerID)) return;
    const KrPlayerData& player = *dataM->playersData[playerID];
    const auto& marks = panelOf(playerID).AP;
    for (int32_t number = 1; number <= 3; ++number) {
        Clip& mark = *marks[size_t(number - 1)];
        mark.setVisible(player.APMax >= number || player.AP == number);
        if (player.APMax >= number) mark.stopAt(player.AP >= number ? "available" : "used");
    }
}

void KrScreenBattleInterfaceTop::refreshLevelAndRank(uint32_t playerID) {
    Panel& panel = panelOf(playerID);
    if (const auto old = std::exchange(panel.rank, nullptr)) old->removeFromParent();
    panel.txtLevel.setText("");
    if (!_isOpponentShown && &panel == &_right) return;
    const bool isAgainstPlayer = dataM->gameType == KrDataManager::GAME_TYPE_PVP || BattleTypeResolver::isReplay();
    if (!isAgainstPlayer && (dataM->gameType != KrDataManager::GAME_TYPE_PVE || &panel != &_left)) return;
    const auto profile = dataM->playersProfile[playerID];
    const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(uint32_t(std::max(0, profile->ladderProgress)));
    const bool isAgainstPlayers = dataM->gameType == KrDataManager::GAME_TYPE_PVP;
    const int32_t position = isAgainstPlayers ? profile->battles->pvpInitialRankingListPosition : profile->battles->rankingListPosition;
    panel.txtLevel.setText(dataM->ladderRanks->showRankingListPosition() ? "#" + TextUtils::getNumberWithComma(position)
                                                                         : std::to_string(rank));
    panel.rank = externalAssetsM->getAsset("general", LadderRanks::rankPicture(rank));
    const double size = panel.rankSizer.width();
    panel.rank->setSize(size, size);
    mcRanksHolder.addChild(panel.rank);
    const Rect drawn = panel.rank->bounds(&mcRanksHolder);
    panel.rank->moveBy(panel.rankSizer.x() - drawn.x, panel.rankSizer.y() - drawn.y);
}

void KrScreenBattleInterfaceTop::refreshOpponentBars(bool animate) {
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    if (!battle) return;
    const uint32_t playerID = battle->fight.opponentPlayerID;
    refreshEnergy(playerID, animate);
    refreshHP(playerID, animate);
    refreshHeat(playerID, animate);
    refreshBullets(playerID, animate);
    refreshRockets(playerID, animate);
    for (const int32_t damageType : {1, 2, 3}) refreshResistance(playerID, damageType, animate);
}

void KrScreenBattleInterfaceTop::setNameAndFlag(uint32_t playerID, const std::string&) {
    if (!mechOf(playerID)) return;
    TextField& name = panelOf(playerID).txtName;
    name.setText(dataM->playersProfile[playerID]->playerName);
    name.setFormat({.colour = colourOf(nameColourOf(playerID))});
}

/// An opponent may be known.
std::string KrScreenBattleInterfaceTop::nameColourOf(uint32_t playerID) const {
    constexpr std::string_view COLOR_PLAYER = "FFF3D9";
    const uint32_t userID = dataM->playersProfile[playerID]->userID;
    if (KrDataManager::getInterfacePlayerID(playerID) != 2 || userID == 0) return std::string(COLOR_PLAYER);
    if (dataM->loginData->isPlayerIDAdmin(userID)) return std::string(KrChatData::COLOR_ADMIN);
    return std::string(dataM->ladderRanks->isMyFriend(userID) ? KrChatData::COLOR_FRIEND : COLOR_PLAYER);
}

std::string KrScreenBattleInterfaceTop::flagOf(uint32_t side) const {
    if (side == 2 && BattleTypeResolver::isClanWar() && dataM->clanWarsM->enemyClanData) return dataM->clanWarsM->enemyClanData->flag;
    const std::string flag = dataM->playersProfile[side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID]->clan->clanFlag();
    const bool isMission = side == 2 && dataM->battleState->battleType == KrSinglePlayerManager::BATTLE_TYPE_MISSION;
    return flag.empty() && isMission ? dataM->playersProfile[dataM->player1PlayerID]->campaign->mission_flag : flag;
}

/// The flag of the clan, or the torso of the mech on the field.
void KrScreenBattleInterfaceTop::showAvatarImage(bool, uint32_t side) {
    removeAvatarItem(side);
    Panel& panel = side == 1 ? _left : _right;
    if (const auto flag = KrClanFlag::make(flagOf(side), panel.avatarSizer)) {
        panel.avatar = flag;
        return mcAvatarsHolder.addChildAt(flag, 0);
    }
    const uint32_t playerID = side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID;
    const auto mech = mechOf(playerID);
    const auto torso = mech ? dataM->playersData[playerID]->getItemBy(mech->mechStructure->torso) : nullptr;
    if (!torso) return;
    const auto item = make<KrItem>();
    const double size = panel.avatarSizer.width() - 10;
    item->initialize(mech->mechStructure->torso, size, size, externalAssetsM->getAsset("items1", avatarOf(side, *torso)));
    dataM->itemPictures->colorItem(*item, colourOfTorso(playerID, *mech));
    if (side == 2) item->setScaleX(-item->scaleX());
    item->setPosition(panel.avatarSizer.x() + (side == 2 ? panel.avatarSizer.width() - 5 : 5), panel.avatarSizer.y() + 5);
    panel.avatar = item;
    mcAvatarsHolder.addChildAt(item, 0);
}

/// Machines without a face of their own have a picture for each kind of weapon.
std::string KrScreenBattleInterfaceTop::avatarOf(uint32_t side, const KrItemData& torso) const {
    using Campaign = KrSinglePlayerManager;
    const BattleState& state = *dataM->battleState;
    if (side == 2 && state.battleType == Campaign::BATTLE_TYPE_CLAN_BOSS)
        if (const auto boss = dataM->myProfile()->clan->clanBossData) return boss->battleAvatar;
    const bool isMachine = state.battleSubType == Campaign::ENEMY_TYPE_JEEP || state.battleSubType == Campaign::ENEMY_TYPE_TANK;
    if (side == 2 && state.battleType == Campaign::BATTLE_TYPE_MISSION && isMachine)
        return "missionAvatar_" + state.battleSubType + std::to_string(std::max(torso.damageType, 1));
    return torso.grp();
}

uint32_t KrScreenBattleInterfaceTop::colourOfTorso(uint32_t playerID, const KrMechBattleData& mech) const {
    const auto torso = dataM->getPlayerItemData(playerID, mech.mechStructure->torso);
    const uint32_t own = torso && torso->colorID > 0 ? uint32_t(torso->colorID) : 0;
    const bool isComputer =
        playerID == dataM->player2PlayerID && dataM->playingVSComputer() && dataM->gameType != KrDataManager::GAME_TYPE_PVP;
    if (!isComputer) return own ? own : dataM->getItemPowerColorID(playerID, mech.mechStructure->torso);
    const std::string_view battleType = dataM->battleState->battleType;
    if (battleType == KrSinglePlayerManager::BATTLE_TYPE_MISSION) return own;
    if (const auto boss = dataM->myProfile()->clan->clanBossData; boss && battleType == KrSinglePlayerManager::BATTLE_TYPE_CLAN_BOSS)
        return boss->colorID;
    const KrPlayerProfile& user = *dataM->playersProfile[dataM->player1PlayerID];
    if (user.level == 1) return KrSinglePlayerManager::MISSION_COLOR_NORMAL;
    return ComputerMechs::getComputerColorID(dataM->playersProfile[playerID]->level - user.levelByItems);
}

void KrScreenBattleInterfaceTop::removeAvatarImage(uint32_t) {} // players' own pictures aren't shown here
void KrScreenBattleInterfaceTop::removeAvatarItem(uint32_t side) {
    if (const auto avatar = std::exchange((side == 1 ? _left : _right).avatar, nullptr)) avatar->removeFromParent();
}
void KrScreenBattleInterfaceTop::createTextsBitmapForMobile(uint32_t) {} // texts are drawn once anyway

void KrScreenBattleInterfaceTop::cleanTexts() {
    for (Panel* panel : {&_left, &_right})
        for (TextField* text : panel->texts) text->setText("");
}

void KrScreenBattleInterfaceTop::showOpponentInterface() { setOpponentShown(true); }
void KrScreenBattleInterfaceTop::hideOpponentInterface() { setOpponentShown(false); }

/// Name, rank and picture stay.
void KrScreenBattleInterfaceTop::setOpponentShown(bool shown) {
    _isOpponentShown = shown;
    std::vector<Node*> parts{&mcPlayer2Panel,
                             &_right.HP,
                             &_right.energy,
                             &_right.heat,
                             &_right.bullets,
                             &_right.rockets,
                             &_right.txtHP,
                             &_right.txtEnergy,
                             &_right.txtHeat,
                             &_right.txtBullets,
                             &_right.txtRockets,
                             &_right.overheat,
                             &_right.energyIcon,
                             &_right.heatIcon,
                             &_right.bulletsIcon,
                             &_right.rocketsIcon,
                             &child("mcPlayer2Icon_HP").operator Node&()};
    parts.insert(parts.end(), _right.AP.begin(), _right.AP.end());
    parts.insert(parts.end(), _right.resistances.begin(), _right.resistances.end());
    for (Node* part : parts) part->setVisible(shown);
}

// Staff see what the opponent carries inside.

void KrScreenBattleInterfaceTop::displayOpponentModules() {
    clearOpponentModules();
    if (!dataM->loginData->isPlayerIDAdmin(dataM->loginData->userID)) return;
    showModules(KrMechStructure::MODULE, MAX_MODULES, 0);
    showModules(KrMechStructure::KIT, MAX_KITS, 1);
}

/// From the top down, in a column that counts from the right.
void KrScreenBattleInterfaceTop::showModules(std::string_view type, uint32_t most, double column) {
    constexpr double SPACE = 3;
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    const auto mech = mechOf(dataM->player2PlayerID);
    const Node& place = child("mcSizer_player2Module");
    double y = place.y();
    for (uint32_t number = 1; battle && mech && number <= most; ++number) {
        const auto item = battle->fight.itemOf(*mech, KrMechStructure::getEquipmentSlotByTypeAndID(type, number));
        if (!item) continue;
        const auto picture = externalAssetsM->getAsset(itemTypeSourceDB(item->type), item->grp(), place.width(), place.height());
        picture->setPosition(place.x() - column * (place.width() + SPACE), y);
        mcAvatarsHolder.addChild(picture);
        _opponentModules.push_back(picture);
        y += place.height() + SPACE;
    }
}

void KrScreenBattleInterfaceTop::clearOpponentModules() {
    for (const auto& picture : std::exchange(_opponentModules, {})) picture->removeFromParent();
}

/// "mcToolTip_player1_HP" and its like.
void KrScreenBattleInterfaceTop::toolTipAreaMouseOverSub(const std::string& area) {
    constexpr size_t SIDE = 16, STATISTIC = 18;
    if (area.size() <= STATISTIC) return;
    const uint32_t side = area[SIDE] == '1' ? 1 : 2;
    const std::string statistic = area.substr(STATISTIC);
    const auto mech = mechOf(side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID);
    if (!mech) return;
    const std::map<std::string_view, int32_t> needed{{"bullets", mech->bulletsMax},
                                                     {"rockets", mech->rocketsMax},
                                                     {"resist1", mech->resist1},
                                                     {"resist2", mech->resist2},
                                                     {"resist3", mech->resist3}};
    const auto value = needed.find(statistic);
    if (value == needed.end() || value->second != 0) tooltip->showToolTip("battleInterface", statistic, side);
}

void KrScreenBattleInterfaceTop::explain(const std::string& text) { tooltip->showToolTip("regularText", text); }

// The clock.

void KrScreenBattleInterfaceTop::activateClock(uint32_t turn) {
    const auto& general = dataM->battleState->battleData.general;
    const double delay = _delayStart < 0 ? 0 : std::floor(dataM->currentTime() - _delayStart);
    _clockSeconds =
        int32_t(general.secondsInTurn) - int32_t(delay > 1 ? delay - 1 : 0) + (turn == 1 ? int32_t(general.firstTurnSecondsAddon) : 0);
    _clockSeconds = std::clamp(_clockSeconds, 1, 99);
    stopAndResetDelayTimer();
    stopClock();
    mcClock.setSecondsTotal(general.secondsInTurn);
    mcClock.showDigits();
    mcClock.updateTimerDisplay(uint32_t(_clockSeconds));
    after(1, this, &KrScreenBattleInterfaceTop::secondPassed, _clockTurn);
}

void KrScreenBattleInterfaceTop::secondPassed(uint32_t turn) {
    if (turn != _clockTurn) return;
    mcClock.updateTimerDisplay(uint32_t(--_clockSeconds));
    if (_clockSeconds > 0) return void(after(1, this, &KrScreenBattleInterfaceTop::secondPassed, turn));
    stopClock();
    screensM->tell(SCR_BATTLE, "clientSideTimerEnded");
}

void KrScreenBattleInterfaceTop::clockTimerNotice() {
    stopClock();
    mcClock.showTimeEnded();
}
void KrScreenBattleInterfaceTop::disableTimer() {
    stopClock();
    mcClock.showDisabled();
}
void KrScreenBattleInterfaceTop::startClockDelay() { _delayStart = dataM->currentTime(); }
void KrScreenBattleInterfaceTop::stopAndResetDelayTimer() { _delayStart = -1; }

// Emotes and replays.

void KrScreenBattleInterfaceTop::openEmotesClicked() {
    if (screensM->ask<std::string>(SCR_BATTLE_INTERFACE_EMOTES, "getStatus") != "closed") return;
    screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "openMe");
    btnEmotesOpen->setVisible(false);
    btnEmotesClose->setVisible(true);
}
void KrScreenBattleInterfaceTop::closeEmotesClicked() {
    if (screensM->ask<std::string>(SCR_BATTLE_INTERFACE_EMOTES, "getStatus") != "opened") return;
    screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "closeMe");
    btnEmotesOpen->setVisible(true);
    btnEmotesClose->setVisible(false);
}
void KrScreenBattleInterfaceTop::pauseReplayClicked() {
    if (!BattleTypeResolver::isReplay()) return;
    showReplayProgressBar();
    dataM->battleState->battle_gamePaused = true;
    btnPlayReplay->setVisible(true);
    btnPauseReplay->setVisible(false);
}
void KrScreenBattleInterfaceTop::playReplayClicked() {
    if (!BattleTypeResolver::isReplay()) return;
    hideReplayProgressBar();
    dataM->battleState->battle_gamePaused = false;
    btnPlayReplay->setVisible(false);
    btnPauseReplay->setVisible(true);
}
void KrScreenBattleInterfaceTop::showReplayProgressBar() {
    txtReplayProgress.setText(getScreenText("replayProgress"));
    mcReplay.setVisible(true);
}
void KrScreenBattleInterfaceTop::hideReplayProgressBar() { mcReplay.setVisible(false); }
void KrScreenBattleInterfaceTop::setReplayProgress(double share) { replayBar.setFill(share, true); }

// What is announced.

void KrScreenBattleInterfaceTop::showAnnouncerText(const std::string& text, uint32_t colour, double seconds, double scale, bool wiggle) {
    mcBattleAnnouncer.shout(text, {colour, seconds, scale, wiggle});
}

void KrScreenBattleInterfaceTop::activateTurnOwnerMessage(const std::string& kind) {
    Clip& background = mcTurnOwnerMessage.child("mcBackground");
    TextField& owner = mcTurnOwnerMessage.child("txtOwner");
    background.stopAt(kind);
    owner.setText(getScreenText(kind == "myTurn" ? "yourTurn" : "enemyTurn"));
    mcTurnOwnerMessage.setVisible(true);
}
void KrScreenBattleInterfaceTop::deactivateTurnOwnerMessage() { mcTurnOwnerMessage.setVisible(false); }

void KrScreenBattleInterfaceTop::activateDestroyMechBadge(uint32_t side) { _badges.activate(side); }
void KrScreenBattleInterfaceTop::resetDestroyMechBadges() { _badges.reset(); }

void KrScreenBattleInterfaceTop::playFinishMoveTitle() { mcFinishMove.playFrom("animOn"); }
void KrScreenBattleInterfaceTop::finishMoveTextAnimationDone() { screensM->tell(SCR_BATTLE, "showFinishMovesInterface"); }

// What the sides say.

void KrScreenBattleInterfaceTop::sendMessageSuccess(const std::string& text, uint32_t battlePlayerID) {
    showTaunt(escapeMarkup(text), battlePlayerID);
}

void KrScreenBattleInterfaceTop::showTaunt(const std::string& text, uint32_t battlePlayerID) {
    const bool isUser = battlePlayerID == dataM->playersData[dataM->player1PlayerID]->battlePlayerID;
    if (isUser) return mcPlayer1ChatBubble.showNewMessage(text);
    mcPlayer2ChatBubble.showNewMessage(TextChanges::getCensoredString(text));
    soundM->createSound("messagePop");
}
