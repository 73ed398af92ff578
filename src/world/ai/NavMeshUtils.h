#pragma once
#include "engine/core/Ref.h"
#include "engine/navigation/NavFilter.h"

namespace App {

class Agent;

/// AI keeps no flag beside a position: the zero vector means "unset". Keep the origin off every navigation mesh.
inline bool IsSet(engine::Vector3 position) { return position != engine::Vector3::Zero; }

struct NavMeshUtils {
    struct ScanInput {
        engine::Vector3 Pivot;
        engine::Vector3 StartDirection;                ///< of each ring's first probe; its length scales the radius
        float MinScanDistance = 0;                     ///< metres, the first ring
        float MaxScanDistance = 0;                     ///< metres; also how far from a probe the mesh may lie
        float ScanAngle = 10;                          ///< degrees between probes; 0 or less means 30
        float ScanStep = 3;                            ///< metres between rings
        std::function<bool(engine::Vector3)> Validate; ///< empty accepts all
        engine::NavFilter NavmeshFilter;
    };

    /// The first accepted mesh position on rings around the pivot; zero when there is none.
    static engine::Vector3 FindValidNavMeshPosition(const ScanInput& input);
    /// Probes a fan of `maxAngle` degrees around `direction`, from its middle outwards. Unless the check is skipped,
    /// positions within 3 m of a building are refused.
    static bool TryFindPosition(engine::Vector3& resultPosition, engine::Vector3 pivotPosition,
                                engine::Vector3 direction, float maxDistance, float tolerance, float stepAngle,
                                float maxAngle, int areaMask, bool skipPhysicalCheck);
    /// 0, -step, +step, -2 step, ...
    static float CalculateMirroredAngle(int iteration, float stepAngle);
    /// If `minDistance` is 0, it is the agent's stopping distance plus its radius, at least 1 m.
    static bool IsPositionReached(engine::Vector3 position, const engine::Ref<Agent>& agent, float minDistance = 0);
};

}
