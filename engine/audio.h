#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scheduler.h"

struct Mix_Chunk;
typedef struct _Mix_Music Mix_Music;

namespace engine {

// Music and sound effects by file. A missing file is silent, a broken one says so once, and without a sound device the
// game is quiet. Whether the player wants sounds is for the callers to know.
class Audio {
public:
    ~Audio() { close(); }

    // --- music: one piece at a time; the next one ends it
    void playMusic(std::string_view file, bool loop);
    void stopMusic(bool release = false);
    void pauseMusic();
    void resumeMusic();
    void rewindMusic();
    void preloadMusic(std::string_view file);
    bool musicPlaying() const;
    const std::string& piece() const { return playing_; }  // that plays, or played last
    float musicVolume() const { return musicVolume_; }
    void setMusicVolume(float volume);  // 0 to 1

    // --- effects
    using Effect = std::uint32_t;
    // Answers the number by which it can be stopped; one that has ended does no harm. What many start at the same
    // moment is heard once.
    Effect playEffect(std::string_view file, bool loop = false);
    void stopEffect(Effect effect);
    void pauseEffect(Effect effect);
    void resumeEffect(Effect effect);
    void stopAllEffects();
    void pauseAllEffects();
    void resumeAllEffects();
    void preloadEffect(std::string_view file);
    void unloadEffect(std::string_view file);
    float effectsVolume() const { return effectsVolume_; }
    void setEffectsVolume(float volume);  // 0 to 1

    // While nobody sees the game nobody hears it either: what plays waits, and new effects are left out.
    void setHeard(bool heard);

    // Headphones were pulled out, or the sound server has ended: the game looks for another device until there is one.
    void deviceGone();

    // Before SDL ends.
    void close();

private:
    enum class Device : std::uint8_t { unknown, open, none };
    bool open();
    Mix_Chunk* effect(std::string_view file);
    Mix_Music* music(std::string_view file);
    int channel(Effect effect) const;

    Device device_ = Device::unknown;
    std::map<std::string, Mix_Chunk*, std::less<>> effects_;  // nothing for what can't be played
    std::map<std::string, Mix_Music*, std::less<>> music_;
    std::string playing_;
    Scheduler::Timer search_ = 0;  // for another device
    struct Channel {               // what plays there, or played last
        Effect effect = 0;
        double since = 0;
    };
    std::vector<Channel> channels_;
    Effect last_ = 0;
    float musicVolume_ = 1, effectsVolume_ = 1;
    bool heard_ = true, loops_ = false;
    bool wanted_ = false;  // music, also while nobody hears it or there is no device
};
inline Audio audio;

// What buttons and timelines name is heard if the game has said how. No name is silence.
inline void (*playNamed)(const std::string& name) = nullptr;
inline void playByName(const std::string& name) {
    if (playNamed && !name.empty()) playNamed(name);
}

}  // namespace engine
