#pragma once

#include "client/menu/SettingsPage.h"

/// The settings panel of a battle, and how fast the program ticks, for staff.
class KrScreenBattleOptions final : public SettingsPage {
public:
    KrScreenBattleOptions();
    void backClicked() override { removeMe(); }
    void performanceClicked(const std::string& mode); ///< for staff: how often the program ticks, and how fast it seems

private:
    void keep(std::string_view name, int32_t value) override;
    void createButtons() override;
    void setTexts() override;

    Container& mcStaffPanel = child("mcStaffPanel");
};
