#pragma once

#include "client/common/KrBaseClass.h"

/// Something that a pack holds, and how much of it, in the light of its rarity. That counts from 1 here: 2 is rare, 5 mythical, and what is
/// common has the light of the rare.
class KrStarterPackBundleItem final : public KrBaseClass {
public:
    static constexpr std::string_view RESOURCE_GOLD = "gold", RESOURCE_TOKENS = "tokens", RESOURCE_BATTLE_CREDITS = "battleCredits",
                                      RESOURCE_ARENA_COINS = "arenaCoins", RESOURCE_CLAN_COINS = "clanCoins", RESOURCE_NUKES = "nukes";

    KrStarterPackBundleItem();
    void initializeResource(std::string_view resource, uint32_t amount, int32_t rarity);
    void initializeItem(int32_t itemID, uint32_t amount, int32_t rarity, bool clickable = true);
    void initializeItemBox(int32_t boxID, uint32_t amount, int32_t rarity);

private:
    void show(uint32_t amount, int32_t rarity, std::string_view style);
    void clicked();

    Clip &mcFrame = child("mcFrame"), &mcIcons = child("mcIcons"), &mcBackground = child("mcBackground");
    TextField &txtItemValue = child("txtItemValue"), &txtResourceValue = child("txtResourceValue");
    Node &mcSizer_item = child("mcSizer_item"), &mcHitArea = child("mcHitArea");
    Container& mcItemHolder = child("mcItemHolder");
    int32_t _itemID = 0;
};
