/*
 * Builds a row of title, number, slash and number, and lays it out again whenever one of the
 * numbers changes, since the digits may then be wider. The view's own size follows the row.
 */
#include "client/battle/labBattleRound.h"

#include "client/common/sceneManage.h"
#include "engine/pictures.h"
#include "engine/script.h"

LabBattleRound::LabBattleRound(int currNum, int totalNum, std::string_view titleImgPath, std::string_view numImgPath,
                               std::string_view slashImgPath, float numSpace) {
    // Without a path the pointer stays null, and layOut() leaves no gap for the title.
    if (!titleImgPath.empty()) titleImg_ = add(make<Image>(titleImgPath, false, "battle/battle_battleTitle"));
    pictures.loadSheet("common/number");
    const auto number = [&](int value) {
        auto* const digits = add(make<BMFontLabel>(numImgPath, std::to_string(value)));
        digits->setSpacing(numSpace);
        return digits;
    };
    currNumImg_ = number(currNum);
    slashImg_ = add(make<Image>(slashImgPath));
    totalNumImg_ = number(totalNum);
    layOut();
}

void LabBattleRound::setCurrNum(int number) {
    currNumImg_->setText(std::to_string(number));
    layOut();
}

void LabBattleRound::setTotalNum(int number) {
    totalNumImg_->setText(std::to_string(number));
    layOut();
}

// Each part begins where the one before ends: widths of 60, 20, 10 and 20 give x of 0, 60, 80 and
// 90, and a total width of 110. The height is that of the total number, on whose middle all parts
// are lined up.
void LabBattleRound::layOut() {
    float x = 0;
    for (Node* const part : {titleImg_, static_cast<Node*>(currNumImg_), slashImg_, static_cast<Node*>(totalNumImg_)}) {
        if (!part) continue;
        part->setAnchor(getOPoint(4));
        part->setPosition(x, totalNumImg_->size().height / 2);
        x += part->size().width;
    }
    setSize(x, totalNumImg_->size().height);
}

static const SampleWindow labBattleRoundSample("labBattleRound", [] {
    make<LabBattleRound>(2, 3, "battle_wave2.png", "digitsGold_%d.png", "digitsGold_slash.png", -7.f)
        ->setXY(50, 240)
        ->addTo(sceneManage.getCurrScene(), 1001);
});
