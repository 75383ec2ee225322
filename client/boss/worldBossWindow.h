#pragma once
#include "client/lib/window.h"

namespace packet {
struct BroadcastHurt;
}

// The world's boss: before he comes, the fight against him, and what it has brought.
class WorldBossWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void closed() override;
    void showWaiting();
    void showFight();
    void showWait(const char* group, const char* label, std::uint32_t until, const char* text = "%s");
    void showBlow(const packet::BroadcastHurt& hurt);

    void attack(bool revive);
    void encourage(int kind);

    struct State {
        bool waited = false, entering = false, showsEnd = false;
        std::vector<std::shared_ptr<Layout>> blows;  // that have ended, to be shown again
    };
    PerOpening<State> now_{*this};
};
extern WorldBossWindow worldBossWindow;

// What is left when he has fallen, or time was up.
class WorldBossEndedWindow : public Window {
public:
    void pushWindow();
};
extern WorldBossEndedWindow worldBossEndedWindow;

// Who has struck him hardest.
class WorldBossRankWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern WorldBossRankWindow worldBossRankWindow;
