#include "client/lib/window.h"

#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/login/logOut.h"
#include "engine/error.h"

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
    if (auto* button = layout().find<MenuItem>("btnClose")) onTap(button, [this] { close(); });
    return true;
}

void Window::addToParent(Node* parent, int depth) {
    if (!root_ || !parent) return;
    if (!root_->alive()) return forgetIfGone();
    if (root_->parent()) return;
    showData();
    parent_ = parent;
    // Also over a part of the screen it stands in the middle, and its mask covers everything.
    const Size around = parent->size(), size = root_->size();
    root_->setPosition((around.width - size.width) / 2, (around.height - size.height) / 2);
    parent->addChild(root_, depth);
}

bool Window::show(Node* parent, int depth, const std::function<void()>& push) {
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
    if (!shield_) shield_ = addMaskLayer(*root_, false);
    layout_->run("tl_exit");
}

void Window::reopen() {
    if (shield_) shield_->removeFromParent();
    layout().run("Default Timeline");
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
