#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "engine/scheduler.h"
#include "engine/texture.h"

namespace engine {

// All pictures, by name: frames of sprite sheets (any screen finds the frames of any loaded sheet) and single files.
class Pictures {
public:
    // Loads "common/number" (with or without ".plist"); again does nothing. False, with one clear line, when it can't.
    // Sheets loaded as shared stay for good, on the page that the interface's pictures and the glyphs share.
    bool loadSheet(std::string_view sheet, bool shared = false);
    // The same for a sheet that no sweep may take as long as the answer is held: a window shows some of its pictures
    // late.
    std::shared_ptr<const void> keepSheet(std::string_view sheet);
    // Forgets a sheet's frames; what still shows them keeps them.
    void dropSheet(std::string_view sheet);

    // A frame of a loaded sheet, or nothing.
    SpriteFramePointer frame(std::string_view name) const;
    // A whole picture file as a frame, or nothing. It is kept until nothing shows it and a sweep comes.
    SpriteFramePointer file(std::string_view path);
    // What a screen shows for a name: a frame, else a file, else a tile with the name on it (and a line, once,
    // which begins with who asked).
    SpriteFramePointer find(std::string_view name, std::string_view asker = {});
    // The same picture in shades of grey.
    SpriteFramePointer grey(const SpriteFramePointer& frame);

    // Loads a picture file, or the sheet whose image it is, without blocking. `done` comes in a later frame, exactly
    // once for each call, whether the picture was new, known or can't be loaded.
    void loadInBackground(const std::string& path, std::function<void(bool loaded)> done);

    // After an update: sheets that it brought are read once more, and whatever is asked for next comes from the disk.
    void readUpdated();
    // Drops pictures that nothing shows any more: single files, then whole sheets that were not loaded as shared.
    void dropUnused();

private:
    bool addSheet(const std::string& name, bool shared, Pixels pixels);
    bool has(const std::string& path, const std::string& sheet) const;
    void finishLoads();

    struct Sheet {
        struct Part {
            SpriteFramePointer frame;
            int x = 0, y = 0, width = 0, height = 0;  // in the image
        };
        std::unordered_map<std::string, Part> parts;
        std::string image;
        float scale = 1;  // pixels in a point
        std::shared_ptr<Texture> texture;
        bool shared = false;
    };
    std::unordered_map<std::string, Sheet> sheets_;
    std::unordered_map<std::string, SpriteFramePointer> frames_, files_, grey_;
    std::unordered_set<std::string> missing_;
    Scheduler::Timer polling_ = 0;  // runs while something loads
};
extern Pictures pictures;

}  // namespace engine
