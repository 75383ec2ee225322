/*
 * Finds pictures by name and keeps them: sheets, the frames of all sheets in one common list,
 * single files and grey copies. `find` tries the frames, then the files, then makes a tile, while
 * `missing_` keeps it and `addSheet` from trying known failures again. Background loads only read
 * pixels on another thread; `finishLoads` makes frames of them and calls back. The counts of the
 * shared pointers tell `dropUnused` what is still shown, so a further table that held frames would
 * keep them from being swept.
 */
#include "engine/pictures.h"

#include <fmt/format.h>

#include <chrono>
#include <future>

#include "engine/clock.h"
#include "engine/display.h"
#include "engine/error.h"
#include "engine/files.h"
#include "engine/lookUp.h"
#include "engine/mainThread.h"
#include "engine/sharedPage.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "engine/xml.h"

namespace engine {

Pictures pictures;

namespace {

// Gives "common/number" and "common/number.plist" the same key in `sheets_`.
std::string sheetName(std::string_view sheet) {
    if (sheet.ends_with(".plist")) sheet.remove_suffix(6);
    return std::string(sheet);
}

// One for each path, however many callers wait for it. `pixels` stays without a task when the
// picture was known already.
struct Load {
    std::string path, sheet;  // the sheet whose image it is, if any
    std::future<std::pair<Pixels, float>> pixels;
    std::vector<std::function<void(bool)>> waiting;
};
std::vector<Load>& loads() {
    static std::vector<Load> running;
    return running;
}

SpriteFramePointer wholePicture(const std::string& path, const Pixels& pixels, float scale) {
    SpriteFrame frame;
    frame.texture = std::make_shared<Texture>(pixels);
    frame.pixels = {0, 0, static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
    frame.size = {frame.pixels.width / scale, frame.pixels.height / scale};
    frame.name = path;
    return std::make_shared<SpriteFrame>(std::move(frame));
}

// Stands for a missing picture and shows its name.
SpriteFramePointer tile(const std::string& name) {
    static std::unordered_map<std::string, SpriteFramePointer> tiles;
    // The reference holds even if other tiles are added meanwhile, since an unordered_map doesn't
    // move its entries when it grows.
    SpriteFramePointer& tile = tiles[name];
    if (tile) return tile;
    constexpr Size size{80, 80};
    auto frame = *sharedPage().white();
    frame.size = size;
    // Without an open display nothing can be drawn, and the tile stays a plain white piece of the
    // shared page, 80 points wide and high.
    if (display.open()) {
        const auto edge = make<ColorLayer>(Color{200, 190, 160});
        edge->setSize(size);
        const auto inside = edge->add(make<ColorLayer>(Color{70, 60, 80}));
        inside->setSize(size.width - 2, size.height - 2);
        inside->setPosition(1, 1);
        const auto label = edge->add(make<TextLabel>(name, "Helvetica", 11));
        label->setSize(size.width - 6, size.height - 6);
        label->setAlignment(TextAlign::center, TextVerticalAlign::middle);
        label->setMaxLines(5);
        label->setPosition(size.width / 2, size.height / 2);
        frame.texture = display.toTexture(*edge, size);
        frame.pixels = {0, 0, static_cast<float>(frame.texture->width), static_cast<float>(frame.texture->height)};
    }
    return tile = std::make_shared<const SpriteFrame>(frame);
}

}  // namespace

bool Pictures::loadSheet(std::string_view sheet, bool shared) { return addSheet(sheetName(sheet), shared, {}); }

// Empty `pixels` mean that the image is still to be read; a background load passes in what it has
// read.
bool Pictures::addSheet(const std::string& name, bool shared, Pixels pixels) {
    const std::string path = name + ".plist";
    if (sheets_.contains(name)) return true;
    // The path counts as missing until the sheet is complete. Each early return below leaves it
    // there, so a second try ends here without another complaint, until `readUpdated` clears the
    // set.
    if (!missing_.insert(path).second) return false;
    pugi::xml_document document;
    if (!readXml(path, document)) return false;
    const auto root = document.document_element();
    Sheet loaded{.image = root.attribute("image").as_string(),
                 .scale = std::max(0.1f, root.attribute("scale").as_float(1)),
                 .shared = shared};
    float ignored = 1;
    if (pixels.bytes.empty()) pixels = readPicture(loaded.image, ignored);
    if (pixels.bytes.empty()) {
        // `readPicture` has already complained about a broken file but is silent about a missing
        // one.
        if (!files.exists(loaded.image)) complain(fmt::format("{}: there is no picture \"{}\"", path, loaded.image));
        return false;
    }
    for (const auto row : root.children("frame")) {
        const float scale = std::max(0.1f, row.attribute("scale").as_float(loaded.scale));
        SpriteFrame frame;
        frame.name = row.attribute("name").as_string();
        const int x = row.attribute("x").as_int(), y = row.attribute("y").as_int();
        const int width = row.attribute("width").as_int(), height = row.attribute("height").as_int();
        // Compares with a difference, because x + width could overflow with wild numbers in the
        // file. In a picture 100 wide, a frame 40 wide may begin at 60 at most.
        if (x < 0 || y < 0 || width <= 0 || height <= 0 || width > pixels.width || height > pixels.height ||
            x > pixels.width - width || y > pixels.height - height) {
            complain(fmt::format("{}: frame {} lies outside its picture", path, frame.name));
            continue;
        }
        if (shared)
            if (const auto place = sharedPage().add(pixels.part(x, y, width, height), scale, true)) {
                frame.texture = place->texture;
                frame.pixels = place->pixels;
            }
        if (!frame.texture) {
            // Made for the first frame that needs it, so a sheet whose frames all found a place on
            // the shared page has no texture of its own.
            if (!loaded.texture) loaded.texture = std::make_shared<Texture>(pixels);
            frame.texture = loaded.texture;
            frame.pixels = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
                            static_cast<float>(height)};
        }
        frame.size = {static_cast<float>(width) / scale, static_cast<float>(height) / scale};
        frame.insets = {row.attribute("left").as_float() / scale, row.attribute("top").as_float() / scale,
                        row.attribute("right").as_float() / scale, row.attribute("bottom").as_float() / scale};
        // Turns a distance down from the frame's top, in pixels, into one up from its bottom, in
        // points: 10 down in a frame 50 high at scale 2 gives (50 - 10) / 2 = 20.
        const auto point = [&](const char* across, const char* down) {
            return Point{row.attribute(across).as_float() / scale,
                         (static_cast<float>(height) - row.attribute(down).as_float()) / scale};
        };
        frame.origin = point("originX", "originY");
        frame.pivot = point("pivotX", "pivotY");
        frame.moves = row.attribute("moves").as_string();
        frame.back = row.attribute("back").as_float();
        frame.struck = row.attribute("struck").as_float();
        // Copied, because the next line moves the frame away with its name.
        const std::string key = frame.name;
        const auto kept = std::make_shared<const SpriteFrame>(std::move(frame));
        loaded.parts[key] = {kept, x, y, width, height};
        // A later sheet with a frame of the same name takes the place of the earlier one here,
        // though both sheets keep their own in `parts`.
        frames_[key] = kept;
        // `find` may have given up on this name before the sheet came.
        missing_.erase(key);
    }
    missing_.erase(path);
    sheets_[name] = std::move(loaded);
    return true;
}

// The answer is one of the sheet's frames. Held by the sheet, the common list and the caller, it
// has a count of 3, and `dropUnused` spares a whole sheet for one such frame. An explicit
// `dropSheet` doesn't look at counts.
std::shared_ptr<const void> Pictures::keepSheet(std::string_view sheet) {
    loadSheet(sheet);
    const Sheet* loaded = lookUp(sheets_, sheetName(sheet));
    if (!loaded || loaded->parts.empty()) return nullptr;
    return loaded->parts.begin()->second.frame;  // as good as showing it
}

void Pictures::dropSheet(std::string_view sheet) {
    const auto found = sheets_.find(sheetName(sheet));
    if (found == sheets_.end() || found->second.shared) return;
    // The name may belong to another sheet's frame by now, so an entry goes only if it is still
    // this sheet's own.
    for (const auto& [name, part] : found->second.parts)
        if (const auto kept = frames_.find(name); kept != frames_.end() && kept->second == part.frame)
            frames_.erase(kept);
    sheets_.erase(found);
}

SpriteFramePointer Pictures::frame(std::string_view name) const {
    const auto found = frames_.find(std::string(name));
    return found == frames_.end() ? nullptr : found->second;
}

SpriteFramePointer Pictures::file(std::string_view path) {
    const std::string key(path);
    if (const auto found = files_.find(key); found != files_.end()) return found->second;
    float scale = 1;
    const Pixels pixels = readPicture(path, scale);
    // A failure isn't remembered here, so the next call reads the disk again; `find` is what
    // remembers it.
    if (pixels.bytes.empty()) return nullptr;
    return files_[key] = wholePicture(key, pixels, scale);
}

SpriteFramePointer Pictures::find(std::string_view name, std::string_view asker) {
    if (auto known = frame(name)) return known;
    std::string key(name);
    // Only the file is skipped for a missing name. The frames were asked first, so a sheet loaded
    // later still replaces the tile.
    if (!missing_.contains(key)) {
        if (auto whole = file(name)) return whole;
        float ignored = 1;
        // If there is a file after all, it was broken and `readPicture` has said so.
        if (pictureFile(name, ignored).empty()) complain(fmt::format("{}{}: there is no such picture", asker, name));
        missing_.insert(key);
    }
    return tile(key);
}

namespace {
// Pixels aren't kept in memory for the few pictures that turn grey: their source is read once more. But a screen may
// ask for many of one sheet at once.
const Pixels& readOnce(const std::string& path, float& scale) {
    static struct {
        std::string path;
        Pixels pixels;
        float scale = 1;
    } last;
    if (last.path != path) {
        // An empty path means that no clearing is due yet, so one is ordered for each batch. The
        // returned reference is good only until then, or until another path is asked for.
        if (last.path.empty()) nextFrame([] { last = {}; });
        last.path = path;
        last.pixels = readPicture(path, last.scale);
    }
    scale = last.scale;
    return last.pixels;
}
}  // namespace

SpriteFramePointer Pictures::grey(const SpriteFramePointer& frame) {
    if (!frame) return nullptr;
    if (const auto found = grey_.find(frame->name); found != grey_.end()) return found->second;
    const Sheet::Part* part = nullptr;
    const Sheet* sheet = nullptr;
    // The second half of the condition just notes the sheet; an address is never null.
    for (const auto& [name, known] : sheets_)
        if ((part = lookUp(known.parts, frame->name)) && (sheet = &known)) break;
    float scale = 1;
    const Pixels& pixels = readOnce(sheet ? sheet->image : frame->name, scale);
    // The file may be another one by now.
    if (pixels.bytes.empty() ||
        (part && (part->x + part->width > pixels.width || part->y + part->height > pixels.height)))
        return frame;
    // Pixels in a point, taken from the frame itself because a row may have its own scale: 80
    // pixels shown as 40 points give 2.
    if (part) scale = static_cast<float>(part->width) / part->frame->size.width;
    Pixels grey = part ? pixels.part(part->x, part->y, part->width, part->height) : pixels;
    for (std::size_t at = 0; at < grey.bytes.size(); at += 4) {
        // The weights add up to 256, so white stays 255 and pure red becomes 255 * 77 / 256, cut
        // to 76. A weighted mean can't exceed the largest colour, so the result stays within
        // alpha, as multiplied colours must.
        const int light = (grey.bytes[at] * 77 + grey.bytes[at + 1] * 151 + grey.bytes[at + 2] * 28) >> 8;
        grey.bytes[at] = grey.bytes[at + 1] = grey.bytes[at + 2] = static_cast<std::uint8_t>(light);
    }
    auto made = *wholePicture(frame->name, grey, scale);
    made.insets = frame->insets;
    return grey_[frame->name] = std::make_shared<const SpriteFrame>(std::move(made));
}

void Pictures::loadInBackground(const std::string& path, std::function<void(bool)> done) {
    if (!scheduler.running(polling_)) polling_ = scheduler.eachFrame([this](float) { finishLoads(); });
    // A second request for a path under way joins the first, and the file is read once.
    for (Load& load : loads())
        if (load.path == path) {
            load.waiting.push_back(std::move(done));
            return;
        }
    Load load{.path = path};
    load.waiting.push_back(std::move(done));
    const std::string sheet = path.substr(0, path.rfind('.'));
    if (files.exists(sheet + ".plist")) load.sheet = sheet;
    // For a known picture no task starts, but the load is queued all the same, so `done` still
    // comes from `finishLoads` and not from within this call.
    if (!has(load.path, load.sheet))
        load.pixels = std::async(std::launch::async, [path] {
            float scale = 1;
            Pixels pixels = readPicture(path, scale);
            return std::pair(std::move(pixels), scale);
        });
    loads().push_back(std::move(load));
}

bool Pictures::has(const std::string& path, const std::string& sheet) const {
    return sheet.empty() ? files_.contains(path) : sheets_.contains(sheet);
}

void Pictures::finishLoads() {
    // `left` is fixed at the start, so loads that callbacks append aren't reached. With three
    // loads of which the second is unfinished, index stays 0 after the first, moves to 1 past the
    // second and finds the third there.
    auto& running = loads();
    // What the callbacks ask for waits for the next frame.
    for (std::size_t index = 0, left = running.size(); left > 0; --left) {
        // A simulated clock doesn't know how long loading takes.
        if (running[index].pixels.valid() && !clock::simulated() &&
            running[index].pixels.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
            ++index;
            continue;
        }
        // Taken out before its callbacks run: one of them may call `loadInBackground`, which grows
        // this vector and would leave a reference into it dangling.
        Load load = std::move(running[index]);
        running.erase(running.begin() + static_cast<std::ptrdiff_t>(index));
        // Under a simulated clock `get` blocks here until the file is read.
        if (load.pixels.valid())
            if (auto [pixels, scale] = load.pixels.get(); !pixels.bytes.empty()) {
                if (load.sheet.empty())
                    files_.try_emplace(load.path, wholePicture(load.path, pixels, scale));
                else
                    addSheet(load.sheet, false, std::move(pixels));
            }
        // Asked of the tables and not of the task, since the picture may have been loaded another
        // way in the meantime.
        const bool loaded = has(load.path, load.sheet);
        for (const auto& waiting : load.waiting) guarded([&] { waiting(loaded); });
    }
    // A callback may have queued a new load, and then polling goes on.
    if (running.empty()) scheduler.remove(polling_);
}

void Pictures::readUpdated() {
    missing_.clear();
    files_.clear();
    grey_.clear();
    const auto updated = [](const std::string& path) { return files.find(path).starts_with(files.GetRootPath()); };
    // A copy, because the loop erases from `sheets_` and adds to it.
    const auto before = sheets_;
    for (const auto& [name, sheet] : before) {
        if (!updated(name + ".plist") && !updated(name + ".png")) continue;
        // `addSheet` does nothing for a name it has, so the old sheet must go first. Its frames
        // stay in the common list until new ones of the same name replace them.
        sheets_.erase(name);
        loadSheet(name, sheet.shared);
    }
}

void Pictures::dropUnused() {
    // A count of 1 means that only this table still holds the frame.
    std::erase_if(files_, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::erase_if(grey_, [](const auto& entry) { return entry.second.use_count() == 1; });
    // Collected first, since `dropSheet` erases from the map that the loop walks through.
    std::vector<std::string> unused;
    for (const auto& [name, sheet] : sheets_) {
        // A frame is held by its sheet and by the common list.
        const auto shows = [](const auto& entry) { return entry.second.frame.use_count() > 2; };
        if (!sheet.shared && std::none_of(sheet.parts.begin(), sheet.parts.end(), shows)) unused.push_back(name);
    }
    for (const std::string& name : unused) dropSheet(name);
}

}  // namespace engine
