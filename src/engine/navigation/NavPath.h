#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"

namespace engine {

enum class NavStatus : uint8_t {
    Complete, ///< leads to the destination
    Partial,  ///< ends at the nearest reachable point
    Invalid   ///< there is none
};

/// A path over the navigation mesh. Reuse one to search without allocating.
class NavPath {
public:
    NavStatus Status() const { return m_Status; }
    /// From the start to the end.
    const List<Vector3>& Corners() const { return m_Corners; }
    float Length() const;
    void Clear();

private:
    friend class NavWorld;
    friend class NavCrowd;
    NavStatus m_Status = NavStatus::Invalid;
    List<Vector3> m_Corners;
    std::vector<uint32_t> m_Polygons; ///< the corridor that agents follow
    int m_AgentType = 0;
};

}
