/*
 * Reads rows with a name and a value from an XML text and stores the known ones in Config.
 * settings maps each name to a Setter, built by text or number, that writes one field.
 * updatePlatformInfo finds the setter for each row and calls it; unknown names are passed over.
 */
#include "client/version/platformInfo.h"

#include <functional>
#include <limits>
#include <pugixml.hpp>
#include <unordered_map>

#include "client/config/config.h"
#include "engine/error.h"
#include "engine/utils.h"

using namespace engine;

namespace {
using Setter = std::function<void(const std::string& value)>;

// The setter keeps a reference, so the setting must live as long as the static map that holds the
// setter.
Setter text(std::string& setting) {
    return [&setting](const std::string& value) { setting = value; };
}

// What is no number in the setting's range leaves it as it is.
template <class Number, class Setting = Number>
Setter number(Setting& setting) {
    // Number gives the range and Setting the type of the field. They differ for a field that isn't
    // a plain number, such as the optional Config.version.
    return [&setting](const std::string& value) {
        using Limits = std::numeric_limits<Number>;
        // Parsed as a double, so that the range can be checked before the cast. For a
        // std::uint8_t, 300 is above 255 and gets refused, while 3.7 would become 3.
        double parsed = 0;
        if (parseNumber(value, parsed) && parsed >= Limits::min() && parsed <= Limits::max())
            setting = static_cast<Number>(parsed);
        else
            complain("config.xml: \"" + value + "\" is no number for this setting");
    };
}

const std::unordered_map<std::string, Setter>& settings() {
    // Built at the first call and kept from then on.
    static const std::unordered_map<std::string, Setter> all{
        {"serverIP", text(Config.ServerIP)},
        {"serverPort", number<std::uint16_t>(Config.ServerPort)},
        {"forcedUpdate", number<int>(Config.forcedUpdate)},
        {"version", number<int>(Config.version)},
        {"PLATFORM_ID", number<std::uint8_t>(Config.PLATFORM_ID)},
        {"PLATFORM", text(Config.PLATFORM)},
        {"Monitor_URL", text(Config.Monitor_URL)},
        {"GuideMonitor_URL", text(Config.GuideMonitor_URL)},
        {"Channel_MARK", text(Config.Channel_MARK)},
        {"CreateCallBack", text(Config.CreateCallBack)},
        {"packageversion", text(Config.packageversion)},
        {"NewAPK_URL", text(Config.NewAPK_URL)},
        {"PLAT_NAME", text(Config.PLAT_NAME)},
        {"GameName", text(Config.GameName)},
        {"resurl", text(Config.RES_URL)},
    };
    return all;
}
}  // namespace

bool updatePlatformInfo(const std::string& file) {
    pugi::xml_document document;
    if (!document.load_buffer(file.data(), file.size())) return false;
    bool any = false;
    for (const auto row : document.document_element().children()) {
        const auto name = row.attribute("name"), value = row.attribute("value");
        // A row lacking either attribute is skipped and doesn't count as one.
        if (!name || !value) continue;
        // Set before the name is looked up: a file with nothing but unknown names still counts as
        // a configuration.
        any = true;
        if (const auto setting = settings().find(name.value()); setting != settings().end())
            setting->second(value.value());
    }
    return any;
}
