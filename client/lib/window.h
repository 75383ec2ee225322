#pragma once
#include <optional>

#include "client/lib/screen.h"

// A popup or panel. A whole one looks like this:
//
//     class MailInfoWindow : public Window {
//     public:
//         void pushWindow(const MailData& mail);
//     };
//     extern MailInfoWindow mailInfoWindow;
//
//     MailInfoWindow mailInfoWindow;  // and from here on in the .cpp
//
//     void MailInfoWindow::pushWindow(const MailData& mail) {
//         if (!open("mailinfowin")) return;
//         setText("labelMailTitle", mail.title);
//         onTap("btnLingQu", [id = mail.id] { mailData.sendMailReceivePlayerPoint(id); });
//     }  // and in showData() what may change while it is open
//
// and another window shows it by openOver(getWindow(), mailInfoWindow, mail).
// Closing, by "btnClose", by a caller or by a log-out, is written here once for all.
class Window : public Screen {
public:
    // Shows the window that was pushed. A window that is shown stays where it is.
    void addToParent(Node* parent, int depth = 0);
    // Calls pushWindow and shows the window; true if it is open then. An error meanwhile closes it again.
    bool show(Node* parent, int depth, const std::function<void()>& push);
    // Closes at once and runs the end function. Nothing if it is closed.
    void popWindow();

    // The window's root, for popups that stand over it; nothing while it is closed.
    Node* getWindow() const { return root_.get(); }
    Node* getRunningParent() const { return parent_.get(); }

protected:
    // `closing` is dimmed, and a tap anywhere but on a button closes the window.
    enum class Mask { dimmed, closing, clear, none };

    // Builds the window. False if it is open already: then the caller returns, and its arguments are dropped.
    bool open(std::string_view layout, Mask mask = Mask::dimmed);
    // Plays "tl_exit", then closes. What is tapped meanwhile does nothing: a second tap on a button never sends twice.
    void close();
    // Plays the opening once more, also instead of closing.
    void reopen();
    void timelineEnded(const std::string& timeline) override;
    // The window has gone, its state too; the end function has not run yet.
    virtual void closed() {}

private:
    void forgetIfGone() override;
    void tearDown();

    Weak<Node> parent_, shield_;
};

// Opens a window over a node, with the arguments of its pushWindow. Over nothing, nothing opens.
template <class AnyWindow, class... Arguments>
void openOver(Node* parent, AnyWindow& window, const Arguments&... arguments) {
    if (parent) window.show(parent, 0, [&] { window.pushWindow(arguments...); });
}

// A window in which the player picks something. Its end function is told what, or nothing if he just closed it:
//
//     class PickItemWindow : public PickerWindow<std::uint32_t> { ... onTap(button, [this, id] { pick(id); }); };
//     pickItemWindow.setEndFun([](std::optional<std::uint32_t> itemID) { if (itemID) ... });
template <class Picked>
class PickerWindow : public Window {
public:
    void setEndFun(std::function<void(std::optional<Picked>)> endFun) {
        picked_.reset();
        Window::setEndFun([this, endFun = std::move(endFun)] {
            if (endFun) endFun(std::exchange(picked_, std::nullopt));
        });
    }

protected:
    // Closes the window as "btnClose" does.
    void pick(Picked picked) {
        picked_ = std::move(picked);
        close();
    }

private:
    std::optional<Picked> picked_;
};
