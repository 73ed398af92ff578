/*
 * Animates two interface effects frame by frame. TextBoomEffect runs a position from 0 to 1 and
 * scales its object by a curve. GuiParticles keeps a growing pool of child images: Emit brings
 * free ones to life, and OnFrame emits what is due, then moves, shrinks and fades the live ones
 * until their life reaches 0 and they are free again.
 */
#include "foundation/gui/controls/GuiEffects.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

ENGINE_DESCRIBE(App::TextBoomEffect) {
    ENGINE_FIELD(boomScaleCurve);
    ENGINE_FIELD(AnimSpeed);
}
ENGINE_DESCRIBE(App::GuiParticles) {
    ENGINE_FIELD(m_Sprite);
    ENGINE_FIELD(m_Color);
    ENGINE_FIELD(m_Burst);
    ENGINE_FIELD(m_Rate);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Rise);
    ENGINE_FIELD(m_Seconds);
    ENGINE_FIELD(m_IsEmitting);
    ENGINE_FIELD(m_IsUnscaled);
}

#include <numbers>

namespace App {

void TextBoomEffect::OnFrame(float deltaTime) {
    if (animPos >= 1) return;
    animPos += deltaTime * AnimSpeed;
    // The clamp makes the last step land on the curve's end, however far a long frame overshoots.
    // At a speed of 2 the pop takes half a second.
    Sceneling()->SetLocalScale(initScale * boomScaleCurve.At(std::min(animPos, 1.0f)));
}

void GuiParticles::Emit(int count) {
    // Walks the pool for free particles and adds one whenever it reaches the end, so it stops only
    // when the whole count is out. A count of zero or less does nothing.
    for (int i = 0; count > 0; ++i) {
        if (i == m_Particles.Count()) {
            const auto object = engine::Sceneling::Create("particle", Sceneling());
            object->FindOrAdd<engine::RectTransform>()->SetSizeDelta({m_Size, m_Size});
            const auto image = object->AddComponent<engine::Image>();
            image->SetSprite(m_Sprite);
            image->SetHitTarget(false);
            m_Particles.Add({image, {}, 0});
        }
        Particle& particle = m_Particles[i];
        if (particle.life > 0) continue;
        const float angle = engine::Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
        const float speed = m_Speed * engine::Random::Range(0.5f, 1.0f);
        particle.velocity = {std::cos(angle) * speed, std::sin(angle) * speed + m_Rise, 0};
        particle.life = 1;
        particle.image->SetColor(m_Color);
        particle.image->SetEnabled(true);
        particle.image->Sceneling()->SetLocalPose({}, {}, engine::Vector3::One);
        --count;
    }
}

void GuiParticles::Stop() {
    m_IsEmitting = false;
    Clear();
}

void GuiParticles::Clear() {
    for (Particle& particle : m_Particles) {
        particle.life = 0;
        if (particle.image) particle.image->SetEnabled(false);
    }
}

void GuiParticles::OnFrame(float deltaTime) {
    if (m_IsUnscaled) deltaTime = engine::Time::UnscaledDelta();
    // The fraction left over is carried to the next frame. At 25 a second and 60 frames a second,
    // 0.42 is added each frame, so the third reaches 1.25, emits one and keeps 0.25.
    if (m_IsEmitting)
        for (m_Due += m_Rate * deltaTime; m_Due >= 1; --m_Due) Emit(1);
    for (Particle& particle : m_Particles) {
        if (particle.life <= 0) continue;
        // Life falls from 1 to 0 over m_Seconds: with 0.5, a frame of 0.1 seconds takes 0.2. The
        // floor at 0 keeps scale and alpha in range.
        particle.life = std::max(particle.life - deltaTime / m_Seconds, 0.0f);
        const auto object = particle.image->Sceneling();
        object->SetLocalPose(object->LocalPosition() + particle.velocity * deltaTime, {},
                             engine::Vector3::One * (0.4f + 0.6f * particle.life));
        // Alpha stays full for the first half of the life and then fades: at 0.25 it is half of
        // m_Color's. The scale shrinks throughout, from 1 towards 0.4.
        particle.image->SetColor({m_Color.r, m_Color.g, m_Color.b, m_Color.a * std::min(2 * particle.life, 1.0f)});
        particle.image->SetEnabled(particle.life > 0);
    }
}

}
