/*
 * Drives the plants of a plot: their height and spoil, the picking of mesh crops and the trail
 * pressed into the grass. PlantsManager reads growth, spoil or regrowth from the save record on a
 * timer, passes it on and switches the field's state when it reaches 1; SwitchFieldState then sets
 * the look of a state. A mesh crop is shown by a PlantGrowController, which loads clusters and
 * splits them into patches to pick, and other crops by the details controller. Initialize must
 * come first, as it finds the field and the growers.
 */
#include "activities/farming/plants/PlantsManager.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/plants/FieldDetailsController.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/math/Random.h"
#include "engine/math/Shapes.h"
#include "engine/math/Vector.h"
#include "engine/render/Renderer.h"
#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/FieldState.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::PlantSubCluster) {
    ENGINE_FIELD(PickingSounds);
    ENGINE_FIELD(PickedSounds);
}
ENGINE_DESCRIBE(App::PlantCluster) {
    ENGINE_FIELD(SubClusterBlueprint);
    ENGINE_FIELD(SubclustersRows);
    ENGINE_FIELD(SubclustersColumns);
}
ENGINE_DESCRIBE(App::PlantGrowController) {
    ENGINE_FIELD(PairedSettings);
    ENGINE_FIELD(clustersBlueprintReference);
}
ENGINE_DESCRIBE(App::PlantsManager) {
    ENGINE_FIELD(UpdateFrequency);
    ENGINE_FIELD(spoiledParticles);
    ENGINE_FIELD(detailsController);
}

namespace App {

using engine::Ref, engine::Vector3;

// The least height of living plants. It is above 0 because SwitchFieldState takes grass of height
// 0 as cut.
static constexpr float SproutHeight = 0.001f;

static Ref<PlayerAgent> FarmPlayer() {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    return director ? director->Player() : nullptr;
}

// May be called again during a harvest, as a running timer is not restarted. The patch becomes
// picked only in OnFrame, when the timer is done.
void PlantSubCluster::Pickup() {
    if (IsPicked) return;
    SetHarvesting(true);
    if (!harvestTimer.Running()) harvestTimer.Run(TimeToPickup);
}

bool PlantSubCluster::CheckPlayerWithin() const {
    const auto player = FarmPlayer();
    // The player's height is replaced by that of the box's floor, so only x and z decide.
    return player && Box.Contains({player->Position().x, Box.min.y, player->Position().z});
}

void PlantSubCluster::Reset() {
    IsPicked = false;
    deactivateTimer.Stop();
    // OnFrame switches the object off after a harvest, so it has to be switched on again here.
    Sceneling()->SetActive(true);
}

// A harvest ends in two steps. When the first timer is done, the patch counts as picked and is
// reported; when the second is done, the object is switched off.
void PlantSubCluster::OnFrame(float) {
    if (harvestTimer.Done()) {
        harvestTimer.Stop();
        SetHarvesting(false);
        // Has to be set before the refresh, which gathers only patches that are picked.
        IsPicked = true;
        FindInParents<PlantGrowController>()->RefreshPickedSubClusters();
        PlayAny(PickingSounds);
        deactivateTimer.Run(1);
        ServiceLocator::SendMessage(MessageID::Farming::CropHarvested, this, this);
    }
    if (!deactivateTimer.Done()) return;
    PlayAny(PickedSounds);
    deactivateTimer.Stop();
    Sceneling()->SetActive(false);
}

void PlantSubCluster::OnObjectDisabled() {
    // Only a patch that is being harvested ends the player's animation, so one switched off after
    // its harvest does not interrupt work on another.
    if (harvestTimer.Running()) SetHarvesting(false);
    harvestTimer.Stop();
}

void PlantSubCluster::SetHarvesting(bool isHarvesting) const {
    if (const auto player = FarmPlayer()) player->PlayerAnimatorHandler()->SetHarvesting(isHarvesting);
}

void PlantSubCluster::PlayAny(const engine::List<engine::Held<engine::AudioClip>>& clips) const {
    if (!clips.IsEmpty())
        FindComponent<engine::AudioSource>()->PlayOneShot(clips[size_t(engine::Random::Range(0, clips.Count()))]);
}

// Splits the common bounds of the renderers below into equal boxes, with rows along x and columns
// along z, and places one patch in each. Without bounds there are no patches.
void PlantCluster::CreateSubClusters() {
    engine::List<Ref<engine::Renderer>> renderers;
    // Gathered before the patches are made, so that nothing they bring along widens the bounds.
    Sceneling()->FindAllInChildren(renderers, true);
    engine::Bounds all;
    for (const auto& renderer : renderers) all.Add(renderer->WorldBounds());
    if (all.IsEmpty()) return;
    const Vector3 size{all.Size().x / float(SubclustersRows), all.Size().y, all.Size().z / float(SubclustersColumns)};
    for (int row = 0; row < SubclustersRows; ++row)
        for (int column = 0; column < SubclustersColumns; ++column) {
            // The half step leads to the middle of a box: bounds 6 wide in 3 rows give boxes 2
            // wide, centred 1, 3 and 5 from the lower edge.
            const Vector3 centre =
                all.min + Vector3{size.x * (float(row) + 0.5f), size.y / 2, size.z * (float(column) + 0.5f)};
            const auto object = SubClusterBlueprint->Instantiate(Sceneling());
            object->SetName("SubCluster" + std::to_string(SubClusters.Count()));
            object->SetPosition(centre);
            SubClusters.Add(object->FindComponent<PlantSubCluster>());
            SubClusters.Last()->Box = engine::Bounds::Around(centre, size);
        }
}

void PlantGrowController::Initialize(const Ref<Field>& field) {
    // ShowCropGrower calls this whenever the grower is shown, but the blueprint is loaded only the
    // first time.
    if (ParentField) return;
    ParentField = field;
    m_Load = clustersBlueprintReference.LoadAsync();
}

void PlantGrowController::OnFrame(float) {
    if (!m_Load || !m_Load->IsDone()) return;
    if (!m_Load->HasFailed()) CreateClusters();
    // Cleared after success and failure alike, so the clusters are created once. After a failure
    // the grower stays without patches.
    m_Load.reset();
}

void PlantGrowController::CreateClusters() {
    m_Load->Result()->Instantiate(Sceneling());
    Sceneling()->FindAllInChildren(Renderers, true);
    engine::List<Ref<PlantCluster>> clusters;
    Sceneling()->FindAllInChildren(clusters, true);
    for (const auto& cluster : clusters) {
        cluster->CreateSubClusters();
        m_Patches.AddRange(cluster->SubClusters);
    }
    // Comes after all patches are gathered, and gives the new renderers their first boxes and
    // count.
    RefreshPickedSubClusters();
    ParentField->RefreshRenderers();
}

void PlantGrowController::OnPhysicsStep(float) {
    if (m_Patches.IsEmpty()) return;
    // Sent in each step, so a change of Growth or Spoil needs no further call.
    for (const auto& renderer : Renderers) {
        renderer->Values().SetFloat("_Growth", Growth);
        renderer->Values().SetFloat("_Spoil", Spoil);
    }
    auto& active = ParentField->PlantsManager->ActiveSubcluster;
    // Cleared first, so that a player who walks off leaves no active patch behind. Where boxes
    // touch, the last match wins.
    active = {};
    for (const auto& patch : m_Patches)
        if (!patch->IsPicked && patch->CheckPlayerWithin()) active = patch;
}

void PlantGrowController::ResetClusters() {
    for (const auto& patch : m_Patches) patch->Reset();
    RefreshPickedSubClusters();
}

// Packs the boxes of the picked patches to the front of two arrays and sends these with their
// count to the plants' renderers. Entries past the count are zero.
void PlantGrowController::RefreshPickedSubClusters() {
    std::array<engine::Vector4, MAX_SUBCLUSTERS> minPositions{}, maxPositions{};
    size_t picked = 0;
    for (const auto& patch : m_Patches) {
        // Once the arrays are full, further picked patches are passed over, which keeps the index
        // in range.
        if (!patch->IsPicked || picked == minPositions.size()) continue;
        minPositions[picked] = {patch->Box.min.x, patch->Box.min.y, patch->Box.min.z, 0};
        maxPositions[picked++] = {patch->Box.max.x, patch->Box.max.y, patch->Box.max.z, 0};
    }
    for (const auto& renderer : Renderers) {
        renderer->Values().SetVectorArray("_MinPositions", minPositions);
        renderer->Values().SetVectorArray("_MaxPositions", maxPositions);
        renderer->Values().SetInt("_PickedCount", int(picked));
    }
}

float PlantGrowController::PickedPercent() const {
    const auto picked = std::ranges::count_if(m_Patches, [](const auto& patch) { return patch->IsPicked; });
    // 3 picked of 12 give 25. With none picked the division is skipped, which also covers an empty
    // list.
    return picked ? 100 * float(picked) / float(m_Patches.Count()) : 0;
}

void PlantsManager::Initialize() {
    field = FindInParents<Field>(true);
    // The details controller draws nothing until it has its field.
    detailsController->Field = field;
    Sceneling()->FindAllInChildren(growControllers, true);
    updateTimer.Run(UpdateFrequency);
    ServiceLocator::SubscribeMessage(MessageID::Farming::ActiveFieldChanged, this,
                                     &PlantsManager::OnActiveFieldChanged);
}

void PlantsManager::InitializeGrass() { detailsController->Sceneling()->SetActive(true); }

void PlantsManager::Deinitialize() {
    updateTimer.Stop();
    ClearTrail();
}

// Gives the grower paired with the settings in use, or nothing when the plot has no mesh crop or
// no grower matches. SetPlantsHeight then turns to the details controller.
Ref<PlantGrowController> PlantsManager::CropGrower() const {
    if (!field->HasCustomMeshCrop()) return {};
    const auto* found =
        growControllers.Find([&](const auto& grower) { return grower->PairedSettings == field->UsedSettings->ID(); });
    return found ? *found : nullptr;
}

void PlantsManager::ShowCropGrower() {
    const auto shown = CropGrower();
    ActiveSubcluster = {};
    // Without a mesh crop there is nothing to show, and the growers are all switched off.
    for (const auto& grower : growControllers) grower->Sceneling()->SetActive(grower == shown);
    // This only starts the load; the grower's own OnFrame completes it, so the grower has to be
    // active.
    if (shown) shown->Initialize(field);
}

float PlantsManager::CustomMeshHarvestProgress() const { return CropGrower() ? CropGrower()->PickedPercent() : 0; }

void PlantsManager::SetPlantsHeight(float height) {
    if (const auto grower = CropGrower())
        grower->Growth = height;
    else
        detailsController->SetGlobalCropHeight(height);
}

void PlantsManager::SetSpoil(float spoil) {
    // Kept here too, because the details controller reads it from this object whenever it grows.
    Spoil = spoil;
    if (const auto grower = CropGrower()) grower->Spoil = spoil;
}

void PlantsManager::ResetClusters() {
    for (const auto& grower : growControllers) grower->ResetClusters();
}

void PlantsManager::SwitchFieldState() {
    const FieldState state = field->State();
    const auto showGrass = [&](float height) {
        detailsController->ChangeGlobalDetailProperties(FarmingArrayId::Grass, height == 0, height);
    };
    const auto showCrop = [&](float height) {
        SetPlantsHeight(height);
        // The grower draws a mesh crop, so the details beneath it are set to cut grass.
        if (field->HasCustomMeshCrop())
            showGrass(0);
        else
            detailsController->ChangeGlobalDetailProperties(FarmingArrayId::Wheat, false, height);
    };
    spoiledParticles->SetActive(state == FieldState::Dead);
    // Comes before the heights are set, because the forced redraw of the details already reads the
    // spoil.
    SetSpoil(state == FieldState::Dead ? 1 : 0);
    ClearTrail();
    // Patches return in the states up to full growth. In the others, such as Harvested, picked
    // ones stay picked.
    if (state == FieldState::Grassy || state == FieldState::Growing || state == FieldState::Grown) ResetClusters();
    switch (state) {
    case FieldState::Grassy: showGrass(1); break;
    case FieldState::Growing: showCrop(SproutHeight); break;
    case FieldState::Grown: showCrop(1); break;
    // Wheat gets the height to which OnFrame has lowered it by the time its spoil reaches 1, so it
    // does not jump when it dies.
    case FieldState::Dead: showCrop(field->HasCustomMeshCrop() ? 0 : DEAD_PLANTS_HEIGHT); break;
    case FieldState::Harvested:
    // The progress is in percent: 50 gives a height of about 0.5.
    case FieldState::Resetting: showGrass(std::lerp(SproutHeight, 1.0f, field->CurrentStateProgress() / 100)); break;
    default: showGrass(0);
    }
}

void PlantsManager::OnFrame(float) {
    if (!updateTimer.Done() || !field->FarmlandsInitialized()) return;
    FarmingFieldSaveEntity& record = *field->SaveEntity;
    const auto moveOn = [&](FarmingNotificationType news, FieldState state) {
        // Added before the switch, so the news carries the settings id that the record holds at
        // that moment.
        record.AddNotification(news, record.FarmingPlantSettingsID, {}, 0);
        field->SwitchFieldState(state, true, false);
    };
    if (field->State() == FieldState::Growing) {
        // Despite the method's name, the value is used as the part already grown: it sets the
        // height, and the plot is ready at 1.
        const float grown = record.GetRemainingTimeToGrow(true);
        SetPlantsHeight(std::max(grown, SproutHeight));
        if (grown >= 1) moveOn(FarmingNotificationType::FieldReadyHarvesting, FieldState::Grown);
    }
    // The state is read anew, so a plot that has just become Grown can be handled as such in the
    // same update.
    if (field->State() == FieldState::Grown) {
        SetSpoil(record.GetRemainingTimeToDead(true));
        // Lowers standing wheat as it spoils, without raising tufts that are already cut.
        detailsController->SetGlobalCropHeightMin(std::lerp(1.0f, DEAD_PLANTS_HEIGHT, Spoil));
        if (Spoil >= 1) moveOn(FarmingNotificationType::FieldDead, FieldState::Dead);
    }
    if (field->State() == FieldState::Resetting) {
        const float regrown = record.GetRemainingTimeToReset(true);
        SetPlantsHeight(std::max(regrown, SproutHeight));
        if (regrown >= 1) field->SwitchFieldState(FieldState::Grassy, true, false);
    }
    updateTimer.Run(UpdateFrequency);
}

void PlantsManager::ClearTrail() {
    if (!TrailMap) return;
    // Both are emptied before binding, so that BindTrail replaces the old map and area with empty
    // ones.
    m_Trail = {};
    TrailMap = {};
    BindTrail();
}

// All plots share the plant material, so only the active one shows its trail.
void PlantsManager::BindTrail() const {
    if (FindInParents<FieldsManager>()->ActiveField() != field) return;
    const engine::Bounds area = field->MainFieldRenderer->WorldBounds();
    auto& values = engine::ShaderValues::Global();
    values.SetTexture("_TrailMap", TrailMap);
    // Holds the lower corner and the inverse of the size, enough to map a world position to 0..1:
    // with a corner at 10 and a size of 20, x = 15 gives (15 - 10) / 20 = 0.25.
    values.SetVector("_TrailArea", TrailMap
                                       ? engine::Vector4{area.min.x, area.min.z, 1 / area.Size().x, 1 / area.Size().z}
                                       : engine::Vector4{});
}

// Bends the grass away from a centre. Red and green hold the bend along x and z, and blue the
// distance from the centre as a part of the radius. The map is made at the first press and lasts
// until ClearTrail.
void PlantsManager::PressTrail(Vector3 centre, float radius) {
    constexpr uint8_t Middle = 128, Full = 255;
    const int size = FindInParents<FieldsManager>()->TrailMapSize;
    if (!TrailMap) {
        m_Trail.width = m_Trail.height = size;
        // Middle stands for almost no bend, and a full blue marks the texel as free to be pressed.
        for (int i = 0; i < size * size; ++i) m_Trail.pixels.insert(m_Trail.pixels.end(), {Middle, Middle, Full, Full});
        TrailMap = engine::Texture::From("GrassTrail" + std::to_string(field->UniqueID), m_Trail, false);
        BindTrail();
    }
    const engine::Bounds area = field->MainFieldRenderer->WorldBounds();
    const Vector3 texel = area.Size() / float(size), from = centre - area.min;
    // Clamped to the map, so a press over the edge changes only the texels inside, and one wholly
    // outside gives an empty loop.
    const auto index = [&](float metres, float step) { return std::clamp(int(metres / step), 0, size); };
    for (int y = index(from.z - radius, texel.z); y < index(from.z + radius, texel.z); ++y)
        for (int x = index(from.x - radius, texel.x); x < index(from.x + radius, texel.x); ++x) {
            uint8_t* color = &m_Trail.pixels[size_t(y * size + x) * 4];
            const Vector3 away = Vector3{float(x) * texel.x - from.x, 0, float(y) * texel.z - from.z} / radius;
            const float reach = std::hypot(away.x, away.z);
            // A blue below 128 means the texel was once pressed within about half the radius. It
            // keeps that bend, so later steps nearby do not turn it round.
            if (color[2] < Middle || reach >= 1) continue;
            // The bend has the length sqrt(1 - reach): 0.5 at a reach of 0.75, and close to 1 near
            // the centre. At the centre itself there is no direction, and the test avoids a
            // division by zero.
            const Vector3 bend = reach > 0.00001f ? away * (std::sqrt(1 - reach) / reach) : Vector3{};
            // Packs -1..1 into a byte: a bend of 0.5 gives 1.5 / 2 * 255, stored as 191.
            color[0] = uint8_t((bend.x + 1) / 2 * Full);
            color[1] = uint8_t((bend.z + 1) / 2 * Full);
            color[2] = uint8_t(reach * Full);
        }
    TrailMap->Write(std::as_bytes(std::span(m_Trail.pixels)));
}

}
