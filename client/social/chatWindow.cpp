/*
 * Draws the chat from chatData and turns taps and typing into requests. showData is the one place
 * that fills the widgets: the folded strip with the newest line, or else the open tab with its
 * unread count, whisper target, cool-down and rows. Handlers change chatData or the window's own
 * state and leave the drawing to it. A chosen line is remembered by its running number in the tab,
 * which showLines and chooseLine must reckon alike. Sending goes through send(), whether by button
 * or by the enter key.
 */
#include "client/social/chatWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/social/friendData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/keyboard.h"
#include "engine/textField.h"
#include "engine/textLabel.h"
#include "model/roleRules.h"

ChatWindow chatWindow;

namespace {

constexpr ChatTab::Value tabs[] = {ChatTab::world, ChatTab::whisper, ChatTab::guild};
// Indexed by the tab's number itself, so the empty first entry keeps the place of 0.
constexpr const char* typeNames[] = {"", "[世界]", "[私聊]", "[仙盟]"};  // by tab
const std::string myself = "我";

TextField* input(const Layout& layout, ChatTab::Value tab) {
    return layout.get<TextField>(fmt::format("txtChat{}", int{tab}));
}
KXDataList* linesOf(const Layout& layout, ChatTab::Value tab) {
    return layout.get<KXDataList>(fmt::format("scrollChatContent{}", int{tab}));
}

// Texts that stand one after another, each as long as it is now, away from where the first one is anchored. Answers
// where the next one would begin.
float lineUp(std::initializer_list<TextLabel*> labels, float gap = 8) {
    float x = (*labels.begin())->position().x;
    for (TextLabel* const label : labels) {
        label->setPosition(x, label->position().y);
        // An empty label takes neither width nor gap, so a missing VIP level leaves no hole.
        const float way = label->text().empty() ? 0 : label->size().width + gap;
        // Labels anchored at their right end run to the left. With a first label at 100 that is 60
        // wide, the next one stands at 168, or at 32 if they are anchored right.
        x += label->anchor().x > 0.5f ? -way : way;
    }
    return x;
}

}  // namespace

void ChatWindow::showOver(Node* hub) {
    // The window may still hang over the other hub, so it is closed there before it opens here.
    popWindow();
    openOver(hub, *this);
}

void ChatWindow::pushWindow() {
    if (!open("talk")) return;
    layout().setPosition(0, layout().position().y);
    layout().setTouchHandler({.began =
                                  [this](Point point) {
                                      const Node* const panel = get("panel");
                                      // Noted when the finger comes down, because chooseLine only
                                      // learns where it was lifted.
                                      now_->beside = panel->toNodeSpace(point).x > panel->size().width;
                                      return true;
                                  },
                              .ended = [this](Point point) { chooseLine(point); },
                              .priority = KXMenu::defaultPriority - 1});
    for (const char* const button : {"btnStretch", "btnMax"}) onTap(button, [this] { stretch(true); });
    onTap("btnMin", [this] { stretch(false); });
    for (const char* const button : {"btnStop", "btnPlay"})
        onTap(button, [] { chatData.setIsLive(!chatData.getIsLive()); });
    for (const ChatTab::Value tab : tabs) {
        TextField* const field = input(layout(), tab);
        // What was begun before the window last closed comes back; from here on each edit is kept
        // in the draft.
        field->setText(player_->drafts[tab - 1]);
        field->onEdit([this, tab, field](EditEvent) { player_->drafts[tab - 1] = field->text(); });
        field->onEnter([this, tab, field] {
            send(tab);
            keyboard.focus(field);  // a talk goes on
        });
        onTap(fmt::format("btnSend{}", int{tab}), [this, tab] { send(tab); });
    }
    chooseTab(chatData.getCurrentTab());
    if (player_->stretched) layout().run("showTimeline");
}

void ChatWindow::chooseTab(ChatTab::Value tab) {
    // The three pairs must stand in the order of the tabs array, which turns the chosen position
    // back into a tab.
    showTabs({{"btnWorld", "nodeWorldChat"}, {"btnWhisper", "nodeWhisper"}, {"btnXianMeng", "nodeXianMengChat"}},
             tab - 1u, [this](std::size_t chosen) {
                 // The number counts within one tab; kept, it would mark some other line in the
                 // next one.
                 now_->chosenLine = 0;
                 chatData.setCurrentTab(tabs[chosen]);
             });
}

void ChatWindow::stretch(bool open) {
    // A tutorial points at the hub; a second click on the same button changes nothing.
    if (guideWindow.getWindow() || open == player_->stretched) return;
    player_->stretched = open;
    layout().run(player_->stretched ? "showTimeline" : "hideTimeLine");
}

// ---- What shows

void ChatWindow::showData() {
    const bool stretched = player_->stretched;
    getWindow()->get("mask")->setVisible(stretched);
    get("nodeMin")->setVisible(!stretched);
    showNewest();
    // Comes before the count is fetched, so that an open whisper tab shows as unread only what a
    // pause holds back. Folded up, nothing counts as read.
    if (stretched && chatData.getCurrentTab() == ChatTab::whisper) chatData.readWhispers();
    if (!stretched) return;
    const std::ptrdiff_t unread = chatData.unreadWhispers();
    get("imgUnreadCount")->setVisible(unread > 0);
    setText("labUnreadCount", fmt::to_string(unread));
    get("btnStop")->setVisible(chatData.getIsLive());
    get("btnPlay")->setVisible(!chatData.getIsLive());
    showWhisperTarget();
    showCoolDown();
    showLines();
}

void ChatWindow::showNewest() {
    const ChatLine& line = chatData.getNewest();
    get("strip")->setVisible(line.playerID != 0);
    if (!line.playerID) return;
    const bool own = line.playerID == playerInfo.getPlayerID();
    const Node* const pill = get("nodeMin");
    auto* const type = pill->get<TextLabel>("labChatType");
    auto* const name = pill->get<TextLabel>("labMinName");
    auto* const content = pill->get<TextLabel>("labMinContent");
    type->setText(typeNames[line.chatType]);
    name->setText((own ? myself : line.playerName) + ":");
    content->setText(line.text);
    // The right edge is taken before the text moves, so it stays where it is however long the name
    // gets. With the text at 200 and 300 wide, the edge is 500; if the name ends so that the text
    // begins at 168, it becomes 332 wide.
    const float end = content->position().x + content->box().width, begin = lineUp({type, name});
    content->setPosition(begin, content->position().y);
    content->setSize(end - begin, 0);
}

// Before somebody is chosen there is nothing to write, only what to do about it.
void ChatWindow::showWhisperTarget() {
    const auto& target = chatData.getWhisperTarget();
    setText("labWhisperPlayerName", "@" + (target.playerID ? target.playerName : "谁？"));
    TextField* const field = input(layout(), ChatTab::whisper);
    // Field and button are both shut without a target; send() checks again, since the enter key
    // leads there too.
    field->setTouchEnabled(target.playerID != 0);
    field->setPlaceholder(target.playerID ? "说点什么" : "先点一下对方的话");
    get<MenuItem>("btnSend2")->setEnabled(target.playerID != 0);
}

void ChatWindow::showCoolDown() {
    const int left = chatData.getCoolDown();
    get("btnSend1")->setVisible(left == 0);
    get("digital_LeftTime")->setVisible(left > 0);
    setText("digital_LeftTime", fmt::format("{} 秒", left));
    // One timer at a time, however often the window is drawn in that second. The drawing that it
    // brings about starts the next one, until nothing is left.
    if (left > 0 && !now_->second.running()) now_->second = scheduler.after(1, dataChanged);
}

void ChatWindow::showLines() {
    const ChatTab::Value current = chatData.getCurrentTab();
    const ChatTabInfo& tab = chatData.getTab(current);
    auto* const list = linesOf(layout(), current);
    // Rows are filled newest first, so the number starts at talkCount and falls by one a row: at
    // 20 lines said, chosenLine 18 is the third row. Numbers never get down to 0, which therefore
    // stands for no line.
    list->showRows(tab.lines, [this, number = tab.talkCount](Layout& row, const ChatLine& line) mutable {
        showLine(row, line, number-- == now_->chosenLine);
    });
    // Redraws without a new line end here and leave the list where the player has scrolled it.
    // Past this point something has been said in the tab, so the list has an item 0.
    if (std::exchange(now_->shown[current - 1], tab.talkCount) == tab.talkCount) return;
    // However many came at once, one slides in.
    constexpr float seconds = 0.25f;
    // A list 400 high with 1000 of content rests at -600. With a newest row of 60 it starts at
    // -540 and slides back to -600.
    const Point newest{0, list->size().height - list->contentSize().height};
    list->setContentOffset(newest + Point{0, list->item(0)->size().height});
    list->setContentOffsetInDuration(newest, seconds);
}

void ChatWindow::showLine(Layout& row, const ChatLine& line, bool chosen) {
    const bool own = line.playerID == playerInfo.getPlayerID();
    row.get("nodeMyselfTalkContent")->setVisible(own);
    row.get("nodeOtherTalkContent")->setVisible(!own);
    row.get("menu")->setVisible(chosen && !own);

    // Each row holds two sets of widgets whose names differ only in this ending.
    const std::string whose = own ? "Myself" : "Others";
    const auto label = [&](const std::string& name) { return row.get<TextLabel>("lab" + name + whose); };
    // The player's own level is the present one, that of others the one that came with the line. 0
    // leaves the label empty.
    const int vipLevel = own ? playerInfo.getVipLevel() : line.vipLev;
    label("ChatType")->setText(typeNames[line.chatType]);
    label("Name")->setText(own ? myself : line.playerName);
    label("Vip")->setText(vipLevel ? fmt::format("VIP{}", vipLevel) : "");
    label("Time")->setText(clock::localText(line.time, "%X"));
    lineUp({label("ChatType"), label("Name"), label("Vip"), label("Time")});

    label("Talk")->setText(line.text);
    Node* const bubble = row.get("scale" + whose);
    constexpr float widest = 410, margins = 50;
    // The bubble fits its text within limits: 200 of text makes 250, 20 makes 100 for the player
    // and 140 for others, and 500 stops at 410.
    bubble->setSize(std::clamp(label("Talk")->textSize().width + margins, own ? 100.f : 140.f, widest),
                    bubble->size().height);
    if (own) return;
    // The line is captured as a copy, because by the time of the tap the tab may have dropped it.
    onTap(row.get<MenuItem>("btnWhisper"), [this, line] { whisperTo(line); });
    onTap(row.get<MenuItem>("btnAddFriend"), [id = line.playerID] { friendData.sendFriendRequest(id); });
}

// ---- What the player does

// A tap on a line shows what can be done, a tap elsewhere hides it. A tap on a whisper answers it,
// unless the player is writing to somebody.
void ChatWindow::chooseLine(Point tapped) {
    if (!player_->stretched) return;
    // A touch that began beside the panel folds the chat up.
    if (now_->beside) stretch(false);
    const ChatTab::Value tab = chatData.getCurrentTab();
    const KXDataList* const list = linesOf(layout(), tab);
    now_->chosenLine = 0;
    // The list itself must be hit as well, or a row scrolled out of sight could answer the tap.
    for (std::size_t index = 0; index < list->count() && list->covers(tapped); ++index)
        if (list->item(index)->covers(tapped)) {
            // The number stays with the line when newer ones push it down, as an index wouldn't.
            // At 20 lines said, index 2 is number 18.
            now_->chosenLine = chatData.getTab(tab).talkCount - static_cast<std::uint32_t>(index);
            const ChatLine& line = chatData.getTab(tab).lines[index];
            if (tab == ChatTab::whisper && line.playerID != playerInfo.getPlayerID() &&
                input(layout(), tab)->text().empty())
                whisperTo(line);
        }
    dataChanged();
}

void ChatWindow::whisperTo(const ChatLine& line) {
    chatData.setWhisperTarget({line.playerID, line.playerName});
    // Only when needed: chooseTab clears chosenLine, which chooseLine has just set when a whisper
    // is tapped.
    if (chatData.getCurrentTab() != ChatTab::whisper) chooseTab(ChatTab::whisper);
}

void ChatWindow::send(ChatTab::Value tab) {
    const std::string text = input(layout(), tab)->text();
    const std::uint64_t target = chatData.getWhisperTarget().playerID;
    // Checked first and without a message, as the placeholder already tells what to do.
    if (tab == ChatTab::whisper && !target) return;
    // Of two quick taps the second one comes here too.
    if (const int left = chatData.getCoolDown(); tab == ChatTab::world && left > 0)
        return alert.show(fmt::format("喝口水休息下吧,{}秒后再来", left));
    if (text.size() > longestChatLine) return alert.show(GameString::errorTip_ChatTextMax);
    if (text.empty()) return alert.show(GameString::errorTip_ChatTextEmpty);
    if (sceneManage.CheckHaveStopwords(text)) return;
    if (tab == ChatTab::guild && !playerInfo.getGuildID()) return alert.show("加入仙盟后才能在这里说话");

    // Begins only after all checks, so a refused line costs no wait. Commands with a slash start
    // it too; whispers and guild talk don't.
    if (tab == ChatTab::world) chatData.startCoolDown();
    chatData.setIsLive(true);  // who speaks wants to see it, and the answers
    if (tab == ChatTab::whisper)
        chatData.sendWhisper(target, text);
    else if (tab == ChatTab::world && text.starts_with('/'))
        playerInfoData.sendGMCommand(text);
    else
        chatData.sendWorldChat(text, tab == ChatTab::guild ? ChatChannel::guild : ChatChannel::world);
    input(layout(), tab)->setText("");
    // pushWindow would otherwise put the sent text back into the field at the next opening.
    player_->drafts[tab - 1].clear();
}
