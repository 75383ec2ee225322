// What scripted runs open of the partners' windows.
#include "client/common/sceneManage.h"
#include "client/partner/lookAfter.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerHeadItem.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/partner/partnerListWindow.h"
#include "client/partner/partnerShengJiWindow.h"
#include "client/partner/shengXingWindow.h"
#include "client/player/playerInfo.h"
#include "engine/script.h"
#include "engine/sprite.h"

namespace {

// For the player's first partner.
template <class AnyWindow>
void openFirst(AnyWindow& window) {
    // at(0) throws if the player has no partner, so a run needs an account with at least one.
    openOver(sceneManage.getCurrScene(), window, playerInfo.getSortPartnerAry().at(0)->partnerID);
}

const SampleWindow details("partnerDetailedWindow", [] {
    // lookAfter takes the partner himself, not his id, and a callback that leads to the partner
    // list, so openFirst doesn't fit here.
    lookAfter(sceneManage.getCurrScene(), playerInfo.getSortPartnerAry().at(0),
              [] { openOver(sceneManage.getCurrScene(), partnerListWindow); });
});
const SampleWindow advance("partnerJinJieWindow", [] { openFirst(partnerJinJieWindow); });
const SampleWindow levelUp("partnerShengJiWindow", [] { openFirst(partnerShengJiWindow); });
const SampleWindow stars("shengXingWindow", [] { openFirst(shengXingWindow); });
// As another player's line-up: three in a row, on paper.
const SampleWindow heads("partnerHeadItem", [] {
    // The paper lies at 98, just below the heads at 99, whatever the order in which they are
    // added.
    sceneManage.getCurrScene()->add(make<ColorLayer>(Color{250, 240, 220}), 98);
    int index = 0;
    for (const auto& partner : playerInfo.getSortPartnerAry()) {
        // Of all the heads, the first alone gets true here.
        const auto head = make<PartnerHeadItem>(partner.get(), index == 0);
        // The remainder gives the column and the quotient the row: the fifth partner, at index 4,
        // stands in column 1 of row 1, at 440 and 260.
        head->setGirdPoint(7)->setXY(300 + 140.f * static_cast<float>(index % 3),
                                     400 - 140.f * static_cast<float>(index / 3));
        head->addTo(sceneManage.getCurrScene(), 99);
        ++index;
    }
});

}  // namespace
