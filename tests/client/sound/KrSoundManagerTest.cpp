#include "client/sound/KrSoundManager.h"

#include "client/sound/KrSoundInstance.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/Application.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

namespace {
/// Names the music of each battle, as the battle's own screen does.
struct Battle final : KrBaseScreen {
    Battle() {
        handler("increaseMusicTrack", &Battle::increaseMusicTrack);
        handler("playLevelMusic", &Battle::playLevelMusic);
    }
    // Reached by name from within createMusic: starting music3 moves the index from 3 to 4 at
    // once, before the loop runs.
    void increaseMusicTrack() { index++; }
    void playLevelMusic() {
        const auto track = "music" + std::to_string(index);
        KrSoundManager::gi()->createMusic(track, track);
    }
    int index = 3;
};

struct Music : testing::Test {
    Music() { client.open(SCR_BATTLE); }
    std::string playBattle(int ticks) {
        battle.playLevelMusic();
        client.loop.settle();
        play(ticks);
        sounds.removeAllMusic();
        return sounds.lastTrack();
    }
    void play(int ticks) {
        for (int i = 0; i < ticks; i++) sounds.onEnterFrameTrigger();
    }

    // Stands before the client because members are built in this order, and the battle member
    // already opens SCR_BATTLE.
    const ScreenClass<Battle> battleScreen{"KrScreenBattle"};
    TestClient client;
    KrSoundManager& sounds = *KrSoundManager::gi();
    Battle& battle = dynamic_cast<Battle&>(client.open(SCR_BATTLE));
};

TEST_F(Music, goesOnOnceAfterAShortBattle) {
    EXPECT_EQ(playBattle(1000), "music3");
    // The index is 4 by now, yet music3 is resumed. The third battle then gets music4 and the
    // fourth music5.
    EXPECT_EQ(playBattle(1000), "music3");
    EXPECT_EQ(playBattle(1500), "music4");
    EXPECT_EQ(playBattle(10), "music5");
    sounds.resetMusicTrackParameters();
    EXPECT_EQ(playBattle(10), "music6");
}

TEST_F(Music, followsItselfWithoutTheNextBattlesTurn) {
    sounds.createMusic("music8_base", "music8_loop");
    EXPECT_EQ(battle.index, 4);
    client.loop.advance(10 * 60 * 1000);
    EXPECT_EQ(sounds.lastTrack(), "music8_loop");
    EXPECT_EQ(battle.index, 4);
    EXPECT_EQ(playBattle(10), "music4") << "what has ended isn't resumed";
}

TEST_F(Music, canBeSwitched) {
    // A track asked for while the music is off is kept, and starts when it is switched on.
    sounds.setMusic(false, true);
    battle.playLevelMusic();
    EXPECT_EQ(sounds.lastTrack(), "");
    sounds.setMusic(true, true);
    EXPECT_EQ(sounds.lastTrack(), "music3");
}

TEST_F(Music, endsWithALogout) {
    battle.playLevelMusic();
    client.loop.settle();
    play(1000);
    EXPECT_TRUE(sounds.isMusicPlaying());
    sounds.setMusic(false);
    sounds.setSound(false);
    HoldsPlayerData::tellOfLogout();
    EXPECT_FALSE(sounds.isMusicPlaying());
    EXPECT_TRUE(sounds.music() && sounds.sound()) << "for the next player";
    sounds.createMusic("music8_loop", "music8_loop");
    EXPECT_EQ(sounds.lastTrack(), "music8_loop") << "and not the short battle's";
}

TEST_F(Music, isSilentInTheBackground) {
    sounds.initialize();
    setOverallVolume(0.5);
    Application& application = Application::current();
    // The second deactivation finds the volume at 0 and must not take that for the one to restore.
    for (const char* event : {APP_DEACTIVATED, APP_DEACTIVATED}) {
        application.dispatch(event);
        EXPECT_EQ(overallVolume(), 0);
    }
    application.dispatch(APP_ACTIVATED);
    EXPECT_EQ(overallVolume(), 0.5);
    setOverallVolume(1);
}

TEST_F(Music, missingEffectsAreNoted) {
    sounds.createSound("buttonClick");
    client.loop.advance(5000);
    sounds.createSound("silence");
    EXPECT_THAT(OvLogger::getLog(), testing::HasSubstr("ERROR: sound 'silence' doesn't exist"));
}

TEST(SoundInstance, fadesInWhereItWasAndOutToItsEnd) {
    Loop loop(Loop::Time::Virtual);
    std::vector<std::string> removed;
    const auto track = make<KrSoundInstance>();
    track->initialize(
        Sound::load("assets/music/music3.ogg"), 1, [&](KrSoundInstance&, const std::string& next) { removed.push_back(next); }, "music4",
        5000);
    EXPECT_EQ(track->getPosition(), 0);
    loop.settle();
    EXPECT_EQ(track->getPosition(), 5000);
    const auto tick = [&](int ticks) {
        for (int i = 0; i < ticks; i++) track->onEnterFrameTrigger();
    };
    tick(88);
    // Fading out takes 88 ticks: 87 leave the track in place and the next removes it, which makes
    // 88 + 87 + 1 = 176 frames.
    track->setVolume(0, false, true);
    tick(87);
    EXPECT_TRUE(removed.empty());
    tick(1);
    EXPECT_THAT(removed, testing::ElementsAre("")) << "what has faded out isn't followed";
    EXPECT_EQ(track->getTotalFrames(), 176);
}
}
