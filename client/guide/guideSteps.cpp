/*
 * Holds the tutorial as one constant table and answers two questions about it: which rows a
 * sub-step has, and how far the sub-steps of a main step go. guideRows picks a step's own rows and
 * then searches the table backwards from their screens, so that a player who is elsewhere can be
 * led there tap by tap. GuideWindow tries the rows in the order given, so the order is part of the
 * answer. The table is a static array, so pointers to its rows can be kept and compared.
 */
#include "client/guide/guideSteps.h"

#include <algorithm>
#include <span>

#include "model/enumerations.h"

using namespace MainStepType;

namespace {

// The hub's buildings and the entries of the ring menu are called after their systems.
std::string building(int system) { return "homeScene_img_" + std::to_string(system); }
std::string entry(int system) { return "menu_" + std::to_string(system); }

std::span<const GuideStep> allRows() {
    // A way is found only if a row's leadsTo and another row's screen are the very same text, so
    // both should use one constant.
    static const std::string hub = "homeScene", ring = "menu", lineUp = "beibao", picker = "selectItemWin",
                             map = "instanceScene", chapter = "fubenwin", stage = "fubenwin2";
    static const std::string firstChapter = "instance_sceneID_3_1", secondChapter = "instance_sceneID_4_1";
    // The sub-steps of a main step must run from 1 without gaps: goNextStep only adds 1, and a
    // number without rows leaves nothing to tap. Rows that share a sub-step are alternatives, and
    // the first whose target can be reached wins. A name that isn't found on its screen gives no
    // error, the row is just passed over. Tips are looked up by the same two numbers, so a new
    // sub-step needs its entry in GuideWindow_String too.
    static const GuideStep steps[] = {
        // FuBen1Battle has no target: the opening story leads into the battle by itself.

        {ZhenRong, 1, hub, "btnMenu"},
        {ZhenRong, 2, ring, entry(SysytemID::BuZhen), {.shown = 3}},
        {ZhenRong, 3, lineUp, "imgBg2"},
        {ZhenRong, 4, lineUp, "nodePlayerAvatar"},
        {ZhenRong, 5, picker, "btnFormation"},
        {ZhenRong, 5, "chaKanDiaoLuo", "btnClose"},
        {ZhenRong, 6, lineUp, "btnClose"},

        {FuBen2Battle, 1, hub, "btnXiTianQuJing", {.tapped = 4}},
        {FuBen2Battle, 2, map, firstChapter},
        {FuBen2Battle, 3, chapter, "stage2"},
        {FuBen2Battle, 4, stage, "btnBattle1", {.shown = 5, .endsWithBattle = true}},

        {HuoBanJinJie, 1, map, "btnMenu"},
        {HuoBanJinJie, 1, hub, "btnMenu"},
        {HuoBanJinJie, 2, ring, entry(SysytemID::JuXianTai), {.tapped = 6}},
        {HuoBanJinJie, 3, "ItemListWindow", "btnJinJie"},
        {HuoBanJinJie, 4, "partnerJinJiewin", "btn_Jinjie"},
        {HuoBanJinJie, 5, "partnerJinJiewin", "btnClose"},

        {FuBen34Battle, 1, map, firstChapter},
        {FuBen34Battle, 2, chapter, "stage3", {.tapped = 7}},
        {FuBen34Battle, 3, stage, "btnBattle1", {.endsWithBattle = true}},
        {FuBen34Battle, 4, chapter, "stage4", {.tapped = 8}},
        {FuBen34Battle, 5, stage, "btnBattle1", {.shown = 9, .endsWithBattle = true}},

        {DengJiLiBao, 1, hub, "btnDengJiLiBao", {.tapped = 10}},
        {DengJiLiBao, 2, "dengjijiangliwin", "btnLingQu", {.tapped = 11}},
        {DengJiLiBao, 3, "dengjijiangliwin", "btnClose"},

        {XianGuanChouJiang, 1, hub, building(SysytemID::XianGuan), {.tapped = 12}},
        {XianGuanChouJiang, 2, "xianGuan", "img2"},
        {XianGuanChouJiang, 3, "getPartner", "btnQueDing"},
        {XianGuanChouJiang, 4, "xianGuan", "btnClose"},

        {HuoBanShangZhen, 1, hub, "btnMenu"},
        {HuoBanShangZhen, 2, ring, entry(SysytemID::BuZhen), {.tapped = 13}},
        {HuoBanShangZhen, 3, lineUp, "imgBg3"},
        {HuoBanShangZhen, 4, lineUp, "nodePlayerAvatar", {.tapped = 14}},
        {HuoBanShangZhen, 5, picker, "btnFormation"},
        {HuoBanShangZhen, 5, "chaKanDiaoLuo", "btnClose"},

        {HuoBanShengJi, 1, lineUp, "nodePlayerAvatar"},
        {HuoBanShengJi, 2, "partnertipwin", "btnShenJi"},
        {HuoBanShengJi, 3, "partnerShengJiwin", "btn_AtuoAdd", {.tapped = 15}},
        {HuoBanShengJi, 4, "partnerShengJiwin", "btn_ShengJi", {.tapped = 16}},
        {HuoBanShengJi, 5, "partnerShengJiwin", "btnClose"},

        {FuBen56Battle, 1, hub, "btnXiTianQuJing"},
        {FuBen56Battle, 2, map, firstChapter},
        {FuBen56Battle, 3, chapter, "stage5", {.tapped = 17}},
        {FuBen56Battle, 4, stage, "btnBattle1", {.endsWithBattle = true}},
        {FuBen56Battle, 5, chapter, "stage6"},
        {FuBen56Battle, 6, stage, "btnBattle1", {.shown = 18, .endsWithBattle = true}},

        {BaoXiangLiQu, 1, chapter, "btnBag1", {.tapped = 19}},
        {BaoXiangLiQu, 2, "fubenwin3", "btnLingQu"},
        {BaoXiangLiQu, 3, chapter, "btnClose2"},
        {BaoXiangLiQu, 4, map, secondChapter, {.tapped = 20}},

        {ZhuangBeiQiangHua, 1, hub, "btnMenu"},
        {ZhuangBeiQiangHua, 2, ring, entry(SysytemID::BuZhen)},
        {ZhuangBeiQiangHua, 3, lineUp, "btnYiJianZhuangBei"},
        {ZhuangBeiQiangHua, 4, lineUp, "imgGrid1"},
        {ZhuangBeiQiangHua, 5, "equiptipwinnew", "btnQiangHua"},
        {ZhuangBeiQiangHua, 5, "equiptipwinnew", "btnQiangHua2"},  // of plain pieces
        {ZhuangBeiQiangHua, 6, "zhuangbeiqianghuawin", "btnQiangHua"},
        {ZhuangBeiQiangHua, 7, "zhuangbeiqianghuawin", "btnClose"},

        {DuoBao, 1, hub, building(SysytemID::DuoBao)},
        {DuoBao, 2, "newDuoBaoWin2", "shard1"},
        {DuoBao, 3, "newDuoBaoWin2", "btnSnatch"},
        {DuoBao, 4, "newDuoBaoWin1", "btnSnatch"},
        {DuoBao, 5, "newDuoBaoWin2", "btnCompose"},
        {DuoBao, 6, "newDuoBaoWin2", "btnClose"},
        {DuoBao, 7, hub, "btnMenu"},
        {DuoBao, 8, ring, entry(SysytemID::BuZhen)},
        {DuoBao, 9, lineUp, "imgGrid5"},
        {DuoBao, 10, picker, "btnUse"},
        {DuoBao, 11, lineUp, "btnClose"},

        {JingJiChang, 1, hub, building(SysytemID::Area)},
        {JingYingFuBen, 1, map, "btnJingYinFuBen"},
        {JingYingFuBen, 2, "jingyingfubenwin", "stage1"},
        {JingYingFuBen, 3, "jingyingfubenwin2", "btnBattle1"},
        {XianJiaXiaoDian, 1, hub, building(SysytemID::RefreshShop)},
        {XianJiaXiaoDian, 2, "xianjiaxiaodianwin", "btnLianHua"},
        {XianMoBaoJian, 1, map, "btnMenu"},
        {XianMoBaoJian, 1, hub, "btnMenu"},
        {XianMoBaoJian, 2, ring, entry(SysytemID::MingJiang)},
        {XianMoBaoJian, 3, "mingjiang", "btnGift"},
        {MainStepType::XianMeng, 1, hub, building(SysytemID::XianMeng)},
        {HuoDongFuBen, 1, map, "btnHuoDongFuBen"},
        {DengTianTa, 1, hub, building(SysytemID::ShiLian)},
        {MainStepType::FengShenBang, 1, hub, building(SysytemID::FengShenBang)},

        // He has closed the game, or a window, and comes back.
        {0, 0, hub, "btnXiTianQuJing", {.leadsTo = map}},
        {0, 0, map, firstChapter, {.leadsTo = chapter}},
        {0, 0, hub, "btnMenu", {.leadsTo = ring}},
        {0, 0, map, "btnMenu", {.leadsTo = ring}},
        {0, 0, ring, entry(SysytemID::BuZhen), {.leadsTo = lineUp}},
        {0, 0, hub, building(SysytemID::DuoBao), {.leadsTo = "newDuoBaoWin2"}},
        {0, 0, hub, building(SysytemID::DuoBao), {.leadsTo = "newDuoBaoWin1"}},
    };
    return steps;
}

}  // namespace

// For ZhenRong 3 the row in beibao comes first, then the entry in menu that leads to beibao, then
// the btnMenu rows of homeScene and instanceScene that lead to menu, and last the row from
// homeScene to instanceScene. Whoever stands in the hub is thus shown btnMenu, which comes before
// btnXiTianQuJing.
std::vector<const GuideStep*> guideRows(int mainStep, int subStep) {
    std::vector<const GuideStep*> rows;
    for (const GuideStep& row : allRows())
        if (row.mainStep == mainStep && row.subStep == subStep) rows.push_back(&row);
    // The lesson of a new system waits where it begins until the player comes there.
    if (mainStep > BaoXiangLiQu && subStep == 1) return rows;
    // The list grows while it is walked, so its size is asked anew each time and rows are fetched
    // by index: push_back may move the elements. The result is a breadth-first search backwards
    // from the step's screens. The count lets each row in only once, which would also end the
    // search if screens led to each other in a circle.
    for (std::size_t index = 0; index < rows.size(); ++index)
        for (const GuideStep& row : allRows())
            if (row.more.leadsTo == rows[index]->screen && std::ranges::count(rows, &row) == 0) rows.push_back(&row);
    return rows;
}

// The highest sub-step number, not the number of rows: ZhenRong has seven rows but gives 6,
// because two of them share sub-step 5. A main step without rows, such as FuBen1Battle, gives 1.
int subStepsOf(int mainStep) {
    int count = 1;
    for (const GuideStep& row : allRows())
        if (row.mainStep == mainStep) count = std::max(count, row.subStep);
    return count;
}
