/*
 * Binds a tree task to its NPC and supplies the movement steps that the actions build on. Binding
 * caches the character's parts, and the helpers use them unchecked, so an action that overrides
 * OnInitialize has to call the base first. The walking and turning helpers do one tick's work and
 * are called again on each update.
 */
#include "world/ai/tree/AITask.h"
#include "engine/behaviour/BehaviourTreeOwner.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AIEntityCondition) {}
ENGINE_DESCRIBE(App::AIEntityAction) {}

namespace App {

using engine::Vector3;

void AITaskContext::BindTo(engine::BehaviourTreeOwner& treeOwner) {
    EnemyOwner = treeOwner.FindComponent<EnemyAgent>();
    Settings = EnemyOwner->Agent::Settings();
    NavMeshAgent = EnemyOwner->NavMeshAgent();
    Transform = EnemyOwner->Sceneling();
    GameplayDirector = EnemyOwner->GameplayDirector();
}

Vector3 AITaskContext::GetTargetRagdollWisePosition(const engine::Ref<IAttackableObject>& target) {
    const Vector3 root = target->Sceneling()->Position();
    const auto body = target->TargetPosition();
    // For a root at (2, 0, 5) and a body at (4, 0.3, 7) this gives (4, 0, 7).
    return body ? Vector3{body->Position().x, root.y, body->Position().z} : root;
}

Vector3 AITaskContext::PlaceOf(const engine::Ref<engine::Sceneling>& object) {
    const auto agent = object ? object->FindComponent<Agent>() : nullptr;
    if (agent) return GetTargetRagdollWisePosition(agent);
    return object ? object->Position() : Vector3();
}

engine::Ref<WeaponBase> AITaskContext::CurrentWeapon() const {
    return EnemyOwner->WeaponsComponent ? EnemyOwner->WeaponsComponent->CurrentWeapon() : nullptr;
}

void AIEntityAction::OnInitialize() {
    BindTo(TreeOwner());
    AnimatorHandler = EnemyOwner->PlayerAnimatorHandler();
}

void AIEntityAction::HoldStill() {
    Controller().AbortMovement();
    // The block outlasts this call; an action that wants to walk afterwards has to clear it, as
    // PursuitTarget does.
    Controller().BlockMovement = true;
}

void AIEntityAction::TurnTowards(Vector3 position, float degreesPerSecond, float deltaTime) {
    const Vector3 direction = (position - Position()).Flat();
    // Straight above or below there is no direction to look in, so he keeps his rotation.
    if (!IsSet(direction)) return;
    Transform->SetRotation(
        RotateTowards(Transform->Rotation(), engine::Quaternion::Look(direction), degreesPerSecond * deltaTime));
}

float AIEntityAction::AngleTo(Vector3 position) const {
    return engine::Angle((position - Position()).Flat(), Transform->Forward().Flat());
}

void AIEntityAction::WalkTo(Vector3 destination, Vector3& lastDestination, float speed, float minDistance) {
    if (!IsSet(destination)) return EndAction(false);
    // The caller keeps lastDestination between ticks, so a new path is requested only when the
    // destination changes.
    if (destination != lastDestination) {
        if (!Controller().SetDestination(destination, speed)) return EndAction(false);
        lastDestination = destination;
    }
    // Arrival is tested before the path, so someone close enough succeeds even if the path is
    // incomplete.
    if (NavMeshUtils::IsPositionReached(destination, EnemyOwner, minDistance)) {
        NavMeshAgent->ClearPath();
        return EndAction(true);
    }
    // A complete path can end short of a destination that lies off the mesh.
    const bool isAtEnd =
        NavMeshAgent->HasPath() &&
        Distance(NavMeshAgent->Destination().Flat(), Position().Flat()) <= NavMeshAgent->StoppingDistance() &&
        NavMeshAgent->DesiredVelocity() == Vector3::Zero && !NavMeshAgent->IsPathPending();
    if (NavMeshAgent->PathStatus() != engine::NavStatus::Complete || isAtEnd) EndAction(false);
}

}
