#include "engine/pictures.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <chrono>
#include <cstring>
#include <future>
#include <pugixml.hpp>

#include "engine/clock.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/error.h"
#include "engine/files.h"
#include "engine/mainThread.h"
#include "engine/sharedPage.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

namespace engine {

Pictures pictures;

namespace {

std::string sheetName(std::string_view sheet) {
    if (sheet.ends_with(".plist")) sheet.remove_suffix(6);
    return std::string(sheet);
}

Pixels cut(const Pixels& from, int left, int top, int width, int height) {
    Pixels part{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4)};
    for (int row = 0; row < height; ++row)
        std::memcpy(part.at(0, row), from.at(left, top + row), static_cast<std::size_t>(width) * 4);
    return part;
}

struct Load {
    std::string path;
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
    SpriteFramePointer& tile = tiles[name];
    if (tile) return tile;
    constexpr Size size{80, 80};
    auto frame = *sharedPage().white();
    frame.size = size;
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

Pixels readPicture(std::string_view path, float& pixelsInAPoint) {
    pixelsInAPoint = 1;
    std::string name(path);
    const std::size_t dot = name.rfind('.');
    const std::string twice = dot == std::string::npos ? name + "@2x" : name.substr(0, dot) + "@2x" + name.substr(dot);
    if (files.exists(twice)) {
        name = twice;
        pixelsInAPoint = 2;
    }
    const auto data = files.read(name);
    if (!data) return {};
    SDL_Surface* loaded = IMG_Load_RW(SDL_RWFromConstMem(data->data(), static_cast<int>(data->size())), 1);
    SDL_Surface* surface = loaded;
    if (loaded && loaded->format->format != SDL_PIXELFORMAT_RGBA32) {
        surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        SDL_FreeSurface(loaded);
    }
    if (!surface) {
        complain(fmt::format("{}: this picture can't be read: {}", name, IMG_GetError()));
        return {};
    }
    Pixels pixels{surface->w, surface->h,
                  std::vector<std::uint8_t>(static_cast<std::size_t>(surface->w) * surface->h * 4)};
    for (int row = 0; row < surface->h; ++row) {
        std::uint8_t* to = pixels.at(0, row);
        std::memcpy(to, static_cast<std::uint8_t*>(surface->pixels) + static_cast<std::size_t>(row) * surface->pitch,
                    static_cast<std::size_t>(surface->w) * 4);
        for (int column = 0; column < surface->w; ++column, to += 4)
            if (const unsigned alpha = to[3]; alpha != 255)
                for (int part = 0; part < 3; ++part)
                    to[part] = static_cast<std::uint8_t>((to[part] * alpha + 127) / 255);
    }
    SDL_FreeSurface(surface);
    return pixels;
}

bool Pictures::loadSheet(std::string_view sheet, bool shared) {
    const std::string name = sheetName(sheet);
    if (sheets_.contains(name)) return true;
    const auto text = files.read(name + ".plist");
    pugi::xml_document document;
    if (!text || !document.load_buffer(text->data(), text->size())) {
        if (missing_.insert(name + ".plist").second)
            complain(fmt::format("{}.plist: {}", name, text ? "this sheet can't be read" : "there is no such sheet"));
        return false;
    }
    const auto root = document.document_element();
    float ignored = 1;
    const Pixels pixels = readPicture(root.attribute("image").as_string(), ignored);
    if (pixels.bytes.empty()) return false;
    const float scale = std::max(0.1f, root.attribute("scale").as_float(1));
    Sheet loaded;
    loaded.shared = shared;
    for (const auto row : root.children("frame")) {
        SpriteFrame frame;
        frame.name = row.attribute("name").as_string();
        const int x = row.attribute("x").as_int(), y = row.attribute("y").as_int();
        const int width = row.attribute("width").as_int(), height = row.attribute("height").as_int();
        if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > pixels.width || y + height > pixels.height) {
            complain(fmt::format("{}.plist: frame {} lies outside its picture", name, frame.name));
            continue;
        }
        if (shared)
            if (const auto place = sharedPage().add(cut(pixels, x, y, width, height), scale, true)) {
                frame.texture = place->texture;
                frame.pixels = place->pixels;
            }
        if (!frame.texture) {
            if (!loaded.texture) loaded.texture = std::make_shared<Texture>(pixels);
            frame.texture = loaded.texture;
            frame.pixels = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
                            static_cast<float>(height)};
        }
        frame.size = {static_cast<float>(width) / scale, static_cast<float>(height) / scale};
        frame.insets = {row.attribute("left").as_float() / scale, row.attribute("top").as_float() / scale,
                        row.attribute("right").as_float() / scale, row.attribute("bottom").as_float() / scale};
        const std::string key = frame.name;
        const auto kept = std::make_shared<const SpriteFrame>(std::move(frame));
        loaded.frames[key] = kept;
        frames_[key] = kept;
        missing_.erase(key);
    }
    sheets_[name] = std::move(loaded);
    return true;
}

void Pictures::dropSheet(std::string_view sheet) {
    const auto found = sheets_.find(sheetName(sheet));
    if (found == sheets_.end() || found->second.shared) return;
    for (const auto& [name, frame] : found->second.frames)
        if (const auto kept = frames_.find(name); kept != frames_.end() && kept->second == frame) frames_.erase(kept);
    sheets_.erase(found);
}

bool Pictures::sheetLoaded(std::string_view sheet) const { return sheets_.contains(sheetName(sheet)); }

SpriteFramePointer Pictures::frame(std::string_view name) const {
    const auto found = frames_.find(std::string(name));
    return found == frames_.end() ? nullptr : found->second;
}

SpriteFramePointer Pictures::file(std::string_view path) {
    const std::string key(path);
    if (const auto found = files_.find(key); found != files_.end()) return found->second;
    float scale = 1;
    const Pixels pixels = readPicture(path, scale);
    if (pixels.bytes.empty()) return nullptr;
    return files_[key] = wholePicture(key, pixels, scale);
}

SpriteFramePointer Pictures::find(std::string_view name) {
    if (auto known = frame(name)) return known;
    if (auto whole = file(name)) return whole;
    if (missing_.insert(std::string(name)).second) complain(fmt::format("{}: there is no such picture", name));
    return tile(std::string(name));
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
    float scale = 1;
    const Pixels* pixels = nullptr;
    Rect part = frame->pixels;
    for (const auto& [name, sheet] : sheets_) {
        if (!sheet.frames.contains(frame->name)) continue;
        pugi::xml_document document;
        const auto text = files.read(name + ".plist");
        if (!text || !document.load_buffer(text->data(), text->size())) break;
        const auto root = document.document_element();
        const auto row = root.find_child_by_attribute("frame", "name", frame->name.c_str());
        pixels = &readOnce(root.attribute("image").as_string(), scale);
        scale = std::max(0.1f, root.attribute("scale").as_float(1));
        part = {row.attribute("x").as_float(), row.attribute("y").as_float(), row.attribute("width").as_float(),
                row.attribute("height").as_float()};
        break;
    }
    if (!pixels || pixels->bytes.empty()) pixels = &readOnce(frame->name, scale);
    if (pixels->bytes.empty() || part.x + part.width > static_cast<float>(pixels->width) ||
        part.y + part.height > static_cast<float>(pixels->height))
        return frame;
    Pixels grey = cut(*pixels, static_cast<int>(part.x), static_cast<int>(part.y), static_cast<int>(part.width),
                      static_cast<int>(part.height));
    for (std::size_t at = 0; at < grey.bytes.size(); at += 4) {
        const int light = (grey.bytes[at] * 77 + grey.bytes[at + 1] * 151 + grey.bytes[at + 2] * 28) >> 8;
        grey.bytes[at] = grey.bytes[at + 1] = grey.bytes[at + 2] = static_cast<std::uint8_t>(light);
    }
    auto made = *wholePicture(frame->name, grey, scale);
    made.insets = frame->insets;
    return grey_[frame->name] = std::make_shared<const SpriteFrame>(std::move(made));
}

void Pictures::loadInBackground(const std::string& path, std::function<void(bool)> done) {
    if (loads().empty()) {
        static bool polled = false;
        if (!polled)
            director.eachFrame([] {
                auto& running = loads();
                for (std::size_t index = 0; index < running.size();) {
                    // A simulated clock doesn't know how long loading takes.
                    if (running[index].pixels.valid() && !clock::simulated() &&
                        running[index].pixels.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
                        ++index;
                        continue;
                    }
                    Load load = std::move(running[index]);
                    running.erase(running.begin() + static_cast<std::ptrdiff_t>(index));
                    if (load.pixels.valid())
                        if (const auto [pixels, scale] = load.pixels.get(); !pixels.bytes.empty())
                            pictures.files_.try_emplace(load.path, wholePicture(load.path, pixels, scale));
                    const bool loaded = pictures.files_.contains(load.path);
                    for (const auto& waiting : load.waiting) guarded([&] { waiting(loaded); });
                }
            });
        polled = true;
    }
    for (Load& load : loads())
        if (load.path == path) {
            load.waiting.push_back(std::move(done));
            return;
        }
    Load load{path, {}, {}};
    load.waiting.push_back(std::move(done));
    if (!files_.contains(path))
        load.pixels = std::async(std::launch::async, [path] {
            float scale = 1;
            Pixels pixels = readPicture(path, scale);
            return std::pair(std::move(pixels), scale);
        });
    loads().push_back(std::move(load));
}

void Pictures::dropFile(std::string_view path) { files_.erase(std::string(path)); }

void Pictures::dropUnused() {
    std::erase_if(files_, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::erase_if(grey_, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::vector<std::string> unused;
    for (const auto& [name, sheet] : sheets_) {
        // A frame is held by its sheet and by the common list.
        const auto shows = [](const auto& entry) { return entry.second.use_count() > 2; };
        if (!sheet.shared && std::none_of(sheet.frames.begin(), sheet.frames.end(), shows)) unused.push_back(name);
    }
    for (const std::string& name : unused) dropSheet(name);
}

}  // namespace engine
