/*
 * Holds the loading tips and the tutorial's sentences. Those sentences lie in one array for each
 * main step, indexed by sub-step, and guide lines the arrays up by main step, so that
 * GuideWindow_String[main][sub] finds one. Both lookups are bounds-checked: an unknown main step
 * gives an empty table and that gives an empty string, so a caller can ask for any pair.
 */
#include "client/text/gameString.h"

namespace {

// Entry 0 is a real tip here, so all size() entries can be shown. Figures such as the 100 points
// for 1% are plain text and don't follow a change of the rules they tell of.
constexpr const char* loadingTips[] = {
    "体力和耐力会随时间慢慢恢复，别忘了常回来看看。",
    "前排先出手，每个人都先打正对面的敌人。",
    "前排的伙伴会先受到攻击，把血厚的放在前面吧。",
    "医仙能疗伤，妖怪太凶时却不如多一位能打的。",
    "多余的伙伴可以在祭坛献祭，换来的道魂能培养其他伙伴。",
    "伙伴进阶后不只属性提升，还会领悟新的天赋。",
    "有仙缘的伙伴来了两位，属性就有加成，来齐了加得更多。",
    "同一套装备穿得越多，套装效果越强。",
    "宝石在八卦炉里镶嵌，三颗同样的能合成更好的一颗。",
    "一件装备不能镶嵌两颗同类宝石，有了更好的就全部取下重镶。",
    "命中、闪避、暴击和格挡，每100点就是1%的机会。",
    "法宝和经书都要用灵件合成，缺少的灵件去夺宝里找找。",
    "常到仙馆看看，免费的香别忘了点。",
    "星星攒够了，就能打开这一路的星级宝箱。",
    "三十级起，打赢过的关卡可以扫荡，省时又省力。",
    "竞技场每晚九点按排名发奖，赶在这之前冲一冲。",
    "加入仙盟能参拜女娲、买珍品，还能和盟友一起打副本。",
    "登天塔每天能重置一次，打赢过的楼层再扫荡一遍，奖励照拿。",
    "坐禅时伙伴会自动获得经验，出门前先把他们安排好。",
    "修仙的坐垫越好，得到的铜钱越多。",
    "给名将送礼物可以提升好感，好感越高加成越多。",
    "铜钱不够时先强化武器，好钢要用在刀刃上。",
    "活动副本每天开放，铜钱和喂养法宝的材料都从这里来。",
    "给好友赠送体力，你来我往，大家都有劲。",
    "中午和傍晚有斋饭可吃，吃一顿体力大增。",
    "打不过的关卡，换换站位也许就过了。",
    "齐天大圣的金箍棒重一万三千五百斤。",
    "蟠桃园里九千年一熟的桃子，吃了与天地齐寿。",
    "北冥有鱼，其名为鲲，化而为鸟，其名为鹏。",
    "精卫衔西山之木石，填东海之波涛。",
    "夸父追日，弃其杖，化为邓林。",
};

// Tutorial tips. Main steps and their sub-steps are those of the tutorial; a step without a tip has "".
constexpr const char* formation[] = {
    "",
    "点击这里打开菜单。",
    "点击布阵，看看您的阵容。",
    "这个位置还空着，点击它。",
    "点击这里，让伙伴上阵。",
    "选择这位伙伴，和他并肩作战！",
    "阵容安排好了，关闭界面继续冒险吧。",
};
constexpr const char* secondBattle[] = {"", "西天路远，出发去闯关吧！", "点击这里进入第一章。",
                                        "妖怪在前面挡路，点击挑战它。"};
constexpr const char* advance[] = {
    "",
    "伙伴可以变得更强，点击这里打开菜单。",
    "点击聚贤台，看看您的伙伴。",
    "就是他了，点击进阶。",
    "花些铜钱和道魂进阶，属性大幅提升！",
    "进阶成功！关闭界面继续前进吧。",
};
// Sub-step 3 has no tip, but its empty entry has to stay, as it keeps the next sentence at 4.
constexpr const char* thirdBattle[] = {"", "前方还有妖怪作乱，继续前进！", "点击挑战这一关。", "",
                                       "乘胜追击，挑战下一关！"};
constexpr const char* levelGift[] = {"", "升级有礼！点击这里领取等级礼包。"};
constexpr const char* recruit[] = {"", "去仙馆焚一炷香，请来一位新伙伴！"};
constexpr const char* secondPartner[] = {
    "", "新伙伴来了！打开菜单，让伙伴上阵。", "点击布阵。", "", "点击这里，让新伙伴上阵。", "就是这位了，请上阵来！",
};
constexpr const char* levelUp[] = {
    "",
    "点击伙伴，查看详情。",
    "点击升级，提升伙伴的等级。",
    "点击自动添加，请空闲伙伴传授经验。",
    "再点一下，让伙伴升级！",
};
constexpr const char* fifthBattle[] = {
    "", "伙伴变强了，再去会会那些妖怪！", "点击这里继续闯关。", "点击挑战这一关。", "", "只差一步，挑战最后一关！",
};
constexpr const char* starChest[] = {"", "星星攒够了，打开宝箱看看有什么！"};
constexpr const char* strengthen[] = {
    "", "", "", "点击一键装备，换上背包里最好的。", "", "点击强化，让武器更加锋利。", "点击这里开始强化。",
};
// Sub-steps 7 to 9 are silent; the tips resume at 10.
constexpr const char* snatch[] = {
    "",
    "夺宝开启了！天下法宝，能者得之。",
    "两块灵件合成一面照妖镜，看看这一块。",
    "自己没有，就去别人那里抢！",
    "就是他了，去把灵件抢过来！",
    "灵件集齐了，点击合成法宝！",
    "法宝到手！关闭界面去装备它。",
    "",
    "",
    "",
    "选择刚刚得到的法宝。",
    "装备好了，战力又涨了！关闭界面吧。",
};
constexpr const char* arena[] = {"", "竞技场开启了！去会一会各路英雄吧。"};
constexpr const char* elite[] = {"", "精英副本开启了！打赢首领，必得伙伴碎片。", "", "点击挑战，小心应战！"};
constexpr const char* smallShop[] = {"", "仙家小店开张了，去淘点宝贝吧。",
                                     "用不上的伙伴和装备，可以炼化成战魂和洗炼石。"};
constexpr const char* generals[] = {"", "", "点击名将，结交天下英雄。", "送上礼物，提升名将的好感。"};
constexpr const char* guild[] = {"", "仙盟开启了！找一群志同道合的朋友吧。"};
constexpr const char* activityStages[] = {"", "活动副本开启了！每天来摇摇钱树吧。"};
constexpr const char* tower[] = {"", "登天塔开启了！看看您能登上第几层。"};
constexpr const char* ladder[] = {"", "封神榜开启了！登上榜首，名扬三界。"};

// This tutorial list starts at sub-step 0: GuideWindow_String[0][0] reads it, and [0][1] is
// already empty.
constexpr const char* wayBack[] = {"这边走，我们接着上次来！"};

// The place in this list is the main step. Counted from 0, strengthen is at 12, so
// GuideWindow_String[12][3] is the tip for 一键装备. The {} at 1 is a step without tips and holds the
// place for those after it.
constexpr Texts guide[] = {
    wayBack,       {},       formation,   secondBattle,   advance,    thirdBattle, levelGift, recruit,
    secondPartner, levelUp,  fifthBattle, starChest,      strengthen, snatch,      arena,     elite,
    smallShop,     generals, guild,       activityStages, tower,      ladder,
};

}  // namespace

namespace GameString {

constinit const Texts LoadingScene_tip = loadingTips;
constinit const Table<Texts> GuideWindow_String = guide;

}  // namespace GameString
