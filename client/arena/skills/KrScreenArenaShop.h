/*
 * Declares the arena shop screen, which holds its named child controls by reference and keeps the
 * selection, the page and the tiles as its own state.
 */
#pragma once

#include "client/screens/KrBaseScreen.h"

class KrArenaShopSkillPanel;
class KrBar;
class KrBasicButton;
class KrPlayerSkillData;

/// Where arena coins buy skills: pages of tiles, and what the next level of the chosen skill brings and costs.
class KrScreenArenaShop final : public KrBaseScreen {
public:
    KrScreenArenaShop();
    void initialize() override;
    void removeMe() override;
    void newPlayerData() override;
    void skillClicked(uint32_t skillID);

private:
    const KrPlayerSkillData& skill() const;
    void createPanels();
    void refreshPanel(uint32_t skillID);
    void clearSkillTexts();
    void refreshSkill();
    void showBonuses(bool isMaxed);
    void showQueueBonuses(bool isMaxed);
    void showCost();
    std::string bonusText(double bonus) const;

    uint32_t totalPages() const;
    void showPage(uint32_t page);
    // At page 1 this passes 0, which showPage clamps back to 1.
    void previousClicked() { showPage(_currentPage - 1); }
    void nextClicked() { showPage(_currentPage + 1); }
    void refreshPageButtons();

    void upgradeClicked();
    void upgradeAnswered(uint32_t skillID, bool isDone, std::string error);
    void upgradeSuccess(uint32_t skillID);
    void closeClicked();

    Clip& mcSkillPanelsHolder;
    KrBasicButton& btnUpgrade = child("btnUpgrade");
    KrBasicButton& btnClose = child("btnClose");
    KrBasicButton& btnPrevious = child("btnPrevious");
    KrBasicButton& btnNext = child("btnNext");
    KrBar& levelsBar = child("levelsBar");
    Clip& mcStatsBackground = child("mcStatsBackground");
    Node& mcIconSizer = child("mcIconSizer");
    Node& mcCostArenaCoins = child("mcCostArenaCoins");
    TextField& txtCostValue = child("txtCostValue");

    // The index is the skill id, so entries must not be removed or reordered.
    std::vector<Ref<KrArenaShopSkillPanel>> _skillPanels; // by skill; nothing for one that isn't enabled
    // -1 until a first tile is selected; skill() must not be called before then.
    int32_t _selectedSkillID = -1;
    uint32_t _currentPage = 1;
    // Kept so that refreshSkill can take the old icon off before adding the next.
    Ref<Clip> _icon;
    // Declared after the controls they are read from, since members are initialised in order of
    // declaration.
    const double _panelsX, _costX, _costIconX;
};
