#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/interaction/IRestContext.h"

namespace App {

class InteractiveObject;

/// Owns the benches, swings and whatever else below it can be used in the open city.
class PublicRestPlaces final : public GameplayManager, public IRestPlaceProvider {
    ENGINE_TYPE(PublicRestPlaces)
public:
    bool CanHeal() const override { return false; }
    bool CanReduceCrime() const override { return false; }
    bool IsSpawnPositionSet() const override { return false; }
    void SetSpawnPosition() override {}
    void CleanSpawnPosition() override {}

private:
    void OnInitialize() override;
    void OnDeinitialize() override;

    std::string FurnitureSettingsID; ///< of all its places to rest
    engine::List<engine::Ref<InteractiveObject>> m_interactives;
};

}
