/*
 * Gathers the parts of a human character when he is initialized and answers questions about his
 * vehicle from them. OnInitialize() fills the lists of drivers, weapon controllers, IK targets and
 * prop holders, and the vehicle queries then walk the driver list, so they find nothing before it
 * has run. Several reactions pass straight on to Agent.
 */
#include "agents/HumanAgent.h"
#include "agents/AttackZone.h"
#include "agents/EnemyAgent.h"
#include "agents/HandPropsHolder.h"
#include "agents/Health.h"
#include "agents/HumanFireManager.h"
#include "agents/IKTarget.h"
#include "agents/RagdollHelper.h"
#include "agents/RagdollInteractor.h"
#include "agents/RigidbodyHelper.h"
#include "ai/AggressionTracker.h"
#include "ai/NavmeshWalker.h"
#include "clothes/ClothesManagerBase.h"
#include "combat/AdvancedFightController.h"
#include "combat/HitHandler.h"
#include "combat/PlayerWeapons.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/physics/Collider.h"
#include "player/CharacterModesHandler.h"
#include "player/PlayerAnimatorHandler.h"
#include "player/SwimController.h"
#include "vehicles/Drivers.h"
#include "vehicles/VehicleHandleSensor.h"

ENGINE_DESCRIBE(App::HumanAgent) {}
ENGINE_DESCRIBE(App::EnemyAgent) {}

namespace App {

using engine::Ref;

void HumanAgent::OnInitialize() {
    Agent::OnInitialize();
    // The lists are emptied first so that initializing the same agent again does not leave entries
    // from the time before.
    m_Drivers.Clear();
    m_WeaponControllers.Clear();
    m_IKTargets.Clear();
    m_HandPropsHolders.Clear();
    GetAgentComponents(m_Drivers);
// Expands to one lookup for each entry of APP_HUMAN_PARTS, so a new part is added to that list and
// not here.
#define APP_PART(Type, Name) m_##Name = GetAgentComponent<App::Type>();
    APP_HUMAN_PARTS(APP_PART)
#undef APP_PART
    m_CapsuleCollider = FindComponent<engine::CapsuleCollider>();
    GetAgentComponents(m_WeaponControllers);
    Sceneling()->FindAllInChildren(m_IKTargets);
    Sceneling()->FindAllInChildren(m_HandPropsHolders);
}

Ref<AbstractVehicleDriver> HumanAgent::GetActiveVehicleDriver() const {
    // The first driver who is seated wins; without one the result is empty, even if a driver
    // already has a vehicle.
    for (const auto& driver : m_Drivers)
        if (driver->SittingInVehicle()) return driver;
    return {};
}

Ref<VehicleComponents> HumanAgent::GetVehicle() const {
    // The vehicle he sits in comes first. Only when no driver is seated does any driver's vehicle
    // count, which covers one who has a vehicle but is not in the seat.
    if (const auto seated = GetActiveVehicleDriver()) return seated->Vehicle();
    for (const auto& driver : m_Drivers)
        if (const auto vehicle = driver->Vehicle()) return vehicle;
    return {};
}

Ref<AbstractVehicleDriver> HumanAgent::GetDriver(const Ref<VehicleComponents>& vehicle) const {
    if (!vehicle) return {};
    // Matches by kind of vehicle, not by who is driving: the driver returned need not be seated or
    // have this vehicle.
    for (const auto& driver : m_Drivers)
        if (driver->DriverType() == vehicle->type) return driver;
    return {};
}

bool HumanAgent::IsSittingInOpenableVehicle(Ref<VehicleComponents>& vehicle) const {
    // The caller's reference is overwritten whatever the answer, and is empty when there is no
    // vehicle.
    vehicle = GetVehicle();
    return vehicle && vehicle->IsOpenable();
}

float HumanAgent::PlayReactionSound(ReactionType) { return engine::NotBuiltYet(); }
float HumanAgent::PlayScaredScreamSound(bool) { return engine::NotBuiltYet(); }
float HumanAgent::PlayPainfulScreamSound() { return engine::NotBuiltYet(); }
void HumanAgent::OnResurrected() { Agent::OnResurrected(); }
void HumanAgent::OnYell() { Agent::OnYell(); }
void HumanAgent::OnHeat(float damage, const Ref<engine::Sceneling>& attacker, float crimeMultiplier) { Agent::OnHeat(damage, attacker, crimeMultiplier); }
Ref<engine::Sceneling> HumanAgent::GetTargetPosition() const { return Agent::GetTargetPosition(); }

Ref<WeaponBase> EnemyAgent::CurrentWeapon() const { return engine::NotBuiltYet(); }
bool EnemyAgent::IsGrounded() const { return engine::NotBuiltYet(); }

}
