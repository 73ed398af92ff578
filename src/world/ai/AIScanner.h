#pragma once
#include "engine/assets/Asset.h"
#include "engine/loop/OfRun.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AbstractAIScript.h"

namespace App {

class ITargetManager;

struct AIScannerZone {
    ENGINE_RECORD(AIScannerZone)
    float maxDistance = 0;          ///< metres
    bool trackNew = false;          ///< an untracked player can be picked up here
    float keepTrackDuration = 0;    ///< seconds after a successful scan
    bool use360Angle = false;       ///< no view cone
    bool useRaycast = false;        ///< a new track needs line of sight
    bool useRaycastTracked = false; ///< so does keeping one
};

class AIScannerZonesDataform final : public engine::Asset {
    ENGINE_TYPE(AIScannerZonesDataform)
public:
    /// The first zone in range; null if none is.
    const AIScannerZone* GetZone(float distance) const;

    engine::List<AIScannerZone> zones;
};

/// Decides at intervals whether police on foot or in a car have a track on the player, and whether they can shoot.
/// Without an agent (on a vehicle) it scans from the frame hook.
class AIScanner final : public AgentAIScript {
    ENGINE_TYPE(AIScanner)
public:
    static inline engine::OfRun<float> LastNoiseTime; ///< game time of the player's last noisy attack; 0 is never

    bool HasTrackToPlayer() const { return m_HasTrackToPlayer; }
    bool TrackShootable() const { return m_TrackShootable; }
    bool Shootable() const { return m_Shootable; }
    void SetTrackShootable(bool isTracked);
    /// Takes over the other's track when that lasts longer.
    void UpdateByOtherScanner(const engine::Ref<AIScanner>& otherScanner);

    engine::Ref<engine::Sceneling> GetTarget() const;
    /// Whether the player is inside the view cone.
    bool CheckAngle(const engine::Ref<engine::Sceneling>& player) const;
    /// Whether the sight ray meets a character or vehicle before any obstacle.
    bool Hit(bool& isPlayersVehicleHit) const;

private:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnSpawned() override;
    void OnUpdate(float) override;
    void OnFrame(float deltaTime) override;
    void OnFirstFrame() override;
    void Scan(const engine::Ref<engine::Sceneling>& target);

    engine::Vector3 RaycastOffset{0, 1.6f, 0};
    float interval = 0.8f;   ///< seconds
    float maxAngle = 30;     ///< degrees to each side
    float hearDistance = 25; ///< metres
    engine::Held<AIScannerZonesDataform> zones;
    engine::Ref<engine::Sceneling> raycastOrigin; ///< may be missing

    bool m_HasTrackToPlayer = false, m_TrackShootable = false, m_Shootable = false;
    bool m_IsOnVehicle = false;
    DurationTimer checkTimer;
    double trackedUntil = -1;                  ///< game time
    engine::Ref<ITargetManager> targetManager; ///< may be missing
};

}
