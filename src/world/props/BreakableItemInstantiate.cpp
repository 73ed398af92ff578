/*
 * Swaps a prop for its replacement when a vehicle, a laser or an outside force breaks it. Contacts
 * and laser hits go through DynamicState, which pushes the replacement and plays its sound, while
 * DestroyByForce hands its force on instead. Both rely on Swap, which makes the exchange at most
 * once, guarded by the broken flag.
 */
#include "world/props/BreakableItemInstantiate.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/props/BreakableItem.h"

ENGINE_DESCRIBE(App::BreakableItemInstantiate) {
    ENGINE_FIELD(tankObject);
    ENGINE_FIELD(Blueprint);
}

namespace App {

void BreakableItemInstantiate::OnContactEnter(const engine::Contact& contact) {
    if (broken || !contact.body || contact.object->Tag() != Tags::Vehicle) return;
    // A 1000 kg vehicle at 6 m/s brings 6000 and breaks the prop, but only 750 counts when
    // tankObject is set.
    const float momentum = contact.relativeVelocity.Length() * contact.body->Mass() * (tankObject ? 0.125f : 1);
    if (momentum <= BreakMomentum) return;
    if (const auto body = FindComponent<engine::Body>()) body->SetKinematic(false);
    DynamicState(std::min(momentum, BreakableItem::MaxMomentum));
    // The solver has just stopped the vehicle against a prop that is no longer there.
    if (broken) contact.body->SetVelocity(contact.relativeVelocity * 0.9f);
}

void BreakableItemInstantiate::OnLaserDamage() { DynamicState(BreakableItem::LaserMomentum); }

engine::Ref<engine::Sceneling> BreakableItemInstantiate::Swap() {
    if (!Blueprint || broken) return {};
    // Set before the event is raised, so a listener that calls back in gets nothing and cannot
    // cause a second swap.
    broken = true;
    const auto replacement = Blueprint->Instantiate(Sceneling()->Position(), Sceneling()->Rotation());
    m_Breaked.Raise(this);
    m_Breaked.Clear();
    Sceneling()->SetActive(false);
    Sceneling()->Destroy();
    return replacement;
}

void BreakableItemInstantiate::DynamicState(float momentum) {
    const auto replacement = Swap();
    if (!replacement) return;
    const auto camera = ServiceLocator::GetCamera();
    // The push follows the camera's view, not the direction of the hit; a laser's 20000 gives an
    // impulse of 400.
    if (const auto body = replacement->FindComponent<engine::Body>(); body && camera)
        body->AddForce(camera->Sceneling()->Forward() * (momentum / 50), engine::Push::Impulse);
    if (const auto sound = replacement->FindComponent<engine::AudioSource>()) sound->Play();
}

void BreakableItemInstantiate::DestroyByForce(engine::Vector3 force, float massModifier) {
    const auto replacement = Swap();
    // Repeats down a chain of replacements until one lacks this component or a template.
    if (const auto next = replacement ? replacement->FindComponent<BreakableItemInstantiate>() : nullptr)
        next->DestroyByForce(force, massModifier);
}

}
