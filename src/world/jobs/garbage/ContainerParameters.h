#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class Animator;
class AudioSource;
class BoxCollider;
class Particles;
}
namespace Zt::Map {
class MapIcon;
}

namespace App {

class DumpsterController;
class GameplayEffect;

/// The approach to a container for AI trucks, on its child "AIpoint".
class AIPointController final : public BaseBehaviour {
    ENGINE_TYPE(AIPointController)
public:
    /// A truck that is as near to one of these as to `finish` restarts its approach.
    engine::Ref<engine::Sceneling> virtualBack, virtualLeft, virtualRight;
    engine::Ref<engine::Sceneling> finish; ///< a child of the container; +z is the direction of approach
    bool IsFull = false;                   ///< reserved by an AI truck or by the player's job
};

/// A garbage container. It can be lifted and emptied, be the target of the player's job, and fall off a truck.
class ContainerParameters final : public BaseBehaviour {
    ENGINE_TYPE(ContainerParameters)
public:
    void Initialize(const engine::Ref<DumpsterController>& spot);
    void UpdateState(float deltaTime);

    /// Hangs it below the truck's container position.
    void StartLift(const engine::Ref<engine::Sceneling>& parent);
    /// Does nothing outside a lift unless forced; force also puts it back on its spot.
    void EndLif(bool toDefaultPosition, bool force = false);
    /// Empties it; true when it was the job's target.
    bool Collect();
    void SetAsCollected() { Collected = true; }
    void SetParent(const engine::Ref<engine::Sceneling>& parent) { Sceneling()->SetParent(parent); }
    void ResetParent();
    void DeactivateEmmiters();

    void ActivateColliders() { SetCollidersActive(true); }
    /// With `reactivate` they come back a moment later.
    void DeactivateColliders(bool reactivate);
    void ActivateCollider();
    void DeactivateCollider();
    /// Throws it off as a physics body.
    void ActivatePhysic();
    void DeactivatePhysic();

    void SetAsMissionDumpster();
    void DeactivateMissionDumpster();
    /// Whether its approach point is reserved.
    bool CheckAI() const { return aiPointController->IsFull; }
    void ClearAIPoint() { aiPointController->IsFull = false; }
    void ResetToDefaultState();
    /// The truck that holds it has exploded.
    void OnDestroyDumper();

    bool IsFull = true;
    bool Collected = false;       ///< emptied by a lift
    bool PhysicActivated = false; ///< it fell off a truck
    bool InMission = false;       ///< the job's target

private:
    using Object = engine::Ref<engine::Sceneling>;
    using Reference = engine::AssetLink<engine::Blueprint>;
    struct LidPose {
        Object lid;
        engine::Vector3 position;
        engine::Quaternion rotation;
    };

    void OnObjectDestroyed() override;
    void ResetState();
    void SetCollidersActive(bool isActive) const;
    void SetBlinking();
    void Play(engine::Name state) const;
    void StopAnimation() const;
    void ShowGuideLines(bool isShown) const;
    void ShowMapIcon(bool isShown) const;
    void HideStink();
    void Refill();
    void Drain();
    engine::Ref<GameplayEffect> ShowEffect(const engine::Held<engine::Blueprint>& blueprint,
                                           const Object& parent) const;
    void OnStinkEffectBlueprintReceived(const Reference&, const engine::Held<engine::Blueprint>& blueprint);
    void OnGarbageGabgsEffectBlueprintReceived(const Reference&, const engine::Held<engine::Blueprint>& blueprint);

    engine::Ref<engine::BoxCollider> MainCollider; ///< may be missing, like the next and the lids
    Object Colliders;
    Object garbageTruckDetector, contactCollider;
    engine::List<engine::Ref<engine::Particles>> effects; ///< not read
    Object garbageBagsEffectParent, shinkEffectPosition;
    Object leftDoor, rightDoor;
    Object leftPulsingLine, rightPulsingLine;

    Object myDefaultParent;
    engine::Vector3 myDefaultPosition;
    engine::Quaternion myDefaultRotation;
    engine::List<LidPose> m_LidPoses;
    engine::Ref<engine::BoxCollider> myCollider;
    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<engine::Animator> animator;
    engine::Ref<AIPointController> aiPointController;
    engine::Ref<DumpsterController> dumpsterController;
    engine::Ref<GameplayEffect> stinkGameplayEffect;
    engine::Ref<Zt::Map::MapIcon> activeMissionMapIcon; ///< may be missing
    bool inLift = false;
    bool isPlayer = false; ///< the player drives the truck that lifts it
    // Seconds left; 0 is idle
    float checkerTimer = 0, animationTimer = 0, maxBlinkingTimer = 0, toDrainTimer = 0, animatorEnableTimer = 0,
          blinkingTimer = 0, colliderActivatorTimer = 0;
};

}
