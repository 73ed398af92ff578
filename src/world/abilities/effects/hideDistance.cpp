/*
 * Hides parts of a character and later shows exactly those again. OnInitialize gathers components
 * and objects, SetActiveChilds moves what it hides into m_Hidden, and OnDespawned restores both
 * kinds.
 */
#include "world/abilities/effects/hideDistance.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"

ENGINE_DESCRIBE(App::hideDistance) {}

namespace App {

using engine::Ref;

void hideDistance::OnInitialize(const Ref<Agent>&) {
    comps.Clear();
    children.Clear();
    Sceneling()->FindAll(comps);
    CollectChildren(Sceneling());
}

bool hideDistance::CollectChildren(const Ref<engine::Sceneling>& object) {
    if (object->Tag() == Tags::RagdollPart) return false;
    if (object->Tag() != Tags::Enemy && object->Tag() != Tags::Interaction) children.Add(object);
    // `all_of` stops at the first false, which passes up through every level: whatever comes after
    // the first ragdoll part in the walk is not collected, even in other branches.
    return std::ranges::all_of(object->Children(),
                               [this](const Ref<engine::Sceneling>& child) { return CollectChildren(child); });
}

void hideDistance::ApplyComponentStates() {
    // A component without a record counts as false and is left as it is.
    for (const auto& component : comps)
        if (component && componentsEnabled.GetOr(component, false)) component->SetEnabled(true);
}

void hideDistance::SetActiveChilds(bool isActive) {
    children.RemoveAll([](const Ref<engine::Sceneling>& child) { return !child; });
    if (isActive) {
        // Emptying the list makes a second call to show do nothing.
        while (!m_Hidden.IsEmpty())
            if (const auto child = m_Hidden.TakeLast()) child->SetActive(true);
        return;
    }
    for (const auto& child : children) {
        if (!child->IsActiveSelf()) continue;
        m_Hidden.Add(child);
        child->SetActive(false);
    }
}

void hideDistance::OnDespawned() {
    ApplyComponentStates();
    SetActiveChilds(true);
}

void hideDistance::ResetStats() {
    OnDespawned();
    // Only after the restore, which reads this map.
    componentsEnabled.Clear();
}

}
