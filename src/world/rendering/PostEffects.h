#pragma once
#include "engine/math/Vector.h"
#include "engine/render/CommandBuffer.h"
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

    GradingLook Look() const;

private:
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;

    GradingLook m_First, m_Second{0.85f, 1.05f, {0.82f, 0.88f, 1}};
};

/// Glow around bright things, blur, and a colour filter on top of the `ColorGrading`. On the camera or a child of it.
class MobilePostProcessing final : public engine::Component {
    ENGINE_TYPE(MobilePostProcessing)
public:
    bool Bloom = true;
    float BloomAmount = 0.2f; ///< 0 none
    bool Blur = false;
    float BlurAmount = 0.15f; ///< 0..1
    bool ChromaticAberration = false;
    float ChromaticOffset = 0.0015f; ///< of red and blue in the corners, as a fraction of the distance to the middle
    bool Distortion = false;
    float LensDistortion = 0.15f; ///< barrel distortion; 0 none
    bool ImageFiltering = false;  ///< the values below count
    engine::Color Color = engine::Color::White;
    float Contrast = 0, Brightness = 0, Saturation = 0, Exposure = 0, Gamma = 0; ///< -1..1; 0 changes nothing
    float RestingBloom = 0; ///< what the camera keeps while no post-processing is on

private:
    /// Attaches the lens pass to the camera, or takes it off.
    void ShowLens(bool isShown);
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;

    engine::Held<engine::Material> m_LensMaterial;
    engine::Held<engine::CommandBuffer> m_LensCommands; ///< set while attached
};

/// Takes the colours out of the picture of the camera beside it.
class DesaturateEffect final : public engine::Component {
    ENGINE_TYPE(DesaturateEffect)
public:
    float Amount = 0.6f; ///< 1 is grey

private:
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;
};

/// The waves and the tint of a view under water, for the camera at or above its object.
class UnderwaterVolume final : public engine::Component {
    ENGINE_TYPE(UnderwaterVolume)
public:
    float Weight() const { return m_Weight; } ///< 0..1
    void SetWeight(float weight);

private:
    float m_Weight = 0;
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
