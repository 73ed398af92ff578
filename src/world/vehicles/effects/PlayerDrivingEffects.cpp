#include "engine/core/Describe.h"
#include "engine/effects/CameraShake.h"
#include "engine/effects/Particles.h"
#include "engine/math/Math.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleUnderwater.h"
#include "world/vehicles/bikes/BikeController.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/effects/SkidEffectControl.h"
#include "world/vehicles/traffic/DriverTemper.h"

namespace App {

using engine::Ref, engine::Vector3;

namespace {

/// Shows what happens to the car, motorbike or tank that the hero drives: its tyres smoke on roads and raise dust
/// beside them, a crash throws sparks, hard blows and landings shake the view, and whoever was bumped has a word for
/// him.
class PlayerDrivingEffects final : public VehicleComponent {
    ENGINE_TYPE(PlayerDrivingEffects)
private:
    void OnInitialize() override {
        m_Car = FindComponent<CarController>();
        m_Bike = FindComponent<BikeController>();
        m_Tyres = FindComponent<SkidEffectControl>();
        m_Water = FindComponent<VehicleUnderwater>();
        Sceneling()->FindAllInChildren(m_Wheels);
        constexpr float Axle = 0.3f; // metres
        const auto ahead = [&](const auto& wheel) {
            return Sceneling()->PointToLocal(wheel->Sceneling()->Position()).z;
        };
        for (const auto& wheel : m_Wheels)
            if (std::ranges::none_of(m_Wheels, [&](const auto& other) { return ahead(other) < ahead(wheel) - Axle; }))
                m_LastWheels.AddUnique(wheel);
    }

    bool IsBrakingHard() const {
        constexpr float HardBraking = 0.8f;
        return (m_Car ? m_Car->BrakeInput() : m_Bike ? m_Bike->BrakeInput() : 0) > HardBraking;
    }

    void OnPhysicsStep(float step) override {
        const auto hero = vehicle && vehicle->driver ? gameplayDirector->Player() : nullptr;
        const bool isDriven = hero && vehicle->driver == hero->Component::Sceneling();
        if (isDriven && m_Tyres) m_Tyres->ShowSlip(IsBrakingHard());
        if (std::exchange(m_IsDriven, isDriven) && !isDriven && m_Tyres) m_Tyres->SetEffectEnabled(false);
        if (!isDriven) return;
        const Vector3 velocity = vehicle->Rigidbody()->Velocity();
        FeelLanding(step);
        FeelGround();
        RaiseDust(velocity.Length() * step);
        const float lost = Distance(std::exchange(m_Velocity, velocity), velocity);
        if (const auto place = std::exchange(m_TouchedAt, {})) FeelCrash(*place, lost);
    }

    void OnFrame(float deltaTime) override {
        constexpr float Seconds = 0.45f, Swing = 3.5f, Speed = 34; // degrees, radians a second
        if (m_IsDriven && m_Tremble > 0) {
            const auto wave = [](float speed) {
                return float(std::sin(std::fmod(engine::Time::Now() * speed, 2 * engine::Pi)));
            };
            engine::CameraShake::Add({}, {m_Tremble * (wave(61) + wave(43)) / 2, 0, m_Tremble * wave(37) / 2});
        }
        if (m_Jolt <= 0) return;
        m_Jolt = std::max(0.0f, m_Jolt - deltaTime / Seconds);
        const float angle = Swing * m_Jolt * m_Jolt, phase = Speed * Seconds * m_Jolt;
        engine::CameraShake::Add({}, {angle * std::sin(phase), 0, angle * std::cos(0.7f * phase) / 2});
    }

    /// Wheels touch nothing that would tell of it: they stand on their springs.
    void FeelLanding(float step) {
        constexpr float Hop = 0.25f, Noticeable = 3, Hardest = 14, Pause = 0.5f; // seconds, metres a second, seconds
        const auto standing = std::ranges::find_if(m_Wheels, [](const auto& wheel) { return wheel->IsGrounded(); });
        if (standing == m_Wheels.end()) {
            m_Aloft += step;
            m_Fall = -m_Velocity.y;
        } else if (std::exchange(m_Aloft, 0) > Hop && m_Fall > Noticeable) {
            m_Jolt = std::max(m_Jolt, std::sqrt(std::min(m_Fall / Hardest, 1.0f)));
            const Vector3 middle = Position();
            Show(m_LandingEffect, {middle.x, (*standing)->GroundContact().point.y, middle.z}, Pause);
        }
    }

    /// On roads only high speeds make it tremble, beside them all but the lowest.
    void FeelGround() {
        constexpr float OnRoads = 0.22f, Beside = 0.4f; // degrees
        m_Tremble = 0;
        for (const auto& wheel : m_LastWheels) {
            if (!wheel->IsGrounded()) continue;
            const float speed = m_Velocity.Length();
            m_Tremble = IsOnEarth(*wheel) ? Beside * engine::InverseLerp(4, 25, speed)
                                          : OnRoads * engine::InverseLerp(22, 50, speed);
        }
    }

    static bool IsOnEarth(const engine::Wheel& wheel) {
        return wheel.IsGrounded() && wheel.GroundContact().collider->Sceneling()->Tag() == Tags::Grass;
    }

    /// Behind the last wheels, where they roll on earth, sand or grass.
    void RaiseDust(float way) {
        constexpr float Apart = 0.6f, Slowest = 4, Share = 0.45f; // metres, metres a second, of the vehicle's speed
        if ((m_Way += way) < Apart) return;
        m_Way = 0;
        if (m_Velocity.Length() < Slowest || (m_Water && m_Water->IsPartialyUnderWater())) return;
        for (const auto& wheel : m_LastWheels) {
            if (!IsOnEarth(*wheel)) continue;
            if (!m_Dust && m_DustEffect) m_Dust = m_DustEffect->Instantiate(Position(), {}, Sceneling());
            if (const auto dust = m_Dust ? m_Dust->FindComponent<engine::Particles>() : nullptr)
                dust->EmitAt(wheel->GroundContact().point, m_Velocity * Share + Vector3::Up);
        }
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

    // All may be missing.
    engine::Held<engine::Blueprint> m_CrashEffect, m_ScrapeEffect, m_LandingEffect; ///< `GameplayEffect`s
    engine::Held<engine::Blueprint> m_DustEffect;                                   ///< `Particles`
    Ref<CarController> m_Car;
    Ref<BikeController> m_Bike;
    Ref<SkidEffectControl> m_Tyres;
    Ref<VehicleUnderwater> m_Water;

    engine::List<Ref<engine::Wheel>> m_Wheels, m_LastWheels;
    Ref<engine::Sceneling> m_Dust; ///< since it first raised some
    bool m_IsDriven = false;
    float m_Way = 0;                    ///< metres since the last puff of dust
    float m_Aloft = 0, m_Fall = 0;      ///< seconds without ground, and the speed at which it came back to it
    Vector3 m_Velocity;                 ///< in the step before
    std::optional<Vector3> m_TouchedAt; ///< in the step before
    float m_Jolt = 0;                   ///< 0..1, of the view
    float m_Tremble = 0;                ///< degrees, of the view
    double m_NextEffect = 0;            ///< game time
};

}
}

ENGINE_DESCRIBE(App::PlayerDrivingEffects) {
    ENGINE_FIELD(m_CrashEffect);
    ENGINE_FIELD(m_ScrapeEffect);
    ENGINE_FIELD(m_LandingEffect);
    ENGINE_FIELD(m_DustEffect);
}
