#pragma once
#include "foundation/app/BaseBehaviour.h"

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

    /// The farm's pen that it lives in; null for wild animals.
    virtual engine::Ref<FarmingAnimalEnclosure> Enclosure() const;

    bool BeNearInitPoint = true;
    float WanderingRadius = 5, MaxFleeDistance = 10; ///< metres

private:
    void OnObjectCreated() override { Initialize(); }

    engine::Vector3 initPoint;
};

}
