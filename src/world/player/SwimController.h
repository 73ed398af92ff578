#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Map.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace engine {
class AudioClip;
class AudioSource;
class Blueprint;
class Body;
class Particles;
class Payload;
enum class HumanBone : uint8_t;
}

namespace App {

enum class GunType : int32_t;
class CharacterRotator;
class PlayerAnimatorHandler;
class PlayerSwimTriggerDetector;
class Water;

/// Swimming, diving and wading, and the oxygen for diving.
class SwimController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(SwimController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Swim; }
    bool Running() const override { return running; }
    void Run() override;
    void Stop() override;
    /// In each frame.
    void Control(bool isUpHeld, bool isDownHeld, bool isSprintHeld, float horizontalAxis, float verticalAxis);

    /// Whether the ship shop may be offered meanwhile.
    bool IsAllowedShipShop() const { return m_IsAllowedShipShop; }
    void SetIsAllowedShipShop(bool isAllowed) { m_IsAllowedShipShop = isAllowed; }

    /// Whether swimming can run now. Stops it if he has left the water.
    bool Runnable();
    /// Call it after a teleport.
    void FeelWater();
    bool IsUnderwater() const;
    /// Metres of his eyes below the surface; 0 without water.
    float DepthUnderwater() const;
    bool WalkingInWater() const;
    /// At his position.
    void WaterSplash();
    float CurrentOxygen() const { return currentOxygen; }
    void SetCurrentOxygen(float oxygen) { currentOxygen = oxygen; }

    engine::Ref<Water> usedWater; ///< that the hero is in
    float currentOxygen = 0, maxOxygen = 100;
    bool running = false; ///< swims right now

private:
    struct SplashableBodyPart {
        engine::List<engine::Ref<engine::Particles>> splashParticles;
        engine::Ref<engine::AudioSource> splashSound;
        engine::Ref<engine::Sceneling> parent;
    };

    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnDespawned() override { Stop(); }
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override { Stop(); }
    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float step) override;

    void OnStartSwim(const engine::Ref<Water>& water);
    void OnEndSwim();
    void OnAsignFootstepWater(const engine::Ref<Water>& water) { usedWater = water; }
    void TakeBreath(const engine::Payload&, const engine::Payload&) { currentOxygen = maxOxygen; }

    bool IsDriving() const;
    bool IsOnGround() const;
    bool HasLeftWater() const;
    void Breathe();
    void LeaveSinkingVehicle();
    void PutWeaponAway();
    void FollowModes();
    void Push(float step);
    void StayBelowSurface(float step);

    // Clip events
    void LeftHandSplash();
    void RightHandSplash();
    void LeftFootSplash();
    void RightFootSplash();
    void PlaySwimSplash(engine::HumanBone bone);

    float moveForce = 550;              ///< newtons
    float drag = 1;                     ///< as of a body
    float movingTurnSpeed = 10;         ///< degrees in a physics step
    float oxygenRecoveryPerSecond = 15; ///< in each breath, as the next two
    float oxygenLoosingPerSecond = 0.8f;
    float oxygenDamagePerSecond = 10;
    float MaxOffsetFromTop = -1.5f; ///< metres that his feet stay away from the surface
    bool m_IsAllowedShipShop = true;
    engine::Held<engine::Blueprint> swimSplashBlueprint;
    engine::Ref<PlayerSwimTriggerDetector> topSwimDetector, bottomSwimDetector, footSwimDetector; ///< below one parent
    engine::List<engine::Held<engine::AudioClip>> swimAudioClips, waterFootstepsClips;
    engine::Ref<engine::Sceneling> bodyCenter; ///< he turns about it

    engine::Ref<PlayerAgent> m_Player;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<CharacterRotator> characterRotator;
    engine::Ref<engine::Sceneling> headTransform, swimDetectorsParent;
    engine::Map<engine::HumanBone, SplashableBodyPart> splashableParts;
    bool wasUnderwater = false;
    bool triedKickOffVehicle = false;
    bool walkInWater = false; ///< his last splash was from wading
    float horizontalInput = 0, verticalInput = 0;
    float UpDownInput = 0; ///< of his pose: -1 down, 1 up
    engine::Vector2 smoothInput;
    DurationTimer refreshTimer; ///< until the next breath
    GunType m_StoredGun{};      ///< in his hand before he swam
};

}
