/*
 * Runs the farm around the player: on a short timer it finds out whether he is in the farmlands
 * and on which field, and on a longer one it saves. The first visit loads the ground materials and
 * only then gives the fields their look. A change of the active field is stored, announced by
 * message and passed on to the new field. Fields report finished work back here and the manager
 * turns it into money and experience, while messages about vehicles, trailers and purchases lead
 * to tutorials and to the harvest trailer.
 */
#include "activities/farming/FieldsManager.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/plants/PlantsManager.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/vehicles/Harvesting.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/math/Shapes.h"
#include "engine/math/Vector.h"
#include "engine/physics/Collider.h"
#include "engine/render/Material.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/records/FieldState.h"
#include "foundation/records/VehicleType.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"

ENGINE_DESCRIBE(App::FarmZoneTrigger) {}
ENGINE_DESCRIBE(App::FarmlandsTrigger) {}
ENGINE_DESCRIBE(App::FieldTrigger) {}
ENGINE_DESCRIBE(App::EnclosureTrigger) {}
ENGINE_DESCRIBE(App::FieldsManager) {
    ENGINE_FIELD(TrailMapSize);
    ENGINE_FIELD(PressGrassFrequency);
    ENGINE_FIELD(FieldMaterialReference);
    ENGINE_FIELD(HarvestedWheatMaterialReference);
}

namespace App {

using engine::Ref;

static constexpr float FieldDetectionInterval = 0.2f; // seconds

// Copes with a missing vehicle or missing settings, so the message handlers can compare IDs
// without checking first.
static std::string IDOfVehicle(const Ref<VehicleComponents>& vehicle) {
    return vehicle && vehicle->Settings() ? vehicle->Settings()->ID() : "";
}

// The collider is used unchecked, so an object with a zone trigger must also carry a collider.
engine::Bounds FarmZoneTrigger::WorldBounds() const { return FindComponent<engine::Collider>()->WorldBounds(); }

Ref<FarmingAnimalEnclosure> EnclosureTrigger::Enclosure() const { return FindInParents<FarmingAnimalEnclosure>(true); }

// One table serves both subscribing and unsubscribing, so the two cannot drift apart. The return
// type is deduced, which means this definition has to stay above the methods that use it.
auto FieldsManager::Subscriptions() {
    return std::array{std::pair{&MessageID::Farming::NewNotiffication, &FieldsManager::OnNewNotification},
                      std::pair{&MessageID::Vehicle::Enter, &FieldsManager::OnVehicleEnter},
                      std::pair{&MessageID::Farming::ShopItemBought, &FieldsManager::OnShopItemBought},
                      std::pair{&MessageID::Vehicle::TrailerConnect, &FieldsManager::OnTrailerConnect}};
}

// The order matters: fields get their manager before the saved records are loaded into them, and
// the pens are initialized after that load. Messages are subscribed last, so no handler runs on a
// half-built farm.
void FieldsManager::OnInitialize() {
    Sceneling()->FindAllInChildren(Fields);
    Sceneling()->FindAllInChildren(disposePoints);
    Sceneling()->FindAllInChildren(farmlandsTriggers);
    for (const auto& field : Fields) field->Initialize(this);
    SaveEntities& saves = *m_GameplayDirector->Saves();
    saves.farmingMinigameSaveEntity->LoadFieldsSettings(Fields, saves);
    for (const auto& field : Fields) field->Enclosure()->Initialize(this);
    updateTimer.Run(FieldDetectionInterval);
    saveTimer.Run(SaveFrequency);
    // Dispose points start hidden because the player counts as outside; Detect switches them
    // whenever he crosses the border of the farmlands.
    for (const auto& point : disposePoints) point->Sceneling()->SetActive(false);
    for (const auto& [message, handler] : Subscriptions()) ServiceLocator::SubscribeMessage(*message, this, handler);
}

void FieldsManager::OnDeinitialize() {
    // Saves first, while the fields and pens have not yet been taken down.
    SaveFarming();
    for (const auto& field : Fields) {
        // A field may already have been destroyed at this point, and its pen is reached through
        // it.
        if (!field) continue;
        field->Deinitialize();
        field->Enclosure()->Deinitialize();
    }
    updateTimer.Stop();
    saveTimer.Stop();
    for (const auto& [message, handler] : Subscriptions()) ServiceLocator::UnsubscribeMessage(*message, this, handler);
}

void FieldsManager::OnObjectDestroyed() {
    SaveFarming();
    GameplayManager::OnObjectDestroyed();
}

void FieldsManager::OnFrame(float) {
    // Without a player the timer is not restarted, so detection is tried again each frame until
    // there is one.
    if (updateTimer.Done() && m_GameplayDirector->Player()) Detect();
    if (!saveTimer.Done()) return;
    SaveFarming();
    saveTimer.Run(SaveFrequency);
}

// Takes the player's position once, updates the farmlands flag from it and then looks for the
// active field. The flag has to come first because FindFieldOfPlayer returns nothing outside the
// farmlands, which is also how the active field gets cleared when he leaves.
void FieldsManager::Detect() {
    const engine::Vector3 position = m_GameplayDirector->Player()->Position();
    const bool wasInside = m_PlayerIsInFarmlands;
    m_PlayerIsInFarmlands = std::ranges::any_of(
        farmlandsTriggers, [&](const auto& trigger) { return trigger->WorldBounds().Contains(position); });
    if (m_PlayerIsInFarmlands) {
        // Despite its name the flag is true once the farmlands have been entered. The exchange
        // returns the old value and sets it in one step, so the loading starts on the first visit
        // only.
        if (!std::exchange(firstTimeEnteringFarmlands, true)) StartRunlet(LoadFarmlands());
        ShowTutorial(TutorialIDs::Farming::WELCOME_FARMING);
    }
    if (wasInside != m_PlayerIsInFarmlands) {
        ServiceLocator::SendMessage(wasInside ? MessageID::Farming::FarmlandsLeave : MessageID::Farming::FarmlandsEnter,
                                    this);
        for (const auto& point : disposePoints) point->Sceneling()->SetActive(m_PlayerIsInFarmlands);
    }
    if (activeField) ServiceLocator::SendMessage(MessageID::Farming::FieldLeave, this, activeField);
    if (const auto found = FindFieldOfPlayer(); found != activeField) {
        // Stored before the message goes out, because listeners such as the pixel counters ask
        // ActiveField() for the new value instead of reading it from the payload.
        activeField = found;
        ServiceLocator::SendMessage(MessageID::Farming::ActiveFieldChanged, this);
        if (found) found->OnActivation();
    }
    updateTimer.Run(FieldDetectionInterval);
}

// Tests the player, then his vehicle, then the connected trailer against each field, and the first
// match in the order of Fields wins. A tractor standing on the path with its trailer on a field
// therefore still makes that field active.
Ref<Field> FieldsManager::FindFieldOfPlayer() const {
    if (!m_PlayerIsInFarmlands) return {};
    const auto player = m_GameplayDirector->Player();
    const auto vehicle = player->GetVehicle();
    const auto trailer =
        vehicle && vehicle->playerTrailerControl ? vehicle->playerTrailerControl->ConnectedTrailer() : nullptr;
    for (const auto& field : Fields)
        if (field->IsWithinTrigger(player->Sceneling()) || (vehicle && field->IsWithinTrigger(vehicle->AllRenderers)) ||
            (trailer && field->IsWithinTrigger(trailer->AllRenderers)))
            return field;
    return {};
}

// Starts both loads before waiting, so they can run side by side, and checks them once per frame.
// The materials are stored before the fields are initialized, so they are in place when
// InitializeFarmlands runs.
engine::Runlet FieldsManager::LoadFarmlands() {
    const auto ground = FieldMaterialReference.LoadAsync(), stubble = HarvestedWheatMaterialReference.LoadAsync();
    while (!ground.IsDone() || !stubble.IsDone()) co_await engine::NextFrame();
    // If either material fails, neither is stored and no field is initialized, so the plots go on
    // storing their state without a look.
    if (ground.HasFailed() || stubble.HasFailed()) co_return;
    FieldMaterial = ground.Result();
    HarvestedWheatMaterial = stubble.Result();
    for (const auto& field : Fields) field->InitializeFarmlands();
}

Ref<FarmingAnimalEnclosure> FieldsManager::ActiveEnclosure() const {
    return activeField ? activeField->Enclosure() : nullptr;
}

Ref<Field> FieldsManager::GetFieldInstanceByID(int id) const {
    const auto* found = Fields.Find([&](const auto& field) { return field->UniqueID == id; });
    return found ? *found : nullptr;
}

// Multiplies the crop's seeds per unit by the size of the field: 3 seeds on a field of size 100
// make 300. With a field given, settingsID must exist in the plant catalogue, since the result of
// Find is used unchecked. Without a field the answer is 0 and nothing is looked up.
int FieldsManager::GetTotalSeedsCount(const std::string& settingsID, const Ref<Field>& field) const {
    return field ? SettingsManager::FarmingPlantsSettings()->Find(settingsID)->SeedsOnMeter() * field->FieldSize() : 0;
}

void FieldsManager::ClearAllNotifications() {
    for (const auto& field : Fields)
        if (field->SaveEntity) field->SaveEntity->ClearNotifications();
}

// Moves a field one step on. The default case adds one to the state's number, so it depends on the
// order of the FieldState enumerators; adding or moving one changes where a skip leads. States
// that must not simply count up have their own case.
void FieldsManager::SkipNextState(const Ref<Field>& field) {
    if (!field) return;
    switch (field->State()) {
    case FieldState::Cutted:
    case FieldState::Watered:
    case FieldState::Enclosure: break;
    // Goes through the harvest itself, with its reward, instead of only changing the state.
    case FieldState::Grown: field->HarvestDone(true); break;
    case FieldState::Resetting:
    case FieldState::Dead: field->SwitchFieldState(FieldState::Grassy, true, false); break;
    default: field->SwitchFieldState(FieldState(int(field->State()) + 1), true, false);
    }
}

void FieldsManager::TeleportPlayerOnField(const Ref<Field>& field) {
    const auto player = m_GameplayDirector->Player();
    // Only the place comes from the teleport point; the player keeps the rotation he had.
    player->SetPositionAndRotation(field->TeleportPoint->Position(), player->Sceneling()->Rotation(), false);
}

void FieldsManager::SaveFarming() {
    // Also called during teardown, when the director or its saves may be gone; then nothing is
    // saved.
    if (const auto saves = m_GameplayDirector ? m_GameplayDirector->Saves() : nullptr)
        saves->farmingMinigameSaveEntity->Save();
}

void FieldsManager::GrassCutDone(const Field& sender) {
    AddReward(SettingsManager::FarmingSettings()->CutGrassReward(), sender);
}

void FieldsManager::PloughDone(const Field& sender) {
    AddReward(SettingsManager::FarmingSettings()->PloughFieldReward(), sender);
}

void FieldsManager::SeedingDone(const Field& sender) {
    AddReward(SettingsManager::FarmingSettings()->PlantedSeedsReward(), sender);
}

void FieldsManager::WateringDone(const Field& sender) {
    AddReward(SettingsManager::FarmingSettings()->WateredFieldReward(), sender);
}

// Pays a flat amount per call, whereas the other kinds of farm work are scaled by the size of the
// field.
void FieldsManager::ClusterTaken(const Field&) {
    const auto& reward = SettingsManager::FarmingSettings()->ClusterTakenReward();
    AddReward(reward.Money, reward.Experience);
}

// Both parts grow with the field: a reward of 2 money and 1 experience on a field of size 100 pays
// 200 and 100.
void FieldsManager::AddReward(const FarmingReward& reward, const Field& sender) {
    AddReward(reward.Money * sender.FieldSize(), reward.Experience * sender.FieldSize());
}

// Amounts of zero or less are skipped, so a reward cannot take anything away. The player is needed
// only when there is experience to add.
void FieldsManager::AddReward(int money, int experience) {
    if (money > 0) CurrencyManager::Add(m_GameplayDirector->Saves()->playerSave, money, CurrencyType::GameMoney);
    if (experience > 0) m_GameplayDirector->Player()->ExperienceManager()->AddCustomExperience(experience);
}

void FieldsManager::ShowTutorial(const char* tutorialID) {
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, tutorialID);
}

Ref<VehicleSpawner> FieldsManager::Spawner() const { return m_GameplayDirector->GetManager<VehicleSpawner>(); }

// Returns a list of its own, so DespawnTrailers can remove vehicles while walking through it
// without disturbing the spawner's list.
engine::List<Ref<VehicleComponents>> FieldsManager::SpawnedVehicles() const {
    engine::List<Ref<VehicleComponents>> vehicles;
    Spawner()->GetSpawnedVehicles(vehicles);
    return vehicles;
}

void FieldsManager::DespawnTrailers() {
    for (const auto& vehicle : SpawnedVehicles())
        if (vehicle->type == VehicleType::Trailer) vehicle->Despawn();
}

void FieldsManager::OnVehicleEnter(Data, Data) {
    const auto player = m_GameplayDirector->Player();
    const auto vehicle = player ? player->GetVehicle() : nullptr;
    if (!vehicle) return;
    const std::string id = IDOfVehicle(vehicle);
    const auto tutorials = m_GameplayDirector->GetManager<TutorialManager>();
    // A tutorial is shown when the situation fits it, or when the tutorial manager has it next in
    // line whatever the situation.
    const auto offer = [&](const char* tutorialID, bool fits) {
        if (fits || (tutorials && tutorials->IsNextInLine(tutorialID))) ShowTutorial(tutorialID);
    };
    offer(TutorialIDs::Farming::BUY_PLOUGH, vehicle->playerTrailerControl && ActiveFieldIs(FieldState::Bought));
    offer(TutorialIDs::Farming::CUT_GRASS, id == FarmingVehiclesIDs::LAWN_TRACTOR && ActiveFieldIs(FieldState::Grassy));
    // Compares only the start of the ID, so different harvester models are all remembered.
    if (id.starts_with(FarmingVehiclesIDs::HARVESTER_PREFIX)) LastUsedHarvester = vehicle;
}

// Each implement goes with the one field state in which it is needed: plough with Bought, planter
// with Ploughed, sprayer with Planted. In another state, or off the fields, connecting it shows
// nothing.
void FieldsManager::OnTrailerConnect(Data, Data trailer) {
    const std::string id = IDOfVehicle(trailer.As<VehicleComponents>());
    if (id == FarmingVehiclesIDs::PLOUGH && ActiveFieldIs(FieldState::Bought))
        ShowTutorial(TutorialIDs::Farming::PLOUGH_FIELD);
    if (id == FarmingVehiclesIDs::PLANTER && ActiveFieldIs(FieldState::Ploughed))
        ShowTutorial(TutorialIDs::Farming::SEED_FIELD);
    if (id == FarmingVehiclesIDs::SPRAYER && ActiveFieldIs(FieldState::Planted))
        ShowTutorial(TutorialIDs::Farming::SPRAY_FIELD);
}

void FieldsManager::OnShopItemBought(Data, Data item) {
    // The bought item need not be a vehicle, so the result is checked before its trailer is used.
    const auto bought = item.As<VehicleComponents>();
    if (IDOfVehicle(bought) == FarmingVehiclesIDs::PLOUGH) ShowTutorial(TutorialIDs::Farming::PLOUGH_FIELD);
    // It has replaced the trailer that came with the harvest.
    if (bought && bought->cropTrailer && LastHarvestedField)
        LastHarvestedField->AssignHarvestTrailer(bought->cropTrailer);
}

}
