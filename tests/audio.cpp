/*
 * Plays music and effects through the engine's shared audio object, with SDL's dummy driver in
 * place of a real device. The fixture lays one good and one broken sound into a folder that it
 * makes the root for packaged files. The tests ask for .mp3 names although the files end in .wav,
 * so they also depend on the engine finding one for the other.
 */
#include "engine/audio.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files.h"
#include "tests/ownFolder.h"

using namespace engine;

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        files.setPackagedRoots({folder});
        // A quarter of a second of silence.
        std::string wave("RIFF\x2c\x56\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x44\xac\0\0\x88\x58\1\0\2\0\x10\0data\x08\x56\0\0",
                         44);
        // The header announces 0x5608 = 22024 bytes of samples, a quarter of a second at 88200
        // bytes a second. resize() fills them with zeros, which is silence.
        wave.resize(44 + 0x5608);
        writeFile(folder + "theme.wav", wave);
        writeFile(folder + "broken.wav", "RIFF");
    }
    // The audio object outlives the fixture, so it is closed here, before the next test chooses
    // its driver.
    ~AudioTest() override { audio.close(); }
    std::string folder = ownFolder();
};

TEST_F(AudioTest, SaysOnceWhatIsBrokenAndNothingAboutWhatIsMissing) {
    testing::internal::CaptureStderr();
    for (int time = 0; time < 2; ++time) {
        audio.playEffect("missing.mp3");
        audio.playEffect("broken.mp3");
    }
    const std::string said = testing::internal::GetCapturedStderr();
    EXPECT_EQ(std::count(said.begin(), said.end(), '\n'), 1) << said;
    EXPECT_NE(said.find("broken.wav"), std::string::npos) << said;
}

TEST_F(AudioTest, TheNextPieceEndsTheOneThatPlays) {
    audio.playMusic("theme.mp3", true);
    EXPECT_TRUE(audio.musicPlaying());
    audio.pauseMusic();
    EXPECT_FALSE(audio.musicPlaying());
    audio.playMusic("theme.mp3", false);
    EXPECT_TRUE(audio.musicPlaying());
    audio.stopMusic(true);
    audio.playMusic("theme.mp3", true);
    audio.playMusic("missing.mp3", true);
    EXPECT_FALSE(audio.musicPlaying());
}

TEST_F(AudioTest, EffectsCanBeDroppedWhileTheyPlay) {
    const auto effect = audio.playEffect("theme.mp3", true);
    audio.unloadEffect("theme.mp3");
    // The handle is older than the unloading; stopping it must do no harm, and the next effect
    // must not get the same one.
    audio.stopEffect(effect);
    EXPECT_NE(audio.playEffect("theme.mp3"), effect);
}

TEST_F(AudioTest, NobodyHearsAGameThatNobodySees) {
    audio.playMusic("theme.mp3", true);
    for (int time = 0; time < 2; ++time) {
        audio.setHeard(false);
        EXPECT_FALSE(audio.musicPlaying());
        // Music asked for while nobody listens stays silent but is remembered, and starts with
        // setHeard(true).
        audio.playMusic("theme.mp3", true);  // the next scene has its own
        EXPECT_FALSE(audio.musicPlaying());
        audio.setHeard(true);
        EXPECT_TRUE(audio.musicPlaying());
    }
    audio.pauseMusic();
    audio.setHeard(false);
    audio.setHeard(true);
    EXPECT_FALSE(audio.musicPlaying());
}

TEST_F(AudioTest, GoesOnWithAnotherDeviceWhenItsOwnIsGone) {
    // Music has to come back by itself within four seconds of scheduler time, unless it was
    // stopped while the device was gone.
    for (const bool stopped : {false, true}) {
        audio.playMusic("theme.mp3", true);
        audio.deviceGone();
        audio.playEffect("theme.mp3");
        EXPECT_FALSE(audio.musicPlaying());
        if (stopped) audio.stopMusic();
        for (int second = 0; second < 4; ++second) scheduler.step(1, 1);
        EXPECT_NE(audio.musicPlaying(), stopped);
    }
    // Also for whoever looks at something else meanwhile.
    audio.playMusic("theme.mp3", true);
    audio.setHeard(false);
    audio.deviceGone();
    for (int second = 0; second < 4; ++second) scheduler.step(1, 1);
    EXPECT_FALSE(audio.musicPlaying());
    audio.setHeard(true);
    EXPECT_TRUE(audio.musicPlaying());
}

TEST_F(AudioTest, IsQuietWithoutADevice) {
    setenv("SDL_AUDIODRIVER", "none of these", 1);
    testing::internal::CaptureStderr();
    audio.playMusic("theme.mp3", true);
    audio.stopEffect(audio.playEffect("theme.mp3"));
    audio.setEffectsVolume(0.5f);
    EXPECT_FALSE(audio.musicPlaying());
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}
