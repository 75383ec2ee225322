#pragma once
#include "client/lib/widgets.h"

// How many there have been of how many, in pictures: a title, which may be left out, a number, a slash, a number.
class LabBattleRound : public View {
public:
    // `numImgPath` is a font of pictures, such as "number_lianji_%d.png".
    LabBattleRound(int currNum, int totalNum, std::string_view titleImgPath, std::string_view numImgPath,
                   std::string_view slashImgPath, float numSpace = 0);

    void setCurrNum(int number);
    void setTotalNum(int number);

private:
    void layOut();

    Node* titleImg_ = nullptr;
    BMFontLabel *currNumImg_, *totalNumImg_;
    Node* slashImg_;
};
