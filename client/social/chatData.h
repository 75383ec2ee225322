#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <string>

#include "client/lib/perLogin.h"
#include "model/packets/chat.h"

namespace ChatTab {
enum Value : std::uint8_t { world = 1, whisper = 2, guild = 3 };
}

struct ChatLine {
    ChatTab::Value chatType = ChatTab::world;  // how it came; what the guild says shows in the world tab too
    std::uint64_t playerID = 0;                // who says it
    std::string playerName, text;
    std::uint8_t vipLev = 0;  // only those of the world tell it
    std::int64_t time = 0;
};

struct ChatTabInfo {
    std::deque<ChatLine> lines;    // the newest first
    std::deque<ChatLine> waiting;  // came during a pause, the newest last
    std::uint32_t talkCount = 0;   // lines that have ever shown here
};

// What players say to each other: the newest lines of each kind, from when the player has entered the game. What is
// whispered to him on his way there isn't lost.
struct ChatDataModule {
    static constexpr std::size_t mostLines = 15;  // of a tab; as many wait for the end of a pause

    const ChatTabInfo& getTab(ChatTab::Value tab) const { return player_->tabs.at(tab - 1); }
    // The one that came last, in any tab; nobody's while nothing has been said.
    const ChatLine& getNewest() const { return player_->newest; }
    ChatTab::Value getCurrentTab() const { return player_->currentTab; }
    void setCurrentTab(ChatTab::Value tab) { player_->currentTab = tab; }
    // How many others have whispered since the player last saw it. What waits for the end of a pause stays unread, or a
    // forgotten pause would hide that somebody writes.
    std::ptrdiff_t unreadWhispers() const { return player_->unreadWhispers; }
    void readWhispers();
    // During a pause new lines wait.
    bool getIsLive() const { return player_->live; }
    void setIsLive(bool live);

    struct Person {
        std::uint64_t playerID = 0;  // 0: nobody yet
        std::string playerName;
    };
    const Person& getWhisperTarget() const { return player_->whisperTarget; }
    void setWhisperTarget(const Person& person) { player_->whisperTarget = person; }
    // Seconds until the player can say something to the world again.
    int getCoolDown() const;
    void startCoolDown();

    void sendWorldChat(const std::string& text, ChatChannel::Value channel);
    void sendWhisper(std::uint64_t playerID, const std::string& text);

    // Whoever has taken a new name bears it on his earlier lines too, or he would seem to be two.
    void rename(std::uint64_t playerID, const std::string& playerName);

    void receiveWorldChat(const packet::WorldChat& chat);
    void receiveWhisper(const packet::Whisper& whisper);

private:
    void addTalkItem(ChatTab::Value tab, const ChatLine& line);

    struct OfPlayer {
        std::array<ChatTabInfo, 3> tabs;
        ChatLine newest;
        ChatTab::Value currentTab = ChatTab::world;
        std::ptrdiff_t unreadWhispers = 0;
        bool live = true;
        Person whisperTarget;
        double coolDownEnd = 0;  // by clock::seconds()
    };
    PerLogin<OfPlayer> player_;
};
extern ChatDataModule chatData;
