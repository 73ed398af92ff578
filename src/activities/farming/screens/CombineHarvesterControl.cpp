#include "activities/farming/FieldsManager.h"
#include "activities/farming/vehicles/Harvesting.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// The harvester's part of the vehicle screen: its buttons, its name and the load of the trailer that waits for it.
class CombineHarvesterControl final : public engine::Component {
    ENGINE_TYPE(CombineHarvesterControl)

    void OnFrame(float) override {
        const auto fields = ServiceLocator::Get<FieldsManager>(false);
        if (!fields || !fields->LastUsedHarvester) return;
        if (const int nameID = fields->LastUsedHarvester->Settings()->TitleID();
            std::exchange(m_NameID, nameID) != nameID)
            textName->SetText(Feedback::Text(nameID));
        m_PipeControls->SetActive(
            fields->LastUsedHarvester->playerCombineHarvesterControl->disposerController->Unlocked);
        const auto& trailer = fields->HarvestTrailer;
        capacityBar->SetProgress(trailer ? engine::Clamp01(trailer->Progress() / CropTrailer::ACCEPTABLE_PERCENT) : 0);
    }
    void OnObjectEnabled() override { m_NameID = 0; } // the language may have changed

    engine::Ref<engine::Sceneling> m_PipeControls; ///< shown while there is grain to unload
    engine::Ref<engine::Text> textName;
    engine::Ref<ProgressBar> capacityBar;
    int m_NameID = 0; ///< of the text that is shown
};

}

ENGINE_DESCRIBE(App::CombineHarvesterControl) {
    ENGINE_FIELD(m_PipeControls);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(capacityBar);
}
