/*
 * Plays music and effects through SDL_mixer and opens the device when a sound is first needed.
 * Loaded sounds stay in two maps by file name until they are released or the device closes. What
 * the game wants (the piece, whether it loops, the volumes, whether anyone listens) is kept apart
 * from what the mixer does, so it can be applied again when a device opens or the player returns.
 * The state in device_ decides whether a call reaches the mixer, tries to open it or only notes
 * the wish.
 */
#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/clock.h"
#include "engine/error.h"
#include "engine/files.h"

namespace engine {

namespace {
// The comparison also turns a volume that is not a number into silence.
float fraction(float volume) { return volume > 0 ? std::min(volume, 1.f) : 0; }
int loudness(float volume) { return static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)); }

// Finds what was loaded before, or loads it; what is broken is remembered too, so that it is said once.
template <class Sounds, class Load>
auto loaded(Sounds& sounds, std::string_view file, const Load& load) {
    const auto known = sounds.find(file);
    if (known != sounds.end()) return known->second;
    const std::string path = files.find(file);
    // A missing file is not remembered, unlike a broken one, so the next request asks for it
    // again.
    if (path.empty()) return static_cast<decltype(known->second)>(nullptr);
    const auto sound = load(path.c_str());
    if (!sound) complain(fmt::format("{}: this sound can't be played: {}", path, Mix_GetError()));
    sounds.emplace(file, sound);
    return sound;
}
}  // namespace

bool Audio::open() {
    if (device_ != Device::unknown) return device_ == Device::open;
    constexpr int channels = 32, samplesAtOnce = 1024;
    // Set before the attempt, so that a failure is not repeated with every sound; only `unknown`
    // allows another try.
    device_ = Device::none;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    // Opening one where there is none would fill the console with the driver's complaints.
    if (SDL_GetNumAudioDevices(0) == 0 || Mix_OpenAudio(44100, AUDIO_S16SYS, 2, samplesAtOnce) != 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    device_ = Device::open;
    // The mixer may grant fewer channels than asked for. Fresh entries also make numbers from
    // before a closing match nothing.
    channels_.assign(static_cast<std::size_t>(Mix_AllocateChannels(channels)), {});
    setMusicVolume(musicVolume_);
    setEffectsVolume(effectsVolume_);
    return true;
}

void Audio::close() {
    // This comes before the early return, because the search runs just when no device is open.
    scheduler.remove(search_);
    if (device_ != Device::open) return;
    stopMusic();
    Mix_HaltChannel(-1);
    for (const auto& [file, sound] : effects_) Mix_FreeChunk(sound);
    for (const auto& [file, sound] : music_) Mix_FreeMusic(sound);
    effects_.clear();
    music_.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    device_ = Device::unknown;
}

void Audio::deviceGone() {
    if (device_ != Device::open) return;
    constexpr float pause = 3;
    // Asked before close(), which clears wanted_ by way of stopMusic. Paused music counts as
    // playing for the mixer, so a piece waiting for the player to return is kept, while one that
    // has ended is not.
    const bool plays = wanted_ && Mix_PlayingMusic();
    close();
    device_ = Device::none;
    wanted_ = plays;
    search_ = scheduler.every(pause, [this] {
        // `unknown` lets open() try once. If it fails it leaves `none`, and the timer tries again
        // three seconds later; if it succeeds, the wanted piece starts from its beginning.
        device_ = Device::unknown;
        if (!open()) return;
        scheduler.remove(search_);
        if (wanted_) playMusic(playing_, loops_);
    });
}

Mix_Music* Audio::music(std::string_view file) { return open() ? loaded(music_, file, Mix_LoadMUS) : nullptr; }

void Audio::playMusic(std::string_view file, bool loop) {
    stopMusic();
    playing_ = file;
    loops_ = loop;
    // The wish is noted before loading, so a piece asked for while there is no device starts when
    // deviceGone's search finds one.
    wanted_ = true;
    Mix_Music* const piece = music(file);
    if (!piece) return;
    Mix_PlayMusic(piece, loop ? -1 : 0);
    // Started and then held, so that setHeard has something to resume.
    if (!heard_) Mix_PauseMusic();
}

void Audio::stopMusic(bool release) {
    wanted_ = false;
    if (device_ != Device::open) return;
    Mix_HaltMusic();
    const auto piece = music_.find(playing_);
    if (!release || piece == music_.end()) return;
    Mix_FreeMusic(piece->second);
    music_.erase(piece);
}

void Audio::setHeard(bool heard) {
    if (heard == std::exchange(heard_, heard)) return;
    if (device_ != Device::open) return;
    if (!heard) {
        Mix_PauseMusic();
        pauseAllEffects();
        return;
    }
    // Music that was paused on purpose stays paused when the player returns.
    if (wanted_) Mix_ResumeMusic();
    resumeAllEffects();
}

void Audio::pauseMusic() {
    wanted_ = false;
    if (device_ == Device::open) Mix_PauseMusic();
}
void Audio::resumeMusic() {
    wanted_ = true;
    if (device_ == Device::open && heard_) Mix_ResumeMusic();
}
void Audio::rewindMusic() {
    if (device_ == Device::open) Mix_RewindMusic();
}
void Audio::preloadMusic(std::string_view file) { music(file); }
bool Audio::musicPlaying() const { return device_ == Device::open && Mix_PlayingMusic() && !Mix_PausedMusic(); }
void Audio::setMusicVolume(float volume) {
    musicVolume_ = fraction(volume);
    if (device_ == Device::open) Mix_VolumeMusic(loudness(musicVolume_));
}

Mix_Chunk* Audio::effect(std::string_view file) {
    return open() ? loaded(effects_, file, [](const char* path) { return Mix_LoadWAV(path); }) : nullptr;
}

Audio::Effect Audio::playEffect(std::string_view file, bool loop) {
    constexpr double moment = 0.05;
    const double now = clock::seconds();
    Mix_Chunk* sound = heard_ ? effect(file) : nullptr;
    for (std::size_t place = 0; sound && !loop && place < channels_.size(); ++place) {
        const int channel = static_cast<int>(place);
        // A sound started at 10.00 and asked for again at 10.03 answers the first number; at 10.06
        // it gets a channel of its own. Loops are left out, so each can be stopped by itself.
        if (now - channels_[place].since < moment && Mix_GetChunk(channel) == sound && Mix_Playing(channel))
            return channels_[place].effect;
    }
    const Effect number = ++last_;
    // When all channels are busy, nobody misses one more.
    const int place = sound ? Mix_PlayChannel(-1, sound, loop ? -1 : 0) : -1;
    // Overwriting the entry retires the number of the effect that played here before, so stopping
    // that one can't cut off this one.
    if (place >= 0) channels_[static_cast<std::size_t>(place)] = {number, now};
    return number;
}

int Audio::channel(Effect effect) const {
    const auto found = std::ranges::find(channels_, effect, &Channel::effect);
    // Unused channels carry 0, so 0 must not be looked up. Callers have to test for -1, which the
    // mixer would take as all channels.
    return effect == 0 || found == channels_.end() ? -1 : static_cast<int>(found - channels_.begin());
}

void Audio::stopEffect(Effect effect) {
    if (const int place = channel(effect); place >= 0) Mix_HaltChannel(place);
}
void Audio::pauseEffect(Effect effect) {
    if (const int place = channel(effect); place >= 0) Mix_Pause(place);
}
void Audio::resumeEffect(Effect effect) {
    if (const int place = channel(effect); place >= 0) Mix_Resume(place);
}
void Audio::stopAllEffects() {
    constexpr int dying = 100;  // milliseconds: what is cut off clicks
    if (device_ == Device::open) Mix_FadeOutChannel(-1, dying);
}
void Audio::pauseAllEffects() {
    if (device_ == Device::open) Mix_Pause(-1);
}
void Audio::resumeAllEffects() {
    if (device_ == Device::open) Mix_Resume(-1);
}
void Audio::preloadEffect(std::string_view file) { effect(file); }
void Audio::unloadEffect(std::string_view file) {
    const auto found = effects_.find(file);
    if (found == effects_.end()) return;
    Mix_FreeChunk(found->second);  // ends it where it still plays
    effects_.erase(found);
}
void Audio::setEffectsVolume(float volume) {
    effectsVolume_ = fraction(volume);
    if (device_ == Device::open) Mix_Volume(-1, loudness(effectsVolume_));
}

}  // namespace engine
