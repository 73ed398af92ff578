/*
 * Decides which AI module drives one agent, and keeps the others switched off. OnInitialize looks
 * up the modules and subscribes to ragdoll, vehicle and health events; after that the choice comes
 * from two sides, the events and the per-tick OnUpdate. Each tick passes a chain of gates, first a
 * held, dead or fallen body, then a ride, then fire, and only when none applies does Decide pick
 * by priority. Most changes go through SwitchTo, which disables before it enables. The events and
 * the tick share lastAttacker, the escape and stop flags and two delay timers.
 */
#include "world/ai/modules/AITransitions.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/AIScanner.h"
#include "world/ai/NavmeshWalker.h"
#include "world/ai/modules/CombatModules.h"
#include "world/ai/modules/CrewModules.h"
#include "world/ai/modules/VehicleModules.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/LimbController.h"
#include "world/crime/CrimeManager.h"
#include "world/jobs/MissionManager.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/Drivers.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AITransitions) {
    ENGINE_FIELD(temperament);
    ENGINE_FIELD(yellClips);
    ENGINE_FIELD(noLoot);
    ENGINE_FIELD(civil);
    ENGINE_FIELD(limbController);
}

namespace App {

using engine::Ref;

namespace {
// Metres
constexpr float ForgetAttackerDistance = 100, ChaseDistance = 90, MinShootBackDistance = 5;
}

AITransitions::AITransitions() = default;
AITransitions::~AITransitions() = default;

const Ref<AggressionTracker>& AITransitions::AggressionTracker() const { return humanOwner->AggressionTracker(); }
// Built anew on each call, and either entry may be null, so the callers test each driver before
// use.
std::array<Ref<AbstractVehicleDriver>, 2> AITransitions::MotorDrivers() const {
    return {humanOwner->CarDriver(), humanOwner->BikeDriver()};
}
bool AITransitions::HasWeapon() const { return owner->WeaponsComponent && owner->WeaponsComponent->CurrentWeapon(); }
// False too when there is no crime manager, so without one nobody is chased.
bool AITransitions::IsAfterWantedPlayer() const {
    return temperament == AITemperament::Policeman && crimeManager && crimeManager->StarCount() > 0;
}

// The other methods use what is looked up here, so they must not run before it. Each subscription
// made here has its counterpart in OnDeinitialize; add and remove them in pairs.
void AITransitions::OnInitialize(const Ref<Agent>&) {
    freeWalkAIModule = owner->GetAgentComponent<FreeWalkAIModule>();
    fleeAIModule = owner->GetAgentComponent<FleeAIModule>();
    burningAIModule = owner->GetAgentComponent<BurningAIModule>();
    fightAIModule = owner->GetAgentComponent<FightAIModule>();
    shotAIModule = owner->GetAgentComponent<ShotAIModule>();
    taxiStopperAIModule = owner->GetAgentComponent<TaxiStopperAIModule>();
    streetVehicleAIModule = owner->GetAgentComponent<StreetVehicleAIModule>();
    rescuerAIModule = owner->GetAgentComponent<RescuerAIModule>();
    policeAIModule = owner->GetAgentComponent<PoliceAIModule>();
    scanner = owner->GetAgentComponent<AIScanner>();
    crimeManager = gameplayDirector->GetManager<CrimeManager>();
    // Kept because ResetStates may run many times and must return an agent that is not civil to
    // his authored temperament.
    initTemperament = temperament;

    humanOwner->RagdollHelper()->OnRaggdolled().AddUnique(this, &AITransitions::OnRagdolled);
    humanOwner->RagdollHelper()->OnStandUpDone().AddUnique(this, &AITransitions::OnStandUpDone);
    for (const auto& driver : MotorDrivers()) {
        if (!driver) continue;
        driver->BeforeRun().AddUnique(this, &AITransitions::OnBeforeDriverRun);
        driver->AfterStop().AddUnique(this, &AITransitions::OnDriverStopped);
        driver->OnKickOutDriver().AddUnique(this, &AITransitions::OnKickOutDriver);
    }
    owner->Health()->OnDamage().AddUnique(this, &AITransitions::OnDamage);
    owner->Health()->OnDie().AddUnique(this, &AITransitions::OnDie);
    streetVehicleAIModule->OnLooseVehicle.AddUnique(this, &AITransitions::OnLooseVehicle);
}

void AITransitions::OnDeinitialize() {
    humanOwner->RagdollHelper()->OnRaggdolled().RemoveAll(this);
    humanOwner->RagdollHelper()->OnStandUpDone().RemoveAll(this);
    for (const auto& driver : MotorDrivers()) {
        if (!driver) continue;
        driver->BeforeRun().RemoveAll(this);
        driver->AfterStop().RemoveAll(this);
        driver->OnKickOutDriver().RemoveAll(this);
    }
    owner->Health()->OnDamage().RemoveAll(this);
    owner->Health()->OnDie().RemoveAll(this);
    streetVehicleAIModule->OnLooseVehicle.RemoveAll(this);
}

void AITransitions::OnSpawned() { SwitchTo(freeWalkAIModule); }

// Returns early before initialization, when the module references are still empty and could not be
// disabled.
void AITransitions::ResetStates() {
    if (!isInitialized) return;
    DisableAllModules(true, true);
    // DisableAllModules spares this module while he sits in a street vehicle, so a reset has to
    // switch it off by itself.
    streetVehicleAIModule->SetEnabled(false);
    // A civil agent draws again at each reset: 0 makes him Fearful, anything else Brave. Everyone
    // else gets initTemperament back.
    temperament = !civil                             ? initTemperament
                  : engine::Random::Range(0, 2) == 0 ? AITemperament::Fearful
                                                     : AITemperament::Brave;
    // Besides forgetting the attacker this clears m_IsStopAggressive and drops the subscription to
    // his death.
    SetAttacker({});
    forceReasonToEscape = false;
}

// --- Modules

void AITransitions::DisableAllModules(bool streetVehicle, bool taxiStopper) {
    // Several of these are optional, hence the null test. The explicit Ref<AIModule> conversions
    // give the braced list a single element type, as the crew modules are held by a more derived
    // one.
    for (const Ref<AIModule>& module :
         {fleeAIModule, fightAIModule, shotAIModule, freeWalkAIModule, burningAIModule, Ref<AIModule>(rescuerAIModule),
          Ref<AIModule>(policeAIModule), patrolAIModule, guardAIModule})
        if (module) module->SetEnabled(false);
    if (taxiStopper) taxiStopperAIModule->SetEnabled(false);
    const auto vehicle = humanOwner->GetVehicle();
    // Even when asked to, it leaves the module on while he is in a street vehicle, because that
    // module is what drives the ride.
    if (streetVehicle && !(vehicle && vehicle->IsStreetVehicle())) streetVehicleAIModule->SetEnabled(false);
}

// Disables everything first, so a module that is already on would be switched off and on again,
// losing its progress. Code that runs each tick therefore tests IsEnabled before calling this.
void AITransitions::SwitchTo(const Ref<AIModule>& module) {
    DisableAllModules(true, true);
    module->SetEnabled(true);
}

void AITransitions::SetStreetVehicle(const Ref<VehicleComponents>& vehicle) {
    // Set before the switch, so that the module already has its vehicle when it is enabled.
    streetVehicleAIModule->myVehicle = vehicle;
    SwitchTo(streetVehicleAIModule);
}

// The module starts disabled; Decide enables it once there is no escape, chase or leftover combat
// to deal with. With both a patrol and a guard module registered, Decide uses the patrol.
void AITransitions::RegisterPatrolModule(const Ref<PatrolAIModule>& module) {
    owner->RegisterAgentComponent(module);
    patrolAIModule = module;
    module->SetEnabled(false);
}

void AITransitions::RegisterGuardModule(const Ref<GuardAIModule>& module) {
    owner->RegisterAgentComponent(module);
    guardAIModule = module;
    module->SetEnabled(false);
}

void AITransitions::SetIsStopAggressive(bool isStopped) {
    // The assignment inside the condition is intended: the flag is stored either way, but clearing
    // it changes no module and leaves the next choice to Decide.
    if (!(m_IsStopAggressive = isStopped)) return;
    fightAIModule->SetEnabled(false);
    shotAIModule->SetEnabled(false);
    freeWalkAIModule->SetEnabled(true);
}

// --- The target

void AITransitions::SetAttacker(const Ref<Health>& attacker) {
    // Cleared before the comparison, so even naming the same attacker again ends the peaceful
    // state.
    m_IsStopAggressive = false;
    if (attacker == lastAttacker) return;
    // The old subscription has to go before the reference is replaced; otherwise the death of a
    // former attacker would later wipe out the new one.
    if (lastAttacker) lastAttacker->OnDie().Remove(this, &AITransitions::OnLastAttackerDie);
    if ((lastAttacker = attacker)) attacker->OnDie().AddUnique(this, &AITransitions::OnLastAttackerDie);
}

// Null when there is neither a living attacker nor a player; Decide then leaves the modules as
// they are.
Ref<Health> AITransitions::GetTargetHealth() const {
    if (lastAttacker && !lastAttacker->Dead()) return lastAttacker;
    return Player() ? Player()->Health() : nullptr;
}

Ref<engine::Sceneling> AITransitions::GetTarget() {
    const auto health = GetTargetHealth();
    return health ? health->Sceneling() : nullptr;
}

// --- Each tick

void AITransitions::OnUpdate(float deltaTime) {
    // The limit lies beyond ChaseDistance on purpose of order: at 95 metres the attacker is no
    // longer chased but is still the target, and at 101 he is forgotten and the player becomes the
    // target again.
    if (lastAttacker && Distance(lastAttacker->Position(), ComponentsRoot()->Position()) > ForgetAttackerDistance)
        SetAttacker({});
    // The zone works only while the fight module is on, and FightAIModule::Brawl reads its target
    // to tell whether a blow can land.
    humanOwner->AttackZone()->SetState(fightAIModule->IsEnabled());
    WatchTaxiJob();
    AutoBlend& stance = humanOwner->PlayerAnimatorHandler()->IdleSubBlend();
    // Blends to 1 while the fight controller runs and back to 0 after. It stands ahead of the
    // early return below, so the blend also finishes while he is down or held.
    stance.BlendTo(humanOwner->AdvancedFightController()->Running() ? 1 : 0);
    stance.Update(deltaTime);

    // Called ahead of the tests for death and ragdoll, because it must also release the modules
    // when the hold ends.
    const bool isHeld = HoldModulesWhileBodyIsTaken();
    scanner->SetEnabled(owner->IsAlive() && IsAfterWantedPlayer());
    if (!owner->IsAlive() || isHeld || humanOwner->RagdollHelper()->Ragdolled() ||
        humanOwner->RagdollHelper()->StandingUp())
        return;
    // The order matters: a ride ends the tick, a fire is looked at only on foot, and Decide runs
    // only when both report false.
    if (!UpdateRide() && !UpdateBurning()) Decide();
}

/// Whatever would stop a behaviour tree, such as paralysis or choking, stops the modules too.
bool AITransitions::HoldModulesWhileBodyIsTaken() {
    const auto controller = owner->GetAgentComponent<AICharacterController>();
    const bool isHeld = controller && !controller->IsBehaviourRunning();
    // The walker's flag doubles as the memory of the last tick. The exchange stores the new state
    // and returns the old one, so the three modules are written only when the hold begins or ends.
    // An agent without a controller is never held.
    if (std::exchange(humanOwner->NavMeshWalker()->IsForceDisabled, isHeld) != isHeld)
        fightAIModule->IsForceDisabled = shotAIModule->IsForceDisabled = freeWalkAIModule->IsForceDisabled = isHeld;
    return isHeld;
}

void AITransitions::FailTaxiMission() {
    if (const auto missions = gameplayDirector->GetManager<MissionManager>())
        missions->FinishMission(taxiStopperAIModule->missionKey, false);
}

// Ends the taxi job when its car body is gone or its mission no longer matches the manager's, and
// sends him walking. Without a mission manager the job ends as well.
void AITransitions::WatchTaxiJob() {
    if (!taxiStopperAIModule->IsEnabled()) return;
    if (!taxiStopperAIModule->carRigidbody) FailTaxiMission();
    const auto missions = gameplayDirector->GetManager<MissionManager>();
    if (missions && missions->CompareMission(taxiStopperAIModule->missionKey)) return;
    taxiStopperAIModule->SetEnabled(false);
    freeWalkAIModule->SetEnabled(true);
}

/// False while it is on foot.
bool AITransitions::UpdateRide() {
    const auto* running = humanOwner->Drivers().Find([](const auto& driver) { return driver->Running(); });
    if (!running) return false;
    // Copied out of the list, so that the driver stays referenced through the Stop calls below,
    // whatever they do to the list.
    const Ref<AbstractVehicleDriver> driver = *running;
    const auto car = driver.As<CarDriver>();
    // Getting out comes first: this tick still counts as a ride, and UpdateBurning takes over once
    // no driver is running.
    if (humanOwner->HumanFireManager() && humanOwner->HumanFireManager()->IsBurning()) {
        driver->Stop();
    } else if (driver->IsPassenger() && !taxiStopperAIModule->IsEnabled()) {
        driver->Stop(); // the job ended while he was getting in; his seat would stay taken
    } else if ((car ? !car->StayInCar : driver.Is<BikeDriver>()) && driver->SittingInVehicle() &&
               driver->ReceivedEnoughDamage()) {
        driver->Stop();
        // Names no aggressor, so OnDamage returns early and nobody is recorded as the attacker.
        owner->Health()->ApplyDamage(1, DamageTypes::Shot, {}, {}, 0);
    }
    return true;
}

/// False while it does not burn.
bool AITransitions::UpdateBurning() {
    if (!burningAIModule) return false;
    const bool isBurning = humanOwner->HumanFireManager() && humanOwner->HumanFireManager()->IsBurning();
    // Switches only when fire and module disagree, so the module is not restarted each tick. When
    // the fire is out he goes to free walk and, as this returns false, Decide may choose again in
    // the same tick.
    if (isBurning != burningAIModule->IsEnabled()) SwitchTo(isBurning ? burningAIModule : freeWalkAIModule);
    return isBurning;
}

// Picks by priority: escape, chase, ending leftover combat, patrol or guard duty, crew work. The
// first branch that applies ends the choice, so an agent with a duty does not get to crew work.
void AITransitions::Decide() {
    const auto target = GetTarget();
    if (!target) return;
    const float distance = Distance(target->Position(), ComponentsRoot()->Position());
    const bool isPlayer = Player() && target == Player()->Sceneling();
    // Only a policeman after a wanted player chases. If the target is the player the scanner must
    // also have a track to him; a different recorded attacker needs none.
    const bool isChasing = distance < ChaseDistance && (!isPlayer || scanner->HasTrackToPlayer()) &&
                           !forceReasonToEscape && IsAfterWantedPlayer();
    // Comes before the return below, so the scanner does not keep an outdated value while
    // aggression is stopped.
    scanner->SetTrackShootable(isChasing && distance <= ShotAIModule::ShootableDistance);
    if (m_IsStopAggressive) return;

    if (forceReasonToEscape) {
        if (fleeAIModule->IsEnabled()) return;
        DisableAllModules(true, true);
        // For 1.5 seconds after standing up the timer keeps flee off, and since the other modules
        // were just disabled he stays put. Later ticks come back here until the timer lets flee
        // start.
        fleeAIModule->SetEnabled(!preventFleeTimer.InProgress());
    } else if (isChasing) {
        Chase(distance, isPlayer);
    } else if ((shotAIModule->IsEnabled() || fightAIModule->IsEnabled() || fleeAIModule->IsEnabled()) &&
               !streetVehicleAIModule->IsEnabled()) {
        SwitchTo(freeWalkAIModule);
    } else if (const auto& duty = patrolAIModule ? patrolAIModule : guardAIModule) {
        if (!duty->IsEnabled()) SwitchTo(duty);
    } else if (const auto& crew = rescuerAIModule ? rescuerAIModule : policeAIModule) {
        // The police module may have switched itself off.
        const bool isBusy =
            freeWalkAIModule->IsEnabled() || taxiStopperAIModule->IsEnabled() || streetVehicleAIModule->IsEnabled();
        // With work, the crew module takes over unless it is already on. Without work he goes to
        // free walk, unless he is already walking, stopping a taxi or using a street vehicle.
        if (crew->HasWork() ? !crew->IsEnabled() : !isBusy)
            SwitchTo(crew->HasWork() ? Ref<AIModule>(crew) : freeWalkAIModule);
    }
}

/// Shoots from afar; fights close by, without a usable gun, and to pull the player out of a car.
void AITransitions::Chase(float distance, bool isPlayer) {
    // An elapsed delay is stopped first, since canShoot below asks whether the timer is running.
    if (preventShotTimer.Done()) preventShotTimer.Stop();
    const bool isSeated = Player()->IsSittingInOpenableVehicle();
    const bool isArmoured = Player()->GetVehicle() && !isSeated;
    // Zero for a player in a vehicle that cannot be opened, and for any other target, so there is
    // no range too close for shooting at them.
    const float shootingDistance = isPlayer && !isArmoured ? humanOwner->ShotController()->minShootDistance : 0;
    const bool canShoot = HasWeapon() && !preventShotTimer.Running() && !shotAIModule->IsEnabled() &&
                          (!limbController || limbController->CanShot());

    // Suppose minShootDistance were 5. Armed and with no delay, he shoots a player on foot at 8
    // metres and fights him at 3. At 8 metres with the shot module already on, canShoot is false
    // and the second test fails too, so he keeps shooting undisturbed. A player in an openable
    // vehicle is fought at any distance.
    if (distance > shootingDistance && !isSeated && canShoot)
        SwitchTo(shotAIModule);
    else if (!fightAIModule->IsEnabled() && (isSeated || distance < shootingDistance || !shotAIModule->IsEnabled()))
        SwitchTo(fightAIModule);
}

// --- Events

void AITransitions::OnRagdolled(bool isRagdolled) {
    if (isRagdolled) {
        // The street vehicle module stays on so that he can return to his vehicle after the fall.
        DisableAllModules(false, true);
        owner->NavMeshAgent()->SetEnabled(false);
    } else {
        humanOwner->NavMeshWalker()->Stop();
        // Counted from the end of the ragdoll, not of standing up. Until it runs out, Chase does
        // not choose the gun.
        preventShotTimer.Run(2.5f);
    }
}

void AITransitions::OnStandUpDone() {
    // Only now, not when the ragdoll ends, because he is still getting up in between.
    owner->NavMeshAgent()->SetEnabled(true);
    preventFleeTimer.Run(1.5f);
    if (!streetVehicleAIModule->IsEnabled()) freeWalkAIModule->SetEnabled(true);
}

void AITransitions::OnBeforeDriverRun() {
    owner->NavMeshAgent()->SetEnabled(false);
    // The taxi stopper is spared: without it UpdateRide would see a passenger with no job and stop
    // the driver again.
    DisableAllModules(true, false);
    scanner->SetEnabled(false);
}

void AITransitions::OnDriverStopped() {
    // Must come before SwitchTo, which disables the module and would hide that a job was under
    // way.
    if (taxiStopperAIModule->IsEnabled()) FailTaxiMission();
    if (humanOwner->RagdollHelper()->Ragdolled()) return; // thrown out: he goes on when he stands
    owner->NavMeshAgent()->SetEnabled(true);
    SwitchTo(freeWalkAIModule);
}

void AITransitions::OnKickOutDriver(const Ref<Agent>& victim) {
    if (temperament == AITemperament::Policeman && crimeManager && victim.Is<PlayerAgent>())
        crimeManager->SetBusted(true);
}

// Adds free walk without disabling the others, so the street vehicle module stays on beside it.
void AITransitions::OnLooseVehicle() { freeWalkAIModule->SetEnabled(true); }

void AITransitions::OnDamage(float, DamageTypes kind, const Ref<engine::Sceneling>& aggressor) {
    using enum DamageTypes;
    // Water only makes him yell; returning here keeps the person with the hose from becoming his
    // attacker.
    if (kind == FiretruckWater) {
        if (const auto audio = FindComponent<engine::AudioSource>(); audio && yellClips)
            audio->PlayOneShot(yellClips->GetRandomClip());
        return;
    }
    if (!aggressor || !owner->IsAlive()) return;
    const bool canShootBack =
        IsShooter() && !humanOwner->RagdollHelper()->Ragdolled() && !shotAIModule->IsEnabled() && HasWeapon();
    // Counts only the player's hits from at least 5 metres: a shot from 4 metres is not answered
    // here, one from 6 is.
    const bool isRanged = (kind == Shot || kind == Laser || kind == Explosion) && Player() &&
                          aggressor == Player()->Sceneling() &&
                          Distance(Player()->Position(), owner->Position()) >= MinShootBackDistance;
    // Worked out before SetAttacker below, so a first bite still counts as one when ShootBack is
    // considered.
    const bool isDogBite = kind == Bite && aggressor->Tag() == Tags::Dog && !lastAttacker;
    // The first attacker stays recorded until he dies, gets too far away or is cleared. A punch is
    // enough by itself, while a ranged hit counts only if he can shoot back.
    if (!lastAttacker && ((isRanged && canShootBack) || isDogBite || kind == Punch))
        SetAttacker(aggressor->FindComponent<Health>());
    if (canShootBack && (isRanged || isDogBite)) ShootBack();
}

void AITransitions::ShootBack() {
    // Being hit overrides the delay that a ragdoll left behind.
    preventShotTimer.Stop();
    SwitchTo(shotAIModule);
}

// Also unsubscribes from the attacker's death, which no longer concerns him.
void AITransitions::OnDie() { SetAttacker({}); }

}
