#pragma once
#include "engine/scene/Component.h"

namespace App {

enum class FieldState : int32_t {
    Grassy = 0,
    Cutted = 1,
    Bought = 2,
    Ploughed = 3,
    Planted = 4,
    Watered = 5,
    Growing = 6,
    Grown = 7,
    Harvested = 8,
    Resetting = 9,
    Dead = 10,
    Enclosure = 99
};

/// A piece of farmland.
class Field final : public engine::Component {
    ENGINE_TYPE(Field)
public:
    FieldState State() const;
    float CurrentStateProgress() const; ///< percent of what its state waits for
    bool HasActivePlantCluster() const;
};

class FieldsManager final : public engine::Component {
    ENGINE_TYPE(FieldsManager)
public:
    bool HasNewNotification() const;
    bool PlayerIsInFarmlands() const;

    engine::Ref<Field> activeField; ///< where the player is; nothing elsewhere
};

}
