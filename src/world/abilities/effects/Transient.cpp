/*
 * Moves whatever passes a portal to its exit pose, then bars it from passing again for a second.
 * Teleport works from the point that Position returns, which may differ from the pivot. Loose
 * objects and ragdolled enemies go on to CarryVelocity, while an enemy on his feet is either
 * ragdolled or warped on his nav agent, and then made to fear the player. The body and renderer
 * are looked up once, at creation.
 */
#include "world/abilities/effects/Transient.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE_ENUM(App::Transient::TeleportOriginType) {
    type.values = {{"TransformPivot", 0}, {"RigibodyCenterOfMass", 1}, {"RendererBoundsCenter", 2}};
}
ENGINE_DESCRIBE(App::Transient) {
    ENGINE_FIELD(useThreshold);
    ENGINE_FIELD(rigidBody);
    ENGINE_FIELD(teleportOriginType);
}

namespace App {

using engine::Ref, engine::Vector3;

void Transient::OnObjectCreated() {
    body = FindComponent<engine::Body>();
    attachedRenderer = FindInChildren<engine::Renderer>();
}

Vector3 Transient::Position() const {
    // A choice whose component is missing falls through to the pivot.
    if (teleportOriginType == TeleportOriginType::RendererBoundsCenter && attachedRenderer)
        return attachedRenderer->WorldBounds().Center();
    if (teleportOriginType == TeleportOriginType::RigibodyCenterOfMass && body) return body->WorldCenterOfMass();
    return Sceneling()->Position();
}

void Transient::Teleport(Vector3 position, engine::Quaternion rotation, const Ref<engine::Sceneling>& entry,
                         const Ref<engine::Sceneling>& exit) {
    constexpr float LargestStep = 1;              // metres of height difference without a ragdoll
    constexpr float StandUpTime = 3, Blocked = 1; // seconds
    // A refused call changes nothing and sends no progress.
    if (engine::Time::PhysicsNow() < blockedTransitionToTime) return;
    const Vector3 before = Sceneling()->Position();
    // Position() still reads the old pose here, so `before - Position()` leads from the tracked
    // point back to the pivot. With the pivot at height 0, the centre at 1 and a requested height
    // of 5, the pivot goes to 4.
    Sceneling()->SetPose(position + before - Position(), rotation);

    const auto npc = FindComponent<EnemyAgent>();
    if (!npc || AgentExtensions::IsRagdolled(npc)) {
        CarryVelocity(*entry, *exit);
    } else {
        if (std::abs(before.y - position.y) > LargestStep) {
            AgentExtensions::SetRagdollState(npc, true);
            AgentExtensions::SetRagdollStandUpTimer(npc, StandUpTime);
        } else if (npc->NavMeshAgent()) {
            npc->NavMeshAgent()->Warp(Sceneling()->Position());
        }
        if (const auto player = npc->GameplayDirector()->Player())
            npc->SetFear({FearType::ForceFear, player->Position(), player, float(engine::Time::Now())});
    }
    // A pass at physics time 10 blocks the next until 11.
    blockedTransitionToTime = float(engine::Time::PhysicsNow()) + Blocked;
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                ChallengeType::TeleportAnythingWithRiftAbility);
}

void Transient::CarryVelocity(const engine::Sceneling& entry, const engine::Sceneling& exit) const {
    if (!body) return;
    if (rigidBody) {
        body->SetVelocity(exit.DirectionToWorld(entry.DirectionToLocal(body->Velocity()) * Vector3{-1, 1, -1}));
        body->SetAngularVelocity(exit.DirectionToWorld(entry.DirectionToLocal(body->AngularVelocity())));
    }
    // Runs after SetPose, so Forward is already the new facing. Only the length survives: a
    // velocity of (3, 0, 4) becomes 5 along Forward. A body almost at rest is left alone.
    if (const float speed = body->Velocity().Length(); speed > 1e-5f) body->SetVelocity(Sceneling()->Forward() * speed);
}

}
