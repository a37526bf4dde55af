#pragma once

#include "client/common/ManagerArea.h"

#include <vector>

class KrBaseScreen;
class KrItemCard;
class Node;

/// Which screens a touch can reach, and whether the pointer is on something of theirs, wherever that is shown.
class TouchTargets : public ManagerArea {
public:
    std::vector<std::string_view> getTargetScreens() const; ///< the last one is the top-most
    bool isInReach(std::string_view screenName) const;      ///< it is one of them

    /// The member of a screen, when the pointer is on it and it takes touches now. "mcTQTV.mcHitAreaGeneral" lies in another member.
    /// Names that a screen lacks are never hit.
    Node* getMemberInCoordinates(std::string_view screenName, std::string_view memberName) const;
    bool isInCoordinates(const Node& node) const; ///< on its box, all edges included, whether it takes touches or not
    bool isItemCardInCoordinates(const KrItemCard& card) const;

private:
    static Node* findMember(const KrBaseScreen& screen, std::string_view name);
    static bool takesTouch(const KrBaseScreen& screen, const Node& member);
};
