/*
 * The staff's control screen: it edits package prices and chances, sends gifts to players and
 * triggers actions on the server. Each refresh clears the selections and asks for general
 * information; the answer arrives in gotGeneralData, which then lists the packages. Picking a
 * package fills the input fields, and typing in them updates the comparison with the standing
 * values. Buttons read the fields again, send a request and mostly show a waiting dialog, while
 * the handlers in AdminMessages.cpp react to the answers and call back into this screen by the
 * names registered in the constructor.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrTileList.h"
#include "client/kit/lists/TextRow.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/ShopTables.h"
#include "client/staff/AdminRequests.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/clips/Library.h"

/// Prices of packages, gifts to players, and what the server is to do.
class KrScreenAdminTools final : public KrBaseScreen {
public:
    KrScreenAdminTools();
    void refreshScreen() override;
    void backClicked() override;

private:
    void setUp();
    void button(const std::string& name, std::string_view kind, const ButtonSetup& look, void (KrScreenAdminTools::*click)());
    // The callers take 0 as "nothing entered". The conversion operator is called by name to get
    // the child as a text field, so that its text can be read.
    uint32_t typed(std::string_view field) { return Value(child(field).operator TextField&().text()).toUint(); }
    Ref<KrTileListItem> showItem(int32_t itemID, std::string_view sizer); ///< none for an item that doesn't exist

    // Packages.
    void gotGeneralData(const Value& settings);
    void listPackages();
    Ref<KrTileListItem> makePackageRow(uint32_t packageID, const std::string& name);
    void tileListClicked(int32_t tileID, int64_t packageID);
    void refreshDefaultTexts1();
    void updateBoostClicked();
    void activateResetClicked();
    // Called by name from boostsResetTimeSet once the server has agreed, to put the time into the
    // notice.
    int32_t boostResetTime() { return toInt32(_boostResetTime); }

    // Gifts.
    void refreshDefaultTexts2();
    void sendBoostsClicked();
    void sendItemClicked();
    void freeBoostsSent() { boxesAnswered("admin_sendFreeBoostsSuccess"); }
    void sendingFreeBoostsFailed() { boxesAnswered("admin_sendFreeBoostsFailed"); }
    void itemSent() { itemAnswered("admin_sendItemSuccess"); }
    void sendingItemFailed() { itemAnswered("admin_sendItemFailed"); }
    void boxesAnswered(std::string_view notice);
    void itemAnswered(std::string_view notice);

    // The server.
    void alertServerRestartClicked();
    void forceItemsUpdateClicked();
    void giveSpecialItemsClicked();
    void notify(std::string_view notice) { screensM->screenConfirmation()->displayQuestionOrNotification(notice); }

    void mechGeneratorClicked() { screensM->openRefreshed(SCR_MECH_GENERATOR); }
    void itemTierListClicked() { screensM->openRefreshed(SCR_ADMIN_ITEM_TIER_LIST); }

    std::map<std::string, Ref<KrButton>> _buttons;
    Ref<KrTileList> _packages;
    Ref<KrTileListItem> _packagesItem, _itemToSend;
    // 0 means none in all three. _itemID is set only while the typed ID belongs to an existing
    // item, and _sendItemLastItemID tells whether the gift's item ID has changed since its tile
    // was made.
    uint32_t _selectedBoostID = 0, _itemID = 0, _sendItemLastItemID = 0;
    // The moment of the reset, as the client's current time plus the typed seconds.
    double _boostResetTime = 0;
};

namespace {
using Screen = KrScreenAdminTools;
const ScreenClass<Screen> KR_SCREEN_ADMIN_TOOLS;

// A share of the current price, below which updateBoostClicked won't go.
constexpr double TOKENS_MIN_DISCOUNT = 0.5;
constexpr uint32_t LEGENDARY_MAX = 100, MYTHICAL_MAX = 70, NEW_MYTHICAL_MAX = 70;
constexpr double ROW_WIDTH = 400, ROW_HEIGHT = 25;

struct ListedPackage {
    uint32_t id;
    std::string_view colour, name;
};
// The order here is the order of the rows. The array lives as long as the program, so listPackages
// can hand out references to its entries.
const ListedPackage PACKAGES[]{
    {5, "999999", "Silver Box"},
    {6, KrDataManager::COLOR_GOLD, "Gold Box"},
    {19, ItemRarityResolver::COLOR_MYTHICAL_ITEM, "Mythical Box"},
    {20, ItemRarityResolver::COLOR_MYTHICAL_ITEM, "Mythicals Box"},
    {1, KrDataManager::COLOR_GIFT_KEY, "Premium 30"},
    {10, KrDataManager::COLOR_GIFT_KEY, "Premium 7"},
};

// A NaN would make each comparison with it false, so the difference from the standing value could
// not be shown.
double numberOr0(double number) { return std::isnan(number) ? 0 : number; } // servers leave out what isn't set

/// The chances of a box, with the endings of their fields.
struct Ratio {
    // Two spellings are needed because the fields differ in case: "Rare" completes txtInputRare
    // and txtTextRare, "rare" completes txtDefault_rare.
    const char *name, *lowerName;
    double (*now)(const KrBoostData&);
    double (*standing)(const KrBoostData&);
    uint32_t most; ///< of the silver and the gold box
};
constexpr uint32_t ANY = std::numeric_limits<uint32_t>::max();
// updateBoostClicked passes the results to the request by position, so the order must stay rare,
// epic, legendary, mythical, new mythical.
constexpr Ratio RATIOS[]{
    {"Rare", "rare", [](const auto& box) -> double { return box.ratioRare; },
     [](const auto& box) -> double { return box.ratioRareDefault; }, ANY},
    {"Epic", "epic", [](const auto& box) -> double { return box.ratioEpic; },
     [](const auto& box) -> double { return box.ratioEpicDefault; }, ANY},
    {"Legendary", "legendary", [](const auto& box) -> double { return box.ratioLegendary; },
     [](const auto& box) -> double { return box.ratioLegendaryDefault; }, LEGENDARY_MAX},
    {"Mythical", "mythical", [](const auto& box) { return numberOr0(box.ratioMythical); },
     [](const auto& box) { return numberOr0(box.ratioMythicalDefault); }, MYTHICAL_MAX},
    {"NewMythical", "newMythical", [](const auto& box) -> double { return box.ratioNewMythical; },
     [](const auto& box) -> double { return box.ratioNewMythicalDefault; }, NEW_MYTHICAL_MAX},
};

// Can be null for a package the shop doesn't have; listPackages leaves those out, so the IDs that
// come from clicked rows were found in the table.
Ref<KrBoostData> packageOf(uint32_t id) { return KrDataManager::gi()->shopTables->boostsDB[int32_t(id)]; }
std::string plain(double number) { return Value(number).toText(); }
}

Screen::KrScreenAdminTools() {
    handler("backClicked", &Screen::backClicked);
    // These names are the ones the message handlers use; a changed spelling on one side breaks the
    // link without a compile error.
    handler("gotGeneralData", &Screen::gotGeneralData);
    handler("freeBoostsSent", &Screen::freeBoostsSent);
    handler("sendingFreeBoostsFailed", &Screen::sendingFreeBoostsFailed);
    handler("itemSent", &Screen::itemSent);
    handler("sendingItemFailed", &Screen::sendingItemFailed);
    handler("boostResetTime", &Screen::boostResetTime);
}

void Screen::refreshScreen() {
    // The buttons and input fields are set up once, on the first refresh; later ones only reset
    // their state.
    if (_buttons.empty()) setUp();
    // Clearing the last item ID makes refreshDefaultTexts2 below look up the typed item again,
    // since its tile is removed here.
    _sendItemLastItemID = _selectedBoostID = _itemID = 0;
    updateTextAndFormat(child("txtSelectedPackageName"), "");
    // Pointers to the members are used so that the members themselves become null, not copies of
    // them.
    for (Ref<KrTileListItem>* tile : {&_packagesItem, &_itemToSend})
        if (*tile) std::exchange(*tile, nullptr)->removeMe();
    // Covers the package fields until tileListClicked has a package to fill them with.
    child("mcBlock_all").operator Node&().setVisible(true);
    for (const char* send : {"btnSendBoosts", "btnSendItem"}) _buttons[send]->enableMe(); // the answer may have got lost
    // Hidden first, because refreshDefaultTexts2 returns early when the field holds 0 and would
    // leave the button as it was.
    _buttons["btnSendItem"]->setVisible(false);
    refreshDefaultTexts2();
    remoteM->socketM->admin->admin_getGeneralInfo();
}

void Screen::button(const std::string& name, std::string_view kind, const ButtonSetup& look, void (Screen::*click)()) {
    // The map entry is created here and handed over with its name; the rest of the screen then
    // reaches the button through _buttons.
    member(name, _buttons[name]);
    createButton(name, kind, {.caption = look.caption, .colour = look.colour, .picture = look.picture, .click = {this, click}});
}

void Screen::setUp() {
    button("btnBack", "pictureB", {.picture = "interface_cancel"}, &Screen::backClicked);
    button("btnUpdateBoost", "regular", {.caption = "UPDATE", .colour = "green"}, &Screen::updateBoostClicked);
    button("btnActivateReset", "regular", {.caption = "SET RESET", .colour = "green"}, &Screen::activateResetClicked);
    button("btnSendBoosts", "pictureD", {.picture = "interface_V"}, &Screen::sendBoostsClicked);
    button("btnSendItem", "pictureD", {.picture = "interface_V"}, &Screen::sendItemClicked);
    button("btnMechGenerator", "regular", {.caption = "MECH GENERATOR", .colour = "blue"}, &Screen::mechGeneratorClicked);
    button("btnItemTierList", "regular", {.caption = "ITEM TIERS", .colour = "blue"}, &Screen::itemTierListClicked);
    button("btnAlertServerRestart", "regular", {.caption = "ALERT", .colour = "green"}, &Screen::alertServerRestartClicked);
    button("btnForceItemsUpdate", "regular", {.caption = "UPDATE", .colour = "green"}, &Screen::forceItemsUpdateClicked);
    button("btnGiveSpecialItems", "pictureD", {.picture = "interface_V"}, &Screen::giveSpecialItemsClicked);

    const auto input = [&](const std::string& name, int digits, void (Screen::*changed)()) {
        TextField& field = child(name);
        field.setInput(true);
        field.setAllowedCharacters("0-9");
        // At most nine digits are allowed, so a typed number stays below 1,000,000,000 and fits an
        // int32_t when it is cast later.
        field.setMaximumLength(digits);
        if (changed) field.on(TEXT_CHANGED, this, changed);
    };
    constexpr int ANY_NUMBER = 9;
    for (const char* name : {"txtInputTokensCost", "txtInputItemID"}) input(name, ANY_NUMBER, &Screen::refreshDefaultTexts1);
    for (const Ratio& ratio : RATIOS) input("txtInput" + std::string(ratio.name), ANY_NUMBER, &Screen::refreshDefaultTexts1);
    // The first entry spells out std::pair so that the type of the list can be deduced; the plain
    // braces after it follow that type. One digit for the amount limits a gift to 9 boxes.
    for (const auto& [name, digits] : {std::pair("txtInputPlayerID", 8),
                                       {"txtInputSendBoostID", 2},
                                       {"txtInputSendBoostAmount", 1},
                                       {"txtInputSendItemID", 4},
                                       {"txtInputSendItemPower", 6}})
        input(name, digits, &Screen::refreshDefaultTexts2);
    // These two are read only when their button is clicked, so nothing has to react to typing.
    for (const char* name : {"txtInputResetTime", "txtInputAlertServerRestart"}) input(name, ANY_NUMBER, nullptr);
}

Ref<KrTileListItem> Screen::showItem(int32_t itemID, std::string_view sizer) {
    // The check comes before the tile is made, and callers use the null result to hide the button
    // that would send an unknown item.
    if (!dataM->itemsDB.has(itemID)) return nullptr;
    auto tile = dataM->itemTiles->createShopTileListItem_basedOnItemID(itemID, "packageItem");
    // The named child serves as a template: the tile takes over its size and position.
    const Node& place = child(sizer);
    tile->setSize(place.width(), place.height());
    tile->setPosition(place.position());
    addChild(tile);
    return tile;
}

// Packages.

void Screen::gotGeneralData(const Value& settings) {
    std::map<std::string, double> gifts;
    // Settings become a map from name to number, so their order in the answer doesn't matter, and
    // a missing one reads as 0 below.
    for (const Value& setting : settings.items()) gifts[setting["settingName"].toText()] = setting["settingValue"].toReal(0);
    const double used = gifts["giftKeysUsed"];
    std::string text = "Gift keys used : " + TextUtils::getNumberWithComma(used);
    for (const char* bonus : {"1", "2", "3"}) {
        // Rounded up to whole percent: 31 claimed of 200 used is 15.5, shown as 16%. With no keys
        // used the share is 0, which avoids dividing by zero.
        const double claimed = gifts["giftKeysBonus" + std::string(bonus) + "Claimed"],
                     share = used > 0 ? std::ceil(claimed / used * 100) : 0;
        text += "<BR>Bonus " + std::string(bonus) + " claimed : " + TextUtils::getNumberWithComma(claimed) + " (" + plain(share) + "%)";
    }
    updateTextAndFormat(child("txtGiftsInfo"), text, SIZE_KEEP_CURRENT, false, true);
    // The rows are built only now, so the list appears when the answer has come and is rebuilt
    // after each refresh.
    listPackages();
}

void Screen::listPackages() {
    if (_packages) _packages->removeMe();
    KrTileList::Items rows;
    for (const ListedPackage& listed : PACKAGES) {
        // makePackageRow uses the record without a check, so packages missing from the table must
        // be dropped here.
        if (!packageOf(listed.id)) continue;
        // Only a reference is captured, which stays valid because PACKAGES is static.
        rows.push_back({listed.id, [this, &listed] { return makePackageRow(listed.id, coloured(listed.colour, listed.name)); }});
    }
    _packages = make<KrTileList>();
    // The row count is that of the whole table, even when some packages were left out.
    _packages->initialize(rows, int32_t(std::size(PACKAGES)), 1, ROW_WIDTH, ROW_HEIGHT,
                          {.useScroller = false, .listHeader = makeClip("mcBoostsListHeader")});
    _packages->setPosition(find("mcSizer_tileList")->position());
    addChild(_packages);
}

Ref<KrTileListItem> Screen::makePackageRow(uint32_t packageID, const std::string& name) {
    const KrBoostData& package = *packageOf(packageID);
    const auto row = TextRow::make("mcBoostsListRow");
    row->write("txtName", name);
    row->write("txtCost", std::to_string(package.costTokens));
    row->write("txtCostDefault", std::to_string(package.costTokensDefault));
    row->write("txtBought", TextUtils::getNumberWithComma(package.bought));
    const auto item = make<KrItem>();
    // The package ID goes in as the item's ID and comes back as the second argument of
    // tileListClicked.
    item->initialize(packageID, ROW_WIDTH, ROW_HEIGHT, row);
    const auto cell = make<KrTileListItem>();
    cell->initialize(ROW_WIDTH, ROW_HEIGHT, item, {}, {.click = {this, &Screen::tileListClicked}}, false);
    return cell;
}

void Screen::tileListClicked(int32_t, int64_t packageID) {
    // Set before the fields are filled, because refreshDefaultTexts1 does nothing while the
    // selection is 0.
    _selectedBoostID = uint32_t(packageID);
    const KrBoostData& package = *packageOf(_selectedBoostID);
    updateTextAndFormat(child("txtSelectedPackageName"), package.boostName);
    const auto fill = [&](std::string_view field, double number) { child(field).operator TextField&().setText(plain(number)); };
    fill("txtInputTokensCost", package.costTokens);
    fill("txtInputItemID", package.itemID);
    child("mcBlock_all").operator Node&().setVisible(false);
    // The type decides which fields show: an item ID for a package with one fixed item, the
    // chances for a random box, and neither for other packages.
    const bool isItem = package.type == "specificItem", hasRatios = package.type == "randomItems";
    for (const char* name : {"txtTextItemID", "txtInputItemID", "mcItemFrame"}) find(name)->setVisible(isItem);
    find("mcRatioFrames")->setVisible(hasRatios);
    for (const Ratio& ratio : RATIOS) {
        // The chances are filled in even when their fields are hidden, so nothing of the
        // previously picked package stays behind.
        fill("txtInput" + std::string(ratio.name), ratio.now(package));
        for (const std::string& name :
             {"txtText" + std::string(ratio.name), "txtInput" + std::string(ratio.name), "txtDefault_" + std::string(ratio.lowerName)})
            find(name)->setVisible(hasRatios);
    }
    // Run once after all fields are filled, so the labels compare the complete new values.
    refreshDefaultTexts1();
}

/// How the typed values differ from the standing ones.
void Screen::refreshDefaultTexts1() {
    // The fields can change without a selected package, and there is nothing to compare with then.
    if (_selectedBoostID == 0) return;
    const KrBoostData& package = *packageOf(_selectedBoostID);
    const bool isItem = package.type == "specificItem";
    const double price = typed("txtInputTokensCost"), standing = package.costTokensDefault;
    std::string label = isItem ? "" : plain(standing);
    if (!isItem && price != standing && standing > 0) {
        // With a standing price of 200, typing 150 gives 25 and the label " (-25%)", while 250
        // gives -25 and " (+25%)". Rounding down favours the higher price: 199 shows as -0%, 201
        // as +1%.
        const double discount = std::floor(100 - price / standing * 100);
        label += discount < 0 ? " (+" + plain(-discount) + "%)" : " (-" + plain(discount) + "%)";
    }
    updateTextAndFormat(child("txtDefault_tokens"), label);
    for (const Ratio& ratio : RATIOS) {
        // The subtraction is done in double, so a typed value below the usual one gives a negative
        // number instead of wrapping around.
        const double usual = ratio.standing(package), change = typed("txtInput" + std::string(ratio.name)) - usual;
        // A negative number brings its own minus sign, so only a rise gets a sign added: a usual
        // 10 shows as "10 +2" for a typed 12 and "10 -3" for 7.
        updateTextAndFormat(child("txtDefault_" + std::string(ratio.lowerName)), plain(usual) + (change > 0   ? " +" + plain(change)
                                                                                                 : change < 0 ? " " + plain(change)
                                                                                                              : ""));
    }
    // The old tile and ID are dropped first, so an ID that matches no item can't leave the
    // previous item in place.
    if (_packagesItem) std::exchange(_packagesItem, nullptr)->removeMe();
    _itemID = 0;
    if (isItem) _packagesItem = showItem(int32_t(typed("txtInputItemID")), "mcSizer_item1");
    if (_packagesItem) _itemID = typed("txtInputItemID");
    // A package with a fixed item can be saved only while the typed ID belongs to an item; other
    // packages can always be saved.
    _buttons["btnUpdateBoost"]->setVisible(!isItem || _packagesItem);
}

void Screen::updateBoostClicked() {
    if (_selectedBoostID == 0) return;
    constexpr uint32_t SILVER_BOX = 5, GOLD_BOX = 6;
    const KrBoostData& package = *packageOf(_selectedBoostID);
    // Rounded up, so the limit is never below half: a current cost of 75 gives 38.
    const auto least = uint32_t(std::ceil(package.costTokens * TOKENS_MIN_DISCOUNT));
    const bool isLimited = _selectedBoostID == SILVER_BOX || _selectedBoostID == GOLD_BOX;
    std::array<uint32_t, std::size(RATIOS)> ratios{};
    // For packages other than random boxes the loop doesn't run, and all five chances are sent as
    // 0. The silver and gold boxes are capped by the table, so a typed legendary chance of 150
    // goes out as 100.
    for (size_t i = 0; i < ratios.size() && package.type == "randomItems"; ++i)
        ratios[i] = std::min(typed("txtInput" + std::string(RATIOS[i].name)), isLimited ? RATIOS[i].most : ANY);
    // With a current cost of 75, a typed 20 is sent as 38 and a typed 90 as 75. The inner maximum
    // keeps the upper bound from falling below the lower one, which std::clamp requires.
    const uint32_t price = std::clamp(typed("txtInputTokensCost"), least, std::max(least, package.costTokens));
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->admin->admin_updateBoostData(_selectedBoostID, price, ratios[0], ratios[1], ratios[2], ratios[3], ratios[4],
                                                   int32_t(_itemID));
}

void Screen::activateResetClicked() {
    const uint32_t seconds = typed("txtInputResetTime");
    // Cleared after reading, so a second click finds 0 and sends nothing.
    child("txtInputResetTime").operator TextField&().setText("0");
    if (seconds == 0) return;
    // Stored before the request goes out, because the handler of the answer asks this screen for
    // it.
    _boostResetTime = dataM->currentTime() + seconds;
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->admin->admin_setBoostsResetTime(seconds);
}

// Gifts.

void Screen::refreshDefaultTexts2() {
    const uint32_t itemID = typed("txtInputSendItemID");
    // Runs for each of the gift fields, but only a changed item ID needs a new tile; typing a
    // player ID leaves it alone.
    if (itemID == _sendItemLastItemID) return;
    _sendItemLastItemID = itemID;
    if (_itemToSend) std::exchange(_itemToSend, nullptr)->removeMe();
    _itemToSend = showItem(int32_t(itemID), "mcSizer_item2");
    // The button shows only while the typed ID belongs to an existing item.
    _buttons["btnSendItem"]->setVisible(bool(_itemToSend));
}

void Screen::sendBoostsClicked() {
    const uint32_t player = typed("txtInputPlayerID"), box = typed("txtInputSendBoostID"), amount = typed("txtInputSendBoostAmount");
    // All three values are needed; a 0 in one of them stops the gift before anything is disabled
    // or sent.
    if (player == 0 || box == 0 || amount == 0) return;
    // Stays disabled until boxesAnswered runs, so repeated clicks can't send the gift twice. A
    // refresh of the screen also enables it.
    _buttons["btnSendBoosts"]->disableMe();
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->admin->admin_sendFreeBoosts(player, box, amount);
}

void Screen::sendItemClicked() {
    const uint32_t player = typed("txtInputPlayerID"), item = typed("txtInputSendItemID"), power = typed("txtInputSendItemPower");
    if (player == 0 || item == 0 || power == 0) return;
    // Released by itemAnswered, for success and failure alike, or by a refresh.
    _buttons["btnSendItem"]->disableMe();
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->admin->admin_sendItem(player, int32_t(item), power);
}

void Screen::boxesAnswered(std::string_view notice) {
    notify(notice);
    // Both outcomes end here, so a failed gift can be tried again with the same values.
    _buttons["btnSendBoosts"]->enableMe();
}

void Screen::itemAnswered(std::string_view notice) {
    notify(notice);
    _buttons["btnSendItem"]->enableMe();
}

// The server.

void Screen::alertServerRestartClicked() {
    remoteM->socketM->admin->admin_alertServerRestart(int32_t(typed("txtInputAlertServerRestart")));
    // The notice tells that the request was sent, not that it was carried out; AdminMessages.cpp
    // has no handler for an answer to it.
    notify("admin_alertServerRestartSent");
}

void Screen::forceItemsUpdateClicked() {
    // As with the restart alert, no answer is awaited, so there is no waiting dialog to close.
    remoteM->socketM->admin->admin_updateItemsTable();
    notify("admin_forceItemsUpdateSent");
}

void Screen::giveSpecialItemsClicked() {
    remoteM->socketM->admin->admin_giveSpecialItems();
    notify("admin_giveSpecialItems");
}

void Screen::backClicked() {
    if (_packages) _packages->removeMe();
    screensM->screenTransitionsManager()->profileInfoClicked();
    screensM->removeScreen(SCR_ADMIN_TOOLS);
}
