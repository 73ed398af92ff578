/*
 * Keeps the gravity targets of a throwing weapon in step with its state and sorts what was hit
 * into kinds of target. Subclasses pass colliders to AddTargetsOf, and the manager then moves the
 * targets in the fixed update.
 */
#include "world/weapons/launchers/KnockbackFirearm.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/GameHelper.h"
#include "world/hits/Hits.h"

ENGINE_DESCRIBE(App::KnockbackFirearm) {}

namespace App {

void KnockbackFirearm::OnInitialize() {
    FirearmWeapon::OnInitialize();
    gravityTargetManager.Initialize(Owner());
}

void KnockbackFirearm::OnDeinitialize() {
    FirearmWeapon::OnDeinitialize();
    gravityTargetManager.ClearTargets();
}

void KnockbackFirearm::OnArm() {
    FirearmWeapon::OnArm();
    gravityTargetManager.ClearTargets();
}

void KnockbackFirearm::OnDisarm() {
    FirearmWeapon::OnDisarm();
    gravityTargetManager.ClearTargets();
}

// The order of the cases matters: people and vehicles are taken whatever the flag says, and the
// boss case precedes the loose bodies so that a boss is not thrown like a crate.
void KnockbackFirearm::AddTargetsOf(const engine::Ref<engine::Collider>& collider, bool takesLooseBodies) {
    const Struck struck = Identify(collider);
    if (struck.agent.Is<HumanAgent>()) {
        gravityTargetManager.AddHumanTarget(struck.object);
    } else if (struck.vehicle) {
        // The driver is put out before the vehicle becomes a target, so that each of them is
        // thrown separately.
        if (const auto driver = GameHelper::TryKickOffDriver(struck.object))
            gravityTargetManager.AddHumanTarget(driver);
        gravityTargetManager.AddVehicleTarget(struck.object);
    } else if (takesLooseBodies && struck.health &&
               (struck.health->IsBoss || WhoIs::CompareSceneling(struck.object, WhoIs::Masks().AllHumans()))) {
        gravityTargetManager.AddBossTarget(struck.object); // an animal or a helicopter can't be thrown either
    } else if (takesLooseBodies && !collider->IsTrigger()) {
        // The target is the body's own object, which may be a parent of the collider's. Kinematic
        // bodies are left out, as forces don't move them.
        if (const auto body = collider->Body(); body && !body->IsKinematic())
            gravityTargetManager.AddVehicleTarget(body->Sceneling());
    }
}

}
