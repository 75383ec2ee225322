/*
 * Keeps two texts, events and news, and shows them on two tabs. updateContent has to come first,
 * for pushWindow opens nothing while the events are empty, even if there is news. Closing the
 * window may lead on to the login award.
 */
#include "client/version/announcement.h"

#include "client/awards/awardData.h"
#include "client/awards/loginAwardWindow.h"
#include "client/common/sceneManage.h"
#include "client/lib/colorLib.h"
#include "client/lib/hyperLabel.h"
#include "client/login/logOut.h"
#include "client/menu/wayIn.h"
#include "engine/dataList.h"
#include "engine/script.h"

Announcement announcement;

void Announcement::updateContent(std::string events, std::string news) {
    events_ = std::move(events);
    news_ = std::move(news);
}

void Announcement::pushWindow() {
    if (events_.empty() || !open("gongGaoWindow")) return;
    const auto fill = [this](const char* name, const std::string& text) {
        // An empty text adds no label, so its tab stays blank.
        if (text.empty()) return;
        auto* list = get<KXDataList>(name);
        const auto label = make<HyperLabel>(text, 22, "default", getInkByQuality(1));
        label->setSize(list->size().width, 0);
        list->addDataItem(label);
    };
    fill("scrollContent1", events_);
    fill("scrollContent2", news_);
    showTabs({{"btnHuoDong", "scrollContent1"}, {"btnGongGao", "scrollContent2"}}, 0);
}

// Whoever has an award for logging in is led on to it.
void Announcement::closed() {
    // The logout is asked about first, so that a window which closes because of it opens no other
    // one.
    if (!loggingOut() && awardData.hadLoginAward()) openOver(sceneManage.getCurrScene(), LoginAwardWindow);
}

static const SampleWindow sample("announcement", [] {
    announcement.updateContent(
        "<font size='28'>开服庆典</font>\n\n每日登录，即可领取<font "
        "color='#c85408'>元宝与好礼</font>。",
        "不周山的山门已经重开，各路仙友请结伴而行。\n\n每日零时，各处副本的次数重新计算。");
    // The sample texts must be set by now, or the window would not open.
    openOver(sceneManage.getCurrScene(), announcement);
});
static const WayIn wayIn({.system = SysytemID::Announcement, .door = opens(announcement)});
