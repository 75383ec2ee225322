#pragma once

namespace engine {

class Node;

// Something that a node does over time. It ends with its node and rests while the node's scene is covered.
class Action {
public:
    virtual ~Action() = default;
    virtual void start(Node& node) = 0;
    // Moves on by some seconds (scaled time). Answers the seconds left over once it has ended, or -1 while it runs.
    virtual float step(Node& node, float seconds) = 0;
};

}  // namespace engine
