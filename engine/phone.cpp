/*
 * Answers the game's calls to the phone when it runs on a computer. `DesktopPhone` logs a call
 * and, for the few methods it knows, hands made-up data to `answerLater`, which passes it to the
 * caller's callback through `nextFrame`. Callers therefore never get an answer while their own
 * call still runs.
 */
#include "engine/phone.h"

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/mainThread.h"

namespace engine {

std::unique_ptr<Phone> phone = std::make_unique<DesktopPhone>();

PhoneAnswer::PhoneAnswer(std::string answer) : text(std::move(answer)) {
    // With exceptions off, a text that isn't JSON gives a discarded value, which is no object:
    // `fields` stays empty and `text` still holds it all.
    const auto json = nlohmann::json::parse(text, nullptr, false);
    if (!json.is_object()) return;
    // Strings go in without quotes, other values as JSON text: {"a": 1, "b": null} gives "1" for a
    // and no entry for b.
    for (const auto& [name, value] : json.items())
        if (!value.is_null())
            fields[name] = value.is_string() ? value.get<std::string>()
                                             : value.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

std::string PhoneAnswer::operator[](const std::string& name) const {
    const auto found = fields.find(name);
    return found == fields.end() ? std::string() : found->second;
}

namespace {
// Does nothing for a number, a text or an empty callback, so callers may pass whatever they were
// given. The callback is copied because the arguments are gone by the time it runs.
void answerLater(const PhoneValue& value, PhoneAnswer answer) {
    if (const auto* callback = std::get_if<PhoneCallback>(&value); callback && *callback)
        nextFrame([callback = *callback, answer = std::move(answer)] { callback(answer); });
}
}  // namespace

void DesktopPhone::callStatic(const std::string& javaClass, const std::string& method,
                              std::vector<PhoneValue> arguments) {
    debugLog("Phone: %s of %s", method, javaClass);
    if (method == "exitGame") std::exit(0);
    for (const PhoneValue& argument : arguments) {
        if (method == "doLogin") answerLater(argument, std::string(R"({"uin": "tester", "sessionId": "test"})"));
        if (method == "getDevInfo") answerLater(argument, std::string(R"({"imei": "", "mac": ""})"));
    }
}

// `record` is a copy, so `[]` may add to it. Without a "callback" it makes the variant's first
// type, the integer 0, which `answerLater` passes over.
void DesktopPhone::callBridge(const std::string& bridgeClass, const std::string& method,
                              std::map<std::string, PhoneValue> record) {
    debugLog("Phone: %s of %s", method, bridgeClass);
    using Fields = std::map<std::string, std::string>;
    // Each channel has its own names for the user and the session.
    if (method == "login")
        answerLater(record["callback"], Fields{{"userid", "tester"},
                                               {"loginuin", "tester"},
                                               {"username", "tester"},
                                               {"openid", "tester"},
                                               {"sessionid", "test"},
                                               {"token", "test"},
                                               {"openkey", "test"}});
    if (method == "getMacAndIDFA") answerLater(record["callback"], Fields{{"mac", ""}, {"idfa", ""}});
}

}  // namespace engine
