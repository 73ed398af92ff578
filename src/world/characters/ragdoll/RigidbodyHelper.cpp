/*
 * Turns requests from many holders into one kinematic switch: each call updates the list of
 * holders first, and the body and the event follow only when the state really changes.
 */
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "world/characters/Agent.h"
#include "world/characters/ragdoll/RigidbodyExt.h"

ENGINE_DESCRIBE(App::RigidbodyHelper) {}

namespace App {

void RigidbodyHelper::OnInitialize(const engine::Ref<Agent>& agent) {
    _rigidbody = agent->Rigidbody();
    if (_rigidbody) rigidbodyStateHolder.Initialize(_rigidbody);
}

void RigidbodyHelper::SetKinematic(bool kinematic, const engine::Ref<engine::Object>& setBy) {
    if (kinematic)
        kinematicSetters.AddUnique(setBy);
    else
        kinematicSetters.Remove(setBy);
    if (!_rigidbody || _rigidbody->IsKinematic() == kinematic) return;
    if (kinematic) {
        RigidbodyExt::SetIsKinematic(_rigidbody, true, rigidbodyStateHolder);
        if (const auto& animator = owner->Animator()) animator->SetRootMotion(false);
    } else {
        // Holders destroyed without releasing leave null references, which would otherwise keep
        // the body kinematic for good.
        kinematicSetters.RemoveAll([](const engine::Ref<engine::Object>& setter) { return !setter; });
        // A body recorded as kinematic at initialization never turns dynamic here.
        if (!kinematicSetters.IsEmpty() || rigidbodyStateHolder.IsKinematic) return;
        _rigidbody->SetKinematic(false);
    }
    onKinematic.Raise(kinematic);
}

}
