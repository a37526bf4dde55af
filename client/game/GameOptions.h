#pragma once

#include "client/common/ManagerArea.h"

/// Speed, autopilot and effects, as the player has chosen or the server forces them.
class GameOptions final : public ManagerArea {
public:
    void forgetPlayer() override; ///< what applies to missions; the rest comes with the next player

    static constexpr uint32_t GENERAL_SPEED_RATIO_NORMAL = 1, GENERAL_SPEED_RATIO_DOUBLE = 2;

    uint32_t generalSpeedRatio() const; ///< the one in force
    void setGeneralSpeedRatio(uint32_t ratio) { _generalSpeedRatio = ratio; }
    void setGeneralSpeedRatioAsNormal(bool rememberInCampaign = true);
    void setGeneralSpeedRatioAsDouble(bool rememberInCampaign = true);
    void setPVPAndReplaysDoubleSpeed();
    void removePVPAndReplaysDoubleSpeed();
    bool shouldForceDoubleSpeed() const;
    uint32_t lastGeneralSpeedRatioInCampaign = GENERAL_SPEED_RATIO_NORMAL;

    bool userAutopilot = false;
    bool lastUserAutopilotInCampaign = false;
    bool isAutopilotAllowed(bool strictTutorial = false) const;
    void setUserAutopilotOn(bool rememberInCampaign = true);
    void setUserAutopilotOff(bool rememberInCampaign = true);

    bool breathingEffect = true;
    bool seeOpponentPerks = true;
    bool clipParticleEffects = true;
    int32_t clipParticleEffectsLevel = 1;
    double clipParticleEffectsRatio = 0.25; ///< how many of the particles are made
    void refreshClipParticlesRatio();       ///< from the level

    std::string unsavedSettings;       ///< those that the player has changed, until the server has them
    uint32_t unsavedSettingsOwner = 0; ///< who may come back by a new login

    /// Missions are played without walking over their base map.
    bool useHiddenBaseMap() const;
    bool isMandatoryMissionMapObject(std::string_view code) const; ///< stays on a hidden map

private:
    void chooseSpeed(uint32_t ratio, bool rememberInCampaign);
    void chooseAutopilot(bool on, bool rememberInCampaign);
    uint32_t _generalSpeedRatio = GENERAL_SPEED_RATIO_NORMAL;
};
