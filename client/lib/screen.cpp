/*
 * Keeps the list of open screens and has them show their data anew after a change. opened() enters
 * a screen; forgetState() strikes it off and ends its listeners, state and layout. However often
 * dataChanged() is called, one timer gathers the calls into a single showAll().
 */
#include "client/lib/screen.h"

#include <algorithm>
#include <stdexcept>

#include "client/common/alert.h"
#include "client/lib/commonLib.h"
#include "engine/error.h"
#include "engine/scheduler.h"

namespace {
// In the order in which they opened.
std::vector<Screen*>& openScreens() {
    // Made at the first call, so it is ready whichever screen asks first.
    static std::vector<Screen*> screens;
    return screens;
}
}  // namespace

void dataChanged() {
    static Scheduler::Timer soon = 0;
    if (!scheduler.running(soon)) soon = scheduler.after(0, Screen::showAll);
}

void Screen::showAll() {
    // Showing data may close a screen, or open one.
    for (Screen* const screen : std::vector(openScreens())) {
        // The loop runs over a copy, so the list may change meanwhile. A screen that closed since
        // the copy was made is skipped; one that opened isn't part of this round.
        if (std::ranges::count(openScreens(), screen) == 0) continue;
        if (screen->isOpen())
            guarded([screen] { screen->showData(); });
        else
            screen->forgetIfGone();
    }
}

// The colour shows the reason as it is now, but a tap asks again, since things may have changed in
// between. Returning true lets the tap through to its handler.
void Screen::refuseWhile(MenuItem* button, std::function<std::string()> whyNot, std::function<bool()> needs) {
    button->setRefusing(!whyNot().empty());
    button->beforeTap([whyNot = std::move(whyNot), needs = std::move(needs)] {
        if (needs && !needs()) return false;
        const std::string why = whyNot();
        if (why.empty()) return true;
        // The refused tap doesn't reach the handler from onTap(), which would have called this.
        dataChanged();
        alert.show(why);
        return false;
    });
}

void Screen::opened() { openScreens().push_back(this); }

Layout& Screen::layout() const {
    if (!layout_) throw std::logic_error("a screen's nodes were asked for while it was closed");
    return *layout_;
}

void Screen::readLayout(std::string_view file, Node& parent) {
    // The parent owns the layout too; this share keeps it valid until forgetState().
    layout_ = std::static_pointer_cast<Layout>(addLayout(parent, file)->shared_from_this());
    // Tutorials and scripts know a screen by its layout.
    if (layout_->name().empty()) layout_->setName(std::string(file));
    layout_->onTimelineEnd([this](const std::string& timeline) { timelineEnded(timeline); });
}

void Screen::showTabs(std::vector<Tab> tabs, std::size_t chosen, std::function<void(std::size_t)> opened) {
    // All pages are hidden before the chosen one is shown at the end, so several tabs may name the
    // same page.
    for (const Tab& tab : tabs)
        if (!tab.page.empty()) get(tab.page)->setVisible(false);
    for (std::size_t index = 0; index < tabs.size(); ++index) {
        auto* button = get<MenuItem>(tabs[index].button);
        button->setSelected(index == chosen);
        // A tap on another tab runs the whole function again with its index, which gives the
        // buttons new handlers. The chosen one ignores taps.
        onTap(button, [=, this] {
            if (index != chosen) showTabs(tabs, index, opened);
        });
    }
    if (!tabs.at(chosen).page.empty()) get(tabs[chosen].page)->setVisible(true);
    if (opened) opened(chosen);
}

void Screen::forgetState() {
    std::erase(openScreens(), this);
    for (const std::uint64_t listener : listeners_) refreshWindowProtocol.removeEventListener(listener);
    listeners_.clear();
    // The states stay registered, because they enter themselves only once, when the module is
    // constructed.
    for (PerOpeningBase* state : states_) state->forget();
    layout_.reset();
}

void Screen::runEndFun() {
    // It may open the screen again, with another one.
    if (const auto endFun = std::exchange(endFun_, nullptr)) endFun();
    dataChanged();
}
