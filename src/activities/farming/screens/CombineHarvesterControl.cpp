#include "activities/farming/FieldsManager.h"
#include "activities/farming/vehicles/Harvesting.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// The harvester's part of the vehicle screen: its buttons, and the trailer that waits for its grain.
class CombineHarvesterControl final : public engine::Component {
    ENGINE_TYPE(CombineHarvesterControl)

    void OnFrame(float) override {
        const auto fields = ServiceLocator::Get<FieldsManager>(false);
        if (!fields || !fields->LastUsedHarvester) return;
        m_PipeControls->SetActive(
            fields->LastUsedHarvester->playerCombineHarvesterControl->disposerController->Unlocked);
        const auto& trailer = fields->HarvestTrailer;
        if (!trailer) return;
        textName->SetText(trailer->FindInParents<VehicleComponents>()->Settings()->Name());
        capacityBar->SetProgress(trailer->Progress() / CropTrailer::ACCEPTABLE_PERCENT);
    }

    engine::Ref<engine::Sceneling> m_PipeControls; ///< with the gauge; shown while there is grain to unload
    engine::Ref<engine::Text> textName;
    engine::Ref<ProgressBar> capacityBar;
};

}

ENGINE_DESCRIBE(App::CombineHarvesterControl) {
    ENGINE_FIELD(m_PipeControls);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(capacityBar);
}
