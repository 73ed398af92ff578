#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/aircraft/traffic/AirTraffic.h"

namespace engine {
class Payload;
}

namespace App {

/// While the player is inside its box, one airplane at a time flies one of the routes below it.
class AirTrafficManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(AirTrafficManager)
public:
    static constexpr float CHECK_AVAILABILITY_INTERVAL = 5; ///< seconds

    /// Until `ResetForceStop`.
    void ForceStopAll();
    void ResetForceStop() { isForceStopped = false; }
    void StopCurrentTrafic(bool force);
    void StopAllTraffics();
    const engine::Ref<AirTraffic>& ActiveTraffic() const { return activeTraffic; }

    bool CanUpdate() const override { return IsInitialized() && Sceneling()->IsActive(); }
    void Update(float) override;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnQuestActivated(const engine::Payload&, const engine::Payload&) { ForceStopAll(); }
    void OnQuestDeactivated(const engine::Payload&, const engine::Payload&) { ResetForceStop(); }
    void RunTraffic();
    void OnAirTrafficFinished(const engine::Ref<AirTraffic>& traffic);

    engine::List<std::string> airplanes;                             ///< ids of the category AirplaneAI
    BoxSettings activationBounds;                                    ///< around this object, not turned
    FloatRange startAfterZoneEnter{5, 10}, nextTrafficStart{30, 60}; ///< seconds

    engine::Ref<AirTraffic> activeTraffic;
    engine::List<engine::Ref<AirTraffic>> commonTraffics, fallbackTraffics;
    engine::InstanceLoad m_Load; ///< of the airplane of `activeTraffic`, until it has arrived
    DurationTimer timer;
    bool isActive = false; ///< the player is inside the box
    bool isForceStopped = false;
};

}
