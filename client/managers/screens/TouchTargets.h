#pragma once

#include "client/common/ManagerAccess.h"

#include <vector>

class KrButtonBattle;
class KrButtonEmote;
class KrItemCard;
class KrMultiplayerLadderChatAlert;
class KrTileListItem;
class Node;
class TextField;

/// Which screens a touch can reach, and whether the pointer is on something of theirs. Offsets are added to where a thing is.
class TouchTargets : protected virtual ManagerAccess {
public:
    std::vector<std::string_view> getTargetScreens() const; ///< the last one is the top-most

    bool isSpriteInCoordinates(const Node* sprite, double offsetX = 0, double offsetY = 0) const;
    bool isClipInCoordinates(const Node* clip, double offsetX, double offsetY) const; ///< its drawn bounds, right and bottom edge outside

protected:
    bool isButtonInCoordinates(std::string_view screenName, std::string_view buttonName) const;
    bool isButtonInCoordinates_screenNotOnZeroCoords(std::string_view screenName, std::string_view buttonName) const;
    bool isBattleButtonInCoordinates(const KrButtonBattle* button, double offsetX, double offsetY) const;
    bool isEmoteButtonInCoordinates(const KrButtonEmote* button, double offsetX, double offsetY) const;
    bool isTileListItemInCoordinates(const KrTileListItem* tile, double offsetX = 0, double offsetY = 0) const;
    bool isItemCardInCoordinates(const KrItemCard* card) const;
    bool isChatAlertInCoordinates(const KrMultiplayerLadderChatAlert* alert) const;
    bool isTextFieldInCoordinates(const TextField* field, double offsetX, double offsetY) const;
};
