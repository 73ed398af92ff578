#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/List.h"

namespace engine {
class Skeleton;
}

namespace App {

/// Shows a character with another body, with bones of its own.
class MeshManager final : public AgentComponent {
    ENGINE_TYPE(MeshManager)
public:
    void SwitchToMesh(const engine::Ref<engine::Sceneling>& newMesh, const engine::Ref<engine::Skeleton>& newAvatar,
                      const engine::List<engine::Ref<engine::Sceneling>>& meshesToDisable);
    bool IsSwitchedToOtherMesh() const;
};

}
