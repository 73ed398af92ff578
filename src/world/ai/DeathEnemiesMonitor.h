#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class Agent;
class Health;
class HumanSpawner;

/// A dead character or a skeleton that police and rescuers attend to. A default one is empty.
struct DeathTarget {
    DeathTarget() = default;
    explicit DeathTarget(const engine::Ref<App::Health>& health);
    explicit DeathTarget(const engine::Ref<engine::Sceneling>& skeleton);

    /// Still lying there: active and, for a character, dead and neither carried nor seated.
    bool IsValid() const;
    void Clear() { *this = {}; }

    bool HasHealth = false; ///< false for a skeleton
    engine::Ref<App::Health> Health;
    engine::Ref<engine::Sceneling> Sceneling;
    engine::Ref<engine::Sceneling> TargetTransform; ///< to walk to
    engine::Ref<App::Agent> Agent;
};

/// Lists the dead every five seconds. Queries answer the first listed match, not the nearest.
class DeathEnemiesMonitor final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(DeathEnemiesMonitor)
public:
    /// Somebody who can be revived.
    DeathTarget FindHealthTarget(engine::Vector3 origin, float maxDistance) const {
        return Find(origin, maxDistance, true);
    }
    /// Skeletons too.
    DeathTarget FindAnyTarget(engine::Vector3 origin, float maxDistance) const {
        return Find(origin, maxDistance, false);
    }

    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float) override;

private:
    static constexpr float CheckInterval = 5; ///< seconds

    void OnInitialize() override;
    void OnRun() override { checkTimer.Run(CheckInterval); }
    DeathTarget Find(engine::Vector3 origin, float maxDistance, bool needsHealth) const;

    DurationTimer checkTimer;
    engine::List<DeathTarget> deathTargets;
    engine::Ref<HumanSpawner> humanSpawner;
};

}
