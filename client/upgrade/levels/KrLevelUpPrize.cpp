/*
 * Builds one row from an icon with a text or a number, and writes its entrance and exit into a
 * plan that the caller plays. setContent comes first, because addShow looks at the stored amount
 * to decide whether a count follows. Both addShow and addHide return the second at which the row
 * is done, so rows can be chained.
 */
#include "client/upgrade/levels/KrLevelUpPrize.h"

#include "client/utils/TextUtils.h"

namespace {
constexpr double PART_SECONDS = 0.2, COUNT_SECONDS = 0.3, WAY = 50;
}

KrLevelUpPrize::KrLevelUpPrize() {
    if (Node* indicator = optionalChild("mcRewardEventBonusIndicator")) indicator->setVisible(false);
}

void KrLevelUpPrize::setContent(const Ref<Clip>& icon, double amount, std::string_view text) {
    const Rect box = icon->ownBounds();
    // The box is measured unscaled: 200 high against a sizer of 50 gives a scale of 0.25.
    icon->setScale(mcIconSizer.height() / box.height);
    // Puts the icon's middle on the holder's origin, so that it grows from its centre. With x 10,
    // width 100 and scale 0.5, the position is -30.
    icon->setPosition(-(box.x + box.width / 2) * icon->scaleX(), -(box.y + box.height / 2) * icon->scaleY());
    mcIconHolder.addChild(icon);
    _amount = amount;
    updateTextAndFormat(txtAmount, amount == NO_AMOUNT ? text : "0");
}

void KrLevelUpPrize::showAmount(int amount) { updateTextAndFormat(txtAmount, TextUtils::getNumberWithComma(amount)); }

double KrLevelUpPrize::addShow(TweenPlan& plan, double at) {
    for (Node* part : {&mcLeft, &mcRight, &mcBg, static_cast<Node*>(&txtAmount)}) part->setAlpha(0);
    mcIconHolder.setScale(0);
    // Read before the parts move outwards, since the tweens must lead back to these places.
    const double left = mcLeft.x(), right = mcRight.x();
    mcLeft.moveBy(-WAY, 0);
    mcRight.moveBy(WAY, 0);
    plan.add(at, tween(mcLeft, this).seconds(PART_SECONDS).to(X, left).to(ALPHA, 1));
    plan.add(at, tween(mcRight, this).seconds(PART_SECONDS).to(X, right).to(ALPHA, 1));
    plan.add(at, tween(mcBg, this).seconds(PART_SECONDS).to(ALPHA, 1));
    plan.add(at + PART_SECONDS, tween(mcIconHolder, this).seconds(PART_SECONDS).ease(Ease::backOut).to(SCALE, 1));
    plan.add(at + PART_SECONDS, tween(txtAmount, this).seconds(PART_SECONDS).to(ALPHA, 1));
    // A row begun at 1.1 is over at 1.5 with a text, and at 1.8 when it counts.
    if (_amount == NO_AMOUNT) return at + 2 * PART_SECONDS;
    plan.add(at + 2 * PART_SECONDS,
             tween(*this, this).seconds(COUNT_SECONDS).count(0, _amount, [this](int amount) { showAmount(amount); }));
    return at + 2 * PART_SECONDS + COUNT_SECONDS;
}

double KrLevelUpPrize::addHide(TweenPlan& plan, double at) {
    plan.add(at, tween(mcLeft, this).seconds(PART_SECONDS).by(X, WAY).to(ALPHA, 0));
    plan.add(at, tween(mcRight, this).seconds(PART_SECONDS).by(X, -WAY).to(ALPHA, 0));
    for (Node* part : {&mcBg, static_cast<Node*>(&mcIconHolder), static_cast<Node*>(&txtAmount)})
        plan.add(at, tween(*part, this).seconds(PART_SECONDS).to(ALPHA, 0));
    // The captured Ref keeps the row alive until then, though the screen has dropped it from its
    // list.
    plan.add(at + PART_SECONDS, [row = Ref<Node>(this)] { row->removeFromParent(); });
    return at + PART_SECONDS;
}
