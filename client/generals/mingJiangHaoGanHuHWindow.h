#pragma once
#include "client/generals/generalsList.h"

// Two generals of equal quality exchange the affinity that they hold.
class MingJiangHaoGanHuHWindow : public GeneralsList {
public:
    void pushWindow(std::uint32_t fuid);

private:
    void showData() override;
    bool offers(std::uint32_t fuid) const override;
    void chosen(std::uint32_t fuid) override;
    void exchange();
    void exchanged();
    std::uint32_t price() const;

    struct State {
        std::uint32_t first = 0, second = 0;  // kinds; 0 until one is picked
    };
    PerOpening<State> now_{*this};
};
extern MingJiangHaoGanHuHWindow mingJiangHaoGanHuHWindow;
