#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// Timers that belong to modules, not to nodes: they run on whatever scene shows. Each fires at most once a frame and
// doesn't make up for missed calls. Timers that a callback starts or removes, also its own, may be any.
class Scheduler {
public:
    using Timer = std::uint32_t;  // 0 is none
    // Clock timers keep to real seconds, also while the game slept: countdowns, heartbeat. The battle's timers speed up
    // with the director's time scale.
    enum class Pace : std::uint8_t { clock, scaled };

    // The first call comes after one whole interval.
    Timer every(float seconds, std::function<void()> callback, Pace pace = Pace::clock);
    Timer after(float seconds, std::function<void()> callback, Pace pace = Pace::clock);
    // Told how many seconds the frame took.
    Timer eachFrame(std::function<void(float seconds)> callback, Pace pace = Pace::clock);

    // A timer that has ended, or never was, does no harm.
    void remove(Timer timer);
    bool running(Timer timer) const;

    // For the frame loop.
    void step(float clockSeconds, float scaledSeconds);

private:
    struct Entry {
        Timer timer = 0;  // 0 once removed
        std::function<void(float)> callback;
        float interval = 0;
        double elapsed = 0;  // hours of short frames would be minutes off in a float
        Pace pace = Pace::clock;
        bool once = false;
    };
    Timer add(Entry entry);

    std::vector<std::unique_ptr<Entry>> entries_;
    Timer last_ = 0;
};
inline Scheduler scheduler;

}  // namespace engine
