#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json.h"

// What the features keep, each in a plain struct of its own, made at the first use:
//
//     account.of<Mailbox>().mails               a player's
//     GameServer::running().of<Guilds>().all    the whole server's
//
// That is all it takes to outlast the game: a struct is saved by its name and those of its members. Which types these
// may have stands in engine/json.h. Ask for it anew in each function instead of keeping a reference: only what was
// asked for is looked at when changes are saved, before the answers leave.
//
// The game's tables may have changed since. A struct that names their rows can say what to do about it when it is read:
// `void forgetUnknown() { std::erase_if(...); }`
class Parts {
public:
    template <class Part>
    Part& of() {
        return *static_cast<Part*>(use(KindOf<Part>::kind));
    }

    // --- for the saved game
    void restore(const std::string& name, std::string json) { parts_[name].saved = std::move(json); }
    struct Change {
        std::string_view owner, name;
        std::string json;
        std::string* saved;  // takes the text once that is on the disk
    };
    void collectChanges(std::string_view owner, std::vector<Change>& changes);

private:
    struct Kind {
        // Two structs of the same name would overwrite each other: then the program doesn't start.
        Kind(std::string_view name, std::shared_ptr<void> (*make)(), void (*write)(std::string& json, const void* part),
             void (*read)(const engine::jsonCode::Json& json, void* part));
        std::string_view name;
        std::shared_ptr<void> (*make)();
        void (*write)(std::string& json, const void* part);
        void (*read)(const engine::jsonCode::Json& json, void* part);
    };
    // Each file that asks for a part compiles this. For one that many files ask for, its header may say
    // `extern template struct Parts::KindOf<Player>;` and one of them the same without `extern`.
    template <class Part>
    struct KindOf {
        static std::shared_ptr<void> make() { return std::make_shared<Part>(); }
        static void read(const engine::jsonCode::Json& json, void* part) {
            engine::jsonCode::read<Part>(json, part);
            if constexpr (requires(Part & read) { read.forgetUnknown(); }) static_cast<Part*>(part)->forgetUnknown();
        }
        static const Kind kind;
    };

    struct Slot {
        std::shared_ptr<void> part;  // none until it is asked for
        const Kind* kind = nullptr;
        std::string saved;
        bool used = false;  // since changes were last looked for
    };
    void* use(const Kind& kind);

    std::map<std::string, Slot, std::less<>> parts_;
};

template <class Part>
const Parts::Kind Parts::KindOf<Part>::kind{engine::typeName<Part>(), &make, &engine::jsonCode::write<Part>, &read};
