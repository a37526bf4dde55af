#include "client/items/ItemRarityResolver.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/ColourText.h"

/// What a raid is, in seven sentences.
class KrScreenRaidRules final : public KrBaseScreen {
public:
    void initialize() override;

private:
    TextField& txtRules = child("txtRules");
};

namespace {
const ScreenClass<KrScreenRaidRules> KR_SCREEN_RAID_RULES;
}

void KrScreenRaidRules::initialize() {
    constexpr int RULES = 7;
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("raid");
    std::string text = coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, getScreenText("rulesTitle")) + "<BR>";
    for (int rule = 1; rule <= RULES; ++rule) text += "<BR>- " + getScreenText("rulesRule" + std::to_string(rule));
    updateTextInBox(txtRules, text);
}
