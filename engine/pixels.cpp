#include "engine/pixels.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <cstring>

#include "engine/error.h"
#include "engine/files.h"

namespace engine {

namespace {
// A PNG file has to reach its last part: the library would read on for ever behind the end of one that was cut off.
bool cutOff(std::string_view file) {
    std::size_t at = 8;
    if (!file.starts_with("\x89PNG")) return false;
    while (at + 12 <= file.size()) {
        const auto byte = [&](std::size_t place) { return std::size_t{static_cast<std::uint8_t>(file[at + place])}; };
        const std::size_t length = byte(0) << 24 | byte(1) << 16 | byte(2) << 8 | byte(3);
        const bool last = file.substr(at + 4, 4) == "IEND";
        at += 12 + length;
        if (last) return at > file.size();
    }
    return true;
}
}  // namespace

Pixels Pixels::part(int left, int top, int partWidth, int partHeight) const {
    Pixels cut{partWidth, partHeight, std::vector<std::uint8_t>(static_cast<std::size_t>(partWidth) * partHeight * 4)};
    for (int row = 0; row < partHeight; ++row)
        std::memcpy(cut.at(0, row), at(left, top + row), static_cast<std::size_t>(partWidth) * 4);
    return cut;
}

std::string pictureFile(std::string_view path, float& pixelsInAPoint) {
    const std::size_t dot = std::min(path.rfind('.'), path.size());
    std::string name = fmt::format("{}@2x{}", path.substr(0, dot), path.substr(dot));
    pixelsInAPoint = 2;
    if (files.exists(name)) return name;
    pixelsInAPoint = 1;
    name = path;
    return files.exists(name) ? name : std::string();
}

Pixels readPicture(std::string_view path, float& pixelsInAPoint) {
    const std::string name = pictureFile(path, pixelsInAPoint);
    const auto data = files.read(name);
    if (!data) return {};
    if (cutOff(*data)) {
        complain(name + ": this picture is cut off");
        return {};
    }
    SDL_Surface* surface = IMG_Load_RW(SDL_RWFromConstMem(data->data(), static_cast<int>(data->size())), 1);
    if (!surface) {
        complain(fmt::format("{}: this picture can't be read: {}", name, IMG_GetError()));
        return {};
    }
    Pixels pixels{surface->w, surface->h,
                  std::vector<std::uint8_t>(static_cast<std::size_t>(surface->w) * surface->h * 4)};
    SDL_Surface* to = SDL_CreateRGBSurfaceWithFormatFrom(pixels.bytes.data(), surface->w, surface->h, 32,
                                                         surface->w * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetSurfaceBlendMode(surface, SDL_BLENDMODE_NONE);
    SDL_BlitSurface(surface, nullptr, to, nullptr);
    SDL_FreeSurface(surface);
    SDL_FreeSurface(to);
    for (std::uint8_t* pixel = pixels.bytes.data(); pixel != pixels.bytes.data() + pixels.bytes.size(); pixel += 4)
        if (const unsigned alpha = pixel[3]; alpha != 255)
            for (int part = 0; part < 3; ++part)
                pixel[part] = static_cast<std::uint8_t>((pixel[part] * alpha + 127) / 255);
    return pixels;
}

}  // namespace engine
