#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/Singleton.h"
#include "client/tutorial/TutorialAccount.h"
#include "client/tutorial/TutorialSteps.h"

class KrLevelUpData;
class Node;

/// Leads a new player through the first steps, and says what may be touched meanwhile; reached as `tutorialM`.
class KrTutorialManager final : public Object,
                                public Singleton<KrTutorialManager>,
                                public HoldsPlayerData,
                                public TutorialSteps,    // what to equip and to upgrade
                                public TutorialAccount { // the name, and the account afterwards
public:
    void forgetPlayer() override;

    static constexpr int32_t TUTORIAL_LEVEL_NOT_SET = 0, TUTORIAL_LEVEL_MECH1 = 1, TUTORIAL_LEVEL_LONE_BATTLE1 = 2,
                             TUTORIAL_LEVEL_MECH2 = 3, TUTORIAL_LEVEL_LONE_BATTLE2 = 4, TUTORIAL_LEVEL_MECH3 = 5,
                             TUTORIAL_LEVEL_MISSION1 = 6, TUTORIAL_LEVEL_SHOP1 = 7, TUTORIAL_LEVEL_MECH4 = 8, TUTORIAL_LEVEL_MISSION2 = 9,
                             TUTORIAL_LEVEL_MECH5 = 10, TUTORIAL_LEVEL_FUSION = 11, TUTORIAL_LEVEL_MISSION3 = 12,
                             TUTORIAL_LEVEL_CHOOSE_NAME = 13, TUTORIAL_LEVEL_COMPLETED = 14;
    static constexpr uint32_t TUTORIAL_DESTINATION_NONE = 0, TUTORIAL_DESTINATION_MECH = 1, TUTORIAL_DESTINATION_FUSION = 2,
                              TUTORIAL_DESTINATION_SHOP = 3, TUTORIAL_DESTINATION_LONE_BATTLE = 4, TUTORIAL_DESTINATION_MISSION = 5,
                              TUTORIAL_DESTINATION_BASE = 6;

    KrTutorialManager();
    ~KrTutorialManager() override;
    void initialize();

    bool isTutorialActive() const { return getTutorialDestination(true) != TUTORIAL_DESTINATION_NONE; }
    uint32_t getTutorialDestination(bool ignoreBase = false) const;
    void setTutorialLevel(int32_t level, std::string_view label = "", bool force = false); ///< only ever higher, unless forced
    void reviveTutorialLastState();
    Ref<KrLevelUpData> calcLevelUp(int32_t xpGain) const; ///< what a local reward brings during the tutorial
    void printTutorialState() const;                      ///< to the debug output, as the next
    void traceTutorialDestination() const;

    // What may be clicked.
    Ref<Node> onlyClickableClip; ///< it and what lies in it; everything when there is none
    Ref<Clip> invisibleClip;     ///< as the only clickable one it forbids all clicks
    bool isAllowedToClickOnClip(const Node* target) const;
};
