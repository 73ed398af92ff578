#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace App {

/// Decides once whether the screen has room for a banner, and how much room it takes.
class BannerUIManager final : public engine::Component {
    ENGINE_TYPE(BannerUIManager)
public:
    static constexpr float bannerHeight = 50, referenceHeight = 768; ///< canvas units
    static bool HasRun();
    static float OffsetHeight();
    /// Canvas units that a banner takes from the top; nothing on screens that get none. Sizes are pixels.
    static std::optional<float> Measure(float width, float height, float dpi, float aspect);
    /// Allows or forbids banners for such a screen; at the start, for the window. Sizes are pixels.
    void FitScreen(float width, float height, float dpi);

private:
    void OnObjectCreated() override;
    void OnFirstFrame() override;

    engine::Ref<engine::Camera> MainCamera; ///< the window's shape counts without one
    float offsetHeight = 0;
    bool m_HasRun = false;
};

/// Keeps a screen element below the banner.
class BannerUI final : public engine::Component {
    ENGINE_TYPE(BannerUI)
private:
    void OnFirstFrame() override;
    void OnObjectEnabled() override { Layout(); }
    void Layout();

    bool is_offsetBannerheight = false; ///< always moves down by the banner's height, also where it would not overlap
    bool m_Initialized = false;         ///< it has moved
};

}
