/*
 * Plays the change of one item into another and then waits for the player's OK. refreshScreen()
 * puts the pictures and lights into their starting state, fills the texts and lays the movements
 * on one TweenPlan, whose last entry is end(). The server's answer comes separately through
 * onUpgradeSuccess(), and the two meet in a pair of flags that unlock the button. backClicked()
 * then reports to the upgrade screen and closes this one. initialize() has to run before
 * refreshScreen(), as it hangs the pictures and the property rows into the screen.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/upgrade/ItemShow.h"
#include "client/upgrade/KrTransformItemProperty.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/TweenPlan.h"

namespace {
constexpr double LARGE = 3, FINAL = 2.4; // the pictures, as they come from the panel
constexpr Colour WHITE = 0xFFFFFF;
}

/// An item burns to white and comes back as one of the next rarity.
class KrScreenHangerTransformComplete final : public KrBaseScreen {
public:
    KrScreenHangerTransformComplete();
    void initialize() override;
    /// The picture comes from the start, a point of the stage, where its longer side has that size.
    void refreshScreen(int32_t oldItemID, int32_t newItemID, const Point& start, double size, uint32_t colorID);
    void onUpgradeSuccess();
    void backClicked() override;
    void newPlayerData() override;

private:
    void showTexts(const KrItemData& item);
    void showProperties(const KrItemData& oldItem, const KrItemData& newItem);
    void planPictures();
    void planLights();
    void planTexts();
    void showAt(double at, Node& node, double scale);
    void slideIn(double at, double seconds, Node& node, double x, double y);
    void end();

    Node& mcBackground_black = child("mcBackground_black");
    Node& mcBackground_frame = child("mcBackground_frame");
    Container& mcItemHolder = child("mcItemHolder");
    Node& mcItemFinalLocation = child("mcItemFinalLocation");
    Node& mcGlow = child("mcGlow");
    Node& mcRays = child("mcRays");
    Node& mcWhiteLight = child("mcWhiteLight");
    Node& mcShineEffect = child("mcShineEffect");
    Clip& mcItemTier = child("mcItemTier");
    Clip& mcItemName = child("mcItemName");
    Clip& mcItemProperties = child("mcItemProperties");
    KrBasicButton& btnOK = child("btnOK");

    // Holds both pictures and the lights around them, so that one tween moves and scales them
    // together.
    const Ref<Container> _pictures = make<Container>();
    Ref<Container> _old, _new;
    const Ref<KrItemPropertiesPanel> _properties = make<KrItemPropertiesPanel>();
    Ref<TweenPlan> _plan;
    // Set by the server's answer, while _hasEnded is set by the plan. Either may come first.
    bool _isConfirmed = false;
    bool _hasEnded = false;
};

namespace {
const ScreenClass<KrScreenHangerTransformComplete> KR_SCREEN_HANGER_TRANSFORM_COMPLETE;
}

KrScreenHangerTransformComplete::KrScreenHangerTransformComplete() {
    handler("refreshScreen", &KrScreenHangerTransformComplete::refreshScreen);
    handler("onUpgradeSuccess", &KrScreenHangerTransformComplete::onUpgradeSuccess);
    handler("backClicked", &KrScreenHangerTransformComplete::backClicked);
}

void KrScreenHangerTransformComplete::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("upgrade");
    btnOK.on(HIT, this, &KrScreenHangerTransformComplete::backClicked);
    _properties->propertiesPerLine = 1;
    _properties->setPropetyViewCls<KrTransformItemProperty>();
    // The conversion is spelled out because a chained call gives the result of child() no target
    // type to convert to.
    mcItemProperties.child("mcPropertiesHolder").operator Container&().addChild(_properties);
    mcItemHolder.addChild(_pictures);
}

void KrScreenHangerTransformComplete::refreshScreen(int32_t oldItemID, int32_t newItemID, const Point& start, double size,
                                                    uint32_t colorID) {
    const auto picture = [&](const KrItemData& item) {
        const Colour colour = colourOf(ItemRarityResolver::getItemTierColor(item.specialStatus));
        return showItem(item, {.width = size, .height = size, .colorID = colorID, .outline = Filter::glow(colour, 1, 2, 2, 10)});
    };
    // Both IDs must be in itemsDB, for the entries are dereferenced below without a test.
    const auto oldItem = dataM->itemsDB[oldItemID], newItem = dataM->itemsDB[newItemID];
    btnOK.disableMe();
    mcBackground_black.setAlpha(0);
    mcBackground_frame.setVisible(false);
    mcShineEffect.setScale(1. / 3);
    mcShineEffect.setVisible(false);
    _old = picture(*oldItem);
    _new = picture(*newItem);
    // The start is a point of the stage, but _pictures lies in mcItemHolder and needs its
    // coordinates.
    _pictures->setPosition(mcItemHolder.fromGlobal(start));
    // The order is that of the layers: glow and rays behind, the two pictures between, the white
    // light in front to cover the exchange. All share the point 0, 0 of _pictures, and only the
    // old picture is visible at first.
    for (Node* part : std::initializer_list<Node*>{&mcGlow, &mcRays, _old.get(), _new.get(), &mcWhiteLight}) {
        part->setPosition(0, 0);
        part->setVisible(part == _old.get());
        _pictures->addChild(part);
    }
    // Texts and properties come before the plan, because showProperties() sets the height at which
    // the panel rests and planTexts() takes the present places as the goals of its slides.
    showTexts(*newItem);
    showProperties(*oldItem, *newItem);

    _plan = make<TweenPlan>(this);
    planPictures();
    planLights();
    planTexts();
    // Must be added last: the duration is read here, when everything else is planned. The final
    // move of the pictures runs from 3 to 4, so end() comes at 4 seconds.
    _plan->add(_plan->duration(), this, &KrScreenHangerTransformComplete::end);
    _plan->play();
}

// What is said.

void KrScreenHangerTransformComplete::showTexts(const KrItemData& item) {
    constexpr double SMALLER_SIZE = 27, UP = 7;
    TextField& rarity = mcItemTier.child("txtTitle");
    updateTextAndFormat(rarity, inRarityColour(item.specialStatus, ItemRarityResolver::getItemTierName(item.specialStatus)),
                        TextUtils::hasDeepDots() ? SMALLER_SIZE : SIZE_KEEP_CURRENT);
    if (TextUtils::hasDeepDots()) rarity.moveBy(0, -UP);
    // The field needs its text, size and shift before it is handed over to be made a bitmap.
    screensM->screenBitmaps->createTextBitmap("itemTierTitle", rarity, "", mcItemTier);
    mcItemTier.child("mcBackground").operator Clip&().stopAt("rarity" + std::to_string(item.specialStatus));
    updateTextAndFormat(mcItemName.child("txtName"), languageM->getItemNameByItemData(item));
    btnOK.setText(getScreenText("awesome"));
}

void KrScreenHangerTransformComplete::showProperties(const KrItemData& oldItem, const KrItemData& newItem) {
    constexpr double WIDTH = 310, ROW_HEIGHT = 30, ABOVE_ROWS = 92, BELOW_ROWS = 14;
    updateTextAndFormat(mcItemProperties.child("txtTitle"), getScreenText("itemTransformed"));
    updateTextAndFormat(mcItemProperties.child("txtLevel"),
                        newItem.specialStatus == ItemRarityResolver::RARITY_ASCENDED && newItem.isMaxLevel()
                            ? getSpecificText("arenaShop_maxed")
                            : getGeneralText("levelCaps") + " " + std::to_string(newItem.displayLevel));
    _properties->showDifference(oldItem, newItem, false);
    // The rows are counted after showDifference() has filled them. Four rows give 92 + 4 * 30 + 14
    // = 226, and the panel is then centred on the stage by that height.
    const double height = ABOVE_ROWS + _properties->propertiesCount() * ROW_HEIGHT + BELOW_ROWS;
    mcItemProperties.child("mcPanelHolder").operator Container&().addChild(makeClip("panel", WIDTH, height));
    mcItemProperties.setY((STAGE_HEIGHT - height) / 2);
}

// What happens, and when.

void KrScreenHangerTransformComplete::planPictures() {
    const Property white = tintBy(WHITE);
    _plan->add(0, tween(mcBackground_black, this).seconds(1).to(ALPHA, 1));
    _plan->add(0, tween(*_pictures, this).seconds(.5).to(X, STAGE_WIDTH / 2).to(Y, STAGE_HEIGHT / 2).to(SCALE, LARGE));
    _plan->add(1, [this] { soundM->createSound("chargeEnergy"); });
    // The old picture is fully white at 1.5 + 0.4 = 1.9, just when it is replaced. The new one
    // starts out equally white, so the exchange shows no jump. Whoever moves one of these times
    // must move the others.
    _plan->add(1.5, tween(*_old, this).seconds(.4).to(white, 1));
    _plan->add(1.9, [this] {
        _old->setVisible(false);
        _new->setVisible(true);
        soundM->createSound("legendaryCardFlip");
    });
    _plan->add(1.9, tween(*_new, this).seconds(.4).from(white, 1).to(white, 0));
    // This scale multiplies with that of _pictures: 3 * 1.1 = 3.3 in the middle of the stage, and
    // 2.4 * 1.1 = 2.64 at the final place.
    _plan->add(2, tween(*_new, this).seconds(.4).ease(Ease::elasticOut).to(SCALE, 1.1));
    _plan->add(3, tween(*_pictures, this).seconds(1).to(X, mcItemFinalLocation.x()).to(Y, mcItemFinalLocation.y()).to(SCALE, FINAL));
}

void KrScreenHangerTransformComplete::showAt(double at, Node& node, double scale) {
    // The node is captured by reference and must outlive the plan, as the children of this screen
    // do. It is shown only now because refreshScreen() has hidden it.
    _plan->add(at, [&node, scale] {
        node.setVisible(true);
        node.setScale(scale);
    });
}

void KrScreenHangerTransformComplete::planLights() {
    // The flash grows from 1.7 to 1.9, is largest at the exchange of the pictures, and has shrunk
    // and faded by 2.1.
    showAt(1.7, mcWhiteLight, .1);
    _plan->add(1.7, tween(mcWhiteLight, this).seconds(.2).to(SCALE, 1.2));
    _plan->add(1.9, tween(mcWhiteLight, this).seconds(.2).to(SCALE, .1).to(ALPHA, 0));
    _plan->add(2.1, [this] { mcWhiteLight.setVisible(false); });
    for (Node* light : {&mcGlow, &mcRays}) {
        showAt(2, *light, .05);
        _plan->add(2, tween(*light, this).seconds(.7).to(SCALE, 1));
    }
    // The endless turning is started from a call and not planned as a tween; otherwise it would
    // count towards the duration of the plan, and end() would have no time to come.
    _plan->add(2, [this] { tween(mcRays, this).seconds(8).ease(Ease::linear).by(ROTATION, 360).repeat(-1); });
    _plan->add(4, [this] { mcShineEffect.setVisible(true); });
}

void KrScreenHangerTransformComplete::slideIn(double at, double seconds, Node& node, double x, double y) {
    // The node must stand at its goal when this is called: the place is remembered, the node is
    // moved away at once, and the tween later brings it back.
    const Point place = node.position();
    node.moveBy(x, y);
    _plan->add(at, tween(node, this).seconds(seconds).to(X, place.x).to(Y, place.y));
}

void KrScreenHangerTransformComplete::planTexts() {
    constexpr double OUTSIDE = 400, LEFT = -500;
    // The shift is chosen so that the panel starts at x = -500 wherever it rests. From a resting x
    // of 100 it is moved by -600.
    slideIn(3, .4, mcItemProperties, LEFT - mcItemProperties.x(), 0);
    slideIn(3.1, .2, mcItemTier, 0, -OUTSIDE);
    slideIn(3.2, .2, mcItemName, 0, OUTSIDE);
    slideIn(3.3, .2, btnOK, 0, OUTSIDE);
    _plan->add(3.3, [this] { soundM->createSound("earnRankStar"); });
}

// The way out: both the sequence and the server must have come to an end.

void KrScreenHangerTransformComplete::end() {
    _hasEnded = true;
    // Whichever of end() and onUpgradeSuccess() comes second enables the button. If the server
    // answers after one second, the flag waits here until the sequence is over.
    if (_isConfirmed) btnOK.enableMe();
}

void KrScreenHangerTransformComplete::onUpgradeSuccess() {
    _isConfirmed = true;
    if (_hasEnded) btnOK.enableMe();
}

void KrScreenHangerTransformComplete::backClicked() {
    if (!_isConfirmed || !_hasEnded) return;
    // Keeps the screen alive until this method returns, even if the calls below drop the other
    // references to it.
    const Ref<KrBaseScreen> self = this;
    // Makes KrScreenHangerUpgrade drop the used materials and choose the target anew, or return to
    // its intro.
    screensM->tellIfOpened(SCR_HANGER_UPGRADE, "onUpgradeComplete");
    removeMe();
}

/// The confirmation may have been lost with the link; the new data say what has become of the items.
void KrScreenHangerTransformComplete::newPlayerData() {
    // KrScreenHangerUpgrade::onUpgradeHit() does nothing while the manager is waiting, so a
    // request that may get no answer must not be kept. That screen rebuilds itself in its own
    // newPlayerData() and needs no report from here.
    KrUpgradeManager::gi()->forgetRequest();
    removeMe();
}
