#pragma once

namespace engine {

/// Device details for developers; see Platform and Device for the rest.
struct DeviceReport {
    static std::string GraphicsVendor();
    static int MaxTextureSize(); ///< pixels across

    struct Display {
        int width = 0, height = 0, rate = 0;
    }; ///< pixels, pictures a second
    /// The screen itself, whatever the window shows; the window's size without a screen.
    static Display NativeDisplay();
};

}
