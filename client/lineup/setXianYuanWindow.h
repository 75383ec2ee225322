#pragma once
#include "client/lib/window.h"

struct Partner;
struct XianYuanRow;

// The player asks a member of one of his bonds to assist those who fight.
class SetXianYuanWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    static void showMember(const Layout& row, int place, const XianYuanRow& bond, const Partner* partner);
};
extern SetXianYuanWindow setXianYuanWindow;
