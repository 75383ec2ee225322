// What players say. Those whom the server plays say something too, and answer.
#include "model/packets/chat.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/roleRules.h"
#include "model/stopWords.h"
#include "server/gameServer.h"
#include "server/guild.h"
#include "server/others.h"
#include "server/player.h"
#include "server/playerWord.h"

using namespace packet;

namespace {

// ---- What others say

struct OthersLine {
    std::string in, to;  // where they say it by themselves, or to what they answer it
    std::string text;
    std::uint8_t from = 0, until = 24;  // hours; they may go past midnight

    bool fits(int hour) const { return from <= until ? hour >= from && hour < until : hour >= from || hour < until; }
};
const engine::GameList<OthersLine> othersLines{"server/chatLines.xml"};

struct Talk {
    // When somebody says something next, in the world by game server, and by guild.
    std::map<std::uint32_t, std::int64_t> nextInWorld, nextInGuild;
    std::vector<std::string> said;  // each once, the newest last
};
Talk& talk() { return GameServer::running().of<Talk>(); }

// One of the half that was said the longest ago.
std::string anyLine(std::string OthersLine::*column, const std::string& value) {
    std::vector<std::string>& said = talk().said;
    std::vector<std::string> lines;
    const int hour = engine::clock::localDate(engine::clock::now()).hour;
    for (const OthersLine& line : *othersLines)
        if (line.*column == value && line.fits(hour)) lines.push_back(line.text);
    std::ranges::stable_sort(lines, {}, [&](const std::string& line) {
        const auto last = std::ranges::find(said, line);
        return last == said.end() ? -1 : last - said.begin();
    });
    lines.resize((lines.size() + 1) / 2);
    const std::string text = engine::chance.pick(lines);
    std::erase(said, text);
    said.push_back(text);
    return text;
}

std::string answerTo(std::string_view text) {
    struct Occasion {
        const char* name;
        std::vector<std::string_view> signs;
    };
    static const Occasion occasions[] = {
        {"thanks", {"谢", "感恩"}},
        {"goodbye", {"再见", "拜拜", "晚安", "下了", "先走", "明天见"}},
        {"guild", {"仙盟", "盟主", "入盟", "进盟", "副本"}},
        {"greeting",
         {"你好", "您好", "有人", "大家好", "早", "晚上好", "在吗", "嗨", "哈喽", "新人", "hi", "Hi", "hello",
          "Hello"}},
        {"question", {"？", "?", "吗", "怎么", "哪", "谁", "什么", "多少", "几级", "求"}},
        {"boast", {"终于", "赢", "打过", "通关", "抽到", "升级", "哈哈", "第一", "战力", "厉害"}},
    };
    for (const auto& [name, signs] : occasions)
        if (std::ranges::any_of(signs, [&](std::string_view sign) { return text.find(sign) != text.npos; }))
            return anyLine(&OthersLine::to, name);
    return anyLine(&OthersLine::to, "anything");
}

// ---- Who hears it

WorldChat lineOf(const Other& speaker, const std::string& text, ChatChannel::Value channel) {
    // The strongest have paid the most.
    constexpr int payingRanks[] = {5, 12, 30, 70, 150, 300, 600};
    const auto vipLevel = std::ranges::count_if(payingRanks, [&](int rank) { return speaker.number <= rank; });
    return {speaker.playerID, speaker.playerName, text, channel, static_cast<std::uint8_t>(vipLevel)};
}

void tellWorld(std::uint16_t serverID, const WorldChat& line) {
    for (Account* const account : playersOn(serverID)) account->send(line);
}

void sayInWorld(std::uint16_t serverID, const std::string& text) {
    const auto number = static_cast<int>(engine::chance.between(1, otherCount));
    tellWorld(serverID, lineOf(otherOn(serverID, number), text, ChatChannel::world));
}

void sayInGuild(const Guild& guild, const std::string& text) {
    std::vector<const Other*> members;
    for (const auto& [playerID, member] : guild.members)
        if (const Other* const other = findOther(playerID)) members.push_back(other);
    if (!members.empty()) tellMembers(guild, lineOf(*engine::chance.pick(members), text, ChatChannel::guild));
}

// Does it after the time that it takes to read and to write.
template <class Answer>
void afterAWhile(Answer answer) {
    GameServer::running().later(3 + 5 * engine::chance.fraction(), answer);
}

// ---- Lines that come by themselves, half a minute to two minutes apart: from one heartbeat to the next

template <class Say>
void planLines(std::int64_t& next, Say say) {
    constexpr std::int64_t untilNextHeartbeat = 60;
    const std::int64_t now = engine::clock::now();
    // Nobody was there to hear anything, or the clock was ahead.
    if (next < now || next > now + 3600) next = now + engine::chance.between(5, 30);
    while (next < now + untilNextHeartbeat) {
        GameServer::running().later(static_cast<double>(next - now), say);
        next += engine::chance.between(30, 120);
    }
}

void chatter(Account& account) {
    const std::uint16_t serverID = gameServerOf(account);
    planLines(talk().nextInWorld[serverID], [=] { sayInWorld(serverID, anyLine(&OthersLine::in, "world")); });
    if (!guildOf(account)) return;
    planLines(talk().nextInGuild[guildOf(account)->info.guildID], [playerID = account.playerID] {
        Account* const member = GameServer::running().findPlayer(playerID);
        if (const Guild* const guild = member ? guildOf(*member) : nullptr)
            sayInGuild(*guild, anyLine(&OthersLine::in, "guild"));
    });
}
const AtLogin chattersFromTheStart{chatter};
const AtHeartbeat chatters{chatter};

// ---- What players say

bool maySay(const std::string& text) { return !text.empty() && text.size() <= longestChatLine && !holdsStopWord(text); }

void sayAloud(Account& account, const SendWorldChat& request) {
    if (!maySay(request.text)) return;
    const std::uint8_t vipLevel = account.of<Player>().info.vipLevel;
    const WorldChat line{account.playerID, account.playerName, request.text, request.channel, vipLevel};
    const auto answers = engine::chance.between(1, 2);
    if (request.channel != ChatChannel::guild) {
        const std::uint16_t serverID = gameServerOf(account);
        tellWorld(serverID, line);
        for (int i = 0; i < answers; ++i)
            afterAWhile([serverID, text = request.text] { sayInWorld(serverID, answerTo(text)); });
    } else if (const Guild* const guild = guildOf(account)) {
        tellMembers(*guild, line);
        // Real members talk with each other: nobody takes the thanks that were meant for one of them.
        const bool isAlone = playingMembers(*guild).size() == 1;
        for (int i = 0; i < answers && isAlone; ++i)
            afterAWhile([playerID = account.playerID, text = request.text] {
                Account* const asker = GameServer::running().findPlayer(playerID);
                if (const Guild* const his = asker ? guildOf(*asker) : nullptr) sayInGuild(*his, answerTo(text));
            });
    }
}
const Serves<sayAloud> servesWorldChat;

// To a player who was away. He reads it when he comes back, and his client knows only that time: "tonight" needs a day.
struct MissedWhispers {
    std::vector<Whisper> lines;
};
void keep(Account& listener, const Whisper& line) {
    constexpr std::size_t most = 15;  // the chat shows no more
    auto& lines = listener.of<MissedWhispers>().lines;
    if (lines.size() >= most) lines.erase(lines.begin());
    lines.push_back(line);
    lines.back().text = engine::clock::localText(engine::clock::now(), "%-m月%-d日 ") + line.text;
}
const AtLogin tellsMissed{[](Account& account) {
    for (Whisper& line : std::exchange(account.of<MissedWhispers>().lines, {})) {
        if (const auto speaker = findAnybody(line.playerID)) line.playerName = speaker->playerName;  // a new one since
        account.send(line);
    }
}};

void whisper(Account& account, const SendWhisper& request) {
    if (!maySay(request.text) || !findAnybody(request.playerID)) return;
    const Whisper line{account.playerID, account.playerName, request.text};
    account.send(line);
    if (Account* const listener = GameServer::running().findPlayer(request.playerID)) {
        if (!listener->session) return keep(*listener, line);
        if (listener != &account) listener->send(line);
        return;
    }
    afterAWhile([from = request.playerID, to = account.playerID, text = request.text] {
        if (Account* const asker = GameServer::running().findPlayer(to))
            asker->send(Whisper{from, findOther(from)->playerName, answerTo(text)});
    });
}
const Serves<whisper> servesWhispers;

// Anybody can send commands, so they are only words.
void sayCommand(Account& account, const GMCommand& command) { sayAloud(account, {command.text, ChatChannel::world}); }
const Serves<sayCommand> servesCommands;

// ---- For scripts

std::string joined(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : " ") + word;
    return text;
}

// `server say 有人吗` lets somebody say that to the world.
const engine::ServerWord sayWord("say", [](const std::vector<std::string>& words) {
    for (Account& account : GameServer::running().accounts())
        if (account.session && account.playerID) return sayInWorld(gameServerOf(account), joined(words));
});

// `server broadcast 今晚有流星雨` runs over the hubs for a minute.
const PlayerWord broadcastWord("broadcast", [](Account& account, const auto& words) {
    const auto now = static_cast<std::uint32_t>(engine::clock::now());
    account.send(Broadcasting{joined(words), now - 1, now + 60, 10});
});

}  // namespace
