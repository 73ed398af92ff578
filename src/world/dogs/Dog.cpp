/*
 * Runs one companion dog from its save record: its place in the world, its level and stats, its
 * death and its revival. Initialize has to come first, because the other methods use the owner,
 * health and AI it stores, mostly without a check. Slot, experience and revive time are read from
 * the record on demand, while Name and Level are copies that must be written to both sides. In the
 * world, damage leads to OnDie, which records the wait and the lost experience, and Revive clears
 * that wait again.
 */
#include "world/dogs/Dog.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "foundation/util/time/DateTimeService.h"
#include "world/ai/machines/dogs/DogAIController.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/dogs/DogSaveEntity.h"
#include "world/population/SpawnUtils.h"

ENGINE_DESCRIBE_ENUM(App::DogSlot) { type.values = {{"None", 0}, {"Primary", 1}, {"Secondary", 2}, {"Tertiary", 3}}; }
ENGINE_DESCRIBE(App::DogSpot) { ENGINE_FIELD(slot); }
ENGINE_DESCRIBE(App::Dog) {
    ENGINE_FIELD(targetPosition);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(hudRadarBlueprint);
}

namespace App {

using engine::DateTime, engine::Ref, engine::Vector3;

// Until Initialize has found the health component, the dog counts as not alive.
bool Dog::IsAlive() const { return m_Health && !m_Health->Dead(); }
DogSlot Dog::Slot() const { return saveEntity ? saveEntity->Slot() : DogSlot::None; }
bool Dog::IsOwned() const { return saveEntity && saveEntity->IsOwned.Value(); }
int Dog::Exp() const { return saveEntity ? saveEntity->Experience.Value() : 0; }
std::string Dog::DisplayName() const { return Name.empty() ? Settings->Breed() : Name; }
DateTime Dog::ReviveTime() const { return saveEntity ? saveEntity->ReviveTime : DateTime(); }
// The record holds the end of the wait, but TimeLeft is given its start and length, so the start
// is worked out backwards: a revive time of 12:10 with a wait of 600 s gives a start of 12:00.
// Callers take zero ticks as the end of the wait.
engine::TimeSpan Dog::RemainingReviveTime() const {
    const auto wait = engine::TimeSpan::FromSeconds(SettingsManager::DogSettings()->ReviveTime());
    return TimeLeft(ReviveTime() - wait, wait, DateTime::UtcNow());
}
Ref<ImpactEffectsManager> Dog::ImpactEffectsManager() const { return Owner->ImpactEffectsManager(); }
void Dog::AttackTargetInDirection() { aiController->AttackTargetsInDirection(); }
void Dog::Play(const Sounds::Clips& clips) const {
    PlayOneShotSafe(Audio, CollectionExtensions::GetRandomElement(clips));
}

void Dog::Initialize(const Ref<DogSettingsItem>& settings, const Ref<DogSaveEntity>& record, const Ref<DogSpot>& spot,
                     const Ref<ICompanionMaster>& master, bool isShop) {
    // SetLevel refuses to change a dog that is already at the top level, so the level starts from
    // 0 and the one in the record gets through.
    Level = 0;
    Settings = settings;
    saveEntity = record;
    companionMaster = master;
    Owner = master->Agent();
    Spot = spot;
    m_IsShop = isShop;
    m_Health = FindComponent<App::Health>();
    aiController = FindComponent<DogAIController>();
    Audio = FindComponent<engine::AudioSource>();
    dogCollider = FindComponent<engine::Collider>();
    Name = record->Name.Value();
    if (isShop) {
        FindComponent<engine::Animator>()->SetUnscaled(true);
        dogCollider->SetEnabled(false); // in the canvas it is huge
    } else {
        FindComponent<DogHitZoneManager>()->Initialize(Ref<Dog>(this));
        aiController->Initialize();
    }
    // SetLevel ignores levels below 1 and would leave the stats unset, so a record with level 0
    // starts at 1. Settings and health must be in place by now, as SetupStats uses both.
    SetLevel(std::max(1, record->Level.Value()));
    // Spawn is what subscribes OnDie, so killing a newly created dog here restores its dead state
    // without a second experience penalty or a restarted wait.
    if (RemainingReviveTime().ticks > 0) return m_Health->Kill({}, DamageTypes::None, 0);
    record->SetReviveTime(0);
    record->Save();
}

void Dog::Deinitialize() { m_Health->OnDie().RemoveAll(this); }

void Dog::Refresh() {
    if (!saveEntity) return;
    Name = saveEntity->Name.Value();
    SetLevel(saveEntity->Level.Value());
    if (saveEntity->IsDead()) m_Health->Kill({}, DamageTypes::None, 0);
}

// An empty name is ignored, so the dog keeps the one it has. The copy and the record change
// together, or Refresh would bring the old name back.
void Dog::Rename(const std::string& name) {
    if (name.empty()) return;
    Name = name;
    saveEntity->Name.SetValue(name);
    saveEntity->Save();
}

// --- In the world

bool Dog::GetValidDogPosition(Vector3& position) const {
    constexpr float Clearance = 1, FirstRing = 0.1f, LastRing = 10, MeshReach = 5; // metres
    constexpr float ScanAngle = 10;
    position = Spot->Position();
    // The direction handed to the search points from the hero through the spot, away from him.
    const Vector3 free = PhysicsUtils::GetValidSpherePosition(
        position, (position - Owner->Position()).Unit(), Clearance, FirstRing, LastRing, ScanAngle, {COLLISION_MASK});
    const auto point = engine::Navigation::Nearest(free, MeshReach);
    // On failure the position already holds the raw spot, which may be blocked, so callers must go
    // by the result and not by the position.
    if (!point || SpawnUtils::IsCutOff(point.position)) return false;
    position = point.position;
    return true;
}

/// Whoever steps back into it shoves it aside.
void Dog::KeepOffOwner(float seconds) {
    constexpr float Apart = 0.75f, Height = 1, Speed = 2.5f; // metres, metres a second
    if (!m_IsSpawned || !IsAlive()) return;
    const Vector3 way = Position() - Owner->Position();
    const auto feet = FindComponent<engine::NavAgent>();
    // A dog more than 1 m higher or lower is on another level, such as a stair above him, and is
    // not in his way.
    if (!feet || !feet->IsOnMesh() || std::abs(way.y) > Height || way.Flat().Length() > Apart ||
        Owner.As<HumanAgent>()->GetVehicle())
        return;
    // Standing exactly on the same point gives no direction to push in, so the hero's right side
    // is used.
    const Vector3 aside = way.Flat() != Vector3::Zero ? way.Flat().Unit() : Owner->Sceneling()->Right();
    // The step goes through the agent and is read back from it, so the dog and its agent don't
    // drift apart. A frame of 0.02 s moves it 5 cm.
    feet->SetNextPosition(Position() + aside * (Speed * seconds));
    Sceneling()->SetPosition(feet->NextPosition());
}

void Dog::Spawn() {
    Vector3 position;
    // Nothing has changed yet at this point, so the dog still counts as despawned and a later
    // presence check can try again.
    if (!GetValidDogPosition(position)) return;
    Sceneling()->SetPose(position, engine::Quaternion::Look(Spot->Sceneling()->Forward()));
    SetActive(true);
    aiController->Spawn(position);
    m_IsSpawned = true;
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, this);
    // A dead dog can be spawned too, and its collider then stays off.
    EnableCollider(IsAlive());
    // Subscribed once even if Spawn runs twice; a second entry would take the death penalty twice.
    m_Health->OnDie().AddUnique(this, &Dog::OnDie);
}

void Dog::Despawn() {
    aiController->Despawn();
    SetActive(false);
    m_IsSpawned = false;
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemUnregistered, this);
    m_Health->OnDie().RemoveAll(this);
}

void Dog::TeleportToSpot() {
    if (Vector3 position; GetValidDogPosition(position)) aiController->TeleportTo(position);
}

void Dog::EnableCollider(bool isEnabled) {
    dogCollider->SetEnabled(isEnabled && !m_IsShop);
    // Each time: a collider that was switched off forgets what it ignored.
    if (const auto master = Owner->FindComponent<engine::Collider>()) dogCollider->SetIgnored(master, true);
}

void Dog::OnContactEnter(const engine::Contact& contact) {
    if (!m_IsSpawned || !contact.body || contact.object->Tag() != Tags::Vehicle) return;
    const float kmh = contact.relativeVelocity.Length() * 3.6f; // the car itself has stopped by now
    // A limit belongs to the band above it: 12 m/s is 43.2 km/h and costs 10, 15 m/s is 54 km/h
    // and costs 20, and exactly 65 km/h already costs 40.
    m_Health->ApplyDamage(kmh < 45 ? 10 : kmh < 65 ? 20 : 40, DamageTypes::HitByVehicle, contact.object, {}, 0);
}

// --- Levels

void Dog::SetLevel(int newLevel) {
    if (newLevel < 1 || Level >= SettingsManager::DogSettings()->GetMaxLevel()) return;
    Level = newLevel;
    SetupStats();
    // The maximum has just changed, so a living dog is filled up to it; a dead one stays dead.
    Heal(0);
}

void Dog::SetupStats() {
    Speed = Settings->WalkSpeed();
    m_Health->SetMaxHealth(GetScaledValue(Settings->MinHealth(), Settings->MaxHealth()));
    Damage = GetScaledValue(Settings->MinDamage(), Settings->MaxDamage());
    SetScale(GetScaledValue(Settings->MinScale(), Settings->MaxScale()));
}

// Level 1 gets the minimum and the top level the maximum. From 100 to 200 with 10 levels, level 5
// gives 100 / 10 * 5 + 100 = 150. Level 2 gives 120, so the first step is twice as large as the
// later ones.
float Dog::GetScaledValue(float min, float max) const {
    return Level < 2 ? min : (max - min) / float(SettingsManager::DogSettings()->GetMaxLevel()) * float(Level) + min;
}

void Dog::SetScale(float scale) { Sceneling()->SetLocalScale(Vector3::One * scale); }

void Dog::RegisterKill() {
    const auto rules = SettingsManager::DogSettings();
    // Written first, because Exp() below reads the new total back from the record. One kill may
    // raise the dog by several levels, but it sends a single message.
    saveEntity->Experience.SetValue(Exp() + rules->ExpPerKill());
    if (const int newLevel = rules->GetLevel(Exp()); Level < newLevel) {
        SetLevel(newLevel);
        saveEntity->Level.SetValue(newLevel);
        ServiceLocator::SendMessage(MessageID::Dog::LevelUp, this);
    }
    saveEntity->Save();
}

// --- Death and revival

void Dog::Heal(float amount) {
    if (!IsAlive()) return;
    if (amount == 0)
        m_Health->ResetHealth(1);
    else
        m_Health->Heal(amount);
}

// The dog is not despawned: its body stays in the world, where the hero can aim at it to revive
// it.
void Dog::OnDie() {
    dogCollider->SetEnabled(false);
    RegisterDeath();
    aiController->OnDogDied();
    Play(sounds.Deaths);
}

void Dog::RegisterDeath() {
    const auto rules = SettingsManager::DogSettings();
    saveEntity->SetReviveTime(rules->ReviveTime());
    // The loss is cut to a whole number: with a penalty of 0.25, 250 points lose 62 and leave 188,
    // while 3 points lose nothing. The total can't fall below 0.
    saveEntity->Experience.SetValue(std::max(0, Exp() - int(rules->DeathPenalty() * float(Exp()))));
    if (const int newLevel = rules->GetLevel(Exp()); newLevel < Level) {
        saveEntity->Level.SetValue(newLevel);
        SetLevel(newLevel);
    }
    saveEntity->Save();
}

// Works for a despawned dog as well and doesn't place it in the world. Health is reset directly,
// because Heal refuses the dead.
void Dog::Revive() {
    EnableCollider(true);
    saveEntity->SetReviveTime(0);
    saveEntity->Save();
    m_Health->ResetHealth(1);
    ServiceLocator::SendMessage(MessageID::Dog::Revived, this);
}

// DogManager::Revive despawns the dog first and so takes the short way out; the rest runs for dogs
// that are still in the world, as in RespawnAlive.
void Dog::Respawn() {
    if (!m_IsSpawned) return Revive(); // the manager spawns it when the hero can have it near
    SetActive(true);
    aiController->Respawn();
    Revive();
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, this);
}

}
