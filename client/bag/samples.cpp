// What scripted runs open of the bag.
#include "client/bag/beiBaoWindow.h"
#include "client/common/sceneManage.h"
#include "engine/script.h"

static const SampleWindow grid("beiBaoWindow", [] { openOver(sceneManage.getCurrScene(), beiBaoWindow); });
