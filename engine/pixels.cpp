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

}  // namespace engine
