/*
 * Equips the hero with a power and supplies targets and pictures for it. `Slot` stores what it
 * finds in `power`, but the spawning methods only return their result: the test itself has to put
 * it in `person` or `car` before it asks what happened to them.
 */
#include "support/PowerStage.h"
#include "engine/navigation/NavAgent.h"
#include "engine/render/Camera.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/crime/CrimePolicePursuitManager.h"

using engine::Ref;

Ref<App::Ability> PowerStage::Slot(const std::string& id) {
    const auto& manager = hero->AbilityManager();
    for (const auto& passive : manager->PassiveAbilities())
        if (passive->Settings()->ID() == id) return power = passive;
    // Slot 0 is read back as the primary ability. A passive one has returned above and leaves this
    // slot as it was.
    manager->SetAbility(id, 0, false);
    return power = manager->Primary();
}

Ref<App::HumanAgent> PowerStage::SpawnVictim(engine::Vector3 offset, const char* id) {
    // Or police cars run the hero over.
    director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false);
    const auto victim = SpawnPerson(offset, 180, id).As<App::HumanAgent>();
    // Pinned to the spot for as long as he has not fallen, whatever his AI wants.
    const engine::Vector3 spot = victim->Position();
    // Shared, because the callback needs its own handle to cancel itself, and that exists only
    // once `CallRepeating` has returned.
    const auto pin = std::make_shared<engine::CallHandle>();
    *pin = hero->CallRepeating(0, 0.02f, [life = victim, spot, pin] {
        // More than 1 m from the spot means that something has moved him, so the pin lets go for
        // good.
        if (!life || !life->IsSpawned() || life->RagdollHelper()->Ragdolled() || Distance(life->Position(), spot) > 1)
            return pin->Cancel();
        life->SetPosition(spot);
        if (life->NavMeshAgent()->IsEnabled()) life->NavMeshAgent()->Warp(spot);
    });
    return victim;
}

Ref<engine::Sceneling> PowerStage::SpawnCar(engine::Vector3 offset, float yaw) {
    return SpawnVehicle("Vehicle.Hatchback", offset, yaw)->Sceneling();
}

void PowerStage::DespawnCar() {
    // `car` is emptied first, so a second call does nothing.
    if (car) std::exchange(car, {})->FindComponent<App::VehicleComponents>()->Despawn();
}

void PowerStage::Pictures(const std::string& name, float reach) {
    if (!support::ScreenshotFolder()) return;
    support::Screenshot(name);
    const auto camera = engine::Sceneling::Create("side camera");
    // Along the world's axes, so the hero should face +z. With a reach of 9 the middle is 2 m up
    // and 4.5 m ahead of him.
    const engine::Vector3 middle = hero->Position() + engine::Vector3{0, 0.5f + reach / 6, reach / 2};
    camera->SetPosition(middle + engine::Vector3{-3 - reach * 0.65f, 1 + reach / 6, -reach / 6});
    camera->LookAt(middle);
    camera->AddComponent<engine::Camera>()->SetOrder(100);
    support::Screenshot(name + "-side");
    camera->DestroyNow();
}

void PowerStage::FillEnergy() { hero->EnergyManager()->Spawned(); }
float PowerStage::Energy() const { return hero->EnergyManager()->CurrentEnergy(); }
