#pragma once
#include "client/lib/window.h"
#include "model/enumerations.h"

// An activity's panel at the fair. Its window says so in one line of its own file, and whether something waits there
// for the player:
//
//     const ActivityPanel panel(ActivityID::CaiShen, caiShenWindow);
//     const ActivityPanel panel(ActivityID::ZhaiFan, zhaiFanWindow, [] { return mealData.isServed(); });
class ActivityPanel {
public:
    template <class AnyWindow>
    ActivityPanel(ActivityID::Value activity, AnyWindow& window, bool (*waits)() = nullptr)
        : activity_(activity),
          window_(window),
          push_([](Window& pushed) { static_cast<AnyWindow&>(pushed).pushWindow(); }),
          waits_(waits),
          next_(std::exchange(first, this)) {}
    ActivityPanel(const ActivityPanel&) = delete;
    ActivityPanel& operator=(const ActivityPanel&) = delete;

    // nullptr for an activity without one.
    static const ActivityPanel* of(int activity);
    static bool waitsAt(int activity) {
        const ActivityPanel* const panel = of(activity);
        return panel && panel->waits_ && panel->waits_();
    }

    void open(Node* parent) const {
        window_.show(parent, 0, [this] { push_(window_); });
    }
    void close() const { window_.popWindow(); }

private:
    static inline constinit const ActivityPanel* first = nullptr;

    int activity_;
    Window& window_;
    void (*push_)(Window&);
    bool (*waits_)();
    const ActivityPanel* next_;
};
