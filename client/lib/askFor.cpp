/*
 * Remembers which open screens asked for what, so that their requests can be sent again. askFor
 * marks the lists of a screen as awaiting, and the next answersCome ends that for all screens.
 * Entries hold their screens weakly and are swept out at the next askFor.
 */
#include "client/lib/askFor.h"

#include <utility>
#include <vector>

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "engine/dataList.h"
#include "engine/scheduler.h"
#include "engine/touch.h"

namespace {
struct Asked {
    Weak<Layout> screen;
    std::function<void()> request;
    bool awaiting = true;
};
std::vector<Asked> asked;

void setAwaiting(Node& node, bool awaiting) {
    if (auto* const list = dynamic_cast<KXDataList*>(&node)) list->setAwaiting(awaiting);
    for (const auto& child : node.children()) setAwaiting(*child, awaiting);
}

void askLater(const Asked& each) {
    constexpr float interval = 5;
    // Each round starts the next, even when it sent nothing; the chain ends once the screen is
    // gone.
    scheduler.after(interval, [each] {
        if (!each.screen) return;
        // The busy indicator also shows while there is no link.
        if (!touch.down() && !alert.isShow() && !smallLoading.isLoading()) each.request();
        askLater(each);
    });
}
}  // namespace

void askFor(Layout& screen, std::function<void()> request) {
    std::erase_if(asked, [](const Asked& each) { return !each.screen; });
    asked.push_back({&screen, request});
    // Marked before the request, so that even an immediate answer finds the lists awaiting.
    setAwaiting(screen, true);
    request();
}

void answersCome() {
    for (Asked& each : asked)
        if (std::exchange(each.awaiting, false) && each.screen) setAwaiting(*each.screen, false);
}

void keepAsking(Layout& screen, std::function<void()> request) {
    askFor(screen, request);
    askLater({&screen, request});
}

void askAgain() {
    // Goes through a copy, because a request may call askFor and change the list under the loop.
    for (const Asked& each : std::vector(asked))
        if (each.screen) each.request();
}
