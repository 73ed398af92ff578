/*
 * Takes a fighter's melee from the button press to the damage dealt. While the mode runs, Control
 * keeps movementHandler in step and, when no move is active, lets RunRandomMovement pick one; the
 * clip's events then return through OnStrike, which applies the hit of that move. A grab also
 * needs the AnimationSimulator: TryPrepareGrab places its rigs, StartGrab hands the victim to his
 * HitHandler, OnAnimationChange starts and stops the attacker's rig, and OnLateFrame copies that
 * rig's pose to the fighter. Only the player searches for a target, so targetEnemy stays null for
 * everyone else.
 */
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
    ENGINE_FIELD(vehicleImpactor);
    // Clip events reach the methods through these strings, so renaming a method must leave its
    // string as the clips have it.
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

// Chances before the attribute bonus is added. A victim with exactly 50 health already counts as
// one to finish.
constexpr float GrabChance = 0.3f, FinishingGrabChance = 0.7f, FinishingHealth = 50;
constexpr float BlowJolt = 0.35f, LastBlowJolt = 0.7f; ///< of the view
constexpr float BodyDepth = 0.16f;                     ///< metres from a bone to the skin before it

constexpr int MasterLevel = 10; ///< knows every grab equally well

bool IsStandingUp(const PlayerAnimatorHandler& animator) {
    return animator.StandUpFromBackState().Running() || animator.StandUpFromBellyState().Running();
}

}

void AdvancedFightController::OnInitialize(const Ref<Agent>& agent) {
    effectListeners.Clear();
    Sceneling()->FindAll(effectListeners);
    animationSimulator = ServiceLocator::Get<AnimationSimulator>(false);
    meleeWeaponController = FindComponent<MeleeWeaponController>();
    // The handler is replaced as a whole, so the listener has to be added after this assignment;
    // one added before it would be lost with the old object.
    movementHandler = FightMovementHandler(agent->Animator(), agent->Health());
    movementHandler.OnAnimationChange.Add(this, &AdvancedFightController::OnAnimationChange);

    // Ordinary moves go in first and m_OrdinaryCount is read before the magic ones follow. With 5
    // ordinary and 2 magic moves found it is 5, and indices 0 to 4 are the ones rolled. A tid that
    // the catalogue does not know is skipped without a message.
    definitions.Clear();
    const auto add = [this](const engine::List<std::string>& tids) {
        for (const std::string& tid : tids)
            if (const Move move = FightMovementDefinitions::Find(movementDefinitions->definitions, tid))
                definitions.Add(move);
    };
    add(movementTids);
    m_OrdinaryCount = definitions.Count();
    add(magicTids);

    // Groups grab indices by the level that unlocks them: grabs 0 and 2 at level 1 and grab 1 at
    // level 3 give {1: [0, 2], 3: [1]}. A bucket is created only together with its first index, so
    // none is empty.
    grabDefinitionsBySkill.clear();
    if (isPlayer || canUseGrabDefinitions)
        for (int i = 0; i < movementDefinitions->grabDefinitions.Count(); ++i)
            grabDefinitionsBySkill[movementDefinitions->grabDefinitions[i].unlockedAtSkillLevel].Add(i);
}

void AdvancedFightController::OnDeinitialize() {
    movementHandler.OnAnimationChange.Remove(this, &AdvancedFightController::OnAnimationChange);
}

void AdvancedFightController::OnSpawned() { ResetNpcComboTimer(); }

// Sets running directly instead of calling Stop, so no fade is started on a body that is leaving
// the scene. The grab is still aborted, which releases the victim.
void AdvancedFightController::OnDespawned() {
    running = false;
    AbortMove();
    targetEnemy = targetBone = nullptr;
}

// A repeated call returns early and leaves the timers as they are. The player searches at once
// rather than waiting out the first half second.
void AdvancedFightController::Run() {
    if (running) return;
    running = true;
    checkTargetTimer.Run(TargetInterval);
    fastStopTimer.Stop();
    slowStopTimer.Stop();
    if (isPlayer) UpdateTarget();
}

void AdvancedFightController::Stop() {
    if (!running) return;
    running = false;
    AbortMove();
    // A ragdoll or a hit reaction has hold of the body at this point, and a fade to the grounded
    // state would cut into it.
    if (!humanOwner->RagdollHelper()->Ragdolled() && !IsBeingHit())
        humanOwner->PlayerAnimatorHandler()->GroundedState().RunCrossFixed(ReturnFade);
}

bool AdvancedFightController::IsBeingHit() const {
    return humanOwner->HitHandler() && humanOwner->HitHandler()->Running();
}

// IsGrabbing reads the running definition, so the victim must be interrupted before Clear. In the
// other order he would stay in his half of the grab.
void AdvancedFightController::AbortMove() {
    if (IsGrabbing() && victimHitHandler) victimHitHandler->Interrupt();
    movementHandler.Clear();
}

void AdvancedFightController::Control(bool attackPressed, bool attackPressedDown, bool) {
    if (!running) return;
    // Remembers a press for 0.3 s, so one made shortly before the current move ends still starts
    // the next. Fighters other than the player depend on attackPressed alone.
    if (isPlayer && attackPressedDown) attackButtonTimer.Run(InputBuffer);
    const bool isHeld = attackPressed || (isPlayer && attackButtonTimer.InProgress());
    humanOwner->PlayerAnimatorHandler()->SetContinueFightCombo(isHeld);

    // When the attacker himself goes limp, the victim is let go. The exchange empties the handle,
    // so later frames and AbortMove do not interrupt him a second time.
    if (humanOwner->RagdollHelper()->Ragdolled() && victimHitHandler)
        std::exchange(victimHitHandler, nullptr)->Interrupt();
    // Being hit cancels the fighter's own move before the states are updated, so the checks below
    // already see the result.
    if (IsBeingHit()) AbortMove();
    movementHandler.UpdateStates();

    if (isPlayer && !checkTargetTimer.InProgress()) {
        if (checkTargetTimer.Done()) UpdateTarget();
        checkTargetTimer.Run(TargetInterval);
    }
    RotateTowardsTarget();

    const auto& hitHandler = humanOwner->HitHandler();
    // A new move needs solid ground and no running definition. During a hit reaction it must wait
    // until that reaction may be left, and the reaction is then cleared first. hitHandler can be
    // null here, but IsBeingHit is false in that case and the pointer is not read.
    if (isHeld && (!IsBeingHit() || hitHandler->MustExit()) && owner->IsGrounded() && !movementHandler.Definition()) {
        if (IsBeingHit()) hitHandler->Clear();
        RunRandomMovement();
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
    // Updates the states once more, after Control, so that the pose is copied for the state of
    // this very frame. The update can end the kinematic clip, hence the second check before
    // copying.
    movementHandler.UpdateStates();
    if (movementHandler.IsKinematic() && animationSimulator) animationSimulator->CopyAttackerPose(*owner);
}

void AdvancedFightController::OnAnimationChange(FightMovementHandler::Animation old,
                                                FightMovementHandler::Animation next) {
    const bool isKinematic = next && next->kinematic;
    // Stopping comes before starting. RunSimulation resets the stop counter, so going from one
    // kinematic clip to the next keeps the rig on; in reverse order the new clip would be replaced
    // by the resting pose and the rig switched off two updates later.
    if (old && old->kinematic && animationSimulator) animationSimulator->StopSimulation();
    if (const auto& body = humanOwner->RigidbodyHelper()) body->SetKinematic(isKinematic, this);
    if (next) {
        // The step is what remains after arm's length: a target 1.5 m away gives 0.6, one at 0.7 m
        // gives -0.2. Without a target lostTargetDistance stands in, by default 2.2 - 0.9 = 1.3.
        const float gap = targetEnemy ? (targetEnemy->Position() - Position()).Flat().Length() : lostTargetDistance;
        humanOwner->PlayerAnimatorHandler()->SetStepIn(gap - ArmsLength);
    }
    if (isKinematic && animationSimulator) {
        // Eases only on entering the kinematic part. Between two kinematic clips the fighter
        // already stands on the rig.
        if (!old || !old->kinematic) owner->Animator()->EaseMove(AnimationSimulator::MeetingTime);
        animationSimulator->RunSimulation(next->Hash());
    }
}

// Turns the stick input from camera space to world space and then to the fighter's own space,
// since the strafe values are relative to his body, not to the view.
void AdvancedFightController::UpdateStrafe(Vector3 cameraForward, float horizontalAxis, float verticalAxis) {
    const Vector3 move =
        Sceneling()->DirectionToLocal(Quaternion::Look(cameraForward) * Vector3{horizontalAxis, 0, verticalAxis});
    humanOwner->PlayerAnimatorHandler()->StrafeX().BlendTo(move.x);
    humanOwner->PlayerAnimatorHandler()->StrafeY().BlendTo(move.z);
}

// --- The hero's target

void AdvancedFightController::UpdateTarget() {
    // targetEnemy alone says whether there is a target; the health and ragdoll handles are not
    // reset with it. The distance is taken to the target bone, which moves with a fallen body
    // while the root does not.
    if (targetEnemy && (!targetEnemy->IsActive() || targetHealth->Dead() ||
                        Distance(Position(), targetBone->Position()) >= lostTargetDistance))
        targetEnemy = targetBone = nullptr;
    // Starting from the current target's distance, a rival must be strictly nearer to replace it.
    // With the target at 1.2 m, an enemy at 1.3 m is ignored and one at 1.0 m takes over.
    float nearest = targetEnemy ? Distance(Position(), targetBone->Position()) : std::numeric_limits<float>::infinity();

    std::array<Ref<engine::Collider>, 64> colliders;
    const int count = Physics::FindInSphere(colliders, Position() + Vector3::Up, castRadius,
                                            {.layers = LayerMasks::Of({Layers::Enemy})});
    for (const auto& collider : std::span(colliders).first(count)) {
        if (!WhoIs::Compare(collider, WhoIs::Entities().Enemy)) continue;
        const auto candidate = collider->Sceneling();
        const auto health = GetComponentSafe<Health>(candidate);
        const float distance = Distance(Position(), candidate->Position());
        if (!health || health->Dead() || distance >= nearest) continue;
        nearest = distance;
        targetEnemy = candidate;
        targetHealth = health;
        targetBone = health->GetTargetBone();
        targetRagdollHelper = candidate->FindComponent<RagdollHelper>();
    }
}

void AdvancedFightController::RotateTowardsTarget() const {
    // In a kinematic grab the rig sets the rotation, and while he stands up or is thrown about by
    // a kinematic hit the clip does; turning him here would work against them.
    if (!targetEnemy || movementHandler.IsKinematic() || IsStandingUp(*humanOwner->PlayerAnimatorHandler())) return;
    if (IsBeingHit() && humanOwner->HitHandler()->RunningKinematic()) return;
    // The root of a ragdoll stays where he fell.
    const bool isLying = targetBone && targetRagdollHelper && targetRagdollHelper->VeryRagdolled();
    const Vector3 direction = ((isLying ? targetBone : targetEnemy)->Position() - Position()).Flat();
    // Directly above or below the target no horizontal direction is left to look along.
    if (direction == Vector3::Zero) return;
    const auto animation = movementHandler.AnimationDefinition();
    // Full speed between moves, 0.3 of it during a clip, and 0.1 for clips that ask not to be
    // turned, which therefore still correct their aim slightly.
    const float factor = !animation ? 1 : animation->preventYRotation ? 0.1f : 0.3f;
    Sceneling()->SetRotation(RotateTowards(Sceneling()->Rotation(), Quaternion::Look(direction),
                                           factor * rotateTowardsTargetSpeed * engine::Time::Delta()));
}

void AdvancedFightController::UpdateStopping() {
    // A running move counts as activity, so both countdowns begin anew after it. Afterwards 4 s
    // without a target or 9 s without a move end the mode; having a target holds back only the
    // shorter one.
    if (movementHandler.Definition()) {
        fastStopTimer.Stop();
        slowStopTimer.Stop();
        return;
    }
    if (targetEnemy)
        fastStopTimer.Stop();
    else if (!fastStopTimer.Running())
        fastStopTimer.Run(StopWithoutTarget);
    if (!slowStopTimer.Running()) slowStopTimer.Run(StopWithoutMove);
    if (fastStopTimer.Done() || slowStopTimer.Done()) Stop();
}

// --- Choosing a move

void AdvancedFightController::RunRandomMovement() {
    // The press is used up here, so one tap cannot start a second move from the buffer.
    attackButtonTimer.Stop();
    const auto& katanaMoves = movementDefinitions->katanaDefinitions;
    const bool usesKatanas = meleeWeaponController &&
                             meleeWeaponController->defaultFightType == FightType::DoubleKatana &&
                             meleeWeaponController->GunType() == GunType::Unknown && !katanaMoves.IsEmpty();
    Move move = TryPrepareGrab();
    // Katana moves take precedence over whatever was prepared above. They need the double katana
    // fight type, no gun type set and a catalogue that has such moves.
    if (usesKatanas) move = &katanaMoves[Random::Range(0, katanaMoves.Count())];
    if (!move) move = ChooseOrdinaryMove();
    if (!move) return;
    // Fills victimHealth and victimHitHandler before the move runs, because Strike and AbortMove
    // use them as soon as the definition is active.
    if (move->useCustomHit) StartGrab(*move);
    movementHandler.Run(*move);
    if (move->animations.Count() >= 2) OnStartCombo.Raise();
}

AdvancedFightController::Move AdvancedFightController::ChooseOrdinaryMove() const {
    if (m_OrdinaryCount == 0) return nullptr;
    const int index = Random::Range(0, m_OrdinaryCount);
    // Avoids the same move twice in a row by stepping to the neighbour before it: if 3 is rolled
    // and was the last move, 2 is returned.
    if (definitions[index] != movementHandler.LastDefinition()) return definitions[index];
    return index > 0 ? definitions[index - 1] : definitions.Last();
}

bool AdvancedFightController::IsGrabPermitted(const Health& victim) const {
    const auto person = victim.FindComponent<HumanAgent>();
    if (person && person->GetActiveVehicleDriver()) return false; // they would wrestle at the height of his saddle
    const engine::Name tag = victim.Sceneling()->Tag();
    // The player may grab enemies without any delay. Others need canUseGrabDefinitions and an
    // expired delay timer, and may grab the player as well as enemies.
    if (isPlayer) return tag == Tags::Enemy;
    return canUseGrabDefinitions && (tag == Tags::Player || tag == Tags::Enemy) && npcComboDelayTimer.Done();
}

AdvancedFightController::Move AdvancedFightController::TryPrepareGrab() {
    const auto victim = humanOwner->AttackZone() ? humanOwner->AttackZone()->TargetHealth() : nullptr;
    if (!victim || !animationSimulator || movementDefinitions->grabDefinitions.IsEmpty()) return nullptr;
    // For example, a victim with 40 health and an attribute bonus of 0.1 give 0.7 + 0.1 = 0.8; at
    // 60 health it would be 0.3 + 0.1 = 0.4.
    const float chance = (victim->GetCurrentHealthNumeric() <= FinishingHealth ? FinishingGrabChance : GrabChance) +
                         AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::MeleeComboChance);
    // A debugIndex other than -1 overrides the roll only. The permission and the free simulator
    // are still required, since the rigs serve one grab at a time.
    if ((Random::Value() >= chance && debugIndex == -1) || !IsGrabPermitted(*victim) || animationSimulator->IsRunning())
        return nullptr;
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::kung_fu, 1);

    const auto object = victim->Sceneling();
    const auto hitHandler = GetComponentSafe<HitHandler>(object);
    const auto ragdoll = GetComponentSafe<RagdollHelper>(object);
    const auto animator = GetComponentSafe<PlayerAnimatorHandler>(object);
    // The victim needs all three components to play his half, and he must be on his feet: not
    // ragdolled, not about to be, and not getting up.
    if (!hitHandler || !ragdoll || !animator || hitHandler->WillRagdoll() || ragdoll->Ragdolled() ||
        IsStandingUp(*animator))
        return nullptr;

    const FightMovementDefinition& grab = ChooseGrab();
    // Placing has to precede HasSpaceFor, which measures from the camera anchor set here. It only
    // moves the rigs without starting them, so a refused grab leaves the simulator free. The delay
    // restarts even after such a refusal.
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
    // At level 10 the first roll over the whole catalogue stands. Below that, the buckets are
    // tried from the highest level down, each with an even chance. With buckets 1, 3 and 5 at
    // level 5, bucket 5 is taken in 50% of cases, 3 in 25% and 1 in 12.5%; the remaining 12.5%
    // keep level 5.
    if (level != MasterLevel) {
        for (const int bucketLevel : grabDefinitionsBySkill | std::views::keys | std::views::reverse)
            if (bucketLevel <= level && Random::Value() < 0.5f) {
                level = bucketLevel;
                break;
            }
        if (const auto bucket = grabDefinitionsBySkill.find(level); bucket != grabDefinitionsBySkill.end())
            index = bucket->second[Random::Range(0, bucket->second.Count())];
    }
    // Compares addresses, because the handler remembers a pointer into this list. A repeat moves
    // to the previous grab and wraps around: index 0 of 8 becomes (0 + 7) % 8 = 7.
    return grabs[&grabs[index] == movementHandler.LastDefinition() ? (index + grabs.Count() - 1) % grabs.Count()
                                                                   : index];
}

bool AdvancedFightController::HasSpaceFor(const FightMovementDefinition& grab) const {
    if (!grab.testSpace) return true;
    const auto& anchor = *animationSimulator->cameraAnchor;
    const CapsuleDefinition& space = grab.testSpaceCapsule;
    std::array<Ref<engine::Collider>, 64> colliders;
    // The capsule is given relative to the anchor, so its ends are turned with the pair's facing.
    // Static geometry and solid vehicle parts block the grab; other characters do not.
    const int count = Physics::FindInCapsule(colliders, anchor.Position() + anchor.DirectionToWorld(space.start),
                                             anchor.Position() + anchor.DirectionToWorld(space.end), space.radius);
    return std::ranges::none_of(std::span(colliders).first(count), [](const Ref<engine::Collider>& collider) {
        return collider->Sceneling()->IsStatic() ||
               (!collider->IsTrigger() && WhoIs::Compare(collider, WhoIs::Entities().Vehicle));
    });
}

void AdvancedFightController::StartGrab(const FightMovementDefinition& grab) {
    // Reads the same attack zone target that TryPrepareGrab checked earlier in this call, and so
    // uses the hit handler without testing it again.
    victimHealth = humanOwner->AttackZone()->TargetHealth();
    victimHitHandler = victimHealth->FindComponent<HitHandler>();
    const Ref<Agent> victim = victimHitHandler->Owner();
    // The victim has to leave any vehicle mode before his half of the grab starts, or two modes
    // would move him at once.
    if (const auto modes = victim->GetAgentComponent<CharacterModesHandler>()) modes->StopRunningVehicleDrivers();
    victimHitHandler->RunCustomMovement(grab.customHitTid);
    if (const auto ai = victim->GetAgentComponent<AICharacterController>()) ai->OnUncontrolledMovementEntered();
    // Both bodies take the rigs' poses at the start. From then on this class updates only the
    // attacker, in OnLateFrame.
    animationSimulator->CopyAttackerPose(*owner);
    animationSimulator->CopyVictimPose(*victim);
}

// --- Clip events

float AdvancedFightController::GetDamageWithBonuses(float baseDamage) const {
    // The attribute is a fraction of the base and the multiplier applies to the sum: base 10,
    // bonus 0.2 and multiplier 1.5 give 1.5 * (10 + 2) = 18.
    return damageMultiplier *
           (baseDamage + baseDamage * AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::MeleeDamage));
}

void AdvancedFightController::OnStrike(int index) {
    const Move move = movementHandler.Definition();
    if (!move || IsBeingHit()) return;
    // The cast turns a negative index from a clip into a huge number, so this one comparison
    // covers both ends.
    if (size_t(index) >= move->hits.size())
        return engine::Log::Warning("Fight move '{0}' has no hit {1}", move->tid, index);
    const bool hasLanded = Strike(move->hits[index], index);
    if (fightSounds) PlayRandom(audioSource, hasLanded ? fightSounds->strikeClips : fightSounds->missClips);
}

bool AdvancedFightController::Strike(const FightHitDefinition& hit, int index) {
    // A grab hits the victim it holds, whoever is in the attack zone now, and does not ask his
    // HitHandler, which is already playing the reaction.
    if (IsGrabbing()) {
        if (!victimHealth || !victimHealth->Sceneling()->IsActive()) return false;
        // Grabs unlocked later hit harder: level 5 gives a factor of 1 + 5 / 25 = 1.2, level 10
        // gives 1.4.
        const float damage = hit.damage * (1 + float(movementHandler.Definition()->unlockedAtSkillLevel) / 25);
        victimHealth->ApplyDamage(GetDamageWithBonuses(damage), DamageTypes::Punch, Sceneling(), {}, 1);
        ShowBlow(*victimHealth, hit, index);
        ReportMeleeAttack(victimHealth);
        return true;
    }
    const auto victim = humanOwner->AttackZone() ? humanOwner->AttackZone()->TargetHealth() : nullptr;
    if (victim) {
        const auto hitHandler = victim->FindComponent<HitHandler>();
        // The victim's handler can refuse the hit, and then neither damage nor flash follows.
        // Without a handler the hit counts as taken.
        const bool isTaken = !hitHandler || hitHandler->HandleHit(hit, Sceneling());
        if (isTaken) {
            victim->ApplyDamage(GetDamageWithBonuses(hit.damage), DamageTypes::Punch, Sceneling(), {}, 1);
            ShowBlow(*victim, hit, index);
        }
        ReportMeleeAttack(targetHealth);
    }
    TryApplyVehicleDamage(index);
    // True even for a refused hit, so OnStrike plays a contact sound rather than a miss.
    return bool(victim);
}

void AdvancedFightController::ShowBlow(const Health& victim, const FightHitDefinition& hit, int index) const {
    const Move move = movementHandler.Definition();
    if (!move) return;
    const size_t count = move->hits.size();
    // Only a series has a heavy last blow: of 3 hits it is index 2, while the single hit of a
    // one-hit move stays light.
    const bool isLast = count > 1 && size_t(index) + 1 == count;
    ShowImpact(victim, hit.height == FightHitHeight::High ? engine::HumanBone::Head : engine::HumanBone::Chest, isLast);
    if (const auto motion = isPlayer ? FindComponent<MotionEffects>() : nullptr)
        motion->Jolt(Sceneling()->Forward(), isLast ? LastBlowJolt : BlowJolt);
}

void AdvancedFightController::ShowImpact(const Health& victim, engine::HumanBone part, bool isHeavy) const {
    const auto person = victim.FindComponent<HumanAgent>();
    const auto bone = person && person->Animator() ? person->Animator()->Bone(part) : victim.Sceneling();
    // A human is struck at the bone; anything else at its root, raised by one Up. The vector back
    // points from there to the attacker's upper body, so the flash is moved out of the flesh
    // towards him and faces him.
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
    // The sweep begins a little behind the fighter, so a pane close to his chest still lies in its
    // path.
    const Vector3 forward = Sceneling()->Forward(), origin = Position() + Vector3::Up * 1.3f - forward * 0.25f;
    std::array<engine::RayHit, 16> hits;
    const int count = Physics::CastSphere(hits, origin, 0.25f, forward, 2,
                                          {.layers = LayerMasks::Of({Layers::Impact}), .hitsTriggers = false});
    for (const engine::RayHit& found : std::span(hits).first(count)) {
        const Vector3 way = found.point - origin;
        // The vector is not normalised, so 0.6 is a distance along his forward direction. Measured
        // from the origin 0.25 m behind him, contacts nearer than about 0.35 m in front of him are
        // left out.
        if (found.collider && Dot(forward.Flat(), way.Flat()) >= 0.6f)
            Crack(found.collider, origin, hit.damage, found.point);
    }
}

void AdvancedFightController::OnSwing() {
    if (fightSounds) PlayRandom(audioSource, fightSounds->missClips);
}

// Makes the fighter himself limp, not his victim. The next Control then interrupts the victim if
// one is still held.
void AdvancedFightController::OnRagdollOn() { humanOwner->RagdollHelper()->SetRagdolled(true); }

void AdvancedFightController::OnEffectStart(const std::string& info) {
    // The listeners were collected in OnInitialize, so one added to the fighter later is not told.
    for (const auto& listener : effectListeners) listener->OnEffectStart(info);
}

void AdvancedFightController::OnSoundStart(int index) {
    if (size_t(index) < shouts.size()) PlayOneShotSafe(audioSource, shouts[index]);
}

}
