/*
 * Picks the person or rider under the crosshair, throws a fish at that target and sets a shark on
 * it. `CanActivate` resolves the aim and stores the target and vehicle, and `OnActivated` works
 * from those stored values, so a successful test has to come first. `OnUpdate` then flies the fish
 * and hides it shortly after it lands. Later casts reuse the same fish and shark.
 */
#include "world/abilities/summons/AbilityShark.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "foundation/records/AttributeData.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/QvSharkController.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::AbilityShark) {
    ENGINE_FIELD(sharkBlueprint);
    ENGINE_FIELD(fishShotBlueprint);
    ENGINE_FIELD(shotHeightCorrector);
}

namespace App {

using engine::Ref, engine::Vector3;

void AbilityShark::OnInitialized() {
    Ability::OnInitialized();
    fishShotSceneling = fishShotBlueprint->Instantiate(Sceneling());
    DeactivateShotPath();
}

void AbilityShark::OnObjectDestroyed() {
    // The shark is instantiated without a parent, so it would outlive this object if it were not
    // destroyed here.
    if (sharkcontroller) sharkcontroller->Sceneling()->Destroy();
}

float AbilityShark::GetEnergyConsumationModifier() { return Percentual(AttributeType::SharkEnergyCost); }

void AbilityShark::StoreTarget(const Ref<engine::Sceneling>& targetObject,
                               const Ref<VehicleComponents>& targetVehicle) {
    target = targetObject;
    vehicle = targetVehicle;
}

// Stores the target as a side effect, even when the answer is no: a hit on something that is not a
// person leaves `target` empty.
bool AbilityShark::CanActivate() {
    const auto collider = AimHit().collider;
    if (!Ability::CanActivate() || !collider) return false;
    const auto ridden = WhoIs::Resolve(collider, WhoIs::Masks().AllStreetVehicles()).sceneling;
    const auto components = ridden ? ridden->FindComponent<VehicleComponents>() : nullptr;
    if (const auto rider = components ? components->GetCurrentDriver() : nullptr)
        StoreTarget(rider->Sceneling(), components);
    else
        StoreTarget(WhoIs::Resolve(collider, WhoIs::Masks().AllHumans()).sceneling, {});
    return target && target.Get() != Owner();
}

void AbilityShark::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    if (!sharkcontroller) {
        sharkcontroller = sharkBlueprint->Instantiate()->FindComponent<QvSharkController>();
        sharkcontroller->Initialization(Owner());
    }
    sharkcontroller->StartAttack(target.Get(), vehicle);
    bRenderShotPath = true;
    pathTimer.Stop();
    fishShotSceneling->SetPosition(Owner()->Position() + shotHeightCorrector);
    SetActiveSafe(fishShotSceneling, true);
}

void AbilityShark::OnUpdate(float deltaTime) {
    constexpr float FishSpeed = 30; // metres a second
    PlayCastAnimation();
    // Tested before `goal` is computed, since the target may vanish while the fish is in the air.
    if (pathTimer.Done() || !target) DeactivateShotPath();
    if (!bRenderShotPath) return;
    const Vector3 goal = target->Position() + shotHeightCorrector;
    fishShotSceneling->LookAt(goal);
    // At 30 metres a second, a frame of 0.02 s moves the fish 0.6 metres; `MoveTowards` stops at
    // the goal instead of passing it.
    fishShotSceneling->SetPosition(MoveTowards(fishShotSceneling->Position(), goal, FishSpeed * deltaTime));
    if (Distance(fishShotSceneling->Position(), goal) > 0.1f) return;
    // The fish stays visible at the target until this half-second timer lets `DeactivateShotPath`
    // hide it.
    pathTimer.Run(0.5f);
    bRenderShotPath = false;
}

void AbilityShark::OnDeactivated() {
    Ability::OnDeactivated();
    DeactivateShotPath();
}

void AbilityShark::DeactivateShotPath() {
    pathTimer.Stop();
    bRenderShotPath = false;
    SetActiveSafe(fishShotSceneling, false);
}

}
