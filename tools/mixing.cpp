/*
 * Adds hall echoes to samples, measures how loud they sound and packs them into the bytes of a WAV
 * file. Each function works on the whole sound at once and keeps nothing for the next call.
 */
#include "tools/mixing.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace art {

// Echoes of four lengths, spread by two short ones.
Samples withHall(const Samples& dry, double share) {
    Samples wet(dry.size());
    // Each line is a ring that feeds back into itself: 1116 samples return after about 0.05
    // seconds, quieter by 0.8 and duller through the smoothing. The lengths differ so that the
    // echoes don't fall together.
    for (const int delay : {1116, 1277, 1422, 1617}) {
        Samples line(static_cast<std::size_t>(delay));
        double soft = 0;
        std::size_t place = 0;
        for (std::size_t at = 0; at < dry.size(); ++at) {
            const double echo = line[place];
            soft = 0.7 * echo + 0.3 * soft;
            line[place] = dry[at] + 0.8 * soft;
            if (++place == line.size()) place = 0;
            wet[at] += echo / 4;
        }
    }
    for (const int delay : {225, 556}) {
        Samples line(static_cast<std::size_t>(delay));
        std::size_t place = 0;
        for (double& value : wet) {
            const double echo = line[place];
            // The line must take the value before the next statement overwrites it.
            line[place] = value + 0.5 * echo;
            value = echo - 0.5 * value;
            if (++place == line.size()) place = 0;
        }
    }
    for (std::size_t at = 0; at < wet.size(); ++at) wet[at] = (1 - share) * dry[at] + share * wet[at];
    return wet;
}

Samples loopWithHall(const Samples& dry, double share) {
    // Plays up to three seconds of the end before the start, so the echoes are already sounding
    // there, and cuts them off again. The length stays that of the dry music.
    const auto echoes = static_cast<std::ptrdiff_t>(std::min<std::size_t>(dry.size(), 3 * rate));
    Samples longer(dry.end() - echoes, dry.end());
    longer.insert(longer.end(), dry.begin(), dry.end());
    longer = withHall(longer, share);
    return {longer.begin() + echoes, longer.end()};
}

// The ear counts high parts more and the lowest hardly.
double loudness(const Samples& samples, bool music) {
    double low = 0, middle = 0, energy = 0, most = 1e-9, all = 1e-9;
    for (const double sample : samples) {
        low += 0.02 * (sample - low);
        middle += 0.35 * (sample - middle);
        // A running mean over about 0.2 seconds, so a single click counts little. The small
        // starting values keep silence at about -90 decibels instead of the logarithm of zero.
        energy += (std::pow(sample - low + 0.6 * (sample - middle), 2) - energy) / (0.2 * rate);
        most = std::max(most, energy);
        all += energy / static_cast<double>(samples.size());
    }
    return 10 * std::log10(music ? all : most);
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
    // Going through the signed type keeps the sign: -1 becomes -32767 and is written as the bytes
    // 01 80.
    for (const double sample : samples)
        number(
            static_cast<std::uint16_t>(static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0, 1.0) * 32767))),
            2);
    return file;
}

}  // namespace art
