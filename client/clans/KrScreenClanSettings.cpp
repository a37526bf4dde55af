/*
 * Lets a clan's leader edit a draft of the flag, the joining type and the required rank, and sends
 * all three to the server together. The draft lives in _flag, _joiningStatus and _currentMinRank;
 * the buttons change it through step, selectStatus and selectRank, which also redraw what has
 * changed. refreshScreen fills the draft from the player's profile, and its first run binds the
 * buttons. Until saveClicked writes the draft back, neither the profile nor the server knows of
 * it. Saving and closing both end in leave, which goes back to the clan.
 */
#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

/// The leader chooses the clan's flag, and who may join.
class KrScreenClanSettings final : public KrBaseScreen {
public:
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override; ///< keeps what is being edited

private:
    // The order counts: the values index the shapes and colours in _flag and the keys in
    // PART_NAMES, and PARTS is the number at which the type buttons wrap around.
    enum Part { CENTER, SIDES, BACKGROUND, PARTS };

    void setTexts() override;
    void listen();
    void leave();

    // The flag.
    void typeNextClicked() { selectPart(Part((_part + 1) % PARTS)); }
    // PARTS is added first so that the sum cannot fall below 0: from CENTER, (0 + 3 - 1) % 3 gives
    // 2, which is BACKGROUND.
    void typePreviousClicked() { selectPart(Part((_part + PARTS - 1) % PARTS)); }
    void selectPart(Part part);
    void shapeNextClicked() { step(shapeOfPart(), true); }
    void shapePreviousClicked() { step(shapeOfPart(), false); }
    void colorNextClicked() { step(colorOfPart(), true); }
    void colorPreviousClicked() { step(colorOfPart(), false); }
    // Right for CENTER and SIDES only, at 0 and 1. BACKGROUND would give 2, the centre's colour,
    // which is why selectPart hides the shape buttons for it.
    size_t shapeOfPart() const { return size_t(_part); }
    // So CENTER has its colour at 2, SIDES at 3 and BACKGROUND at 4.
    size_t colorOfPart() const { return 2 + size_t(_part); } // in the flag the colours come after the two shapes
    void step(size_t number, bool isForward);
    void randomClicked();
    void paint();

    // Who may join.
    void statusInviteOnlyClicked() { selectStatus(ClanRequests::JOINING_INVITE_ONLY); }
    void statusOpenedClicked() { selectStatus(ClanRequests::JOINING_OPEN); }
    void selectStatus(int32_t status);
    // Next leads to better ranks, that is to smaller numbers, and stops at 1: 5 becomes 4, and 1
    // stays 1. At 0 nothing is subtracted, as the unsigned number would wrap around to a huge one;
    // max then makes it 1.
    void minRankNextClicked() { selectRank(std::max(1u, _currentMinRank - (_currentMinRank > 0))); }
    // Previous leads to larger numbers and stops at the lowest rank: if that is 20, 19 becomes 20,
    // and 20 stays.
    void minRankPreviousClicked() { selectRank(std::min(lowestRank(), _currentMinRank + 1)); }
    void selectRank(uint32_t rank);
    uint32_t lowestRank() const { return dataM->ladderRanks->getLowestLadderRank(); }

    void saveClicked();

    KrBasicButton &btnClose = child("btnClose"), &btnShapePrevious = child("btnShapePrevious"), &btnShapeNext = child("btnShapeNext"),
                  &btnMinRankPrevious = child("btnMinRankPrevious"), &btnMinRankNext = child("btnMinRankNext"),
                  &btnRandom = child("btnRandom"), &btnSave = child("btnSave");
    KrBasicSelectable &btnStatusInviteOnly = child("btnStatusInviteOnly"), &btnStatusOpened = child("btnStatusOpened");
    Node& mcJoiningStatusButtonMarker = child("mcJoiningStatusButtonMarker");
    Part _part = CENTER;
    ClanMarks::Flag _flag{};
    Ref<Clip> mcClanFlag, minRankIcon;
    int32_t _joiningStatus = ClanRequests::JOINING_INVITE_ONLY;
    uint32_t _currentMinRank = 0;
    bool _isSetUp = false;
};

namespace {
using Screen = KrScreenClanSettings;
const ScreenClass<Screen> KR_SCREEN_CLAN_SETTINGS;
constexpr double CHOICE_TEXT = 0.8; // as some languages need it
constexpr std::string_view PART_NAMES[]{"center", "sides", "background"};
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanFlag");
}

void Screen::refreshScreen() {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    languageUpdate();
    // exchange returns the old value, so this block runs on the first refresh only. Later ones
    // keep the chosen status and rank and do not bind the buttons again, while the flag below is
    // read anew each time.
    if (!std::exchange(_isSetUp, true)) {
        listen();
        selectStatus(int32_t(clan.clan_joinType));
        selectRank(clan.clan_requiredRankToJoin);
    }
    selectPart(CENTER);
    // A flag that cannot be read is replaced by a random one, so that step and paint have numbers
    // to work on.
    _flag = ClanMarks::getClanFlagData(clan.clanFlag()).value_or(ClanMarks::randomFlag());
    btnClose.setVisible(!clan.clanFlag().empty()); // a clan needs one
    // Bound only when the clan has a flag, in step with the close button: without one, back is not
    // led to leave here.
    if (btnClose.isVisible()) handler("backClicked", &Screen::leave);
    paint();
}

void Screen::newPlayerData() {
    // Only the leader may edit, so losing the leadership closes the screen, and the draft is
    // dropped unsaved.
    if (!dataM->myProfile()->isClanLeader()) leave();
}

void Screen::listen() {
    const std::pair<std::string_view, void (Screen::*)()> buttons[]{{"btnClose", &Screen::leave},
                                                                    {"btnTypePrevious", &Screen::typePreviousClicked},
                                                                    {"btnTypeNext", &Screen::typeNextClicked},
                                                                    {"btnShapePrevious", &Screen::shapePreviousClicked},
                                                                    {"btnShapeNext", &Screen::shapeNextClicked},
                                                                    {"btnColorPrevious", &Screen::colorPreviousClicked},
                                                                    {"btnColorNext", &Screen::colorNextClicked},
                                                                    {"btnRandom", &Screen::randomClicked},
                                                                    {"btnSave", &Screen::saveClicked},
                                                                    {"btnStatusInviteOnly", &Screen::statusInviteOnlyClicked},
                                                                    {"btnStatusOpened", &Screen::statusOpenedClicked},
                                                                    {"btnMinRankNext", &Screen::minRankNextClicked},
                                                                    {"btnMinRankPrevious", &Screen::minRankPreviousClicked}};
    // The conversion is spelled out because a direct call of on gives the result of child no type
    // to convert to. Each name in the table has to belong to a button.
    for (const auto& [name, clicked] : buttons) child(name).operator KrBasicButton&().on(HIT, this, clicked);
    // If it took input, the dice would catch clicks meant for btnRandom.
    find("mcDice")->setTakesInput(false); // it lies on the button
}

void Screen::setTexts() {
    const std::pair<std::string_view, std::string> texts[]{{"txtTitle", getSpecificText("clan_settingsTitle")},
                                                           {"txtFlagTitle", getScreenText("title")},
                                                           {"txtColor", getScreenText("color")},
                                                           {"txtJoiningStatus", getSpecificText("replays_type")},
                                                           {"txtMinRankTitle", getSpecificText("clan_requiredRank")}};
    for (const auto& [field, text] : texts) updateTextAndFormat(child(field), text);
    btnRandom.setText(getScreenText("random"));
    btnSave.setText(getScreenText("save"));
    for (KrBasicButton* choice : {&btnStatusInviteOnly, &btnStatusOpened}) choice->setTextScale(CHOICE_TEXT);
    btnStatusInviteOnly.setText(getSpecificText("clan_inviteOnly"));
    btnStatusOpened.setText(getSpecificText("clan_open"));
}

// The flag.

void Screen::selectPart(Part part) {
    _part = part;
    const bool hasShapes = part != BACKGROUND;
    btnShapePrevious.setVisible(hasShapes);
    btnShapeNext.setVisible(hasShapes);
    updateTextAndFormat(child("txtType"), getScreenText(PART_NAMES[part]));
    updateTextAndFormat(child("txtShape"), hasShapes ? getScreenText("shape") : "");
}

void Screen::step(size_t number, bool isForward) {
    // Each number runs from 1 to its own limit and wraps around: with a limit of 8, forward from 8
    // gives 1, and back from 1 gives 8. A number past the limit goes forward to 1, and 0 goes back
    // to the limit. at throws if number is no place in the flag.
    const uint32_t most = ClanMarks::FLAG_RANGES.at(number), now = _flag.at(number);
    if (isForward)
        _flag[number] = now >= most ? 1 : now + 1;
    else
        _flag[number] = now <= 1 ? most : now - 1;
    paint();
}

void Screen::randomClicked() {
    _flag = ClanMarks::randomFlag();
    paint();
}

void Screen::paint() {
    // The flag's clip is made whole from the text each time, so the former one must go first, or
    // flags would pile up in the holder. On the first paint there is none.
    if (mcClanFlag) mcClanFlag->removeFromParent();
    mcClanFlag = KrClanFlag::make(ClanMarks::textOf(_flag), child("mcSizer_clanFlag"));
    find<Container>("mcFlagHolder")->addChild(mcClanFlag);
}

// Who may join.

void Screen::selectStatus(int32_t status) {
    _joiningStatus = status;
    // A status unknown here hides the marker and leaves both buttons unselected. It still stays in
    // _joiningStatus, and is saved as it is unless the player picks another.
    const bool isKnown = status == ClanRequests::JOINING_INVITE_ONLY || status == ClanRequests::JOINING_OPEN;
    mcJoiningStatusButtonMarker.setVisible(isKnown);
    const Node& button = status == ClanRequests::JOINING_OPEN ? btnStatusOpened : btnStatusInviteOnly;
    mcJoiningStatusButtonMarker.setPosition(button.position());
    btnStatusInviteOnly.setSelected(status == ClanRequests::JOINING_INVITE_ONLY);
    btnStatusOpened.setSelected(status == ClanRequests::JOINING_OPEN);
}

void Screen::selectRank(uint32_t rank) {
    _currentMinRank = rank;
    // The former rank may have disabled either button, so both are enabled before the one that
    // leads no further is disabled.
    btnMinRankNext.enableMe();
    btnMinRankPrevious.enableMe();
    if (rank == 1)
        btnMinRankNext.disableMe();
    else if (rank == lowestRank())
        btnMinRankPrevious.disableMe();
    updateTextAndFormat(child("txtMinRank"), std::to_string(rank));
    if (minRankIcon) minRankIcon->removeFromParent();
    minRankIcon = addRankEmblem(rank, *this, *find("mcSizer_minRank"));
}

// Saving. The clan's screens show the new values at once.

void Screen::saveClicked() {
    PlayerClan& clan = *dataM->myProfile()->clan;
    const std::string flag = ClanMarks::textOf(_flag);
    // The profile is written before the check below is made, because that check takes its wanted
    // values from the profile.
    clan.clan_joinType = uint32_t(_joiningStatus);
    clan.clan_requiredRankToJoin = _currentMinRank;
    remoteM->socketM->clans->clan_updateSettings(flag, int32_t(_currentMinRank), _joiningStatus);
    // The clan's data may not be there, while the profile's clan is.
    if (clan.clanData) clan.clanData->flag = flag;
    // It holds the data manager and not the screen, which leave removes below. The profile is read
    // at each call, so later changes to it are seen.
    const auto settings = [data = dataM.get()] {
        const PlayerClan& now = *data->myProfile()->clan;
        return std::tuple(now.clanFlag(), now.clan_joinType, now.clan_requiredRankToJoin);
    };
    // wanted is read once, here, after the new type and rank have been written. The check reads
    // the profile again when it is called, and gives false if other values have taken their place
    // by then.
    remoteM->socketM->clans->tellIfLost("KRV_CLAN_UPDATE_FLAG", [settings, wanted = settings()] { return settings() == wanted; });
    leave();
}

void Screen::leave() {
    removeMe();
    screensM->screenTransitionsManager()->communityClanClicked(true);
}
