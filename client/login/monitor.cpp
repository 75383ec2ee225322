#include "client/login/monitor.h"

#include <fmt/format.h>

#include "client/config/config.h"
#include "client/login/loginData.h"
#include "client/player/playerInfo.h"
#include "engine/clock.h"
#include "engine/httpLoader.h"
#include "engine/utils.h"

using namespace engine;

void monitor(MonitorPoint::Value step) {
    const auto encoded = [](const std::string& text) { return percentEncoded(text); };
    httpLoader.get(
        fmt::format("{}?platName={}&gameName={}&origin={}&areaName={}&uniqueId={}&mac={}&account={}&addTime={}"
                    "&loadNumber=1&dataType={}",
                    Config.Monitor_URL, encoded(Config.PLATFORM), encoded(Config.GameName), encoded(Config.PLATFORM),
                    encoded(playerInfo.getServerMark()), encoded(Config.IOS_IDFA), encoded(Config.MAC_ADDRESS),
                    encoded(loginData.accountName), clock::localText(clock::now(), "%Y-%m-%d%%20%H:%M:%S"),
                    static_cast<int>(step)));
}
