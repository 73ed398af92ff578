/*
 * Decides whether a boss may use a special attack by testing a tree of conditions against a
 * target. And and Or put the question to their children, and Validate flips an answer where Not is
 * set, including answers read from the special manager. Many tests have two sources: the manager's
 * SHARED_ values if there is one, otherwise their own measurement. Initialize has to come first,
 * because the tests read Owner, and operators hand it down to their children. When the attack
 * becomes active, OnConditionAccepted restarts the cooldowns in the tree.
 */
#include "world/ai/machines/bosses/attacks/AttackConditions.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossTargetManager.h"
#include "world/ai/machines/bosses/attacks/BossSpecialAttacksManager.h"
#include "world/ai/machines/bosses/attacks/BossTailsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/ClimbController.h"
#include "world/player/RopeController.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE_ENUM(App::DistanceComparsion) { type.values = {{"LesserOrEqual", 0}, {"HigherOrEqual", 1}}; }
ENGINE_DESCRIBE(App::AttackConditionBase) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(Not);
}
ENGINE_DESCRIBE(App::LogicOperatorBase) { ENGINE_FIELD(conditions); }
ENGINE_DESCRIBE(App::And) {}
ENGINE_DESCRIBE(App::Or) {}
ENGINE_DESCRIBE(App::AbilityActiveCondition) {}
ENGINE_DESCRIBE(App::BeingAttackedCondition) { ENGINE_FIELD(AcceptableTimeSinceDamage); }
ENGINE_DESCRIBE(App::BossLowHealthCondition) { ENGINE_FIELD(LowHealthPercentage); }
ENGINE_DESCRIBE(App::CooldownCondition) { ENGINE_FIELD(CooldownTime); }
ENGINE_DESCRIBE(App::DistanceConditionBase) {
    ENGINE_FIELD(mode);
    ENGINE_FIELD(Distance);
}
ENGINE_DESCRIBE(App::DistanceCondition) {}
ENGINE_DESCRIBE(App::NavmeshDistanceCondition) {}
ENGINE_DESCRIBE(App::NavmeshableCondition) {}
ENGINE_DESCRIBE(App::OnlyPlayerCondition) {}
ENGINE_DESCRIBE(App::PlayerClimbingCondition) {}
ENGINE_DESCRIBE(App::RaycastCondition) {}
ENGINE_DESCRIBE(App::TailsSpecialAttackCondition) {}
ENGINE_DESCRIBE(App::TargetInMilitaryVehicleCondition) {}

namespace App {

using engine::Ref, engine::Vector3;

void AttackConditionBase::Initialize(const Ref<Boss>& owner, ISpecialAttackType* relatedAttack,
                                     BossTargetManager* targetManager, BossSpecialAttacksManager* specialManager) {
    Owner = owner;
    RelatedAttack = relatedAttack;
    TargetManager = targetManager;
    SpecialManager = specialManager;
    Initialized = true;
}

std::string AttackConditionBase::TypeName() const {
    const std::string& full = DescribedType().Name();
    // A name such as App::And is cut after its last colon to And. Without a colon, rfind gives
    // npos, adding 1 wraps to 0 and the whole name stays.
    return full.substr(full.rfind(':') + 1);
}

// The null test comes first so that an empty target does not match an empty player object.
bool AttackConditionBase::IsPlayer(Target target) const { return target && target == Owner->PlayerObject(); }

// --- Operators

void LogicOperatorBase::Initialize(const Ref<Boss>& owner, ISpecialAttackType* relatedAttack,
                                   BossTargetManager* targetManager, BossSpecialAttacksManager* specialManager) {
    AttackConditionBase::Initialize(owner, relatedAttack, targetManager, specialManager);
    for (const auto& child : conditions) child->Initialize(owner, relatedAttack, targetManager, specialManager);
}

void LogicOperatorBase::OnConditionAccepted() {
    // CooldownCondition does not override OnConditionAccepted, so its timer is started by this
    // walk and not by the loop below.
    ResetCooldowns(RelatedAttack);
    for (const auto& child : conditions) child->OnConditionAccepted();
}

void LogicOperatorBase::ResetCooldowns(const ISpecialAttackType* attack) {
    // Nested operators received the same attack in Initialize, so the test also passes on the way
    // down the tree.
    if (attack != RelatedAttack) return;
    for (const auto& child : conditions) {
        if (auto* cooldown = dynamic_cast<CooldownCondition*>(child.get())) cooldown->ResetCooldown();
        if (auto* nested = dynamic_cast<LogicOperatorBase*>(child.get())) nested->ResetCooldowns(attack);
    }
}

std::string LogicOperatorBase::ToString() const {
    std::string text = TypeName() + ": [";
    // Each child leaves a comma behind it, as in "And: [CooldownCondition,DistanceCondition,]". A
    // set Not does not show in the text.
    for (const auto& child : conditions) text += child->ToString() + ",";
    return text + "]";
}

bool And::ValidateInner(Target target) {
    // Stops at the first child that fails, so cheap conditions placed first spare the costly ones.
    // An empty list passes.
    return std::ranges::all_of(conditions.Span(), [&](const auto& child) { return child->Validate(target); });
}

bool Or::ValidateInner(Target target) {
    // Stops at the first child that passes. An empty list fails, unlike in And.
    return std::ranges::any_of(conditions.Span(), [&](const auto& child) { return child->Validate(target); });
}

// --- The boss's own state

void BeingAttackedCondition::Initialize(const Ref<Boss>& owner, ISpecialAttackType* relatedAttack,
                                        BossTargetManager* targetManager, BossSpecialAttacksManager* specialManager) {
    AttackConditionBase::Initialize(owner, relatedAttack, targetManager, specialManager);
    owner->Health()->OnDamage().AddUnique(this, &BeingAttackedCondition::OnDamage);
}

void BeingAttackedCondition::Deinitialize() {
    AttackConditionBase::Deinitialize();
    // The base only clears Initialized and leaves Owner set, so the boss can still be reached here
    // to unsubscribe, unless it is gone.
    if (Owner) Owner->Health()->OnDamage().RemoveAll(this);
}

void BeingAttackedCondition::OnDamage() { lastDamageTime = engine::Time::Now(); }

bool BeingAttackedCondition::ValidateInner(Target target) {
    // With the default of 2 seconds, a hit at 10 counts until just before 12. The time starts at
    // minus infinity, so the test fails until the first hit.
    return target && engine::Time::Now() < lastDamageTime + AcceptableTimeSinceDamage;
}

bool BossLowHealthCondition::ValidateInner(Target) {
    if (SpecialManager) return SpecialManager->SHARED_BossLowHealthCondition;
    // The factor puts the health on the scale of the percentage: 0.25 becomes 25 and passes the
    // default of 30.
    return Owner->Health()->GetCurrentHealth() * 100 <= LowHealthPercentage;
}

bool TailsSpecialAttackCondition::ValidateInner(Target) {
    if (SpecialManager) return SpecialManager->SHARED_TailsSpecialAttackCondition;
    const auto tailsManager = Owner->FindComponent<BossTailsManager>();
    return tailsManager && tailsManager->CanUse();
}

// --- The way to the target

static bool FindCompletePath(const Boss& boss, AttackConditionBase::Target target, engine::NavPath& path) {
    // FindPath may succeed with a path that ends short of the target, so the status has to be
    // Complete as well. The path is left in the caller's variable for measuring.
    return target && boss.NavMeshAgent()->FindPath(target->Position(), path) &&
           path.Status() == engine::NavStatus::Complete;
}

bool DistanceCondition::ValidateInner(Target target) {
    if (!target) return false;
    return Accepts(SpecialManager ? SpecialManager->SHARED_Distance
                                  : (target->Position() - Owner->Position()).Length());
}

bool NavmeshDistanceCondition::ValidateInner(Target target) {
    // The order matters: FindCompletePath fills testPath, and GetPathLength then reads it.
    if (!SpecialManager) return FindCompletePath(*Owner, target, testPath) && Accepts(GetPathLength());
    // A shared distance of 0 is taken as no path. Without this test, 0 would pass every
    // LesserOrEqual limit from 0 upwards.
    return target && SpecialManager->SHARED_NavmeshDistance != 0 && Accepts(SpecialManager->SHARED_NavmeshDistance);
}

float NavmeshDistanceCondition::GetPathLength() const {
    return testPath.Status() == engine::NavStatus::Invalid ? 0 : testPath.Length();
}

bool NavmeshableCondition::ValidateInner(Target target) {
    return SpecialManager ? SpecialManager->SHARED_NavmeshableCondition : FindCompletePath(*Owner, target, testPath);
}

bool RaycastCondition::ValidateInner(Target target) {
    if (SpecialManager) return SpecialManager->SHARED_RaycastCondition;
    // DoRaycast reads the target's position without a test of its own, so an empty target has to
    // be stopped here.
    return target && DoRaycast(target, Owner->Position());
}

bool RaycastCondition::DoRaycast(Target target, Vector3 start) const {
    const WhoIsMasks& masks = WhoIs::Masks();
    const Vector3 eye = start + (Owner->RaycastStart() ? Owner->RaycastStart()->LocalPosition() : Vector3());
    std::array<engine::RayHit, 8> hits;
    const int count = engine::Physics::CastSphere(
        hits, start, RAYCAST_RADIUS, (target->Position() + Vector3::Up - eye).Unit(), 999,
        {.layers = Owner->RaycastMask, .hitsTriggers = false, .without = Owner->Sceneling()});
    // Only the first count entries were filled by the cast. A hit has to belong to the target and
    // also be a human, an animal or a vehicle, so some other person in the way does not make the
    // test pass.
    return std::ranges::any_of(std::span(hits).first(count), [&](const engine::RayHit& hit) {
        return hit && hit.object->IsChildOf(target) &&
               (WhoIs::Compare(hit.collider, masks.AllHumans()) || WhoIs::Compare(hit.collider, masks.AllAnimals()) ||
                WhoIs::Compare(hit.collider, masks.AllVehicles()));
    });
}

// --- Who the target is

bool OnlyPlayerCondition::ValidateInner(Target target) {
    return SpecialManager ? SpecialManager->SHARED_OnlyPlayerCondition : IsPlayer(target);
}

bool PlayerClimbingCondition::ValidateInner(Target target) {
    if (SpecialManager) return SpecialManager->SHARED_PlayerClimbingCondition;
    if (!IsPlayer(target)) return false;
    const auto player = Owner->Player();
    // Either controller may be missing, so each is tested before it is asked. A plain jump or fall
    // passes through the last part.
    return (player->ClimbController() && player->ClimbController()->Running()) ||
           (player->RopeController() && player->RopeController()->Running()) || !player->IsGrounded();
}

bool TargetInMilitaryVehicleCondition::ValidateInner(Target target) {
    if (SpecialManager) return SpecialManager->SHARED_TargetInMilitaryVehicleCondition;
    // The vehicle comes from the target manager's own record. The target passed in is only tested
    // for being empty.
    if (!target || !TargetManager->TargetVehicle) return false;
    using enum VehicleType;
    const VehicleType type = TargetManager->TargetVehicle->type;
    return type == Helicopter || type == Tank || type == Mech || type == Transformer;
}

}
