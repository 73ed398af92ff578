// Conditions on the NPC's weapon and on what it can see.
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/ai/AIUtils.h"
#include "world/ai/tree/AITask.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/ProjectileWeapon.h"
#include "world/weapons/WeaponsComponent.h"
#include <cctype>

namespace App::Tasks {
namespace {
constexpr std::string_view RPG_ID = "Weapon.RPG";

/// Ignores case: the catalogue spells its ids like the gun types, "Weapon.Rpg".
bool IsRocketLauncher(const Ref<WeaponBase>& weapon) {
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    return weapon && std::ranges::equal(weapon->Settings()->ID(), RPG_ID, {}, lower, lower);
}
}
}

AI_CONDITION(HasRPG) { return IsRocketLauncher(CurrentWeapon()); }
AI_CONDITION(IsWeaponArmed) { return CurrentWeapon() && CurrentWeapon()->IsArmed(); }

/// In the clip; the reserve does not count.
AI_CONDITION(HasAmmo) {
    const auto firearm = CurrentWeapon().As<FirearmWeapon>();
    return firearm && firearm->Ammo() > 0;
}

AI_CONDITION(IsRunningCustomMovement) {
    const auto& fight = EnemyOwner->AdvancedFightController();
    return fight && fight->RunningCustomMovement();
}

AI_CONDITION(IsTargetInWeaponRange) {
    const auto target = Target();
    const bool isArmed = CurrentWeapon() && CurrentWeapon()->IsArmed();
    const float range = isArmed ? EnemyOwner->WeaponsComponent->EffectiveWeaponRange() : 1;
    return target && Distance(Position(), target->Sceneling()->Position()) <= range;
}

namespace App::Tasks {

/// A physics test whose answer is kept for `CheckInterval` seconds.
class CachedLineTest : public AIEntityCondition {
    ENGINE_TYPE(CachedLineTest)
protected:
    virtual bool Test() const = 0;

    engine::Filter SightFilter() const {
        constexpr engine::LayerMask layers{LayerMasks::Obstacles.bits | LayerMasks::Of({Layers::Impact}).bits};
        return {.layers = layers, .hitsTriggers = false, .without = Transform};
    }
    /// Nothing was hit, or only the vehicle that `seen` sits in.
    static bool IsClear(const engine::RayHit& hit, const Ref<HumanAgent>& seen) {
        return !hit || (seen && AIUtils::IsPartOf(hit.collider, seen->GetVehicle()));
    }

private:
    bool OnCheck() final {
        const double now = engine::Time::Now();
        if (CheckInterval > now - m_LastCheckTime) return m_LastResult;
        m_LastCheckTime = now;
        return m_LastResult = Test();
    }

    float CheckInterval = 0.33f;
    double m_LastCheckTime = 0;
    bool m_LastResult = false;
};

/// Within 45 degrees of where the NPC faces, and not behind anything.
class IsPlayerInLineOfSight final : public CachedLineTest {
    ENGINE_TYPE(IsPlayerInLineOfSight)
    bool Test() const override {
        const auto player = Player();
        if (!player) return false;
        const Vector3 line = player->Position() - Position();
        if (Dot(Transform->Forward(), line.Unit()) < 0.7071068f) return false;
        return IsClear(
            engine::Physics::CastRay(Position() + 1.7f * Vector3::Up, line.Unit(), line.Length(), SightFilter()),
            player);
    }
};

/// Whether a shot from the muzzle would get through, wherever the NPC faces.
class IsTargetInLineOfSight final : public CachedLineTest {
    ENGINE_TYPE(IsTargetInLineOfSight)
    bool Test() const override {
        const auto target = Target();
        if (!target) return false;
        const auto firearm = CurrentWeapon().As<FirearmWeapon>();
        const Vector3 start = firearm ? firearm->AttackPosition()->Position() : Position() + 1.6f * Vector3::Up;
        const Vector3 line = target->TargetPosition()->Position() + 0.6f * Vector3::Up - start;
        const float radius = firearm.Is<ExplodableProjectileWeapon>() ? 0.3f : 0.05f;
        return IsClear(engine::Physics::CastSphere(start, radius, line.Unit(), line.Length(), SightFilter()),
                       target.As<HumanAgent>());
    }
};

/// Nobody else stands between him and his target, or right behind it.
class IsLineToTargetFree final : public CachedLineTest {
    ENGINE_TYPE(IsLineToTargetFree)
    bool Test() const override {
        constexpr float Shoulder = 0.4f, Chest = 1.4f; // metres
        const auto target = Target();
        if (!target) return false;
        const Vector3 start = Position() + Chest * Vector3::Up;
        const Vector3 line = target->TargetPosition()->Position() - start;
        const auto hit = engine::Physics::CastSphere(
            start, Shoulder, line.Unit(), line.Length() + Beyond,
            {.layers = LayerMasks::Of({Layers::Enemy}), .hitsTriggers = false, .without = Transform});
        return !hit || hit.object->IsChildOf(target->Sceneling());
    }

    float Beyond = 0; ///< metres behind the target that have to be free, too
};

/// False when a rocket would explode next to the shooter.
class IsSafeToShoot final : public CachedLineTest {
    ENGINE_TYPE(IsSafeToShoot)
    bool Test() const override {
        const auto target = Target();
        const auto firearm = CurrentWeapon().As<FirearmWeapon>();
        if (!target || !IsRocketLauncher(firearm)) return bool(target);
        const Vector3 start = firearm->AttackPosition()->Position();
        return !engine::Physics::CastSphere(
            start, 0.8f, (target->TargetPosition()->Position() - start).Unit(), MinSafeDistance,
            {.layers = LayerMasks::TargetsOfProjectiles, .hitsTriggers = false, .without = Transform});
    }

    float MinSafeDistance = 5; ///< metres
};

}

ENGINE_DESCRIBE(App::Tasks::CachedLineTest) { ENGINE_FIELD(CheckInterval); }
ENGINE_DESCRIBE(App::Tasks::IsPlayerInLineOfSight) {}
ENGINE_DESCRIBE(App::Tasks::IsTargetInLineOfSight) {}
ENGINE_DESCRIBE(App::Tasks::IsLineToTargetFree) { ENGINE_FIELD(Beyond); }
ENGINE_DESCRIBE(App::Tasks::IsSafeToShoot) { ENGINE_FIELD(MinSafeDistance); }
