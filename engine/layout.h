#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/node.h"
#include "engine/timeline.h"

namespace engine {

class LayoutElement;
class TextLabel;

// A group of nodes from a layout file: the root of a file, a nested file, or a group within one. Its nodes are found
// by name with get<T>() and find<T>() of Node. Each group has timelines of its own, of which one runs at a time.
// resource/layout/README.md has the format.
class Layout : public Layer {
public:
    // Builds layout/NAME.xml ("mailwin", "animation/getItem"), placed by its lower-left corner. "Default Timeline"
    // starts by itself unless the file says otherwise.
    static std::shared_ptr<Layout> read(std::string_view name);
    // The same for looking at, without the code that fills it: with the samples that the files give.
    static std::shared_ptr<Layout> preview(std::string_view name);

    // What a label, a number or a button of that name says.
    void setText(std::string_view name, std::string_view text);

    // Starts a timeline. One that runs is dropped without a word. One that the layout lacks ends in the next frame.
    void run(std::string_view timeline);
    void stop();
    bool hasTimeline(std::string_view name) const;
    float timelineLength(std::string_view name) const;  // 0 for one that the layout lacks
    // Whom to tell that a timeline has run to its end; the handler may do anything, even throw the layout away.
    // There is one handler: a new one replaces it, and nullptr removes it.
    void onTimelineEnd(std::function<void(const std::string& timeline)> handler);

    const std::string& file() const { return file_; }

private:
    class Run;
    friend class LayoutBuilder;

    std::string file_;
    std::vector<std::shared_ptr<const void>> sheets_;
    Timelines timelines_;
    std::shared_ptr<Run> run_;
    std::function<void(const std::string&)> ended_;
};

// --- node types that layout files may use
struct LayoutType {
    // `around` is the size of the parent, for lengths in parts of it.
    std::function<std::shared_ptr<Node>(const LayoutElement& element, Size around)> make;
    enum {
        natural,  // as large as it comes, unless the file gives a width or a height
        covers,   // the same, but as large as its parent when the file gives neither
        own,      // `make` reads width and height
    } extent = natural;
    // Where its children go, if not straight into the node.
    std::function<Node&(Node& node)> inside = nullptr;
    // When its children stand, in the order of the file.
    std::function<void(Node& node, const LayoutElement& element, const std::vector<Node*>& children)> finish = nullptr;
};
// A name that is taken gets the new type.
void addLayoutType(std::string name, LayoutType type);
// For types that are labels: reads all that a <label> knows, but for its text.
void applyToLabel(TextLabel& label, const LayoutElement& element, Size around);

}  // namespace engine
