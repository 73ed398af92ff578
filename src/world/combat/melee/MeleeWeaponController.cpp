/*
 * Runs an agent's attacks with a hand weapon, from the button press to the victim's reaction.
 * OnControl picks a target and an attack and passes both to the animator and the weapon; Update
 * then follows the animator's state, places the weapon's model in the matching grip and switches
 * its colliders on during attacks. DoHitBaseEffect handles a contact: targetList filters out
 * repeats, then come sound, blood and a reaction that depends on whether the victim is a ragdoll,
 * an enemy or a loose body. OnControl clears that list whenever no hit can land, so each swing
 * starts afresh. The static helpers for crawling and screaming also serve LimbController.
 */
#include "world/combat/melee/MeleeWeaponController.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/CrawlController.h"
#include "world/ai/AIScanner.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/hits/Hits.h"
#include "world/player/MotionEffects.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"
#include "world/weapons/melee/IMeleeWeapon.h"

ENGINE_DESCRIBE(App::MeleeWeaponController) { ENGINE_FIELD(koAnimationCount); }

namespace App {

using engine::Random;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr double SameHitTime = 0.5; ///< seconds in which contacts with one victim count as one hit

/// The root of a ragdoll stays where he fell; his hips are where he lies.
Vector3 BodyPositionOf(const Ref<engine::Sceneling>& target) {
    const auto hips = HipsOf(target);
    return (hips ? hips : target)->Position();
}

/// Somebody on foot, or a two-wheeler or board that somebody rides.
Ref<engine::Sceneling> MeleeTargetOf(const Ref<engine::Collider>& collider) {
    const WhoIsMasks& masks = WhoIs::Masks();
    // The first human found settles the matter: if he sits in a vehicle the result is null, and
    // the vehicle is not tried in his place.
    for (const WhoIsMask* mask : {&masks.AllHumans(), &masks.AllRagdollableHumans()})
        if (const auto human = WhoIs::Resolve(collider, *mask).sceneling)
            return human->FindInParents<VehicleComponents>() ? nullptr : human;
    const auto object = WhoIs::Resolve(collider, masks.AllVehicles()).sceneling;
    const auto vehicle = object ? object->FindComponent<VehicleComponents>() : nullptr;
    // A parked vehicle is no target. With a driver, a street vehicle or a motorbike is one, while
    // a car yields null.
    if (!vehicle || !vehicle->GetCurrentDriver()) return {};
    return WhoIs::Compare(collider, masks.AllStreetVehicles()) || object->FindComponent<IMotorbikeControl>() ? object
                                                                                                             : nullptr;
}

}

void MeleeWeaponController::OnInitialize(const Ref<Agent>& agent) {
    AgentWeaponController::OnInitialize(agent);
    animatorHandler = humanOwner->PlayerAnimatorHandler();
    shotController = humanOwner->ShotController();
    // Stays null without a director, and then OnControl starts no remote attack.
    virtualTarget = gameplayDirector ? gameplayDirector->VirtualTarget() : nullptr;
}

GunType MeleeWeaponController::GetGunType() const {
    const auto type = CurrentWeaponType();
    return IsMelee(type) ? type : App::GunType::Unknown;
}

Ref<IMeleeWeapon> MeleeWeaponController::MeleeWeapon() const { return CurrentWeapon().As<IMeleeWeapon>(); }

void MeleeWeaponController::OnRun() {
    if (IsMelee(CurrentWeaponType())) m_WeaponsComponent->Arm();
}

void MeleeWeaponController::OnStop() {
    // Before initialization animatorHandler is not set, and the lines below use it.
    if (!isInitialized) return;
    if (IsMelee(CurrentWeaponType())) m_WeaponsComponent->Disarm();
    ShowDefaultWeapon();
    animatorHandler->SetMeleeWeaponID(0);
    animatorHandler->SetMeleeWeapon(false);
    animatorHandler->SetMeleeAttackType(int(AttackType::None));
}

void MeleeWeaponController::OnControl(bool attackPressed, bool attackDownPressed, bool) {
    if (!CurrentWeapon() || !m_IsRunning) return;
    // Forgets the victims between swings. During a swing the list must stay, or one pass of the
    // blade would hit the same collider again and again.
    if (!CanApplyHit()) ResetTargetList();
    animatorHandler->SetGun(float(CurrentWeaponType()));
    animatorHandler->SetMeleeWeaponID(float(CurrentWeaponType()));
    animatorHandler->SetMeleeWeapon(true);
    animatorHandler->SetMeleeAttackType(int(AttackType::None)); // an attack sets it for this frame only
    if (GunType() != App::GunType::Unknown) SetDefaultWeaponShown(false);

    const auto weapon = MeleeWeapon();
    if (!weapon || !(attackPressed || attackDownPressed)) return;
    // The run test looks only at forward speed and can hold in the middle of an attack, so the
    // attack states are excluded separately. While the animator blends, both readiness tests fail
    // and the press is ignored.
    const bool isReady = (IsInIdleState() || IsInRunState()) && !IsInAttackState();
    if (!isReady) return;
    const SceneRef target = GetTargetInRadius(weapon->CanUseOnlyAgainstLiveEnemy());
    // A weapon that can only strike swings even at nobody. One that can also be thrown strikes
    // when somebody is in reach; otherwise it goes on to the remote branch, which needs
    // attackDownPressed and the idle state.
    if (weapon->CanUseMeleeAttack() && (target || !weapon->CanUseRemoteAttack())) {
        if (target) LookAt(GetTargetPosition(target));
        constexpr float Lunge = 1; // metres, at nobody
        // The step covers the gap beyond arm's length, and is negative when the target stands
        // closer than that.
        animatorHandler->SetStepIn(
            target ? Distance(GetTargetPosition(target), Position()) - AdvancedFightController::ArmsLength : Lunge);
        // A lying target gets the ground attack whichever button flag is set. For the rest
        // attackDownPressed selects Base, and attackPressed alone selects Extra.
        StartAttack(target && DoesTargetLie(target) ? AttackType::Ground
                    : attackDownPressed             ? AttackType::Base
                                                    : AttackType::Extra);
    } else if (attackDownPressed && IsInIdleState() && weapon->CanUseRemoteAttack() && virtualTarget) {
        // When it points at the sky there is no hit point; the aim point then lies far along the ray.
        const Vector3 point =
            virtualTarget->Hitting ? virtualTarget->Hit().point : virtualTarget->Sceneling()->Position();
        // Measured from the weapon, not from the feet, and with its vertical part; LookAt below
        // turns the body only about the upright axis.
        throwDirection = (point - CurrentWeapon()->Position()).Unit();
        LookAt(point);
        StartAttack(AttackType::Remote);
    }
}

void MeleeWeaponController::LookAt(Vector3 point) const {
    constexpr float TurnTime = 0.1f; // seconds in which one sees him turn
    const Vector3 direction = (point - Position()).Flat();
    // A point straight above or below gives no direction to face, so he keeps his own.
    if (direction == Vector3::Zero) return;
    owner->Animator()->EaseMove(TurnTime);
    Sceneling()->SetForward(direction);
}

void MeleeWeaponController::StartAttack(AttackType attack) {
    // Needs a melee weapon in hand, which OnControl has checked before either call.
    const auto weapon = MeleeWeapon();
    animatorHandler->SetMeleeAttackType(int(attack));
    switch (attack) {
    case AttackType::Base:
        // The upper bound is excluded: with three animations the ID is 0, 1 or 2. Ground and
        // remote attacks set no ID.
        animatorHandler->SetMeleeAnimationID(float(Random::Range(0, weapon->GetAnimationCountBaseAttack())));
        weapon->BaseAttack();
        break;
    case AttackType::Extra:
        animatorHandler->SetMeleeAnimationID(float(Random::Range(0, weapon->GetAnimationCountExtraAttack())));
        weapon->ExtraAttack();
        break;
    case AttackType::Ground: weapon->GroundAttack(); break;
    case AttackType::Remote: weapon->RemoteAttack(); break;
    case AttackType::None: break;
    }
    // Only the player's attacks leave a time of noise for the scanner.
    if (isPlayer) *AIScanner::LastNoiseTime = float(engine::Time::Now());
}

void MeleeWeaponController::Update(float) {
    if (!CurrentWeapon()) return;
    // Switches itself off when the controller is not running, so a stopped controller costs no
    // further updates.
    if (!m_IsRunning) return SetEnabled(false);
    const auto weapon = MeleeWeapon();
    if (!weapon) return;
    const bool isAttacking = IsInAttackState();
    // The remote state is tested first because IsInAttackState includes it; in the other order a
    // throw would use the grip of a strike.
    const SceneRef grip = IsInRemoteAttackState() ? weapon->GetRemoteAttackGrip()
                          : isAttacking           ? weapon->GetAttackGrip()
                          : IsInIdleState()       ? weapon->GetIdleGrip()
                          : IsInRunState()        ? weapon->GetRunGrip()
                                                  : nullptr;
    // While the animator blends, every state test is false and there is no grip, so the model's
    // pose is not set in that frame.
    if (const SceneRef model = weapon->GetWeaponModel(); model && grip)
        model->SetPose(grip->Position(), grip->Rotation());
    // Off outside attacks, so that a weapon merely carried past somebody makes no contacts.
    for (const ColliderRef& collider : weapon->GetWeaponCollider())
        if (collider) collider->SetEnabled(isAttacking);
}

// --- States

bool MeleeWeaponController::IsInIdleState() const {
    return isInitialized && !owner->Animator()->IsInTransition() && animatorHandler->MeleeAttackIdleState().Running();
}

bool MeleeWeaponController::IsInRunState() const {
    // No animator state is asked for here: forward movement above 0.1 counts as running, even
    // during an attack.
    return isInitialized && !owner->Animator()->IsInTransition() && animatorHandler->Forward() > 0.1f;
}

bool MeleeWeaponController::IsInRemoteAttackState() const {
    return isInitialized && !owner->Animator()->IsInTransition() && animatorHandler->MeleeAttackRemoteState().Running();
}

bool MeleeWeaponController::IsInAttackState() const {
    // An attack counts only once the blend into it is over, and no longer counts as soon as the
    // blend out begins.
    if (!isInitialized || owner->Animator()->IsInTransition()) return false;
    return animatorHandler->MeleeAttackBaseState().Running() || animatorHandler->MeleeAttackGroundState().Running() ||
           animatorHandler->MeleeAttackExtraState().Running() || animatorHandler->MeleeAttackRemoteState().Running();
}

bool MeleeWeaponController::CanApplyHit() const {
    // In a remote attack the swing itself hurts nobody, and an owner who dies in mid-swing lands
    // no more hits.
    return IsInAttackState() && !IsInRemoteAttackState() && owner->IsAlive();
}

bool MeleeWeaponController::CanUseMeleeAttack() const { return MeleeWeapon() && MeleeWeapon()->CanUseMeleeAttack(); }
bool MeleeWeaponController::CanUseRemoteAttack() const { return MeleeWeapon() && MeleeWeapon()->CanUseRemoteAttack(); }
// Zero without a melee weapon, which leaves the search in GetTargetInRadius no reach.
float MeleeWeaponController::GetMaxDistance() const { return MeleeWeapon() ? MeleeWeapon()->GetMaxDistance() : 0; }
float MeleeWeaponController::GetWeaponRigidBodyForce() const {
    return MeleeWeapon() ? MeleeWeapon()->GetWeaponRigidBodyForce() : 0;
}
engine::LayerMask MeleeWeaponController::GetTargetLayerMask() const {
    return MeleeWeapon() ? MeleeWeapon()->GetTargetLayerMask() : engine::LayerMask();
}
bool MeleeWeaponController::isUnarmed() const { return !CurrentWeapon(); }
bool MeleeWeaponController::IsCrawling() const { return animatorHandler->Crawl(); }
bool MeleeWeaponController::IsEnemy(const SceneRef& object) { return object->Layer() == Layers::Enemy; }

bool MeleeWeaponController::IsRagdolled(const SceneRef& object) {
    const auto ragdoll = object->FindComponent<RagdollHelper>();
    return ragdoll && ragdoll->Ragdolled();
}

// --- Targets

Vector3 MeleeWeaponController::GetTargetPosition(const SceneRef& target) const {
    const Vector3 position = BodyPositionOf(target);
    // Takes his own height, so turning and stepping in depend on ground distance alone: a body 3 m
    // ahead and 1 m lower counts as 3 m away, not 3.16.
    return {position.x, Position().y, position.z};
}

bool MeleeWeaponController::DoesTargetLie(const SceneRef& target) {
    const auto health = target->FindComponent<Health>();
    const auto animator = target->FindComponent<PlayerAnimatorHandler>();
    return (health && health->Dead()) || IsRagdolled(target) || (animator && animator->Crawl());
}

MeleeWeaponController::SceneRef MeleeWeaponController::GetTargetInRadius(bool canUseOnlyAgainstLiveEnemy) const {
    // One body can fill several of these places. Colliders beyond the 64th are not looked at.
    std::array<ColliderRef, 64> colliders;
    const int count =
        engine::Physics::FindInSphere(colliders, Position(), GetMaxDistance(),
                                      {.layers = GetTargetLayerMask(), .hitsTriggers = false, .without = Sceneling()});
    SceneRef nearest;
    // Starting at full reach also drops targets whose collider is within the sphere but whose
    // position is not: with a reach of 2 m, a motorbike touched at 1.8 m with its origin at 2.3 m
    // is skipped.
    float nearestDistance = GetMaxDistance();
    for (const ColliderRef& collider : std::span(colliders).first(count)) {
        const SceneRef target = MeleeTargetOf(collider);
        const auto health = target ? target->FindComponent<Health>() : nullptr;
        // Whatever has no Health is no target, and that goes for vehicles too.
        if (!health || (canUseOnlyAgainstLiveEnemy && health->Dead())) continue;
        const float distance = Distance(Position(), IsRagdolled(target) ? BodyPositionOf(target) : target->Position());
        if (distance > nearestDistance) continue;
        nearest = target;
        nearestDistance = distance;
    }
    return nearest;
}

bool MeleeWeaponController::IsTargetInTargetList(const SceneRef& target, const ColliderRef& collider) const {
    // Has no time limit: the same collider of the same victim counts once until the list is reset.
    return targetList.Find([&](const Target& hit) { return hit.target == target && hit.collider == collider; });
}

bool MeleeWeaponController::IsTargetHitInOtherCollider(const SceneRef& target) const {
    return targetList.Find([&](const Target& hit) {
        // Covers the victim's other colliders. After a contact at 10.0 s, another collider at 10.4
        // s belongs to the same hit, while one at 10.5 s is a new hit and starts its own half
        // second.
        return hit.target == target && engine::Time::PhysicsNow() < hit.addedTime + SameHitTime;
    });
}

bool MeleeWeaponController::IsNewHit(const SceneRef& target, const ColliderRef& collider) const {
    return target != Sceneling() && !IsTargetInTargetList(target, collider) && !IsTargetHitInOtherCollider(target);
}

void MeleeWeaponController::AddNewTarget(const SceneRef& target, const ColliderRef& collider) {
    targetList.Add({target, collider, engine::Time::PhysicsNow()});
}

// --- What a hit does

void MeleeWeaponController::playRandomSound(const Ref<engine::AudioSource>& audioSource, const AudioClips& clips) {
    PlayRandom(audioSource, clips);
}

void MeleeWeaponController::DoHitBaseEffect(const SceneRef& target, const ColliderRef& collider,
                                            const Ref<engine::AudioSource>& audioSource, const AudioClips& clips,
                                            bool displayBlood) {
    // A blade passes through several colliders of one body. Only the first contact goes on from
    // here; the others would repeat sound, blood and push.
    if (!IsNewHit(target, collider)) return;
    PlayRandom(audioSource, clips);
    if (displayBlood) DisplayBlood(target);
    AddNewTarget(target, collider);
    if (isPlayer) ShowImpact(target);

    // Tested before the layer, so that a ragdoll which is still on the enemy layer gets a push and
    // not a standing reaction.
    if (IsRagdolled(target)) {
        const auto ragdoll = target->FindComponent<RagdollHelper>();
        const SceneRef hips = ragdoll->hipsBone;
        if (!hips || !ragdoll->VeryRagdolled()) return; // he is getting up, and his root has to stay on the ground
        if (const auto body = hips->FindComponent<engine::Body>())
            body->AddForce(Vector3::Up * GetWeaponRigidBodyForce(), engine::Push::Impulse);
        // Brings the root to where the body lies. The hips hang below the root and move with it:
        // with the root at 0 and the hips at 1, moving the root to 1 would carry the hips to 2, so
        // they are put back at 1.
        const Vector3 position = hips->Position();
        target->SetPosition(position);
        hips->SetPosition(position);
    } else if (IsEnemy(target)) {
        ReactToHit(target);
    } else if (const auto body = target->FindComponent<engine::Body>()) {
        // Pushes along the line from the attacker to the target, with the same force that lifts a
        // ragdoll.
        body->AddForce((target->Position() - Position()).Unit() * GetWeaponRigidBodyForce(), engine::Push::Impulse);
    }
}

void MeleeWeaponController::ShowImpact(const SceneRef& target) {
    constexpr float Jolt = 0.45f; // of the view
    const auto& fists = humanOwner->AdvancedFightController();
    const auto health = target->FindComponent<Health>();
    // The fists' own effect is borrowed, where the owner has that controller and the target has
    // Health; the jolt of the view does not depend on either.
    if (health && fists) fists->ShowImpact(*health, engine::HumanBone::Chest, true);
    if (const auto motion = owner->FindComponent<MotionEffects>()) motion->Jolt(Sceneling()->Forward(), Jolt);
}

void MeleeWeaponController::ReactToHit(const SceneRef& target) const {
    // Someone crawling has his own hit animation, and returning here keeps the standing reaction
    // from starting.
    if (const auto animator = target->FindComponent<PlayerAnimatorHandler>(); animator && animator->Crawl())
        return animator->TriggerCrawlHit();
    const auto fighter = target->FindComponent<AdvancedFightController>();
    const auto* move = fighter ? fighter->GetMovementHandler().Definition() : nullptr;
    const auto hitHandler = target->FindComponent<HitHandler>();
    if (move && hitHandler && !move->hits.IsEmpty())
        hitHandler->HandleHit(move->hits[Random::Range(0, move->hits.Count())], Sceneling());
}

void MeleeWeaponController::DisplayBlood(const SceneRef& target) {
    // The blueprint arrives through a callback that does not say whom it is for, so the victim is
    // remembered here.
    lastBloodTarget = target;
    KeyloadAssetsManager::Instance()->GetBlueprint(SettingsManager::GameSettings()->Effects.HumanLargeBloodEffect, true,
                                                   {this, &MeleeWeaponController::OnBloodReceived});
}

void MeleeWeaponController::OnBloodReceived(const engine::AssetLink<engine::Blueprint>&,
                                            const engine::Held<engine::Blueprint>& blueprint) {
    // The blueprint may have failed to load or the victim may be gone by now; in either case there
    // is no blood.
    const auto effect =
        blueprint && lastBloodTarget ? gameplayDirector->EffectsManager()->GetEffect(blueprint) : nullptr;
    if (effect) effect->Activate(BodyPositionOf(lastBloodTarget), Sceneling());
}

void MeleeWeaponController::TryDoKOFall(const Ref<PlayerAnimatorHandler>& victim) const {
    if (!victim) return;
    // His fight is stopped first, so that it does not go on during the fall.
    if (const auto fighter = victim->FindComponent<AdvancedFightController>()) fighter->Stop();
    // The ID goes in before the trigger, so that the fall starts with the animation just chosen.
    victim->SetKOAnimationID(float(Random::Range(0, koAnimationCount)));
    victim->TriggerKOHit();
}

void MeleeWeaponController::CrawlTarget(const SceneRef& target, const SceneRef& attacker) {
    const auto agent = target->FindComponent<Agent>();
    // Animals are agents too, but do not crawl.
    if (!agent || agent.Is<Animal>()) return;
    auto crawl = agent->GetAgentComponent<CrawlController>();
    // The ability is added the first time it is needed and registered with the agent; later calls
    // find it there.
    if (!crawl) {
        crawl = target->FindOrAdd<CrawlController>();
        agent->RegisterAgentComponent(crawl);
        crawl->Spawned(); // the agent sends no spawn hook after the spawn
    }
    // Safe to repeat: when LimbController cuts the second shin, a crawl already in progress is not
    // started again.
    if (!crawl->Running()) crawl->Run(attacker);
}

void MeleeWeaponController::TryDoScream(const Ref<Health>& victim) {
    // The dead make no sound, nor do those without these clips.
    if (const auto sounds = victim->FindComponent<ThrowOutVictimSounds>(); sounds && !victim->Dead()) sounds->Play();
}

void MeleeWeaponController::TryDoLongScream(const Ref<Health>& victim, const Ref<engine::AudioSource>& audioSource) {
    // Borrows the yells of the burning; a victim without a HumanFireManager stays silent.
    if (const auto fire = victim->FindComponent<HumanFireManager>()) PlayRandom(audioSource, fire->GetYellClips());
}

// --- The model of the default fight type

void MeleeWeaponController::HideDefaultWeapon() {
    // Leaves the model alone while shotController runs; an owner without one counts as not
    // shooting. Agents other than the player are not affected.
    if (isPlayer && !(shotController && shotController->Running()) && GunType() == App::GunType::Unknown)
        SetDefaultWeaponShown(false);
}

void MeleeWeaponController::ShowDefaultWeapon() {
    // Must keep the same conditions as HideDefaultWeapon, or a model hidden there might not come
    // back here.
    if (isPlayer && !(shotController && shotController->Running()) && GunType() == App::GunType::Unknown)
        SetDefaultWeaponShown(true);
}

}
