#pragma once
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"

namespace App {

/// Hands out the objectives on and below its object in random order, each once before any repeats.
class ObjectivePool : public engine::Component {
    ENGINE_TYPE(ObjectivePool)
public:
    /// True when the objective finished, false when it failed.
    using OnFinished = std::function<void(bool)>;

    const engine::Ref<GameplayObjective>& CurrentObjective() const { return m_CurrentObjective; }
    void DeactivateObjective();

protected:
    /// Leaves `CurrentObjective` empty when the pool has none.
    void Activate(const engine::Ref<GameplayDirector>& director, OnFinished onFinished);

private:
    void OnObjectCreated() override;
    void OnObjectiveChanged();
    void CleanUp();

    engine::Ref<GameplayObjective> m_CurrentObjective;
    engine::List<engine::Ref<GameplayObjective>> allObjectives, availableObjectives;
    ObjectiveData data;
    OnFinished onObjectiveFinished;
};

/// The crimes that the police job draws from.
class CrimeObjectives final : public ObjectivePool {
    ENGINE_TYPE(CrimeObjectives)
public:
    void ActivateRandomObjective(const engine::Ref<GameplayDirector>& director, OnFinished onFinished) {
        Activate(director, std::move(onFinished));
    }
    /// Anything but a kill-target objective, and also none.
    bool IsTargetVehicleType() const;
};

/// No job draws from it yet.
class FastFoodDeliveryObjectives final : public ObjectivePool {
    ENGINE_TYPE(FastFoodDeliveryObjectives)
public:
    void ActivateRandomObjective(OnFinished onFinished);
};

}
