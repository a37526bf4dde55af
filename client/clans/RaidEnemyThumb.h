#pragma once

#include "client/common/KrBaseClass.h"
#include "client/mech/KrMechStructure.h"

class KrMechView;
class KrMechViewManualColors;

/// An opponent on the ground of a mission: up to three mechs, one behind the other and mirrored below them, or the picture of a boss.
class RaidEnemyThumb final : public KrBaseClass {
public:
    RaidEnemyThumb();
    ~RaidEnemyThumb() override;

    /// Mechs of catalogue items; without colours they have their items' own.
    void initialize_mechView(const std::vector<Ref<KrMechStructure>>& structures, const Ref<KrMechViewManualColors>& manualColors,
                             uint32_t amount, uint32_t themeID, bool enlarged, bool hideAmount = false);
    void initialize_avatarThumb(std::string_view avatarName, uint32_t colorID, uint32_t themeID);
    void triggerMech(); ///< every tick, if the mechs are to breathe

private:
    void showGround(uint32_t themeID, const std::string& amount);
    Ref<KrMechView> buildView(size_t index, const KrMechStructure& structure, const Ref<KrMechViewManualColors>& manualColors,
                              bool isReflection, bool enlarged);
    void place(const Ref<KrMechView>& view, size_t index, bool isReflection, bool enlarged);
    void removeMechViews();

    Container& mcMechHolder = child("mcMechHolder");
    Container& mcMechReflectionHolder = child("mcMechReflectionHolder");
    Node& mcAmountBackground = child("mcAmountBackground");
    TextField& txtAmount = child("txtAmount");
    Node& mcSizer = child("mcSizer"); // the box of a boss's picture
    Clip& mcMissionBackground = child("mcMissionBackground");

    size_t _totalMechs = 0;
    std::vector<Ref<KrMechView>> mechViews, mechViewReflections;
};
