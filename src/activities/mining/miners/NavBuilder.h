#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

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

    static constexpr engine::Vector3 StartMin{-14, -2, -18}, StartMax{14, 10, 10};

    engine::Vector3 m_Min = StartMin, m_Max = StartMax; ///< of the bounds, metres
    engine::RunletHandle m_Routine;
    bool m_IsOutdated = false;
};

}
