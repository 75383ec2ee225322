#pragma once
#include "client/lib/window.h"

// The month card: an award every day for thirty days, and a pack that comes with it.
class MonthCardPanel : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern MonthCardPanel monthCard;

class MonthCardPack : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern MonthCardPack monthCardPack;
