#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AbstractAIScript.h"
#include "world/vehicles/traffic/AICarBoxSensor.h"

namespace App {

class VehicleComponents;

/// Says "stuck" after six seconds of throttle without motion.
class StuckSensor {
public:
    static constexpr float StuckDuration = 6; ///< seconds
    static constexpr float StuckSpeed = 0.2f; ///< metres per second

    void Update(float vertical, float absoluteSpeed) {
        if (vertical == 0 || absoluteSpeed >= StuckSpeed)
            stuckTimer.Stop();
        else if (!stuckTimer.Running())
            stuckTimer.Run(StuckDuration);
    }
    bool Stuck() const { return stuckTimer.Done(); }
    void Clear() { stuckTimer.Stop(); }

private:
    DurationTimer stuckTimer{TimeType::Fixed};
};

/// Watches a standing AI car and reports when what blocks it will not move away by itself.
class VehicleStuckManager final : public AbstractAIScript {
    ENGINE_TYPE(VehicleStuckManager)
public:
    void Spawn(const engine::Ref<VehicleComponents>& vehicle);
    void Despawn();

    /// When the car falls asleep, and at each look at it while it sleeps.
    void MarkSleeping();
    void MarkWakeUp();
    /// Each physics step of driving to a target, with the throttle and metres per second. Who is hemmed in has no room
    /// to try either way.
    void UpdateStates(float vertical, float absoluteSpeed, bool isHemmedIn);
    /// It has tried both forwards and backwards without moving, or had no room to.
    bool Imobile() const { return forwardStuckTimer.Done() && backStuckTimer.Done(); }
    void ClearImobile();
    /// Whether the last analysis of this sleep lists that vehicle.
    bool HitVehicle(const engine::Ref<engine::Sceneling>& vehicle) const {
        return hasBoxAnalysisResult && boxAnalysisResult.HitVehicle(vehicle);
    }

    engine::Event<> OnImobileObstacle;

private:
    static constexpr float CheckInterval = 5;  ///< seconds
    static constexpr float TryDuration = 1.5f; ///< seconds in each direction

    void OnAnalysisDone(const BoxAnalysisResult& result);

    engine::Ref<AICarBoxSensor> boxSensor; ///< found at the spawn unless set
    double fallAsleepTime = -1;            ///< game time; -1 while awake
    DurationTimer checkBoxSenserTimer, forwardStuckTimer, backStuckTimer;
    BoxAnalysisResult boxAnalysisResult;
    bool hasBoxAnalysisResult = false;
};

}
