#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <variant>
#include <vector>

namespace engine {

// What the phone's side hands to a callback: a text (Android), or named texts (iOS). If the text is a JSON record, its
// values stand in `fields` too.
struct PhoneAnswer {
    std::string text;
    std::map<std::string, std::string> fields;

    PhoneAnswer() = default;
    PhoneAnswer(std::string answer);
    PhoneAnswer(std::map<std::string, std::string> record) : fields(std::move(record)) {}
    // "" for an absent one.
    std::string operator[](const std::string& name) const;
};
// May come more than once, and long after the screen that asked has closed.
using PhoneCallback = std::function<void(const PhoneAnswer&)>;
using PhoneValue = std::variant<std::int64_t, std::string, PhoneCallback>;

// The bridge to the phone that the game runs on: its channel's login, account centre, notices. Each system has its own
// subclass, which hands callbacks to `nextFrame`.
class Phone {
public:
    virtual ~Phone() = default;
    // 3 is Android, 4 and 5 are iOS; with any other the game asks for nothing here.
    virtual int platform() const = 0;
    virtual std::string deviceName() const = 0;
    // Android: a static method, its arguments in order.
    virtual void callStatic(const std::string& javaClass, const std::string& method,
                            std::vector<PhoneValue> arguments = {}) = 0;
    // iOS: a method of a bridge class, with a record.
    virtual void callBridge(const std::string& bridgeClass, const std::string& method,
                            std::map<std::string, PhoneValue> record = {}) = 0;
};

// A computer. It can pose as a phone, to try the channels out: then logins and questions about the device are answered
// the way a channel does, for the account "tester".
class DesktopPhone : public Phone {
public:
    explicit DesktopPhone(int platform = 0) : platform_(platform) {}
    int platform() const override { return platform_; }
    std::string deviceName() const override { return {}; }
    void callStatic(const std::string& javaClass, const std::string& method,
                    std::vector<PhoneValue> arguments) override;
    void callBridge(const std::string& bridgeClass, const std::string& method,
                    std::map<std::string, PhoneValue> record) override;

private:
    int platform_;
};

// The one that the game runs on; the start of each system puts its own here.
extern std::unique_ptr<Phone> phone;

}  // namespace engine
