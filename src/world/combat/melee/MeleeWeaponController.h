#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Layers.h"
#include "world/combat/guns/AgentWeaponController.h"
#include "world/combat/melee/AudioClips.h"

namespace engine {
class Blueprint;
class Collider;
}

namespace App {

class Health;
class IMeleeWeapon;
class PlayerAnimatorHandler;
class ShotController;
class VirtualTarget;

/// Swings the melee weapon in a character's hand, remembers whom the swing has hit, and plays the effects that all
/// melee hits share.
class MeleeWeaponController final : public AgentWeaponController, public IUpdatableAgentComponent {
    ENGINE_TYPE(MeleeWeaponController)
public:
    using SceneRef = engine::Ref<engine::Sceneling>;
    using ColliderRef = engine::Ref<engine::Collider>;

    bool CanUpdate() const override { return isSpawned && IsEnabled(); }
    void Update(float deltaTime) override;

    // All false while the base layer cross-fades
    bool IsInIdleState() const;
    bool IsInRunState() const;
    bool IsInAttackState() const;
    bool IsInRemoteAttackState() const;
    bool IsPossibleRotation() const { return IsInIdleState() || IsInAttackState(); }
    /// The hit window: a base, extra or ground attack runs and the wielder lives.
    bool CanApplyHit() const;

    // Asks the weapon; false, 0 or empty without a melee weapon
    bool CanUseMeleeAttack() const;
    bool CanUseRemoteAttack() const;
    float GetMaxDistance() const;
    float GetWeaponRigidBodyForce() const;
    engine::LayerMask GetTargetLayerMask() const;

    // The hits of the current swing
    bool IsTargetInTargetList(const SceneRef& target, const ColliderRef& collider) const;
    /// Through any collider, less than 0.5 s ago.
    bool IsTargetHitInOtherCollider(const SceneRef& target) const;
    /// Whether `DoHitBaseEffect` would record this contact. Weapons deal damage only then, or every further contact
    /// would.
    bool IsNewHit(const SceneRef& target, const ColliderRef& collider) const;
    void AddNewTarget(const SceneRef& target, const ColliderRef& collider);
    void ResetTargetList() { targetList.Clear(); }

    /// Sound, blood, the entry in the swing's list, and a lift, reaction or push.
    void DoHitBaseEffect(const SceneRef& target, const ColliderRef& collider,
                         const engine::Ref<engine::AudioSource>& audioSource, const AudioClips& clips,
                         bool displayBlood = false);
    void DoHitBaseEffect(const SceneRef& target, const ColliderRef& collider, bool displayBlood) {
        DoHitBaseEffect(target, collider, {}, {}, displayBlood);
    }

    // Effects on a victim
    /// Who makes him crawl is to blame for his death.
    static void CrawlTarget(const SceneRef& target, const SceneRef& attacker);
    void TryDoKOFall(const engine::Ref<PlayerAnimatorHandler>& victim) const;
    static void TryDoScream(const engine::Ref<Health>& victim);
    static void TryDoLongScream(const engine::Ref<Health>& victim, const engine::Ref<engine::AudioSource>& audioSource);
    static void playRandomSound(const engine::Ref<engine::AudioSource>& audioSource, const AudioClips& clips);

    void HideDefaultWeapon();
    void ShowDefaultWeapon();

    /// The target's hips, or the target itself, at the wielder's height.
    engine::Vector3 GetTargetPosition(const SceneRef& target) const;
    static bool IsRagdolled(const SceneRef& object);
    static bool IsEnemy(const SceneRef& object);
    bool isUnarmed() const;
    bool IsCrawling() const;

    engine::Vector3 throwDirection; ///< unit direction of the last remote attack
    bool Debugging = false;

private:
    /// The values of the animator's "MeleeAttackType".
    enum class AttackType : int32_t { None, Base, Extra, Ground, Remote };
    struct Target {
        SceneRef target;
        ColliderRef collider;
        double addedTime; ///< physics time
    };

    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnRun() override;
    void OnStop() override;
    void OnControl(bool attackPressed, bool attackDownPressed, bool isAimingShooting) override;
    App::GunType GetGunType() const override;

    engine::Ref<IMeleeWeapon> MeleeWeapon() const;
    SceneRef GetTargetInRadius(bool canUseOnlyAgainstLiveEnemy) const;
    static bool DoesTargetLie(const SceneRef& target);
    void StartAttack(AttackType attack);
    /// Makes the hero's hit seen and felt.
    void ShowImpact(const SceneRef& target);
    void LookAt(engine::Vector3 point) const;
    void ReactToHit(const SceneRef& target) const;
    void DisplayBlood(const SceneRef& target);
    void OnBloodReceived(const engine::AssetLink<engine::Blueprint>&, const engine::Held<engine::Blueprint>& blueprint);

    int koAnimationCount = 2;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<ShotController> shotController; ///< may be missing
    engine::Ref<VirtualTarget> virtualTarget;
    engine::List<Target> targetList;
    SceneRef lastBloodTarget;
};

}
