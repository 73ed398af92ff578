/*
 * Measures how far the work on one plot has got and raises an event at each check that finds a job
 * finished. Two counters on the ground object count the painted pixels of the plough and wetness
 * masks, while cut plants are measured by the details controller of the plot's plants. The first
 * frame creates the counters and starts the timer. Each later check compares the progress with 100
 * and then enables the counters only if the plot is the active one.
 */
#include "activities/farming/FieldPixelCounterManager.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/painting/PaintableTexture.h"
#include "activities/farming/plants/FieldDetailsController.h"
#include "activities/farming/plants/PlantsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/core/Ref.h"
#include "engine/render/Renderer.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/FieldState.h"

ENGINE_DESCRIBE(App::FieldPixelCounterManager) {
    ENGINE_FIELD(Threshold);
    ENGINE_FIELD(CheckFrequency);
    ENGINE_FIELD(PloughAcceptablePercent);
    ENGINE_FIELD(PlantingAcceptablePercent);
    ENGINE_FIELD(WetnessAcceptablePercent);
}

namespace App {

// Scales the painted share so that acceptablePercent of the mask counts as 100. With 90
// acceptable, 450 of 1000 pixels give 0.45 * 111.1 = 50, and a full mask gives about 111. A
// missing counter or a count of zero returns 0 without dividing by Total.
static float PaintedProgress(const engine::Ref<PixelCounter>& counter, int PixelCounter::* channel,
                             float acceptablePercent) {
    const int count = counter ? (*counter).*channel : 0;
    return count ? float(count) / float(counter->Total) * (100 / acceptablePercent * 100) : 0;
}

float FieldPixelCounterManager::PloughProgress() const {
    return PaintedProgress(ploughCounter, &PixelCounter::CountG, PloughAcceptablePercent);
}

float FieldPixelCounterManager::PlantingProgress() const {
    return PaintedProgress(ploughCounter, &PixelCounter::CountB, PlantingAcceptablePercent);
}

float FieldPixelCounterManager::WetnessProgress() const {
    return PaintedProgress(wetnessCounter, &PixelCounter::CountR, WetnessAcceptablePercent);
}

float FieldPixelCounterManager::GrassCutProgress() const {
    return field && field->PlantsManager ? field->PlantsManager->detailsController->CutProgress() * 100 : 0;
}

void FieldPixelCounterManager::Recalculate() {
    // Both counters are created together in the first frame, so testing one covers the other.
    if (!ploughCounter) return;
    ploughCounter->Recount();
    wetnessCounter->Recount();
}

void FieldPixelCounterManager::OnFirstFrame() {
    field = FindComponent<Field>();
    const auto addCounter = [&, ground = field->MainFieldRenderer->Sceneling()](const char* slot) {
        const auto counter = ground->AddComponent<PixelCounter>();
        counter->Source = PaintableTexture::Of(ground, slot);
        counter->Threshold = Threshold;
        counter->SetEnabled(false);
        return counter;
    };
    ploughCounter = addCounter(Field::PLOUGH_SLOT);
    wetnessCounter = addCounter(Field::WETNESS_SLOT);
    ServiceLocator::SubscribeMessage(MessageID::Farming::ActiveFieldChanged, this,
                                     [this](const engine::Payload&, const engine::Payload&) { CheckActivation(); });
    checkTimer.Run(CheckFrequency);
}

void FieldPixelCounterManager::OnFrame(float) {
    if (!checkTimer.Done()) return;
    if (PloughProgress() >= 100) OnPloughedDone.Raise();
    if (PlantingProgress() >= 100) OnPlantingDone.Raise();
    if (WetnessProgress() >= 100) OnWetnessDone.Raise();
    // Cutting grass and harvesting read the same number, so the state decides which of the two
    // jobs is finished.
    if (field->State() == FieldState::Grassy && GrassCutProgress() >= 100) OnGrassCutDone.Raise();
    if (field->State() == FieldState::Grown && !field->HasCustomMeshCrop() && HarvestProgress() >= 100)
        OnHarvestDone.Raise();
    CheckActivation();
    checkTimer.Run(CheckFrequency);
}

void FieldPixelCounterManager::CheckActivation() {
    // FieldsManager stores the new field before it sends ActiveFieldChanged, so this already sees
    // the new one when the message calls it.
    const bool isActive = FindInParents<FieldsManager>()->ActiveField() == field;
    ploughCounter->SetEnabled(isActive);
    wetnessCounter->SetEnabled(isActive);
}

}
