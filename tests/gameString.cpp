#include "client/text/gameString.h"

#include <gtest/gtest.h>

#include <string>

#include "model/roleRules.h"

// A random role name has to pass the checks of a typed one.
TEST(GameString, EveryRandomNameIsAllowed) {
    for (std::string first : GameString::FirstName)
        for (const char* last : GameString::MidName) {
            const std::string name = first + last;
            ASSERT_LE(name.size(), longestRoleName) << name;
            ASSERT_FALSE(holdsStopWord(name)) << name;
        }
}
