#include "client/lib/askFor.h"

#include <vector>

namespace {
struct Asked {
    Weak<Layout> screen;
    std::function<void()> request;
};
std::vector<Asked> asked;
}  // namespace

void askFor(Layout& screen, std::function<void()> request) {
    std::erase_if(asked, [](const Asked& each) { return !each.screen; });
    asked.push_back({&screen, request});
    request();
}

void askAgain() {
    for (const Asked& each : std::vector(asked))
        if (each.screen) each.request();
}
