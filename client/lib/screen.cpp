#include "client/lib/screen.h"

#include <stdexcept>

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

void Screen::showTabs(std::vector<Tab> tabs, std::size_t chosen, std::function<void(std::size_t)> opened) {
    for (const Tab& tab : tabs)
        if (!tab.page.empty()) get(tab.page)->setVisible(false);
    for (std::size_t index = 0; index < tabs.size(); ++index) {
        auto* button = get<MenuItem>(tabs[index].button);
        button->setSelected(index == chosen);
        onTap(button, [=, this] {
            if (index != chosen) showTabs(tabs, index, opened);
        });
    }
    if (!tabs.at(chosen).page.empty()) get(tabs[chosen].page)->setVisible(true);
    if (opened) opened(chosen);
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
