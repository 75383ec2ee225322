#pragma once
#include "client/lib/window.h"

struct WeekEnemy;

// Who has beaten the player this week. He may pay each of them back once.
class FSBWeekEnemyWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void takeRevenge(std::uint64_t playerID);
};
extern FSBWeekEnemyWindow fsbWeekEnemyWindow;
