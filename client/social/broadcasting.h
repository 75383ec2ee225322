#pragma once
#include <deque>
#include <optional>
#include <string>

#include "client/client.h"
#include "client/lib/perLogin.h"
#include "engine/scheduler.h"
#include "model/packets/chat.h"
#include "model/packets/item.h"

namespace engine {
class Layout;
}

// Banners over the scene that shows. Notices stand there for a moment, one after another, on any scene, but not over
// the story that a new player begins with, the cards of new partners or a new level. The server's news run by on the
// hubs, below windows, again and again until they are over. The two take turns. What is cut off, because its scene goes
// or something newer comes, plays again.
class Broadcasting {
public:
    // May hold markup; names go in by asTyped().
    void addBroadcasting(const std::string& notice);
    // In place of the news before.
    void chatDataBroadcast(const packet::Broadcasting& news);
    void receiveGetItemBroadcast(const packet::GetItemBroadcast& luck);

private:
    void watch();
    void look();
    bool newsAreDue() const;
    void playBroadcasting();
    void playChatDataBroadcast();
    Layout& hangBanner(const char* layout, Node& parent, int depth);
    void ended();

    enum class Kind { none, notice, news };
    struct OfPlayer {
        std::deque<std::string> notices;  // the first one may be playing
        std::optional<packet::Broadcasting> news;
        double nextRun = 0;  // of the news, by clock::seconds(); 0 as long as nobody has seen them
        Weak<Node> hub;      // that has shown them last
        Weak<Layout> banner;
        Kind playing = Kind::none, last = Kind::none;
    };
    PerLogin<OfPlayer> player_;
    Scheduler::Timer watching_ = 0;
};
extern Broadcasting broadcasting;
