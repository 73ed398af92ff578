#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Image;
}

namespace App {

/// Pops its object's scale.
class TextBoomEffect final : public engine::Component {
    ENGINE_TYPE(TextBoomEffect)
public:
    void StartBoom() { animPos = 0; }

private:
    void OnFirstFrame() override { initScale = Sceneling()->LocalScale(); }
    void OnFrame(float deltaTime) override;

    engine::Curve boomScaleCurve; ///< scale factor over 0..1
    float AnimSpeed = 2;          ///< pops a second
    float animPos = 1;            ///< 1 at rest
    engine::Vector3 initScale;
};

/// A small particle system for overlay canvases: pooled images that fly off, shrink and fade.
class GuiParticles final : public engine::Component {
    ENGINE_TYPE(GuiParticles)
public:
    /// One burst.
    void Play() { Emit(m_Burst); }
    void Emit(int count);
    /// Ends the emission and removes the live particles.
    void Stop();
    void SetEmitting(bool isEmitting) { m_IsEmitting = isEmitting; }
    bool IsEmitting() const { return m_IsEmitting; }

private:
    struct Particle {
        engine::Ref<engine::Image> image;
        engine::Vector3 velocity;
        float life = 0; ///< 1 at birth, 0 when free
    };
    void OnFrame(float deltaTime) override;
    void OnObjectDisabled() override { Clear(); }
    void Clear();

    engine::Held<engine::Sprite> m_Sprite;
    engine::Color m_Color = engine::Color::White;
    int m_Burst = 10;
    float m_Rate = 25;   ///< particles a second while emitting
    float m_Size = 24;   ///< canvas units
    float m_Speed = 200; ///< canvas units a second, in a random direction
    float m_Rise = 0;    ///< canvas units a second, added upwards
    float m_Seconds = 0.5f;
    bool m_IsUnscaled = false; ///< for screens that pause the game
    engine::List<Particle> m_Particles;
    float m_Due = 0; ///< particles owed by the emission
    bool m_IsEmitting = false;
};

}
