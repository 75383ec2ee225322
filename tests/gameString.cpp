#include "client/text/gameString.h"

#include <gtest/gtest.h>

#include <string>

// A random role name has to pass the checks of a typed one: at most 15 bytes, no stop word.
TEST(GameString, EveryRandomNameIsAllowed) {
    for (std::string first : GameString::FirstName)
        for (const char* last : GameString::MidName) {
            const std::string name = first + last;
            ASSERT_LE(name.size(), 15u) << name;
            for (const char* word : GameString::Stopwords)
                ASSERT_EQ(name.find(word), name.npos) << name << ": " << word;
        }
}
