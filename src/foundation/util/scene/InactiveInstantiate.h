#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Makes copies that run nothing until they are switched on.
class InactiveInstantiate final : public engine::Component {
    ENGINE_TYPE(InactiveInstantiate)
public:
    /// At the top of the scene and switched off.
    engine::Ref<engine::Sceneling> InstantiateInactive(const engine::Ref<engine::Sceneling>& original);

private:
    void OnObjectCreated() override { Initialize(); }
    void Initialize();

    engine::Ref<engine::Sceneling> inactiveParent;
};

}
