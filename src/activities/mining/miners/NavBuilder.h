#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// Grows the miners' navigation mesh with the mine. The `NavSurface` beside it names the layers and the agent type.
class NavBuilder final : public GameplayManager {
    ENGINE_TYPE(NavBuilder)
public:
    /// Synchronously.
    void Build();
    /// Takes in new rooms and rebuilds in the background.
    void UpdateNavmeshData();

private:
    void OnInitialize() override { Build(); }
    void SetBounds();
    engine::Runlet Rebuild();

    engine::Vector3 m_Min{-14, -2, -18}, m_Max{14, 10, 10}; ///< of the bounds, metres; they only grow
    engine::RunletHandle m_Routine;
    bool m_IsOutdated = false;
};

}
