/*
 * Reads PNG files into memory as RGBA with multiplied colours, and cuts pieces out of them.
 * `readPicture` lets `pictureFile` choose between the sharper and the plain file, decodes it and
 * multiplies the colours by alpha.
 */
#include "engine/pixels.h"

#include <fmt/format.h>
#include <png.h>

#include <cstring>

#include "engine/error.h"
#include "engine/files.h"

namespace engine {

// Checks nothing: the piece must lie wholly inside the picture, or the copy reads past its bytes.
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
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    Pixels pixels;
    if (png_image_begin_read_from_memory(&picture, data->data(), data->size())) {
        picture.format = PNG_FORMAT_RGBA;
        pixels = {static_cast<int>(picture.width), static_cast<int>(picture.height),
                  std::vector<std::uint8_t>(PNG_IMAGE_SIZE(picture))};
        png_image_finish_read(&picture, nullptr, pixels.bytes.data(), 0, nullptr);
    }
    // Catches a failure of either step above, as both leave their error in `picture`. Mere
    // warnings pass.
    if (PNG_IMAGE_FAILED(picture)) {
        complain(fmt::format("{}: this picture can't be read: {}", name, picture.message));
        return {};
    }
    // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255, cut to 100. Full alpha
    // would change nothing and is skipped.
    for (std::size_t at = 0; at < pixels.bytes.size(); at += 4)
        if (const unsigned alpha = pixels.bytes[at + 3]; alpha != 255)
            for (std::size_t part = at; part < at + 3; ++part)
                pixels.bytes[part] = static_cast<std::uint8_t>((pixels.bytes[part] * alpha + 127) / 255);
    return pixels;
}

}  // namespace engine
