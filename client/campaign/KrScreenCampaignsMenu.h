/*
 * Declares the screen for choosing a story; its list entries come from itemOf, and a choice passes
 * through storySelected to the handler that the opener supplied.
 */
#pragma once

#include "client/campaign/KrCampaignMenuButton.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrHorizontalItemsScroller.h"
#include "client/screens/KrBaseScreen.h"

/// Lets the player choose among the campaign's stories.
class KrScreenCampaignsMenu final : public KrBaseScreen {
public:
    KrScreenCampaignsMenu();
    void initialize() override;
    void setEnterCampaignFunction(const Handler<uint32_t>& enter) { _enterCampaign = enter; } ///< gets the story
    void backClicked() override;

private:
    CampaignMenuItem itemOf(uint32_t storyID) const;
    void storySelected(uint32_t storyID);

    TextField& txtTitle = child("txtTitle");
    KrBasicButton& btnClose = child("btnClose");
    KrHorizontalItemsScroller& itemsScroller = child("itemsScroller");
    // The opener sets it before a story is chosen; it is called only when enough mechs are ready.
    Handler<uint32_t> _enterCampaign;
};
