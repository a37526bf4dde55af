#pragma once

#include "client/common/KrBaseClass.h"
#include "client/items/KrInventoryTileListItem.h"

#include <vector>

/// A row of a content pack: a title, or the items of one chain by rarity. Items are made when they first come into view.
class KrContentPackLibraryPackRow : public KrBaseClass {
public:
    KrContentPackLibraryPackRow() { generateSingletonClassesPointers(); }
    void setTitle(std::string_view text);                        ///< where the design has room for one
    void setItems(const std::vector<int32_t>& ids, bool locked); ///< once; locked ones are shown as shadows
    void showMe();
    void hideMe();
    int32_t getItemIDAt(double x) const; ///< the one that the name beside them belongs to, too; -1 elsewhere

private:
    void showName();

    TextField* txtTitle = optionalChild("txtTitle");
    TextField* txtName = optionalChild("txtName");
    Node* mcItemSizer = optionalChild("mcItemSizer");
    Clip* mcBackground = optionalChild("mcBackground");
    std::vector<int32_t> _itemIDs;
    std::vector<Ref<KrInventoryTileListItem>> _tiles;
    bool _isLocked = false;
};

class KrContentPackLibraryPackPackTitle final : public KrContentPackLibraryPackRow {}; ///< "Armory level 2"
class KrContentPackLibraryPackRowTitle final : public KrContentPackLibraryPackRow {};  ///< "Torsos"
class KrContentPackLibraryPackRowItemChain final : public KrContentPackLibraryPackRow {};
