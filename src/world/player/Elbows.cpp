/*
 * Moves people out of the hero's way once he has pushed on for a moment without getting ahead.
 * Update measures his progress in each physics step, then looks for colliders just in front of
 * him; enemies are shifted to where FindPlace allows, and a Sidestepper is told to dodge.
 */
#include "world/player/Elbows.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Sidestepper.h"
#include "world/characters/ragdoll/RagdollHelper.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Where he gets to with that step. Who does something on the pavement has left the mesh, and goes on with it there;
/// who sits stays.
static std::optional<Vector3> FindPlace(const EnemyAgent& one, Vector3 step) {
    constexpr float Knee = 0.4f, Room = 0.35f; // metres
    const auto& feet = one.NavMeshAgent();
    if (feet->IsEnabled()) {
        // The place is read back from the agent, which may have corrected it, and his old height
        // is kept.
        feet->SetNextPosition(one.Position() + step);
        return feet->NextPosition().Flat() + Vector3::Up * one.Position().y;
    }
    const auto point = one.Blackboard()->GetValue<Ref<AIActivityPoint>>(EnemyBlackboardKey::ActivityPoint);
    const Vector3 from = one.Position() + Vector3::Up * Knee;
    // The line runs past the step by Room: a step of 0.06 metres is tested over 0.41, so he stops
    // short of an obstacle.
    if (!point.Is<StreetActivityPoint>() ||
        engine::Physics::CastLine(from, from + step + step.Unit() * Room,
                                  {.layers = LayerMasks::Obstacles, .hitsTriggers = false}))
        return std::nullopt;
    return one.Position() + step;
}

void Elbows::Update(const PlayerAgent& hero, Vector3 way, float step) {
    constexpr float Patience = 0.15f, Longest = 0.5f; // seconds
    constexpr float Slow = 1, Push = 3;               // metres a second
    constexpr float Ahead = 0.45f, Reach = 0.6f;      // metres
    const Vector3 moved = hero.Position() - std::exchange(m_Last, hero.Position());
    const Vector3 ahead = way.Flat().Unit();
    // Only progress along the wanted direction counts, so sliding sideways past someone is still
    // being held.
    const bool isHeld = ahead != Vector3::Zero && Dot(moved, ahead) < Slow * step;
    // Time drains as fast as it fills: from the cap of 0.5 seconds it takes 0.35 to fall to
    // Patience, so people still make way just after he gets going. Without a direction it clears
    // at once.
    m_Held = ahead == Vector3::Zero ? 0 : engine::Clamp(m_Held + (isHeld ? step : -step), 0, Longest);
    if (m_Held < Patience) return;
    std::array<Ref<engine::Collider>, 32> colliders;
    const int count = engine::Physics::FindInSphere(colliders, hero.Position() + Vector3::Up + ahead * Ahead, Reach,
                                                    {.layers = LayerMasks::Of({Layers::Enemy, Layers::Default})});
    const auto findAside = [&](Vector3 place) {
        // Away from the hero's line on the side where they already are, and half as much forward;
        // someone dead ahead goes right.
        const Vector3 gap = (place - hero.Position()).Flat(), right = Cross(Vector3::Up, ahead);
        return (right * (Dot(gap, right) < 0 ? -1.0f : 1.0f) + ahead * 0.5f).Unit();
    };
    engine::List<Ref<EnemyAgent>> people;
    for (const auto& collider : std::span(colliders).first(count)) {
        // One person may own several colliders; listing him once keeps him from being shifted
        // several steps.
        if (const auto one = collider->FindComponent<EnemyAgent>())
            people.AddUnique(one);
        else if (const auto giver = collider->FindComponent<Sidestepper>())
            giver->Dodge(findAside(giver->Sceneling()->Position()) * Reach);
    }
    for (const auto& one : people) {
        if (!one->IsAlive() || one->GetVehicle() || !one->NavMeshAgent() || one->RagdollHelper()->Ragdolled()) continue;
        if (const auto place = FindPlace(*one, findAside(one->Position()) * (Push * step)))
            one->Sceneling()->SetPosition(*place);
    }
}

}
