/*
 * Builds trees of nodes from layout files and plays the timelines that come with them.
 * `LayoutBuilder::file` reads a root element, and `fill`, `children` and `element` call each other
 * down the tree, going back to `file` where an element names another file. A `Layout::Run` is an
 * action that moves the named nodes of one layout. The layout's run_ says which Run is current:
 * one that finds another there, or none, ends silently. Names are looked up when a Run is made, so
 * the nodes must be in place before `run`.
 */
#include "engine/layout.h"

#include <cxxabi.h>
#include <fmt/format.h>

#include <cmath>
#include <map>
#include <stdexcept>

#include "engine/action.h"
#include "engine/actions.h"
#include "engine/audio.h"
#include "engine/bitmapLabel.h"
#include "engine/error.h"
#include "engine/figure.h"
#include "engine/layoutDocument.h"
#include "engine/layoutFile.h"
#include "engine/menu.h"
#include "engine/pictures.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

namespace engine {

std::map<std::string, LayoutType, std::less<>> engineLayoutTypes();  // layoutTypes.cpp

namespace {
// Built at the first call, not at program start, so `addLayoutType` works even while other files'
// globals are still being set up.
std::map<std::string, LayoutType, std::less<>>& types() {
    static auto known = engineLayoutTypes();
    return known;
}
}  // namespace

// A name that is already known gets the new type, so an engine type can be replaced. Only elements
// built afterwards are affected.
void addLayoutType(std::string name, LayoutType type) { types()[std::move(name)] = std::move(type); }

class LayoutBuilder {
public:
    // `user` is the element of another layout that names the file; what it says wins.
    static std::shared_ptr<Layout> file(std::string_view name, const LayoutElement* user = nullptr) {
        const auto root = layoutFile(name);
        auto layout = make<Layout>();
        layout->file_ = name;
        // Files are compared, not elements. If a uses b and b uses a, both are open when a comes
        // up again; that inner a stays an empty layout, and the recursion ends there.
        if (std::any_of(open_.begin(), open_.end(), [&](const auto& other) { return other->file == root->file; })) {
            root->complain("this layout stands within itself");
            return layout;
        }
        open_.push_back(root);
        // Takes the file off the stack on every way out, also when building throws. It stands
        // after the push, so the early return above removes nothing.
        const struct Closer {
            ~Closer() { open_.pop_back(); }
        } closer;
        // A window pops up from its middle although its place is that of its corner.
        layout->setAnchor(0.5f, 0.5f);
        const Size screen = layout->size();
        layout->setSize(root->length("width", screen.width, 1024), root->length("height", screen.height, 768));
        if (!isGroup(*root)) root->complain(fmt::format("the outermost element is a group, not a <{}>", root->type));
        // It stands where the code puts it, or that far from there.
        layout->setShift({root->number("x"), root->number("y")});
        common(*root, *layout);
        fill(*root, *layout);
        // Who reads a file waits for the end of this timeline, even if there is none.
        const bool plays = root->flag("autoplay", true);
        if (user ? user->flag("autoplay", plays) : plays) layout->run("Default Timeline");
        root->check();
        return layout;
    }

private:
    // A themed element counts as a group only while no type is registered under its name.
    static bool isGroup(const LayoutElement& element) {
        return element.type == "group" || element.type == "layout" ||
               (element.themed && !types().contains(element.type));
    }

    // Tries three ways in order: a registered type, another file, a group. An unknown type is
    // complained about but still built as a group, so its children appear. `around` is the size of
    // the node it will stand in, the measure for its lengths and its default place.
    static std::shared_ptr<Node> element(const LayoutElement& element, Size around) {
        if (const auto found = types().find(element.type); found != types().end()) {
            const LayoutType& type = found->second;
            const auto node = type.make(element, around);
            const bool sized = element.has("width") || element.has("height");
            if (type.extent == LayoutType::covers && !sized) {
                node->setSize(around);
            } else if (type.extent != LayoutType::own && sized) {
                const Size size = node->size();
                // A side that isn't given keeps the node's own size, or takes the surroundings' if
                // that is 0. With only a width of 200, a node of 64 x 32 becomes 200 x 32; were
                // its height 0 within 400 x 300, it would become 200 x 300.
                node->setSize(element.length("width", around.width, size.width > 0 ? size.width : around.width),
                              element.length("height", around.height, size.height > 0 ? size.height : around.height));
            }
            place(element, *node, around, false);
            common(element, *node);
            if (!element.timelines.empty()) element.complain("only groups have timelines");
            // The size must be final by now, because children measure their lengths by it. A type
            // with `inside` takes them into another node than its own, and `finish` runs only once
            // they are all there.
            const auto made = children(element, type.inside ? type.inside(*node) : *node);
            if (type.finish) type.finish(*node, element, made);
            element.check();
            return node;
        }
        std::shared_ptr<Layout> layout;
        if (const auto name = element.text("file"); !name.empty()) {
            layout = file(name, &element);
            layout->placeByAnchor();
            place(element, *layout, around, false);
            // The file's root has already been through `common`, so a name, scale or color given
            // here replaces the root's, and what isn't given stays.
            common(element, *layout);
            if (!element.children.empty() || !element.timelines.empty())
                element.complain("what stands in another file can't be added to");
        } else {
            if (!isGroup(element)) element.complain(fmt::format("there is no <{}>", element.type));
            // A group without a size has its parent's places.
            const bool samePlaces = !element.has("width") && !element.has("height");
            // Without a size the group covers its surroundings from corner 0, 0, so a child at x =
            // 10 stands at 10 in the parent too. With a width or a height it is placed by its
            // middle, by default in the middle of the surroundings.
            layout = make<Layout>();
            layout->setAnchor(0.5f, 0.5f);
            if (!samePlaces) layout->placeByAnchor();
            layout->setSize(element.length("width", around.width, around.width),
                            element.length("height", around.height, around.height));
            place(element, *layout, around, samePlaces);
            common(element, *layout);
            fill(element, *layout);
            // Unlike in `file`, nothing runs if there is no such timeline, so no end is reported
            // for it.
            if (element.flag("autoplay", true) && layout->hasTimeline("Default Timeline"))
                layout->run("Default Timeline");
        }
        if (const float seconds = element.number("delay"); seconds > 0) beginLater(*layout, seconds);
        element.check();
        return layout;
    }

    // Until then its children rest off the screen, and so do their timelines.
    static void beginLater(Layout& layout, float seconds) {
        layout.stop();
        const auto begin = [resting = layout.children()](Node& node) {
            // The children come back before the timeline starts, since a Run looks up its nodes by
            // name only when it is made.
            for (const auto& child : resting) node.addChild(child, child->depth());
            static_cast<Layout&>(node).run("Default Timeline");
        };
        layout.runAction(sequence(delay(seconds), callNode(begin)));
        layout.removeAllChildren(false);
    }

    // Without an anchor in the file the node keeps the one its type gave it. Without x or y it
    // stands in the middle of its surroundings, or at 0 if `atCorner` is set.
    static void place(const LayoutElement& element, Node& node, Size around, bool atCorner) {
        node.setAnchor(element.anchor("anchor", node.anchor()));
        node.setPosition(element.length("x", around.width, atCorner ? 0 : around.width / 2),
                         element.length("y", around.height, atCorner ? 0 : around.height / 2));
    }

    static void common(const LayoutElement& element, Node& node) {
        if (const auto name = element.text("name"); !name.empty()) node.setName(std::string(name));
        if (element.has("tag")) node.setTag(element.integer("tag"));
        if (element.has("scale")) node.setScale(element.number("scale", 1));
        if (element.has("rotation")) node.setRotation(element.number("rotation"));
        // Clamped before the cast, as a float outside the range of the small integer has no
        // defined result: 300 gives 255, -5 gives 0.
        if (element.has("opacity"))
            node.setOpacity(static_cast<std::uint8_t>(std::clamp(element.number("opacity", 255), 0.f, 255.f)));
        if (element.has("color")) node.setColor(element.color("color"));
        if (!element.flag("visible", true)) node.setVisible(false);
        if (!element.flag("touch", true)) node.setTouchEnabled(false);
    }

    // Returns the new nodes in the order of the file, whatever their depth. The pointers are only
    // borrowed: the nodes belong to the tree.
    static std::vector<Node*> children(const LayoutElement& element, Node& node) {
        std::vector<Node*> made;
        for (const auto& child : element.children) {
            const int depth = static_cast<int>(child.integer("depth"));
            made.push_back(node.add(LayoutBuilder::element(child, node.size()), depth));
        }
        return made;
    }

    static void fill(const LayoutElement& element, Layout& layout) {
        // The sheets come first, so they are held by the layout before any child is built that may
        // draw from them.
        for (const auto sheet : element.words("sheets")) layout.sheets_.push_back(pictures.keepSheet(sheet));
        children(element, layout);
        if (!element.timelines.empty()) layout.timelines_ = element.timelines;
        // Checked after the children are built, since only then can `find` see them. A track
        // without a node name moves the layout itself and needs no check.
        for (const auto& timeline : element.timelines)
            for (const auto& track : timeline->tracks)
                if (element.unchecked() && !track.node.empty() && !layout.find(track.node))
                    element.complain(
                        fmt::format("the timeline \"{}\" moves \"{}\", which isn't there", timeline->name, track.node));
    }

    // Nested calls of `file` share this stack, so layouts must be built on one thread at a time.
    static inline std::vector<std::shared_ptr<const LayoutElement>> open_;  // the files that are being built
};

std::shared_ptr<Layout> Layout::read(std::string_view name) { return LayoutBuilder::file(name); }

std::shared_ptr<Layout> Layout::preview(std::string_view name) {
    // Lives until `read` has returned, so it spans the building of nested files as well.
    const Samples samples;
    return read(name);
}

// --- timelines
class Layout::Run : public Action {
public:
    // Resolves each track's node once. Tracks whose node isn't found are dropped, and nodes added
    // later aren't picked up. Bound points into the timeline's tracks, which timeline_ keeps
    // alive. Without a timeline only the name remains, to be reported at the end.
    Run(Layout& layout, std::string name, std::shared_ptr<const Timeline> timeline)
        : name_(std::move(name)), timeline_(std::move(timeline)) {
        if (!timeline_) return;
        for (const auto& track : timeline_->tracks) {
            Node* node = track.node.empty() ? &layout : layout.find(track.node);
            if (node) bounds_.push_back({&track, node->weak_from_this()});
        }
    }

    // Sets the first pose at once, so that the nodes aren't seen in their old places until the
    // first step.
    void start(Node&) override { show(0); }

    // Returns -1 while it goes on, otherwise the seconds left over. With a length of 1, a time of
    // 0.9 and a step of 0.25, the time becomes 1.15: the pose at 1 is shown and 0.15 is left. No
    // more than the step itself is handed on.
    float step(Node& node, float seconds) override {
        auto& layout = static_cast<Layout&>(node);
        // Another `run` or `stop` came in between. This one ends without calling the handler.
        if (layout.run_.get() != this) return 0;
        if (!timeline_) return end(layout, 0);
        time_ += seconds;
        // With a length of 2, a time of 2.2 becomes 0.2. The remainder stays below the length, so
        // `left` is negative and a loop doesn't reach `end`.
        if (timeline_->loops) time_ = std::fmod(time_, timeline_->length);
        const float left = time_ - timeline_->length;
        show(std::min(time_, timeline_->length));
        return left < 0 ? -1 : end(layout, std::min(left, seconds));
    }
    bool endless() const override { return timeline_ && timeline_->loops; }

private:
    struct Bound {
        const Timeline::Track* track;
        std::weak_ptr<Node> node;
        // Starts at a number that no key has, so the first `show` counts as a new key and sets
        // visibility and picture too.
        std::size_t key = static_cast<std::size_t>(-1);  // the last one that was reached
    };

    float end(Layout& layout, float left) {
        // Cleared before the handler is called, because the handler may start the next timeline,
        // and clearing afterwards would throw that away. name_ is still read below, so the caller
        // of `step` must hold its own reference to this action.
        layout.run_.reset();
        const auto handler = layout.ended_;  // it may replace itself
        if (handler) handler(name_);
        // What follows at once goes on from there, so that a chain of timelines is as long as its parts.
        if (layout.run_) layout.run_->time_ = left;
        return left;
    }

    // Only figures have a pose; for other nodes the track does nothing.
    static void pose(Node& node, float Figure::Pose::*part, float value) {
        if (auto* figure = dynamic_cast<Figure*>(&node)) figure->pose.*part = value;
    }

    // Nodes that are gone by now are skipped. Most properties are written at each step, so what
    // other code sets there lasts only until the next one. Visibility and picture are written only
    // when a new key is reached, and may be changed in between.
    void show(float time) {
        for (auto& bound : bounds_) {
            const auto node = bound.node.lock();
            if (!node) continue;
            std::size_t key = 0;
            const float value = bound.track->at(time, key);
            const bool newKey = key != bound.key;
            bound.key = key;
            switch (bound.track->property) {
                case Timeline::Property::x:
                    // Each track knows one coordinate, so the other is read back from the node.
                    // That way x and y can have separate tracks.
                    node->setPosition(value, node->position().y);
                    break;
                case Timeline::Property::y:
                    node->setPosition(node->position().x, value);
                    break;
                case Timeline::Property::dx:
                    node->setShift({value, node->shift().y});
                    break;
                case Timeline::Property::dy:
                    node->setShift({node->shift().x, value});
                    break;
                case Timeline::Property::scale:
                    node->setScale(value);
                    break;
                case Timeline::Property::scaleX:
                    node->setScale(value, node->scaleY());
                    break;
                case Timeline::Property::scaleY:
                    node->setScale(node->scaleX(), value);
                    break;
                case Timeline::Property::rotation:
                    node->setRotation(value);
                    break;
                case Timeline::Property::opacity:
                    node->setOpacity(static_cast<std::uint8_t>(std::clamp(value, 0.f, 255.f)));
                    break;
                case Timeline::Property::visible:
                    if (newKey) node->setVisible(value != 0);
                    break;
                case Timeline::Property::skewX:
                    node->setSkew({value, node->skew().y});
                    break;
                case Timeline::Property::bend:
                    pose(*node, &Figure::Pose::bend, value);
                    break;
                case Timeline::Property::rear:
                    pose(*node, &Figure::Pose::rear, value);
                    break;
                case Timeline::Property::arm:
                    pose(*node, &Figure::Pose::arm, value);
                    break;
                case Timeline::Property::flash:
                    pose(*node, &Figure::Pose::flash, value);
                    break;
                case Timeline::Property::trail:
                    pose(*node, &Figure::Pose::trail, value);
                    break;
                case Timeline::Property::picture:
                    // The value is an index into the track's pictures, so it changes only from key
                    // to key.
                    if (auto* sprite = newKey ? dynamic_cast<Sprite*>(node.get()) : nullptr)
                        sprite->setPicture(bound.track->pictures[static_cast<std::size_t>(value)]);
                    break;
            }
        }
    }

    std::string name_;
    std::shared_ptr<const Timeline> timeline_;
    std::vector<Bound> bounds_;
    float time_ = 0;
};

// A button's name stands for the label on it. If neither that nor the name itself leads to a
// TextLabel, a BitmapLabel of this name is expected.
void Layout::setText(std::string_view name, std::string_view text) {
    const auto* button = find<MenuItem>(name);
    auto* label = button ? dynamic_cast<TextLabel*>(button->label()) : find<TextLabel>(name);
    if (label)
        label->setText(text);
    else
        get<BitmapLabel>(name)->setText(text);
}

void Layout::run(std::string_view name) {
    // Its figure may want another one than most.
    const auto isFor = [&](const Timeline& timeline) {
        return timeline.kinds.empty() ||
               std::any_of(timeline.tracks.begin(), timeline.tracks.end(), [&](const auto& track) {
                   const auto* figure = track.node.empty() ? nullptr : find<Figure>(track.node);
                   return figure && std::find(timeline.kinds.begin(), timeline.kinds.end(), figure->moves()) !=
                                        timeline.kinds.end();
               });
    };
    // Searched from the back, so the last fitting timeline wins. If a general one is followed by
    // one of the same name for certain kinds, figures of those kinds get the second and others the
    // first.
    const auto found = std::find_if(timelines_.rbegin(), timelines_.rend(),
                                    [&](const auto& timeline) { return timeline->name == name && isFor(*timeline); });
    if (found != timelines_.rend()) playByName((*found)->sound);
    // Replacing run_ is what ends the timeline before. Without a fitting timeline a Run is made
    // all the same; its first step calls the handler, so who waits for the end isn't left waiting.
    run_ = std::make_shared<Run>(*this, std::string(name), found == timelines_.rend() ? nullptr : *found);
    runAction(run_);
}

// The nodes stay as they were last shown, and the handler isn't called. The action itself ends at
// its next step.
void Layout::stop() { run_.reset(); }

bool Layout::hasTimeline(std::string_view name) const {
    return std::any_of(timelines_.begin(), timelines_.end(), [&](const auto& other) { return other->name == name; });
}

// The first timeline of that name counts, without regard to the kinds it is for; 0 if there is
// none.
float Layout::timelineLength(std::string_view name) const {
    const auto found =
        std::find_if(timelines_.begin(), timelines_.end(), [&](const auto& other) { return other->name == name; });
    return found == timelines_.end() ? 0 : (*found)->length;
}

void Layout::onTimelineEnd(std::function<void(const std::string&)> handler) { ended_ = std::move(handler); }

// --- what is missing is told with the layout's name
namespace {
// Turns a mangled name such as that of engine::Sprite into "Sprite"; 8 is the length of
// "engine::". The demangled text is allocated with malloc, hence the free. If demangling fails,
// the raw name is used.
std::string plain(const std::type_info& type) {
    int status = 0;
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? text : type.name();
    std::free(text);
    return name.starts_with("engine::") ? name.substr(8) : name;
}
}  // namespace

// Climbs to the nearest layout that came from a file, as groups are layouts too but have no file
// name. The message then tells a node of the wrong type from one that doesn't exist.
void Node::throwMissing(std::string_view name, const std::type_info& type) const {
    std::string place;
    for (const Node* node = this; node && place.empty(); node = node->parent())
        if (const auto* layout = dynamic_cast<const Layout*>(node)) place = layout->file();
    const Node* other = find(name);
    throw std::runtime_error(
        other ? fmt::format("layout {}: \"{}\" is a {}, not a {}", place, name, plain(typeid(*other)), plain(type))
              : fmt::format("layout {} has no {} named \"{}\"", place, plain(type), name));
}

}  // namespace engine
