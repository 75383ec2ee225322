#include "client/text/gameString.h"

#include <gtest/gtest.h>

#include <string>

#include "model/roleRules.h"
#include "model/stopWords.h"

// A random role name has to pass the checks of a typed one.
TEST(GameString, EveryRandomNameIsAllowed) {
    for (std::string first : GameString::FirstName)
        for (const char* last : GameString::MidName) {
            const std::string name = first + last;
            ASSERT_LE(name.size(), longestRoleName) << name;
            ASSERT_FALSE(holdsStopWord(name)) << name;
        }
}

// Stop words are found anywhere in a text.
TEST(GameString, StopWordsLeaveOrdinaryTalkAlone) {
    for (const char* talk : {"古代练剑的人", "时代充满希望", "门外挂着灯笼", "遇到大麻烦了", "寒冰毒掌", "女性交流群",
                             "把支援交给我", "山阴道上", "聊以自慰", "废物利用", "宣传销售", "这BGM真好听"})
        EXPECT_FALSE(holdsStopWord(talk)) << talk;
}
