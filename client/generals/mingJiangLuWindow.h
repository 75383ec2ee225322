#pragma once
#include "client/generals/generalsList.h"

// The catalogue of generals: a tap on one picks him.
class MingJiangLuWindow : public GeneralsList {
public:
    void pushWindow() {
        if (open("mingjianglu")) showPeoples();
    }

private:
    void chosen(std::uint32_t fuid) override { pick(fuid); }
};
inline MingJiangLuWindow mingJiangLuWindow;
