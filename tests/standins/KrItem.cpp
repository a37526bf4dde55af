/*
 * Lets items be made and destroyed; removeMe leaves them where they are.
 */
#include "client/mobiles/items/KrItem.h"

#include "runtime/display/PictureNode.h"

KrItem::KrItem() = default;
KrItem::~KrItem() = default;
void KrItem::removeMe() {}
