/*
 * Fills one side of the battle's upper bar from the battle data. The constructor finds the parts
 * of its side by name in the bar; initialize then sets up gauges and rings before the show methods
 * fill them. Gauges share one helper and ammunition rings another, while resistances go through
 * the figures that count the step a mech stands on. Emblem and avatar are added to holders in the
 * bar, and the panel remembers them so that it can take them out again. Player data is looked up
 * anew at each call.
 */
#include "client/battle/controls/BattlePlayerPanel.h"

#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/controls/FiguresOnField.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/chat/KrChatData.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemPictures.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/widgets/KrBar.h"
#include "client/kit/widgets/KrRoundBar.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/ComputerMechs.h"
#include "client/screens/KrBaseScreen.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Tween.h"

namespace {
using Campaign = KrSinglePlayerManager;

// Shares of the maximum heat; both are compared with "greater than", so a mech at exactly 75% has
// no warning yet.
constexpr double OVERHEAT_WARNING_RATIO_SLOW = 0.75, OVERHEAT_WARNING_RATIO_FAST = 1;
constexpr double HP_SEPARATORS = 25, OTHER_SEPARATORS = 20;
constexpr Colour REGULAR = 0xFFF3D9, DESTROYED = 0xFF5A3C, IGNORED = 0x8F8389;

/// "player1HPBar"
std::string of(uint32_t side, std::string_view part, std::string_view before = "player") {
    // The side goes between prefix and part: side 2 with "Avatar" and "mcSizer_player" gives
    // "mcSizer_player2Avatar". These names must match the children of the bar.
    return std::string(before) + std::to_string(side) + std::string(part);
}
/// "txtPlayer1Name"
std::string textOf(uint32_t side, std::string_view part) { return of(side, part, "txtPlayer"); }
std::string iconOf(uint32_t side, std::string_view part) { return of(side, part, "mcPlayer"); }

// A maximum of 0 means that the mech has no such gauge: bar and text vanish, and the division
// below is skipped. The text keeps the raw value while the fill is clamped, so 130 of 100 reads
// "130 / 100" on a full bar.
void showGauge(KrBar& bar, TextField& text, int32_t value, int32_t most, bool animate) {
    bar.setVisible(most > 0);
    text.setText(most > 0 ? std::to_string(value) + " / " + std::to_string(most) : "");
    if (most > 0) bar.setFill(std::clamp(double(value) / most, 0.0, 1.0), animate);
}

// A mech with only one kind of ammunition keeps the ring of the other kind, under an empty cover
// and without icon or number. With neither kind both rings are hidden.
void showAmmunition(KrRoundBar& ring, TextField& text, Node& icon, int32_t value, int32_t most, bool hasOther) {
    // The cover may be left from a mech shown earlier, so it is taken off before the case is
    // decided again.
    ring.hideEmptyCover();
    ring.setVisible(most > 0 || hasOther);
    icon.setVisible(most > 0);
    text.setText(most > 0 ? std::to_string(value) : "");
    ring.fillBar(most > 0 ? std::clamp(double(value) / most, 0.0, 1.0) : 0);
    if (most <= 0 && hasOther) ring.showEmptyCover();
}
}

// The panel holds references into the bar and owns none of these parts, so the bar has to outlive
// it.
BattlePlayerPanel::BattlePlayerPanel(KrBaseScreen& bar, uint32_t side)
    : ScreenSubject(bar, "battleInterfaceTop"), bar(bar), side(side), HP(bar.child(of(side, "HPBar"))),
      energy(bar.child(of(side, "EnergyBar"))), heat(bar.child(of(side, "HeatBar"))), bullets(bar.child(of(side, "BulletsRoundBar"))),
      rockets(bar.child(of(side, "RocketsRoundBar"))), txtName(bar.child(textOf(side, "Name"))), txtHP(bar.child(textOf(side, "HP"))),
      txtEnergy(bar.child(textOf(side, "Energy"))), txtHeat(bar.child(textOf(side, "Heat"))),
      txtBullets(bar.child(textOf(side, "Bullets"))), txtRockets(bar.child(textOf(side, "Rockets"))),
      txtLevel(bar.child(textOf(side, "Level"))), overheat(bar.child(of(side, "Overheat"))), HPIcon(bar.child(iconOf(side, "Icon_HP"))),
      energyIcon(bar.child(iconOf(side, "Icon_energy"))), heatIcon(bar.child(iconOf(side, "Icon_heat"))),
      bulletsIcon(bar.child(iconOf(side, "Icon_bullets"))), rocketsIcon(bar.child(iconOf(side, "Icon_rockets"))),
      avatarSizer(bar.child(of(side, "Avatar", "mcSizer_player"))), rankSizer(bar.child(of(side, "Rank", "mcSizer_player"))),
      mcAvatarsHolder(bar.child("mcAvatarsHolder")), mcRanksHolder(bar.child("mcRanksHolder")) {
    for (size_t i = 0; i < 3; ++i) {
        const std::string number = std::to_string(i + 1);
        // The explicit conversion is needed because the address is taken of the clip itself, not
        // of what child() returns.
        AP[i] = &bar.child(of(side, "AP" + number)).operator Clip&();
        resistances[i] = &bar.child(iconOf(side, "Resist" + number)).operator Clip&();
    }
}

void BattlePlayerPanel::initialize() {
    // The two sides fill in opposite directions, which makes the right one a mirror image.
    const std::string_view direction = side == 1 ? "right" : "left";
    HP.initialize(KrBar::COLOR_GREEN, direction);
    energy.initialize(KrBar::COLOR_BLUE, direction);
    heat.initialize(KrBar::COLOR_ORANGE, direction);
    HP.addSeparateorLines(HP_SEPARATORS);
    for (KrBar* gauge : {&energy, &heat}) gauge->addSeparateorLines(OTHER_SEPARATORS);
    for (KrRoundBar* ring : {&bullets, &rockets}) ring->initialize();
    for (TextField* figures : {&txtHP, &txtEnergy, &txtHeat}) TextUtils::outline(*figures, TextUtils::CLOSED);
    TextUtils::outline(txtLevel); // it lies on the emblem
}

void BattlePlayerPanel::clearTexts() {
    for (TextField* text : {&txtName, &txtHP, &txtEnergy, &txtHeat, &txtBullets, &txtRockets, &txtLevel}) text->setText("");
}

// Showing makes every listed part visible, even a gauge or ring that this mech has no use for. The
// methods that show its figures therefore have to run afterwards, as they hide those again.
void BattlePlayerPanel::setMechShown(bool shown) {
    for (Node* part : std::initializer_list<Node*>{&HP, &energy, &heat, &bullets, &rockets, &txtHP, &txtEnergy, &txtHeat, &txtBullets,
                                                   &txtRockets, &overheat, &HPIcon, &energyIcon, &heatIcon, &bulletsIcon, &rocketsIcon})
        part->setVisible(shown);
    // The list copies the two arrays, but they hold pointers, so the clips of the bar are the ones
    // changed.
    for (const auto& marks : {AP, resistances})
        for (Clip* mark : marks) mark->setVisible(shown);
}

// How the mech stands.

void BattlePlayerPanel::showHP(const KrMechBattleData& mech, bool animate) {
    showGauge(HP, txtHP, mech.HP, mech.HPMax, animate);
    // Replaces the plain figures that showGauge has just written, as hit points are long enough to
    // need commas: "12,500 / 14,000".
    txtHP.setText(TextUtils::getNumberWithComma(mech.HP) + " / " + TextUtils::getNumberWithComma(mech.HPMax));
    txtHP.setFormat({.colour = mech.HP < 0 ? DESTROYED : REGULAR});
}

void BattlePlayerPanel::showEnergy(const KrMechBattleData& mech, bool animate) {
    showGauge(energy, txtEnergy, mech.energy, mech.energyMax, animate);
}

bool BattlePlayerPanel::showHeat(const KrMechBattleData& mech, bool animate) {
    showGauge(heat, txtHeat, mech.heat, mech.heatMax, animate);
    // Without a maximum the share is 0, which avoids a division by zero and leaves the warning
    // off.
    const double share = mech.heatMax > 0 ? double(mech.heat) / mech.heatMax : 0;
    // With a maximum of 200, a heat of 150 is still "animOff", 151 to 200 is "animOn_slow", and
    // 201 or more is "animOn_fast". The answer below is true for both warnings.
    overheat.stopAt(share > OVERHEAT_WARNING_RATIO_FAST ? "animOn_fast" : share > OVERHEAT_WARNING_RATIO_SLOW ? "animOn_slow" : "animOff");
    return share > OVERHEAT_WARNING_RATIO_SLOW;
}

void BattlePlayerPanel::showBullets(const KrMechBattleData& mech) {
    showAmmunition(bullets, txtBullets, bulletsIcon, mech.bullets, mech.bulletsMax, mech.rocketsMax > 0);
}

void BattlePlayerPanel::showRockets(const KrMechBattleData& mech) {
    showAmmunition(rockets, txtRockets, rocketsIcon, mech.rockets, mech.rocketsMax, mech.bulletsMax > 0);
}

void BattlePlayerPanel::showResistance(const KrMechBattleData& mech, size_t number) {
    // Looks at the mech's own three figures and not at the step's effect: a mech without any
    // resistance has all its marks on "hidden", wherever it stands.
    const bool hasAny = mech.resist1 != 0 || mech.resist2 != 0 || mech.resist3 != 0;
    // Marks are counted from 0, damage types from 1.
    const int32_t value = resistanceOnField(mech, number + 1);
    const bool isIgnored = standsOn(mech, "ignoreResistance");
    Clip& mark = *resistances.at(number);
    mark.stopAt(!hasAny ? "hidden" : value == 0 ? "empty" : "resist");
    TextField& text = mark.child("textField");
    // An ignored resistance is written as a greyed "0", whereas one that is merely 0 has no figure
    // at all.
    text.setText(isIgnored ? "0" : value != 0 ? std::to_string(value) : "");
    text.setFormat({.colour = isIgnored ? IGNORED : REGULAR});
}

// Three tweens are queued by their delays: the mark grows within 0.05 seconds, turns whitish from
// 0.1 to 0.3, and shrinks back without the tint from 0.4 to 0.7. Changing one duration means
// checking the delays of those after it.
void BattlePlayerPanel::blinkResistance(size_t number) {
    constexpr double LARGE = 1.2, BRIGHT = 0.4;
    constexpr Colour WHITE = 0xFFFFFF;
    Clip& mark = *resistances.at(number);
    tween(mark, &bar).seconds(0.05).to(SCALE, LARGE).to(tintBy(WHITE), 0);
    tween(mark, &bar).delay(0.1).seconds(0.2).to(SCALE, LARGE).to(tintBy(WHITE), BRIGHT);
    tween(mark, &bar).delay(0.4).seconds(0.3).to(SCALE, 1).to(tintBy(WHITE), 0);
}

void BattlePlayerPanel::showAP(uint32_t playerID) {
    const KrPlayerData& player = *dataM->playersData[playerID];
    for (int32_t number = 1; number <= 3; ++number) {
        Clip& mark = *AP.at(size_t(number - 1));
        // With a maximum of 2 and 1 point left, the first mark is "available", the second "used"
        // and the third hidden. A mark above the maximum appears only if the points are exactly
        // its number.
        mark.setVisible(player.APMax >= number || player.AP == number);
        if (player.APMax >= number) mark.stopAt(player.AP >= number ? "available" : "used");
    }
}

// Who fights there.

uint32_t BattlePlayerPanel::playerID() const { return side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID; }

void BattlePlayerPanel::showName(uint32_t playerID) {
    txtName.setText(dataM->playersProfile[playerID]->playerName);
    constexpr double SMALLEST_SIZE = 10;
    txtName.setFormat({.size = txtName.sizeForOneRow(txtName.width(), SMALLEST_SIZE), .colour = colourOf(nameColourOf(playerID))});
}

/// An opponent may be known.
std::string BattlePlayerPanel::nameColourOf(uint32_t playerID) const {
    constexpr std::string_view COLOR_PLAYER = "FFF3D9";
    const uint32_t userID = dataM->playersProfile[playerID]->userID;
    // Only the right side is looked up, and a user number of 0 stands for nobody who could be an
    // admin or a friend.
    if (side != 2 || userID == 0) return std::string(COLOR_PLAYER);
    // Being an admin is asked first, so a friend who is an admin gets the admin's colour.
    if (dataM->loginData->isPlayerIDAdmin(userID)) return std::string(KrChatData::COLOR_ADMIN);
    return std::string(dataM->ladderRanks->isMyFriend(userID) ? KrChatData::COLOR_FRIEND : COLOR_PLAYER);
}

void BattlePlayerPanel::showRank(uint32_t playerID) {
    const auto profile = dataM->playersProfile[playerID];
    // Negative progress is raised to 0 before the cast, since -1 would otherwise become the
    // largest unsigned number.
    const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(uint32_t(std::max(0, profile->ladderProgress)));
    const bool isAgainstPlayers = dataM->gameType == KrDataManager::GAME_TYPE_PVP;
    // Battles against players use a separate position from the profile, the initial one.
    const int32_t position = isAgainstPlayers ? profile->battles->pvpInitialRankingListPosition : profile->battles->rankingListPosition;
    const bool hasPlace = position > 0 && dataM->ladderRanks->showRankingListPosition(); // computers have none
    // The same text shows either a place, such as "#1,234", or the bare rank when there is no
    // place to show.
    txtLevel.setText(hasPlace ? "#" + TextUtils::getNumberWithComma(position) : std::to_string(rank));
    _rank = addRankEmblem(rank, mcRanksHolder, rankSizer);
}

void BattlePlayerPanel::removeRank() {
    // The field is emptied in the same step, so a second call finds null and does nothing.
    if (const auto old = std::exchange(_rank, nullptr)) old->removeFromParent();
    txtLevel.setText("");
}

// In a clan war the right side's flag comes from the war's own data, not from the profile. A
// mission's opponent without a clan flag gets the one kept in the campaign of player 1.
std::string BattlePlayerPanel::clanFlag() const {
    if (side == 2 && BattleTypeResolver::isClanWar()) return dataM->clanWarsM->enemyClanData()->flag;
    const std::string flag = dataM->playersProfile[playerID()]->clan->clanFlag();
    const bool isMission = side == 2 && dataM->battleState->battleType == Campaign::BATTLE_TYPE_MISSION;
    return flag.empty() && isMission ? dataM->playersProfile[dataM->player1PlayerID]->campaign->mission_flag : flag;
}

// A flag wins over the torso. If no flag can be made, the torso is drawn, and without a mech or a
// known torso the place stays empty.
void BattlePlayerPanel::showAvatar(const Ref<KrMechBattleData>& mech) {
    removeAvatar();
    if (const auto flag = KrClanFlag::make(clanFlag(), avatarSizer)) {
        _avatar = flag;
        // Index 0 puts the avatar behind whatever else the holder contains.
        return mcAvatarsHolder.addChildAt(flag, 0);
    }
    const auto torso = mech ? dataM->playersData[playerID()]->getItemBy(mech->mechStructure->torso) : nullptr;
    if (!torso) return;
    const auto item = make<KrItem>();
    // Leaves 5 on each side of the sizer; the offsets below rely on it.
    const double size = avatarSizer.width() - 10;
    item->initialize(mech->mechStructure->torso, size, size, externalAssetsM->getAssetAtOnce("items1", pictureOf(*torso)));
    dataM->itemPictures->colorItem(*item, colourOfTorso(*mech));
    // A negative scale makes the picture extend to the left of its position, so it is placed by
    // its right edge. With a sizer at 100 that is 80 wide, it is 70 wide, stands at 175 and
    // reaches back to 105.
    if (side == 2) item->setScaleX(-item->scaleX());
    item->setPosition(avatarSizer.x() + (side == 2 ? avatarSizer.width() - 5 : 5), avatarSizer.y() + 5);
    _avatar = item;
    mcAvatarsHolder.addChildAt(item, 0);
}

void BattlePlayerPanel::removeAvatar() {
    if (const auto old = std::exchange(_avatar, nullptr)) old->removeFromParent();
}

/// Machines without a face of their own have a picture for each kind of weapon.
std::string BattlePlayerPanel::pictureOf(const KrItemData& torso) const {
    const BattleState& state = *dataM->battleState;
    // If the boss data is missing, the torso's own picture at the end is used.
    if (side == 2 && state.battleType == Campaign::BATTLE_TYPE_CLAN_BOSS)
        if (const auto boss = dataM->myProfile()->clan->clanBossData) return boss->battleAvatar;
    if (side == 2 && state.battleType == Campaign::BATTLE_TYPE_MISSION && state.isEnemyVehicle())
        return "missionAvatar_" + state.battleSubType + std::to_string(std::max(torso.damageType, 1));
    return torso.grp();
}

uint32_t BattlePlayerPanel::colourOfTorso(const KrMechBattleData& mech) const {
    const auto torso = dataM->getPlayerItemData(playerID(), mech.mechStructure->torso);
    // 0 means that no colour of its own is set, which also covers a torso that isn't found.
    const uint32_t own = torso && torso->colorID > 0 ? uint32_t(torso->colorID) : 0;
    const bool isComputer = side == 2 && dataM->playingVSComputer() && dataM->gameType != KrDataManager::GAME_TYPE_PVP;
    // People, and every opponent in a battle against players, get their own colour or else the one
    // for the item's power.
    if (!isComputer) return own ? own : dataM->getItemPowerColorID(playerID(), mech.mechStructure->torso);
    const std::string_view battleType = dataM->battleState->battleType;
    // The order of the cases matters: a mission keeps even a colour of 0, a boss brings its own,
    // and only other computers are coloured by level.
    if (battleType == Campaign::BATTLE_TYPE_MISSION) return own;
    if (const auto boss = dataM->myProfile()->clan->clanBossData; boss && battleType == Campaign::BATTLE_TYPE_CLAN_BOSS)
        return boss->colorID;
    const KrPlayerProfile& user = *dataM->playersProfile[dataM->player1PlayerID];
    if (user.level == 1) return Campaign::MISSION_COLOR_NORMAL;
    // The colour depends on how far the opponent's level is above or below the level of the user's
    // items: 12 against 10 passes 2, 8 against 10 passes -2.
    return ComputerMechs::getComputerColorID(dataM->playersProfile[playerID()]->level - user.levelByItems);
}
