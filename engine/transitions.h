#pragma once
#include "engine/node.h"
#include "engine/texture.h"

namespace engine {

namespace SceneTransitionType {
enum Value : std::uint8_t {
    PageTransitionBackward = 1,
    FlipXLeftOver,
    FlipXRightOver,
    FlipYUpOver,
    FlipYDownOver,
    FlipAngularLeftOver,
    FlipAngularRightOver,
    ZoomFlipXLeftOver,
    ZoomFlipXRightOver,
    ZoomFlipYUpOver,
    ZoomFlipYDownOver,
    ZoomFlipAngularLeftOver,
    ZoomFlipAngularRightOver,
    PageTransitionForward,
    FadeWhiteTransition,
    TurnOffTiles,
    CrossFade,
};
}  // namespace SceneTransitionType

// Stands for a scene when it is handed to the director: the scene itself runs at once, but the screen turns over to it
// only by and by, and takes no touches meanwhile. Can be used again.
class Transition : public Layer {
public:
    Transition(SceneTransitionType::Value type, float seconds, std::shared_ptr<Node> scene)
        : scene_(std::move(scene)), seconds_(seconds), type_(type) {}

    const std::shared_ptr<Node>& scene() const { return scene_; }

    // --- for the director
    void begin(Node& before);
    // False once it is over.
    bool step(float seconds);
    // Before it is drawn.
    void takePicture();

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    std::shared_ptr<Node> scene_;
    std::shared_ptr<Texture> before_, after_;
    float seconds_, elapsed_ = 0;
    SceneTransitionType::Value type_;
};

// Nothing for a number that is no type.
std::shared_ptr<Transition> transitionScene(int type, float seconds, std::shared_ptr<Node> scene);

}  // namespace engine
