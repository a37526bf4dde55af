/*
 * Fills the player's two offer slots from the server's packs, or the first one from a product name
 * with price and count factors. Both start as empty packs rather than null, so readers can look at
 * packID at once. A pack made from a product keeps its slot against later server packs.
 */
#include "client/shop/offers/PlayerStarterPacks.h"

#include "client/game/KrDataManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/utils/OvLogger.h"

namespace {
// The server's pack with how far its offer has come.
Ref<KrStarterPackData> offeredPack(const Value& serverPack) {
    auto pack = make<KrStarterPackData>(serverPack);
    // The constructor leaves these two out, as it does the price, which
    // Offers::updateProfileStarterPackData can fill in.
    pack->starterPackStatus = serverPack["starterPackStatus"].toUint();
    pack->starterPackStartDate = serverPack["starterPackStartDate"].toReal(0);
    return pack;
}

// "tokens500": that token package, with more or fewer tokens.
Ref<KrStarterPackData> tokensPack(uint32_t tokens, double countFactor) {
    for (const auto& package : KrDataManager::gi()->shopTables->allTokenPackages) {
        // Packages with a starterPackID belong to packs and are passed over.
        if (package->tokens != tokens || package->starterPackID != 0) continue;
        auto pack = make<KrStarterPackData>();
        pack->price = package->price;
        pack->tokenPackageID = package->packageID;
        // Rounded up: 250 tokens at a factor of 1.15 give 288, at the package's usual price.
        pack->bonusTokens = toUint32(std::ceil(tokens * countFactor));
        return pack;
    }
    return nullptr;
}

// "buyGacha5": a box of that kind at another price.
Ref<KrStarterPackData> boxPack(int32_t gachaMachineID, double priceFactor) {
    const auto machine = KrDataManager::gi()->shopTables->gachaMachinesDB[gachaMachineID];
    // Kinds other than 2 and 5 make no offer, even when the table has them.
    if (!machine || (gachaMachineID != 2 && gachaMachineID != 5)) return nullptr;
    auto pack = make<KrStarterPackData>();
    pack->boostID = uint32_t(gachaMachineID);
    pack->boostAmount = 1;
    pack->priceType = KrStarterPackData::PRICE_TYPE_TOKENS;
    // A cost of 90 at a factor of 0.75 becomes 68, a bare number because the price is in tokens.
    pack->price = numberText(std::ceil(machine->costTokens * priceFactor));
    return pack;
}

// Tokens use only the count factor, boxes only the price factor. What comes after the keyword's
// length is read as the number, as the 5 of "buyGacha5".
Ref<KrStarterPackData> packOfProduct(std::string_view product, double priceFactor, double countFactor) {
    constexpr std::string_view TOKENS = "tokens", BOX = "buyGacha";
    if (product.find(TOKENS) != product.npos) return tokensPack(Value(product.substr(TOKENS.size())).toUint(), countFactor);
    if (product.find(BOX) != product.npos) return boxPack(Value(product.substr(BOX.size())).toInt(), priceFactor);
    return nullptr;
}
}

PlayerStarterPacks::PlayerStarterPacks()
    : starterPackData(make<KrStarterPackData>()), postMythicalStarterPackData(make<KrStarterPackData>()) {}
PlayerStarterPacks::~PlayerStarterPacks() = default;

void PlayerStarterPacks::setStarterPackData(const Value& serverPack) {
    if (starterPackData->isGameOfWhalesOffer())
        OvLogger::log("GOW Starter pack already exists, ignoring TQ starter pack");
    else
        starterPackData = offeredPack(serverPack);
}

void PlayerStarterPacks::setPostMythicalStarterPackData(const Value& serverPack) { postMythicalStarterPackData = offeredPack(serverPack); }

void PlayerStarterPacks::createStarterPackDataOverride(std::string_view product, double priceFactor, double countFactor, uint32_t startDate,
                                                       uint32_t duration) {
    const auto pack = packOfProduct(product, priceFactor, countFactor);
    if (!pack) {
        OvLogger::log("Warning: could not create GameOfWhales for " + std::string(product));
        return;
    }
    pack->packID = KrStarterPackData::GAME_OF_WHALES_OFFER_PACK_ID;
    pack->starterPackStartDate = startDate;
    pack->offerDuration = duration;
    const double now = KrDataManager::gi()->currentTime();
    // An offer from 1000 for 600 seconds passes from 1000 up to and including 1600. The earlier
    // pack stays in place until this check is passed.
    if (pack->starterPackStartDate > now || pack->starterPackEndDate() < now) {
        OvLogger::log("Warning: could not create GameOfWhales offer because it is not scheduled properly");
        return;
    }
    starterPackData = pack;
}
