/*
 * Reads sounds written as text and renders them to WAV data. readSounds only sorts lines into
 * headings and parts; notes and settings are parsed when playSound runs, so a mistyped note throws
 * there. playSound makes one Tape, has play add each part to it, then applies hall, level and a
 * closing fade to the mix.
 */
#include "tools/sounds.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <stdexcept>
#include <utility>

#include "tools/instruments.h"
#include "tools/mixing.h"
#include "tools/words.h"

namespace art {
namespace {

double positive(const std::string& text) {
    const double value = number(text);
    if (value <= 0) throw std::runtime_error(fmt::format("{} is too little", text));
    return value;
}

// "A4", "F#5" or a plain frequency.
double frequency(const std::string& note) {
    if (std::isdigit(static_cast<unsigned char>(note[0]))) return positive(note);
    static const std::map<char, int> steps{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto step = steps.find(note[0]);
    if (step == steps.end() || note.size() < 2) throw std::runtime_error(fmt::format("{} is no note", note));
    const int sharp = note[1] == '#' ? 1 : 0;
    // Counts octaves from A4, which is 440: "A4" gives the exponent (9 - 9) / 12 + 4 - 4 = 0,
    // "F#5" gives (5 + 1 - 9) / 12 + 5 - 4 = 0.75, about 740.
    return 440 * std::pow(2, (step->second + sharp - 9) / 12.0 + number(note.substr(1 + sharp)) - 4);
}

double setting(const std::vector<std::string>& words, const std::string& key, double usual) {
    for (const std::string& word : words)
        if (word.starts_with(key + "=")) return number(word.substr(key.size() + 1));
    return usual;
}

// "E3+B3" are struck together, "A4~B4" glides, "-" is silence.
std::vector<Note> struck(const std::string& text, double seconds) {
    std::vector<Note> notes;
    for (std::size_t from = 0; text != "-" && from < text.size();) {
        const std::size_t end = std::min(text.find('+', from), text.size());
        // Bounded by end, so that in "E3+A4~B4" the "~" of the second note doesn't turn the first
        // into a glide.
        const std::size_t glide = std::min(text.find('~', from), end);
        const double pitch = frequency(text.substr(from, glide - from));
        notes.push_back({pitch, glide < end ? frequency(text.substr(glide + 1, end - glide - 1)) : pitch, seconds});
        from = end + 1;
    }
    return notes;
}

// "3( A4 C5 )" plays three times what stands between.
std::vector<std::string> unrolled(const std::vector<std::string>& words) {
    std::vector<std::string> all;
    // Where each open phrase starts in all, and how often it plays. The innermost is last, so "2(
    // A4 2( C5 ) )" gives A4 C5 C5 A4 C5 C5.
    std::vector<std::pair<std::size_t, int>> open;
    for (const std::string& word : words) {
        if (word.ends_with('(')) {
            open.emplace_back(all.size(), static_cast<int>(positive(word.substr(0, word.size() - 1))));
        } else if (word == ")") {
            if (open.empty()) throw std::runtime_error("a phrase ends that didn't begin");
            // A copy, because inserting into all may move its memory and leave iterators into it
            // dangling.
            const std::vector<std::string> phrase(all.begin() + static_cast<std::ptrdiff_t>(open.back().first),
                                                  all.end());
            for (int time = 1; time < open.back().second; ++time) all.insert(all.end(), phrase.begin(), phrase.end());
            open.pop_back();
        } else {
            all.push_back(word);
        }
    }
    if (!open.empty()) throw std::runtime_error("a phrase doesn't end");
    return all;
}

// All that is played, on one tape. Music begins again where it ends: what still sounds at its end goes on at the start.
class Tape {
public:
    Tape(double seconds, bool loops) : samples_(static_cast<std::size_t>(seconds * rate)), loops_(loops) {}

    void add(const Samples& sound, double start, double volume) {
        // Nobody plays for minutes like a clock.
        const double loud = volume * (loops_ ? 1 + 0.12 * hand_.next() : 1);
        const double late = loops_ ? 0.004 * (1 + hand_.next()) : 0;
        auto place = static_cast<std::size_t>((start + late) * rate);
        for (std::size_t at = 0; at < sound.size(); ++at, ++place) {
            // Without a loop, what runs past the end is cut off. With one, place wraps: on a tape
            // of 1000 samples, 1003 becomes 3.
            if (place >= samples_.size() && !loops_) break;
            while (place >= samples_.size()) place -= samples_.size();
            // The end fades, so that nothing clicks.
            const double fade = std::min(1.0, static_cast<double>(sound.size() - at) / 600);
            samples_[place] += loud * fade * sound[at];
        }
    }
    // Hands over the buffer instead of copying it, so the tape is spent afterwards.
    Samples samples() && { return std::move(samples_); }

private:
    Samples samples_;
    bool loops_;
    Noise hand_;
};

// Plays one line: an instrument, its notes, and between them how they are to be played.
void play(const std::vector<std::string>& part, double beat, Tape& tape) {
    const Instrument instrument = art::instrument(part[0]);
    std::map<Note, Samples> known;  // phrases repeat
    // The next word plays at this time, in seconds. While ring is 0, a note lasts as long as its
    // beats.
    double volume = 0.5, ring = 0, at = 0;
    for (const std::string& word : unrolled({part.begin() + 1, part.end()})) {
        if (word == "|") continue;
        if (const std::size_t equals = word.find('='); equals != std::string::npos) {
            const std::string key = word.substr(0, equals), said = word.substr(equals + 1);
            if (key == "volume")
                volume = positive(said);
            else if (key == "ring")
                ring = positive(said);
            else if (key == "start")
                at = std::max(0.0, number(said)) * beat;
            else
                throw std::runtime_error(fmt::format("nothing is called {}=", key));
            continue;
        }
        // "A4:2" lasts two beats.
        const std::size_t colon = std::min(word.find(':'), word.size());
        const double beats = colon == word.size() ? 1 : positive(word.substr(colon + 1));
        // ring changes how long a note lasts, not when the next begins: with a beat of 0.1 and
        // ring=2, "A4:2" gets 2 seconds, but the next word comes after 0.2.
        for (const Note& note : struck(word.substr(0, colon), ring > 0 ? ring : beats * beat)) {
            Samples& sound = known[note];
            if (sound.empty()) sound = instrument(note);
            tape.add(sound, at, volume);
        }
        // Moves on once per word, so notes struck together share a start and "-" only passes time.
        at += beats * beat;
    }
}

}  // namespace

std::vector<Sound> readSounds(const std::filesystem::path& folder) {
    std::vector<Sound> sounds;
    if (!std::filesystem::exists(folder)) return sounds;
    std::vector<std::filesystem::path> texts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt") texts.push_back(entry.path());
    // Directories are walked in no specified order.
    std::sort(texts.begin(), texts.end());
    for (const auto& path : texts) {
        std::ifstream in(path);
        std::string text;
        // Keeps an indented line above a file's first heading from joining the last sound of the
        // file before; it is dropped.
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
    const bool loops = std::find(sound.settings.begin(), sound.settings.end(), "loop") != sound.settings.end();
    const double length = setting(sound.settings, "length", 1), beat = setting(sound.settings, "beat", 0.1);
    if (length <= 0 || beat <= 0) throw std::runtime_error("length= and beat= have to be above 0");
    Tape tape(length, loops);
    for (const auto& part : sound.parts) play(part, beat, tape);
    Samples mix = std::move(tape).samples();
    if (const double hall = setting(sound.settings, "hall", 0); hall > 0)
        mix = loops ? loopWithHall(mix, hall) : withHall(mix, hall);
    // The highest peaks are bent, so that several sounds fit together.
    constexpr double most = 0.6;
    const double level = setting(sound.settings, "level", loops ? -30 : -20);
    // The difference counts as decibels: 6 too quiet gives a gain of 10^(6/20), about 2. The hall
    // is already in the mix and counts too.
    const double gain = std::pow(10, (level - loudness(mix, loops)) / 20);
    for (std::size_t at = 0; at < mix.size(); ++at) {
        const double left = 1 - static_cast<double>(at) / static_cast<double>(mix.size());
        // A sound that doesn't loop fades over its last fifth: with 0.1 left, end is 0.5. A loop
        // keeps its full volume, as its end runs on into its start.
        const double end = loops ? 1 : std::min(1.0, 5 * left);
        // tanh hardly changes small values and keeps large ones from passing most: 0.06 stays
        // about 0.06, 0.6 becomes about 0.46, and 3 ends just under 0.6.
        mix[at] = most * std::tanh(gain * mix[at] / most) * end;
    }
    return wavFile(mix);
}

}  // namespace art
