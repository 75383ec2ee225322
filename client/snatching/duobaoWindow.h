#pragma once
#include "client/lib/perLogin.h"
#include "client/lib/window.h"
#include "model/packets/snatching.h"

// Treasures of two kinds, and the shards of the chosen one.
class DuobaoWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void timelineEnded(const std::string& timeline) override;

    void showTreasures();
    void select(std::uint16_t treasureID);
    void selectFirst();  // of the page that shows
    void showTree();
    void showShards();
    void compose();

    void openDialog(const char* part);
    void tapShard(std::uint16_t shardID);
    void makeTruce(packet::Protect::Kind kind);
    void showTruce();

    void keepTutorialInStep();

    struct State {
        std::uint16_t treasureID = 0;
        bool treeShows = false;  // its shards, and not those of the one before
        bool listShows = false;
    };
    PerOpening<State> now_{*this};
    struct OfPlayer {
        std::size_t tab = 0;
        std::uint16_t treasureID = 0;  // the one whose shards he looked at last
    };
    PerLogin<OfPlayer> player_;
};
extern DuobaoWindow duobaoWindow;
