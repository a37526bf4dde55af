#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;
class KrPlayerProfile;

/// The settings panel of a battle: music, sound, and how much moves. What is changed counts at once and is sent when the panel closes.
class KrScreenBattleOptions final : public KrBaseScreen {
public:
    KrScreenBattleOptions();
    ~KrScreenBattleOptions() override;
    void refreshScreen() override;
    void backClicked() override { removeMe(); }
    void notifyRemoved() override;

    void breathingOnClicked() { setBreathing(true); }
    void breathingOffClicked() { setBreathing(false); }
    void particlesMinusClicked() { changeParticles(-1); }
    void particlesPlusClicked() { changeParticles(1); }
    void musicOnClicked() { setMusic(true); }
    void musicOffClicked() { setMusic(false); }
    void soundOnClicked() { setSound(true); }
    void soundOffClicked() { setSound(false); }
    void performanceClicked(const std::string& mode); ///< for staff: how often the program ticks, and how fast it seems

private:
    KrPlayerProfile& user() const;
    void setTexts() override;
    void createButtons();
    void refreshButtons();
    void setBreathing(bool on);
    void changeParticles(int32_t change);
    void setMusic(bool on);
    void setSound(bool on);
    void refreshGameSettings(std::string_view name, int32_t value);

    Clip &mcButtonMarker_music = child("mcButtonMarker_music"), &mcButtonMarker_sound = child("mcButtonMarker_sound"),
         &mcButtonMarker_breathing = child("mcButtonMarker_breathing");
    Container& mcStaffPanel = child("mcStaffPanel");
    std::map<std::string_view, Ref<KrButton>> _buttons;
    std::string _initialSettings;
};
