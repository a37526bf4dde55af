#pragma once

#include "client/screens/ScreenSubject.h"

#include <array>

class Clip;
class Container;
class KrBar;
class KrItemData;
class KrMechBattleData;
class KrRoundBar;
class Node;
class TextField;

/// A side of the upper bar: who fights there, and how the mech stands. The right one mirrors the left.
///
/// Bars that are told to animate move to their new fill, others jump.
class BattlePlayerPanel final : public ScreenSubject {
public:
    BattlePlayerPanel(KrBaseScreen& bar, uint32_t side);
    void initialize();
    void clearTexts();
    void setMechShown(bool shown); ///< name, rank and picture stay

    // How the mech stands.
    void showHP(const KrMechBattleData& mech, bool animate);
    void showEnergy(const KrMechBattleData& mech, bool animate);
    bool showHeat(const KrMechBattleData& mech, bool animate); ///< answers whether it is close to overheating
    void showBullets(const KrMechBattleData& mech);
    void showRockets(const KrMechBattleData& mech);
    void showResistance(const KrMechBattleData& mech, size_t number); ///< what its step does to it counts; from 0
    void blinkResistance(size_t number);
    void showAP(uint32_t playerID);

    // Who fights there.
    void showName(uint32_t playerID);
    void showRank(uint32_t playerID);
    void removeRank();
    void showAvatar(const Ref<KrMechBattleData>& mech); ///< the clan's flag, or the torso of the mech on the field
    void removeAvatar();

private:
    uint32_t playerID() const;
    std::string nameColourOf(uint32_t playerID) const;
    std::string clanFlag() const; ///< "" for none
    std::string pictureOf(const KrItemData& torso) const;
    uint32_t colourOfTorso(const KrMechBattleData& mech) const;

    KrBaseScreen& bar;
    const uint32_t side;
    KrBar &HP, &energy, &heat;
    KrRoundBar &bullets, &rockets;
    TextField &txtName, &txtHP, &txtEnergy, &txtHeat, &txtBullets, &txtRockets, &txtLevel;
    std::array<Clip*, 3> AP, resistances;
    Clip& overheat;
    Node &HPIcon, &energyIcon, &heatIcon, &bulletsIcon, &rocketsIcon;
    Node &avatarSizer, &rankSizer;
    Container &mcAvatarsHolder, &mcRanksHolder;
    Ref<Clip> _avatar, _rank;
};
