/*
 * Keeps one list of claims per scene object and derives the body's gravity and drag from it. Begin
 * adds a mode's claim, End removes it, and both let Apply write the result to the body.
 */
#include "world/player/GravitySuspension.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"

ENGINE_DESCRIBE(App::GravitySuspension) {}

namespace App {

void GravitySuspension::Begin(const engine::Component& mode, std::optional<float> drag) {
    GravitySuspension& hold = *mode.Sceneling()->FindOrAdd<GravitySuspension>();
    // Only without claims does the body still show its own values; read later, they would be the
    // suspended ones.
    if (hold.m_Claims.IsEmpty()) {
        hold.m_Rigidbody = hold.FindComponent<engine::Body>();
        hold.m_UsesGravity = hold.m_Rigidbody->UsesGravity();
        hold.m_Drag = hold.m_Rigidbody->Drag();
    }
    // A mode that begins again moves to the end and never holds two claims.
    hold.m_Claims.RemoveAll([&](const Claim& claim) { return claim.mode == &mode; });
    hold.m_Claims.Add({&mode, drag});
    hold.Apply();
}

void GravitySuspension::End(const engine::Component& mode) {
    const auto hold = mode.Sceneling()->FindComponent<GravitySuspension>();
    if (hold && hold->m_Claims.RemoveAll([&](const Claim& claim) { return claim.mode == &mode; })) hold->Apply();
}

void GravitySuspension::Apply() {
    m_Rigidbody->SetUsesGravity(m_Claims.IsEmpty() && m_UsesGravity);
    m_Rigidbody->SetDrag(m_Claims.IsEmpty() ? m_Drag : m_Claims.Last().drag.value_or(m_Drag));
}

}
