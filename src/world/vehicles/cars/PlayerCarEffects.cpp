#include "engine/core/Describe.h"
#include "engine/effects/CameraShake.h"
#include "engine/math/Math.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/effects/SkidEffectControl.h"
#include "world/vehicles/traffic/DriverTemper.h"

namespace App {

using engine::Ref, engine::Vector3;

namespace {

/// Shows what happens to the car that the hero drives: its tyres smoke, a crash throws sparks and shakes the view, and
/// whoever was bumped has a word for him.
class PlayerCarEffects final : public VehicleComponent {
    ENGINE_TYPE(PlayerCarEffects)
private:
    void OnInitialize() override {
        m_Car = FindComponent<CarController>();
        m_Tyres = FindComponent<SkidEffectControl>();
    }

    void OnPhysicsStep(float) override {
        constexpr float HardBraking = 0.8f;
        const bool isDriven =
            vehicle && vehicle->vehicleModesHandler && vehicle->vehicleModesHandler->Mode() == VehicleMode::Player;
        if (isDriven && m_Tyres) m_Tyres->ShowSlip(m_Car->BrakeInput() > HardBraking);
        if (std::exchange(m_IsDriven, isDriven) && !isDriven && m_Tyres) m_Tyres->SetEffectEnabled(false);
        if (!isDriven) return;
        const Vector3 velocity = vehicle->Rigidbody()->Velocity();
        const float lost = Distance(std::exchange(m_Velocity, velocity), velocity);
        if (const auto place = std::exchange(m_TouchedAt, {})) FeelCrash(*place, lost);
    }

    void OnFrame(float deltaTime) override {
        constexpr float Seconds = 0.45f, Swing = 3.5f, Speed = 34; // degrees, radians a second
        if (m_Jolt <= 0) return;
        m_Jolt = std::max(0.0f, m_Jolt - deltaTime / Seconds);
        const float angle = Swing * m_Jolt * m_Jolt, phase = Speed * Seconds * m_Jolt;
        engine::CameraShake::Add({}, {angle * std::sin(phase), 0, angle * std::cos(0.7f * phase) / 2});
    }

    /// By the speed that it has lost within a step, so a lamp that falls shakes nobody.
    void FeelCrash(Vector3 place, float lost) {
        constexpr float Noticeable = 2.5f, Crash = 4.5f, Worst = 14, Pause = 0.25f; // metres a second, seconds
        if (lost > Noticeable) m_Jolt = std::max(m_Jolt, std::sqrt(std::min(lost / Worst, 1.0f)));
        if (lost > Crash) Show(m_CrashEffect, place, Pause);
    }

    void Show(const engine::Held<engine::Blueprint>& effect, Vector3 place, float pause) {
        constexpr float Lift = 0.5f; // metres: the car is between it and the view
        const auto effects = effect ? gameplayDirector->GetManager<EffectsManager>() : nullptr;
        if (!effects || engine::Time::Now() < m_NextEffect) return;
        m_NextEffect = engine::Time::Now() + pause;
        if (const auto shown = effects->GetEffect(effect)) shown->Activate(place + Vector3::Up * Lift);
    }

    void OnContactEnter(const engine::Contact& contact) override {
        constexpr float Noticeable = 2.5f; // metres a second
        OnContactStay(contact);
        if (!m_IsDriven || !contact.body || contact.relativeVelocity.Length() < Noticeable) return;
        const auto other = contact.body->FindComponent<VehicleComponents>();
        const auto temper = other ? ServiceLocator::Get<DriverTemper>(false) : nullptr;
        if (temper) temper->OnBumped(other);
    }

    void OnContactStay(const engine::Contact& contact) override {
        constexpr float Sliding = 4, Pause = 0.1f; // metres a second, seconds
        if (!m_IsDriven || contact.points.empty()) return;
        const engine::ContactPoint& touch = contact.points.front();
        m_TouchedAt = touch.point;
        const bool isWall = !contact.body && std::abs(touch.normal.y) < 0.5f;
        if (isWall && engine::ProjectOnPlane(contact.relativeVelocity, touch.normal).Length() > Sliding)
            Show(m_ScrapeEffect, touch.point, Pause);
    }

    engine::Held<engine::Blueprint> m_CrashEffect, m_ScrapeEffect; ///< `GameplayEffect`s; may be missing
    Ref<CarController> m_Car;
    Ref<SkidEffectControl> m_Tyres; ///< may be missing
    bool m_IsDriven = false;
    Vector3 m_Velocity;                 ///< in the step before
    std::optional<Vector3> m_TouchedAt; ///< in the step before
    float m_Jolt = 0;                   ///< 0..1, of the view
    double m_NextEffect = 0;            ///< game time
};

}
}

ENGINE_DESCRIBE(App::PlayerCarEffects) {
    ENGINE_FIELD(m_CrashEffect);
    ENGINE_FIELD(m_ScrapeEffect);
}
