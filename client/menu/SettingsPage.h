#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;
class KrPlayerProfile;

/// What all pages of settings have: music, sound, the mechs' breathing and particles. What is changed counts at once; the server hears of
/// it when the page goes, however it is closed, or the game into the background.
class SettingsPage : public KrBaseScreen {
public:
    ~SettingsPage() override;
    void refreshScreen() override;
    void notifyRemoved() override;
    void keepChanges(); ///< on the server

    void breathingOnClicked() { setBreathing(true); }
    void breathingOffClicked() { setBreathing(false); }
    void particlesMinusClicked() { changeParticles(-1); }
    void particlesPlusClicked() { changeParticles(1); }
    void musicOnClicked() { setMusic(true); }
    void musicOffClicked() { setMusic(false); }
    void soundOnClicked() { setSound(true); }
    void soundOffClicked() { setSound(false); }

protected:
    struct Choice {
        std::string_view name, kind;
        std::string_view caption = {}; ///< a text's key, or staff's own words, which aren't translated
        std::string_view picture = {};
        bool isForStaff = false;
    };
    /// The page's buttons besides those of the common settings.
    explicit SettingsPage(std::vector<Choice> more);

    KrPlayerProfile& user() const;
    virtual void keep(std::string_view name, int32_t value); ///< in the user's settings
    virtual void createButtons();
    virtual void refreshButtons(); ///< shows what is chosen
    void setTexts() override;
    void mark(std::string_view setting, std::string_view button, bool on); ///< puts the marker on "btnMusicOn" or "btnMusicOff"

    std::map<std::string_view, Ref<KrButton>> _buttons;

private:
    void setBreathing(bool on);
    void changeParticles(int32_t change);
    void setMusic(bool on);
    void setSound(bool on);

    std::vector<Choice> _choices;
    std::string _settingsBefore;
};
