/*
 * Takes one plot of land through its states, from grass through ploughing, sowing, watering and
 * growing to harvest and reset, or keeps it as an animal pen. Pixel counters, messages and the
 * timers polled in `OnFrame` cause the changes, and `SwitchFieldState` carries them out: entry
 * effects first, then renderers, masks, plants and counters, and the save if asked. `Initialize`
 * has to run before `InitializeFarmlands`, which uses the manager and the plants found there.
 * Until the farmlands are set up, a change of state is only recorded. `UsedSettings` is the
 * current crop and may be empty.
 */
#include "activities/farming/Field.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/FieldPixelCounterManager.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/painting/PaintableTexture.h"
#include "activities/farming/plants/PlantsManager.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/vehicles/Harvesting.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include "engine/core/Payload.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "engine/math/Rotation.h"
#include "engine/math/Vector.h"
#include "engine/scene/Sceneling.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/records/FieldState.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/CheckNearbyPositions.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"

ENGINE_DESCRIBE(App::FarmingAssignableTexture) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Texture);
}
ENGINE_DESCRIBE(App::Field) {
    ENGINE_FIELD(UniqueID);
    type.Field("FieldSize", &App::Field::m_FieldSize);
    ENGINE_FIELD(ProgressChangedCheckFrequency);
    ENGINE_FIELD(AssignableTextures);
    ENGINE_FIELD(MainFieldRenderer);
    ENGINE_FIELD(HarvestedWheatRenderer);
    ENGINE_FIELD(TeleportPoint);
    ENGINE_FIELD(FieldTextureCopiers);
    ENGINE_FIELD(emptySeedsTexture);
    ENGINE_FIELD(fieldRenderers);
}

namespace App {

using engine::Ref, engine::Payload;

namespace {

// On the plough mask green stands for furrows and blue for sown soil; on the wetness mask red
// stands for water.
constexpr engine::Color Unpainted{0, 0, 0, 0}, Furrows{0, 1, 0, 1}, Sown{0, 0, 1, 1}, Wet{1, 0, 0, 1};

// What a state does to the ground: `cover` picks the texture, the two colours fill whole masks,
// and `flat` and `grass` go to the material's displacement and ground-to-grass values.
struct FieldLook {
    enum Cover { Unchanged, Bare, Seeds, Stubble };
    FieldState state;
    Cover cover;
    engine::Color plough, wetness;
    float flat, grass;
};

// Rows are found by `state`, so their order is free. The plough colour in the Resetting row is not
// painted as it stands, because `ApplyLook` works one out from the time.
constexpr FieldLook FieldLooks[] = {
    {FieldState::Grassy, FieldLook::Bare, Unpainted, Unpainted, 1, 1},
    {FieldState::Cutted, FieldLook::Bare, Unpainted, Unpainted, 1, 1},
    {FieldState::Bought, FieldLook::Bare, Unpainted, Unpainted, 0, 0},
    {FieldState::Ploughed, FieldLook::Seeds, Furrows, Unpainted, 1, 0},
    {FieldState::Planted, FieldLook::Seeds, Sown, Unpainted, 1, 0},
    {FieldState::Watered, FieldLook::Seeds, Sown, Wet, 1, 0},
    {FieldState::Growing, FieldLook::Seeds, Furrows, Unpainted, 1, 0},
    {FieldState::Grown, FieldLook::Stubble, Sown, Unpainted, 1, 0},
    {FieldState::Harvested, FieldLook::Stubble, Sown, Unpainted, 1, 0},
    {FieldState::Resetting, FieldLook::Unchanged, Unpainted, Unpainted, 1, 0},
    {FieldState::Dead, FieldLook::Stubble, Unpainted, Unpainted, 1, 1},
    {FieldState::Enclosure, FieldLook::Unchanged, Unpainted, Unpainted, 1, 1},
};

void FillMask(const Ref<PaintableTexture>& mask, engine::Color color) {
    // Masks are empty before `InitializeFarmlands` and again after `Deinitialize`.
    if (mask) mask->Fill(color);
}

}

void Field::Initialize(const Ref<App::FieldsManager>& manager) {
    // The manager doubles as the mark of a finished setup, so a second call cannot add the
    // handlers again.
    if (m_Manager) return;
    m_Manager = manager;
    PlantsManager = FindInChildren<App::PlantsManager>(true);
    Sceneling()->FindAllInChildren(fieldTriggers, true);
    PixelManager = FindComponent<FieldPixelCounterManager>();
    // These four handlers name the state their work belongs to, and `FinishWork` ignores a report
    // that comes in another state.
    PixelManager->OnGrassCutDone.Add(this,
                                     [this] { FinishWork(FieldState::Grassy, &App::FieldsManager::GrassCutDone); });
    PixelManager->OnPloughedDone.Add(this, [this] { FinishWork(FieldState::Bought, &App::FieldsManager::PloughDone); });
    PixelManager->OnPlantingDone.Add(this,
                                     [this] { FinishWork(FieldState::Ploughed, &App::FieldsManager::SeedingDone); });
    PixelManager->OnWetnessDone.Add(this,
                                    [this] { FinishWork(FieldState::Planted, &App::FieldsManager::WateringDone); });
    // Harvesting does not use `FinishWork`, as it pays by crop and may bring a tractor. Dead crops
    // are left to `OnCropHarvested`.
    PixelManager->OnHarvestDone.Add(this, [this] {
        if (m_State == FieldState::Grown) HarvestDone(true);
    });
    progressChangedCheckTimer.Run(ProgressChangedCheckFrequency);
    PlantsManager->Initialize();
    ServiceLocator::SubscribeMessage(MessageID::Farming::NewEnclosureCreated, this, &Field::OnNewEnclosureCreated);
    ServiceLocator::SubscribeMessage(MessageID::Farming::CropHarvested, this, &Field::OnCropHarvested);
    ServiceLocator::SubscribeMessage(MessageID::Cloud::DataLoaded, this, &Field::OnCloudDataLoaded);
}

void Field::OnCloudDataLoaded(const Payload&, const Payload&) {
    if (!SaveEntity) return;
    Enclosure()->DespawnAnimals(); // their records may be gone; the pen spawns the new herd by itself
    // Compares the old state with the loaded one, so it must run before the switch below changes
    // `m_State`.
    if (m_FarmlandsInitialized && m_State == FieldState::Enclosure && SaveEntity->State() != m_State)
        Enclosure()->OnDeactivation();
    // The crop is assigned first because entering a state reads it. A new crop forces the switch
    // even when the state is the same, so that the textures follow it. Nothing is saved, since the
    // data has just been loaded.
    const auto previousCrop = UsedSettings;
    AssignSettings(SaveEntity->FarmingPlantSettingsID);
    SwitchFieldState(SaveEntity->State(), false, UsedSettings != previousCrop);
}

void Field::InitializeFarmlands() {
    // Runs once, and not before there is a save record, which entering some states needs.
    if (m_FarmlandsInitialized || !SaveEntity) return;
    for (const auto& renderer : fieldRenderers) renderer->SetMaterial(m_Manager->FieldMaterial);
    HarvestedWheatRenderer->SetMaterial(m_Manager->HarvestedWheatMaterial);
    ploughMap = PaintableTexture::Of(MainFieldRenderer->Sceneling(), PLOUGH_SLOT);
    wetnessMap = PaintableTexture::Of(MainFieldRenderer->Sceneling(), WETNESS_SLOT);
    harvestedWheatMap = PaintableTexture::Of(HarvestedWheatRenderer->Sceneling(), HARVESTED_WHEAT_SLOT);
    for (const auto& mask : {ploughMap, wetnessMap, harvestedWheatMap})
        if (mask) mask->SetEnabled(true);
    for (const auto& copier : FieldTextureCopiers) copier->Initialize();
    // Must be set before the forced switch below, which would otherwise stop early. That switch
    // plays out the state recorded so far.
    m_FarmlandsInitialized = true;
    PlantsManager->InitializeGrass();
    SwitchFieldState(m_State, false, true);
}

void Field::Deinitialize() {
    ploughMap = wetnessMap = harvestedWheatMap = {};
    if (PlantsManager) PlantsManager->Deinitialize();
    if (PixelManager) PixelManager->SetEnabled(false);
}

void Field::OnActivation() {
    if (m_State == FieldState::Dead) m_Manager->ShowTutorial(TutorialIDs::Farming::DEAD_FIELD);
    if (m_State == FieldState::Grassy) m_Manager->ShowTutorial(TutorialIDs::Farming::REACHED_EMPTY_PLACE);
    if (m_State == FieldState::Grown)
        m_Manager->ShowTutorial(HasCustomMeshCrop() ? TutorialIDs::Farming::READY_FOR_HARVEST_CR
                                                    : TutorialIDs::Farming::CREATE_HARVESTER);
}

// Progress in percent. The pixel counters and the plants give theirs directly, while the save
// record gives fractions that are multiplied by 100.
float Field::CurrentStateProgress() const {
    switch (m_State) {
    case FieldState::Grassy: return PixelManager->GrassCutProgress();
    case FieldState::Bought: return PixelManager->PloughProgress();
    case FieldState::Ploughed: return PixelManager->PlantingProgress();
    case FieldState::Planted: return PixelManager->WetnessProgress();
    // The fraction is read as the share of time already gone: 0.25 counts as 25 percent done.
    // `ApplyLook` subtracts its reset counterpart from 1 to get what is left.
    case FieldState::Growing: return 100 * SaveEntity->GetRemainingTimeToGrow(true);
    case FieldState::Grown:
    case FieldState::Dead:
        return HasCustomMeshCrop() ? PlantsManager->CustomMeshHarvestProgress() : PixelManager->HarvestProgress();
    case FieldState::Resetting: return 100 * SaveEntity->GetRemainingTimeToReset(true);
    case FieldState::Enclosure: return 100 * SaveEntity->GetFoodLevel();
    // Cutted, Watered and Harvested end up here, as nothing is measured in them.
    default: return 0;
    }
}

bool Field::HasActivePlantCluster() const { return bool(PlantsManager->ActiveSubcluster); }

bool Field::HasCustomMeshCrop() const { return UsedSettings && UsedSettings->MeshType() == PlantMeshType::CustomMesh; }

Ref<FarmingAnimalEnclosure> Field::Enclosure() const { return FindComponent<FarmingAnimalEnclosure>(); }

engine::Vector3 Field::CenterPosition() const { return MainFieldRenderer->WorldBounds().Center(); }

// Tests one point, the object's position, against the box of each trigger. The overload for
// renderers asks whether boxes touch, so there a part reaching over the edge is enough.
bool Field::IsWithinTrigger(const Ref<engine::Sceneling>& object) const {
    return std::ranges::any_of(fieldTriggers, [&](const auto& trigger) {
        return trigger && trigger->WorldBounds().Contains(object->Position());
    });
}

bool Field::IsWithinTrigger(const Renderers& renderers) const {
    for (const auto& renderer : renderers)
        for (const auto& trigger : fieldTriggers)
            if (renderer && trigger && trigger->WorldBounds().Touches(renderer->WorldBounds())) return true;
    return false;
}

// `forceSwitch` repeats the entry effects and the look for a state the field is already in;
// otherwise the same state is ignored.
void Field::SwitchFieldState(FieldState fieldState, bool saveSettings, bool forceSwitch) {
    if (fieldState == m_State && !forceSwitch) return;
    m_State = fieldState;
    // Only the state is kept for now, and `InitializeFarmlands` applies it later.
    if (!m_FarmlandsInitialized) return;
    // Comes first because it may clear the crop and start the reset times, which the renderers and
    // the look then depend on.
    EnterState();
    RefreshRenderers();
    ApplyLook();
    PlantsManager->SwitchFieldState();
    PixelManager->Recalculate();
    for (const auto& renderer : fieldRenderers) renderer->Values().SetFloat("_FieldState", float(m_State));
    if (saveSettings) SaveSettings();
}

void Field::EnterState() {
    using Tutorial = TutorialIDs::Farming;
    constexpr int ReadyTextID = 20750;
    switch (m_State) {
    // Falls through because cut grass needs the same clearing as Grassy.
    case FieldState::Cutted: m_Manager->ShowTutorial(Tutorial::MAKE_PURCHASE); [[fallthrough]];
    case FieldState::Grassy:
        ClearSettings();
        FillMask(harvestedWheatMap, Unpainted);
        break;
    case FieldState::Ploughed: m_Manager->ShowTutorial(Tutorial::CREATE_PLANTER); break;
    case FieldState::Planted: m_Manager->ShowTutorial(Tutorial::CREATE_SPRAYER); break;
    case FieldState::Watered:
        // Growth does not begin here: `OnFrame` switches to Growing when this timer is done. With
        // no crop the delay is 0.
        startGrowingTimer.Run(UsedSettings ? UsedSettings->StartGrowingDelay() : 0);
        m_Manager->ShowTutorial(Tutorial::WAIT_GROW);
        break;
    case FieldState::Grown:
        Feedback::ShowText(this, Feedback::Colored(engine::Format(Feedback::Text(ReadyTextID), SaveEntity->GetName()),
                                                   Feedback::Green));
        // Only the active field gives the hint at once. For others `OnActivation` shows it if they
        // are still ripe by then.
        if (m_Manager->ActiveField() == Ref(this) && !HasCustomMeshCrop())
            m_Manager->ShowTutorial(Tutorial::CREATE_HARVESTER);
        break;
    case FieldState::Harvested:
        // Two clocks start here. This timer delays the move to Resetting, while the times in the
        // save record measure the progress of the reset.
        resetingFieldTimer.Run(UsedSettings ? UsedSettings->StartResetDelay() : 0);
        StartResetTimer();
        break;
    case FieldState::Resetting:
        ClearSettings();
        // Resetting follows a harvest as well as a destroyed pen, so this also runs for fields
        // that held crops.
        Enclosure()->OnDeactivation();
        break;
    case FieldState::Enclosure:
        ClearSettings();
        Enclosure()->OnActivation();
        m_Manager->ShowTutorial(Tutorial::ENCLOSURE1);
        break;
    default: break;
    }
}

void Field::ApplyLook() {
    const auto look = std::ranges::find(FieldLooks, m_State, &FieldLook::state);
    // A state without a row loses its paint but keeps its texture and ground values.
    if (look == std::end(FieldLooks)) {
        FillMask(ploughMap, Unpainted);
        FillMask(wetnessMap, Unpainted);
        return;
    }
    if (look->cover != FieldLook::Unchanged) {
        // Stays in use for bare ground, for a field without a crop, and when no assignable texture
        // has the wanted type. If several match, the last one wins.
        auto texture = emptySeedsTexture;
        if (UsedSettings && look->cover != FieldLook::Bare) {
            const auto kind =
                look->cover == FieldLook::Seeds ? UsedSettings->SeedsTexture() : UsedSettings->HarvestedFieldTexture();
            for (const auto& assignable : AssignableTextures)
                if (assignable.Type == kind) texture = assignable.Texture;
        }
        MainFieldRenderer->Values().SetTexture(engine::Name(SEEDS_TEXTURE_SLOT), texture);
    }
    engine::Color plough = look->plough;
    // Paint fades as the reset goes on, blue after wheat and green after other crops. With a
    // quarter of the time gone, `left` is 0.75 and wheat gets {0, 0, 0.75, 0.75}. `wasWheat` is
    // used because entering this state has already called `ClearSettings`.
    if (m_State == FieldState::Resetting) {
        const float left = 1 - SaveEntity->GetRemainingTimeToReset(true);
        plough = {0, wasWheat ? 0 : left, wasWheat ? left : 0, left};
    }
    FillMask(ploughMap, plough);
    FillMask(wetnessMap, look->wetness);
    SetGroundValue(FORCE_DISPLACEMENT_SLOT, look->flat);
    SetGroundValue(GROUND_TO_GRASS_SLOT, look->grass);
}

// The copiers refresh from the main renderer, so it has to hold the new value first.
void Field::SetGroundValue(const char* name, float value) {
    MainFieldRenderer->Values().SetFloat(engine::Name(name), value);
    for (const auto& copier : FieldTextureCopiers) copier->Refresh(MainFieldRenderer, true);
}

void Field::RefreshRenderers() {
    const bool isRipe = m_State == FieldState::Grown || m_State == FieldState::Dead;
    // Wheat here means a crop without a custom mesh; a field with no crop does not count.
    const bool isWheat = UsedSettings && !HasCustomMeshCrop();
    HarvestedWheatRenderer->SetEnabled(m_State == FieldState::Resetting ||
                                       (isWheat && (isRipe || m_State == FieldState::Harvested)));
    for (const auto& renderer : fieldRenderers) renderer->SetEnabled(m_State != FieldState::Enclosure);
    if (const auto grower = PlantsManager->CropGrower())
        for (const auto& renderer : grower->Renderers) renderer->SetEnabled(isRipe || m_State == FieldState::Growing);
}

// Zero minutes means now, so a duration of 30 puts the end half an hour ahead. `ApplyLook` and
// `CurrentStateProgress` read these times through the save record.
void Field::StartResetTimer() {
    SaveEntity->ResetStartedIn = FarmTime::InMinutes(0);
    SaveEntity->ResetEndsIn = FarmTime::InMinutes(SettingsManager::FarmingSettings()->ResetFieldDuration());
}

void Field::OnFrame(float) {
    if (!m_FarmlandsInitialized) return;
    if (m_State == FieldState::Watered && startGrowingTimer.Done()) {
        // Lays out the crop's whole life from this moment. With 30 minutes to grow and 60 to die,
        // growth ends and dying starts at 30, and the crop is dead at 90. The times must be set
        // before the switch, which saves them and the progress worked out from them.
        const float growing = UsedSettings ? UsedSettings->TimeToGrow() : 0,
                    waiting = UsedSettings ? UsedSettings->TimeToDead() : 0;
        SaveEntity->GrowingStartedIn = FarmTime::InMinutes(0);
        SaveEntity->DeadStartedIn = SaveEntity->GrowingEndsIn = FarmTime::InMinutes(growing);
        SaveEntity->DeadEndsIn = FarmTime::InMinutes(growing + waiting);
        SwitchFieldState(FieldState::Growing, true, false);
        startGrowingTimer.Stop();
    }
    if (m_State == FieldState::Harvested && resetingFieldTimer.Done()) {
        SwitchFieldState(FieldState::Resetting, true, false);
        resetingFieldTimer.Stop();
    }
    // What follows runs only once per check interval; the two timed switches above are tested
    // every frame.
    if (!progressChangedCheckTimer.Done()) return;
    // Reports whole percents only: going from 41.2 to 41.9 sends nothing, reaching 42 does.
    // `lastProgress` changes only with a message, so slow progress still adds up.
    if (const float progress = CurrentStateProgress(); int(progress) != int(lastProgress)) {
        ServiceLocator::SendMessage(MessageID::Farming::FieldProgressChanged, this, progress);
        lastProgress = progress;
    }
    // Lets the ground turn to grass bit by bit while a ripe crop waits, towards the value 1 that
    // the Dead look sets.
    if (m_State == FieldState::Grown) SetGroundValue(GROUND_TO_GRASS_SLOT, SaveEntity->GetRemainingTimeToDead(true));
    if (m_State == FieldState::Resetting)
        SetGroundValue(GROUND_TO_GRASS_SLOT, SaveEntity->GetRemainingTimeToReset(true));
    progressChangedCheckTimer.Run(ProgressChangedCheckFrequency);
}

void Field::SaveSettings() {
    SaveEntity->fieldState = int(m_State);
    // Only growth has its progress stored; other states are saved with 0.
    SaveEntity->fieldProgress = m_State == FieldState::Growing ? CurrentStateProgress() : 0;
    SaveEntity->Save();
}

void Field::SeedsBought(const std::string& settingsID) {
    // Assigned before the switch, so that the crop's ID is in the record when the new state is
    // saved.
    AssignSettings(settingsID);
    m_Manager->ShowTutorial(TutorialIDs::Farming::CREATED_FIELD);
    SwitchFieldState(FieldState::Bought, true, false);
}

// Takes the ID by value because `OnCloudDataLoaded` passes the very field of the save record that
// is written below.
void Field::AssignSettings(std::string settingsID) {
    UsedSettings = SettingsManager::FarmingPlantsSettings()->Find(settingsID);
    // An ID that matches no crop is stored as empty.
    SaveEntity->FarmingPlantSettingsID = UsedSettings ? std::move(settingsID) : "";
    // Left alone when there is no crop, so it still tells what grew last while the field resets.
    if (UsedSettings) wasWheat = !HasCustomMeshCrop();
    PlantsManager->ShowCropGrower();
}

// Ends one step of work: pays, moves on and tells the listeners, who therefore see the new state.
// The payment runs while the field is still in the old one.
void Field::FinishWork(FieldState during, void (App::FieldsManager::*pay)(const Field&)) {
    if (m_State != during) return;
    ((*m_Manager).*pay)(*this);
    // Goes to the enumerator one above `during`, so the order of `FieldState` is part of the
    // logic: finished Bought must lead to Ploughed.
    SwitchFieldState(FieldState(int(during) + 1), true, false);
    ServiceLocator::SendMessage(MessageID::Farming::FieldStateUpdated, this);
}

void Field::OnCropHarvested(const Payload&, const Payload&) {
    if (m_State != FieldState::Grown && m_State != FieldState::Dead) return;
    if (m_State == FieldState::Grown) m_Manager->ClusterTaken(*this);
    // Clearing a dead crop also leads to Harvested, but without a reward. After the switch the
    // state check above stops further messages from ending the same harvest twice.
    if (CurrentStateProgress() >= 100) HarvestDone(m_State == FieldState::Grown);
}

void Field::OnNewEnclosureCreated(const Payload&, const Payload& field) {
    // The message carries the field it concerns, so other fields ignore it. The first filling
    // neither calls the animals nor costs anything.
    if (field.As<Field>() == Ref(this)) Enclosure()->FoodRefill(false, false);
}

// Pays and switches state, then, for a rewarded wheat harvest with a spawned harvester, swaps idle
// farm vehicles for a tractor with a crop trailer.
void Field::HarvestDone(bool addReward) {
    if (addReward && UsedSettings) m_Manager->AddReward(UsedSettings->HarvestedFieldReward(), *this);
    SwitchFieldState(FieldState::Harvested, true, false);
    const Ref<VehicleComponents> harvester = m_Manager->LastUsedHarvester;
    if (HasCustomMeshCrop() || !addReward || !harvester || !harvester->IsSpawned()) return;
    const auto spot = harvester->FindInChildren<CheckNearbyPositions>(true)->FindSpawnPosition();
    // The pose is copied now because the spot belongs to the harvester, which is despawned below
    // if nobody drives it.
    const engine::Vector3 position = spot->Position();
    const engine::Quaternion rotation = spot->Rotation();
    harvester->playerCombineHarvesterControl->disposerController->Unlocked = true;
    // Kept apart from `UsedSettings`, as the field may reset and lose its crop before the trailer
    // is there to receive it.
    m_HarvestedCrop = UsedSettings;
    m_Manager->LastHarvestedField = this;
    DespawnIdleFarmVehicles();
    // The trailer comes second, from the callback, because it needs the tractor's hitch. The field
    // or the tractor may be gone by then, hence the check.
    m_Manager->Spawner()->SpawnVehicle(TRACTOR_VEHICLE_ID, position, rotation,
                                       [self = Ref(this)](const Ref<VehicleComponents>& tractor) {
                                           if (self && tractor) self->BringCropTrailer(tractor);
                                       });
}

void Field::DespawnIdleFarmVehicles() const {
    m_Manager->DespawnTrailers();
    // Vehicles with a driver are spared, and so are those without settings, whose category cannot
    // be known.
    for (const auto& vehicle : m_Manager->SpawnedVehicles())
        if (!vehicle->GetCurrentDriver() && vehicle->Settings() &&
            vehicle->Settings()->Category() == VehicleCategory::FarmingVehicles)
            vehicle->Despawn();
}

void Field::BringCropTrailer(const Ref<VehicleComponents>& tractor) {
    const auto hitch = tractor->FindInChildren<TrailerConnector_Parent>();
    engine::Vector3 position = hitch->Sceneling()->Position();
    // Takes the height from the tractor's trailer spawn point and the other two coordinates from
    // the hitch.
    position.y = tractor->playerTrailerControl->TrailerSpawnPoint->Position().y;
    m_Manager->Spawner()->SpawnVehicle(SMALL_TRAILER_ID, position, tractor->Sceneling()->Rotation(),
                                       [self = Ref(this), tractor, hitch](const Ref<VehicleComponents>& trailer) {
                                           if (!self || !trailer || !hitch) return;
                                           const auto coupling = trailer->FindInChildren<TrailerConnector_Child>();
                                           // The coupling gets its trailer before it connects, and
                                           // the hitch is then given its side of the link.
                                           coupling->Initialize(trailer->trailer);
                                           coupling->Connect(hitch, tractor);
                                           hitch->ConnectedTrailer = coupling;
                                           self->AssignHarvestTrailer(trailer->cropTrailer);
                                           self->m_Manager->ShowTutorial(TutorialIDs::Farming::RELEASE_GRAIN);
                                       });
}

void Field::AssignHarvestTrailer(const Ref<CropTrailer>& trailer) {
    // Added uniquely, so assigning the same trailer again does not pay the bonus twice.
    trailer->OnTrailerFilled.AddUnique(this, &Field::OnTrailerFilled);
    trailer->tutorialArrow->SetActive(true);
    trailer->CropsSettings = m_HarvestedCrop;
    m_Manager->HarvestTrailer = trailer;
}

void Field::OnTrailerFilled(const Ref<CropTrailer>&) {
    constexpr int Bonus = 500; // money and experience
    m_Manager->ShowTutorial(TutorialIDs::Farming::TRAILER_FULL);
    // Locks what `HarvestDone` unlocked, now that the grain has been delivered.
    if (const auto& harvester = m_Manager->LastUsedHarvester)
        harvester->playerCombineHarvesterControl->disposerController->Unlocked = false;
    m_Manager->LastHarvestedField = {};
    m_Manager->AddReward(Bonus, Bonus);
}

void Field::DestroyEnclosure() {
    // The worth is asked for before the products are set to zero and the animals removed, so that
    // the payment can still count them.
    m_Manager->AddReward(SaveEntity->EnclosureWorth(), 0);
    for (const auto& item : SaveEntity->products) item->Quantity = 0;
    Enclosure()->RemoveAllAnimals();
    // A pen skips Harvested, where the reset times are normally set, and the switch below already
    // reads them.
    StartResetTimer();
    SwitchFieldState(FieldState::Resetting, true, false);
    // The switch has just painted the fading traces of a crop, which do not belong on a former
    // pen.
    FillMask(ploughMap, Unpainted);
    ServiceLocator::SendMessage(MessageID::Farming::EnclosureDestroyed, this, this);
}

// Overwrites the whole mask until the next change of look paints it again.
void Field::DEBUG_PloughMap(engine::Color color) { FillMask(ploughMap, color); }
void Field::DEBUG_WetnessMap(engine::Color color) { FillMask(wetnessMap, color); }

}
