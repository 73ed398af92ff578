/*
 * Swaps a piece of still scenery for a breakable copy made from a template. Wake instantiates the
 * copy at the same pose and scale, registers its parts with the director and switches the scenery
 * off. Ram first asks the template, through Falling, whether the hit breaks it, so a weak hit
 * creates nothing. WakeAll reaches the props through their colliders.
 */
#include "world/props/DormantProp.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/props/BreakableItem.h"

ENGINE_DESCRIBE(App::DormantProp) { ENGINE_FIELD(m_Falling); }

namespace App {

using engine::Ref;

Ref<DormantProp> DormantProp::Of(const ObjectOf& object) {
    return object && object->Tag() != Tags::DestroyableVegetation ? object->FindComponent<DormantProp>() : nullptr;
}

Ref<BreakableItem> DormantProp::Falling() const {
    return m_Falling ? m_Falling->Root()->FindComponent<BreakableItem>() : nullptr;
}

void DormantProp::WakeAll(engine::Vector3 center, float radius) {
    std::array<Ref<engine::Collider>, 128> near;
    // Looks at 128 colliders at most. A prop with several is woken by the first, as Wake returns
    // nothing once its object is inactive.
    const int count = engine::Physics::FindInSphere(near, center, radius, {.hitsTriggers = false});
    for (const auto& collider : std::span(near).first(size_t(count)))
        if (const auto prop = Of(collider)) prop->Wake();
}

Ref<BreakableItem> DormantProp::Wake() {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    // Checked before anything is made, so a missing director leaves the scenery standing.
    if (!m_Falling || !director || !Sceneling()->IsActive()) return {};
    const auto felled = m_Falling->Instantiate(Sceneling()->Position(), Sceneling()->Rotation());
    felled->SetLocalScale(Sceneling()->Scale());
    engine::List<Ref<IGameplayObject>> parts;
    felled->FindAllInChildren(parts);
    for (const auto& part : parts) director->Register(part);
    Sceneling()->SetActive(false);
    return felled->FindComponent<BreakableItem>();
}

void DormantProp::Ram(const Ref<engine::Body>& vehicle, engine::Vector3 velocity) {
    const auto falling = Falling();
    if (!falling || !falling->BreaksFor(*vehicle, velocity)) return;
    if (const auto felled = Wake()) felled->Ram(vehicle, velocity);
}

}
