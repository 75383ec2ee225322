/*
 * Turns chat packets into lines, files them by tab and sends what the player writes. Both
 * receivers build a ChatLine and hand it to addTalkItem, which shows it at once or, during a
 * pause, lets it wait. The end of a pause sends the waiting lines through addTalkItem again, so
 * they are counted and cut like the rest. Tabs are numbered from 1, hence tab - 1 at the array.
 */
#include "client/social/chatData.h"

#include <algorithm>
#include <cmath>

#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/clock.h"

ChatDataModule chatData;

static bool isOthers(const ChatLine& line) { return line.playerID != playerInfo.getPlayerID(); }

void ChatDataModule::readWhispers() {
    // Falls to what still waits, not to zero: with three lines waiting, one of them the player's
    // own, 2 stay unread.
    player_->unreadWhispers = std::ranges::count_if(getTab(ChatTab::whisper).waiting, isOthers);
}

void ChatDataModule::setIsLive(bool live) {
    // Must come before the loop, or addTalkItem would put the lines back among the waiting ones.
    player_->live = live;
    if (!live) return;
    for (const ChatTab::Value tab : {ChatTab::world, ChatTab::whisper, ChatTab::guild})
        for (const ChatLine& line : std::exchange(player_->tabs[tab - 1].waiting, {})) addTalkItem(tab, line);
}

int ChatDataModule::getCoolDown() const {
    // Rounded up, so that 0.2 seconds left still count as 1 and 0 means that the wait is over.
    return static_cast<int>(std::ceil(std::max(0., player_->coolDownEnd - clock::seconds())));
}

void ChatDataModule::startCoolDown() {
    constexpr double coolDown = 15;
    player_->coolDownEnd = clock::seconds() + coolDown;
}

// ---- Requests. The player's own lines show when they come back from the server.

void ChatDataModule::sendWorldChat(const std::string& text, ChatChannel::Value channel) {
    clientNet.send(packet::SendWorldChat{text, channel});
}
void ChatDataModule::sendWhisper(std::uint64_t playerID, const std::string& text) {
    clientNet.send(packet::SendWhisper{playerID, text});
}

// ---- What the server says

const Receives<&ChatDataModule::receiveWorldChat> receivesWorldChat{chatData};
void ChatDataModule::receiveWorldChat(const packet::WorldChat& chat) {
    const bool guild = chat.channel == ChatChannel::guild;
    const ChatLine line{guild ? ChatTab::guild : ChatTab::world, chat.playerID, chat.playerName, chat.text,
                        guild ? std::uint8_t{0} : chat.vipLev,   clock::now()};
    addTalkItem(ChatTab::world, line);
    if (guild) addTalkItem(ChatTab::guild, line);
}

const Receives<&ChatDataModule::receiveWhisper> receivesWhisper{chatData};
void ChatDataModule::receiveWhisper(const packet::Whisper& whisper) {
    const ChatLine line{ChatTab::whisper, whisper.playerID, whisper.playerName, whisper.text, 0, clock::now()};
    if (isOthers(line)) ++player_->unreadWhispers;
    addTalkItem(ChatTab::whisper, line);
}

void ChatDataModule::rename(std::uint64_t playerID, const std::string& playerName) {
    for (ChatTabInfo& tab : player_->tabs)
        for (std::deque<ChatLine>* const lines : {&tab.lines, &tab.waiting})
            for (ChatLine& line : *lines)
                if (line.playerID == playerID) line.playerName = playerName;
    if (player_->whisperTarget.playerID == playerID) player_->whisperTarget.playerName = playerName;
}

void ChatDataModule::addTalkItem(ChatTab::Value tab, const ChatLine& line) {
    if (!playerInfo.getIsLogined() && tab != ChatTab::whisper) return;
    rename(line.playerID, line.playerName);
    ChatTabInfo& info = player_->tabs[tab - 1];
    if (!player_->live) {
        info.waiting.push_back(line);
        if (info.waiting.size() > mostLines) info.waiting.pop_front();
        return;
    }
    info.lines.push_front(line);
    if (info.lines.size() > mostLines) info.lines.pop_back();
    // Goes on rising when old lines drop out, so the line at an index has the number talkCount -
    // index: after 20 lines the 15 kept are 20 down to 6.
    ++info.talkCount;
    player_->newest = line;
}
