/*
 * Fills one entry of the campaign list from a CampaignMenuItem: texts, progress, a map of two
 * chapters with their stars, and the next boss. setData runs these parts in turn; the map is added
 * at once, while the mech is placed by the callback of its build. The entry keeps _storyID, which
 * ID() reports, and _boss, which removeMe lets go.
 */
#include "client/campaign/KrCampaignMenuButton.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/view/KrMechView.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr double CHAPTER_WIDTH = 799, CHAPTER_HEIGHT = 480; // each picture reaches a pixel over the next one
constexpr double BOSS_SCALE = 0.7;

// A chapter number is appended to this prefix, so chapter 3 of the 2V2 story asks for
// "worldMap2Part3". Any story other than 2V2 and 3V3 uses the plain prefix.
std::string_view landscape(uint32_t storyID) {
    return storyID == Campaign::STORY_ID_CAMPAIGN_2V2   ? "worldMap2Part"
           : storyID == Campaign::STORY_ID_CAMPAIGN_3V3 ? "worldMap3Part"
                                                        : "worldMapPart";
}
}

KrCampaignMenuButton::KrCampaignMenuButton() : btnEnter(child("btnEnter")) { generateSingletonClassesPointers(); }
KrCampaignMenuButton::~KrCampaignMenuButton() = default;

void KrCampaignMenuButton::setData(const Argument& data) {
    const auto item = data.as<CampaignMenuItem>();
    _storyID = item.storyID;
    btnEnter.setText(getSpecificText("campaignsMenu_play"));
    updateTextAndFormat(txtProgress, std::to_string(item.completionRatio) + "%");
    // The bar takes a fraction, so 45 percent becomes 0.45; it is emptied first so that the second
    // call starts from nothing.
    progressBar.setFill(0);
    progressBar.setFill(item.completionRatio / 100.0, true);
    showChapters(item);
    addBossMech(item.bossMechStructure);
    // The text keys count stories from 1, so story 0 reads campaignsMenu_campaign1Name.
    updateTextAndFormat(txtTitle, getSpecificText("campaignsMenu_campaign" + std::to_string(_storyID + 1) + "Name"));
    const std::string mechs = std::to_string(Campaign::MECHS_PER_STORY_ID.at(_storyID));
    updateTextAndFormat(txtBattleType, mechs + " VS " + mechs);
    updateTextAndFormat(txtLocked, item.unlockMessage);
    mcLocked.setVisible(item.locked);
    txtLocked.setVisible(item.locked);
    btnEnter.setVisible(!item.locked);
    if (item.locked) mcBackground.stopAt("locked");
}

void KrCampaignMenuButton::showChapters(const CampaignMenuItem& item) {
    // Scales the pictures to the sizer's height: at 240 the ratio is 0.5, and the second picture
    // starts at x 399.5.
    const double ratio = mcWorldMapSizer.height() / CHAPTER_HEIGHT;
    for (uint32_t i = 0; i < 2; ++i) {
        const auto chapter = externalAssetsM->getAsset("general", std::string(landscape(_storyID)) + std::to_string(item.firstChapter + i));
        chapter->setScale(ratio);
        chapter->setX(i * CHAPTER_WIDTH * ratio);
        mcWorldMapHolder.addChild(chapter);
    }
    for (const auto& mission :
         dataM->singlePlayerM->getVisualMissionsDataByChapterIDs(_storyID, {item.firstChapter, item.firstChapter + 1})) {
        const auto stars = dataM->itemPictures->getLocalGraphicIcon("worldMapStarsPreview" + std::to_string(mission.stars));
        // Mission positions run on across the chapters, so the width of those before the first one
        // shown is taken off: with firstChapter 2, an xPos of 1000 becomes 201 before scaling.
        stars->setPosition((mission.xPos - (item.firstChapter - 1) * CHAPTER_WIDTH) * ratio, mission.yPos * ratio);
        mcWorldMapHolder.addChild(stars);
    }
}

void KrCampaignMenuButton::addBossMech(const Ref<KrMechStructure>& structure) {
    if (!structure) return;
    _boss = make<KrMechView>();
    _boss->initialize(KrDataManager::LOCAL_OPPONENT_ID, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, 0.6);
    // The callback holds references to the button and the mech, so both still exist when the build
    // ends.
    _boss->buildMech(*structure, [self = Ref(this), boss = _boss] {
        // The negative factor mirrors the mech; multiplying keeps the scale that it already has.
        boss->setScale(-BOSS_SCALE * boss->scaleX(), BOSS_SCALE * boss->scaleY());
        const double room = self->mcWorldMapSizer.height();
        // Shifts by 30 percent of the room, plus whatever the mech has beyond the room and 20
        // more: with room 200 and height 250 that is 60 + 30 = 90.
        boss->moveBy(0, 0.3 * room + std::max(boss->height() - room - 20, 0.0));
        self->mcBossHolder.addChild(boss);
    });
}

void KrCampaignMenuButton::removeMe() {
    // The field is emptied before the mech is removed, so a second call finds nothing to do.
    if (const auto boss = std::exchange(_boss, nullptr)) boss->removeMe();
}
