#pragma once
#include "engine/math/Shapes.h"
#include "engine/scene/Component.h"

namespace App {

class BreedAnimalSettingsItem;

/// The pen that farm animals live in.
class FarmingAnimalEnclosure final : public engine::Component {
    ENGINE_TYPE(FarmingAnimalEnclosure)
public:
    void CreateNewAnimal(const engine::Ref<BreedAnimalSettingsItem>& settings);

    engine::List<engine::Vector3> corners;
    engine::List<engine::Bounds> fieldTriggersBounds;
};

}
