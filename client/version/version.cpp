/*
 * Fetches the configuration, connects, and settles whether the content needs an update. A
 * configuration that can't be used is asked for again; a good one leads to the connection and then
 * to ParseVersionFile, unless a forced update sends the player to packFailed. DownLoadUpdate
 * fetches the archive, and its reports fill loaded_ and total_. complete_ turns true when there is
 * nothing to install or once the install is done.
 */
#include "client/version/version.h"

#include <cstdio>

#include "client/common/alert.h"
#include "client/config/config.h"
#include "client/login/device.h"
#include "client/login/loginScene.h"
#include "client/net/netdataHandler.h"
#include "client/version/platformInfo.h"
#include "engine/files.h"
#include "engine/layoutFile.h"
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/storage.h"

Version version;

using State = HttpLoader::State;

namespace {
constexpr char versionFile[] = "version_gamedp.txt", versionMark[] = "svnVersion=", packageKey[] = "packageversion";

// The version of the installed content: 1 is what the game came with, -1 what nobody knows.
int GetVersion() {
    const auto text = files.readRecord(versionFile);
    if (!text) return 1;
    const std::size_t mark = text->find(versionMark);
    int number = -1;
    // sizeof counts the closing zero too, hence the -1: reading starts right behind the "=".
    // "svnVersion=57" gives 57. Nine digits at most keep the number within an int, and without
    // digits it stays -1.
    if (mark != text->npos) std::sscanf(text->c_str() + mark + sizeof versionMark - 1, "%9d", &number);
    return number;
}

// Back to the content that the game came with.
void removeUpdates() {
    files.removeFolder("resource");
    // Without this record GetVersion answers 1 again, which fits the content that is left.
    files.removeFolder(versionFile);
}
}  // namespace

void Version::DownLoadConfigFile() {
    if (Config.m_IsStartAutoUpdate)
        requestConfiguration();
    else
        dealClientNet();
}

void Version::requestConfiguration() {
    // A status other than 200 is turned into an empty text, which updatePlatformInfo refuses. So
    // an error page isn't taken for a configuration.
    httpLoader.get(Config.UPDATE_URL + "config_" + Config.URL_MARK + ".xml",
                   [this](int status, const std::string& file) { OnDownLoadConfigFile(status == 200 ? file : ""); });
}

// It counts as it came: a disk that is full or read-only keeps nobody from playing.
void Version::OnDownLoadConfigFile(const std::string& file) {
    debugLog("down load config file ");
    if (!updatePlatformInfo(file)) {
        constexpr int attempts = 3;
        // The first two failures ask again at once. The third sets the count back and shows the
        // alert, so its button brings three new attempts.
        if (++failures_ < attempts) return requestConfiguration();
        failures_ = 0;
        alert.show("网络连接异常,请重试", Alert::OK, [this] { requestConfiguration(); },
                   {.mask = false, .mustAnswer = true});
        return;
    }
    if (files.keeps()) files.write("config.xml", file);
    getMInfo();
    dealClientNet();
    if (Config.forcedUpdate == 1) {
        // On this way ParseVersionFile isn't called, so no update is offered and complete_ stays
        // false.
        removeUpdates();
        loginScene.packFailed();
    } else {
        ParseVersionFile();
    }
}

void Version::ParseVersionFile() {
    local_ = GetVersion();
    // Without a version on offer there is nothing to compare, and without a place to keep it none can be installed.
    const bool offered = Config.version && files.keeps();
    if (offered) {
        // On the first run no package is noted yet. The present one is noted, so that it doesn't
        // count as another package below.
        if (storage.getString(packageKey).empty()) storage.setString(packageKey, Config.packageversion);
        const bool otherPackage = storage.getString(packageKey) != Config.packageversion;
        // Content newer than the offer goes, too: with 40 here and 35 on offer, local_ becomes 1,
        // and the check below then offers the update from 1 to 35. An unknown version, -1, is left
        // alone unless the package has changed.
        if ((local_ >= 1 && *Config.version < local_) || otherPackage) {
            removeUpdates();
            local_ = 1;
        }
    }
    if (offered && local_ >= 1 && local_ != *Config.version)
        loginScene.alertUpdate();
    else
        complete_ = true;
    loginScene.parseVersionComplete();
}

void Version::DownLoadUpdate() {
    const bool development = Config.URL_MARK == "qrv_dev";
    // The name tells from which version to which the archive leads: 12 here and 15 on offer make
    // "12-15.zip", in development "0-15.zip".
    const std::string archive =
        std::to_string(development ? 0 : local_) + "-" + std::to_string(Config.version.value_or(-1)) + ".zip";
    const std::string folder =
        Config.RES_URL.empty() ? Config.UPDATE_URL + "data_" + Config.URL_MARK + "/" : Config.RES_URL;
    httpLoader.DownLoadFile(folder + archive, [this](const HttpLoader::Report& report) { OnDownLoadUpdate(report); });
}

void Version::OnDownLoadUpdate(const HttpLoader::Report& report) {
    // Each report brings the sizes up to date before its state is looked at, so the getters can
    // show progress while the download runs.
    loaded_ = report.received;
    total_ = report.total;
    if (report.state == State::failed) {
        alert.show("更新下载失败,请重试", Alert::OK, [this] { DownLoadUpdate(); }, {.mask = false, .mustAnswer = true});
    } else if (report.state == State::installed) {
        local_ = *Config.version;
        // The next start compares both records: this one gives local_, and the package key tells
        // that the content belongs to this package.
        files.write(versionFile, versionMark + std::to_string(local_));
        storage.setString(packageKey, Config.packageversion);
        // What has shown so far came from the old files.
        pictures.readUpdated();
        forgetLayoutFiles();
        // Set last, when the old pictures and layouts have been dealt with.
        complete_ = true;
    }
}
