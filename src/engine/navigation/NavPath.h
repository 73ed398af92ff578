#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"

namespace engine {

enum class NavStatus : uint8_t {
    Complete, ///< leads to the destination
    Partial,  ///< ends at the reachable place nearest to it
    Invalid   ///< there is none
};

/// A way over the navigation mesh. Keep one and use it again: searching then allocates nothing.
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
    std::vector<uint32_t> m_Polygons; ///< how agents follow it
    int m_AgentType = 0;
};

}
