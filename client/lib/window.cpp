#include "client/lib/window.h"

#include <algorithm>

#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/login/logOut.h"
#include "engine/actions.h"
#include "engine/error.h"

namespace {

// Hides a window while another one of about its size lies over it: two frames would show, and two buttons to close.
class Cover : public Node {
public:
    explicit Cover(Weak<Node> below) : below_(std::move(below)) { setName("cover"); }

private:
    void entered() override {
        constexpr float opening = 0.2f;  // seconds; then the other one covers it
        runAction(sequence(delay(opening), call([this] { show(false); })));
    }
    void exited() override { show(true); }
    void show(bool visible) const {
        if (below_) below_->setVisible(visible);
    }

    Weak<Node> below_;
};

// What fills the screen has no frame.
void hideBelow(Node& window, Size size) {
    constexpr Size rim{150, 60}, screen{1024, 768};
    const auto peeksOut = [](float below, float above, float most, float all) {
        return below >= above && below < std::min(above + most, all);
    };
    for (const auto& below : window.parent()->children())
        if (dynamic_cast<Layout*>(below.get()) && below->visible() &&
            peeksOut(below->size().width, size.width, rim.width, screen.width) &&
            peeksOut(below->size().height, size.height, rim.height, screen.height))
            return window.addChild(make<Cover>(below));
}

void showBelow(const Node& window) {
    if (Node* const cover = window.find("cover")) cover->removeFromParent();
}

}  // namespace

bool Window::open(std::string_view file, Mask mask) {
    if (isOpen()) return false;
    forgetIfGone();
    if (loggingOut()) {
        setEndFun(nullptr);
        return false;
    }
    root_ = make<Layer>();
    opened();
    root_->setName(std::string(file));
    listen(RWPType::CloseWindows, [this] { popWindow(); });
    if (mask == Mask::closing)
        addMaskLayer(*root_, true, [this] { close(); });
    else if (mask != Mask::none)
        addMaskLayer(*root_, mask == Mask::dimmed);
    readLayout(file, *root_);
    for (const char* const name : {"btnClose", "btnClose2"})
        if (auto* button = layout().find<MenuItem>(name)) onTap(button, [this] { close(); });
    return true;
}

void Window::addToParent(Node* parent, int depth) {
    if (!root_ || !parent) return;
    if (!root_->alive()) return forgetIfGone();
    if (root_->parent()) return;
    showData();
    if (!root_) return;  // there was nothing to show
    parent_ = parent;
    // Also over a part of the screen it stands in the middle, and its mask covers everything.
    const Size around = parent->size(), size = root_->size();
    root_->setPosition((around.width - size.width) / 2, (around.height - size.height) / 2);
    parent->addChild(root_, depth);
    hideBelow(*root_, layout().size());
}

bool Window::show(Node* parent, int depth, const std::function<void()>& push) {
    // One that lies open in a scene below comes up here; who waits for its end still does.
    if (isOpen() && parent && parent->running() && !root_->running()) tearDown();
    const bool wasOpen = isOpen();
    bool whole = false;
    guarded([&] {
        push();
        addToParent(parent, depth);
        whole = true;
    });
    if (!whole && !wasOpen) popWindow();
    return isOpen();
}

// Its scene may go without closing it.
void Window::forgetIfGone() {
    if (!root_ || root_->alive()) return;
    tearDown();
    setEndFun(nullptr);
}

void Window::close() {
    if (!layout_) return;
    showBelow(*root_);
    if (!shield_) shield_ = addMaskLayer(*root_, false);
    layout_->run("tl_exit");
}

void Window::reopen() {
    if (shield_) shield_->removeFromParent();
    layout().run("Default Timeline");
    hideBelow(*root_, layout().size());
}

void Window::timelineEnded(const std::string& timeline) {
    if (timeline == "tl_exit") popWindow();
}

void Window::popWindow() {
    if (!root_) return;
    tearDown();
    runEndFun();
}

void Window::tearDown() {
    const auto root = std::exchange(root_, nullptr);
    parent_ = nullptr;
    forgetState();
    root->removeFromParent();
    removeUnusedTextures();
    closed();
}
