/*
 * Fills a package from its built-in row, storing the token price and the ratios twice, so that a
 * later change to the current values can be undone from the standing ones.
 */
#include "client/shop/KrBoostData.h"

#include "client/shop/Boosts.h"
#include "client/texts/KrLanguageManager.h"

void KrBoostData::initialize(const BoostRow& row) {
    boostID = row.boostID;
    // The text is looked up once and stored, so the name stays in the language that was set at
    // this moment.
    boostName = row.nameIsTextKey ? KrLanguageManager::gi()->getText(row.name) : std::string(row.name);
    type = row.type;
    costTokens = costTokensDefault = row.costTokens;
    durationInSeconds = row.durationInSeconds;
    costGold = row.costGold;
    goldAddonPerLevel = row.goldAddonPerLevel;
    itemID = row.itemID;
    bonusGold = row.bonusGold;
    amount = row.amount;
    levelDifference = row.levelDifference;
    ratioRare = ratioRareDefault = row.ratios.rare;
    ratioEpic = ratioEpicDefault = row.ratios.epic;
    ratioLegendary = ratioLegendaryDefault = row.ratios.legendary;
    ratioMythical = ratioMythicalDefault = row.ratios.mythical;
    ratioNewMythical = ratioNewMythicalDefault = row.ratios.newMythical;
    ratioPowerKit = row.ratioPowerKit;
    itemType = row.itemType;
}

void KrBoostData::resetPriceAndRatios() {
    costTokens = costTokensDefault;
    // Ratios matter for random items only; other packages are done once their token price is back.
    if (type != "randomItems") return;
    ratioRare = ratioRareDefault;
    ratioEpic = ratioEpicDefault;
    ratioLegendary = ratioLegendaryDefault;
    ratioMythical = ratioMythicalDefault;
    ratioNewMythical = ratioNewMythicalDefault;
}
