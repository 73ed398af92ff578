/*
 * Declares the way from a train to its scene objects: the manager hands out the cars, and each car
 * hands out its wagon object.
 */
#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

// Adds no members of its own, so it tells a door apart just by its type.
class WagonDoor final : public engine::Component {
    ENGINE_TYPE(WagonDoor)
};

/// One locomotive or wagon of the train.
class SplinoTrainCarManager final : public engine::Component {
    ENGINE_TYPE(SplinoTrainCarManager)
public:
    engine::Ref<engine::Sceneling> WagonObject() const;
};

class SplinoTrainManager final : public GameplayManager {
    ENGINE_TYPE(SplinoTrainManager)
public:
    engine::List<engine::Ref<SplinoTrainCarManager>> Cars() const;
};

}
