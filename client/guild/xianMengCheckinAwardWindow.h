#pragma once
#include "client/lib/window.h"

// What lies in one of the chests for the guild's roll call, 1 to 4.
class XianMengCheckinAwardWindow : public Window {
public:
    void pushWindow(int chest);

private:
    void showData() override;

    int need_ = 0;  // so many members have to come
};
extern XianMengCheckinAwardWindow xianMengCheckinAwardWindow;
