#pragma once
#include "engine/navigation/Navigation.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace engine {

/// Puts a navigation mesh into use while its object is active: one from content, or one built from the colliders in its
/// box when it is first switched on.
class NavSurface final : public Builtin {
    ENGINE_TYPE(NavSurface)
public:
    const Held<NavMesh>& Mesh() const { return m_Mesh; }
    /// From the colliders as they stand now, inside the call.
    void Build();
    /// The same beside the game, for a world that grows.
    Wait BuildAsync();
    /// Builds all surfaces of the loaded scenes anew and writes them below content/navigation, where `m_Mesh` can name
    /// them: large scenes then start without building.
    static void SaveAll();
    void SetBox(Vector3 center, Vector3 size) { m_Center = center, m_Size = size; } ///< in the world, metres

private:
    void OnFirstFrame() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void Vanish() override { OnObjectDisabled(); }

    Held<NavMesh> m_Mesh;
    int m_AgentType = 0;
    Vector3 m_Center, m_Size{100, 50, 100};
    LayerMask m_Layers{LayerMask::Everything};
    NavHandle m_Handle;
};

/// Says what the ground of its object and all below it is for walkers.
class NavGround final : public Builtin {
    ENGINE_TYPE(NavGround)
public:
    std::string m_Area = "Walkable";
    bool m_IsBlocked = false; ///< nobody walks on it
    bool m_IsLeftOut = false; ///< as if it were not there
};

}
