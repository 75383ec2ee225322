#include "model/stopWords.h"

#include <algorithm>

// Abuse, pornography, gambling, fraud and false officials. Each is found anywhere in a text, so none may hide inside an
// ordinary word.
namespace {
// clang-format off

constexpr const char* words[] = {
    // False officials
    "系统公告", "系统管理员", "游戏管理员", "官方客服", "客服人员", "官方人员", "在线客服", "游戏GM", "我是GM", "ＧＭ",
    "管理员", "版主", "运营团队", "官方活动",
    // Fraud and advertising
    "卖外挂", "用外挂", "找代练", "代练价", "代充值", "刷元宝", "卖元宝", "低价元宝", "免费元宝", "内部充值", "充值折扣",
    "首充号", "卖号", "收号", "私服", "加速器", "破解版", "加微信", "加QQ", "加qq", "加Q", "加V信", "威信号", "微信号", "扣扣",
    "QQ群", "qq群", "http:", "https:", "www.", ".com", ".cn", ".net", "刷单", "兼职日结", "贷款", "套现", "开发票",
    "办假证", "洗黑钱", "传销组织",
    // Gambling and drugs
    "赌博", "赌场", "博彩", "六合彩", "时时彩", "百家乐", "老虎机", "赌球", "卖冰毒", "海洛因", "摇头丸",
    "抽大麻", "吸毒", "贩毒", "卖迷药", "卖枪支", "弹药出售",
    // Pornography
    "色情", "看黄片", "裸聊", "援交妹", "卖淫", "嫖娼", "妓女", "一夜情", "强奸", "轮奸", "性交易", "肛交",
    "乱伦", "手淫", "阴茎", "鸡巴", "骚货", "春药", "AV女优",
    // Abuse
    "傻逼", "傻B", "煞笔", "沙比", "操你", "草你妈", "草泥马", "艹你", "你妈逼", "你妈的", "他妈的",
    "妈了个", "去死吧", "死全家", "王八蛋", "狗日的", "狗杂种", "杂种", "贱人", "贱货", "婊子", "混蛋", "脑残",
    "智障", "白痴", "滚蛋", "fuck", "FUCK", "shit", "SHIT", "bitch", "nmsl", "NMSL", "cnm", "CNM",
};

// clang-format on
}  // namespace

bool holdsStopWord(std::string_view text) {
    return std::ranges::any_of(words, [text](std::string_view word) { return text.find(word) != text.npos; });
}
