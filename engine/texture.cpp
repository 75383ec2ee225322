#include "engine/texture.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include <string_view>

#include "engine/display.h"

namespace engine {

Texture::Texture(const Pixels& pixels) : width(pixels.width), height(pixels.height) {
    handle = SDL_CreateTexture(display.renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
    update(0, 0, width, height, pixels.bytes.data(), width * 4);
}

// What is drawn into a texture later wouldn't reach its smaller versions.
Texture::Texture(int wide, int high) : width(wide), height(high), smooth_(true) {
    handle = SDL_CreateTexture(display.renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
    ++changes;
}

Texture::~Texture() {
    // Pages that live as long as the program outlast the window, which took its textures along.
    if (display.open()) SDL_DestroyTexture(handle);
}

void Texture::update(int x, int y, int wide, int high, const std::uint8_t* bytes, int bytesInARow) {
    const SDL_Rect rect{x, y, wide, high};
    SDL_UpdateTexture(handle, &rect, bytes, bytesInARow);
    ++changes;
}

// SDL has no smaller versions of textures, but OpenGL beneath it has. There are two, of a half and a quarter of the
// size: in smaller ones the pictures of a sheet would run into each other.
void Texture::addSmallerSizes() {
    smooth_ = true;
    ++changes;
    SDL_RendererInfo renderer;
    if (SDL_GetRendererInfo(display.renderer(), &renderer) != 0 || renderer.name != std::string_view("opengl")) return;
    static const auto generate = reinterpret_cast<PFNGLGENERATEMIPMAPPROC>(SDL_GL_GetProcAddress("glGenerateMipmap"));
    static const auto setInteger =
        reinterpret_cast<decltype(&glTexParameteri)>(SDL_GL_GetProcAddress("glTexParameteri"));
    static const auto setFloat = reinterpret_cast<decltype(&glTexParameterf)>(SDL_GL_GetProcAddress("glTexParameterf"));
    float right = 0, bottom = 0;
    if (!generate || !setInteger || !setFloat || SDL_GL_BindTexture(handle, &right, &bottom) != 0) return;
    // Old drivers count in pixels; their textures have no smaller versions.
    if (right <= 1 && bottom <= 1) {
        setInteger(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 2);
        setInteger(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        setFloat(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, -0.7f);  // what shows at half its size or larger stays sharp
        generate(GL_TEXTURE_2D);
    }
    SDL_GL_UnbindTexture(handle);
}

}  // namespace engine
