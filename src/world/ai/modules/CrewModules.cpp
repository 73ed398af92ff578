/*
 * Sends police and rescuers out to victims and back to their vehicle. SendOut stores the vehicle
 * and the victim in the crew module, and SetOff starts the walk. The derived modules' OnFrame then
 * attends to the victim on arrival and ends in SearchOrBoard, which looks for another victim from
 * time to time and otherwise walks back and boards. What the two crews do differently is which
 * target they accept and how they attend. A separate small class picks random clothes for a
 * character at spawn.
 */
#include "world/ai/modules/CrewModules.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/NavmeshWalker.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleHandleSensor.h"

ENGINE_DESCRIBE(App::CrewAIModule) {}
ENGINE_DESCRIBE(App::PoliceAIModule) {}
ENGINE_DESCRIBE(App::RescuerAIModule) {}
ENGINE_DESCRIBE(App::RandomChangeClothNPC) { ENGINE_FIELD(Cloths); }

namespace App {

namespace {
constexpr float CrewSearchRadius = 30; ///< metres
}

// Only stores the order. A driver without a crew module gets the victim through his behaviour
// tree's blackboard, and the vehicle is not passed on; with neither, nothing happens.
void CrewAIModule::SendOut(const engine::Ref<EnemyAgent>& driver, const engine::Ref<VehicleComponents>& vehicle,
                           const App::DeathTarget& victim) {
    if (const auto module = driver->GetAgentComponent<CrewAIModule>()) {
        module->myVehicle = vehicle;
        module->DeathTarget = victim;
    } else if (const auto variables = driver->BTBlackboard()) {
        variables->SetVariableValue(BTBlackboardVariables::VictimToInspect, victim.Sceneling);
    }
}

// A despawned or destroyed vehicle counts as none, so nobody walks back to it.
bool CrewAIModule::HasVehicle() const { return myVehicle && myVehicle->IsSpawned() && !myVehicle->Health()->Dead(); }

void CrewAIModule::ResetStates() {
    if (!isInitialized) return;
    StopAttending();
    // Forgotten here but not in OnDisable: a module that is merely switched off can still find its
    // vehicle when it is enabled again.
    myVehicle = {};
    DeathTarget.Clear();
    openDoorsTimer.Stop();
    checkDeathsTimer.Stop();
}

void CrewAIModule::OnDisable() {
    AIModule::OnDisable();
    StopAttending();
    DeathTarget.Clear();
    openDoorsTimer.Stop();
    checkDeathsTimer.Stop();
}

void CrewAIModule::SetOff(bool isRunning) {
    // The handle is set even without a valid victim, so the sensor is ready for the way back.
    if (HasVehicle()) humanOwner->VehicleHandleSensor()->SetTargetHandle(myVehicle->handleTrigger);
    if (DeathTarget.IsValid()) Follow(DeathTarget.TargetTransform, isRunning);
}

void CrewAIModule::TakeNextTarget() {
    // The monitor may be absent; that gives an empty target, the same as finding nobody.
    const auto monitor = ServiceLocator::Get<DeathEnemiesMonitor>(false);
    const auto next = monitor ? FindTarget(*monitor) : App::DeathTarget();
    // With a vehicle and nobody found, the old record stays although it is no longer valid. Its
    // TargetTransform is what PoliceAIModule::OnFrame tests before switching itself off.
    if (next.IsValid() || !HasVehicle()) DeathTarget = next; // an empty record would end his way back to the vehicle
    if (DeathTarget.IsValid()) Walker().FollowTransform(this, DeathTarget.TargetTransform, NavmeshWalkerSpeed::Run);
}

void CrewAIModule::SearchOrBoard() {
    if (DeathTarget.IsValid()) return;
    // Read before Run, which restarts the timer. The first call only starts the 3 seconds, so the
    // first search comes after them, and then one every 3 seconds while no target is valid.
    const bool isDue = checkDeathsTimer.Done();
    if (isDue || !checkDeathsTimer.Running()) checkDeathsTimer.Run(3);
    if (isDue) TakeNextTarget();
    // Tested again, because the search just above may have found a victim who takes precedence
    // over boarding.
    if (HasVehicle() && !DeathTarget.IsValid()) Board();
}

void CrewAIModule::Board() {
    Follow(myVehicle->handleTrigger, false);
    const auto driver = humanOwner->GetDriver(myVehicle);
    // A tick that fails here leaves openDoorsTimer as it is, unlike the fight module's PullOut.
    // The conditions must hold when the wait starts and again when he gets in.
    if (!driver || !driver->Runnable(true, false) || !myVehicle->OpenableVelocity()) return;
    if (openDoorsTimer.Done()) {
        openDoorsTimer.Stop();
        Walker().Stop();
        driver->Run(true, true, false);
    } else if (!openDoorsTimer.Running()) {
        openDoorsTimer.Run(0.8f);
    }
}

DeathTarget PoliceAIModule::FindTarget(const DeathEnemiesMonitor& monitor) const {
    // Police ask for any target, rescuers for a health target, both within the same radius around
    // themselves.
    return monitor.FindAnyTarget(ComponentsRoot()->Position(), CrewSearchRadius);
}

void PoliceAIModule::StopAttending() {
    humanOwner->PlayerAnimatorHandler()->SetInvestigate(false);
    blendInvestigateTimer.Stop();
}

void PoliceAIModule::OnFrame(float deltaTime) {
    if (!isInitialized) return;
    // Without a transform there is no victim and no way back to keep up, so the module forgets its
    // vehicle and switches itself off. AITransitions then finds it disabled and chooses anew.
    if (!DeathTarget.TargetTransform) {
        ResetStates();
        return SetEnabled(false);
    }
    PlayerAnimatorHandler& animator = *humanOwner->PlayerAnimatorHandler();
    AutoBlend& pose = animator.InvestigateBlend();
    // Begins within 2 metres, and only once, because the Investigate flag is set below.
    if (DeathTarget.IsValid() && !animator.Investigate() && DistanceTo(DeathTarget.TargetTransform) <= 2) {
        // Forced rather than blended, so the starting pose is there at once.
        pose.ForceValue(float(engine::Random::Range(0, 2)));
        animator.SetInvestigate(true);
        Walker().Stop();
        blendInvestigateTimer.Run(engine::Random::Range(4.0f, 6.0f));
    } else if (!DeathTarget.IsValid() && animator.Investigate()) {
        StopAttending();
        // Without a vehicle the cleared record makes the next frame switch the module off. With
        // one the record stays, and SearchOrBoard leads him back.
        if (!HasVehicle()) DeathTarget.Clear();
    }
    if (blendInvestigateTimer.Done()) {
        blendInvestigateTimer.Run(engine::Random::Range(4.0f, 6.0f));
        // Swaps between poses 0 and 1, each time after another random 4 to 6 seconds.
        pose.BlendTo(pose.TargetValue() == 0 ? 1 : 0);
    }
    pose.Update(deltaTime);
    SearchOrBoard();
}

DeathTarget RescuerAIModule::FindTarget(const DeathEnemiesMonitor& monitor) const {
    return monitor.FindHealthTarget(ComponentsRoot()->Position(), CrewSearchRadius);
}

void RescuerAIModule::StopAttending() {
    humanOwner->PlayerAnimatorHandler()->SetRescue(false);
    healTimer.Stop();
}

void RescuerAIModule::OnFrame(float) {
    if (!isInitialized) return;
    PlayerAnimatorHandler& animator = *humanOwner->PlayerAnimatorHandler();
    // Rescuers must come closer than police, 0.8 metres against 2. The Rescue flag keeps the 5
    // seconds from starting over each frame.
    if (DeathTarget.IsValid() && !animator.Rescue() && DistanceTo(DeathTarget.TargetTransform) <= 0.8f) {
        animator.SetRescue(true);
        Walker().Stop();
        healTimer.Run(5);
    }
    // The victim is revived past the middle of the treatment, about 2.5 of its 5 seconds, and the
    // rescuer carries on to the end.
    if (DeathTarget.IsValid() && DeathTarget.Agent && healTimer.GetProgress() > 0.5f)
        DeathTarget.Agent->Resurrect(0.5f);
    if (healTimer.Done()) {
        StopAttending();
        // Searches at once instead of waiting for the 3-second check in SearchOrBoard.
        TakeNextTarget();
    }
    // Drops a victim with health who is no longer valid, for instance because he has been revived.
    if (DeathTarget.HasHealth && !DeathTarget.IsValid()) DeathTarget.Clear();
    SearchOrBoard();
}

void RandomChangeClothNPC::OnSpawned() {
    // Hides all the clothes first, so at most one item shows even if the character is spawned
    // again. When the draw is not 0, or the list is empty, he wears none of them.
    OnDespawned();
    if (!Cloths.IsEmpty() && engine::Random::Range(0, 2) == 0) GetRandomElement(Cloths)->SetActive(true);
}

void RandomChangeClothNPC::OnDespawned() {
    for (const auto& item : Cloths) item->SetActive(false);
}

}
