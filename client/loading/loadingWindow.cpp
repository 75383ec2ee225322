/*
 * Opens a window over the scene, loads pictures and preloads sound effects as the pictures finish,
 * leaving the effects out if the settings have them off.
 */
#include "client/loading/loadingWindow.h"

#include <algorithm>

#include "client/loading/loadingPicture.h"
#include "client/settings/sheZhiWindow.h"
#include "engine/audio.h"

LoadingWindow loadingWindow;

void LoadingWindow::pushWindow(const std::vector<std::string>& pictures, std::function<void()> loaded,
                               std::vector<std::string> effects) {
    if (!open("loading/sceneLoading")) return;
    showLoadingPicture(layout());
    if (!sheZhiWindow.getPlayEffect()) effects.clear();
    // An effect with each picture, so that neither waits for the other; the last picture brings the rest.
    const auto loadEffects = [effects, last = pictures.size()](std::size_t picture) {
        // With 2 pictures and 5 effects, picture 1 loads effect 0 and picture 2 loads effects 1 to
        // 4. With 3 pictures and 1 effect, pictures 2 and 3 load none.
        const std::size_t end = picture == last ? effects.size() : std::min(picture, effects.size());
        for (std::size_t next = picture - 1; next < end; ++next) audio.preloadEffect(effects[next]);
    };
    loadPictures(*getWindow(), pictures, loadEffects, [this, loaded = std::move(loaded)] {
        popWindow();
        if (loaded) loaded();
    });
}
