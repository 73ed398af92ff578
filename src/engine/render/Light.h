#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// A light along the object's forward axis. Of directional lights, the strongest enabled one is used.
class Light final : public Builtin {
    ENGINE_TYPE(Light)
public:
    enum class Kind : uint8_t { Sun, Point, Spot };

    bool RunsOnDisplay() const override { return true; }

    Kind LightKind() const { return m_Kind; }
    void SetKind(Kind kind) { m_Kind = kind; }
    Color LightColor() const { return m_Color; } ///< sRGB
    void SetColor(Color color) { m_Color = color; }
    float Intensity() const { return m_Intensity; }
    void SetIntensity(float intensity) { m_Intensity = intensity; }
    float Range() const { return m_Range; }
    void SetRange(float meters) { m_Range = meters; }
    float SpotAngle() const { return m_SpotAngle; }
    void SetSpotAngle(float degrees) { m_SpotAngle = degrees; }
    float ShadowStrength() const { return m_ShadowStrength; }
    void SetShadowStrength(float strength) { m_ShadowStrength = strength; }

    /// All active and enabled lights.
    static std::span<Light* const> All();

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }

    Kind m_Kind = Kind::Point;
    Color m_Color = Color::White;
    float m_Intensity = 1;
    float m_Range = 10;         ///< metres
    float m_SpotAngle = 40;     ///< degrees across
    float m_ShadowStrength = 1; ///< of a sun, 0 for none
};

}
