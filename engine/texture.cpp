#include "engine/texture.h"

#include <SDL.h>

#include "engine/display.h"

namespace engine {

Texture::Texture(const Pixels& pixels) : width(pixels.width), height(pixels.height) {
    handle = SDL_CreateTexture(display.renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
    update(0, 0, width, height, pixels.bytes.data(), width * 4);
}

Texture::Texture(int wide, int high) : width(wide), height(high) {
    handle = SDL_CreateTexture(display.renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
}

Texture::~Texture() {
    // Pages that live as long as the program outlast the window, which took its textures along.
    if (display.open()) SDL_DestroyTexture(handle);
}

void Texture::update(int x, int y, int wide, int high, const std::uint8_t* bytes, int bytesInARow) {
    const SDL_Rect rect{x, y, wide, high};
    SDL_UpdateTexture(handle, &rect, bytes, bytesInARow);
}

}  // namespace engine
