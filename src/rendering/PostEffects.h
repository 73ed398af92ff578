#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace App {

/// What a picture's colours become at one end of a blend.
struct GradingLook {
    ENGINE_RECORD(GradingLook)
    float saturation = 1, contrast = 1;
    engine::Color tint = engine::Color::White;
};

/// Blends the colours of the camera beside it between two looks, and brightens or darkens them.
class ColorGrading final : public engine::Component {
    ENGINE_TYPE(ColorGrading)
public:
    float BlendAmount = 0; ///< 0 the first look, 1 the second
    float Exposure = 0.8f; ///< 0.8 leaves the brightness as it is
    float ExposureMultiplier = 1;

private:
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;

    GradingLook m_First, m_Second{0.85f, 1.05f, {0.82f, 0.88f, 1}};
};

/// Glow around bright things.
class MobilePostProcessing final : public engine::Component {
    ENGINE_TYPE(MobilePostProcessing)
public:
    float BloomAmount = 0.2f; ///< 0 none

private:
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;
};

/// Darker corners.
class ScreenBeautifier final : public engine::Component {
    ENGINE_TYPE(ScreenBeautifier)
public:
    float Vignette = 0.3f; ///< 0..1

private:
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;
};

}
