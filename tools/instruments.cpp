#include "tools/instruments.h"

#include <fmt/format.h>

#include <array>
#include <map>
#include <numbers>
#include <stdexcept>
#include <utility>

namespace art {
namespace {

constexpr double turn = 2 * std::numbers::pi;
constexpr double bend = 0.18;  // seconds that a finger takes from one pitch to the next

// Noise of which mostly the part around a pitch remains, equally strong at every pitch.
struct Air {
    Noise noise;
    double low = 0, band = 0, heard = 0, cut = 0, strength = 0;
    double next(double pitch, double width = 0.35) {
        if (pitch != heard) {
            heard = pitch;
            const double reached = std::min(pitch, rate / 6.5);
            cut = 2 * std::sin(std::numbers::pi * reached / rate);
            strength = 0.4 * std::sqrt(width * rate / reached);
        }
        const double high = noise.next() - low - width * band;
        band += cut * high;
        low += cut * band;
        return strength * band;
    }
};

template <class Wave>
Samples shaped(double seconds, Wave wave) {
    Samples out(static_cast<std::size_t>(seconds * rate));
    for (std::size_t at = 0; at < out.size(); ++at) out[at] = wave(static_cast<double>(at) / rate);
    return out;
}

// What a string sounds like whose overtones are that loud, from the phase of its lowest tone.
using Overtones = std::array<double, 24>;
double swing(const Overtones& overtones, double phase) {
    const double twice = 2 * std::cos(phase);
    double before = 0, wave = std::sin(phase), sum = 0;
    for (const double loud : overtones) {
        sum += loud * wave;
        before = std::exchange(wave, twice * wave - before);
    }
    return sum;
}

// A string of the zither, plucked at a seventh of its length; the higher an overtone, the sooner it is gone.
Samples pluck(const Note& note) {
    Overtones overtones{}, stays{};
    for (std::size_t index = 0; index < overtones.size(); ++index) {
        const double count = static_cast<double>(index + 1), pitch = count * std::max(note.pitch, note.to);
        if (pitch < rate / 2.2) overtones[index] = std::sin(std::numbers::pi * count / 7) / count;
        stays[index] = std::exp(-(0.8 + pitch / 700 + std::pow(pitch / 3000, 2)) / rate);
    }
    Air nail;
    double phase = 0;
    return shaped(note.seconds, [=](double t) mutable {
        phase += turn * note.after(t, bend) / rate;
        for (std::size_t index = 0; index < overtones.size(); ++index) overtones[index] *= stays[index];
        return (0.4 + 0.6 * std::exp(-t * 7)) * swing(overtones, phase) + 0.15 * std::exp(-t * 150) * nail.next(2500);
    });
}

// A bowed string such as the erhu's: loudest where its small body sounds.
Samples erhu(const Note& note) {
    Overtones overtones{};
    for (std::size_t index = 0; index < overtones.size(); ++index) {
        const double count = static_cast<double>(index + 1), pitch = count * std::max(note.pitch, note.to);
        const double body =
            0.5 + std::exp(-std::pow((pitch - 800) / 450, 2)) + std::exp(-std::pow((pitch - 2300) / 700, 2));
        if (pitch < rate / 2.2) overtones[index] = 0.3 * body / count;
    }
    Air bow;
    double phase = 0;
    return shaped(note.seconds, [=](double t) mutable {
        const double finger = 1 + 0.007 * std::clamp((t - 0.2) / 0.4, 0.0, 1.0) * std::sin(turn * 5.6 * t);
        phase += turn * note.after(t, bend) * finger / rate;
        const double swell = std::min({t / 0.07, 1.0, (note.seconds - t) / 0.12});
        return swell * (0.75 + 0.25 * std::sin(std::numbers::pi * t / note.seconds)) *
               (swing(overtones, phase) + 0.02 * bow.next(2600));
    });
}

// A bamboo flute: first the breath, then the tone.
Samples flute(const Note& note) {
    Air breath;
    double phase = 0;
    return shaped(note.seconds, [=](double t) mutable {
        const double swell = std::min({t / 0.08, 1.0, (note.seconds - t) / 0.12});
        const double pitch = note.after(t, bend);
        phase += turn * pitch * (1 + 0.004 * std::min(t / 0.6, 1.0) * std::sin(turn * 4.8 * t)) / rate;
        return swell * (0.42 * std::sin(phase) + 0.13 * std::sin(2 * phase) + 0.05 * std::sin(3 * phase) +
                        (0.03 + 0.12 * std::exp(-t * 18)) * breath.next(2 * pitch, 0.15));
    });
}

Samples bell(const Note& note) {
    const auto [pitch, to, seconds] = note;
    return shaped(seconds, [=](double t) {
        return 0.5 * std::exp(-4 * t / seconds) * std::sin(turn * pitch * t) +
               0.28 * std::exp(-7 * t / seconds) * std::sin(turn * pitch * 2.76 * t) +
               0.14 * std::exp(-12 * t / seconds) * std::sin(turn * pitch * 5.4 * t);
    });
}

// A gong: partials that fit no scale; the higher ones wake after the stroke.
Samples gong(const Note& note) {
    double phase = 0;
    return shaped(note.seconds, [=](double t) mutable {
        phase += turn * note.after(t, note.seconds) / rate;
        double sum = 0, order = 0;
        for (const double partial : {1.0, 1.48, 2.09, 2.56, 3.17, 3.73, 4.61}) {
            const double wakes = order > 0 ? 1 - std::exp(-t * 60 / order) : 1;
            sum +=
                0.4 * wakes * std::exp(-(4 + order) * t / note.seconds) / (1 + 0.4 * order) * std::sin(partial * phase);
            ++order;
        }
        return sum;
    });
}

Samples wood(const Note& note) {
    return shaped(note.seconds, [=](double t) {
        return std::exp(-t * 60) * std::sin(turn * note.pitch * t) +
               0.4 * std::exp(-t * 110) * std::sin(turn * note.pitch * 2.4 * t);
    });
}

// The skin is tight when the stick meets it, and falls to its pitch at once.
Samples drum(const Note& note) {
    Air stick;
    return shaped(note.seconds, [=](double t) mutable {
        const double phase = turn * note.pitch * (t + 0.9 * (1 - std::exp(-t * 28)) / 28);
        return std::exp(-5 * t / note.seconds) * std::sin(phase) +
               0.35 * std::exp(-10 * t / note.seconds) * std::sin(1.59 * phase) +
               0.5 * std::exp(-t * 70) * stick.next(8 * note.pitch, 1);
    });
}

// Air that something passes through.
Samples whoosh(const Note& note) {
    Air air;
    return shaped(note.seconds, [=](double t) mutable {
        return air.next(note.after(t, note.seconds)) * std::sin(std::numbers::pi * std::sqrt(t / note.seconds));
    });
}

// Air that is struck: loud at once, then dying away.
Samples blast(const Note& note) {
    Air air;
    return shaped(note.seconds, [=](double t) mutable {
        return air.next(note.after(t, note.seconds), 0.8) * std::exp(-6 * t / note.seconds);
    });
}

// Many small knocks anywhere between two pitches, softer and rarer towards the end: sparks, drops, pebbles.
Samples crackle(const Note& note) {
    Samples out(static_cast<std::size_t>(note.seconds * rate));
    Noise noise;
    const auto chance = [&] { return 0.5 + 0.5 * noise.next(); };
    for (double start = 0; start < note.seconds; start += 0.004 + 0.03 * chance() * (1 + start / note.seconds)) {
        const double pitch = note.pitch * std::pow(note.to / note.pitch, chance());
        const double loud = (0.2 + 0.8 * chance()) * std::exp(-3 * start / note.seconds);
        const auto from = static_cast<std::size_t>(start * rate);
        for (std::size_t at = from; at < std::min(out.size(), from + static_cast<std::size_t>(30 * rate / pitch));
             ++at) {
            const double swings = pitch * static_cast<double>(at - from) / rate;
            out[at] += loud * std::exp(-swings / 7) * std::sin(turn * swings * (1 + swings / 60));
        }
    }
    return out;
}

}  // namespace

Instrument instrument(const std::string& name) {
    static const std::map<std::string, Instrument> all{
        {"pluck", pluck}, {"erhu", erhu}, {"flute", flute}, {"bell", bell},     {"gong", gong},
        {"wood", wood},   {"drum", drum}, {"blast", blast}, {"whoosh", whoosh}, {"crackle", crackle}};
    const auto found = all.find(name);
    if (found == all.end()) throw std::runtime_error(fmt::format("there is no instrument {}", name));
    return found->second;
}

}  // namespace art
