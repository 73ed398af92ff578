#pragma once
#include "world/ai/machines/animals/AnimalNavmeshControllers.h"

namespace App {

/// Keeps a farm animal in its pen. Until it has one, it behaves like its base.
class FarmingEnclosureNavmeshController final : public BaseAnimalNavmeshController {
    ENGINE_TYPE(FarmingEnclosureNavmeshController)
public:
    void AssignEnclosure(const engine::Ref<FarmingAnimalEnclosure>& pen) { enclosure = pen; }
    engine::Ref<FarmingAnimalEnclosure> Enclosure() const override { return enclosure; }
    engine::Vector3 FindRandomWanderingPoint() override;
    engine::Vector3 FindFleePoint(engine::Vector3 threat) override;

private:
    engine::Ref<FarmingAnimalEnclosure> enclosure;
};

}
