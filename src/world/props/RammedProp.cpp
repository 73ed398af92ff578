#include "world/props/RammedProp.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/props/BreakableItem.h"

ENGINE_DESCRIBE(App::RammedProp) { ENGINE_FIELD(m_Falling); }

namespace App {

using engine::Ref;

bool RammedProp::Fall(const Ref<engine::Sceneling>& vehicle, engine::Vector3 velocity) {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    if (!m_Falling || !director || !Sceneling()->IsActive()) return false;
    const auto felled = m_Falling->Instantiate(Sceneling()->Position(), Sceneling()->Rotation());
    felled->SetLocalScale(Sceneling()->Scale());
    engine::List<Ref<IGameplayObject>> parts;
    felled->FindAllInChildren(parts);
    for (const auto& part : parts) director->Register(part);
    Sceneling()->SetActive(false);
    felled->FindComponent<BreakableItem>()->GiveWay(vehicle, velocity);
    return true;
}

}
