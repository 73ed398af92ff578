#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class VehicleComponents;

/// Drivers have a temper: they honk at the hero when he holds them up, and have a word for who runs into them. Pursuers
/// call him to stop.
class DriverTemper final : public GameplayManager {
    ENGINE_TYPE(DriverTemper)
public:
    /// The hero's vehicle has hit it.
    void OnBumped(const engine::Ref<VehicleComponents>& vehicle);

private:
    struct Waiting {
        engine::Ref<VehicleComponents> vehicle;
        float seconds = 0;
        int honks = 0;
    };

    void OnFrame(float) override;
    bool IsHeldUpByHero(const VehicleComponents& vehicle) const;
    void Wait(const engine::Ref<VehicleComponents>& vehicle);
    /// One of the texts, unless somebody has just spoken.
    void Call(const VehicleComponents& vehicle, std::span<const int> texts);
    static void Honk(const VehicleComponents& vehicle);

    engine::List<Waiting> m_Waiting;
    engine::List<engine::Ref<VehicleComponents>> m_Vehicles; ///< in the world now
    DurationTimer m_LookTimer, m_SilenceTimer;
};

}
