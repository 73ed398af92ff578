/*
 * Replaces scenery with a breakable copy of its template when BreaksFor accepts a vehicle's hit,
 * then passes the same vehicle and velocity on to the copy.
 */
#include "world/props/RammedProp.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/props/BreakableItem.h"

ENGINE_DESCRIBE(App::RammedProp) { ENGINE_FIELD(m_Falling); }

namespace App {

using engine::Ref;

void RammedProp::Ram(const Ref<engine::Body>& vehicle, engine::Vector3 velocity) {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto falling = m_Falling ? m_Falling->Root()->FindComponent<BreakableItem>() : nullptr;
    // The template itself judges the hit, so nothing is instantiated for one that fails. An object
    // already switched off by an earlier hit stops here too.
    if (!falling || !director || !Sceneling()->IsActive() || !falling->BreaksFor(*vehicle, velocity)) return;
    const auto felled = m_Falling->Instantiate(Sceneling()->Position(), Sceneling()->Rotation());
    felled->SetLocalScale(Sceneling()->Scale());
    engine::List<Ref<IGameplayObject>> parts;
    felled->FindAllInChildren(parts);
    for (const auto& part : parts) director->Register(part);
    Sceneling()->SetActive(false);
    felled->FindComponent<BreakableItem>()->Ram(vehicle, velocity);
}

}
