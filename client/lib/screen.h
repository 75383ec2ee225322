#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/client.h"
#include "client/common/refreshWindowProtocol.h"
#include "engine/layout.h"
#include "engine/menu.h"

class PerOpeningBase;

// What screens show may have changed: each open one shows its data anew, once, before the next picture. Packets, taps
// and closing windows say so by themselves; a timer that changes something has to.
void dataChanged();

// What windows and scenes have in common: a module of which one screen at a time is open, over one layout file. While
// it is open it listens, keeps its state, and answers taps; all of that ends by itself when it closes.
class Screen {
public:
    Screen() = default;
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;
    virtual ~Screen() = default;

    // Runs once, when the screen closes; set before or after opening. Another call replaces the function. One whose
    // screen goes with all that lies below it is forgotten: what it would tell has gone too.
    void setEndFun(std::function<void()> endFun) {
        forgetIfGone();
        endFun_ = std::move(endFun);
    }
    // The layout's nodes, for tutorials and others that point at them. Only while the screen is open.
    Layout& layout() const;
    bool isOpen() const { return root_ && root_->alive(); }

    // What a button does, also one that no screen has built: it calls the handler, with its tag or with nothing.
    template <class Handler>
    static void onTap(MenuItem* button, Handler handler) {
        button->onTap([handler = std::move(handler)](std::int64_t tag, MenuItem*) {
            dataChanged();
            if constexpr (std::invocable<Handler>)
                handler();
            else
                handler(tag);
        });
    }
    // While `whyNot` gives a reason the button is grey, and a tap tells that reason instead of what onTap() has set.
    // Called from showData(), as the reason may come and go. What `needs` finds missing it says itself, ahead of the
    // reason, and leaves the button's colour alone.
    static void refuseWhile(MenuItem* button, std::function<std::string()> whyNot,
                            std::function<bool()> needs = nullptr);

protected:
    // --- for the code that builds the screen
    // Reads the layout, in the middle of the window.
    void readLayout(std::string_view file, Node& parent);
    // A named node that the layout must have.
    template <class T = Node>
    T* get(std::string_view name) const {
        return layout().get<T>(name);
    }
    // What a named label, number or button says.
    void setText(std::string_view name, std::string_view text) const { layout().setText(name, text); }
    template <class Handler>
    void onTap(std::string_view button, Handler handler) const {
        onTap(get<MenuItem>(button), std::move(handler));
    }
    void refuseWhile(std::string_view button, std::function<std::string()> whyNot,
                     std::function<bool()> needs = nullptr) const {
        refuseWhile(get<MenuItem>(button), std::move(whyNot), std::move(needs));
    }
    // Buttons of which one is chosen and shows its page. `opened` hears of it now and after each tap, with its number
    // from 0: it fills the page, or the one that all share. Choosing by code is another call.
    //     showTabs({{"btnWeapons", "listWeapons"}, {"btnShreds", "listShreds"}}, 0);
    struct Tab {
        std::string button, page{};
    };
    void showTabs(std::vector<Tab> tabs, std::size_t chosen, std::function<void(std::size_t tab)> opened = nullptr);
    // Calls the handler at each event of this kind, with the event or with nothing.
    template <std::invocable Handler>
    void listen(RWPType::Value name, Handler handler) {
        listen(name, [handler](const RefreshEvent&) { handler(); });
    }
    template <std::invocable<const RefreshEvent&> Handler>
    void listen(RWPType::Value name, Handler handler) {
        listeners_.push_back(refreshWindowProtocol.addEventListener(name, std::move(handler)));
    }

    // Fills in what may change while the screen is open: when it opens, and whenever something has changed. Numbers
    // that an animation is about to reveal have to wait for it.
    virtual void showData() {}
    // A function for an answer that comes later: it does nothing once this opening of the screen has ended.
    template <class Function>
    auto whileOpen(Function function) const {
        const Weak<Node> opening = root_;
        return [=](auto&&... arguments) requires std::invocable<const Function&, decltype(arguments)...> {
            if (opening) function(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    // A timeline of the layout ran to its end ("Default Timeline" is the one that opens the screen).
    virtual void timelineEnded(const std::string& /*timeline*/) {}

    // --- for Window and SceneModule
    void opened();
    void forgetState();
    void runEndFun();

    std::shared_ptr<Node> root_;
    std::shared_ptr<Layout> layout_;

private:
    friend class PerOpeningBase;
    friend void dataChanged();
    static void showAll();
    virtual void forgetIfGone() {}

    std::function<void()> endFun_;
    std::vector<std::uint64_t> listeners_;
    std::vector<PerOpeningBase*> states_;
};

// What a screen keeps while it is open: which record it shows, nodes it changes often, what was chosen. Closing the
// screen replaces all of it, so the next opening starts afresh:
//
//     struct State { std::uint32_t mailID = 0; Weak<KXDataList> list; };
//     PerOpening<State> now_{*this};
//     ... now_->mailID ...
class PerOpeningBase {
protected:
    explicit PerOpeningBase(Screen& screen) { screen.states_.push_back(this); }
    ~PerOpeningBase() = default;

private:
    friend class Screen;
    virtual void forget() = 0;
};

template <class T>
class PerOpening final : PerOpeningBase {
public:
    explicit PerOpening(Screen& screen) : PerOpeningBase(screen) {}
    T* operator->() const { return held_.get(); }
    T& operator*() const { return *held_; }

private:
    // The screen may close itself from a call that still uses its state.
    void forget() override { destroyLater(std::exchange(held_, std::shared_ptr<T>(new T()))); }

    std::shared_ptr<T> held_ = std::shared_ptr<T>(new T());
};
