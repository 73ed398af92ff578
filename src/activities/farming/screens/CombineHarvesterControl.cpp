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
        m_PipeControls->SetActive(
            fields->LastUsedHarvester->playerCombineHarvesterControl->disposerController->Unlocked);
        const auto& trailer = fields->HarvestTrailer;
        const float filled = trailer ? engine::Clamp01(trailer->Progress() / CropTrailer::ACCEPTABLE_PERCENT) : 0;
        capacityBar->SetProgress(filled);
        const int nameID = fields->LastUsedHarvester->Settings()->TitleID(), percent = int(filled * 100);
        if (std::exchange(m_Shown, {nameID, percent}) != std::pair(nameID, percent))
            textName->SetText(Feedback::Text(nameID) + " " + std::to_string(percent) + "%");
    }
    void OnObjectEnabled() override { m_Shown = {}; } // the language may have changed

    engine::Ref<engine::Sceneling> m_PipeControls; ///< with the gauge; shown while there is grain to unload
    engine::Ref<engine::Text> textName;
    engine::Ref<ProgressBar> capacityBar;
    std::pair<int, int> m_Shown; ///< the name's text and the percentage
};

}

ENGINE_DESCRIBE(App::CombineHarvesterControl) {
    ENGINE_FIELD(m_PipeControls);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(capacityBar);
}
