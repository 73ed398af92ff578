/*
 * Clones below a switched-off parent, so that a copy is not active in the scene at any moment.
 */
#include "foundation/util/scene/InactiveInstantiate.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::InactiveInstantiate) {}

namespace App {

void InactiveInstantiate::Initialize() {
    if (inactiveParent) return;
    inactiveParent = engine::Sceneling::Create("~InactiveParent~");
    inactiveParent->SetActive(false);
}

engine::Ref<engine::Sceneling>
InactiveInstantiate::InstantiateInactive(const engine::Ref<engine::Sceneling>& original) {
    Initialize();
    const engine::Ref<engine::Sceneling> copy = original->Clone(inactiveParent);
    // Has to precede the move to the top, where no inactive parent holds it back.
    copy->SetActive(false);
    copy->SetParent(nullptr);
    return copy;
}

}
