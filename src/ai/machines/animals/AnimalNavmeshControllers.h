#pragma once
#include "app/BaseBehaviour.h"

namespace App {

class FarmingAnimalEnclosure;

/// Chooses where an animal wanders and where it flees.
class BaseAnimalNavmeshController : public BaseBehaviour {
    ENGINE_TYPE(BaseAnimalNavmeshController)
public:
    /// Takes the present position for its home.
    virtual void Initialize() { initPoint = Position(); }
    virtual engine::Vector3 FindRandomWanderingPoint();
    virtual engine::Vector3 FindFleePoint(engine::Vector3 threat);

    bool BeNearInitPoint = true;
    float WanderingRadius = 5, MaxFleeDistance = 10; ///< metres

private:
    void OnObjectCreated() override { Initialize(); }

    engine::Vector3 initPoint;
};

/// Keeps a farm animal in its pen. Until it has one, it behaves like its base.
class FarmingEnclosureNavmeshController final : public BaseAnimalNavmeshController {
    ENGINE_TYPE(FarmingEnclosureNavmeshController)
public:
    void AssignEnclosure(const engine::Ref<FarmingAnimalEnclosure>& pen) { enclosure = pen; }
    const engine::Ref<FarmingAnimalEnclosure>& Enclosure() const { return enclosure; }
    engine::Vector3 FindRandomWanderingPoint() override;
    engine::Vector3 FindFleePoint(engine::Vector3 threat) override;

private:
    engine::Ref<FarmingAnimalEnclosure> enclosure;
};

}
