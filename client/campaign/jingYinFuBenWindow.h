#pragma once
#include "client/lib/window.h"
#include "model/campaign.h"
#include "model/enumerations.h"

// The way of the elite: one stage for each land, with tries of their own.
class JingYinFuBenWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void tapped(const Stage& stage);

    PerOpening<const Stage*> newest_{*this};  // where the way has been scrolled to
};
extern JingYinFuBenWindow jingYinFuBenWindow;

// One of them: what may be won there, and the fight.
class JingYinFuBenAwardWindow : public Window {
public:
    void pushWindow(const Stage& stage);

private:
    void showData() override;
    void battle(const Stage& stage);

    PerOpening<bool> fights_{*this};
};
extern JingYinFuBenAwardWindow jingYinFuBenAwardWindow;
