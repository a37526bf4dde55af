/*
 * Plays the box as a small state machine: start() builds the pictures and lets them fall, then
 * each step() runs the handler of the current status and counts its ticks. Landing leads to the
 * raffle or straight to the wait, then the lid rises, card backs fly up and the box shrinks away.
 * The raffle is timed by tweens instead of ticks. The cards on the table come from the screen's
 * DealtCards, asked for in shootCards() or, when the player cuts it short, in skip(). Once
 * _isActive is false, step() does nothing.
 */
#include "client/items/cards/OpeningBox.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/cards/KrScreenItemCards.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/time/TweenPlan.h"

namespace {
// The box and its reflection start 470 away from 370 on either side and meet there. At 40 a tick
// the box needs 12 ticks: -100 + 480 = 380, which land() sets back to 370.
constexpr double BOX_X = 400, STARTS_AT = -100, REFLECTION_STARTS_AT = 840, BOX_TARGET_Y = 370, FALL = 40;
constexpr double SMALLEST = 0.05;
}

OpeningBox::OpeningBox(KrScreenItemCards& screen)
    : ScreenSubject(screen, "itemCards"), _screen(screen), mcBoxHolder(screen.child("mcBoxHolder")),
      mcBoxReflectionHolder(screen.child("mcBoxReflectionHolder")), mcBoxGlow(screen.child("mcBoxGlow")),
      mcBoxReflectionCover(screen.child("mcBoxReflectionCover")), mcFinger(screen.child("mcFinger")), _fingerX(mcFinger.x()),
      _fingerY(mcFinger.y()) {
    mcFinger.setTakesInput(false);
}
OpeningBox::~OpeningBox() = default;

void OpeningBox::start(bool opensAtTap) {
    _opensAtTap = opensAtTap;
    _wasSkipped = false;
    constexpr uint32_t RAREST_LIGHT = 4;
    _highestRarity = std::min(_screen.highestRarity(), RAREST_LIGHT);
    _count = uint32_t(_screen.itemIDs.size());
    mcBoxGlow.setVisible(false);
    mcBoxGlow.setScale(SMALLEST);
    mcFinger.setVisible(false);
    createBox();
    turnTo(Status::FallDown);
    _isActive = true;
}

// step() counts up after its handler, so a status entered from a handler has tick 1 at its first
// step, one entered from outside has tick 0.
void OpeningBox::turnTo(Status status) {
    _status = status;
    _ticks = 0;
}

// Which box.

uint32_t OpeningBox::visualID() const {
    KrShopManager& shop = *KrShopManager::gi();
    if (_screen.packageID == KrShopManager::FREE_ITEM_BOX_ID && shop.isTimedBoxFortuneBox()) {
        // Asking for the visual uses up the fortune box, so this may run only once for each box,
        // as it does in createBox().
        shop.unsetNextTimedBoxToBeFortuneBox();
        return KrShopManager::FORTUNE_BOX_VISUAL_ID;
    }
    if (!dataM->shopTables->hasGacheMachine(_screen.packageID)) return uint32_t(_screen.packageID);
    const auto machine = dataM->shopTables->getGacheMachine(_screen.packageID);
    return machine->isSingleItem ? KrShopManager::MIX_BOX_VISUAL_ID : machine->imageID;
}

bool OpeningBox::isFortuneBox() const { return _box->find("mcSpark0"); }

void OpeningBox::createBox() {
    mcBoxHolder.removeChildren();
    mcBoxReflectionHolder.removeChildren();
    _flyingCards.clear();
    const auto pictures = KrShopManager::gi()->getBoxGrpForVisualID(visualID(), _screen.packageID);
    _box = pictures.at(0);
    _reflection = pictures.at(1);
    for (const char* name : {"mcInnerGlow", "mcOuterGlow"}) {
        Clip& glow = _box->child(name);
        // The outer glow stays hidden until open(). Names are compared as text, since two char
        // pointers would compare addresses.
        glow.setVisible(_highestRarity > 0 && name == std::string_view("mcInnerGlow"));
        if (_highestRarity > 0) glow.stopAt(int(_highestRarity));
    }
    _box->child("mcOuterGlow").operator Clip&().setScale(SMALLEST);
    _box->setPosition(BOX_X, STARTS_AT);
    _reflection->setPosition(BOX_X, REFLECTION_STARTS_AT);
    mcBoxHolder.addChild(_box);
    mcBoxReflectionHolder.addChild(_reflection);
    mcBoxReflectionCover.setVisible(true);
    mcBoxReflectionCover.setY(BOX_TARGET_Y - 1);

    constexpr double LID_RISES = 32;
    _lid = &_box->child("mcCover").operator Clip&();
    _lidTargetY = _lid->y() - LID_RISES;
    for (int light = 0; light < 4; light++)
        for (const char* kind : {"mcSpark", "mcFlare"})
            if (Clip* lamp = _box->optionalChild(kind + std::to_string(light))) lamp->setAlpha(0);
}

// Its way.

void OpeningBox::step() {
    if (!_isActive) return;
    switch (_status) {
    case Status::FallDown:
        fall();
        break;
    case Status::Raffle:
        break;
    case Status::WaitBeforeOpen:
        wait();
        break;
    case Status::Open:
        open();
        break;
    case Status::ShootCards:
        shootCards();
        break;
    }
    // Tested after the handler, so the tick in which the lid is done no longer grows the glow.
    if (Clip& glow = _box->child("mcOuterGlow"); _status == Status::Open && glow.scaleX() < 1) glow.setScale(glow.scaleX() + 0.025);
    ++_ticks;
}

void OpeningBox::fall() {
    _box->moveBy(0, FALL);
    _reflection->moveBy(0, -FALL);
    if (_ticks == 1) mcBoxGlow.setVisible(true);
    if (mcBoxGlow.scaleX() < 1) mcBoxGlow.setScale(mcBoxGlow.scaleX() + 0.1);
    if (_box->y() >= BOX_TARGET_Y) land();
}

void OpeningBox::land() {
    _box->setY(BOX_TARGET_Y);
    _reflection->setY(BOX_TARGET_Y);
    soundM->createSound("footStep");
    for (const auto& [picture, side] : {std::pair(_box, 1), std::pair(_reflection, -1)}) { // its weight
        // The reflection stands on its head with a negative scaleY, so side keeps it mirrored
        // through the squash; the second tween waits until this one is over.
        tween(*picture, &_screen).seconds(0.06).to(SCALE_X, 1.08).to(SCALE_Y, 0.88 * side);
        tween(*picture, &_screen).delay(0.06).seconds(0.16).ease(Ease::backOut).to(SCALE_X, 1).to(SCALE_Y, side);
    }
    if (isFortuneBox())
        startRaffle();
    else
        turnTo(Status::WaitBeforeOpen);
}

void OpeningBox::wait() {
    constexpr uint32_t TICKS_BEFORE_OPEN = 10, TICKS_PER_RATTLE = 45, RATTLE = 9;
    if (_opensAtTap) {
        const uint32_t tick = _ticks % TICKS_PER_RATTLE;
        // Rattles in ticks 45 to 53, 90 to 98 and so on, by 1 degree for rarity 0 and 3 for rarity
        // 4; otherwise 0 sets it upright again.
        rattle(_ticks >= TICKS_PER_RATTLE && tick < RATTLE ? 1.0 + _highestRarity / 2. : 0);
        return moveFinger();
    }
    if (_ticks < TICKS_BEFORE_OPEN) return;
    turnTo(Status::Open);
    soundM->createSound("openBox");
}

/// Taps at the box, from 60 ticks on.
void OpeningBox::moveFinger() {
    constexpr uint32_t STARTS = 60, HALF = 12, CYCLE = 25;
    if (_ticks < STARTS) return;
    mcFinger.setVisible(true);
    // Ticks 1 to 12 move it 33 right and up in ever smaller steps, ticks 13 to 24 move it 39 back
    // in growing ones. Tick 0 puts it at its start, so the 6 too many don't add up from cycle to
    // cycle.
    const uint32_t tick = (_ticks - STARTS) % CYCLE;
    if (tick == 0) return mcFinger.setPosition(_fingerX, _fingerY);
    const double way = tick <= HALF ? (HALF - tick) / 2. : -(tick - double(HALF)) / 2;
    mcFinger.moveBy(way, -way);
}

void OpeningBox::itemBoxClickedSub() {
    if (!waitingForBoxClick()) return;
    mcFinger.setVisible(false);
    turnTo(Status::Open);
    soundM->createSound("openBox");
}

/// What is in it wants to get out, the better the more.
void OpeningBox::rattle(double degrees) {
    const double turn = (_ticks % 2 ? 1 : -1) * degrees;
    _box->setRotation(turn);
    _reflection->setRotation(-turn);
}

void OpeningBox::open() {
    if (_ticks == 1 && _highestRarity > 0) _box->child("mcOuterGlow").operator Clip&().setVisible(true);
    constexpr double PART = 0.1;
    // The lid covers a tenth of what is left in each tick, so it slows down and would never quite
    // arrive. From 32 it takes about 33 ticks to come within 1, then it is set in place.
    const double left = _lid->y() - _lidTargetY;
    if (left > 1) {
        _lid->moveBy(0, -left * PART);
        return rattle(0.8 + 0.4 * _highestRarity);
    }
    _lid->setY(_lidTargetY);
    rattle(0);
    turnTo(Status::ShootCards);
}

void OpeningBox::shootCards() {
    constexpr uint32_t TICKS_PER_CARD = 3, TICKS_BEFORE_CARDS = 15;
    // Cards leave at ticks 1, 4, 7 and so on. With 5 cards the last one goes at 13, the cards on
    // the table are made at 20 and the box shrinks from 21 on.
    if (_flyingCards.size() < _count && _ticks == 1 + TICKS_PER_CARD * _flyingCards.size()) shootCard();
    mcBoxGlow.setScale(std::max(mcBoxGlow.scaleX() - 0.1, SMALLEST));
    if (mcBoxGlow.scaleX() <= 0.1) mcBoxGlow.setVisible(false);
    constexpr double UP = 50, GONE = -600;
    for (const auto& card : _flyingCards) {
        if (card->y() > GONE) card->moveBy(0, -UP);
        if (card->y() <= GONE) card->setVisible(false);
    }
    if (_ticks == TICKS_BEFORE_CARDS + _count) _screen.cards.createItemCards();
    if (_ticks > TICKS_BEFORE_CARDS + _count) shrink();
}

void OpeningBox::shootCard() {
    constexpr double SCALE_OF_CARD = 0.55, APART = 25;
    const size_t index = _flyingCards.size();
    const auto rarity = dataM->itemsDB[_screen.itemIDs[index]]->specialStatusForDisplay();
    const auto card = makeClip("grpItemCardBack" + std::to_string(rarity <= 4 ? rarity : 0));
    card->setScale(SCALE_OF_CARD);
    const uint32_t most = _screen.cards.layout().cardsPerRow();
    // Centres a row around the holder's origin: with 5 to a row the middles lie at -50, -25, 0, 25
    // and 50, and a sixth card starts again at -50.
    card->setX(double(index % most) * APART - (most - 1) * APART / 2 - card->width() / 2);
    _box->child("mcCardsHolder").operator Clip&().addChild(card);
    _flyingCards.push_back(card);
    soundM->createSound("cardFire");
}

void OpeningBox::shrink() {
    _box->setScale(_box->scaleX() - SMALLEST);
    // The reflection's scaleY is -1 since the landing, so adding brings it towards zero as well.
    _reflection->setScale(_reflection->scaleX() - SMALLEST, _reflection->scaleY() + SMALLEST);
    if (_box->scaleX() > SMALLEST) return;
    _box->setVisible(false);
    _reflection->setVisible(false);
    mcBoxReflectionCover.setVisible(false);
    _screen.mcSkipAnimationMouseHitArea.setVisible(false);
    _isActive = false;
}

void OpeningBox::skip() {
    // A fortune box shows its raffle to the end. _isActive is tested first, as there is no _box
    // before start().
    if (!_isActive || isFortuneBox()) return;
    _isActive = false;
    _wasSkipped = true;
    for (Node* part : std::initializer_list<Node*>{_box.get(), _reflection.get(), &mcBoxGlow, &mcBoxReflectionCover, &mcFinger})
        part->setVisible(false);
    _screen.cards.createItemCards();
}

// The running light of the fortune box ends at the one of the best prize.

void OpeningBox::startRaffle() {
    turnTo(Status::Raffle);
    const int best = int(_highestRarity);
    constexpr int ROUNDS = 19;
    const auto plan = make<TweenPlan>(&_screen);
    // The count ends on the light before the best one, so that the best comes next: for 2, (19 +
    // 2) % 4 = 1.
    plan->add(
        0, tween(*_box, &_screen).seconds(3.2).ease(Ease::sineOut).count(0, ROUNDS + best, [this](int light) { flashLight(light % 4); }));
    plan->add(3.7, [this, best] {
        fadeLight("mcDark", best, 0, 0.2);
        fadeLight("mcSpark", best, 1, 0.2);
    });
    plan->add(3.9, [this, best] {
        fadeLight("mcFlare", best, 1, 0.2);
        fadeLight("mcFlare", best, 0, 0.2, 0.2);
    });
    plan->add(4.3, [this] { _status = Status::WaitBeforeOpen; }); // the ticks have gone on, so it opens at once
    plan->play();
}

// One light on for a moment: dark and spark swap within 0.15 seconds and swap back from 0.2 on, so
// it is over after 0.35.
void OpeningBox::flashLight(int number) {
    constexpr double FADES = 0.15, STAYS = 0.2;
    fadeLight("mcDark", number, 0, FADES);
    fadeLight("mcSpark", number, 1, FADES);
    fadeLight("mcDark", number, 1, FADES, STAYS);
    fadeLight("mcSpark", number, 0, FADES, STAYS);
}

void OpeningBox::fadeLight(std::string_view kind, int number, double alpha, double seconds, double delay) {
    Clip* lamp = _box->optionalChild(std::string(kind) + std::to_string(number));
    if (lamp) tween(*lamp, &_screen).delay(delay).seconds(seconds).to(ALPHA, alpha);
}
