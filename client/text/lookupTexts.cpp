/*
 * Turns numeric codes into the words, sentences, image names and format strings shown to the
 * player. The arrays hold the data, and each Texts at the end is a bounds-checked view of one of
 * them, so a code past the end of its list answers an empty string. The place of an entry is its
 * code: a new one goes at the end, since inserting it earlier would shift all the later ones.
 */
#include "client/text/gameString.h"

// Names by code. Entry 0 is unused throughout.
namespace {

// This list, pointUses and pointShort share one numbering, 0 to 22, and have to grow together.
// Code 11, for instance, is 道魂 here, its use in the second and the message for too little of it in
// the third.
constexpr const char* pointNames[] = {
    "",     "铜钱",     "元宝",   "热闹度", "玉牌", "孔雀玉牌", "经验", "体力", "灵气", "VIP经验", "充值金额", "道魂",
    "仙魂", "累计充值", "活跃度", "耐力",   "战魂", "声望",     "荣誉", "仙丹", "贡献", "积分",    "洗炼石",
};
constexpr const char* pointUses[] = {
    "",
    "最常用的货币，强化装备、培养伙伴都离不开它",
    "珍贵的货币，可以招募伙伴、购买聚宝盆里的宝物",
    "仙馆越热闹，越能引来了不起的伙伴",
    "仙家的信物，可以在竞技场的玉牌商店兑换宝物",
    "孔雀大明王的信物，可以兑换稀有的宝物",
    "积累经验可以提升角色等级",
    "闯关需要消耗体力，每6分钟恢复1点，直到150点",
    "竞技场和封神榜上争来，攒得越多，封神榜名次越高",
    "积累VIP经验可以提升VIP等级",
    "充值的金额",
    "闯关和献祭伙伴都能得到道魂，用来培养和进阶伙伴",
    "仙人留下的魂魄，用来提升仙术",
    "累计充值的元宝",
    "完成每日任务可以获得活跃度",
    "与其他玩家交手需要消耗耐力，每12分钟恢复1点，直到25点",
    "炼化伙伴得到的战魂，可以在仙家小店兑换伙伴碎片",
    "在三界中的声望",
    "封神榜上赢得，可以在那里的荣誉商店兑换宝物",
    "太上老君炼制的仙丹，可以兑换稀有的宝物",
    "对仙盟的贡献，可以在仙盟商店兑换宝物",
    "参加活动获得的积分",
    "炼化装备得到的灵石，用来洗炼装备，聚宝盆和仙家小店里也有",
};
constexpr const char* pointShort[] = {
    "",
    GameString::errorTip_noGameToken,
    GameString::errorTip_noYuanBao,
    "热闹度不足",
    GameString::errorTip_noYuPai,
    "孔雀玉牌不足",
    "经验不足",
    GameString::errorTip_noTiLi,
    "灵气不足",
    "VIP经验不足",
    "充值金额不足",
    "道魂不足，闯关和献祭伙伴都能得到",
    "仙魂不足",
    "累计充值不足",
    "活跃度不足",
    "耐力不足，喝瓶活力药水吧，聚宝盆里有",
    "战魂不足，炼化闲置的蓝色以上伙伴就有",
    "声望不足",
    "荣誉不足，封神榜每天21点按名次发",
    "仙丹不足",
    "贡献不足，每天建设大厅就有",
    "积分不足",
    "洗炼石不足，炼化闲置装备就有，聚宝盆也有",
};

constexpr const char* races[] = {"", "妖", "人", "仙", "佛", "鬼"};
constexpr const char* classes[] = {"", "勇士", "侠士", "术士", "医仙"};

constexpr const char* properties[] = {"",     "攻击", "防御", "生命",   "命中", "闪避",
                                      "暴击", "格挡", "治疗", "被治疗", "战力"};
constexpr const char* propertyImages[] = {
    "",
    "text_propName1.png",
    "text_propName2.png",
    "text_propName3.png",
    "text_propName4.png",
    "text_propName5.png",
    "text_propName6.png",
    "text_propName7.png",
    "text_propName8.png",
    "text_propName9.png",
    "text_propName10.png",
};

constexpr const char* equipmentKinds[] = {"", "武器", "衣服", "项链", "头盔", "法宝", "经书"};
constexpr const char* itemProperties[] = {"", "攻击", "防御", "生命", "法术", "命中", "闪避", "暴击", "格挡"};
// The property lists number differently, so a code fits only its own list: 3 is 生命 in properties
// and itemProperties but 防御 here.
constexpr const char* reforgeProperties[] = {"", "生命", "攻击", "防御", "命中", "闪避", "暴击", "格挡"};
// Entry 0 leaves the text plain. A quality past 5 gives an empty format, and the text would vanish
// with it.
constexpr const char* qualityFormats[] = {
    "%s",
    "<font color='#ffffff'>%s</font>",
    "<font color='#00ff00'>%s</font>",
    "<font color='#2bacff'>%s</font>",
    "<font color='#fd45ff'>%s</font>",
    "<font color='#fff000'>%s</font>",
};

constexpr const char* mailKinds[] = {"", "竞技场", "夺宝", "修仙", "禅院", "好友", "仙盟"};
constexpr const char* guildPosts[] = {"", "成员", "精英", "元老", "副盟主", "盟主"};
constexpr const char* trialsClosed[] = {
    "",
    "妖族试炼在周一、周四和周日开启",
    "仙族试炼在周二、周五和周日开启",
    "佛族试炼在周三、周六和周日开启",
};

// The two places take strings in a fixed order, first who gained something, then what it was.
// Entry 0 is a real sentence here.
constexpr const char* broadcasts[] = {
    "恭喜%s获得了%s！",       "%s在仙馆焚起一炷香，%s循香而来！", "%s打开宝箱，金光一闪，竟然得到了%s！",
    "%s虔诚求签，求得了%s！", "八卦炉中紫气升腾，%s炼成了%s！",   "%s集齐灵件，%s重现人间！",
};

}  // namespace

namespace GameString {

// Each table only points to its array, which lives as long as the program. constinit has it filled
// at compile time, so initialisers in other files can already read it.
constinit const Texts PlayerPoint = pointNames;
constinit const Texts PlayerPointDes = pointUses;
constinit const Texts errorTip_PriceType = pointShort;
constinit const Texts PartnerType = races;
constinit const Texts PartnerClass = classes;
constinit const Texts PropName = properties;
constinit const Texts mingJiangWindow_ShuXing = properties;
constinit const Texts PropNameImages = propertyImages;
constinit const Texts itemDetailedWindow_EquipType = equipmentKinds;
constinit const Texts itemDetailedWindow_PlayerItemType = itemProperties;
constinit const Texts zhuangBeiQiangHuaWindow_PlayerItemType = reforgeProperties;
constinit const Texts itemQualityColor = qualityFormats;
constinit const Texts MailTypeStr = mailKinds;
constinit const Texts XianMengScene_guildPostAry = guildPosts;
constinit const Texts ShiLianWindow_btnShiLianHandler = trialsClosed;
constinit const Texts broadcastText = broadcasts;

}  // namespace GameString
