// Windows of the arena that only scripts open.
#include <fmt/format.h>

#include "client/arena/areaData.h"
#include "client/common/sceneManage.h"
#include "client/ladder/looks.h"
#include "client/lib/window.h"
#include "engine/dataList.h"
#include "engine/script.h"

namespace {

// Shows its layout as it is; nothing has to be filled in.
struct AreaDesWindow : Window {
    void pushWindow() { open("fengShenBanDes"); }
} areaDesWindow;
// The scene is looked up when the script calls, not when the program starts, so the window lands
// on whatever shows then.
const SampleWindow description("areaDesWindow", [] { openOver(sceneManage.getCurrScene(), areaDesWindow); });

// What the best ranks earn a day.
struct AreaAwardWindow : Window {
    // Fills its list right at opening and needs no showData, since the awards follow from the rank
    // alone and nothing is asked of the server.
    void pushWindow() {
        if (!open("jingjichangjiangliwin")) return;
        constexpr std::uint32_t ranks[] = {1, 2, 3, 4, 5, 6, 7};
        get<KXDataList>("awardList")->showRows(ranks, [](Layout& row, std::uint32_t rank) {
            // Sets all three marks in each row: rank 2 shows best2 and hides best1 and best3, and
            // from rank 4 on all are hidden.
            for (std::uint32_t best = 1; best <= 3; ++best)
                row.get(fmt::format("best{}", best))->setVisible(rank == best);
            const ArenaAward award = areaData.getAwardDataByRank(rank);
            row.setText("rank", fmt::format("第{}名", rank));
            row.setText("coins", fmt::to_string(award.tongqian));
            row.setText("yuPai", fmt::to_string(award.yuPai));
        });
    }
} areaAwardWindow;
const SampleWindow awards("areaAwardWindow", [] { openOver(sceneManage.getCurrScene(), areaAwardWindow); });

// The best five, and who fights for them.
struct YingXiongBanWindow : Window {
    void pushWindow() {
        // The rows are left to showData, as the heroes come only with the server's reply.
        if (open("yingXiongBan")) areaData.sendHeroList();
    }
    void showData() override {
        const auto& heroes = areaData.getHeroes();
        // With three heroes, node4 and node5 are hidden and skipped before anything reads past the
        // end of the list.
        for (std::size_t place = 0; place < 5; ++place) {
            Layout& row = *get<Layout>(fmt::format("node{}", place + 1));
            row.setVisible(place < heroes.size());
            if (place >= heroes.size()) continue;
            // The nodes inside a row carry the number of their place too, such as labName2 in
            // node2.
            row.setText(fmt::format("labName{}", place + 1), heroes[place].playerName);
            showTeam(row.get(fmt::format("heads{}", place + 1)), heroes[place].headListAry);
        }
    }
} yingXiongBanWindow;
const SampleWindow board("yingXiongBanWindow", [] { openOver(sceneManage.getCurrScene(), yingXiongBanWindow); });

}  // namespace
