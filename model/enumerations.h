#pragma once

#include <cstdint>

// The codes that packets, game tables, client and server share. Each enumeration stands in a namespace of its own, so
// that `PlayerPoint::PT_YuanBao` works everywhere as a number. Numbers travel in packets and stand in resource/xml:
// whoever changes one changes those with it.

inline constexpr int BagSlotCount = 200;     // bag positions 1 to 200
inline constexpr int MaxPartnerCount = 100;  // a gain that would reach it is refused

// Points, currencies and counters of a player.
namespace PlayerPoint {
enum Value : std::uint8_t {
    PT_GameToken = 1,  // copper coins
    PT_YuanBao = 2,    // gold ingots, the paid currency
    PT_ReNaoDu = 3,
    PT_YuPai = 4,  // arena currency
    PT_KongQueYuPai = 5,
    PT_Exp = 6,
    PT_TiLi = 7,  // stamina, spent on campaign stages
    PT_LingQi = 8,
    PT_VipExp = 9,
    PT_RechargeAmount = 10,
    PT_DaoHun = 11,
    PT_XianHun = 12,
    PT_LeiJiChongZhi = 13,  // recharge total
    PT_Active = 14,
    PT_NaiLi = 15,  // energy, spent on fights against players
    PT_LingHun = 16,
    PT_ShengWang = 17,
    PT_RongYu = 18,  // honour, currency of the ranking ladder
    PT_XianDan = 19,
    PT_GongXian = 20,  // guild contribution
    PT_JiFen = 21,
    PT_XiLianShi = 22,  // reforging stones
};
}

// The kind of a reward triple (kind, id, count).
namespace GetGameItemType {
enum Value : std::uint8_t { Partner = 1, PartnerShred = 2, Item = 3, Point = 5 };
}

// ---- Items

namespace ItemType {
enum Value : std::uint8_t { Equipment = 1, Shred = 2, ConsumableItem = 3, EmbedGem = 4 };
}

// Also the positions of a partner's equipment bar.
namespace EquipmentType {
enum Value : std::uint8_t { Weapon = 1, Chest = 2, Necklace = 3, TouKui = 4, FaBao = 5, JingShu = 6 };
}

namespace ShredType {
enum Value : std::uint8_t { ShredType_Equipment = 1, ShredType_BaoWu = 2, ShredType_Partner = 3 };
}

namespace ConsumableItemType {
enum Value : std::uint8_t {
    Gifts = 1,
    Chest = 2,
    Key = 3,
    TiLiCard = 4,
    HuoLiCard = 5,
    ChengZhuangCaiLiao = 6,
    ZaXiang = 7,
    Pack = 8,
    TongQian = 9,
    YuanBao = 10,
    JingShi = 11,
};
}

namespace PlayerItemType {
enum Value : std::uint8_t { Attack = 1, Defence = 2, HP = 3, Magic = 4 };
}

namespace EmbedGemType {
enum Value : std::uint8_t { AttackGem = 1, DefGem = 2, HpGem = 3, MagicGem = 4 };
}

// Properties that reforging raises, in the order in which its window lists them.
namespace XiLianAddProType {
enum Value : std::uint8_t { HP = 1, Atk = 2, Def = 3, MingZhong = 4, ShanBi = 5, Baoji = 6, GeDang = 7 };
}

// ---- Shops

namespace ShopType {
enum Value : std::uint8_t { PuTong = 1, XianMeng = 2, ItemUse = 3 };
}

// Tabs of the guild shop.
namespace XMShopType {
enum Value : std::uint8_t { DaoJu = 1, ZhenPin = 2 };
}

// Kinds of the currency shop; also the number of its title picture.
namespace ShopWndType {
enum Value : std::uint8_t { juBaoPeng = 1, jingJiChang = 2, fengShengBang = 3 };
}

// Tabs of the token exchange.
namespace YiGuanTab {
enum Value : std::uint8_t { Partner = 1, Equipment = 2, FaBao = 3 };
}

// ---- Partners

namespace ZhiYe {
enum Value : std::uint8_t { YongShi = 1, XiaShi = 2, ShuShi = 3, NaiMa = 4 };
}

namespace PartnerType {
enum Value : std::uint8_t { Yao = 1, Ren = 2, Xian = 3, Fo = 4, Gui = 5 };
}

// Quality of partners and items; `nothing` names the frame of an empty slot.
namespace PartnerQuality {
enum Value : std::uint16_t { wood = 1, iron = 2, copper = 3, silver = 4, gold = 5, nothing = 999 };
}

namespace PlayerProperty {
enum Value : std::uint8_t {
    Attack = 1,
    Defence = 2,
    HP = 3,
    Hit = 4,
    Dodge = 5,
    Critical = 6,
    Block = 7,
    Cure = 8,
    BeCure = 9,
    Power = 10,
};
}

// States of a bond.
namespace XianYuanStatus {
enum Value : std::uint16_t { UnActived = 1, Actived = 2, CanSetAssist = 6, CanUseAssist = 999 };
}

// Ways to recruit at the inn; `Free` only says that nothing was paid.
namespace XianGuanHuoBanType {
enum Value : std::uint8_t { ZhaoMuLing = 1, YuanBao88 = 2, YuanBao288 = 3, Free = 4 };
}

// ---- Battles

// Which feature asked for a battle.
namespace BattleSource {
enum Value : std::uint8_t {
    Instance = 1,
    Area = 2,
    Duobao = 3,
    XiuXian = 4,
    ChanYuan = 5,
    FSB = 6,
    DNTG = 7,
    ShiLian = 8,
    WorldBoss = 9,
    DTT = 10,
    YaoQianShu = 11,
    XianMengFuBen = 12,
};
}

namespace BattleResult {
enum Value : std::uint8_t { Win = 1, Lose = 2, Tie = 3 };
}

namespace MobileType {
enum Value : std::uint8_t { Player = 1, Monster = 2 };
}

namespace BattleCardSmall {
inline constexpr int width = 144, height = 178;
}

namespace BattlePlayerBig {
inline constexpr int width = 260, height = 300;
}

// Buff kinds: the ids of the buff, skill and talent tables.
namespace BuffType {
enum Value : std::uint8_t {
    Burning = 1,
    Dizzy = 2,
    WuDi = 3,
    ZhongDu = 4,
    JinMo = 5,
    JinNu = 6,
    NuQiUp = 7,
    NuQiDown = 8,
    QiangXi = 9,
    JianRen = 10,
    YaZhi = 11,
    BuQu = 12,
    MieShi = 13,
    YiZhi = 14,
    JinGu = 15,
    KangYun = 16,
    ShiXue = 17,
    XiXue = 18,
    WuYi = 19,
    ZiYu = 20,
    QiangShi = 21,
    FengXian = 22,
    KangYong = 23,
    KangXia = 24,
    KangShu = 25,
    KeYong = 26,
    KeXia = 27,
    KeShu = 28,
    LiYong = 29,
    LiXia = 30,
    LiShu = 31,
    GuYong = 32,
    GuXia = 33,
    GuShu = 34,
    Batter = 35,
    ShouXiu = 36,
    DouShan = 37,
    TongGui = 38,
    JieShu = 39,
    ShenYou = 40,
    GuXin = 41,
    GuBen = 42,
    NuJin = 43,
    HuNu = 44,
    TuXi = 45,
    BaoLie = 46,
    FengXue = 47,
    GuiYuan = 48,
    YanRe = 49,
    YanFu = 50,
    YanYang = 51,
    YuanHu = 52,
    Inhale = 53,
    ShiXueve = 54,
};
}

// When a buff acts. The first two are also the values of a skill's `buffjiedian`.
namespace BuffTouchStage {
enum Value : std::uint8_t {
    BeforeAttack = 1,
    AfterAttack = 2,
    BeAttack = 3,
    AfterBeAttack = 4,
    AfterBeHealed = 5,
    SkillAttack = 6,
    Dead = 7,
};
}

// What a buff that acted asks of the turn.
namespace BuffEffect {
enum Value : std::uint8_t {
    UnKnow = 0,
    SkipRound = 1,
    OnlyNormalAtk = 2,
    ImmunityPAtk = 3,
    Batter = 4,
    RandomAtk = 5,
};
}

// Whom a skill hits.
namespace SkillAttackRange {
enum Value : std::uint8_t {
    Single = 1,
    All = 2,
    Random = 3,
    FrontGroup = 4,
    RearGroup = 5,
    Horizontal = 6,
    MaxHP = 7,
};
}

// When a talent acts.
namespace TianFuTouchType {
enum Value : std::uint8_t { StartBattle = 1, NormalAttack = 2, SkillAttack = 3, AllAttack = 4 };
}

// Folders of frame animations.
namespace MCType {
inline constexpr const char* buf = "buff";
inline constexpr const char* skill = "skill";
inline constexpr const char* instanceGuidePeople = "instance/instanceGuidePeople";
}  // namespace MCType

// ---- Campaign and modes

namespace InstanceType {
enum Value : std::uint8_t { common = 1, special = 2, activity = 3 };
}

// Weather of a stage.
namespace SpecialInstanceType {
enum Value : std::uint8_t { normal = 0, rain = 1, snow = 2 };
}

namespace ShiLianType {
enum Value : std::uint8_t { Yao = 1, Xian = 2, Fo = 3 };
}

// Tool slots of the ranking ladder.
namespace FSBToolIndex {
enum Value : std::uint8_t { FSBTool_TongGu = 1, FSBTool_ZhanGu = 2, FSBTool_YunFan = 3, FSBTool_LongFan = 4 };
}

// Cushions of cultivation.
namespace XiuXianZuoDian {
enum Value : std::uint8_t { BaiYun = 1, LianHua = 2, JinShen = 3 };
}

// ---- Guild

namespace GuildPost {
enum Value : std::uint8_t { GP_HuiYuan = 1, GP_JingYing = 2, GP_YuanLao = 3, GP_FuMengZhu = 4, GP_MengZhu = 5 };
}

namespace XianMengBuildType {
enum Value : std::uint8_t { DaTing = 1, ShangDian = 2, NvWaDian = 3, FuBen = 4 };
}

// One's own part in the teams of the guild dungeon.
namespace XMFBMySteats {
enum Value : std::uint8_t { NoTeam = 1, JionTeam = 2, HaveTeam = 3 };
}

// ---- Activities, tasks, awards

namespace ActivityID {
enum Value : std::uint8_t {
    CaiShen = 1,
    LimitDiscounts = 3,
    XuYuanChi = 5,
    VipGift = 6,
    Checkin = 18,
    VelMorText = 20,
    ZhaiFan = 23,
    AID_ZhongQiuSongLi = 27,
    AID_ZhongQiuJuBaoPeng = 28,
    AID_ZhongQiuDuiHuan = 29,
    AID_YaoQianShu = 35,
    AID_TargetLevel = 40,  // the first of six: 40 to 45
    RechargeAward = 50,
    AID_ActivityInstanceFree = 51,
    AID_AreaAward = 52,
    AID_DaZhuangPan = 53,
    AID_DengJiAward = 54,
    AID_LeiChong = 55,
    AID_MeiRiFuLi = 56,
    AID_MonthCard = 57,
    AID_MonthCardPack = 58,
    AID_ShuangBeiFanhuan = 59,
    AID_XianShiShenJiang = 60,
};
}

// Groups of the activity scene.
namespace ActivityType {
enum Value : std::uint8_t { ActivityAll = 1, ActivityZhongQiu = 2 };
}

// Where a pending award of the gift box comes from.
namespace AwardType {
enum Value : std::uint8_t {
    AwardType_Area = 1,
    AwardType_FSB = 2,
    AwardType_DTT = 3,
    AwardType_WB = 4,
    AwardType_KillWB = 5,
};
}

// Conditions of the main tasks.
namespace TaskConditionType {
enum Value : std::uint8_t {
    TCT_CompleteInstance = 1,
    TCT_CompleteEliteInstance = 2,
    TCT_MopUpInstance = 3,
    TCT_Challenge = 4,
    TCT_Snatch = 5,
    TCT_XiuXian = 6,
    TCT_DaJie = 7,
    TCT_ItemStrengthen = 8,
    TCT_HeChengBaoShi = 9,
    TCT_XianJi = 10,
};
}

namespace NoticTipType {
enum Value : std::uint8_t { Partner = 1, Equipment = 2, FormationOpen = 3, NewPacket = 4, HuiZhengBaoZi = 5 };
}

// ---- Systems

// Game systems: keys of the opened-systems table, and the places of the buildings on the home hub's wheel (1 to 28).
namespace SysytemID {
enum Value : std::uint8_t {
    BeiBao = 1,  // the lowest
    XianGuan = 2,
    Area = 3,
    JuBaoPen = 4,
    XiuXian = 5,
    ChanYuan = 6,
    YiGuan = 7,
    BaGuaLu = 8,
    DuoBao = 9,
    XianJi = 10,
    XianMeng = 11,
    FengShenBang = 12,
    XianYou = 13,
    DaNaoTianGong = 14,
    ShiLian = 15,
    BuZhen = 16,
    RefreshShop = 17,
    YouJian = 18,
    XianYuan = 19,
    Announcement = 20,
    WorldBoss = 21,
    ChouQian = 22,
    JuXianTai = 23,
    HeCheng = 24,
    SheZhi = 25,
    UpgradeStar = 26,
    MingJiang = 27,
    ActivityInstance = 28,
    JingYinFuBen = 29,  // the highest
};
}

// The tutorial's main steps. Each has sub-steps that count from 1.
namespace MainStepType {
enum Value : std::uint8_t {
    FuBen1Battle = 1,
    ZhenRong,
    FuBen2Battle,
    HuoBanJinJie,
    FuBen34Battle,
    DengJiLiBao,
    XianGuanChouJiang,
    HuoBanShangZhen,
    HuoBanShengJi,
    FuBen56Battle,
    BaoXiangLiQu,
    ZhuangBeiQiangHua,
    DuoBao,
    JingJiChang,
    JingYingFuBen,
    XianJiaXiaoDian,
    XianMoBaoJian,
    XianMeng,
    HuoDongFuBen,
    DengTianTa,
    FengShenBang,
};
}

// Keys of the times records and their rules (xml/timescdconfig.xml).
namespace TimesCDType {
enum Value : std::uint16_t {
    // Campaign
    TCDT_Instance = 1,
    TCDT_BuyTiLi = 2,
    TCDT_BuyNaiLi = 3,
    TCDT_EliteInstanceBattleTimes = 4,
    TCDT_BuyEliteInstanceBattleTimes = 5,
    TCDT_YaoQianShuBattleTimes = 6,
    TCDT_BuyYaoQianShuBattleTimes = 7,
    TCDT_JingYanBaoWuBattleTimes = 8,
    TCDT_BuyJingYanBaoWuBattleTimes = 9,
    TCDT_RenShenGuoBattleTimes = 10,

    // Recruiting
    TCDT_SuHeXiang = 11,
    TCDT_BaiTanXiang = 12,
    TCDT_TianMuXiang = 13,

    // Arena, snatching, ladder
    TCDT_ArenaChallenge = 14,
    TCDT_BuyAreaChallengeTimes = 15,
    TCDT_AreaAward = 16,
    TCDT_Snatch = 17,
    TCDT_BuySnatchTimes = 18,
    TCDT_FSBChallenge = 19,
    TCDT_FSB_ChallengerListForFree = 20,
    TCDT_FSB_ChallengerListForYuanBao = 21,
    TCDT_BuyChallengerTimes = 22,

    // Trials, tower, Havoc in Heaven, world boss
    TCDT_ShiLianChallengerTimes = 23,
    TCDT_ShiLianBuyTimes = 24,
    TCDT_ChallengeCountDTT = 25,
    TCDT_BuyChallengeCountDTT = 26,
    TCDT_ResetCountDTT = 27,
    TCDT_BuyResetCountDTT = 28,
    TCDT_DNTG_Refresh = 29,
    TCDT_DNTG_BuyRefresh = 30,
    TCDT_KillWB = 31,
    TCDT_WBGuWu = 32,
    TCDT_WBRevive = 33,

    // Meditation and cultivation
    TCDT_ChanYuanZuoChan = 34,
    TCDT_QiangWeiZhi = 35,
    TCDT_BuyQiangWeiZhi = 36,
    TCDT_XiuXianStart = 37,
    TCDT_XiuXianPlayerList = 38,
    TCDT_XiuXianRobbe = 39,
    TCDT_XiuXianWish = 40,
    TCDT_XiuXianCursed = 41,
    TCDT_XiuXianFoZu = 42,
    TCDT_XiuXianRefreshCushion = 43,

    // Shops and lottery
    TCDT_RefreshShopRefresh = 44,
    TCDT_RefreshShopRefreshNum = 45,
    TCDT_RefreshShopRefreshArea = 46,
    TCDT_LingQiChouQian = 47,

    // Friends and guild
    TCDT_Friend_SendTiLi = 48,
    TCDT_XianMengCheckin = 49,
    TCDT_KangDaQi = 50,
    TCDT_XianMengNvWaDian = 51,
    TCDT_GuildDungeonAtk = 52,
    TCDT_GuildDungeonHelp = 53,
    TCDT_GuildBuyAtkCount = 54,

    // Activities
    TCDT_LoginAward = 55,
    TCDT_Checkin = 56,
    TCDT_MakeUpCheckin = 57,
    TCDT_ZaiXianActivity = 58,
    TCDT_FirstRecharge = 59,
    TCDT_YueKa = 60,
    TCDT_ReceiveMonthPack = 61,
    TCDT_MeiRiFuLiChongZhi = 62,
    TCDT_MeiRiFuLiLingQu = 63,
    TCDT_MoneyFeedBack = 64,
    TCDT_YaoQianShu = 65,
    TCDT_ZhuanPan = 66,
    TCDT_ReceiveXuYuanAward = 67,
    TCDT_AnswerVelMorTest = 68,
    TCDT_CorrectAnswer = 69,
    TCDT_RefreshVelmorTest = 70,
    TCDT_ZhongQiuSongLi = 71,
    TCDT_ZhongQiuDuiHuan = 72,
    TCDT_Discount1 = 73,  // the four things of the limited discounts
    TCDT_Discount2 = 74,
    TCDT_Discount3 = 75,
    TCDT_Discount4 = 76,
};
}
