#pragma once
#include "engine/navigation/Navigation.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace engine {

/// Adds a navigation mesh while its object is active: a baked one, or one built from the colliders in its box on first
/// activation.
class NavSurface final : public Builtin {
    ENGINE_TYPE(NavSurface)
public:
    const Held<NavMesh>& Mesh() const { return m_Mesh; }
    /// Builds synchronously from the current colliders.
    void Build();
    /// Builds in the background, for a world that grows.
    Wait BuildAsync();
    /// Bakes all surfaces of the loaded scenes into content/navigation, where `m_Mesh` can refer to them.
    static void SaveAll();
    /// Names the baked surfaces of the loaded scenes whose ground has changed since; false if there are any.
    static bool CheckAll();
    void SetBox(Vector3 center, Vector3 size) { m_Center = center, m_Size = size; } ///< in the world, metres

private:
    void OnFirstFrame() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }

    Held<NavMesh> m_Mesh;
    int m_AgentType = 0;
    Vector3 m_Center, m_Size{100, 50, 100};
    LayerMask m_Layers{LayerMask::Everything};
    NavHandle m_Handle;
};

/// Sets the navigation area of its object and all descendants.
class NavGround final : public Builtin {
    ENGINE_TYPE(NavGround)
public:
    std::string m_Area = "Walkable";
    bool m_IsBlocked = false; ///< unwalkable
    bool m_IsLeftOut = false; ///< excluded from the build
};

}
