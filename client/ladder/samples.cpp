// Windows of the ladder that only scripts open.
#include "client/common/sceneManage.h"
#include "client/ladder/fsbAwardWindow.h"
#include "client/ladder/fsbGuanZhiWindow.h"
#include "client/ladder/fsbToolWindow.h"
#include "engine/script.h"

namespace {

// Has no data to show and no buttons to connect: all it does is open its layout, with a mask of
// the closing kind.
struct HelpWindow : Window {
    void pushWindow() { open("newFSBhelp", Mask::closing); }
} helpWindow;

// The current scene is asked for when the window opens, not when this object is made at the start
// of the program.
const SampleWindow help("ladderHelp", [] { openOver(sceneManage.getCurrScene(), helpWindow); });
const SampleWindow chestsSample("fsbAwardWindow", [] { openOver(sceneManage.getCurrScene(), fsbAwardWindow); });
const SampleWindow officialsSample("fsbGuanZhiWindow", [] { openOver(sceneManage.getCurrScene(), fsbGuanZhiWindow); });
const SampleWindow toolsSample("fsbToolWindow", [] { openOver(sceneManage.getCurrScene(), fsbToolWindow); });

}  // namespace
