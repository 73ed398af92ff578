#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "world/vehicles/IVehicleController.h"

namespace engine {
class Body;
}

namespace App {

class CarController;
class DestroyableVegetation;
class InputActions;
class SkidEffectControl;
class VehicleUnderwater;

/// Feeds the player's input to the car. Pulling against the direction of travel brakes; at rest it reverses.
class PlayerCarControl final : public engine::Component, public IPlayerVehicleController {
    ENGINE_TYPE(PlayerCarControl)
public:
    bool IsControlEnabled() const override { return IsEnabled(); }
    void SetControlEnabled(bool isEnabled) override { SetEnabled(isEnabled); }

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;
    void OnFrame(float deltaTime) override;
    void OnObjectDisabled() override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnContactStay(const engine::Contact& contact) override;
    /// What stops it at once is felt.
    void FeelCrash(float deltaTime);
    /// By the speed that it has lost, in metres a second: the bodywork alone does not tell a wall from a lamp post.
    void SufferCrash(float speed);
    void SlideAlong(const engine::Contact& contact);
    /// Where it touches; not more often than every so many seconds.
    void ShowImpact(const engine::Held<engine::Blueprint>& effect, const engine::Contact& contact, float interval);
    bool Fells(const engine::Contact& contact);
    void BreakApart(DestroyableVegetation& thing) const;
    /// A parked vehicle rolls ahead of one that pushes at it, though its wheels are locked.
    void Shunt(const engine::Contact& contact);
    /// Nothing that can be moved or felled holds a car at full throttle for long.
    void PushThrough(const engine::Contact& contact);
    /// No turn and no kerb topples it. What throws it into the air still may.
    void KeepOnWheels(float deltaTime);
    /// A heavy body is slow to turn and to stop turning. It follows the wheel at once, as far as the tyres would go.
    void TurnIn(float steering, float deltaTime);
    /// Whoever brakes in a fast turn throws the tail round, and keeps it there as long as he steers into the turn.
    bool Drift(float steering, bool isBraking, float deltaTime);
    /// Water that does not drown a car would still hold it, and so would the edge of a quay below its floor, or a gap
    /// between two houses.
    void Crawl(float deltaTime);
    /// On its side or roof a car only spins its wheels. Gas or steering rocks it back on to them.
    void RockUpright(float deltaTime, bool isTrying);

    engine::Held<engine::Blueprint> m_CrashEffect, m_ScrapeEffect; ///< `GameplayEffect`s; may be missing

    engine::Ref<InputActions> input;
    engine::Ref<CarController> carController;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<SkidEffectControl> m_Tyres; ///< may be missing
    engine::Ref<VehicleUnderwater> m_Water; ///< may be missing
    double m_NextImpact = 0;                ///< game time
    double m_SlidUntil = 0;                 ///< game time
    float m_Pressure = 0;                   ///< seconds at full throttle without getting anywhere
    float m_Throttle = 0;
    bool m_IsDrifting = false;
    float m_ThrownFor = 0;                     ///< seconds that he has braked in a fast turn
    std::optional<engine::Vector3> m_Velocity; ///< in the step before
    float m_Jolt = 0;                          ///< 0..1, of the view
    double m_TouchedAt = -1;                   ///< game time: without a contact it was only put elsewhere
    float m_Blow = 0;                          ///< metres a second that it is losing in a crash
    float m_LyingFor = 0, m_UntilTold = 0;     ///< seconds
};

}
