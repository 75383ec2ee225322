/*
 * Gives the client's Chinese wording as named constants, and declares the tables from which a text
 * is picked by a code or an index. The single texts are inline constexpr arrays, so many sources
 * can include them and still share one object of each. Placeholders are an agreement with the code
 * that fills them: their number, kind and order must stay the same when the wording changes.
 * Prices and counts mostly come in through %d, but some limits, levels and hours are written into
 * the sentences and do not follow a change of the rules. A \n is a line break the player sees.
 */
#pragma once

#include <cstdint>

#include "client/text/textTable.h"

// Texts by key. What belongs to a single window may stand there as well, and what never changes stands in its layout.
// Texts with %d or %s are formats: `format(GameString::DNTG_Refresh, ...)`. Lists and tables stand at the end; their
// contents are in the .cpp files of this folder.
namespace GameString {

// ---- Login and roles
inline constexpr char Disconnection[] = "您的账号在别处登录了，或服务器已重启，请重新进入游戏";
// Names two causes in one text, a game already open in another window and a full disk, and tells
// the player what to do about either. It also warns that progress made here will not be kept.
inline constexpr char error_NothingKept[] =
    "游戏已在别的窗口打开，请回那里玩。\n"
    "若是磁盘满了，请先腾出空间。\n"
    "角色都还在，但这里可能看不到，\n"
    "玩过的也不会保存。";
inline constexpr char error_Relogin[] = "网络连接超时，请重新登录";
// The %s stands in the middle of the sentence and takes the opening time as finished text, without
// words such as "at" or "opens".
inline constexpr char Login_OpenTime[] = "该服务器将于%s开启，敬请期待";
inline constexpr char Login_Closing[] = "服务器正在维护，请稍后再来";
inline constexpr char Login_Full[] = "服务器人数已满，请稍后再试或选择其他服务器";
inline constexpr char Login_Forbidden[] = "该账号已被禁止登录，如有疑问请联系客服";
inline constexpr char CreateNameWindow_btnCheckHandler1[] = "请先为自己取一个名字";
// The limit of five Chinese characters is spelled out, so a new limit needs a new text. The guild
// name has its own text with the same five.
inline constexpr char CreateNameWindow_btnCheckHandler2[] = "名字太长了，最多五个汉字";
inline constexpr char CheckHaveStopwords_str[] = "内容含有不当词语，请修改后再试";
// Ends in a colon and has no placeholder, so the name has to be put after it or beside it by
// whoever shows the label.
inline constexpr char SheZhiWindow_labCurrUserName[] = "当前角色:";
inline constexpr char SheZhiWindow_labCurrServerName[] = "当前区服:";

// ---- Profile
inline constexpr char ChangeName_DefaultText[] = "请输入新的名字";
inline constexpr char ChangeName_CostYuanBao[] = "改名需要花费%d元宝，确定改名？";
inline constexpr char ChangeName_ChengGong[] = "改名成功";
inline constexpr char ChangeName_ChongFu[] = "这个名字已经有人用了，换一个吧";
inline constexpr char LiBaoWindow_imgTextBg[] = "请输入礼包兑换码";
// The endings 0 to 4 are parts of names, not indexes: 0 is success, 1 a general failure, 2 to 4
// exact reasons. A result code has to be mapped to them one by one.
inline constexpr char LiBaoWindow_DuiHuanLiBao0[] = "兑换成功，礼物已经归您";
inline constexpr char LiBaoWindow_DuiHuanLiBao1[] = "兑换失败，请稍后再试";
inline constexpr char LiBaoWindow_DuiHuanLiBao2[] = "兑换码不存在，请检查后重新输入";
inline constexpr char LiBaoWindow_DuiHuanLiBao3[] = "这个兑换码已经被使用";
inline constexpr char LiBaoWindow_DuiHuanLiBao4[] = "您已经领取过同类礼包";

// ---- Something is short, full or not open yet
inline constexpr char errorTip_noGameToken[] = "铜钱不足，摇钱树、三星关卡和仙盟副本都有";
// Tells where ingots can be had as well as that they are short. If the quiz, the online reward or
// the star chests stop giving them, the hint must change too.
inline constexpr char errorTip_noYuanBao[] = "元宝不足，每日答题、在线奖励和星级宝箱里都有";
inline constexpr char errorTip_noTiLi[] = "体力不足";
// The hour of the arena payout, 21, is part of the sentence and has to agree with the schedule.
inline constexpr char errorTip_noYuPai[] = "玉牌不足，竞技场每天21点发，世界首领给得更多";
inline constexpr char errorTip_noDaoHun[] = "道魂不足，闯关和献祭伙伴都能得到";
inline constexpr char errorTip_noToken[] = "招募令不足，聚宝盆里有卖";
inline constexpr char errorTip_noTimes[] = "今日次数已用完";
inline constexpr char errorTip_bagIsFull[] = "背包已满，请先卖掉或炼化几件装备";
// Takes the number of free slots needed, for cases where some room is left but not enough; the
// text before it is for a bag with no room.
inline constexpr char errorTip_bagNoEnough[] = "背包空间不足，至少需要%d个空格";
// The wording forbids reaching one hundred, so 99 partners are the most it allows.
// itemData_openChest3 says the same for chests and should be changed together with it.
inline constexpr char errorTip_partnerIsFull[] = "伙伴不能满一百位，请先去祭坛送走几位";
inline constexpr char errorTip_lvIsFull[] = "等级不足，快去闯关升级吧";
inline constexpr char errorTip_PartnerlvIsFull[] = "伙伴等级不足，去聚贤台给他升级吧";
inline constexpr char errorTip_ChatTextEmpty[] = "请先输入聊天内容";
inline constexpr char errorTip_ChatTextMax[] = "聊天内容太长了，最多三十个汉字";
// The space at the end keeps the days apart from whatever is put behind them: 3 gives "3天 ", ready
// for the hours.
inline constexpr char countDown_days[] = "%d天 ";
inline constexpr char homeScene_PlayerOpenLv[] = "等级达到%d级后开启";
inline constexpr char player_BuyTiLi[] = "是否花费%d元宝购买体力？";
inline constexpr char player_BuyNaiLi[] = "是否花费%d元宝购买耐力？";

// ---- Bag and items
inline constexpr char itemEasyDesTip_shred[] = "收集%d个碎片即可合成【%s】";
// The slots in use come first, then the capacity: 37 and 100 give "背包占用 37/100". Both are %d, so
// swapped arguments would go unnoticed by the compiler.
inline constexpr char BagMaxCapacity[] = "背包占用 %d/%d";
inline constexpr char ListPageCount[] = "本页 %d 件";
inline constexpr char ListCurCount[] = "当前数量:%d";
inline constexpr char itemData_IsSale[] = "珍贵的物品卖出后无法找回，确定要出售吗？";
// For treasures or scriptures that were strengthened: the sale does not give the strengthening
// back, and the text advises using them as material instead.
inline constexpr char itemData_IsSaleOfFed[] =
    "有强化过的法宝或经书，卖出后强化不会返还，留作强化材料更划算，确定要出售吗？";
inline constexpr char itemData_buyItem[] = "成功购买%s";
inline constexpr char itemData_useExpCard[] = "使用成功，获得%d点经验";
inline constexpr char itemData_openChest2[] = "背包空间不足，请先卖掉或炼化几件装备";
inline constexpr char itemData_openChest3[] = "伙伴不能满一百位，请先去祭坛送走几位";
inline constexpr char itemData_openChest4[] = "缺少对应的钥匙，聚宝盆里有卖";
inline constexpr char itemData_HeCheng[] = "合成成功";
inline constexpr char itemData_HeChengNoCount[] = "宝石数量不足，无法合成";
// Counts slots (格), not pieces, so the number passed must be that of the chosen slots.
inline constexpr char SellWindow_HadSelected[] = "已选择:%d格";
inline constexpr char SellWindow_SellCost[] = "出售可得:%d铜钱";

// ---- Strengthening, gems, reforging and refining
inline constexpr char zhuangBeiQiangHuaWindow_TianJia[] = "材料已经放满";
inline constexpr char baGuaLuWindow_noHaveCostFaBao[] = "背包里没有能喂它的宝物";
// Something is left in the bag, but the automatic choice holds it back as still useful; the player
// may add it by hand. The text before it is for a bag with nothing to feed at all.
inline constexpr char zhuangBeiQiangHuaWindow_ZiDongTianJiaError[] = "剩下的宝物都还用得上，要喂请自己挑选";
// This limit moves with the role's level, so the player is told to level up. The next text is for
// the final maximum, where levelling does not help.
inline constexpr char zhuangBeiQiangHuaWindow_shangXian[] = "强化等级已达上限，请先提升角色等级";
inline constexpr char zhuangBeiQiangHuaWindow_manJi[] = "已经强化到最高等级";
inline constexpr char zhuangBeiQiangHuaWindow_weiXuanZe[] = "请先选择强化材料";
inline constexpr char zhuangBeiQiangHuaWindow_xuanZe[] = "最多选择五件材料";
inline constexpr char baGuaLuWindow_btnStrengthenFaBao[] = "请先放入要吞噬的法宝";
// The %s is the item's name and opens the sentence. The furnace stops at the role's level, and the
// text sends the player to the place where strengthening goes further.
inline constexpr char baGuaLuWindow_setBaGuaLuItemError[] = "%s在八卦炉只能强化到角色等级，更高请去“装备”里强化";
inline constexpr char baGuaLuWindow_strengthenFaBaoNeedMoney[] = "消耗铜钱：%d";
inline constexpr char baGuaLuWindow_xiangQianItemClickHandler1[] = "已经镶嵌了同类宝石，要换请先全部取下";
inline constexpr char baGuaLuWindow_noGems[] = "背包里没有宝石\n装备上的可以取下来\n宝箱和仙家小店里也有";
inline constexpr char baGuaLuWindow_maxHeCheng[] = "这颗宝石已经是最高等级";
// Coins come first, then ingots: 5000 and 20 ask for 5000 coins and 20 ingots. The two texts after
// it name a single currency, so that a cost of 0 need not be shown.
inline constexpr char itemDetailedWindow_gemRemoveCost3[] = "拆除全部宝石需要\n%d铜钱和%d元宝，\n确定拆除？";
inline constexpr char itemDetailedWindow_gemRemoveCost4[] = "拆除全部宝石需要%d铜钱，\n确定拆除？";
inline constexpr char itemDetailedWindow_gemRemoveCost5[] = "拆除全部宝石需要%d元宝，\n确定拆除？";
// Asks about giving the result up, so a yes throws the better values away and a no goes back to
// the choice.
inline constexpr char zhuangBeiXiLian_better[] = "这次洗得更好，不换上就没有了。真的不要？";
// The ceiling belongs to the present strengthening level, so washing can become useful again after
// more strengthening.
inline constexpr char zhuangBeiXiLian_full[] = "各项都洗到当前强化等级的上限了";
inline constexpr char zhuangBeiXiLian_XiLianYaoQiu[] = "蓝色及以上品质的装备才能洗炼";
inline constexpr char baoWuJingLian_JingLianYaoQiu[] = "蓝色及以上品质的法宝才能精炼";
// Level 34 is written into the text, unlike mingJiangWindow_BeiBaoTiaoZhuang, which takes its
// level as %d.
inline constexpr char baoWuJingLian_DengJiXianZhi[] = "角色达到34级后开启法宝精炼";
inline constexpr char baoWuJingLian_JingLianMangJi[] = "这件法宝已经精炼到最高等级";
inline constexpr char baoWuJingLian_JingLianItemNotEnough[] = "精炼材料不足";

// ---- Furnace: smelting and rebirth
inline constexpr char lianHuaLuWindow_NoItem1[] = "请先放入要炼化的伙伴或装备";
inline constexpr char lianHuaLuWindow_NoItem2[] = "请先放入要重生的伙伴或装备";
inline constexpr char lianHuaLuWindow_LianHuaZiSeHuoBan[] = "其中有紫色或更高品质的伙伴，确定炼化？";
inline constexpr char lianHuaLuWindow_LianHuaZiSeZhuangBei[] = "其中有紫色或更高品质的物品，确定炼化？";
// A reborn partner starts again at level one. The text for equipment differs because there washing
// and refining survive and the player should know it.
inline constexpr char lianHuaLuWindow_ZiSeHuoBan[] = "重生后从一级练起，确定重生？";
inline constexpr char lianHuaLuWindow_ZiSeZhuangBei[] = "重生后从头练起，洗炼和精炼都还在，确定重生？";
// The lowest colour differs by kind: blue is named for partners, green for equipment, purple for
// treasures. In all three cases the thing must also be idle.
inline constexpr char lianHuaLuSelectWindow_SelectError1[] = "蓝色以上的闲置伙伴才能炼化";
inline constexpr char lianHuaLuSelectWindow_SelectError2[] = "绿色以上的闲置装备才能炼化";
inline constexpr char lianHuaLuSelectWindow_SelectError3[] = "紫色以上的闲置宝物才能炼化";
// Shown when the automatic choice finds nothing it may take although something remains; choosing
// by hand is still possible.
inline constexpr char lianHuaLuWindow_stillWanted[] = "剩下的都还用得上，要炼化请自己挑选";
// Three formats instead of one, since the measure word changes with the noun: 个 for partners, 件
// for equipment and treasures.
inline constexpr char lianHuaLuSelectWindow_SelectMax1[] = "最多选择%d个伙伴";
inline constexpr char lianHuaLuSelectWindow_SelectMax2[] = "最多选择%d件装备";
inline constexpr char lianHuaLuSelectWindow_SelectMax3[] = "最多选择%d件宝物";

// ---- Partners
inline constexpr char partner_LevelMax[] = "伙伴等级不能超过角色等级";
inline constexpr char partner_Select[] = "请先选择要传授经验的伙伴";
inline constexpr char partner_SelectMax[] = "最多选择五个伙伴";
inline constexpr char partner_NoSelectCount[] = "闲置的白色、绿色伙伴，才能传授经验";
// The partners left over are held back by the automatic choice alone; the player can still give
// them up by picking them himself.
inline constexpr char partner_StillWanted[] = "剩下的伙伴都还用得上，要献出请自己挑选";
inline constexpr char partner_CanJinJieLost[] = "还缺一位同名伙伴，点他的头像看看哪里有碎片";
inline constexpr char partner_ShredLost[] = "伙伴碎片不足，无法进阶";
// The level is that of the partner to be given up, not of the one that rises, so the player sees
// what training is lost.
inline constexpr char partner_TrainedTwin[] = "将献出一位%d级的同名伙伴，他的经验不会返还，确定进阶？";
inline constexpr char partner_ItemLost[] = "%s不足，无法进阶";
inline constexpr char formationWindow_isSameFormationPartner[] = "相同的伙伴不能同时上阵";
inline constexpr char formationWindow_labXianYuan[] = "尚未封神";
inline constexpr char JuXianTai_NoYiJianZhuangB[] = "没有更好的装备可以更换";
inline constexpr char mingJiangWindow_NoItem[] = "背包中没有可以赠送的礼物";
// The %s is the general's name and stands before the second ending condition: gifts go from cheap
// to dear until they run out or his affection is full.
inline constexpr char mingJiangWindow_QueDing[] = "从便宜的礼物送起，送完或%s心心相印为止？";
// Here the %s opens the text instead. It adds that the general has left and helps again only after
// his return, so gifts bring nothing at once.
inline constexpr char mingJiangWindow_Away[] = "%s已经离开，\n回来才能出力，\n仍从便宜的礼物送起，送完或心心相印为止？";
inline constexpr char mingJiangWindow_ZengSongFull[] = "好感度已达最高，不用再送礼物了";
inline constexpr char mingJiangWindow_WuXuTiHuan[] = "两位名将的好感度一样，无需互换";
inline constexpr char mingJiangWindow_BeiBaoTiaoZhuang[] = "名将系统将在%d级开启";
inline constexpr char mingJiangHaoGanHuHWindow_weiXuanZe[] = "请先选择要互换好感度的名将";

// ---- Altar
inline constexpr char XianJi_HadEquipment[] = "请先卸下这个伙伴的装备";
inline constexpr char XianJi_ZuoChaning[] = "他在禅院占着座位，请先换别人坐";
// This confirmation and the next name what is valuable among the offerings, high quality or an
// earlier rise; XianJi_XianJiXianYuan is the plain question without a warning.
inline constexpr char XianJi_XianJiQuality[] = "祭品中有紫色或更高品质的伙伴，确定献祭？";
inline constexpr char XianJi_XianJiRisen[] = "祭品中有进阶过的伙伴，确定献祭？";
inline constexpr char XianJi_XianJiXianYuan[] = "确定献祭？";
inline constexpr char XianJi_GetHun[] = "献祭成功，获得%d点道魂";
inline constexpr char XianJi_YiJianXianJi1[] = "没有可以一键献祭的伙伴";
// States which partners the one-tap offering spares: those with a fate already tied, and green
// ones whose fate is still waiting. It must agree with the rule that gathers the offerings.
inline constexpr char XianJi_YiJianXianJi2[] =
    "将献祭闲置的白色和绿色伙伴，\n已结仙缘的和待结的绿色会留下。\n确定献祭？";
inline constexpr char XianJi_ChuanCheng[] = "请先卸下传功伙伴的装备";
inline constexpr char XianJi_ChuanCheng1[] = "传承双方有人在禅院占着座位，请先换别人坐";
// First the level of the partner who leaves, then that of the one who stays: 40 and 25 say that a
// level 40 partner goes and the other remains at 25.
inline constexpr char XianJi_TrainedDonor[] = "%d级的传功伙伴将离开，等级不会传承，留下的仍是%d级，确定传承？";

// ---- Campaign and battles
inline constexpr char BattleScene_chkBattleSpeedFu1[] = "40级开启三倍速战斗";
inline constexpr char subInstanceWindow_instanceLock[] = "请先通过前面的关卡";
inline constexpr char subInstanceWindow_conditionLevel[] = "%d级开启";
// Takes the name of the campaign part, then the number of the stage in it. The next text is for a
// condition without a stage number and takes the name alone.
inline constexpr char subInstanceWindow_conditionCommonInstance[] = "通过%s\n第%d关开启";
inline constexpr char subInstanceWindow_conditionCommonInstance1[] = "通过%s开启";
inline constexpr char HuoDongFuBenBuyTip[] = "今日还有挑战次数，用完后再购买吧";

// ---- Arena, treasure snatching and the ranking ladder
inline constexpr char areaWindow_btnBattleHandler1[] = "今日挑战次数已用完";
inline constexpr char areaWindow_btnBattleHandler2[] = "挑战冷却中，请稍后再来";
inline constexpr char areaWindow_rankChanged[] = "对手的名次已变，请重新选择";
inline constexpr char DuoBao_NoLingJian[] = "灵件不全，点缺少的灵件去抢夺";
inline constexpr char DuoBao_BuyTimes[] = "是否花费%d元宝购买夺宝次数？";
// Three numbers in a row: purchases possible, purchases made, price of this one. With 3, 2 and 20
// the player may buy 3, has bought 2 and pays 20 ingots.
inline constexpr char DuoBao_labBuySnatchTimes[] = "可购买%d次夺宝，已购买%d次，本次需要%d元宝";
inline constexpr char FSB_RivalGone[] = "您的对手名单变了，请回去重新挑选";
inline constexpr char FSB_EnemyGone[] = "他不在本周的名单上了";
// The %s is a waiting time already put into words or digits, and the text has to start with it.
inline constexpr char FSB_Refresh[] = "%s 后可换";
inline constexpr char FSB_BuyTimes[] = "是否花费%d元宝购买一次挑战？";

// ---- Tower
inline constexpr char DTTWindow_NoCount[] = "今日失手次数已用完";
inline constexpr char DTTWindow_btnRefresh[] = "是否花费%d元宝立即完成扫荡？";
inline constexpr char DTT_Refresh[] = "扫荡剩余时间:";
inline constexpr char DTT_RetCountNo[] = "今日重置次数已用完";
inline constexpr char DTT_RetNothing[] = "您就在第1层，挑战次数也没少，不用重置";
inline constexpr char DTT_RetCountTitel[] = "重置将恢复您的挑战次数，并重置回到1层，确定重置？";
// The question of DTT_RetCountTitel with a second line, which counts the floors won higher up
// whose reward has not been collected. It suits a count above 0.
inline constexpr char DTT_RetUnpaid[] = "重置将恢复您的挑战次数，并重置回到1层，确定重置？\n上面打赢过的还有%d层没领奖";
inline constexpr char DTT_BuyTimes[] = "是否花费%d元宝购买一次挑战机会？";
inline constexpr char DTT_BuyResets[] = "是否花费%d元宝，今天再重置一次？";
// Buying is meant for when the free attempts are gone; with some left the player is told to use
// those first.
inline constexpr char DTT_BuyTimesNoFinshing[] = "当前还有挑战次数，用完后再购买吧";
inline constexpr char DTT_BuyTimesRetCountNoFinshing[] = "当前还有重置次数，用完后再购买吧";
inline constexpr char DTT_BuyTimesXMFBChallage[] = "是否花费%d元宝购买一次仙盟副本挑战？";
// Together with the next two texts this bounds the floor to sweep to. Standing on 5 with 12
// beaten, 6 to 12 can be chosen: 13 gets this text, 4 the next and 5 the third.
inline constexpr char dttSaoDangMax[] = "再往上没有打赢过的楼层可扫荡";
inline constexpr char dttSaoDangMin[] = "不能低于当前所在的层数";
inline constexpr char dttSaoDangHere[] = "您就在这一层，往上选几层吧";

// ---- Trials
inline constexpr char ShiLianTypeWindow_labShiLian[] = "%d级开启";
inline constexpr char ShiLianBattleWindow_btnBattleHandler[] = "请先安排出战的伙伴";

// ---- Havoc in Heaven
inline constexpr char DNTG_Refresh[] = "重置后将从第一关重新开始，确定重置？";
inline constexpr char DNTG_BuyRefresh[] = "是否花费%d元宝，今天再重置一次？";
inline constexpr char DNTG_Pass[] = "这一关已经通过";
inline constexpr char DNTG_CurGuanQiaNotOpen[] = "请先完成前面的关卡";
inline constexpr char DNTG_GuanQiaAlreadyEnd[] = "这一关已经结束";
// The first of four announcements that follow the order of the places. What was finished in one
// place is named as the reason the next opens: horses, peaches, wine, pills.
inline constexpr char DNTG_OpenPanTaoYuan[] = "御马监的天马都放走了，蟠桃园已经开启！";
inline constexpr char DNTG_PanTaoYuanNotBegin[] = "请先开始偷桃";
inline constexpr char DNTG_OpenYaoChi[] = "蟠桃吃饱了，瑶池已经开启！";
inline constexpr char DNTG_OpenDouShuaiGong[] = "仙酒喝足了，兜率宫已经开启！";
inline constexpr char DNTG_OpenLingXiaoBaoDian[] = "金丹到手了，凌霄宝殿已经开启！";
inline constexpr char DNTG_LingXiaoNotOpen[] = "请先战胜前面的天将";
inline constexpr char DNTG_LingXiaoAlreadyOpen[] = "这位天将已经被您战胜";
// The number is the amount needed for the fight, not the part that is missing.
inline constexpr char DNTG_LingXiaoNotEnoughZhanHun[] = "战魂不足，需要%d点战魂";
inline constexpr char DNTG_FinishAll[] = "恭喜您战胜了所有天将，齐天大圣名震三界！";
// The price in battle spirit comes first, then the name of what it buys.
inline constexpr char WuHun_Change[] = "是否消耗%d点战魂兑换%s？";

// ---- World boss
inline constexpr char WorldBossGuWu1[] = "鼓舞成功，攻击力提升了";
inline constexpr char WorldBossGuWu2[] = "鼓舞失败，请再接再厉";
inline constexpr char WorldBossGuWu3[] = "鼓舞冷却中，请稍后再试";
inline constexpr char WorldBossGuWu4[] = "攻击冷却中，请稍后再战";
inline constexpr char WorldBossGuWu5[] = "本次伤害:";
inline constexpr char WorldBossGuWu6[] = "获得玉牌:";
inline constexpr char WorldBossGuWu7[] = "鼓舞效果已达上限";
inline constexpr char WorldBossGuWu8[] = "自动出战尚未开放，请亲自出手";

// ---- Meditation garden
inline constexpr char ChanYuan_PleaseStopZuoChan[] = "坐禅结束或起身后，才能更换伙伴";
inline constexpr char ChanYuan_SetPartner[] = "先关上禅堂，在院子下方选坐禅的伙伴";
inline constexpr char ChanYuan_SetPartner1[] = "这个伙伴已经在坐禅位上";
inline constexpr char ChanYuan_SetPartner2[] = "您已经在坐禅了";
// The number is the experience the partner can still take in before the player's own level holds
// him back; anything above that would be lost on him.
inline constexpr char ChanYuan_ExpIsFull[] = "坐禅的伙伴只能再学%d经验，更多要等您升级。仍要坐禅？";
inline constexpr char ChanYuan_SitDown[] = "坐禅需要花费%d铜钱，确定开始？";
inline constexpr char ChanYuan_QiangWeiZhi[] = "抢夺位置需要花费%d铜钱，确定抢夺？";
inline constexpr char ChanYuan_QiangWeiZhi1[] = "今日抢夺次数已用完";
inline constexpr char ChanYuan_QiangWeiZhi2[] = "这个位置正在保护中，无法抢夺";
// Taking another seat means leaving the present one, so a protection charm in use there is wasted.
// The question is for that case.
inline constexpr char ChanYuan_LeavesProtected[] = "抢到后您会离开现在的座位，那里的护身符就白用了。仍要抢？";
inline constexpr char ChanYuan_ProtectTime[] = "保护时间:";
inline constexpr char ChanYuan_onQueDing[] = "背包中没有这种护身符";
inline constexpr char ChanYuan_BuyTimes[] = "是否花费%d元宝购买一次抢夺？";
inline constexpr char ChanYuan_zuoChanWindow_labExp[] = "每分钟获得%d经验";

// ---- Cultivation
inline constexpr char XiuXian_onXiuXian[] = "今日修仙次数已用完";
inline constexpr char XiuXian_xiuXianTimeLabel[] = "修仙剩余时间:";
inline constexpr char XiuXian_RefreshPlayer[] = "是否花费%d铜钱寻找其他修仙者？";
// The price is a %d because it is paid in ingots. The variant after it has no placeholder, as it
// uses up exactly one ticket. Both promise that a failed try leaves the cushion as it was.
inline constexpr char XiuXian_RefreshZuoDian1[] =
    "花费%d元宝碰碰运气，给这次修仙换个更好的坐垫？\n一半多能换到，换不到也不会变差";
inline constexpr char XiuXian_RefreshZuoDian2[] =
    "用一张换垫符碰碰运气，给这次修仙换个更好的坐垫？\n一半多能换到，换不到也不会变差";
inline constexpr char XiuXian_ZhuFu[] = "花费%d元宝祈求祝福，让这次修仙多得一成？";
inline constexpr char XiuXian_ZhaoHuanFoZu[] = "VIP7可以召唤佛祖";
inline constexpr char XiuXian_ZhaoHuan1[] = "是否花费%d元宝召唤佛祖？\n两小时内修仙的人，所得都多一成";
// For when three Buddhas are already present: a further one adds nothing, yet the player may still
// pay. The text before it is the usual question; both take the price.
inline constexpr char XiuXian_ZhaoHuan2[] = "已有三位佛祖降临，眼下再请也不会多得。\n是否仍花费%d元宝召唤佛祖？";
inline constexpr char XiuXian_FoZu2[] = "佛祖正在为众生讲法，请稍后再来";
inline constexpr char XiuXian_FoZu3[] = "今日召唤佛祖的次数已用完";
inline constexpr char XiuXian_DaJie1[] = "对方的修仙已经结束";
inline constexpr char XiuXian_DaJie2[] = "对方已经被打劫多次，放过他吧";
// Asks the player to open the opponent again before another fight, which is a different case from
// the used-up daily count below.
inline constexpr char XiuXian_DaJieOnce[] = "刚和他打过，再点开他才能继续";
inline constexpr char XiuXian_DaJieUsedUp[] = "今日打劫次数已用完";
inline constexpr char XiuXian_ZuZhouUsedUp[] = "今日诅咒次数已用完";
inline constexpr char XiuXian_ZuZhouOften[] = "对方已经被诅咒多次，放过他吧";
inline constexpr char XiuXian_zuzhou[] = "诅咒失败，对方的修仙已经结束";

// ---- Shops
inline constexpr char shop_CountLoss[] = "这件商品已经售完";
inline constexpr char shopDuiHuanWindow_RemainLoser[] = "这件商品的购买次数已用完";
inline constexpr char shopDuiHuanWindow_RemainMax[] = "已达最大购买数量";
inline constexpr char RefershShopWindow_buyItem[] = "是否花费%d元宝购买这件商品？";
// Amount, currency and goods, in this order: 50, "玉牌" and "招募令" give "是否花费50玉牌购买招募令？". The
// currency follows the number without a space.
inline constexpr char RefershShopWindow_btnItemHandler[] = "是否花费%d%s购买%s？";
inline constexpr char RefershShopWindow_btnRefreshHandler[] = "是否花费%d元宝刷新商品？";
// Coins here, ingots in the next, jade tokens in the third. The currency is fixed by the wording,
// so the text must be picked by what will really be charged.
inline constexpr char RefershShopWindow_btnRefreshHandler1[] = "是否花费%d铜钱刷新商品？";
inline constexpr char RefershShopWindow_btnRefreshHandler2[] = "是否花费%d元宝刷新商品？";
inline constexpr char RefershShopWindow_btnRefreshHandler3[] = "是否花费%d玉牌刷新商品？";
inline constexpr char yiGuanWindow_lastGetItemName[] = "恭喜您抽到了%s！";
inline constexpr char ChongZhiWindow_SendYuanBao2[] = "额外赠送%d元宝";

// ---- Friends and mail
inline constexpr char FriendWindow_txtSearch[] = "请输入玩家名字";
inline constexpr char FriendWindow_txtSearch1[] = "不能搜索自己";
inline constexpr char FriendWindow_friendNoFound[] = "没有找到这位玩家";
inline constexpr char FriendWindow_friendRequestSucc[] = "好友申请已发送";
inline constexpr char FriendWindow_requestFriend[] = "您已经申请过了，请等待对方回应";
inline constexpr char FriendWindow_isFriend[] = "对方已经是您的好友";
inline constexpr char FriendWindow_addFriendFull[] = "您的好友数量已达上限";
inline constexpr char FriendWindow_otherAddFriendFull[] = "对方的好友数量已达上限";
inline constexpr char FriendWindow_addFriendRequestFull[] = "对方的好友申请太多了，请稍后再试";
inline constexpr char FriendWindow_btnDeleteHandler[] = "确定与%s解除好友关系？";
inline constexpr char FriendWindow_btnSendTiLiHandler[] = "今日赠送体力的次数已用完";
inline constexpr char FriendWindow_receiveFriendSendTiLi[] = "今天已经给这位好友送过体力了";
// Warns about unread mail; the next text warns about gifts not yet taken out, which deleting would
// lose.
inline constexpr char mailWindow_deleteAll[] = "有未读邮件，是否确认删除？";
inline constexpr char mailWindow_deleteGifts[] = "有邮件里的礼物还没有领取，是否确认删除？";
inline constexpr char mailSystemSender[] = "系统邮件";
inline constexpr char MailInfoSendWindow_btnSend[] = "标题和内容都不能为空";
inline constexpr char MailInfoSendWindow_title[] = "标题最多五个字";
inline constexpr char MailInfoSendWindow_body[] = "内容最多二十五个字";
inline constexpr char MailInfoSendWindow_btnSendSuccess[] = "邮件发送成功";

// ---- Guild
inline constexpr char XianMengCreateWindow_txtName[] = "请输入仙盟名称";
inline constexpr char XianMengCreateWindow_txtNameSame[] = "已有同名的仙盟，换个名称吧";
inline constexpr char XianMengCreateWindow_btnCreateHandler[] = "仙盟名称太长了，最多五个汉字";
// Fifty characters for the declaration stand here and again in XianMengSetWindow_txtDes, once for
// founding a guild and once for changing it. Keep the two numbers equal.
inline constexpr char XianMengCreateWindow_btnCreateHandler1[] = "仙盟宣言太长了，最多五十个汉字";
inline constexpr char XianMengCreateWindow_Success[] = "仙盟创建成功";
inline constexpr char XianMengSetWindow_empty[] = "盟主告示和仙盟宣言都不能为空";
inline constexpr char XianMengSetWindow_txtDes[] = "仙盟宣言最多五十个汉字";
inline constexpr char XianMengSetWindow_txtGongGao[] = "盟主告示最多二十个汉字";
inline constexpr char XianMengListWindow_searchGuildNull[] = "没有找到这个仙盟";
inline constexpr char XianMengListWindow_btnRequestHandler[] = "这个仙盟的成员已满";
inline constexpr char XianMengListWindow_JiaRuQiTaXianMeng[] = "对方已经加入了其他仙盟";
// Quotes the label of another button, “让位给他”, so renaming that button means changing this text.
inline constexpr char XianMengMemberListWindow_btnPromotionHandler[] = "副盟主已是最高，要他当盟主请点“让位给他”";
// The %s is the name of a guild post, as a post can have a limited number of holders.
inline constexpr char XianMengMemberListWindow_btnPromotionHandler1[] = "%s的人数已满";
inline constexpr char XianMengMemberListWindow_btnDemotionHandler[] = "成员已是最低职位";
inline constexpr char XianMengMemberListWindow_btnChangeGuildOwner[] = "让位后您就不再是盟主，确定让位给%s？";
inline constexpr char XianMengMemberListWindow_btnFireMember[] = "确定将%s逐出仙盟？";
inline constexpr char XianMengScene_btnQuitGuild[] = "确定退出仙盟？";
inline constexpr char XianMengScene_leaderStays[] = "您现在是盟主，先让位才能退出";
inline constexpr char XianMengScene_btnDisbandGuild[] = "解散后仙盟的一切都将消失，确定解散？";
// First the building points that make up a full level, then the name of the building.
inline constexpr char XianMengBulidShengJiTitel[] = "建设度已满%d点，现在升级%s？";
inline constexpr char XianMengDaTingLevLoser[] = "请先提升仙盟大厅的等级";
inline constexpr char XianMengJiansheDuLoser[] = "仙盟建设度不足";
inline constexpr char XianMengDaTing_JianSheType3[] = "VIP2可以进行这种建设";
inline constexpr char XianMengDaTing_JianSheType4[] = "VIP5可以进行这种建设";
inline constexpr char XianMengKangDaQiWindow_btnQiHandler[] = "今日已经扛过大旗了";
inline constexpr char XianMengNvWaDian_errorTime[] = "现在不是参拜女娲的时间";
inline constexpr char XianMengNvWaDian_noCiShu[] = "今日参拜次数已用完";
// The 50 points of contribution are part of the text and have to match the cost of a visit.
inline constexpr char XianMengNvWaDian_noGongXianZhi[] = "贡献不足50点，无法参拜";
inline constexpr char XianMengNvWaDian_costYuanBao[] = "是否花费%d元宝再次参拜女娲？";
inline constexpr char XianMengLevLoser[] = "仙盟商店等级不足";
inline constexpr char XianMengXianGouOne[] = "这件珍品每人每天只能购买一次";
inline constexpr char XMFBChallageHelp_NoCount[] = "今日挑战和协助次数都已用完";
inline constexpr char XMFBTeam_Full[] = "这支队伍已经满员";
// Covers two outcomes that need no different answer from the player: the team filled up, or it no
// longer exists. The text before it is for a team known to be full.
inline constexpr char XMFBTeam_Gone[] = "这支队伍已经满员，或者散了";
inline constexpr char XMFB_TeamCountLose[] = "队伍需要两人才能出战";
inline constexpr char XMFB_TeamCountNoCreat[] = "今日挑战次数已用完，无法创建队伍";
inline constexpr char XMFB_MateNotReady[] = "同道不在线，或者今日次数已用完";
inline constexpr char XMFB_KickedOut[] = "队长请您离开了队伍";
inline constexpr char XMFB_Dissolved[] = "队伍已经解散";
inline constexpr char XMFB_TeamLeveLose[] = "仙盟副本等级不足";
inline constexpr char XMFB_TeamNoPass[] = "请先通过前面的副本";

// ---- Activities and awards
inline constexpr char award_claim[] = "领 取";
inline constexpr char award_recharge[] = "去充值";
inline constexpr char firstRecharge_twice[] = "2倍";
inline constexpr char leichong_sum[] = "%d元";
// What has been paid stands before the goal: 60 and 100 give "60/100元". leichong_sum shows a
// single amount.
inline constexpr char leichong_amount[] = "%d/%d元";
// The space between the two characters spreads a short button label, as in the other two-character
// labels here; it is part of the look.
inline constexpr char zhuXianWindow_go[] = "前 往";
inline constexpr char zhuXian_done[] = "奖励可领取";
inline constexpr char zhuXian_progress[] = "进度 %d/%d";
inline constexpr char Activity_remaining[] = "还剩 %s";
inline constexpr char Activity_ended[] = "已结束";
inline constexpr char Activity_isOver[] = "活动已经结束，下次再来吧";
// Needs the waiting time as text in front, while Activity_remaining puts its time at the end.
inline constexpr char Activity_claimIn[] = "%s 后可领";
inline constexpr char Activity_checkinDays[] = "签到%d天";
inline constexpr char Activity_BuQian[] = "是否花费%d元宝补签一天，补领那天的奖励？";
inline constexpr char Activity_FirstRecharge[] = "首充礼包领取成功";
inline constexpr char daZhuangPan_freeFirst[] = "免费的先来，不要白不要";
inline constexpr char xianShiShenJiang_draws[] = "%d次";
inline constexpr char zhongQiuJuBao_tier[] = "充值%d元";
inline constexpr char vipGift_buy[] = "购 买";
inline constexpr char Activity_vipGiftBagLevel[] = "达到VIP%d后开启";
inline constexpr char Activity_vipGiftBagQueDing[] = "是否花费%d元宝购买这个礼包？";
inline constexpr char muBiaoWindow_unlimited[] = "无限制";
inline constexpr char MuBiaoWindow_LingQu[] = "这份奖励已经被领完";
inline constexpr char LiWuHeWindow_AreaTitle[] = "竞技场排名奖励";
inline constexpr char LiWuHeWindow_FSBTitle[] = "封神榜排名奖励";
inline constexpr char LiWuHeWindow_DTTTitle[] = "登天塔排名奖励";
inline constexpr char LiWuHeWindow_WBTitle[] = "世界首领伤害奖励";
inline constexpr char LiWuHeWindow_KillWBTitle[] = "世界首领击杀奖励";
// The monk's three lines go by the state of the meal: ready to eat, not served at this hour,
// already eaten.
inline constexpr char ZhaiFan_Dialog1[] = "施主来得正好，斋饭刚出锅，吃饱了再赶路吧！";
inline constexpr char ZhaiFan_Dialog2[] = "这会儿没有斋饭，施主下一顿再来吧。";
inline constexpr char ZhaiFan_Dialog3[] = "施主已经吃过斋饭了，下一顿再来吧。";

// ---- Names by code
extern const Texts PlayerPoint;                             // by PlayerPoint
extern const Texts PlayerPointDes;                          // what a point is for, by PlayerPoint
// Picked with the same code as the two tables above it, so a new kind of point needs an entry in
// all three.
extern const Texts errorTip_PriceType;                      // a point is short, by PlayerPoint
extern const Texts PartnerType;                             // by PartnerType
extern const Texts PartnerClass;                            // by ZhiYe
extern const Texts PropName;                                // by PlayerProperty
extern const Texts mingJiangWindow_ShuXing;                 // by PlayerProperty
extern const Texts PropNameImages;                          // frames of common/text2, by PlayerProperty
extern const Texts itemDetailedWindow_EquipType;            // by EquipmentType
// The four extra entries come right after the last item type, so a type added to the enum moves
// them on by one. With 10 types, hit would be at 10 and block at 13.
extern const Texts itemDetailedWindow_PlayerItemType;       // by PlayerItemType, then hit, dodge, critical, block
extern const Texts zhuangBeiQiangHuaWindow_PlayerItemType;  // by XiLianAddProType
// Entries are formats that wrap a name in its colour, so a name passes through one of them before
// it is shown.
extern const Texts itemQualityColor;                        // format that colours a name, by PartnerQuality
extern const Texts MailTypeStr;                             // by MailType
extern const Texts XianMengScene_guildPostAry;              // by GuildPost
extern const Texts ShiLianWindow_btnShiLianHandler;         // when a trial is closed, by ShiLianType
// The player's name goes in before the gain, and an entry added in the middle would shift the
// messages after it.
extern const Texts broadcastText;                           // formats of player name and gain, by message index

// ---- Lists
extern const Texts FirstName;  // a random role name is one of these...
// The two lists combine freely: 20 entries in one and 30 in the other would make 600 names, so
// every pair has to sound right.
extern const Texts MidName;    // ...and one of these
extern const Texts LoadingScene_tip;
// Looked up in two steps, main step first. The empty entries keep later sub-steps at their index
// and must not be dropped.
extern const Table<Texts> GuideWindow_String;  // tutorial tips, by main step and sub-step; "" where none shows
struct Privilege {
    const char* name = "";
    const char* content = "";
    int level = 0;  // that brings it
    int times = 0;  // or the daily counter (TimesCDType) that VIP levels raise: the content is a format for it
};
// Entries may leave out their last fields: one with just a name and a content keeps level and
// times at 0.
extern const Table<Privilege> VipWindow_vipAry;

}  // namespace GameString
