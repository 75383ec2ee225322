#pragma once
#include <cstdint>
#include <optional>
#include <string>

// The channels that distribute the game: an id, and the mark that servers know it by.
namespace Platform {
enum Value : std::uint8_t {
    PP = 1,
    IOS_91 = 2,
    TongBu = 3,
    KuaiYong = 4,
    AppStore = 5,
    Other = 6,  // no channel: the account is typed in
    Easou = 7,
    EasouAndroid = 8,
    Android_91 = 9,
    Android_360 = 10,
    Android_mi = 11,
    Android_uc = 12,
    IOS_Test = 13,
    Andorid_Test = 14,
    Android_lenovo = 15,
    Android_a37 = 16,
    Android_Oppo = 17,
    Android_Coolpad = 18,
    Android_HuaWei = 19,
    Android_JinLi = 20,
    Android_BaiDu = 21,
    IOS_ITools = 22,
    Android_SoGou = 23,
    Android_wdj = 24,
    Android_6637 = 25,
    Android_DangLe = 26,
    Android_Htc = 27,
    Android_AnZhi = 28,
    Android_yyh = 29,
    Android_PPS = 30,
    Android_JiFeng = 31,
    Android_MuMaYi = 32,
    Android_a37w = 33,
    IOS_I4 = 34,
    IOS_HM = 35,
    IOS_WeiFeng = 36,
    Android_Ppw = 37,
};
}

namespace PlatformName {
inline constexpr char PP[] = "iospp", IOS_91[] = "ios91", TongBu[] = "iostb", KuaiYong[] = "iosky", AppStore[] = "app",
                      Other[] = "other", Easou[] = "ioses", EasouAndroid[] = "aes", Android_91[] = "a91",
                      Android_360[] = "a360", Android_mi[] = "ami", Android_uc[] = "auc", IOS_Test[] = "test",
                      Andorid_Test[] = "atest", Android_lenovo[] = "alx", Android_a37[] = "a37", Android_Oppo[] = "aop",
                      Android_Coolpad[] = "akp", Android_HuaWei[] = "ahw", Android_JinLi[] = "ajl",
                      Android_BaiDu[] = "abd", IOS_ITools[] = "iosit", Android_SoGou[] = "asg", Android_wdj[] = "awdj",
                      Android_6637[] = "azy", Android_DangLe[] = "adl", Android_Htc[] = "ahtc", Android_AnZhi[] = "aaz",
                      Android_yyh[] = "ayyh", Android_PPS[] = "apps", Android_JiFeng[] = "ajf",
                      Android_MuMaYi[] = "ammy", Android_a37w[] = "a37w", IOS_I4[] = "iosis", IOS_HM[] = "ioshm",
                      IOS_WeiFeng[] = "ioswf", Android_Ppw[] = "appw";
}

// What this build starts with. The file that the update server offers replaces most of it at each start; the addresses
// are those of a server on this machine.
struct Configuration {
    // --- updates
    bool m_IsStartAutoUpdate = true;         // false connects at once, with what stands here
    std::string URL_MARK = "vdauc_android";  // names the files of this build on the update server
    std::string UPDATE_URL = "http://127.0.0.1:4507/alpha/";
    std::string RES_URL;                 // where update archives lie, if not there
    std::string NewAPK_URL;              // a whole new package, for a forced update
    std::string packageversion = "1.0";  // of the installed package; another than last time drops all updates
    std::optional<int> version;          // of the content on offer
    std::optional<int> forcedUpdate;     // 1: a new package is needed

    // --- the game server
    std::string ServerIP = "127.0.0.1";
    std::uint16_t ServerPort = 4506;
    std::uint32_t ServerID = 0;  // that the player chose; 0 before, and after a log-out

    // --- channel and device, as servers are told
    std::uint8_t PLATFORM_ID = Platform::Other;
    std::string PLATFORM = PlatformName::Other;
    std::string GameName = "zq", PLAT_NAME = "lmzq", Channel_MARK = "pkel1021_10178_001";
    std::string MAC_ADDRESS = "0", IOS_IDFA = "0";

    // --- who hears how far a new player came
    std::string CreateCallBack = "http://127.0.0.1:4507/dot.htm";
    std::string Monitor_URL = "http://127.0.0.1:4507/api/userCourse.do";
    std::string GuideMonitor_URL = "http://127.0.0.1:4507/api/userCourseNode.do";
};
inline Configuration Config;
