/*
 * Answers questions about the graphics device and the screen by asking OpenGL and SDL directly;
 * the two OpenGL queries first require the device.
 */
#include "engine/devtools/DeviceReport.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include <GLES3/gl32.h>
#include <SDL.h>

namespace engine {

std::string DeviceReport::GraphicsVendor() {
    Device::Require();
    return reinterpret_cast<const char*>(glGetString(GL_VENDOR));
}

int DeviceReport::MaxTextureSize() {
    Device::Require();
    int size = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    return size;
}

DeviceReport::Display DeviceReport::NativeDisplay() {
    SDL_DisplayMode mode;
    // SDL returns 0 on success, hence the negation. Without a window or a mode, the window's size
    // is returned with a rate of 0.
    if (Window::Handle() && !SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(Window::Handle()), &mode))
        return {mode.w, mode.h, mode.refresh_rate};
    return {Window::Width(), Window::Height(), 0};
}

}
