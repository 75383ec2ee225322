#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// How a group of nodes moves over time: a list of tracks, each one property of one node.
struct Timeline {
    enum class Property {
        x,
        y,
        dx,
        dy,
        scale,
        scaleX,
        scaleY,
        rotation,
        opacity,
        visible,
        picture,
        skewX,
        bend,
        rear,
        arm,
        flash,
        trail,  // of figures
    };
    struct Key {
        float time = 0, value = 0;
    };
    struct Track {
        std::string node;  // the group itself when empty
        Property property{};
        float (*easing)(float) = nullptr;  // steady when nothing
        std::vector<Key> keys;
        std::vector<std::string> pictures;  // for Property::picture, whose values are places in this list

        // The value at a time, and the last key that was reached.
        float at(float time, std::size_t& key) const;
    };

    std::string name;
    std::vector<std::string> kinds;  // of figures that it is for; everybody when empty
    float length = 0;
    bool loops = false;
    std::string sound;  // heard when it begins
    std::vector<Track> tracks;
};
using Timelines = std::vector<std::shared_ptr<const Timeline>>;

// Nothing for a name that is no property.
const Timeline::Property* timelineProperty(std::string_view name);
// Nothing for a name that is no easing.
float (*timelineEasing(std::string_view name))(float);
// Reads "0:255 0.2:0"; false when it can't be read.
bool readKeys(std::string_view text, Timeline::Track& track);

}  // namespace engine
