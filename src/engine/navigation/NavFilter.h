#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// The agent type and areas of a navigation query.
struct NavFilter {
    static constexpr int MaxAreas = 16;
    static constexpr uint32_t AllAreas = ~0u;
    using Costs = std::array<float, MaxAreas>;
    static constexpr Costs AreasOwn{-1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1};

    int agentType = 0;
    uint32_t areas = AllAreas; ///< bits of the areas that may be walked on

    NavFilter() = default;
    NavFilter(int agentType, uint32_t areas, const Costs& costs) : agentType(agentType), areas(areas), m_Costs(costs) {}

    /// Overrides the area's cost per metre; infinity excludes it.
    void SetCost(int area, float cost) {
        if (area >= 0 && area < MaxAreas) m_Costs[area] = cost;
    }
    /// Negative where the area's own cost counts.
    float Cost(int area) const { return area >= 0 && area < MaxAreas ? m_Costs[area] : -1; }

private:
    Costs m_Costs = AreasOwn;
};

}
