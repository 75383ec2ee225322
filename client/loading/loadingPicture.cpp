/*
 * Dresses the loading layout with a traveller and a tip picked by chance, and loads pictures in
 * the background while counting the finished ones.
 */
#include "client/loading/loadingPicture.h"

#include <memory>

#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/text/gameString.h"
#include "engine/layout.h"
#include "engine/mainThread.h"
#include "engine/pictures.h"
#include "engine/random.h"
#include "engine/script.h"
#include "engine/textLabel.h"

void showLoadingPicture(Node& layout) {
    const auto traveller = Layout::read(chance.between(1, 2) == 1 ? "loading/loadyan" : "loading/loadzhu");
    traveller->setPosition(382, 363);
    layout.addChild(traveller);
    const auto& tips = GameString::LoadingScene_tip;
    layout.get<TextLabel>("labelTip")->setText(tips.begin()[chance.between(0, std::ssize(tips) - 1)]);
}

void loadPictures(Node& screen, const std::vector<std::string>& files, std::function<void(std::size_t)> each,
                  std::function<void()> all) {
    // Each file gets its own copy of this callback, so the count sits behind a shared_ptr. With
    // three files `each` hears 1, 2 and 3, and `all` follows the third.
    const auto loaded = [screen = Weak<Node>(&screen), each = std::move(each), all = std::move(all),
                         count = files.size(), done = std::make_shared<std::size_t>(0)](bool) {
        if (!screen) return;
        if (*done < count && each) each(*done + 1);
        if (++*done >= count) all();
    };
    // Here count is 0, so `each` is skipped and `all` runs, a frame later instead of inside this
    // call.
    if (files.empty()) return nextFrame([loaded] { loaded(true); });
    for (const std::string& file : files) pictures.loadInBackground(file, loaded);
}

// What shows while loading takes time.
static const SampleWindow sample("loading", [] {
    showLoadingPicture(*addLayout(*sceneManage.getCurrScene(), "loading/sceneLoading"));
});
