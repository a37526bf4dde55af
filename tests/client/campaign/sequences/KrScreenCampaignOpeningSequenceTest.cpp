/*
 * Plays the campaign's opening film up to four moments and counts the panels whose inner picture
 * is playing: none while the last panel still comes, all three in between, none once they leave.
 */
#include "client/campaign/sequences/KrScreenCampaignOpeningSequence.h"

#include "tests/client/TestClient.h"

namespace {
/// Panels that change while they slide are painted anew in each frame, and the film jerks on slow computers.
TEST(CampaignOpeningSequenceTest, itsPanelsMoveWithinWhileNoneOfThemSlides) {
    TestClient client;
    client.screens().addScreen(SCR_CAMPAIGN_OPENING_SEQUENCE);
    client.screens().tell(SCR_CAMPAIGN_OPENING_SEQUENCE, "startAnimation", Answer<>());
    const KrBaseScreen& film = client.screen(SCR_CAMPAIGN_OPENING_SEQUENCE);
    const auto moving = [&] {
        int panels = 0;
        for (const char* name : {"mcScene2A", "mcScene2B", "mcScene2C"}) {
            const Clip &panel = film.child(name), &picture = panel.child("mcPicture");
            panels += picture.isPlaying();
        }
        return panels;
    };
    const double start = client.loop.now();
    const auto after = [&](double seconds) {
        // The loop is advanced by a span in milliseconds, not to a time, so what has passed is
        // subtracted: from 5.2 to 7 it is 1800.
        client.loop.advance(start + seconds * 1000 - client.loop.now());
        return moving();
    };
    EXPECT_EQ(after(4.8), 0) << "the last one still comes";
    EXPECT_EQ(after(5.2), 3);
    EXPECT_EQ(after(7), 3);
    EXPECT_EQ(after(7.4), 0) << "they leave";
}
}
