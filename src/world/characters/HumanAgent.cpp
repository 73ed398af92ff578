/*
 * Collects a human's parts at initialisation, then answers from them which vehicle he has, what he
 * may utter and where to aim at him. Vehicle questions walk the list of drivers, whose order
 * decides between several matches. Screams and reactions pass through one shared time gate. Events
 * such as heat or resurrection go to the base class first and then to the part concerned, if he
 * has it.
 */
#include "world/characters/HumanAgent.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/NavmeshWalker.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/crime/AggressionTracker.h"
#include "world/interaction/HandPropsHolder.h"
#include "world/interaction/HandPropsManager.h"
#include "world/interaction/IKTarget.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/SwimController.h"
#include "world/sound/AudioManager.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleHandleSensor.h"

ENGINE_DESCRIBE(App::HumanAgent) {}

namespace App {

using engine::Ref;

void HumanAgent::OnInitialize() {
    Agent::OnInitialize();
    // Emptied first, so that initialising again does not keep entries from the time before.
    m_Drivers.Clear();
    m_WeaponControllers.Clear();
    m_IKTargets.Clear();
    m_HandPropsHolders.Clear();
    GetAgentComponents(m_Drivers);
// Makes one lookup per entry of the list. The first name is the type sought and the second the
// member: ClothesManagerBase is stored in m_ClothesManager.
#define APP_PART(Type, Name) m_##Name = GetAgentComponent<App::Type>();
    APP_HUMAN_PARTS(APP_PART)
#undef APP_PART
    m_CapsuleCollider = FindComponent<engine::CapsuleCollider>();
    GetAgentComponents(m_WeaponControllers);
    Sceneling()->FindAllInChildren(m_IKTargets);
    Sceneling()->FindAllInChildren(m_HandPropsHolders);
    // Without a director or a props manager the holders are still listed, just not registered.
    if (const auto props = GameplayDirector() ? GameplayDirector()->HandPropsManager() : nullptr)
        for (const auto& holder : m_HandPropsHolders) props->Register(holder->BlueprintRef(), 3, true);
}

Ref<AbstractVehicleDriver> HumanAgent::GetActiveVehicleDriver() const {
    for (const auto& driver : m_Drivers)
        if (driver->SittingInVehicle()) return driver;
    return {};
}

Ref<VehicleComponents> HumanAgent::GetVehicle() const {
    // The seated driver goes first, because others may hold a vehicle without sitting in it. If
    // the bicycle driver is listed first with a bicycle but the car driver sits, the car is
    // returned.
    if (const auto seated = GetActiveVehicleDriver()) return seated->Vehicle();
    for (const auto& driver : m_Drivers)
        if (const auto vehicle = driver->Vehicle()) return vehicle;
    return {};
}

Ref<AbstractVehicleDriver> HumanAgent::GetDriver(const Ref<VehicleComponents>& vehicle) const {
    // An empty reference is a normal input, as GetVehicle returns one for a pedestrian; the type
    // could not be read from it.
    if (!vehicle) return {};
    for (const auto& driver : m_Drivers)
        if (driver->DriverType() == vehicle->type) return driver;
    return {};
}

bool HumanAgent::IsSittingInOpenableVehicle(Ref<VehicleComponents>& vehicle) const {
    // The vehicle is written even when the answer is false, so it may be empty or one that cannot
    // be opened.
    vehicle = GetVehicle();
    return vehicle && vehicle->IsOpenable();
}

template <class F>
float HumanAgent::PlaySound(F play) {
    const auto now = float(engine::Time::Now());
    const auto audio = GameplayDirector() ? GameplayDirector()->AudioManager() : nullptr;
    // While an earlier sound lasts, play is not called at all, so nothing is queued for later.
    if (!audio || now < m_NextSoundTime) return 0;
    // What play returns is added as seconds: at time 100 a sound of 2.5 closes the gate until
    // 102.5, which is also the result. A result of 0 leaves it open.
    return m_NextSoundTime = now + play(*audio);
}

float HumanAgent::PlayReactionSound(ReactionType reaction) {
    return PlaySound([&](AudioManager& audio) { return audio.PlayReactionSound(this, reaction); });
}
float HumanAgent::PlayScaredScreamSound(bool isLong) {
    return PlaySound([&](AudioManager& audio) { return audio.PlayScaredScream(this, isLong); });
}
float HumanAgent::PlayPainfulScreamSound() {
    return PlaySound([&](AudioManager& audio) { return audio.PlayPainfulScream(this); });
}

void HumanAgent::OnResurrected() {
    Agent::OnResurrected();
    if (!PlayerAnimatorHandler()) return;
    // Takes back any choking or knockout he went down with, so that he does not rise still showing
    // it.
    PlayerAnimatorHandler()->SetChoke(0);
    PlayerAnimatorHandler()->SetKOPhase(false);
}

void HumanAgent::OnYell() {
    Agent::OnYell();
    if (HumanFireManager()) HumanFireManager()->PlayYell();
}

void HumanAgent::OnHeat(float damage, const Ref<engine::Sceneling>& attacker, float crimeMultiplier) {
    Agent::OnHeat(damage, attacker, crimeMultiplier);
    if (HumanFireManager()) HumanFireManager()->Heat(damage, attacker, crimeMultiplier);
}

Ref<engine::Sceneling> HumanAgent::GetTargetPosition() const {
    // Looked up on first use and then kept. An empty result is not kept in effect, since the next
    // call tries again.
    if (!m_TargetPosition) m_TargetPosition = Health() ? Health()->GetTargetBone() : Agent::GetTargetPosition();
    return m_TargetPosition;
}

}
