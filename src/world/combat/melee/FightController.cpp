/*
 * Runs a bare-handed fighting stance that lives in the animator's fight flag and a timer. Run
 * opens it, Control and kick prolong it while attack is pressed or a punch plays, and the flag
 * drops once the timer is no longer in progress. Clip events then do the harm: OnPunch and OnKick
 * damage the attack zone's current target, and OnKick also moves and rescales the zone until
 * OffKick puts it back.
 */
#include "world/combat/melee/FightController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "foundation/records/GunType.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/VehicleExplosion.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

ENGINE_DESCRIBE(App::FightController) {
    ENGINE_FIELD(stayFightingDuration);
    ENGINE_FIELD(punchDamage);
    ENGINE_FIELD(kickDamage);
    ENGINE_FIELD(kickPosition);
    ENGINE_FIELD(zdrojZvuku);
    ENGINE_FIELD(klipy);
    ENGINE_FIELD(attackZoneKickScale);
    ENGINE_FIELD(attackZoneNormalScale);
    // The clips call these by name, so a renamed string here must be renamed in the clips too.
    type.Operation("OnPunch", &FightController::OnPunch);
    type.Operation("OnKick", &FightController::OnKick);
    type.Operation("OffKick", &FightController::OffKick);
}

namespace App {

using engine::Ref;

void FightController::OnObjectCreated() {
    animatorHandler = GetComponentSafe<PlayerAnimatorHandler>(Sceneling());
    attackZone = GetComponentInChildrenSafe<AttackZone>(Sceneling());
    // Taken before any kick moves the zone, so that OffKick has a place to return it to.
    if (attackZone) attackZoneCurrentPos = attackZone->Sceneling()->LocalPosition();
}

void FightController::Run() {
    fightTimer.Run(stayFightingDuration);
    animatorHandler->SetFight(true);
}

bool FightController::Running() const { return animatorHandler->Fight(); }

void FightController::Stop() {
    animatorHandler->SetFight(false);
    animatorHandler->SetPunch(false);
    fightTimer.Stop();
}

bool FightController::KeepStance(bool attackPressed) {
    // The timer restarts on each such frame, so with the default 2 the stance ends two seconds
    // after the last of them.
    if (attackPressed || animatorHandler->PunchState().Running()) fightTimer.Run(stayFightingDuration);
    animatorHandler->SetFight(fightTimer.InProgress());
    return Running();
}

void FightController::Control(bool attackPressed) {
    if (!Running()) return;
    // KeepStance must stand first: it also updates the timer and the flag. Behind attackPressed it
    // would be skipped whenever the button is up, and the stance would not run out here.
    animatorHandler->SetPunch(KeepStance(attackPressed) && attackPressed);
    if (fightTimer.Done()) fightTimer.Stop();
}

void FightController::kick(bool attackPressed) {
    const auto holdsWeapon = [](const auto& controller) {
        return controller && controller->GunType() != GunType::Unknown;
    };
    // With a weapon in hand the kick follows the button and needs no stance; without one, it needs
    // a running stance.
    if (holdsWeapon(FindComponent<ShotController>()) || holdsWeapon(FindComponent<MeleeWeaponController>()))
        animatorHandler->SetKick(attackPressed);
    if (Running()) animatorHandler->SetKick(KeepStance(attackPressed) && attackPressed);
}

void FightController::OnPunch() {
    const auto target = attackZone->TargetHealth();
    if (!target) return;
    PlayRandom(zdrojZvuku, klipy);
    target->ApplyDamage(punchDamage, DamageTypes::Punch, {}, {}, 1);
}

void FightController::OnKick() {
    attackZone->Sceneling()->SetLocalPosition(kickPosition->LocalPosition());
    attackZone->Sceneling()->SetLocalScale(attackZoneKickScale);
    // Sounds even when the kick meets nothing, unlike a punch, which is silent without a target.
    PlayRandom(zdrojZvuku, klipy);
    const auto target = attackZone->TargetHealth();
    if (!target) return;

    // On these light rides the kick goes to the rider alone; the ride itself takes neither force
    // nor damage.
    const engine::Name tag = target->Sceneling()->Tag();
    if (tag == Tags::Bicycle || tag == Tags::Gyroboard || tag == Tags::Skateboard || tag == Tags::Unicycle)
        return KickOffRider(GetComponentSafe<VehicleComponents>(target->Sceneling()));

    if (const auto vehicle = target->FindComponent<IVehicleForceApplicator>()) vehicle->AddForceVehicle(10000);
    if (const auto ragdoll = target->FindComponent<RagdollHelper>()) ragdoll->AddForceBodyLife(100);
    // Whatever can explode counts as a vehicle and takes half as much again: 100 * 1.5 = 150 by
    // default.
    const bool isVehicle = bool(target->FindComponent<VehicleExplosion>());
    target->ApplyDamage(kickDamage * (isVehicle ? 1.5f : 1), DamageTypes::Punch, {}, {}, 1);
    // A bike takes the damage itself and then loses its rider as well.
    if (const auto vehicle = isVehicle ? GetComponentSafe<VehicleComponents>(target->Sceneling()) : nullptr;
        vehicle && vehicle->type == VehicleType::Bike)
        KickOffRider(vehicle);
}

void FightController::KickOffRider(const Ref<VehicleComponents>& vehicle) const {
    constexpr float ThrowSpeed = 20; // m/s
    const auto rider = ThrowOffRider(vehicle);
    // The push is horizontal and equally fast at any distance: a rider 3 m to the side and 4 m
    // ahead flies off at 12 and 16 m/s along those axes.
    if (const auto ragdoll = rider ? rider->GetAgentComponent<RagdollHelper>() : nullptr)
        ragdoll->SetRagdollVelocity((rider->Position() - Sceneling()->Position()).Flat().Unit() * ThrowSpeed);
    if (const auto health = GetComponentSafe<Health>(rider))
        health->ApplyDamage(kickDamage, DamageTypes::Punch, {}, {}, 1);
}

void FightController::OffKick() {
    attackZone->Sceneling()->SetLocalPosition(attackZoneCurrentPos);
    // The scale returns to the configured value, not to one remembered from before the kick.
    attackZone->Sceneling()->SetLocalScale(attackZoneNormalScale);
}

}
