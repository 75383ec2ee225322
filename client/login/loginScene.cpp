#include "client/login/loginScene.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/config/config.h"
#include "client/loading/loadingPicture.h"
#include "client/login/channel.h"
#include "client/login/device.h"
#include "client/login/monitor.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "client/version/version.h"
#include "engine/files.h"
#include "engine/gameTable.h"
#include "engine/progressTimer.h"
#include "engine/textLabel.h"

LoginScene loginScene;

void LoginScene::build() {
    monitor(MonitorPoint::LoginScene);
    // Whatever scene covers it: it isn't needed any more. The first one lies empty below all others, and later ones
    // cover it again.
    scene()->setEventHandler([this, own = getScene()](NodeEvent event) {
        if (event == NodeEvent::exit && getScene() == own) disposeScene();
    });
    readLayout("login/loginSceneForSDK", *layer(1));
    // The picture is larger than the design area, but windows may be larger still.
    Node* background = get<Node>("background");
    const Size window = getSceneSize(), picture = background->size();
    background->setScale(std::max({1.f, window.width / picture.width, window.height / picture.height}));
    for (const char* hidden : {"nodeUpdate", "labLoadFile", "labVersion", "nodeLogin", "nodeLoginForSDK", "loginInfo"})
        get<Node>(hidden)->setVisible(false);
    offsetNodeByDirection(*get<Node>("labVersion"), 1);
    // Where there is room, the heroes step back from what is typed between them.
    const Point back{std::max(0.f, getSceneDisPos().x) / 2, 0};
    get("left")->setPosition(get("left")->position() - back);
    get("right")->setPosition(get("right")->position() + back);
    if (!started_) return startUp();
    if (Config.m_IsStartAutoUpdate) parseVersionComplete();
    if (!switchKeepsAnswer()) switchedTo_ = {};
    resumeSwitch();
}

std::vector<std::string> LoginScene::getPreLoadImages() {
    SceneModule* home = SceneModule::find(SceneID::HomeSceneID);
    return home ? home->getPreLoadImages() : std::vector<std::string>();
}

// ---- The start

void LoginScene::startUp() {
    started_ = true;
    if (!files.keeps()) alert.show(GameString::error_NothingKept, Alert::OK, nullptr, {.mustAnswer = true});
    poll_ = scheduler.eachFrame([this](float) { loadingCallBack(); });
    monitor(MonitorPoint::CompareVersion);
    version.DownLoadConfigFile();
}

void LoginScene::loadingCallBack() {
    if (Config.m_IsStartAutoUpdate && !version.GetIsUpdateComplete()) {
        const std::uint64_t loaded = version.GetHadLoadedSize(), total = version.GetMaxLoadSize();
        if (total == 0) return;
        constexpr std::uint64_t megabyte = 1 << 20;
        const auto percentage = static_cast<int>(loaded * 100 / total);
        setProgress(percentage);
        get<TextLabel>("labUpdateProgress")
            ->setText(fmt::format("下载进度:{}%   大小: {}M/{}M", percentage, loaded / megabyte, total / megabyte));
        return;
    }
    // The line that says so shows before the frame in which everything is loaded.
    if (Node* line = get<Node>("labLoadFile"); !line->visible()) {
        monitor(MonitorPoint::EndInstanll);
        get<Node>("nodeUpdate")->setVisible(false);
        get<Node>("labCheckVersion")->setVisible(false);
        return line->setVisible(true);
    }
    scheduler.remove(poll_);
    loadGame();
}

void LoginScene::loadGame() {
    if (Config.m_IsStartAutoUpdate) parseVersionComplete();
    // An update may have brought others. They are read here, where the player waits anyway.
    TableData::forgetAll();
    TableData::readAll();
    netEventListeners.regHandlers();
    loadPictures(*getScene(), getPreLoadImages(), nullptr, [this] { startChannelLogin(); });
}

void LoginScene::setProgress(double percentage) {
    get<ProgressTimer>("progress")->setPercentage(static_cast<float>(percentage));
}

void LoginScene::alertUpdate() {
    const auto answered = [this](Alert::Kind button) {
        if (button != Alert::OK) return ExitGame();
        setProgress(0);
        get<Node>("nodeUpdate")->setVisible(true);
        get<Node>("labCheckVersion")->setVisible(false);
        setText("labUpdateProgress", " ");
        monitor(MonitorPoint::StartUpdate);
        version.DownLoadUpdate();
    };
    alert.show("检测到版本更新,是否进行下载", Alert::OK_And_CANCEL, answered, {.mask = false, .mustAnswer = true});
}

void LoginScene::packFailed() {
    const auto answered = [](Alert::Kind button) {
        const bool hasPackage = onAndroid() && Config.PLATFORM_ID != Platform::Other && !Config.NewAPK_URL.empty();
        if (button == Alert::OK && hasPackage)
            openBrowser(Config.NewAPK_URL);
        else
            ExitGame();
    };
    alert.show("是否重新下载新包", Alert::OK_And_CANCEL, answered, {.mask = false, .mustAnswer = true});
}

void LoginScene::parseVersionComplete() {
    auto* line = get<TextLabel>("labVersion");
    line->setText(fmt::format("当前版本号:{}.{}", Config.packageversion, version.GetLocalVersion()));
    line->setVisible(true);
}

void LoginScene::showStatus(std::string_view text) {
    if (!isOpen()) return;
    auto* line = get<TextLabel>("loginInfo");
    line->setText(text);
    line->setVisible(!text.empty());
}
