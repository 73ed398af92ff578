/*
 * Keeps records for the instances of a details renderer and draws a plot's grass or wheat from
 * them. When the renderer has finished generating, CropDetailsBase reads the instance ids, maps
 * them to indices and lets its subclass size its own records in SetupField; a dispose clears the
 * base's lists. FieldDetailsController changes heights and cut flags in its records, and Grow
 * carries them to the renderer, at once after a global change and otherwise by a timer. Ids, crop
 * types and progresses share one index, so they must be filled together.
 */
#include "activities/farming/plants/FieldDetailsController.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/plants/PlantsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/math/Vector.h"
#include "foundation/records/FieldState.h"
#include "world/rendering/details/DetailRecords.h"
#include "world/rendering/details/DetailsInstancedRenderer.h"
#include "world/rendering/details/DetailsInstancedRendererExtensions.h"

ENGINE_DESCRIBE(App::CropDetailsBase) {
    ENGINE_FIELD(arrayId);
    ENGINE_FIELD(height);
}
ENGINE_DESCRIBE(App::FieldDetailsController) { ENGINE_FIELD(cropTypes); }

namespace App {

namespace Details = Zt::DetailsRenderingSystem::DetailsInstancedRendererExtensions;

void CropDetailsBase::OnObjectCreated() {
    m_renderer = FindComponent<Zt::DetailsRenderingSystem::DetailsInstancedRenderer>();
    m_renderer->OnInitializeEvent.Add(this, &CropDetailsBase::OnRendererInitialized);
    m_renderer->OnDisposeEvent.Add(this, &CropDetailsBase::Dispose);
    // The renderer may already hold its data, in which case the event for it has passed.
    if (m_renderer->Data()) OnRendererInitialized();
}

void CropDetailsBase::OnRendererInitialized() {
    // Removing the handler first keeps it single when the renderer is initialized more than once.
    Details::UnsubscribeFullyGeneratedEvent(m_renderer, {this, &CropDetailsBase::OnFullyGenerated});
    Details::SubscribeFullyGeneratedEvent(m_renderer, {this, &CropDetailsBase::OnFullyGenerated});
}

void CropDetailsBase::OnFullyGenerated() {
    // Generation can end repeatedly, and m_cropType is appended to below, so the old records have
    // to go first. If the instances can't be read, the component stays not created.
    Dispose();
    if (!Details::TryGetAllInstances(m_renderer, m_detailIds)) return;
    for (size_t i = 0; i < m_detailIds.size(); ++i) {
        m_indirectIds[{m_detailIds[i].cellId, m_detailIds[i].instanceId}] = i;
        m_cropType.Add({});
    }
    SetAllInstanceData();
    // Has to be set before SetupField, because Grow returns at once while IsCreated is false.
    m_IsCreated = true;
    SetupField();
}

void CropDetailsBase::Dispose() {
    m_IsCreated = false;
    m_detailIds.Clear();
    m_cropType.Clear();
    m_indirectIds.clear();
}

engine::List<size_t> CropDetailsBase::InstancesInSphere(engine::Vector3 position, float distance) const {
    engine::List<DetailId> found;
    // The query takes the square of the distance, 4 for a distance of 2.
    Details::TryGetAllInstancesInSphere(m_renderer, position, distance * distance, found);
    engine::List<size_t> indices;
    // Ids that are not in the map are dropped, so each index returned fits m_detailIds and the
    // lists beside it.
    for (const DetailId id : found)
        if (const auto known = m_indirectIds.find({id.cellId, id.instanceId}); known != m_indirectIds.end())
            indices.Add(known->second);
    return indices;
}

void CropDetailsBase::PaintDetailsInSphere(engine::Vector3 position, float distance, int detailArrayId) {
    for (const size_t i : InstancesInSphere(position, distance))
        Details::TrySetInstanceData(m_renderer, {detailArrayId, 0}, m_detailIds[i]);
}

void CropDetailsBase::SetAllInstanceData() { Details::TrySetAllInstanceData(m_renderer, {arrayId, 0}); }
void CropDetailsBase::SetAllInstanceHeightData() { Details::TrySetAllInstanceHeightData(m_renderer, height); }

void FieldDetailsController::SetupField() {
    m_cropProgress.Clear();
    for (size_t i = 0; i < m_detailIds.size(); ++i) m_cropProgress.Add({});
    // The plot's state is usually applied before the generation ends.
    ChangeGlobalDetailProperties(FarmingArrayId(arrayId), m_isGlobalCut, height);
}

void FieldDetailsController::CutCropProgressInSphere(engine::Vector3 position, float distance) {
    // The old flag decides the count, so a tuft inside two overlapping spheres is counted once.
    // The next Grow makes it sink.
    for (const size_t i : InstancesInSphere(position, distance))
        if (!std::exchange(m_cropProgress[i].isCutted, true)) ++m_cutted_count;
}

// Before the generation ends there are no records to change, but arrayId, height and m_isGlobalCut
// keep the values until SetupField applies them. Grow comes last, as it draws what the lines
// before it have set.
void FieldDetailsController::ChangeGlobalDetailProperties(FarmingArrayId id, bool isCut, float newHeight) {
    arrayId = int(id);
    m_cutted_count = isCut ? m_cropProgress.Count() : 0;
    m_isGlobalCut = isCut;
    SetGlobalCropHeight(newHeight);
    for (CropProgress& crop : m_cropProgress) crop.isCutted = isCut;
    Grow(true);
}

void FieldDetailsController::SetGlobalCropHeight(float newHeight) {
    height = newHeight;
    for (CropProgress& crop : m_cropProgress) crop.lastProgress = std::exchange(crop.progress, newHeight);
}

void FieldDetailsController::SetGlobalCropHeightMin(float newHeight) {
    height = newHeight;
    // With a new height of 0.6, a tuft at 1 falls to 0.6 and a cut one at -0.1 stays there.
    for (CropProgress& crop : m_cropProgress)
        crop.lastProgress = std::exchange(crop.progress, std::min(newHeight, crop.progress));
}

float FieldDetailsController::CutProgress() const {
    constexpr float EnoughCut = 0.97f;
    // Of 200 tufts, 97 cut ones give 97 / 194 = 0.5. With all of them cut the result is about
    // 1.03, so it can exceed 1.
    return m_cropProgress.IsEmpty() ? 0 : float(m_cutted_count) / (float(m_cropProgress.Count()) * EnoughCut);
}

void FieldDetailsController::OnFrame(float) {
    using enum FieldState;
    if (!Field || !m_growTimer.Done()) return;
    const FieldState state = Field->State();
    if (state == Grassy || state == Growing || state == Grown || state == Resetting || state == Dead) Grow(false);
}

void FieldDetailsController::Grow(bool forceRefresh) {
    constexpr float SinkStep = 0.15f, Sunk = -0.1f, ActiveTick = 0.1f, IdleTick = 1.5f;
    if (!IsCreated() || !Field) return;
    const float spoil = Field->PlantsManager->Spoil;
    for (size_t i = 0; i < m_cropProgress.size(); ++i) {
        CropProgress& crop = m_cropProgress[i];
        // A tuft cut by itself sinks a step in each pass, from 0.3 over 0.15 and 0 to -0.1, and
        // needs 8 passes from a height of 1. After a global cut it goes to 0 at once.
        if (crop.isCutted)
            crop.lastProgress =
                std::exchange(crop.progress, m_isGlobalCut ? 0 : std::clamp(crop.progress - SinkStep, Sunk, 1.0f));
        int stage = 0;
        float stageHeight = 0; // the stages only decide when to redraw; the progress is what is drawn
        // Spoil is part of what is drawn, so a change in it forces a redraw even when the stage
        // stays the same.
        if (cropTypes[m_cropType[i].type].Evaluate(crop.lastProgress, crop.progress, stage, stageHeight,
                                                   forceRefresh || crop.spoil != spoil))
            Details::TrySetInstanceData(m_renderer, {arrayId, crop.progress, crop.isCutted, spoil}, m_detailIds[i]);
        crop.spoil = spoil;
    }
    // The active plot is passed over 15 times as often as the others, so that fresh cuts sink
    // smoothly there.
    m_growTimer.Run(FindInParents<FieldsManager>()->ActiveField() == Field ? ActiveTick : IdleTick);
}

}
