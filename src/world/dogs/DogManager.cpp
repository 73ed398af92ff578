/*
 * Keeps the hero's equipped dogs: creates them from the save records, brings them in and out of
 * the world around him, revives them, and handles buying and equipping. The records decide which
 * dogs should exist, and the dogs list holds the created ones, spawned or not. Equip changes only
 * records, so ReloadEquipedDogs has to run before the list follows. OnUpdate drives presence,
 * timed revival and the search for a revive target, each on its own timer. In the menu none of
 * this runs, and a single preview model is shown instead.
 */
#include "world/dogs/DogManager.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/Tags.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/GameScene.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/ads/IAdvertisementProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogSaveEntity.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::DogManager) { ENGINE_FIELD(disableDogSpawn); }

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

// Despawn comes first, while the dog is still whole, so that its AI stops and the radar drops it.
// The caller takes the dog out of its list.
static void ReleaseDog(const Ref<Dog>& dog) {
    if (!dog) return;
    if (dog->IsSpawned()) dog->Despawn();
    dog->Deinitialize();
    dog->Sceneling()->Destroy();
}

DogSaveEntitiesManager& DogManager::Records() const { return *playerOwner->Saves()->DogSaveEntitiesManager.Get(); }
bool DogManager::IsRequiredDogSpawn(const DogSaveEntity& record) { return record.Slot() != DogSlot::None; }

bool DogManager::IsAnyDogReady() const {
    return dogs.Find([](const DogRef& dog) { return dog && dog->IsSpawned() && dog->IsAlive(); });
}

// A dead primary dog doesn't count here.
bool DogManager::CanManualRevive() const {
    return dogs.Find([](const DogRef& dog) { return !dog->IsAlive() && !dog->IsPrimary(); });
}

Ref<DogSaveEntity> DogManager::GetDogSave(const DogRef& dog) const {
    return dog ? Records().GetOrCreateSaveEntity(dog->Settings->ID()) : nullptr;
}

// Matches by settings ID among the created dogs, whether or not they are in the world at the
// moment.
Ref<Dog> DogManager::FindSpawnedDog(const DogSaveEntity& record) const {
    const DogRef* found = dogs.Find([&](const DogRef& dog) { return dog->Settings->ID() == record.SettingsID; });
    return found ? *found : nullptr;
}

// A slot without a spot of its own falls back to the first one, so the spots must be collected
// before dogs are created.
Ref<DogSpot> DogManager::GetDogSpot(DogSlot slot) const {
    const auto* found = spots.Find([&](const Ref<DogSpot>& spot) { return spot->Slot() == slot; });
    return found ? *found : spots.First();
}

// --- Life

void DogManager::OnInitialize(const Ref<Agent>& agent) {
    UpdatablePlayerAgentComponent::OnInitialize(agent);
    // When this is false, nothing is loaded or subscribed, and OnSpawned and OnUpdate return at
    // once.
    isActive =
        playerOwner->Settings() && playerOwner->Settings()->HasDog() && !gameplayDirector->Scene().Is<MiniGameScene>();
    if (!isActive) return;
    input = ServiceLocator::GetInput();
    advertisementProvider = ServiceLocator::Get<IAdvertisementProvider>(false);
    spots.Clear();
    Sceneling()->FindAllInChildren(spots);
    // Has to run before the records are loaded below, so that a dog given just now is created with
    // the others.
    TryAssignDefaultDog();
    // The menu returns before any dog is created or message subscribed, and OnDeinitialize leaves
    // early to match.
    if (const auto menu = gameplayDirector.As<MenuGameplayDirector>()) {
        isPreviewMode = true;
        previewPosition = menu->PetPreviewPosition();
        return;
    }
    if (!disableDogSpawn) LoadEquippedDogs();
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &DogManager::OnPlayerRespawned);
    ServiceLocator::SubscribeMessage(MessageID::Dog::LevelUp, this, &DogManager::OnDogLevelUp);
    ServiceLocator::SubscribeMessage(MessageID::Player::MedkitUsed, this, &DogManager::OnPlayerMedkitUsed);
    ServiceLocator::SubscribeMessage(MessageID::Dog::ReviveButtonPressed, this, &DogManager::OnReviveButtonPressed);
}

void DogManager::OnDeinitialize() {
    isEquipped = false;
    while (!dogs.IsEmpty()) ReleaseDog(dogs.TakeLast());
    if (isPreviewMode) return ReleasePetPreview();
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Respawned, this, &DogManager::OnPlayerRespawned);
    ServiceLocator::UnsubscribeMessage(MessageID::Dog::LevelUp, this, &DogManager::OnDogLevelUp);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::MedkitUsed, this, &DogManager::OnPlayerMedkitUsed);
    ServiceLocator::UnsubscribeMessage(MessageID::Dog::ReviveButtonPressed, this, &DogManager::OnReviveButtonPressed);
}

void DogManager::OnSpawned() {
    if (!isActive || disableDogSpawn) return;
    if (isPreviewMode) return ShowPetPreview();
    // No need to ask whether the hero is spawned, since this runs as he spawns. It makes up for
    // the message that LoadEquippedDogs held back if he wasn't there yet.
    SendLoadEquippedDogs(false);
    for (const DogRef& dog : dogs)
        if (!dog->IsSpawned()) dog->Spawn();
}

void DogManager::OnDespawned() {
    if (isPreviewMode) return ReleasePetPreview();
    for (const DogRef& dog : dogs)
        if (dog && dog->IsSpawned()) dog->Despawn();
}

// --- Creating dogs

void DogManager::TryAssignDefaultDog() {
    const std::string& id = playerOwner->Settings()->StartingDog();
    const auto record = id.empty() ? nullptr : Records().GetOrCreateSaveEntity(id);
    // A dog he already owns is left alone; otherwise each start would put it back into the primary
    // slot over the player's own choice.
    if (!record || record->IsOwned.Value()) return;
    record->IsOwned.SetValue(true);
    record->SetSlot(DogSlot::Primary);
    Records().Save();
}

void DogManager::LoadEquippedDogs() {
    for (const auto& record : Records().Items)
        if (IsRequiredDogSpawn(*record)) CreateAndAddDog(*record, dogs, false);
    isEquipped = true;
    SendLoadEquippedDogs(true);
}

// With requirePlayerSpawned, nothing is sent while the hero is out of the world, and nothing is
// queued either: OnSpawned sends it later.
void DogManager::SendLoadEquippedDogs(bool requirePlayerSpawned) {
    if (isEquipped && isInitialized && (!requirePlayerSpawned || owner->IsSpawned()))
        ServiceLocator::SendMessage(MessageID::Dog::DogsEquipped, this);
}

void DogManager::CreateAndAddDog(DogSaveEntity& record, engine::List<DogRef>& into, bool isShop) {
    const auto settings = SettingsManager::DogSettings()->Find(record.SettingsID);
    const auto dog = settings->BlueprintRef().Load()->Instantiate()->FindComponent<Dog>();
    dog->Initialize(settings, &record, GetDogSpot(record.Slot()), playerOwner, isShop);
    // Created dogs wait inactive until Spawn finds room for them.
    dog->SetActive(false);
    into.Add(dog);
    // Initialize kills a dog whose wait is still running. For the primary dog this is undone at
    // once and the wait cleared, so it doesn't stay dead across a load.
    if (dog->IsPrimary() && !dog->IsAlive()) dog->Revive();
}

void DogManager::CreateDogFromSettingsAsync(const Ref<DogSettingsItem>& settings, bool isShop,
                                            engine::Object* requester, std::function<void(const DogRef&)> onCreated) {
    const auto record = Records().GetOrCreateSaveEntity(settings->ID());
    // The owner is copied into the callback, so nothing in it touches this manager when the
    // blueprint arrives later. The new dog goes only to onCreated and not into the dogs list.
    settings->BlueprintRef().LoadAsync().Then(
        requester, [=, master = playerOwner](const engine::Held<engine::Blueprint>& blueprint) {
            // The callback runs on failure too, with an empty dog, so receivers must check what
            // they get.
            if (!blueprint || !record || !master) return onCreated({});
            const auto dog = blueprint->Instantiate()->FindComponent<Dog>();
            // No spot is given, and finding a position reads the spot, so such a dog needs one
            // before it can be spawned.
            dog->Initialize(settings, record, {}, master, isShop);
            dog->SetActive(false);
            onCreated(dog);
        });
}

// Takes every record, owned or not, as a shop dog into the caller's list; the hero's own dogs are
// not touched.
void DogManager::LoadAllDogs(engine::List<DogRef>& into) {
    Records().CheckLoad();
    for (const auto& record : Records().Items) CreateAndAddDog(*record, into, true);
}

// Brings the dogs in line with the records: if A was put away and B newly equipped, A is released,
// B is created, and a dog equipped before and after keeps its instance, with its health and place.
// A new dog stays inactive here and enters the world at a later presence check.
void DogManager::ReloadEquipedDogs() {
    isEquipped = false;
    for (const auto& record : Records().Items) {
        const DogRef dog = FindSpawnedDog(*record);
        if (!IsRequiredDogSpawn(*record)) {
            // Removed from the list before it is destroyed, so the list never holds a released
            // dog.
            if (dog && dogs.Remove(dog)) ReleaseDog(dog);
            continue;
        }
        isEquipped = true;
        if (dog) { // the shop may have renamed it, or given it another slot
            dog->Name = record->Name.Value();
            dog->Spot = GetDogSpot(record->Slot());
            continue;
        }
        CreateAndAddDog(*record, dogs, false);
        if (InputModeProvider::IsSwitchPlatform())
            ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this,
                                        std::string("dog.LEARN_DOG_ATTACK"));
    }
    SendLoadEquippedDogs(true);
}

void DogManager::ShowPetPreview() {
    const DogSaveEntity* first = nullptr;
    // The lowest slot wins, so primary comes before secondary; on equal slots the earlier record
    // stays.
    for (const auto& record : Records().Items)
        if (IsRequiredDogSpawn(*record) && (!first || record->Slot() < first->Slot())) first = record.get();
    // The same pet as last time is only switched on again, without another load.
    if (first && petPreview && first->SettingsID == petPreviewID) return petPreview->SetActive(true);
    // Also reached when no dog is equipped any more, so the old model goes away.
    ReleasePetPreview();
    if (!first || !previewPosition) return;
    const auto blueprint = SettingsManager::DogSettings()->Find(first->SettingsID)->BlueprintRef().Load();
    // A bare instance: it is never initialized or added to the dogs, so no AI or stats are set up
    // for it.
    petPreview = blueprint->Instantiate(previewPosition->Position(), previewPosition->Rotation());
    petPreview->SetActive(true);
    petPreviewID = first->SettingsID;
}

void DogManager::ReleasePetPreview() {
    // The member is emptied before the model is destroyed, so a second call, as when despawning is
    // followed by deinitializing, does nothing.
    if (const auto preview = std::exchange(petPreview, {})) preview->Destroy();
    petPreviewID.clear();
}

// --- The shop

bool DogManager::Buy(const DogRef& dog) {
    const auto record = GetDogSave(dog);
    // Ownership is written only after the payment went through. Buying doesn't equip the dog.
    if (!record || !CurrencyManager::TryBuy(*playerOwner->Saves(), dog->Settings->GetPrice(gameplayDirector),
                                            CurrencyType::GameMoney, dog->Settings->ID()))
        return false;
    record->IsOwned.SetValue(true);
    record->Save();
    return true;
}

void DogManager::Equip(const DogRef& dog, DogSlot slot) {
    const auto record = GetDogSave(dog);
    if (!record) return;
    // A slot holds one dog, so whoever has it is put away first. Slot None is skipped, as any
    // number of dogs may share it. A dog that already has the slot is cleared here and gets it
    // back below.
    for (const auto& other : Records().Items) {
        if (slot == DogSlot::None || other->Slot() != slot) continue;
        other->SetSlot(DogSlot::None);
        other->Save();
    }
    record->SetSlot(slot);
    record->Save();
}

// --- Each frame

void DogManager::OnUpdate(float deltaTime) {
    constexpr float ReviveTargetInterval = 0.5f; // seconds
    if (!isActive || isPreviewMode) return;
    // Riding starts when he sits in a vehicle and ends only when he has none. Setting the timer to
    // 0 makes the presence check below run in this same frame.
    if (m_IsRiding ? !playerOwner->GetVehicle() : playerOwner->IsSittingInAnyVehicle()) {
        m_IsRiding = !m_IsRiding;
        presenceCheckTimer = 0; // or he would drive off over it
    }
    if ((presenceCheckTimer -= deltaTime) < 0) {
        presenceCheckTimer = PRESENCE_CHECK_TIMER_INTERVAL;
        CheckPresence();
    }
    if ((reviveCheckTimer -= deltaTime) <= 0) {
        reviveCheckTimer = REVIVE_CHECK_TIMER_INTERVAL;
        // Revive leaves the list itself unchanged, so calling it inside this loop doesn't disturb
        // the iteration.
        for (const DogRef& dog : dogs)
            if (!dog->IsAlive() && dog->RemainingReviveTime().ticks == 0) Revive(dog);
    }
    if (input && !dogs.IsEmpty() && input->DogAttack.GetButtonDown())
        for (const DogRef& dog : dogs) dog->AttackTargetInDirection();
    // The search casts a line for dogs in aim, so it runs twice a second, and m_CanRevive may be
    // up to half a second old.
    if ((deadDogTargetTimer -= deltaTime) < 0) {
        deadDogTargetTimer = ReviveTargetInterval;
        m_CanRevive = bool(GetReviveTarget());
    }
}

void DogManager::CheckPresence() {
    if (dogs.IsEmpty()) return;
    const auto vehicle = playerOwner->GetVehicle();
    const bool isInVehicle = vehicle && !vehicle->IsStreetVehicleOrMotorbike();
    // On foot, on a motorbike or in a street vehicle he is reachable as long as he is on the mesh;
    // in other vehicles he never is.
    const bool isReachable = !isInVehicle && owner->IsOnNavMesh(1, NavMeshAreas::AllAreas);
    for (const DogRef& dog : dogs) {
        // The dead are skipped, so a body stays where it fell, however far he goes.
        if (!dog->IsEquipped() || !dog->IsAlive()) continue;
        const float distanceSqr = (dog->Position() - owner->Position()).LengthSquared();
        if (!dog->IsSpawned()) {
            if (isReachable) dog->Spawn();
        } else if (isReachable) {
            if (distanceSqr > OUT_OF_RANGE_TELEPORT_DISTANCE_SQR) dog->TeleportToSpot();
        } else if (isInVehicle || distanceSqr > OUT_OF_NAVMESH_DESPAWN_DISTANCE_SQR) {
            dog->Despawn();
        }
    }
}

Ref<Dog> DogManager::GetReviveTarget() const {
    constexpr float AimTolerance = 2; // degrees
    // Takes the first match in list order, not the nearest body.
    const DogRef* found = dogs.Find([&](const DogRef& dog) {
        if (dog->IsAlive()) return false;
        const Vector3 eye = gameplayDirector->Camera()->Sceneling()->Position(),
                      way = dog->TargetPosition()->Position() - eye;
        if (way.LengthSquared() > REVIVE_DISTANCE_SQR ||
            engine::Angle(gameplayDirector->VirtualTarget()->GetDirection(), way) > AimTolerance)
            return false;
        // The line ends half a metre above the target point and half a metre short of it, so
        // ground right at the body isn't reached. For a target 4 m ahead at eye level, it ends 3.5
        // m out and 0.5 m up.
        const auto hit = engine::Physics::CastLine(eye, eye + way + (Vector3::Up - way.Unit()) / 2,
                                                   {.layers = LayerMasks::TargetsOfProjectiles, .hitsTriggers = false});
        // Hitting a dog counts as a free view; anything else in between blocks the revival.
        return !hit || hit.collider->Sceneling()->Tag() == Tags::Dog;
    });
    return found ? *found : nullptr;
}

// --- Revival

void DogManager::Revive(const DogRef& dog) {
    if (!dog) return;
    // Once despawned, the dog is only revived by Respawn and not placed at its old position. The
    // presence check after it spawns the dog beside the hero if he is reachable, and must come
    // second because it skips the dead.
    if (dog->IsSpawned()) dog->Despawn();
    dog->Respawn();
    CheckPresence(); // he may be where it can't come to him
    ActivateLevelUpEffect(dog);
}

void DogManager::RespawnAlive() {
    for (const DogRef& dog : dogs)
        if (dog->IsAlive()) dog->Respawn();
}

bool DogManager::CanReviveWithAds() const {
    return advertisementProvider && advertisementProvider->GetLoadedVideoRewardsCount() > 0;
}

void DogManager::ReviveWithAd(const DogRef& dog) {
    if (!dog || !CanReviveWithAds()) return;
    // Stored before the advert starts, because the result handler reads it, possibly much later.
    dogToRevive = dog;
    advertisementProvider->Result().Add(this, &DogManager::OnAdvertResult);
    // An advert that didn't start is reported as an error by hand, so the handler and the stored
    // dog are cleared as after any other result.
    if (!advertisementProvider->Reward()) OnAdvertResult(AdsShowResultType::Error);
}

void DogManager::OnAdvertResult(AdsShowResultType result) {
    if (result == AdsShowResultType::Start) return; // the result comes later
    advertisementProvider->Result().Remove();
    // The stored dog is cleared whatever the result, but only a completed advert revives it.
    if (const DogRef dog = std::exchange(dogToRevive, {}); result == AdsShowResultType::Completed) Revive(dog);
}

void DogManager::ActivateLevelUpEffect(const DogRef& dog) {
    // A dog that couldn't be spawned has no place to show the effect.
    if (!dog || !dog->IsSpawned()) return;
    const auto show = [this, dog](const KeyloadAssetsManager::Reference&,
                                  const engine::Held<engine::Blueprint>& blueprint) {
        const auto& effects = gameplayDirector->EffectsManager();
        if (const auto effect = dog && effects ? effects->GetEffect(blueprint) : nullptr)
            effect->Activate(dog->Position(), dog->Sceneling());
    };
    KeyloadAssetsManager::Instance()->GetBlueprint(SettingsManager::GameSettings()->Effects.LevelUpEffectAddress, true,
                                                   {this, show});
}

// --- Messages

void DogManager::OnPlayerRespawned(const Payload&, const Payload&) {
    // They come back together with the hero, however long their wait still is.
    for (const DogRef& dog : dogs)
        if (!dog->IsAlive()) Revive(dog);
}

void DogManager::OnPlayerMedkitUsed(const Payload&, const Payload& amount) {
    // A payload without a number is ignored. An amount of 0 restores full health, as Dog::Heal
    // defines it, and dead dogs stay dead.
    if (const auto healed = amount.Value<float>())
        for (const DogRef& dog : dogs) dog->Heal(*healed);
}

// The dog is the sender of the message, as RegisterKill passes itself.
void DogManager::OnDogLevelUp(const Payload& dog, const Payload&) { ActivateLevelUpEffect(dog.As<Dog>()); }

// Only passes on an offer; the revival itself needs a separate call.
void DogManager::OnReviveButtonPressed(const Payload&, const Payload&) {
    ServiceLocator::SendMessage(MessageID::Dog::ReviveOffer, this);
}

}
