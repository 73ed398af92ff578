/*
 * Keeps an animal's stats, life cycle, fright and voice, while `AnimalAIController` moves it. The
 * two share `Spot`, `WasAttacked` and the scared timer: reactions such as `Scare` and `GoFeed` set
 * them up here, and the AI's states read them to choose a goal and a speed. Breed and level give
 * the stats, and a save entity, if there is one, holds the level. Removal can be delayed by a
 * timer that `OnUpdate` polls and `Respawn` cancels.
 */
#include "world/ai/machines/animals/Animal.h"
#include "activities/farming/AnimalSaveEntity.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/animals/AnimalAIController.h"
#include "world/ai/machines/animals/AnimalNavmeshControllers.h"
#include "world/ai/machines/animals/AnimalRagdollHelper.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::Animal) {
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(hudPosition);
    ENGINE_FIELD(hudRadarBlueprint);
}

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

static int MaxAnimalLevel() { return SettingsManager::FarmingAnimalsSettings()->GetMaxLevel(); }

int Animal::Level() const { return saveEntity ? saveEntity->level : 1; }
bool Animal::IsChoking() const { return PlayerAnimatorHandler && PlayerAnimatorHandler->Choke() > 0; }
bool Animal::IsGrounded() const { return NavMeshAgent()->IsEnabled() && NavMeshAgent()->IsOnMesh(); }
Vector3 Animal::HUDPosition() const { return hudPosition ? hudPosition->Position() : Position(); }

std::string Animal::DisplayName() const {
    return Name.empty() ? LocalizationManager::GetLocalizedText(m_Breed->NameID()) : Name;
}

bool Animal::IsScared() {
    if (scaredTimer.Done()) {
        scaredTimer.Stop();
        WasAttacked = false;
    }
    return scaredTimer.Running();
}

Ref<FarmingAnimalEnclosure> Animal::Enclosure() const {
    return NavmeshController ? NavmeshController->Enclosure() : nullptr;
}

void Animal::SetSaveEntity(AnimalSaveEntity* entity) {
    saveEntity = entity;
    // Before `OnInitialize` there is no breed to compute stats from; `OnInitialize` then runs
    // `SetupStats` itself, which reads the level from the entity stored here.
    if (entity && m_Breed) SetLevel(entity->level);
}

// --- Life

void Animal::OnInitialize() {
    m_Breed = Agent::Settings().As<BreedAnimalSettingsItem>();
    spawner = GameplayDirector()->GetManager<FarmingAnimalsSpawner>();
    aiController = FindComponent<AnimalAIController>();
    NavmeshController = FindComponent<BaseAnimalNavmeshController>();
    PlayerAnimatorHandler = GetAgentComponent<App::PlayerAnimatorHandler>();
    FireManager = GetAgentComponent<HumanFireManager>();
    RagdollHelper = GetAgentComponent<AnimalRagdollHelper>();
    // Comes after the breed is set, because the controller copies idle and bark times from it.
    aiController->Initialize();
    Behaviour = CollectionExtensions::GetRandomElement(m_Breed->PossibleBehaviors());
    SetupStats();
    ServiceLocator::SubscribeMessage(MessageID::Animal::Died, this, &Animal::OnAnimalDied);
}

void Animal::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Animal::Died, this, &Animal::OnAnimalDied);
}

void Animal::OnSpawn() {
    aiController->Spawn(Position());
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, this);
}

void Animal::Withdraw() {
    aiController->Despawn();
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemUnregistered, this);
}

void Animal::Despawn(bool instant) {
    constexpr float DespawnDelay = 20; // seconds
    Withdraw();
    if (instant)
        DespawnAndRemove();
    else
        despawnTimer.Run(DespawnDelay);
}

void Animal::DespawnAndRemove() {
    despawnTimer.Stop();
    Agent::Despawn();
    if (spawner) spawner->RemoveAnimal(this);
}

void Animal::Respawn() {
    // Cancels a delayed removal, which would otherwise take the revived animal away when its 20 s
    // are over.
    despawnTimer.Stop();
    SetActive(true);
    aiController->Respawn();
    Revive();
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, this);
}

void Animal::OnUpdate(float) {
    if (despawnTimer.Done()) DespawnAndRemove();
}

void Animal::Revive() {
    // Goes straight to the health, as `Heal` ignores the dead.
    Health()->ResetHealth(1);
    ServiceLocator::SendMessage(MessageID::Animal::Revived, this);
}

void Animal::Heal(float amount) {
    if (!IsAlive()) return;
    if (amount == 0)
        Health()->ResetHealth(1);
    else
        Health()->Heal(amount);
}

void Animal::KillAnimal() { Health()->ApplyDamage(std::numeric_limits<float>::max(), DamageTypes::None, {}, {}, 0); }

void Animal::Rename(const std::string& name) {
    if (!name.empty()) Name = name;
}

// --- Stats

void Animal::SetLevel(int newLevel) {
    // Read before `SetupStats` sets the maximum health; an animal that was at full health is
    // filled up again at the end.
    const bool wasUnhurt = Health()->GetCurrentHealth() == 1;
    SetupStats();
    const bool isRaised = saveEntity && saveEntity->level < newLevel && saveEntity->level < MaxAnimalLevel();
    if (isRaised) {
        saveEntity->level = newLevel;
        saveEntity->Save();
    }
    if (isRaised || wasUnhurt) Heal(0);
}

void Animal::SetupStats() {
    // Levels below 2 give exactly the minimum; from level 2 on, the range is split by the maximum
    // level. With 100 to 200 and a maximum level of 10, level 2 gives 120, level 5 gives 150 and
    // level 10 gives 200.
    const auto scaled = [level = Level()](float min, float max) {
        return level < 2 ? min : min + (max - min) / float(MaxAnimalLevel()) * float(level);
    };
    Speed = m_Breed->WalkSpeed();
    Health()->SetMaxHealth(scaled(m_Breed->MinHealth(), m_Breed->MaxHealth()));
    Damage = scaled(m_Breed->MinDamage(), m_Breed->MaxDamage());
    SetScale(scaled(m_Breed->MinScale(), m_Breed->MaxScale()));
}

void Animal::SetScale(float scale) { Sceneling()->SetLocalScale(Vector3::One * scale); }

// --- Reactions

void Animal::GetNewRandomSpot() { Spot = NavmeshController->FindRandomWanderingPoint(); }

// Starts the fright but picks no goal: the caller sets `Spot`, as
// `AnimalAIController::OnGetAlerted` does. `WasAttacked` makes the run-away state use the running
// speed.
void Animal::Scare() {
    scaredTimer.Run(m_Breed->ScaredTime());
    WasAttacked = true;
    Cry(sounds.Deaths);
}

// Reuses the fright timer, so the run-away state that flees from attackers also brings the animal
// to its food, for as long as `GoFeedTime` lasts. `WasAttacked` here only selects the running
// speed for a hungry animal.
void Animal::GoFeed(Vector3 foodPosition) {
    scaredTimer.Run(m_Breed->GoFeedTime());
    WasAttacked = saveEntity && saveEntity->isHungry;
    Bark();
    Spot = foodPosition;
}

void Animal::OnYell() {
    if (FireManager) FireManager->PlayYell();
}

void Animal::OnHeat(float damage, const Ref<engine::Sceneling>& attacker, float crimeMultiplier) {
    if (FireManager) FireManager->Heat(damage, attacker, crimeMultiplier);
}

void Animal::OnContactEnter(const engine::Contact& contact) {
    if (!IsSpawned() || !contact.body || contact.object->Tag() != Tags::Vehicle) return;
    const float kmh = contact.relativeVelocity.Length() * 3.6f; // the car itself has stopped by now
    // The limits are in km/h, and each belongs to the higher step: 12 m/s is 43.2 and costs 40, 15
    // m/s is 54 and costs 60, 20 m/s is 72 and costs 100.
    Health()->ApplyDamage(kmh < 45 ? 40 : kmh < 65 ? 60 : 100, DamageTypes::HitByVehicle, contact.object, {}, 0);
}

// --- Voice

void Animal::OnAnimalDied(const Payload&, const Payload& data) {
    // The message also arrives for the deaths of other animals, so the dead one is compared with
    // this one first. `PlayRandom` is used instead of `Cry` so that a sound still playing does not
    // suppress the death cry.
    if (data.As<Animal>() == Ref<Animal>(this)) PlayRandom(sounds.Deaths);
}

void Animal::RandomizePitch() { Audio()->SetPitch(engine::Random::Range(0.99f, 1.01f)); }

void Animal::Cry(const Sounds::Clips& clips) {
    if (!Audio()->IsPlaying()) PlayRandom(clips);
}

void Animal::PlayRandom(const Sounds::Clips& clips) {
    RandomizePitch();
    PlayOneShotSafe(Audio(), CollectionExtensions::GetRandomElement(clips));
}

}
