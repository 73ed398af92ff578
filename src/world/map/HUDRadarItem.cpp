/*
 * Implements the life of a pooled marker and one kind that fades with the view angle. HUDRadar
 * calls Initialize once after instantiation; Show and Hide then alternate as the marker leaves the
 * pool and returns to it.
 */
#include "world/map/HUDRadarItem.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

ENGINE_DESCRIBE(App::HUDRadarItem) {}

namespace App {

void HUDRadarItem::Initialize(const engine::Held<engine::Blueprint>& blueprint) {
    Blueprint = blueprint;
    RectFrame = FindComponent<engine::RectTransform>();
    canvasGroup = FindComponent<engine::CanvasGroup>();
    OnInitialize();
}

void HUDRadarItem::Show() {
    Sceneling()->SetActive(true);
    OnShow();
}

void HUDRadarItem::Hide() {
    // OnHide therefore runs on an object that is already inactive.
    Sceneling()->SetActive(false);
    OnHide();
}

float HUDRadarItem::GetAlpha() const { return canvasGroup ? canvasGroup->Alpha() : 1; }

void HUDRadarItem::SetAlpha(float alpha) {
    if (canvasGroup) canvasGroup->SetAlpha(alpha);
}

float HUDRadarItem::DistanceFactor(float distance, float minDistance, float maxDistance) {
    // With limits 5 and 20, a distance of 4 gives 1, 10 gives 0.5 and 25 is clamped to 0.
    return distance <= minDistance ? 1 : engine::Clamp01(1 - distance / maxDistance);
}

class QuestMarkRadarItem final : public HUDRadarItem {
    ENGINE_TYPE(QuestMarkRadarItem)
private:
    // With 120 degrees, a target at 60 shows at half alpha.
    void OnUpdate(float, float angle) override { SetAlpha(AngleFactor(angle, maxVisibleAngle)); }
    float maxVisibleAngle = 120; ///< degrees
};

}

ENGINE_DESCRIBE(App::QuestMarkRadarItem) { ENGINE_FIELD(maxVisibleAngle); }
