#include "client/lib/screen.h"

#include <stdexcept>

#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"

Layout& Screen::layout() const {
    if (!layout_) throw std::logic_error("a screen's nodes were asked for while it was closed");
    return *layout_;
}

void Screen::readLayout(std::string_view file, Node& parent) {
    layout_ = std::static_pointer_cast<Layout>(addLayout(parent, file)->shared_from_this());
    // Tutorials and scripts know a screen by its layout.
    if (layout_->name().empty()) layout_->setName(std::string(file));
    layout_->onTimelineEnd([this](const std::string& timeline) { timelineEnded(timeline); });
}

void Screen::connect(MenuItem* button, std::function<void(std::int64_t)> handler) {
    button->onTap([handler = std::move(handler)](std::int64_t tag, MenuItem* tapped) {
        if (!tapped->sound().empty()) sceneManage.playSkillEffect(tapped->sound());
        handler(tag);
    });
}

void Screen::forgetState() {
    for (const std::uint64_t listener : listeners_) refreshWindowProtocol.removeEventListener(listener);
    listeners_.clear();
    for (PerOpeningBase* state : states_) state->forget();
    layout_.reset();
}

void Screen::runEndFun() {
    // One that it sets for the same screen is forgotten with it.
    if (!endFun_) return;
    const auto endFun = endFun_;
    endFun();
    endFun_ = nullptr;
}
