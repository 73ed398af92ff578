#include "world/player/Elbows.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"

namespace App {

using engine::Ref, engine::Vector3;

void Elbows::Update(const PlayerAgent& hero, Vector3 way, float step) {
    constexpr float Patience = 0.15f, Longest = 0.5f; // seconds
    constexpr float Slow = 1, Push = 3;               // metres a second
    constexpr float Ahead = 0.45f, Reach = 0.6f;      // metres
    const Vector3 moved = hero.Position() - std::exchange(m_Last, hero.Position());
    const Vector3 ahead = way.Flat().Unit();
    const bool isHeld = ahead != Vector3::Zero && Dot(moved, ahead) < Slow * step;
    m_Held = ahead == Vector3::Zero ? 0 : engine::Clamp(m_Held + (isHeld ? step : -step), 0, Longest);
    if (m_Held < Patience) return;
    std::array<Ref<engine::Collider>, 32> colliders;
    const int count = engine::Physics::FindInSphere(colliders, hero.Position() + Vector3::Up + ahead * Ahead, Reach,
                                                    {.layers = LayerMasks::Of({Layers::Enemy})});
    engine::List<Ref<EnemyAgent>> people;
    for (const auto& collider : std::span(colliders).first(count))
        if (const auto one = collider->FindComponent<EnemyAgent>()) people.AddUnique(one);
    for (const auto& one : people) {
        const auto feet = one->NavMeshAgent();
        if (!one->IsAlive() || one->GetVehicle() || !feet || !feet->IsEnabled() || one->RagdollHelper()->Ragdolled())
            continue;
        const Vector3 gap = (one->Position() - hero.Position()).Flat(), right = Cross(Vector3::Up, ahead);
        const Vector3 aside = right * (Dot(gap, right) < 0 ? -1.0f : 1.0f);
        feet->SetNextPosition(one->Position() + (aside + ahead * 0.5f).Unit() * (Push * step));
        one->Sceneling()->SetPosition(feet->NextPosition().Flat() + Vector3::Up * one->Position().y);
    }
}

}
