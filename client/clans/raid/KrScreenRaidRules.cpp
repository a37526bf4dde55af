/*
 * Shows the title and the numbered rules of the raid as one list.
 */
#include "client/kit/widgets/RuleList.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"

/// What a raid is, in seven sentences.
class KrScreenRaidRules final : public KrBaseScreen {
public:
    void initialize() override;

private:
    RuleList& txtRules = child("txtRules");
};

namespace {
const ScreenClass<KrScreenRaidRules> KR_SCREEN_RAID_RULES;
}

void KrScreenRaidRules::initialize() {
    constexpr int RULES = 7;
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("raid");
    std::vector<std::string> rules;
    // The text keys count from 1, rulesRule1 to rulesRule7. A further rule needs a text with the
    // next number and a higher RULES.
    for (int rule = 1; rule <= RULES; ++rule) rules.push_back(getScreenText("rulesRule" + std::to_string(rule)));
    txtRules.show(getScreenText("rulesTitle"), rules);
}
