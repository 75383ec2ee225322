/*
 * Turns the text of a timeline into properties, easing functions and keys, and works out what
 * value a track has at a given time. The two name lookups search constant tables. readKeys appends
 * to a track what Track::at later reads, and keeps the rules that the latter relies on: at least
 * one key, and times that rise strictly. The track's property has to be set before its keys are
 * read, because it decides how a value is understood.
 */
#include "engine/timeline.h"

#include <charconv>
#include <cmath>
#include <iterator>

namespace engine {

namespace {
constexpr std::pair<std::string_view, Timeline::Property> properties[] = {
    {"x", Timeline::Property::x},
    {"y", Timeline::Property::y},
    {"dx", Timeline::Property::dx},
    {"dy", Timeline::Property::dy},
    {"scale", Timeline::Property::scale},
    {"scaleX", Timeline::Property::scaleX},
    {"scaleY", Timeline::Property::scaleY},
    {"rotation", Timeline::Property::rotation},
    {"opacity", Timeline::Property::opacity},
    {"visible", Timeline::Property::visible},
    {"picture", Timeline::Property::picture},
    {"skewX", Timeline::Property::skewX},
    {"bend", Timeline::Property::bend},
    {"rear", Timeline::Property::rear},
    {"arm", Timeline::Property::arm},
    {"flash", Timeline::Property::flash},
    {"trail", Timeline::Property::trail},
};

// From 0 to 1 while the time goes from 0 to 1.
constexpr std::pair<std::string_view, float (*)(float)> easings[] = {
    {"in", [](float time) { return time * time; }},
    {"out", [](float time) { return time * (2 - time); }},
    {"inOut", [](float time) { return time * time * (3 - 2 * time); }},
    // Goes a little too far and comes back.
    {"back",
     [](float time) {
         // left runs from -1 to 0, which gives exactly 0 at the start and 1 at the end. Halfway it
         // is already 1 + 0.25 * 0.35 = 1.0875.
         const float left = time - 1;
         return 1 + left * left * (2.7f * left + 1.7f);
     }},
    {"bounce",
     [](float time) {
         // Four parabolas that meet at 1, so there is no jump between them: at time 1 / 2.75 both
         // the first and the second give 1. The dips between go down to 0.75, 0.9375 and 0.984375.
         constexpr float quarter = 7.5625f, part = 2.75f;
         if (time < 1 / part) return quarter * time * time;
         if (time < 2 / part) return quarter * (time - 1.5f / part) * (time - 1.5f / part) + 0.75f;
         if (time < 2.5f / part) return quarter * (time - 2.25f / part) * (time - 2.25f / part) + 0.9375f;
         return quarter * (time - 2.625f / part) * (time - 2.625f / part) + 0.984375f;
     }},
};

// The result points into the table itself, so the tables must outlive their users, as these
// constants do.
template <class Value, std::size_t count>
const Value* named(const std::pair<std::string_view, Value> (&table)[count], std::string_view name) {
    for (const auto& [known, value] : table)
        if (known == name) return &value;
    return nullptr;
}
}  // namespace

const Timeline::Property* timelineProperty(std::string_view name) { return named(properties, name); }

float (*timelineEasing(std::string_view name))(float) {
    const auto* found = named(easings, name);
    return found ? *found : nullptr;
}

float Timeline::Track::at(float time, std::size_t& key) const {
    // The search starts anew in each call, so the time may also go back, as in a loop. There must
    // be at least one key, since keys[0] is read in any case.
    key = 0;
    while (key + 1 < keys.size() && keys[key + 1].time <= time) ++key;
    const Key& from = keys[key];
    // Before the first key and after the last one the value stands still. Pictures and visibility
    // jump at their keys, for a place of 0.5 in the list of pictures would mean nothing.
    if (property == Property::picture || property == Property::visible || key + 1 == keys.size() || time <= from.time)
        return from.value;
    const Key& to = keys[key + 1];
    // Never divides by 0, as readKeys refuses equal times. For "0:255 0.2:0" without easing, time
    // 0.05 gives part 0.25 and the value 191.25.
    const float part = (time - from.time) / (to.time - from.time);
    return from.value + (to.value - from.value) * (easing ? easing(part) : part);
}

// Keys are added one by one, so those before a mistake stay in the track when this returns false.
bool readKeys(std::string_view text, Timeline::Track& track) {
    while (true) {
        while (!text.empty() && text.front() <= ' ') text.remove_prefix(1);
        if (text.empty()) return !track.keys.empty();
        Timeline::Key key;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), key.time);
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
        // from_chars also accepts "inf" and "nan", and a comparison with nan is false, hence the
        // check for finite numbers.
        if (error != std::errc{} || !text.starts_with(':') || key.time < 0 || !std::isfinite(key.time) ||
            (!track.keys.empty() && key.time <= track.keys.back().time))
            return false;
        text.remove_prefix(1);
        std::size_t length = 0;
        while (length < text.size() && text[length] > ' ') ++length;
        const std::string_view value = text.substr(0, length);
        if (track.property == Timeline::Property::picture) {
            // The place that the name is about to get: "0:a 0.5:b" stores the values 0 and 1. A
            // repeated name gets another place.
            key.value = static_cast<float>(track.pictures.size());
            track.pictures.emplace_back(value);
        } else if (track.property == Timeline::Property::visible && (value == "yes" || value == "no")) {
            key.value = value == "yes" ? 1 : 0;
        } else {
            const auto result = std::from_chars(value.data(), value.data() + value.size(), key.value);
            // The number must fill the whole word, so "12px" is refused.
            if (result.ec != std::errc{} || result.ptr != value.data() + value.size() || !std::isfinite(key.value))
                return false;
        }
        text.remove_prefix(length);
        track.keys.push_back(key);
    }
}

}  // namespace engine
