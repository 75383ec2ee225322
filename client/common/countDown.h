#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "client/client.h"

namespace engine {
class TextLabel;
}

// Hours, minutes and seconds, and days if there are any: "01:02:05", "4天 08:25:16".
std::string clockText(std::int64_t seconds);
// Until a moment of the server's time; 0 or less once it has come.
std::int64_t secondsLeft(std::uint32_t until);

// Shows the time that is left in a label, second by second. `text` says where it stands ("%s后免费"); without a place
// it stands at the end. For a <richtext> it may hold markup: "<font color='#23805c'>剩余</font>%s". At 0 the label
// hides and `ended` runs, which may start it anew. Another call for the same label replaces the countdown; it ends
// without a word when the label goes.
//     countDown(get<TextLabel>("labTime"), secondsLeft(record->endTime), dataChanged, GameString::FSB_Refresh);
void countDown(TextLabel* label, std::int64_t seconds, std::function<void()> ended = nullptr,
               std::string_view text = "%s");
void stopCountDown(TextLabel* label);
