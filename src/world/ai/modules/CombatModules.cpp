/*
 * Moves and controls a character in combat, with one module for fists and one for guns, each
 * acting only while enabled. The fight module follows the player, lets m_Rhythm decide when to
 * press attack, and turns to the vehicle's door when the player sits in one that can be opened.
 * The shot module closes in until distance and scanner allow a shot, then stands and fires at
 * intervals. Both steer through the same walker, so each has to undo its set-up in OnDisable
 * before another module takes over.
 */
#include "world/ai/modules/CombatModules.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavObstacle.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/AIScanner.h"
#include "world/ai/FightTalk.h"
#include "world/ai/ITargetManager.h"
#include "world/ai/NavmeshWalker.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE_ENUM(App::FightAILevel) { type.values = {{"Lame", 0}, {"Gangster", 1}}; }
ENGINE_DESCRIBE(App::FightAIModule) { ENGINE_FIELD(fightAILevel); }
ENGINE_DESCRIBE(App::ShotAIModule) { ENGINE_FIELD(shotInterval); }

namespace App {

using engine::Ref;
using engine::Vector3;

void FightAIModule::OnInitialize(const Ref<Agent>&) {
    // Chosen once at initialization, so changing fightAILevel afterwards does not alter the
    // rhythm.
    m_Rhythm.durations =
        fightAILevel == FightAILevel::Gangster ? AttackRhythm::Durations{{0.15f, 0.3f}, {1.5f, 3}} : AttackRhythm::Slow;
}

void FightAIModule::OnEnable() {
    // With no player nothing is started here, and OnUpdate does not make up for it later.
    if (Player()) BeginFight(Player()->Sceneling());
}

// Takes the opponent as a parameter so that a derived module can fight somebody other than the
// player. Started combos are reported back to the rhythm through the subscription.
void FightAIModule::BeginFight(const Ref<engine::Sceneling>& opponent) {
    Walker().FollowTransform(this, opponent, NavmeshWalkerSpeed::Run);
    m_Rhythm.Start();
    humanOwner->AdvancedFightController()->OnStartCombo.AddUnique(this, &FightAIModule::OnStartCombo);
}

void FightAIModule::OnDisable() {
    AIModule::OnDisable();
    humanOwner->AdvancedFightController()->Stop();
    humanOwner->AdvancedFightController()->OnStartCombo.Remove(this, &FightAIModule::OnStartCombo);
    m_Rhythm.Stop();
}

void FightAIModule::OnUpdate(float deltaTime) {
    // Updated before the returns below, so the rhythm runs on while he pulls somebody out or
    // cannot move.
    if (m_Rhythm.Update()) TalkInFight(owner->Sceneling());
    const auto player = Player();
    if (!player) return;
    // The call fills in the vehicle as well as answering, which is why it is declared in the
    // condition.
    if (Ref<VehicleComponents> vehicle; player->IsSittingInOpenableVehicle(vehicle)) return PullOut(vehicle);
    if (humanOwner->HitHandler()->RunningKinematic() || player->PlayerAnimatorHandler()->Crawl() ||
        humanOwner->PlayerAnimatorHandler()->KOPhase())
        return;
    // Once the player is on foot the door delay is dropped, so a later attempt at a vehicle waits
    // its full time.
    openDoorsTimer.Stop();
    Brawl(*player, deltaTime);
}

void FightAIModule::PullOut(const Ref<VehicleComponents>& vehicle) {
    const auto driver = humanOwner->GetDriver(vehicle);
    // Nothing to do without a driver component for this kind of vehicle, or when that driver is
    // already running.
    if (!Player()->IsSittingInAnyVehicle() || !driver || driver->Running()) return;
    if (vehicle->NavmeshObstacle) vehicle->NavmeshObstacle->SetCarving(true); // else he walks into it
    Follow(vehicle->handleTrigger, true);
    const auto& sensor = humanOwner->VehicleHandleSensor();
    if (sensor->GetTargetHandle() != vehicle->handleTrigger) sensor->SetTargetHandle(vehicle->handleTrigger);

    // The wait has to be unbroken. If an ordinary car becomes too fast after 0.7 of its 0.8
    // seconds, the timer is stopped and the count begins again from zero; a street vehicle needs
    // only 0.4.
    if (!driver->Runnable(true, false) || !vehicle->OpenableVelocity()) {
        openDoorsTimer.Stop();
    } else if (openDoorsTimer.Done()) {
        openDoorsTimer.Stop();
        // Walking and fighting are stopped before the driver takes over the body.
        Walker().Stop();
        humanOwner->AdvancedFightController()->Stop();
        driver->Run(true, true, false);
    } else if (!openDoorsTimer.Running()) {
        openDoorsTimer.Run(vehicle->IsStreetVehicle() ? 0.4f : 0.8f);
    }
}

void FightAIModule::Brawl(const HumanAgent& opponent, float deltaTime) {
    const auto& fight = humanOwner->AdvancedFightController();
    const auto& root = ComponentsRoot();
    const bool isInReach = humanOwner->AttackZone()->TargetHealth() == opponent.Health(); // and not his own partner
    const bool isDown = opponent.RagdollHelper()->Ragdolled();
    if (isInReach) fight->Run();
    // Also stops within 2 metres of an opponent who lies on the ground, so he waits beside him
    // instead of walking into him.
    if (isInReach || (isDown && DistanceTo(opponent.Sceneling()) < 2))
        Walker().Stop();
    else
        Follow(opponent.Sceneling(), true);
    // Walking turns him no more once he is there, so beside his opponent he would wait with his back to him.
    constexpr float There = 1; // metres
    // The turn is limited by time: a tick of 0.02 seconds allows a step of 6. A zero direction is
    // left out, as it gives no heading to look along.
    if (const Vector3 direction = (opponent.Position() - root->Position()).Flat();
        (isInReach || direction.Length() < There) && !isDown && direction != Vector3::Zero)
        root->SetRotation(RotateTowards(root->Rotation(), engine::Quaternion::Look(direction), 300 * deltaTime));
    // Called each tick, so the attack is also released as soon as the rhythm pauses or the
    // opponent is out of reach.
    fight->Control(!m_Rhythm.IsPaused() && isInReach && AttackRhythm::CanBeHit(opponent), false, false);
}

Ref<engine::Sceneling> ShotAIModule::GetTarget() const {
    // A target manager has the last word, even when it returns nothing; the player is the fallback
    // only where there is no manager.
    if (const auto targetManager = FindComponent<ITargetManager>()) return targetManager->GetTarget();
    return Player() ? Player()->Sceneling() : nullptr;
}

void ShotAIModule::OnEnable() {
    owner->WeaponsComponent->Arm(); // people spawn with their weapon put away
    humanOwner->ShotController()->Run();
    Walker().FollowTransform(this, GetTarget(), NavmeshWalkerSpeed::Run);
    // Makes the timer count as elapsed, so the first shot does not wait for a whole interval.
    shotTimer.FakeDone(shotInterval);
}

void ShotAIModule::OnDisable() {
    // The gun is stopped before the weapon is put away, the reverse of OnEnable.
    humanOwner->ShotController()->Stop();
    owner->WeaponsComponent->Disarm();
    AIModule::OnDisable();
}

void ShotAIModule::OnUpdate(float) {
    const auto target = GetTarget();
    if (!target) return;
    const auto& gun = humanOwner->ShotController();
    // Both conditions are needed: at 18 metres he walks on even with a clear shot, and at 10 he
    // walks on without one. The timer is not touched meanwhile, so an elapsed one lets him fire as
    // soon as he may.
    if (DistanceTo(target) > ShootableDistance || !FindComponent<AIScanner>()->Shootable()) {
        Follow(target, true);
        return gun->Control(false, false, false);
    }
    Walker().Stop();
    ComponentsRoot()->SetForward((target->Position() - ComponentsRoot()->Position()).Flat());
    const auto playerFight = target == Player()->Sceneling() ? Player()->AdvancedFightController() : nullptr;
    // Holds fire while the player's fight controller runs a custom movement; other targets get no
    // such pause.
    const bool mayFire = !playerFight || !playerFight->RunningCustomMovement();
    gun->Control(mayFire, mayFire && shotTimer.Done(), false);
    // Restarted after Control has read it, and even when fire was withheld, so a held shot comes a
    // full interval later.
    if (shotTimer.Done()) shotTimer.Run(shotInterval);
}

}
