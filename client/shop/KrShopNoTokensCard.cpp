/*
 * Fits the translated reason into a height of 120 and centres it by the height that results.
 */
#include "client/common/KrClip.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/text/TextField.h"

/// Beside the film that brings some: why nobody sells tokens.
class KrShopNoTokensCard final : public KrClip {
public:
    KrShopNoTokensCard() {
        constexpr double ROOM = 120, MIDDLE = 216;
        TextField& txtReason = child("txtReason");
        const double height = updateTextAndFit(txtReason, KrLanguageManager::gi()->getText("buyTokens_notSold"), ROOM);
        // A text 100 high starts at 166.
        placeRows(txtReason, MIDDLE - height / 2);
    }
};

namespace {
const ClipClass<KrShopNoTokensCard> KR_SHOP_NO_TOKENS_CARD;
}
