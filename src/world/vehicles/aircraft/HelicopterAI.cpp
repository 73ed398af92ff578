/*
 * Runs an attack helicopter that flies along a spline, together with small helpers for turrets,
 * aiming and wrecks. The owner calls Initialize once the object exists, then Spawn with a path;
 * from then on OnFrame looks for the player, fires the middle weapon in bursts and launches rocket
 * pairs at random moments. Despawn undoes Spawn, unless the object has already been destroyed. The
 * helper components don't call the helicopter, and only the explosion looks for its config, to
 * tell a helicopter from other objects.
 */
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/splines/SplineFollower.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/time/MathHelper.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/projectiles/explosions/IExplosion.h"
#include "world/weapons/mounted/WeaponController.h"

namespace App {

using engine::Ref, engine::Vector3;

// Has to run before Spawn and Despawn, which use the spline controller found here without a check.
// The audio source is the one part that may be absent.
void HelicopterAI::Initialize(const Ref<GameplayDirector>& director) {
    m_GameplayDirector = director;
    m_Health = FindComponent<App::Health>();
    m_AudioSource = FindComponent<engine::AudioSource>();
    m_SplineController = FindComponent<engine::SplineFollower>();
    m_Config = GetComponentSafe<HelicopterAIConfig>(this);
    m_HitZoneManager = FindComponent<AIHelicopterHitZoneManager>();
    for (const auto& weapon : Weapons()) weapon->Initialize(director);
    m_HitZoneManager->Initialize(this);
    m_IsDestroyed = false;
}

Ref<ImpactEffectsManager> HelicopterAI::ImpactEffectsManager() const {
    // App:: is needed here because the method's own name hides the type inside the class. Before
    // Initialize there is no director, and callers get an empty Ref.
    return m_GameplayDirector ? m_GameplayDirector->ImpatEffectsManager() : Ref<App::ImpactEffectsManager>();
}

void HelicopterAI::Spawn(const Ref<engine::Spline>& spline) {
    // The path is set before the follower is enabled, so that it doesn't start out along an
    // earlier spline.
    m_SplineController->SetSpline(spline);
    SetActive(true);
    if (m_AudioSource) m_AudioSource->Play();
    for (const auto& weapon : Weapons()) weapon->Spawn();
    m_SplineController->SetEnabled(true);
}

void HelicopterAI::Despawn() {
    // The owner may still hold a Ref after the helicopter was shot down. OnObjectDestroyed sets
    // the flag, and the parts below are then left alone.
    if (m_IsDestroyed) return;
    if (m_AudioSource) m_AudioSource->Stop();
    for (const auto& weapon : Weapons()) weapon->Despawn();
    m_SplineController->SetEnabled(false);
    SetActive(false);
}

bool HelicopterAI::IsPlayerInLineOfSight(Vector3 playerPosition) {
    // 0.75 is the cosine of about 41 degrees, so with both vectors level the player has to be
    // within 41 degrees to either side of the nose.
    constexpr float FrontCone = 0.75f; // cosine
    const Vector3 direction = (playerPosition - Position()).Unit();
    if (Dot(direction.Flat(), Sceneling()->Forward().Flat()) < FrontCone) return false;
    // Must be read before the new ray overwrites the hit. The answer thus trails the player by one
    // cast, while the cone test above uses his present position.
    const auto seen = m_RaycastHits[0].collider;
    m_RaycastCommands[0] = {Position(), direction, m_Config->maxAimDistance};
    // The helicopter itself is left out, or its own colliders could end the ray at once.
    engine::Physics::CastRays(m_RaycastCommands, m_RaycastHits,
                              {.layers = LayerMasks::TargetsOfEnemyProjectiles, .without = Sceneling()});
    // The first thing struck decides: a ray that meets nothing, or an obstacle on another layer,
    // counts as not seen.
    return seen && seen->Sceneling()->Layer() == Layers::Player;
}

void HelicopterAI::OnFrame(float deltaTime) {
    const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    // Without a living player nothing below runs, so the pause timer, the burst and the weapons'
    // own updates all stand still.
    if (!player || player->Health()->Dead()) return;
    // The target is taken once per frame and lies one unit above the player's position. Each
    // weapon is turned before it is launched, so the shot leaves in the new direction.
    const auto fire = [target = player->Position() + Vector3::Up](const Ref<WeaponController>& weapon) {
        weapon->Sceneling()->LookAt(target);
        weapon->LaunchWeapon();
    };
    const bool isInSight = IsPlayerInLineOfSight(player->Position());
    m_DelayAfterShootingTimer -= deltaTime;
    // Out of sight the burst drains as fast as it grew. After 2 seconds of fire and 0.5 out of
    // sight it stands at 1.5, which leaves another 1.5 before the limit of 3. During a pause
    // neither branch runs.
    if (m_DelayAfterShootingTimer < 0 && !isInSight) {
        m_AttackDuration = std::max(m_AttackDuration - deltaTime, 0.0f);
    } else if (m_DelayAfterShootingTimer < 0) {
        m_AttackDuration += deltaTime;
        fire(midlleWeaponController);
        // The burst restarts from zero and the timer is set to 2, so with the default config the
        // middle weapon fires for about 3 seconds and rests for 2.
        if (m_AttackDuration > m_Config->maxShootingDuration) {
            m_AttackDuration = 0;
            m_DelayAfterShootingTimer = m_Config->delayAfterShooting;
        }
    }
    // Independent of the bursts, so rockets may also leave during a pause. The chance takes the
    // frame time into account: 6 per minute means a pair about every 10 seconds in sight.
    if (isInSight && MathHelper::HitProbabilityPerMinute(m_Config->rocketsPerMinute, deltaTime)) {
        fire(leftWeaponController);
        fire(rightWeaponController);
    }
    for (const auto& weapon : Weapons()) weapon->UpdateController(deltaTime);
}

/// Turns a turret towards a sibling object: up to 30 degrees up and to each side, and 45 degrees down.
class HelicopterAim final : public engine::Component {
    ENGINE_TYPE(HelicopterAim)
private:
    void OnObjectCreated() override { initialEuler = Sceneling()->LocalEulerAngles(); }
    void OnFrame(float) override {
        const auto limit = [](float angle, float most) {
            // Angles run from 0 to 360, so looking up gives values just below 360. With a limit of
            // 45, a pitch of 60 becomes 45, 300 (60 up) becomes 330 and 340 (20 up) stays.
            return angle > 180 && angle < 330 ? 330 : angle > most && angle < 180 ? most : angle;
        };
        // Local positions can be subtracted only because both objects share a parent.
        const Vector3 look = virtualPlayerTransform->LocalPosition() - Sceneling()->LocalPosition();
        angles = engine::Quaternion::Look(look).EulerAngles();
        // Roll keeps its starting value, so the turret never tips sideways.
        angles = {limit(angles.x, 45), limit(angles.y, 30), initialEuler.z};
        Sceneling()->SetLocalEulerAngles(angles);
    }

    Ref<engine::Sceneling> virtualPlayerTransform;
    Vector3 angles, initialEuler; ///< degrees, 0..360
};

/// Stands in for the player as a target.
class VirtualPlayer final : public engine::Component {
    ENGINE_TYPE(VirtualPlayer)
public:
    void UpdateTarget(const Ref<engine::Sceneling>& player) {
        // Without a player the object stays at the last position it was given.
        if (player) Sceneling()->SetPosition(player->Position());
    }
};

/// Tells whether a muzzle points at the player.
class EnemyGunRaycast final : public engine::Component {
    ENGINE_TYPE(EnemyGunRaycast)
public:
    bool HitPlayer(float distance) const {
        // Solid scenery is in the mask as well, so that a wall in front of the player stops the
        // ray and the answer is false.
        constexpr engine::LayerMask Solid = LayerMasks::Of(
            {Layers::Default, Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable, Layers::Ground});
        const engine::RayHit hit =
            engine::Physics::CastRay(Sceneling()->Position(), Sceneling()->Forward(), distance, {.layers = Solid});
        return hit && (hit.object->Layer() == Layers::Player || WhoIs::Compare(hit.collider, WhoIs::Entities().Player));
    }
};

/// Leaves a wreck in place of its object.
class EnemyExplosion final : public engine::Component, public IExplosion {
    ENGINE_TYPE(EnemyExplosion)
public:
    void Explode() override {
        // Detached first, because a child would be destroyed together with this object.
        burnedObject->SetParent({});
        burnedObject->SetActive(true);
        // Other objects can use this component too; only one with a helicopter config counts
        // towards the achievement.
        if (FindComponent<HelicopterAIConfig>())
            ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::helicopters, 1);
        Sceneling()->Destroy();
    }

private:
    Ref<engine::Sceneling> burnedObject; ///< an inactive child
};

}

ENGINE_DESCRIBE(App::HelicopterAIConfig) {
    ENGINE_FIELD(maxAimDistance);
    ENGINE_FIELD(maxShootingDuration);
    ENGINE_FIELD(delayAfterShooting);
    ENGINE_FIELD(rocketsPerMinute);
}
ENGINE_DESCRIBE(App::HelicopterAI) {
    ENGINE_FIELD(midlleWeaponController);
    ENGINE_FIELD(leftWeaponController);
    ENGINE_FIELD(rightWeaponController);
}
ENGINE_DESCRIBE(App::HelicopterAim) { ENGINE_FIELD(virtualPlayerTransform); }
ENGINE_DESCRIBE(App::VirtualPlayer) {}
ENGINE_DESCRIBE(App::EnemyGunRaycast) {}
ENGINE_DESCRIBE(App::EnemyExplosion) {
    ENGINE_FIELD(burnedObject);
    type.Operation("Explode", &EnemyExplosion::Explode);
}
