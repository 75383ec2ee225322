#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/node.h"

namespace engine {

class Transition;

// One full screen of the game: the root of what shows.
class Scene : public Layer {};

// The scene stack and the frame. Everything of the game runs here, in one thread, one callback at a time.
class Director {
public:
    // --- scenes. The covered ones stay alive and rest; what runs next shows from the next frame on, or turns over by
    // and by when a Transition is handed in its place.
    void pushScene(const std::shared_ptr<Node>& scene);
    void popScene();
    void popToRootScene();
    // Takes a scene out, wherever in the stack it lies. The root scene stays.
    void removeScene(const Node* scene);
    void replaceScene(const std::shared_ptr<Node>& scene);
    Node* runningScene() const { return scenes_.empty() ? nullptr : scenes_.back().get(); }
    std::size_t scenes() const { return scenes_.size(); }
    bool inTransition() const { return transition_ != nullptr; }

    // In points; the design area of 1024 by 768 lies in its middle.
    Size size() const;

    // --- the frame
    // Speeds up actions, timelines and the battle's timers; countdowns and the heartbeat keep their pace.
    float timeScale() const { return timeScale_; }
    void setTimeScale(float factor) { timeScale_ = factor; }
    // Seconds of scaled time since the start: for what moves all the time.
    double time() const { return time_; }
    // The same for scenery, which usually moves with all else. Where every picture is dear it moves in steps of some
    // seconds, and rests beneath a window's veil.
    double sceneryTime() const { return sceneryTime_; }
    void setSceneryStep(float seconds) { sceneryStep_ = seconds; }
    // Moves the game on by some seconds and draws it, unless it looks as before: then it answers false. Clock timers go
    // on by `clockSeconds` when that is more: the main loop keeps motion smooth after a long pause, but a countdown
    // must not fall behind.
    bool frame(float seconds, float clockSeconds = 0);
    // A run that nobody watches draws only the pictures that it saves.
    void setWatched(bool watched) { watched_ = watched; }
    void forgetAllScenes();

private:
    bool draw();
    void change(const std::function<void()>& change, const std::shared_ptr<Transition>& transition = nullptr);
    void endTransition();

    std::vector<std::shared_ptr<Node>> scenes_;
    std::shared_ptr<Transition> transition_;
    double time_ = 0, sceneryTime_ = 0;
    float timeScale_ = 1, sceneryStep_ = 0, sceneryWaits_ = 0;
    bool watched_ = true;
};
extern Director director;

// Moves on the actions of all nodes that show; the endless ones by the seconds of the scenery.
void stepAllActions(float seconds, float scenerySeconds);
inline void stepAllActions(float seconds) { stepAllActions(seconds, seconds); }

}  // namespace engine
