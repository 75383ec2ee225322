/*
 * Draws role names from two word lists and checks typed ones before they are sent.
 */
#include "client/createRole/roleName.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/text/gameString.h"
#include "engine/random.h"
#include "model/roleRules.h"

std::string randomRoleName() {
    const std::string first = chance.pick(GameString::FirstName);
    return first + chance.pick(GameString::MidName);
}

// The length is counted in bytes, so a Chinese character in UTF-8 takes three. Stop words are
// looked for only in a name of valid length.
bool checkRoleName(std::string_view name) {
    if (name.empty()) alert.show(GameString::CreateNameWindow_btnCheckHandler1);
    if (name.size() > longestRoleName) alert.show(GameString::CreateNameWindow_btnCheckHandler2);
    return !name.empty() && name.size() <= longestRoleName && !sceneManage.CheckHaveStopwords(name);
}
