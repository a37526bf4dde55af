/*
 * Defines construction and destruction where KrItemData is a complete type.
 */
#include "client/managers/data/ItemCatalogues.h"

#include "client/data/KrItemData.h"

ItemCatalogues::ItemCatalogues() = default;
ItemCatalogues::~ItemCatalogues() = default;
