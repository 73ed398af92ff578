#include "world/weapons/launchers/KnockbackFirearm.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/GameHelper.h"
#include "world/weapons/Victims.h"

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

void KnockbackFirearm::AddTargetsOf(const engine::Ref<engine::Collider>& collider, bool takesLooseBodies) {
    const Victim victim = ResolveVictim(collider, RiderRule::Leave);
    if (victim.agent.Is<HumanAgent>()) {
        gravityTargetManager.AddHumanTarget(victim.object);
    } else if (victim && !victim.agent) {
        if (const auto driver = GameHelper::TryKickOffDriver(victim.object))
            gravityTargetManager.AddHumanTarget(driver);
        gravityTargetManager.AddVehicleTarget(victim.object);
    } else if (takesLooseBodies && victim.health && victim.health->IsBoss) {
        gravityTargetManager.AddBossTarget(victim.object);
    } else if (takesLooseBodies && !collider->IsTrigger()) {
        if (const auto body = collider->Body(); body && !body->IsKinematic())
            gravityTargetManager.AddVehicleTarget(body->Sceneling());
    }
}

}
