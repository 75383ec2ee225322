#include "tools/sounds.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <fstream>
#include <functional>
#include <map>
#include <numbers>
#include <stdexcept>

#include "tools/words.h"

namespace art {
namespace {

constexpr int rate = 22050;
constexpr double turn = 2 * std::numbers::pi;
using Samples = std::vector<double>;

// The same noise each time, so that the same text gives the same file.
struct Noise {
    std::uint32_t state = 1;
    double next() {
        state = state * 1664525u + 1013904223u;
        return static_cast<double>(state >> 8) / 8388608.0 - 1;
    }
};

// "A4", "F#5" or a plain frequency.
double frequency(const std::string& note) {
    if (std::isdigit(static_cast<unsigned char>(note[0]))) return number(note);
    static const std::map<char, int> steps{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto step = steps.find(note[0]);
    if (step == steps.end() || note.size() < 2) throw std::runtime_error(fmt::format("{} is no note", note));
    const int sharp = note[1] == '#' ? 1 : 0;
    return 440 * std::pow(2, (step->second + sharp - 9) / 12.0 + number(note.substr(1 + sharp)) - 4);
}

// A plucked string: noise that runs round a delay line and loses its high parts (Karplus and Strong).
Samples pluck(double pitch, double seconds) {
    Samples out(static_cast<std::size_t>(seconds * rate));
    const double length = rate / pitch - 0.5;
    const auto whole = static_cast<std::size_t>(length);
    Samples line(whole + 2);
    Noise noise{static_cast<std::uint32_t>(pitch * 16)};
    double soft = 0;
    double mean = 0;
    for (double& value : line) mean += value = soft = 0.55 * soft + 0.45 * noise.next();
    for (double& value : line) value -= mean / static_cast<double>(line.size());
    const double part = length - static_cast<double>(whole), loss = std::pow(0.001, 1 / (pitch * 3.2));
    std::size_t at = 0;
    for (double& value : out) {
        const std::size_t next = (at + 1) % line.size(), after = (at + 2) % line.size();
        value = line[at] * 2.2;
        line[at] =
            loss * 0.5 * ((1 - part) * line[next] + part * line[at] + (1 - part) * line[after] + part * line[next]);
        at = next;
    }
    return out;
}

Samples shaped(double seconds, const std::function<double(double)>& wave) {
    Samples out(static_cast<std::size_t>(seconds * rate));
    for (std::size_t at = 0; at < out.size(); ++at) out[at] = wave(static_cast<double>(at) / rate);
    return out;
}

Samples bell(double pitch, double seconds) {
    return shaped(seconds, [=](double t) {
        return 0.5 * std::exp(-4 * t / seconds) * std::sin(turn * pitch * t) +
               0.28 * std::exp(-7 * t / seconds) * std::sin(turn * pitch * 2.76 * t) +
               0.14 * std::exp(-12 * t / seconds) * std::sin(turn * pitch * 5.4 * t);
    });
}

Samples wood(double pitch, double seconds) {
    return shaped(seconds, [=](double t) {
        return std::exp(-t * 60) * std::sin(turn * pitch * t) +
               0.4 * std::exp(-t * 110) * std::sin(turn * pitch * 2.4 * t);
    });
}

Samples drum(double pitch, double seconds) {
    Noise noise;
    return shaped(seconds, [=]() mutable {
        return [=](double t) mutable {
            const double phase = turn * (pitch * t + pitch * 0.9 * (1 - std::exp(-t * 28)) / 28);
            return std::exp(-5 * t / seconds) * std::sin(phase) + 0.25 * std::exp(-t * 90) * noise.next();
        };
    }());
}

Samples flute(double pitch, double seconds) {
    Noise noise;
    double phase = 0;
    return shaped(seconds, [=](double t) mutable {
        const double swell = std::min({t / 0.08, 1.0, (seconds - t) / 0.12});
        phase += turn * pitch * (1 + 0.004 * std::min(t / 0.4, 1.0) * std::sin(turn * 5.2 * t)) / rate;
        return swell * (0.42 * std::sin(phase) + 0.12 * std::sin(2 * phase) + 0.05 * std::sin(3 * phase) +
                        0.012 * noise.next());
    });
}

// Air: noise through a band that glides from the pitch upwards and dies away.
Samples whoosh(double pitch, double seconds) {
    Noise noise;
    double low = 0, band = 0;
    return shaped(seconds, [=](double t) mutable {
        const double place = t / seconds;
        const double cut = 2 * std::sin(std::numbers::pi * std::min(pitch * (1 + 2 * place), rate / 6.5) / rate);
        const double high = noise.next() - low - 0.35 * band;
        band += cut * high;
        low += cut * band;
        return 0.5 * band * std::sin(std::numbers::pi * std::sqrt(place));
    });
}

const std::map<std::string, std::function<Samples(double, double)>>& instruments() {
    static const std::map<std::string, std::function<Samples(double, double)>> all{
        {"pluck", pluck}, {"bell", bell}, {"wood", wood}, {"drum", drum}, {"flute", flute}, {"whoosh", whoosh}};
    return all;
}

// A small hall: echoes of four lengths, spread by two short ones.
Samples withHall(const Samples& dry, double share) {
    Samples wet(dry.size());
    for (const int delay : {1116, 1277, 1422, 1617}) {
        Samples line(static_cast<std::size_t>(delay));
        double soft = 0;
        std::size_t place = 0;
        for (std::size_t at = 0; at < dry.size(); ++at) {
            const double echo = line[place];
            soft = 0.7 * echo + 0.3 * soft;
            line[place] = dry[at] + 0.8 * soft;
            place = (place + 1) % line.size();
            wet[at] += echo / 4;
        }
    }
    for (const int delay : {225, 556}) {
        Samples line(static_cast<std::size_t>(delay));
        std::size_t place = 0;
        for (double& value : wet) {
            const double echo = line[place];
            line[place] = value + 0.5 * echo;
            value = echo - 0.5 * value;
            place = (place + 1) % line.size();
        }
    }
    for (std::size_t at = 0; at < wet.size(); ++at) wet[at] = (1 - share) * dry[at] + share * wet[at];
    return wet;
}

std::string wavFile(const Samples& samples) {
    std::string file;
    const auto number = [&](std::uint32_t value, int bytes) {
        for (int byte = 0; byte < bytes; ++byte) file += static_cast<char>(value >> (8 * byte) & 255);
    };
    const auto size = static_cast<std::uint32_t>(samples.size() * 2);
    file += "RIFF";
    number(36 + size, 4);
    file += "WAVEfmt ";
    number(16, 4);
    number(1, 2);
    number(1, 2);
    number(rate, 4);
    number(rate * 2, 4);
    number(2, 2);
    number(16, 2);
    file += "data";
    number(size, 4);
    for (const double sample : samples)
        number(
            static_cast<std::uint16_t>(static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0, 1.0) * 32767))),
            2);
    return file;
}

double setting(const std::vector<std::string>& words, const std::string& key, double usual) {
    for (const std::string& word : words)
        if (word.starts_with(key + "=")) return number(word.substr(key.size() + 1));
    return usual;
}

}  // namespace

std::vector<Sound> readSounds(const std::filesystem::path& folder) {
    std::vector<Sound> sounds;
    if (!std::filesystem::exists(folder)) return sounds;
    std::vector<std::filesystem::path> texts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt") texts.push_back(entry.path());
    std::sort(texts.begin(), texts.end());
    for (const auto& path : texts) {
        std::ifstream in(path);
        std::string text;
        const std::size_t first = sounds.size();
        for (int row = 1; std::getline(in, text); ++row) {
            auto words = splitWords(text);
            if (words.empty()) continue;
            if (!text.starts_with(' '))
                sounds.push_back({words[0], fmt::format("{}:{}", path.string(), row), std::move(words), {}});
            else if (sounds.size() > first)
                sounds.back().parts.push_back(std::move(words));
        }
    }
    return sounds;
}

std::string playSound(const Sound& sound) {
    const double beat = setting(sound.settings, "beat", 0.1), length = setting(sound.settings, "length", 1);
    // Music begins again where it ends: what still sounds at the end goes on at the start.
    const bool loops = std::find(sound.settings.begin(), sound.settings.end(), "loop") != sound.settings.end();
    Samples mix(static_cast<std::size_t>(length * rate));
    for (const auto& part : sound.parts) {
        const auto instrument = instruments().find(part[0]);
        if (instrument == instruments().end())
            throw std::runtime_error(fmt::format("there is no instrument {}", part[0]));
        const double volume = setting(part, "volume", 0.5), ring = setting(part, "ring", 0);
        double at = setting(part, "start", 0) * beat;
        for (const std::string& word : part) {
            if (&word == &part[0] || word.find('=') != std::string::npos || word == "|") continue;
            // "A4:2" lasts two beats, "E3+B3" are struck together, "-" is silence.
            const std::size_t colon = word.find(':');
            const double beats = colon == std::string::npos ? 1 : number(word.substr(colon + 1));
            for (std::size_t from = 0; word[0] != '-' && from < std::min(colon, word.size());) {
                const std::size_t end = std::min({word.find('+', from), colon, word.size()});
                const double seconds = ring > 0 ? ring : beats * beat;
                const Samples note = instrument->second(frequency(word.substr(from, end - from)), seconds);
                for (std::size_t sample = 0; sample < note.size(); ++sample) {
                    std::size_t place = static_cast<std::size_t>(at * rate) + sample;
                    if (loops) place %= mix.size();
                    if (place >= mix.size()) break;
                    // The last few milliseconds fade, so that nothing clicks.
                    const double fade = std::min(1.0, static_cast<double>(note.size() - sample) / 200);
                    mix[place] += volume * fade * note[sample];
                }
                from = end + 1;
            }
            at += beats * beat;
        }
    }
    if (const double hall = setting(sound.settings, "hall", 0); hall > 0) {
        if (loops) {
            // Played twice, the second time has the first one's echoes.
            Samples twice = mix;
            twice.insert(twice.end(), mix.begin(), mix.end());
            twice = withHall(twice, hall);
            mix.assign(twice.begin() + static_cast<std::ptrdiff_t>(mix.size()), twice.end());
        } else {
            mix = withHall(mix, hall);
        }
    }
    double loudest = 0.001;
    for (const double sample : mix) loudest = std::max(loudest, std::abs(sample));
    const double level = setting(sound.settings, "level", 0.6) / loudest;
    for (std::size_t at = 0; at < mix.size(); ++at) {
        const double end = loops ? 1 : std::min(1.0, static_cast<double>(mix.size() - at) / 600);
        mix[at] *= level * end;
    }
    return wavFile(mix);
}

}  // namespace art
