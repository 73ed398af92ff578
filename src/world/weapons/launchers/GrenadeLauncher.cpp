/*
 * Lobs shells and throws what their blast reaches. OnShoot only launches the shell and hands it
 * this launcher; the blast comes back later through the base class, which calls
 * ThrowAndDecreaseHealth for a target.
 */
#include "world/weapons/launchers/GrenadeLauncher.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/thrown/GrenadeProjectile.h"

ENGINE_DESCRIBE(App::GrenadeLauncher) {
    ENGINE_FIELD(bulletBlueprint);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(weaponDissipation);
}

namespace App {

void GrenadeLauncher::OnInitialize() {
    BlastLauncher::OnInitialize();
    // The base has already initialised the manager without sounds, so this call must come after
    // it.
    gravityTargetManager.Initialize(Owner(), sounds.HumanImpacts, sounds.VehicleImpacts);
}

void GrenadeLauncher::OnShoot(const engine::Ref<engine::Sceneling>& outer) {
    constexpr float Speed = 20; // metres per second
    const engine::Vector3 start = outer->Position();
    const auto object = SpawnTimed(bulletBlueprint, start, engine::Quaternion::Look(LobAimPoint(*this) - start), 5);
    const auto shell = GetComponentSafe<GrenadeProjectile>(object);
    if (!shell) return;
    shell->Initialize(engine::Ref(this));
    shell->Rigidbody()->AddForce(LobDirection(object->Forward(), weaponDissipation) * Speed,
                                 engine::Push::VelocityChange);
}

// Distance makes no difference here: the direction is normalised again and the damage share is
// fixed at 1. A person near the edge is thrown with the same 0.75 as one at the centre.
void GrenadeLauncher::ThrowAndDecreaseHealth(GravityTarget& target, const Push& push) {
    constexpr float DownTime = 3; // seconds
    const engine::Ref<engine::Sceneling> object = target.Owner();
    target.Lift(0.05f);
    target.Throw(push.direction.Unit(), push.force);
    target.Fall(DownTime);
    Tumble(target);
    if (const auto human = target.As<HumanGravityTarget>()) human->SetAutoStandUp(DownTime);
    Hurt(object, 1);
}

}
