/*
 * Draws a marker at a pen's food trough whose opacity depends on distance and view angle. Each
 * update starts hidden, checks that the trough belongs to the active pen, refreshes the texts when
 * the camera is near and finally sets the opacity.
 */
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/Troughs.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/screens/FarmScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Ref.h"
#include "engine/render/Camera.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/records/FieldState.h"
#include "foundation/save/CurrencyType.h"
#include "world/map/HUDRadarItem.h"

namespace App {

/// Over the trough of the pen that the player is in: the food level and the price of a refill.
class EnclosureFoodHUDRadarItem final : public HUDRadarItem {
    ENGINE_TYPE(EnclosureFoodHUDRadarItem)

    void OnUpdate(float, float angle) override {
        // Leaves the marker hidden on the early return below.
        SetAlpha(0);
        const auto trigger = Owner.As<RefillFoodTrigger>();
        const auto camera = engine::Camera::Main();
        // Null stands for a missing trigger, camera or plot, so the next test covers all three.
        const auto field = trigger && camera ? trigger->ParentField() : nullptr;
        if (!field || field->State() != FieldState::Enclosure || !field->SaveEntity->HasFoodLevel() ||
            ServiceLocator::Get<FieldsManager>()->ActiveField() != field)
            return;
        const float distance = Distance(camera->Sceneling()->Position(), trigger->Position());
        // With the defaults the texts change at up to 12 m; at 20 m the marker keeps the values
        // from the last close look.
        if (distance <= minVisibleDistance) {
            const float level = field->SaveEntity->GetFoodLevel();
            // The cast cuts off the fraction: a level of 0.579 reads 57%.
            foodPercentageText->SetText(std::to_string(int(level * 100)) + "%");
            foodProgressBar->SetProgress(level);
            refillText->SetText(field->SaveEntity->CanBeFoodRefilled()
                                    ? FarmText(refillTextID, GetFormatWithSymbol(CurrencyType::GameMoney,
                                                                                 field->Enclosure()->RefillPrice()))
                                    : "");
        }
        // The factors are multiplied, so a zero from either one hides the marker.
        SetAlpha(DistanceFactor(distance, minVisibleDistance, maxVisibleDistance) *
                 AngleFactor(angle, maxVisibleAngle));
    }

    int refillTextID = 19309;
    float maxVisibleAngle = 40;                             ///< degrees
    float minVisibleDistance = 12, maxVisibleDistance = 30; ///< metres
    engine::Ref<engine::Text> foodPercentageText, refillText;
    engine::Ref<ProgressBar> foodProgressBar;
};

}

ENGINE_DESCRIBE(App::EnclosureFoodHUDRadarItem) {
    ENGINE_FIELD(refillTextID);
    ENGINE_FIELD(maxVisibleAngle);
    ENGINE_FIELD(minVisibleDistance);
    ENGINE_FIELD(maxVisibleDistance);
    ENGINE_FIELD(foodPercentageText);
    ENGINE_FIELD(refillText);
    ENGINE_FIELD(foodProgressBar);
}
