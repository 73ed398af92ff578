#include "world/combat/melee/AdvancedFightController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/records/GunType.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/AbilityInterfaces.h"
#include "world/ai/AICharacterController.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/combat/melee/AnimationSimulator.h"
#include "world/combat/melee/HitHandler.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/MotionEffects.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/drivers/PlayerVehicleImpactor.h"

ENGINE_DESCRIBE(App::AdvancedFightController) {
    ENGINE_FIELD(isPlayer);
    ENGINE_FIELD(canUseGrabDefinitions);
    ENGINE_FIELD(grabDefinitionSkillLevel);
    ENGINE_FIELD(damageMultiplier);
    ENGINE_FIELD(finishesBlows);
    ENGINE_FIELD(debugIndex);
    ENGINE_FIELD(castRadius);
    ENGINE_FIELD(lostTargetDistance);
    ENGINE_FIELD(rotateTowardsTargetSpeed);
    ENGINE_FIELD(movementDefinitions);
    ENGINE_FIELD(movementTids);
    ENGINE_FIELD(magicTids);
    ENGINE_FIELD(audioSource);
    ENGINE_FIELD(fightSounds);
    ENGINE_FIELD(shouts);
    ENGINE_FIELD(m_BlowEffect);
    ENGINE_FIELD(m_GuardEffect);
    ENGINE_FIELD(m_BounceEffect);
    ENGINE_FIELD(m_AnswerEffect);
    ENGINE_FIELD(vehicleImpactor);
    type.Operation("OnSwing", &AdvancedFightController::OnSwing);
    type.Operation("OnStrike", &AdvancedFightController::OnStrike);
    type.Operation("OnRagdollOn", &AdvancedFightController::OnRagdollOn);
    type.Operation("OnEffectStart", &AdvancedFightController::OnEffectStart);
    type.Operation("OnSoundStart", &AdvancedFightController::OnSoundStart);
}

namespace App {

using engine::Physics;
using engine::Quaternion;
using engine::Random;
using engine::Ref;
using engine::Vector3;

namespace {

// Seconds
constexpr float TargetInterval = 0.5f, InputBuffer = 0.3f, ReturnFade = 0.25f;
constexpr float StopWithoutTarget = 4, StopWithoutMove = 9;

constexpr float GrabChance = 0.3f, FinishingGrabChance = 0.7f, FinishingHealth = 50;
constexpr float BlowStop = 0.04f, LastBlowStop = 0.09f; ///< for which his fist stays in a blow that landed
constexpr float BlowJolt = 0.2f, LastBlowJolt = 0.55f;  ///< of the view
constexpr float ExposedFactor = 2.5f;                   ///< of a blow's damage to whoever has to catch his breath
constexpr float BodyDepth = 0.16f;                      ///< metres from a bone to the skin before it
// Metres and metres per second
constexpr float BlowDistance = 1, KickDistance = 0.8f, StepSpeed = 6, NoTarget = 1e6f;

constexpr std::string_view CounterTid = "Counter"; ///< the heavy blow out of a guard
constexpr int MasterLevel = 10;                    ///< knows every grab equally well

/// At his fists, and they take it along.
void ShowBefore(const engine::Component& fighter, const engine::Held<engine::Blueprint>& effect) {
    constexpr float Height = 1.4f, Ahead = 0.45f; // metres
    const Vector3 at = fighter.Sceneling()->Position() + Vector3::Up * Height + fighter.Sceneling()->Forward() * Ahead;
    SpawnTimed(effect, at, fighter.Sceneling()->Rotation(), 0, {.parent = fighter.Sceneling()});
}

bool IsStandingUp(const PlayerAnimatorHandler& animator) {
    return animator.StandUpFromBackState().Running() || animator.StandUpFromBellyState().Running();
}

}

void AdvancedFightController::OnInitialize(const Ref<Agent>& agent) {
    effectListeners.Clear();
    Sceneling()->FindAll(effectListeners);
    animationSimulator = ServiceLocator::Get<AnimationSimulator>(false);
    meleeWeaponController = FindComponent<MeleeWeaponController>();
    movementHandler = FightMovementHandler(agent->Animator(), agent->Health());
    movementHandler.OnAnimationChange.Add(this, &AdvancedFightController::OnAnimationChange);
    if (isPlayer && humanOwner->AttackZone())
        humanOwner->AttackZone()->Accepts = [this](const Ref<Health>& victim) { return !running || MayStrike(victim); };

    definitions.Clear();
    const auto add = [this](const engine::List<std::string>& tids) {
        for (const std::string& tid : tids)
            if (const Move move = FightMovementDefinitions::Find(movementDefinitions->definitions, tid))
                definitions.Add(move);
    };
    add(movementTids);
    m_OrdinaryCount = definitions.Count();
    add(magicTids);

    grabDefinitionsBySkill.clear();
    if (isPlayer || canUseGrabDefinitions)
        for (int i = 0; i < movementDefinitions->grabDefinitions.Count(); ++i)
            grabDefinitionsBySkill[movementDefinitions->grabDefinitions[i].unlockedAtSkillLevel].Add(i);
}

void AdvancedFightController::OnDeinitialize() {
    movementHandler.OnAnimationChange.Remove(this, &AdvancedFightController::OnAnimationChange);
}

void AdvancedFightController::OnSpawned() { ResetNpcComboTimer(); }

void AdvancedFightController::OnDespawned() {
    running = false;
    AbortMove();
    targetEnemy = targetBone = nullptr;
}

void AdvancedFightController::Run() {
    if (running) return;
    running = true;
    checkTargetTimer.Run(TargetInterval);
    fastStopTimer.Stop();
    slowStopTimer.Stop();
    if (!isPlayer) return;
    m_BlowTargets.Update(owner.As<PlayerAgent>(), true, true);
    UpdateTarget();
}

void AdvancedFightController::Stop() {
    if (!running) return;
    running = false;
    AbortMove();
    if (!humanOwner->RagdollHelper()->Ragdolled() && !IsBeingHit())
        humanOwner->PlayerAnimatorHandler()->GroundedState().RunCrossFixed(ReturnFade);
}

bool AdvancedFightController::IsBeingHit() const {
    return humanOwner->HitHandler() && humanOwner->HitHandler()->Running();
}

/// The last thing that he did was to cover up.
bool AdvancedFightController::IsOutOfGuard() const {
    if (!humanOwner->HitHandler()) return false;
    const FightMovementHandler& reactions = humanOwner->HitHandler()->GetMovementHandler();
    return reactions.LastDefinition() && reactions.LastDefinition()->tid == HitHandler::GuardTid &&
           movementHandler.RunTime() < reactions.RunTime();
}

bool AdvancedFightController::HasAnswered(const Ref<Health>& opponent) const {
    return opponent && m_Hurt == opponent && movementHandler.Definition() &&
           movementHandler.Definition()->tid == CounterTid;
}

bool AdvancedFightController::IsFinishingBlow() const {
    const Move move = movementHandler.Definition();
    return running && move && !m_HasStruck && !IsGrabbing() && (finishesBlows || move->tid == CounterTid);
}

void AdvancedFightController::AbortMove() {
    if (std::exchange(m_IsSteppingUp, false) && !IsBeingHit()) humanOwner->HitHandler()->SetExtraVelocity({});
    if (IsGrabbing() && victimHitHandler) victimHitHandler->Interrupt();
    movementHandler.Clear();
}

void AdvancedFightController::StepOut(Vector3 direction, bool isAttackHeld, bool isJumping) {
    constexpr float Pushed = 0.4f, Fade = 0.1f; // share of the stick, seconds
    const Vector3 way = direction.Length() > Pushed ? direction.Unit() : Vector3();
    const bool isAway = way != Vector3::Zero && targetEnemy && Dot(way, WayToTarget().Unit()) < 0.5f;
    Hop(way, isAway && !isAttackHeld);
    if (!movementHandler.Definition()) m_StepDirection = way;
    if (!running || !movementHandler.Definition() || IsGrabbing() || IsBeingHit()) return;
    // Whoever strikes while he walks sideways wants to do both.
    const bool hasTurned = Dot(way, m_StepDirection) < 0.7f;
    const bool leaves = isAway && !isAttackHeld && (hasTurned || (m_HasStruck && !attackButtonTimer.InProgress()));
    if (!leaves && !isJumping) return;
    AbortMove();
    attackButtonTimer.Stop();
    const auto& animator = humanOwner->PlayerAnimatorHandler();
    const Vector3 step = Sceneling()->DirectionToLocal(way);
    animator->StrafeX().ForceValue(step.x);
    animator->StrafeY().ForceValue(step.z);
    animator->GroundedState().RunCrossFixed(Fade);
}

void AdvancedFightController::Hop(Vector3 direction, bool isAway) {
    constexpr float Duration = 0.3f, Speed = 3; // seconds, metres a second more
    const bool isFresh = !std::exchange(m_WasMoving, direction != Vector3::Zero);
    if (running && isAway && isFresh) {
        m_HopTimer.Run(Duration);
        attackButtonTimer.Stop();
    }
    const bool isHopping = running && isAway && m_HopTimer.InProgress() && !IsBeingHit();
    if ((isHopping || m_IsHopping) && !IsBeingHit())
        humanOwner->HitHandler()->SetExtraVelocity(isHopping ? direction * Speed : Vector3());
    m_IsHopping = isHopping;
}

void AdvancedFightController::Control(bool attackPressed, bool attackPressedDown, bool) {
    if (!running) return;
    if (isPlayer && attackPressedDown) attackButtonTimer.Run(InputBuffer);
    if (isPlayer) m_BlowTargets.Update(owner.As<PlayerAgent>(), attackPressed, attackPressedDown);
    const bool isShadowBoxing = isPlayer && !targetEnemy && m_BlowTargets.IsFightOver();
    const bool isHeld = (attackPressed && !isShadowBoxing) || (isPlayer && attackButtonTimer.InProgress());
    humanOwner->PlayerAnimatorHandler()->SetContinueFightCombo(isHeld);

    if (humanOwner->RagdollHelper()->Ragdolled() && victimHitHandler)
        std::exchange(victimHitHandler, nullptr)->Interrupt();
    if (IsBeingHit()) AbortMove();
    movementHandler.UpdateStates();

    if (isPlayer && attackPressedDown && !targetEnemy) UpdateTarget();
    if (isPlayer && !checkTargetTimer.InProgress()) {
        if (checkTargetTimer.Done()) UpdateTarget();
        checkTargetTimer.Run(TargetInterval);
    }
    RotateTowardsTarget();
    if (isPlayer && !IsBeingHit()) StepTowardsTarget();

    const auto& hitHandler = humanOwner->HitHandler();
    if (isHeld && (!IsBeingHit() || hitHandler->MustExit()) && owner->IsGrounded() && !movementHandler.Definition()) {
        if (IsBeingHit()) hitHandler->Clear();
        if (isPlayer) UpdateTarget(); // the player may push towards another by now
        const Move counter =
            IsOutOfGuard() ? FightMovementDefinitions::Find(movementDefinitions->definitions, CounterTid) : nullptr;
        if (counter) {
            movementHandler.Run(*counter);
            constexpr float Near = 5; // metres from the hero, whom it warns
            const auto hero = humanOwner->GameplayDirector()->Player();
            if (hero && Distance(hero->Position(), Position()) < Near) ShowBefore(*this, m_AnswerEffect);
        } else {
            RunRandomMovement();
        }
    } else if (movementHandler.MustExit()) {
        movementHandler.Clear();
        humanOwner->PlayerAnimatorHandler()->GroundedState().RunCrossFixed(ReturnFade);
    }
    if (isPlayer) UpdateStopping();
}

void AdvancedFightController::OnLateFrame(float) {
    if (!isInitialized || !movementHandler.IsKinematic()) return;
    // A ragdolled or distracted AI no longer calls Control; its grab must still end and free the simulator.
    if (humanOwner->RagdollHelper()->VeryRagdolled()) AbortMove();
    movementHandler.UpdateStates();
    if (movementHandler.IsKinematic() && animationSimulator) animationSimulator->CopyAttackerPose(*owner);
}

void AdvancedFightController::OnAnimationChange(FightMovementHandler::Animation old,
                                                FightMovementHandler::Animation next) {
    const bool isKinematic = next && next->kinematic;
    m_HasStruck = false;
    if (next) m_HasLanded = false, m_Hurt = {};
    if (old && old->kinematic && animationSimulator) animationSimulator->StopSimulation();
    if (const auto& body = humanOwner->RigidbodyHelper()) body->SetKinematic(isKinematic, this);
    if (isKinematic && animationSimulator) animationSimulator->RunSimulation(next->Hash());
}

void AdvancedFightController::UpdateStrafe(Vector3 cameraForward, float horizontalAxis, float verticalAxis) {
    const Vector3 move =
        Sceneling()->DirectionToLocal(Quaternion::Look(cameraForward) * Vector3{horizontalAxis, 0, verticalAxis});
    humanOwner->PlayerAnimatorHandler()->StrafeX().BlendTo(move.x);
    humanOwner->PlayerAnimatorHandler()->StrafeY().BlendTo(move.z);
}

// --- The hero's target

float AdvancedFightController::TargetCost(const Ref<engine::Sceneling>& candidate) const {
    if (candidate != targetEnemy && !m_BlowTargets.Permits(candidate)) return NoTarget;
    constexpr float Bystander = 0.8f; // metres farther than anybody else within reach
    return m_BlowTargets.DistanceTo(candidate) +
           (IsOpponentOf(candidate, owner.As<PlayerAgent>()) ? 0 : castRadius + Bystander);
}

/// Whoever happens to stand beside his target is not hurt.
bool AdvancedFightController::MayStrike(const Ref<Health>& victim) const {
    return (targetEnemy && victim == targetHealth) || !victim->FindComponent<Agent>() ||
           m_BlowTargets.PermitsBeside(victim->Sceneling(), targetEnemy);
}

void AdvancedFightController::UpdateTarget() {
    const float distance = targetEnemy && targetBone ? Distance(Position(), targetBone->Position()) : 0;
    if (targetEnemy && (!targetEnemy->IsActive() || targetHealth->Dead() || distance >= lostTargetDistance ||
                        (isPlayer && m_BlowTargets.MeansAnother(targetEnemy))))
        targetEnemy = targetBone = nullptr;
    constexpr float Loyalty = 0.8f; // metres: among many he finishes what he has begun
    float cost = targetEnemy ? TargetCost(targetEnemy) - Loyalty : NoTarget;

    const WhoIsEntities& all = WhoIs::Entities();
    const WhoIsMask kinds{&all.Enemy, &all.RagdollableEnemy, &all.Animal, &all.Boss};
    std::array<Ref<engine::Collider>, 64> colliders;
    const int count = Physics::FindInSphere(colliders, Position() + Vector3::Up, castRadius,
                                            {.layers = LayerMasks::Of({Layers::Enemy})});
    for (const auto& collider : std::span(colliders).first(count)) {
        const auto candidate = WhoIs::Resolve(collider, kinds).sceneling;
        const auto health = GetComponentSafe<Health>(candidate);
        if (!health || health->Dead()) continue;
        const float candidateCost = TargetCost(candidate);
        if (candidateCost >= cost) continue;
        cost = candidateCost;
        targetEnemy = candidate;
        targetHealth = health;
        targetBone = health->GetTargetBone();
        targetRagdollHelper = candidate->FindComponent<RagdollHelper>();
    }
}

bool AdvancedFightController::DoesTargetLie() const {
    return targetEnemy && targetBone && targetRagdollHelper && targetRagdollHelper->VeryRagdolled();
}

/// The root of a ragdoll stays where he fell.
Vector3 AdvancedFightController::WayToTarget() const {
    return ((DoesTargetLie() ? targetBone : targetEnemy)->Position() - Position()).Flat();
}

void AdvancedFightController::RotateTowardsTarget() const {
    if (!targetEnemy || movementHandler.IsKinematic() || IsStandingUp(*humanOwner->PlayerAnimatorHandler())) return;
    if (IsBeingHit() && humanOwner->HitHandler()->RunningKinematic()) return;
    const Vector3 direction = WayToTarget();
    if (direction == Vector3::Zero) return;
    constexpr float Turn = 0.2f; // seconds in which the hero turns to whom he strikes
    const auto animation = movementHandler.AnimationDefinition();
    const bool isTurning = isPlayer && engine::Time::Now() < movementHandler.RunTime() + Turn;
    const float factor = !animation || isTurning ? 1 : animation->preventYRotation ? 0.1f : 0.3f;
    Sceneling()->SetRotation(RotateTowards(Sceneling()->Rotation(), Quaternion::Look(direction),
                                           factor * rotateTowardsTargetSpeed * engine::Time::Delta()));
}

void AdvancedFightController::StepTowardsTarget() {
    constexpr float SameGround = 0.8f; // metres; else he would be pushed up the wall below his target
    const auto blow = movementHandler.AnimationDefinition();
    const bool canStep = targetEnemy && blow && !blow->kinematic && !m_HasStruck &&
                         std::abs(targetEnemy->Position().y - Position().y) < SameGround;
    const Vector3 way = canStep ? WayToTarget() : Vector3();
    const float left = way.Length() - (DoesTargetLie() ? KickDistance : BlowDistance);
    const bool isStepping = left > 0 && Dot(way.Unit(), Sceneling()->Forward()) > 0.7f;
    if (isStepping || m_IsSteppingUp)
        humanOwner->HitHandler()->SetExtraVelocity(
            isStepping ? way.Unit() * std::min(StepSpeed, left / std::max(engine::Time::Delta(), 0.001f)) : Vector3());
    m_IsSteppingUp = isStepping;
}

void AdvancedFightController::UpdateStopping() {
    if (movementHandler.Definition()) {
        fastStopTimer.Stop();
        slowStopTimer.Stop();
        return;
    }
    const auto person = targetEnemy ? targetEnemy->FindComponent<EnemyAgent>() : nullptr;
    const bool isBystander = person && !person->HasTarget();
    if (targetEnemy && !isBystander)
        fastStopTimer.Stop();
    else if (!fastStopTimer.Running())
        fastStopTimer.Run(StopWithoutTarget);
    if (!slowStopTimer.Running()) slowStopTimer.Run(StopWithoutMove);
    if (fastStopTimer.Done() || slowStopTimer.Done()) Stop();
}

// --- Choosing a move

void AdvancedFightController::RunRandomMovement() {
    attackButtonTimer.Stop();
    const auto& katanaMoves = movementDefinitions->katanaDefinitions;
    const bool usesKatanas = meleeWeaponController &&
                             meleeWeaponController->defaultFightType == FightType::DoubleKatana &&
                             meleeWeaponController->GunType() == GunType::Unknown && !katanaMoves.IsEmpty();
    Move move = TryPrepareGrab();
    if (usesKatanas) move = &katanaMoves[Random::Range(0, katanaMoves.Count())];
    if (!move) move = ChooseOrdinaryMove();
    if (!move) return;
    if (move->useCustomHit) StartGrab(*move);
    movementHandler.Run(*move);
    if (move->animations.Count() >= 2) OnStartCombo.Raise();
}

AdvancedFightController::Move AdvancedFightController::ChooseOrdinaryMove() const {
    if (m_OrdinaryCount == 0) return nullptr;
    if (isPlayer && DoesTargetLie()) // fists would pass above him
        if (const Move kick = FightMovementDefinitions::Find(movementDefinitions->definitions, "Stomp")) return kick;
    const int index = Random::Range(0, m_OrdinaryCount);
    return definitions[definitions[index] == movementHandler.LastDefinition()
                           ? (index + m_OrdinaryCount - 1) % m_OrdinaryCount
                           : index];
}

bool AdvancedFightController::IsGrabPermitted(const Health& victim) const {
    const engine::Name tag = victim.Sceneling()->Tag();
    if (isPlayer) return tag == Tags::Enemy;
    const auto hits = victim.FindComponent<HitHandler>();
    return canUseGrabDefinitions && (tag == Tags::Player || tag == Tags::Enemy) && npcComboDelayTimer.Done() &&
           !(hits && hits->IsSteady());
}

AdvancedFightController::Move AdvancedFightController::TryPrepareGrab() {
    const auto victim = humanOwner->AttackZone() ? humanOwner->AttackZone()->TargetHealth() : nullptr;
    if (!victim || !animationSimulator || movementDefinitions->grabDefinitions.IsEmpty()) return nullptr;
    if (isPlayer && !MayStrike(victim)) return nullptr;
    const float chance = (victim->GetCurrentHealthNumeric() <= FinishingHealth ? FinishingGrabChance : GrabChance) +
                         AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::MeleeComboChance);
    if ((Random::Value() >= chance && debugIndex == -1) || !IsGrabPermitted(*victim) || animationSimulator->IsRunning())
        return nullptr;
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::kung_fu, 1);

    const auto object = victim->Sceneling();
    const auto hitHandler = GetComponentSafe<HitHandler>(object);
    const auto ragdoll = GetComponentSafe<RagdollHelper>(object);
    const auto animator = GetComponentSafe<PlayerAnimatorHandler>(object);
    if (!hitHandler || !ragdoll || !animator || hitHandler->WillRagdoll() || hitHandler->IsGuarding() ||
        ragdoll->Ragdolled() || IsStandingUp(*animator))
        return nullptr;

    const FightMovementDefinition& grab = ChooseGrab();
    animationSimulator->Place(Position(), object->Position(), grab.positionZoffset);
    ResetNpcComboTimer();
    return HasSpaceFor(grab) ? &grab : nullptr;
}

const FightMovementDefinition& AdvancedFightController::ChooseGrab() const {
    const auto& grabs = movementDefinitions->grabDefinitions;
    if (debugIndex != -1) return grabs[debugIndex];
    int index = Random::Range(0, grabs.Count());
    int level = isPlayer ? int(AgentExtensions::GetAttributeValue(owner, AttributeType::CombatMovesLevel))
                         : grabDefinitionSkillLevel;
    if (level != MasterLevel) {
        for (const int bucketLevel : grabDefinitionsBySkill | std::views::keys | std::views::reverse)
            if (bucketLevel <= level && Random::Value() < 0.5f) {
                level = bucketLevel;
                break;
            }
        if (const auto bucket = grabDefinitionsBySkill.find(level); bucket != grabDefinitionsBySkill.end())
            index = bucket->second[Random::Range(0, bucket->second.Count())];
    }
    return grabs[&grabs[index] == movementHandler.LastDefinition() ? (index + grabs.Count() - 1) % grabs.Count()
                                                                   : index];
}

bool AdvancedFightController::HasSpaceFor(const FightMovementDefinition& grab) const {
    if (!grab.testSpace) return true;
    const auto& anchor = *animationSimulator->cameraAnchor;
    const CapsuleDefinition& space = grab.testSpaceCapsule;
    std::array<Ref<engine::Collider>, 64> colliders;
    const int count = Physics::FindInCapsule(colliders, anchor.Position() + anchor.DirectionToWorld(space.start),
                                             anchor.Position() + anchor.DirectionToWorld(space.end), space.radius);
    return std::ranges::none_of(std::span(colliders).first(count), [](const Ref<engine::Collider>& collider) {
        return collider->Sceneling()->IsStatic() ||
               (!collider->IsTrigger() && WhoIs::Compare(collider, WhoIs::Entities().Vehicle));
    });
}

void AdvancedFightController::StartGrab(const FightMovementDefinition& grab) {
    victimHealth = humanOwner->AttackZone()->TargetHealth();
    victimHitHandler = victimHealth->FindComponent<HitHandler>();
    const Ref<Agent> victim = victimHitHandler->Owner();
    if (const auto modes = victim->GetAgentComponent<CharacterModesHandler>()) modes->StopRunningVehicleDrivers();
    victimHitHandler->RunCustomMovement(grab.customHitTid);
    if (const auto ai = victim->GetAgentComponent<AICharacterController>()) ai->OnUncontrolledMovementEntered();
    animationSimulator->CopyAttackerPose(*owner);
    animationSimulator->CopyVictimPose(*victim);
}

// --- Clip events

float AdvancedFightController::GetDamageWithBonuses(float baseDamage) const {
    return damageMultiplier *
           (baseDamage + baseDamage * AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::MeleeDamage));
}

void AdvancedFightController::OnStrike(int index) {
    const Move move = movementHandler.Definition();
    m_HasStruck = true;
    if (!move || IsBeingHit()) return;
    if (size_t(index) >= move->hits.size())
        return engine::Log::Warning("Fight move '{0}' has no hit {1}", move->tid, index);
    m_HasLanded = Strike(move->hits[index], index);
    if (fightSounds) PlayRandom(audioSource, m_HasLanded ? fightSounds->strikeClips : fightSounds->missClips);
}

bool AdvancedFightController::Strike(const FightHitDefinition& hit, int index) {
    if (IsGrabbing()) {
        if (!victimHealth || !victimHealth->Sceneling()->IsActive()) return false;
        const float damage = hit.damage * (1 + float(movementHandler.Definition()->unlockedAtSkillLevel) / 25);
        victimHealth->ApplyDamage(GetDamageWithBonuses(damage), DamageTypes::Punch, Sceneling(), {}, 1);
        ShowBlow(*victimHealth, hit, index);
        ReportMeleeAttack(victimHealth);
        return true;
    }
    const auto victim = humanOwner->AttackZone() ? humanOwner->AttackZone()->TargetHealth() : nullptr;
    if (victim) {
        const auto hitHandler = victim->FindComponent<HitHandler>();
        const auto ragdoll = isPlayer ? victim->FindComponent<RagdollHelper>() : nullptr;
        const bool isLying = ragdoll && ragdoll->VeryRagdolled(); // nothing is left to react
        if (hitHandler && !isLying && hitHandler->IsGuarding()) {
            if (const auto fighter = victim->FindComponent<AdvancedFightController>()) fighter->ShowBounce();
            return false;
        }
        if (hitHandler && hitHandler->IsSafe()) return false;
        const bool isExposed = hitHandler && !isLying && hitHandler->IsExposed();
        if (!hitHandler || isLying || hitHandler->HandleHit(hit, Sceneling())) {
            m_Hurt = victim;
            victim->ApplyDamage(GetDamageWithBonuses(hit.damage) * (isExposed ? ExposedFactor : 1), DamageTypes::Punch,
                                Sceneling(), {}, 1);
        }
        ShowBlow(*victim, hit, index, isExposed);
        if (ragdoll && !isLying && victim->Dead()) Fell(*ragdoll);
        ReportMeleeAttack(targetHealth);
    }
    TryApplyVehicleDamage(index);
    return bool(victim);
}

void AdvancedFightController::ShowGuard() const { ShowBefore(*this, m_GuardEffect); }

void AdvancedFightController::ShowBounce() const {
    ShowBefore(*this, m_BounceEffect);
    if (fightSounds) PlayRandom(audioSource, fightSounds->guardClips);
}

/// The hero's last blow lifts his opponent off his feet.
void AdvancedFightController::Fell(RagdollHelper& victim) const {
    constexpr float Away = 5.5f, Up = 2.6f; // metres a second
    victim.SetRagdolled(true);
    victim.SetRagdollVelocity(Sceneling()->Forward() * Away + Vector3::Up * Up);
}

void AdvancedFightController::ShowBlow(const Health& victim, const FightHitDefinition& hit, int index,
                                       bool isHeavy) const {
    const Move move = movementHandler.Definition();
    if (!move) return;
    const size_t count = move->hits.size();
    const bool isLast = isHeavy || (count > 1 && size_t(index) + 1 == count);
    ShowImpact(victim, hit.height == FightHitHeight::High ? engine::HumanBone::Head : engine::HumanBone::Chest, isLast);
    if (!isPlayer) return;
    if (!IsGrabbing()) FindComponent<CharacterControl>()->Paralyze(isLast ? LastBlowStop : BlowStop);
    if (const auto motion = FindComponent<MotionEffects>())
        motion->Jolt(Sceneling()->Forward(), isLast ? LastBlowJolt : BlowJolt);
}

void AdvancedFightController::ShowImpact(const Health& victim, engine::HumanBone part, bool isHeavy) const {
    const auto person = victim.FindComponent<HumanAgent>();
    const auto bone = person && person->Animator() ? person->Animator()->Bone(part) : victim.Sceneling();
    const Vector3 at = bone->Position() + (person ? Vector3() : Vector3::Up),
                  back = (Position() + Vector3::Up * 1.4f - at).Unit();
    SpawnTimed(m_BlowEffect, at + back * BodyDepth, Quaternion::Look(back), 0, {.scale = isHeavy ? 2.f : 1.f});
}

void AdvancedFightController::ReportMeleeAttack(const Ref<Health>& victim) {
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Player::MeeleAttackDone, this, victim);
}

void AdvancedFightController::TryApplyVehicleDamage(int index) {
    if (const Move move = movementHandler.Definition(); move && size_t(index) < move->hits.size())
        TryBreakVehicleWindow(move->hits[index]);
    if (vehicleImpactor) vehicleImpactor->ProcessImpact();
}

void AdvancedFightController::TryBreakVehicleWindow(const FightHitDefinition& hit) const {
    const Vector3 forward = Sceneling()->Forward(), origin = Position() + Vector3::Up * 1.3f - forward * 0.25f;
    std::array<engine::RayHit, 16> hits;
    const int count = Physics::CastSphere(hits, origin, 0.25f, forward, 2,
                                          {.layers = LayerMasks::Of({Layers::Impact}), .hitsTriggers = false});
    for (const engine::RayHit& found : std::span(hits).first(count)) {
        const Vector3 way = found.point - origin;
        if (found.collider && Dot(forward.Flat(), way.Flat()) >= 0.6f) Crack(found.collider, origin, hit.damage);
    }
}

void AdvancedFightController::OnSwing() {
    if (fightSounds) PlayRandom(audioSource, fightSounds->missClips);
}

void AdvancedFightController::OnRagdollOn() { humanOwner->RagdollHelper()->SetRagdolled(true); }

void AdvancedFightController::OnEffectStart(const std::string& info) {
    for (const auto& listener : effectListeners) listener->OnEffectStart(info);
}

void AdvancedFightController::OnSoundStart(int index) {
    if (size_t(index) < shouts.size()) PlayOneShotSafe(audioSource, shouts[index]);
}

}
