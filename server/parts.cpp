/*
 * Holds each struct as saved text until it is first used, then makes it and reads the text into
 * it. Use also marks it, and only marked structs are written out again and compared with their
 * text. So restore has to come before the first use: text set later isn't read into a part already
 * made.
 */
#include "server/parts.h"

#include <fmt/format.h>

#include <cstdlib>
#include <set>

Parts::Kind::Kind(std::string_view structName, std::shared_ptr<void> (*makePart)(),
                  void (*writePart)(std::string& json, const void* part),
                  void (*readPart)(const engine::jsonCode::Json& json, void* part))
    : name(structName), make(makePart), write(writePart), read(readPart) {
    // Local, since the kinds are constructed at startup in no fixed order between files.
    static std::set<std::string_view> names;
    if (names.insert(name).second) return;
    fmt::print(stderr, "Two structs that are kept have the name {}: one of them needs another\n", name);
    std::abort();
}

void* Parts::use(const Kind& kind) {
    auto found = parts_.find(kind.name);
    if (found == parts_.end()) found = parts_.emplace(kind.name, Slot{}).first;
    Slot& slot = found->second;
    if (!slot.part) {
        slot.kind = &kind;
        slot.part = kind.make();
        if (!slot.saved.empty()) engine::jsonCode::parse(slot.saved, slot.part.get(), kind.read);
    }
    slot.used = true;
    return slot.part.get();
}

void Parts::collectChanges(std::string_view owner, std::vector<Change>& changes) {
    for (auto& [name, slot] : parts_) {
        if (!slot.used) continue;
        std::string json;
        slot.kind->write(json, slot.part.get());
        // What has changed is looked at once more, since it may not reach the disk.
        slot.used = json != slot.saved;
        // Name and pointer stay valid while other parts are added, since a map doesn't move its
        // nodes.
        if (slot.used) changes.push_back({owner, name, std::move(json), &slot.saved});
    }
}
