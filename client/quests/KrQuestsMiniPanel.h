#pragma once

#include "client/common/KrBaseClass.h"
#include "client/kit/buttons/KrBasicButton.h"

class KrQuestData;

/// A quest in the panel.
class KrQuestsMiniPanelItem final : public KrIntractable {
public:
    KrQuestsMiniPanelItem();
    void setData(const KrQuestData& quest, const std::string& claim);
    int32_t questID = -1;

private:
    TextField& txtTitle = child("txtTitle");
    TextField& txtCounter = child("txtCounter");
    TextField& txtClaim = child("txtClaim");
    Node& mcBar = child("mcBar");
    Clip& mcBg = child("mcBg");
};

/// Keeps the next quests in sight of the main menu. What is done can be claimed there.
class KrQuestsMiniPanel final : public KrBaseClass {
public:
    KrQuestsMiniPanel();
    void onQuestsDataUpdated();
    void newPlayerData() { onQuestsDataUpdated(); }

private:
    void openClicked();
    void rowClicked(const Event& event);

    Container& mcListPlaceHolder = child("mcListPlaceHolder");
    KrBasicButton& openQuestsBtn = child("openQuestsBtn");
    Node& mcCompleted = child("mcCompleted");
    TextField& txtAllDone = child("txtAllDone");
};
