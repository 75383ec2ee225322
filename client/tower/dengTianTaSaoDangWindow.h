#pragma once
#include "client/lib/window.h"

// Up to which layer the climb goes by itself.
class DengTianTaSaoDangWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void change(int step);

    struct State {
        int layer = 0;
    };
    PerOpening<State> now_{*this};
};
extern DengTianTaSaoDangWindow dengTianTaSaoDangWindow;
