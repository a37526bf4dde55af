/*
 * Fills a card with the translated benefits of premium access as soon as it is built. Each text
 * goes through write, which puts it into its field and then swaps the field for a bitmap, so the
 * card is meant for texts that don't change afterwards.
 */
#include "client/common/KrClip.h"
#include "client/common/ManagerAccess.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/TextUtils.h"

namespace {
constexpr std::string_view ARENA_BONUS = "\u200E+50% ", CAMPAIGN_BONUS = "20"; // the mark keeps Arabic from turning the figure round
}

/// The first card beside the premium packages: what they bring.
class KrShopPremiumInfoCard final : public KrClip, ManagerAccess {
public:
    KrShopPremiumInfoCard() {
        generateSingletonClassesPointers();
        // The split gives two rows, joined again below with an explicit break.
        const auto [first, second] = TextUtils::splitStringToTwoLines(getSpecificText("premiumAccount_addFree"));
        write("txtTitle", getSpecificText("premiumAccount_title"));
        write("txtAddFree", first + "<BR>" + second);
        write("txtArenaBonusesTitle", getSpecificText("premiumAccount_arenaBonuses"));
        write("txtArenaCoinsBonus", std::string(ARENA_BONUS) + getSpecificText("general_arenaCoins"));
        write("txtArenaXPBonus", std::string(ARENA_BONUS) + "XP");
        write("txtArenaGoldBonus", std::string(ARENA_BONUS) + getSpecificText("globalShop_gold"));
        // The translation places the figure itself through its %VALUE% mark, unlike the arena
        // lines, where the bonus stands in front.
        write("txtCampaignBonus",
              TextChanges::replaceStringInText(getSpecificText("premiumAccount_campaignBonus"), "%VALUE%", CAMPAIGN_BONUS));
    }

private:
    void write(std::string_view field, std::string_view text) {
        TextField& written = child(field);
        updateTextInBox(written, text);
        // Comes after the text, since the bitmap is made from the filled field.
        ImageUtils::swapTextFieldWithBitMap(written, *this);
    }
};

namespace {
const ClipClass<KrShopPremiumInfoCard> KR_SHOP_PREMIUM_INFO_CARD;
}
