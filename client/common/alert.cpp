/*
 * Puts toasts and question boxes over the running scene. Calls enter through show, which drops the
 * text, raises a toast or builds a box whose record the button handlers share. Questions that must
 * be answered also stand in a queue: a timer looks at it each frame and puts up the front one when
 * nothing else shows, until it is answered, withdrawn or forgotten. What showed last is held
 * weakly, so its scene may take it away.
 */
#include "client/common/alert.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/money.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "engine/director.h"
#include "engine/format.h"
#include "engine/layout.h"
#include "engine/menu.h"
#include "engine/scheduler.h"
#include "engine/textLabel.h"

Alert alert;

// Texts that name many things, or long ones, become smaller: they stay on what they are written on.
static void fit(Node& text, Size room) {
    // A text of 800 by 50 in a room of 640 by 60 gets min(1, 0.8, 1.2) = 0.8; the 1 keeps short
    // texts from growing.
    text.setScale(std::min({1.f, room.width / text.size().width, room.height / text.size().height}));
}

void Alert::show(std::string_view text, Kind kind, Answer answer, const AlertOptions& options) {
    // The toast must go before the isShow test below, which would otherwise drop the new text. A
    // toast replaces another only once that one has stood for 0.3 seconds.
    if (toast_ && (kind != AUTO_OK || readToast_)) toast_->removeFromParent();
    if (isShow() && !options.mustAnswer) return;
    if (kind == AUTO_OK) return showToast(text);
    const auto box = std::make_shared<Box>(Box{std::string(text), kind, std::move(answer), options, nullptr});
    if (!options.mustAnswer) return showBox(box);
    mustBeAnswered_.push_back(box);
    showWaiting();
    static Scheduler::Timer watch = 0;
    // One timer serves the whole queue and removes itself in the frame that finds it empty.
    if (!scheduler.running(watch))
        watch = scheduler.eachFrame([this](float) {
            showWaiting();
            if (mustBeAnswered_.empty()) scheduler.remove(watch);
        });
}

void Alert::showWaiting() {
    if (mustBeAnswered_.empty() || isShow() || !sceneManage.getCurrScene()) return;
    const auto box = mustBeAnswered_.front();
    // The node may still hang in a covered scene; left there, the question would stand in two
    // scenes at once.
    if (box->node) box->node->removeFromParent();
    showBox(box);
}

void Alert::showToast(std::string_view text) {
    Node* scene = sceneManage.getCurrScene();
    const auto toast = Layout::read("errorWindow");
    toast->setPosition((director.size().width - toast->size().width) / 2,
                       director.size().height - toast->size().height);
    toast->setText("labText", text);
    fit(*toast->get("labText"), {640, 60});
    live_ = toast_ = toast;
    scene->addChild(toast, 1000);
    scheduler.after(0.3f, [this, toast = Weak<Node>(toast)] { readToast_ = toast; });
    scheduler.after(2, [toast = Weak<Node>(toast)] {
        if (toast) toast->removeFromParent();
    });
}

void Alert::showBox(const std::shared_ptr<Box>& box) {
    auto* root = sceneManage.getCurrScene()->add(make<Layer>(), 2000);
    live_ = box->node = root;
    if (box->options.mask) addMaskLayer(*root, true);
    Layout* layout = addLayout(*root, "AlertWindow");
    // A long question is written smaller, so that each line holds more of it.
    auto* const text = layout->get<TextLabel>("labText");
    const float room = box->options.purse ? 106.f : 145.f;
    text->setText(box->text);
    // Stops at size 16 even if the text is still too high; fit then scales down what remains.
    for (float size = text->font().size; size > 16 && text->size().height > room;) text->setFontSize(--size);
    fit(*text, {540, room});

    const auto connect = [&](const char* button, Kind kind) {
        layout->get<MenuItem>(button)->onTap([this, box, kind](std::int64_t, MenuItem*) {
            // The box leaves the screen and the queue before the answer runs, so that show lets an
            // alert from the answer through and the frame timer can't bring the question back.
            if (box->node) box->node->removeFromParent();
            std::erase(mustBeAnswered_, box);
            box->answer(kind);
            dataChanged();
        });
    };
    connect("btnqueding", OK);
    connect("btnClose", CANCEL);
    if (box->kind == OK) {
        layout->get("btnClose")->setVisible(false);
        layout->get("btnqueding")->setPosition(layout->size().width / 2, layout->get("btnqueding")->position().y);
    }
    const auto& left = box->options.purchasesLeft;
    layout->get("labelBuyTitel")->setVisible(left.has_value());
    layout->get("labelBuyCount")->setVisible(left.has_value());
    if (left) layout->setText("labelBuyCount", fmt::format("{}次", *left));
    Node* const purse = layout->get("purse");
    purse->setVisible(box->options.purse != 0);
    if (!purse->visible()) return;
    showPurse(purse->get("money"), box->options.purse);
    if (!left) purse->setPosition(layout->size().width / 2, purse->position().y);
}

void Alert::closeHandler() {
    if (!live_ || (!mustBeAnswered_.empty() && mustBeAnswered_.front()->node == live_)) return;
    live_->removeFromParent();
}

void Alert::withdraw(std::string_view text) {
    std::erase_if(mustBeAnswered_, [text](const auto& box) {
        if (box->text == text && box->node) box->node->removeFromParent();
        return box->text == text;
    });
}

void Alert::forgetAll() {
    // Emptied first, because closeHandler spares a box that is still at the front of the queue.
    mustBeAnswered_.clear();
    closeHandler();
}

void Alert::ConsumePrompt(std::uint32_t cost, int pointType, std::string_view text, std::function<void()> confirmed,
                          std::optional<int> purchasesLeft) {
    if (cost == 0) return confirmed();
    // Takes no parameter, so Answer runs it for OK only. The points are checked at the tap, since
    // they may have changed while the box stood open.
    const auto pay = [cost, pointType, confirmed = std::move(confirmed)] {
        if (playerInfo.isPointEnough(pointType, cost, true) && confirmed) confirmed();
    };
    show(format(text, cost), OK_And_CANCEL, pay, {.purchasesLeft = purchasesLeft, .purse = pointType});
}
