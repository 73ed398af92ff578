/*
 * Fits the box of the `NavSurface` around the rooms of the mine and builds the mesh from it, first
 * on initialization and later on request. `UpdateNavmeshData()` works out the bounds and raises
 * `m_IsOutdated`; the runlet lowers that flag and builds from the bounds it finds then.
 */
#include "activities/mining/miners/NavBuilder.h"
#include "activities/mining/BoringGameSettings.h"
#include "activities/mining/world/Cell.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavSurface.h"
#include "foundation/app/gameplay/GameplayDirector.h"

ENGINE_DESCRIBE(App::NavBuilder) {}

namespace App {

void NavBuilder::Build() {
    const auto surface = FindComponent<engine::NavSurface>();
    // The surface takes a centre and a size: the starting corners give (0, 4, -4) and (28, 12,
    // 28).
    surface->SetBox((m_Min + m_Max) / 2, m_Max - m_Min);
    surface->Build();
}

void NavBuilder::SetBounds() {
    constexpr engine::Vector3 boundsPadding{BoringGameSettings::CellCoordFactor, 0,
                                            BoringGameSettings::CellCoordFactor};
    m_Min = StartMin; // from the start each time, or the padding would add up with every blast
    m_Max = StartMax;
    for (const engine::Ref<Cell>& room : m_GameplayDirector->GetManager<CellManager>()->AllRooms) {
        const engine::Vector3 at = room->Position();
        m_Min = {std::min(m_Min.x, at.x), m_Min.y, std::min(m_Min.z, at.z)};
        m_Max = {std::max(m_Max.x, at.x), m_Max.y, std::max(m_Max.z, at.z)};
    }
    m_Min -= boundsPadding;
    m_Max += boundsPadding;
}

void NavBuilder::UpdateNavmeshData() {
    SetBounds();
    m_IsOutdated = true;
    if (!m_Routine) m_Routine = StartRunlet(Rebuild());
}

engine::Runlet NavBuilder::Rebuild() {
    const auto surface = FindComponent<engine::NavSurface>();
    co_await engine::NextFrame(); // one build serves all requests of a frame
    // Lowered before the build, so a request that arrives during `BuildAsync()` raises it again
    // and gets another pass with the newer bounds.
    while (std::exchange(m_IsOutdated, false)) {
        surface->SetBox((m_Min + m_Max) / 2, m_Max - m_Min);
        co_await surface->BuildAsync();
    }
}

}
