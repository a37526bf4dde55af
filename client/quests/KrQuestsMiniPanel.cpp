/*
 * Fills a short list in the main menu with up to three sale or achievement quests whose reward
 * hasn't been taken. An update of the quests throws the old rows away and builds new ones, so a
 * row is laid out once, from its untouched clip. A tap on a row claims the reward if it is ready,
 * and otherwise asks the main menu for the quests screen, passing on the quest's id.
 */
#include "client/quests/KrQuestsMiniPanel.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
const ClipClass<KrQuestsMiniPanel> KR_QUESTS_MINI_PANEL;
const ClipClass<KrQuestsMiniPanelItem> KR_QUESTS_MINI_PANEL_ITEM;

constexpr int MOST_ROWS = 3;
constexpr double ROW_HEIGHT = 33, TITLE_WIDTH_BESIDE_CLAIM = 80, WIDEST_COUNTER = 58, TEXT_MARGINS = 4;
constexpr int32_t DAILY_TAB = 1, ACHIEVEMENTS_TAB = 2;

std::string campaignOf(const KrQuestData& quest) {
    if (quest.storyID == KrSinglePlayerManager::STORY_ID_CAMPAIGN_2V2) return "2v2 ";
    return quest.storyID == KrSinglePlayerManager::STORY_ID_CAMPAIGN_3V3 ? "3v3 " : "";
}

/// Narrow letters are better than cut ones.
void squeezeInto(TextField& field, double room) {
    // A text 76 wide needs 80 with its margins, and in a room of 40 it is drawn at half width. The
    // field is widened first, so that the whole text is there to be squeezed.
    const double needed = field.textWidth() + TEXT_MARGINS;
    if (needed > field.width()) field.setWidth(needed);
    if (needed > room) field.setScaleX(room / needed);
}
}

// A row.

KrQuestsMiniPanelItem::KrQuestsMiniPanelItem() { setChildrenTakeInput(false); }

// To be called once for a row: the bar's present scale is multiplied by the share that is done, so
// a second call would shrink it again.
void KrQuestsMiniPanelItem::setData(const KrQuestData& quest, const std::string& claim) {
    questID = int32_t(quest.questID);
    const double done = std::min(quest.getCompleteAmount(), 1.0);
    const double counterEnd = txtCounter.x() + txtCounter.width();
    updateTextAndFormat(txtCounter, std::to_string(quest.getProgress()) + "/" + std::to_string(quest.requiredProgress));
    const double counterWidth = std::min(txtCounter.textWidth() + TEXT_MARGINS, WIDEST_COUNTER);
    squeezeInto(txtCounter, WIDEST_COUNTER);
    // The counter keeps its right edge, noted before its text and width changed, and the title may
    // then reach up to its left one.
    txtCounter.setX(counterEnd - txtCounter.width());
    txtTitle.setWidth(done == 1 ? TITLE_WIDTH_BESIDE_CLAIM : std::min(txtTitle.width(), counterEnd - counterWidth - txtTitle.x()));
    if (!quest.title().empty()) updateTextInBox(txtTitle, campaignOf(quest) + quest.title());
    squeezeInto(txtTitle, txtTitle.width()); // even in the smallest size
    mcBar.setScaleX(mcBar.scaleX() * done);
    updateTextAndFormat(txtClaim, claim);
    txtCounter.setVisible(done < 1);
    txtClaim.setVisible(done == 1);
    mcBg.stopAt(done == 1 ? 2 : 1);
}

// The panel.

KrQuestsMiniPanel::KrQuestsMiniPanel() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("quests");
    openQuestsBtn.on(HIT, this, &KrQuestsMiniPanel::openClicked);
    mcCompleted.setTakesInput(false); // it lies on the button, and its tick invites to tap it
    if (tutorialM->isTutorialActive())
        setVisible(false);
    else
        onQuestsDataUpdated();
}

void KrQuestsMiniPanel::onQuestsDataUpdated() {
    const KrQuestsManager& quests = *dataM->questsManager;
    openQuestsBtn.setText(getScreenText("achievements"));
    mcCompleted.setVisible(quests.getNumOfCompletedAll() > 0);
    mcListPlaceHolder.removeChildren();
    const auto listed = quests.getQuestsOfTypes({KrQuestsManager::TYPE_SALE_QUEST, KrQuestsManager::TYPE_ACHIEVEMENT_QUEST});
    for (const auto& quest : listed) {
        if (mcListPlaceHolder.childCount() == MOST_ROWS) break;
        if (quest->isRewarded()) continue;
        const auto row = make<KrQuestsMiniPanelItem>();
        row->setData(*quest, getScreenText("claim"));
        row->setY(ROW_HEIGHT * mcListPlaceHolder.childCount());
        row->on(HIT, this, &KrQuestsMiniPanel::rowClicked);
        mcListPlaceHolder.addChild(row);
    }
    // An empty list can also mean that no quests are there yet, so the text needs quests that are
    // listed and no row left to show.
    txtAllDone.setVisible(!listed.empty() && mcListPlaceHolder.childCount() == 0);
    updateTextAndFormat(txtAllDone, getScreenText("completed"));
}

void KrQuestsMiniPanel::openClicked() { screensM->tell(SCR_MAIN_MENU, "showQuestsScreen", DAILY_TAB); }

void KrQuestsMiniPanel::rowClicked(const Event& event) {
    const int32_t questID = dynamic_cast<const KrQuestsMiniPanelItem&>(*event.current).questID;
    // The row knows the quest's id, but a claim goes by the player's quest. It is looked up at the
    // tap, so its present state decides, not the one that was drawn.
    const auto playerQuest = dataM->questsManager->getPlayerQuestForQuestID(uint32_t(questID));
    if (playerQuest && playerQuest->isReadyToClaim())
        dataM->questsManager->claimQuestReward(playerQuest->playerQuestID);
    else
        screensM->tell(SCR_MAIN_MENU, "showQuestsScreen", ACHIEVEMENTS_TAB, questID);
}
