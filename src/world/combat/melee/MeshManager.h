#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"

namespace engine {
class Blueprint;
class Skeleton;
}

namespace App {

/// Gives a character another body with bones of its own, such as the muscles of somebody who burns, until he is reset.
class MeshManager final : public AgentComponent, public IResetable {
    ENGINE_TYPE(MeshManager)
public:
    using SceneRef = engine::Ref<engine::Sceneling>;
    using Avatar = engine::Ref<engine::Skeleton>;

    MeshManager();
    ~MeshManager() override;

    /// `localRotation` is in Euler degrees. The new body's own `Animator`, if it has one, is removed.
    void SwitchToMesh(const SceneRef& mesh, const Avatar& newAvatar, engine::Vector3 localPosition,
                      engine::Vector3 localRotation, const engine::List<SceneRef>& meshesToDisable);
    void SwitchToMesh(const SceneRef& mesh, const Avatar& newAvatar, const engine::List<SceneRef>& meshesToDisable) {
        SwitchToMesh(mesh, newAvatar, {}, {}, meshesToDisable);
    }
    // The same with a body from the pool
    void SwitchToMeshFromBlueprint(const engine::Held<engine::Blueprint>& blueprint, const Avatar& newAvatar,
                                   engine::Vector3 localPosition, engine::Vector3 localRotation,
                                   const engine::List<SceneRef>& meshesToDisable);
    void SwitchToMeshFromBlueprint(const engine::Held<engine::Blueprint>& blueprint, const Avatar& newAvatar,
                                   const engine::List<SceneRef>& meshesToDisable) {
        SwitchToMeshFromBlueprint(blueprint, newAvatar, {}, {}, meshesToDisable);
    }
    bool IsSwitchedToOtherMesh() const { return bool(initialHips); }
    void RemoveMeshObject(const SceneRef& mesh) const;
    void ResetStates() override;

private:
    void OnObjectDestroyed() override;
    void RebuildBody(const Avatar& avatar) const;

    SceneRef initialHips, initialHipsParent; ///< his own bones, parked while he is switched
    engine::Vector3 m_InitialHipsPosition;   ///< in their parent
    engine::Held<engine::Skeleton> initialAvatar;
    engine::List<SceneRef> disabledMeshes;
    SceneRef newMesh;
};

}
