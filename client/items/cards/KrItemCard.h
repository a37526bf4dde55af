#pragma once

#include "client/common/KrBaseClass.h"

class KrItem;
class KrItemData;

/// A card out of an item box, around its origin. The screen says where it lies and when it turns over; the card shows its item, and shines.
class KrItemCard final : public KrBaseClass {
public:
    static constexpr uint32_t EXTRA_CARD = 100; ///< the rarity of one whose item is still unknown

    KrItemCard();
    ~KrItemCard() override;
    void initialize(int32_t itemID, bool isBackVisible, bool isFrontVisible); ///< without an item, 0, it is the extra card
    void addCardItemAndTexts(int32_t itemID);
    void removeMe();

    // Its size, whatever moves on it.
    double fixedWidth() const { return mcMouseHitArea.width(); }
    double fixedHeight() const { return mcMouseHitArea.height(); }

    bool isEpic() const { return rarity == 2; }
    bool isLegendary() const { return rarity == 3; }
    bool isMythical() const { return rarity == 4; }
    bool isEpicOrBetter() const { return isEpic() || isLegendaryOrBetter(); }
    bool isLegendaryOrBetter() const { return isLegendary() || isMythical(); }

    void turnFaceUp(); ///< what the turning shows at its half
    bool isBackVisible() const { return mcCardBack && mcCardBack->isVisible(); }

    // Light.
    void activateLightEffect(double delay = 0); ///< sweeps over it once
    void addOuterGlow();
    void removeOuterGlow(); ///< for good
    void switchOuterGlowToFrontMask();
    void activateItemInnerGlow();
    // Motion.
    void activateRotation(uint32_t degrees); ///< swings to and fro, less each time
    void activateItemAnimation();            ///< the item floats

    uint32_t rarity = 0;     ///< as it is displayed
    double glowCounter = -1; ///< ticks until the next sweep of light
    double targetXPos = 0, targetYPos = 0;
    Ref<Clip> mcCardBack, mcCardFront;

private:
    void showBack(bool isVisible);
    void showItem(const KrItemData& item, const Ref<Clip>& picture);
    void showTexts(const KrItemData& item);
    void swing(int32_t degrees);

    Node& mcMouseHitArea = child("mcMouseHitArea");
    Node& mcSizer_item = child("mcSizer_item");
    Clip& mcItemHolder = child("mcItemHolder");
    Clip& mcInnerGlowHolder = child("mcInnerGlowHolder");
    Clip& mcCardBackHolder = child("mcCardBackHolder");
    Clip& mcCardFrontHolder = child("mcCardFrontHolder");
    Clip& mcFrontOuterGlowHolder = child("mcFrontOuterGlowHolder"); // masked, so that the item stays clear
    Clip& mcLightEffect;
    TextField& txtName = child("txtName");
    TextField& txtDescription = child("txtDescription");
    TextField& txtBonus = child("txtBonus");
    TextField& txtRarity = child("txtRarity");

    std::vector<Ref<Clip>> _outerGlows;
    Ref<Clip> _innerGlow;
    Ref<KrItem> _item;
    bool _startsFaceUp = false;
    bool _isRemoved = false;
};
