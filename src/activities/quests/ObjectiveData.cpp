/*
 * Keeps what the steps of a quest share: vehicles in slots by key, one NPC and a list of enemies,
 * each with an optional marker above it. Whoever enters is watched for death and despawn, and
 * leaving undoes those subscriptions and the marker. The active objective calls Update each frame,
 * which hangs or removes the markers of vehicles and the NPC to fit the moment. Cleaning a slot
 * comes before despawning its content, so the data does not react to despawns it causes itself.
 */
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/GameplayObjective.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

using engine::Ref, engine::Vector3;

namespace {

constexpr float VehicleArrowHeight = 2, PersonMarkHeight = 2.25f; ///< metres

Ref<GameplayEffect> HangMarker(const Ref<GameplayEffect>& marker, const Ref<engine::Sceneling>& host, float height) {
    if (!marker) return {};
    marker->Activate(Vector3::Up * height, host, true);
    marker->Sceneling()->SetLocalRotation({});
    return marker;
}

/// A marker returns to its pool by itself when its host is deactivated, and may have another owner by now.
void RemoveMarker(Ref<GameplayEffect>& slot, const Ref<engine::Component>& host) {
    // The slot is emptied in any case, but the marker is switched off only while it still hangs on
    // this host.
    const auto marker = std::exchange(slot, {});
    if (marker && host && marker->Sceneling()->Parent() == host->Sceneling()) marker->Deactivate();
}

}

// Whatever the slot held is released first and both flags fall back to false. An empty reference
// therefore just clears the slot.
void ObjectiveVehicleData::SetData(const Ref<App::VehicleComponents>& newVehicle, bool destroyerEnabled) {
    const auto vehicle = newVehicle; // it may be our own field
    ClearData();
    if (!(m_Vehicle = vehicle)) return;
    _health = vehicle->Health() ? vehicle->Health() : vehicle->FindComponent<Health>();
    if (_health) _health->OnDie().AddUnique(this, &ObjectiveVehicleData::OnVehicleDestroyed);
    vehicle->Despawned().AddUnique(this, &ObjectiveVehicleData::OnVehicleDespawned);
    _destroyer = vehicle->FindComponent<DestroySceneling>();
    SetDestroyedEnabledState(destroyerEnabled);
    vehicle->SetIsQuestLocked(true);
}

void ObjectiveVehicleData::ClearData() {
    if (_health) _health->OnDie().RemoveAll(this);
    // This needs the vehicle as the marker's host, so it must run before the field is emptied.
    RemoveMarker(_highlightEffect, m_Vehicle);
    if (m_Vehicle) {
        m_Vehicle->Despawned().RemoveAll(this);
        m_Vehicle->SetIsQuestLocked(false);
    }
    // The destroyer is forgotten without being switched on again. Callers that want it active must
    // do that before ClearData, as RemoveKey and CleanVehicles do.
    _destroyer = {};
    _health = {};
    m_Vehicle = {};
    IsKilled = m_IsLost = false;
}

void ObjectiveVehicleData::SetDestroyedEnabledState(bool isEnabled) const {
    if (_destroyer) _destroyer->IsActive = isEnabled;
}

// The wreck stays in the slot until it despawns. The flag is set before the message, so listeners
// already see it.
void ObjectiveVehicleData::OnVehicleDestroyed() {
    _health->OnDie().RemoveAll(this);
    m_Vehicle->SetIsQuestLocked(false);
    IsKilled = true;
    ServiceLocator::SendMessage(MessageID::Quest::QuestVehicleDestroyed, this);
}

void ObjectiveVehicleData::OnVehicleDespawned() {
    // ClearData resets the flag, but a loss should still tell how it came about: a wreck that
    // despawns ends as killed and lost, an intact vehicle as lost only.
    const bool wasKilled = IsKilled;
    ClearData();
    IsKilled = wasKilled;
    m_IsLost = true;
}

bool ObjectiveVehicleData::HaveDrive() const { return m_Vehicle && m_Vehicle->driver; }
bool ObjectiveVehicleData::IsDriver(const Ref<engine::Sceneling>& character) const {
    return HaveDrive() && m_Vehicle->driver == character;
}
bool ObjectiveVehicleData::InRange(Vector3 position, float range) const {
    return m_Vehicle && Distance(m_Vehicle->Position(), position) < range;
}
// Call it only while the slot holds a vehicle; InRange, by contrast, answers false for an empty
// one.
Vector3 ObjectiveVehicleData::GetNavigationPosition() const { return m_Vehicle->Position(); }

void ObjectiveVehicleData::Update(GameplayObjective& objective) {
    if (!m_Vehicle) return;
    const auto player = objective.Player();
    if (!player) return engine::Log::Error("Player is NULL! This should not happen.");
    const auto& effects = objective.EffectManager();
    // Checked anew each frame, so the arrow goes when the player takes the wheel and returns when
    // he leaves it. A filled marker slot keeps a second arrow from being hung.
    if (!objective.HighlightEffectVisible() || IsKilled || IsDriver(player->Sceneling()))
        RemoveMarker(_highlightEffect, m_Vehicle);
    else if (!_highlightEffect && effects)
        _highlightEffect =
            HangMarker(effects->GetEffect(effects->arrowEffectBlueprint), m_Vehicle->Sceneling(), VehicleArrowHeight);
}

void VehicleDataStorage::SetValue(const std::string& key, const Ref<VehicleComponents>& vehicle) {
    // An existing slot is reused, and the pointer keeps its address when the container grows, so
    // references to a slot outlast a change of vehicle.
    if (!HasKey(key)) _data.emplace_back(key, std::make_unique<ObjectiveVehicleData>());
    GetValue(key)->SetData(vehicle, false);
    OnChanged.Raise(key);
}

void VehicleDataStorage::RemoveKey(const std::string& key) {
    const auto slot = GetValue(key);
    if (!slot) return;
    // This must precede ClearData, which drops the destroyer.
    slot->SetDestroyedEnabledState(true);
    slot->ClearData();
    std::erase_if(_data, [&](const auto& entry) { return entry.first == key; });
    OnChanged.Raise(key);
}

Ref<ObjectiveVehicleData> VehicleDataStorage::GetValue(const std::string& key) const {
    for (const auto& [name, slot] : _data)
        if (name == key) return slot.get();
    return {};
}

bool VehicleDataStorage::ContainsVehicleComponents(const Ref<VehicleComponents>& vehicle) const {
    // Empty slots hold no vehicle, and would match an empty argument without the first test.
    return vehicle &&
           std::ranges::any_of(_data, [&](const auto& entry) { return entry.second->VehicleComponents() == vehicle; });
}

engine::List<Ref<ObjectiveVehicleData>> VehicleDataStorage::Slots() const {
    // The list is built anew, so adding or removing keys does not disturb a loop over it.
    engine::List<Ref<ObjectiveVehicleData>> slots;
    for (const auto& entry : _data) slots.Add(entry.second.get());
    return slots;
}

void VehicleDataStorage::Update(GameplayObjective& objective) const {
    for (const auto& entry : _data) entry.second->Update(objective);
}

ObjectiveData::ObjectiveData() {
    UsedVehicle();
    FollowedVehicle();
}

ObjectiveVehicleData& ObjectiveData::Slot(const std::string& key) {
    // A missing key gets an empty slot, which also raises OnChanged; the dereference below then
    // always finds one.
    if (!VehicleValues.HasKey(key)) VehicleValues.SetValue(key, {});
    return *VehicleValues.GetValue(key);
}

void ObjectiveData::SetNPC(const Ref<Agent>& newAgent) {
    const auto agent = newAgent; // it may be our own field
    // The former NPC is released before the new one is watched. An empty reference ends here and
    // leaves the slot empty, while a real one must have health.
    CleanNPC();
    if (!(npc = agent)) return;
    npc->Health()->OnDie().AddUnique(this, &ObjectiveData::OnNPCKilled);
    npc->Despawned().AddUnique(this, &ObjectiveData::CleanNPC);
}

void ObjectiveData::CleanNPC() {
    if (npc) {
        npc->Health()->OnDie().Remove(this, &ObjectiveData::OnNPCKilled);
        npc->Despawned().Remove(this, &ObjectiveData::CleanNPC);
    }
    RemoveMarker(NPCMark, npc);
    npc = {};
    // This also runs when he despawns, so his death is forgotten with him, whereas a vehicle slot
    // keeps its flag.
    IsNPCKilled = false;
}

// The message goes out twice: first with the victim, before the flag is updated, then without him,
// once it is. The local reference keeps him at hand if a listener empties or refills the slot in
// between; the flag then stays false, as it would speak of somebody else.
void ObjectiveData::OnNPCKilled() {
    const auto victim = npc;
    victim->Health()->OnDie().Remove(this, &ObjectiveData::OnNPCKilled);
    ServiceLocator::SendMessage(MessageID::Quest::QuestNPCKilled, this, victim);
    IsNPCKilled = npc == victim; // a listener may have cleaned the slot
    ServiceLocator::SendMessage(MessageID::Quest::QuestNPCKilled, this);
}

void ObjectiveData::AddEnemy(const Ref<EnemyAgent>& enemy, const Ref<GameplayEffect>& mark) {
    // An enemy already on the list keeps his first mark. The new one is switched off, since no
    // record would own it.
    if (enemies.Find([&](const EnemyData& record) { return record.Enemy == enemy; })) {
        if (mark) mark->Deactivate();
        return;
    }
    enemy->Health()->OnDie().AddUnique(this, &ObjectiveData::ReleaseLostEnemies);
    enemy->Despawned().AddUnique(this, &ObjectiveData::ReleaseLostEnemies);
    enemies.Add({enemy, HangMarker(mark, enemy->Sceneling(), PersonMarkHeight)});
}

Ref<EnemyAgent> ObjectiveData::ReleaseEnemy(int index) {
    // The record is copied because removal destroys the entry. It leaves the list before its
    // marker and subscriptions are undone. The result is empty if the enemy no longer exists.
    EnemyData record = enemies[index];
    enemies.RemoveAt(index);
    RemoveMarker(record.Mark, record.Enemy);
    if (record.Enemy) {
        record.Enemy->Health()->OnDie().Remove(this, &ObjectiveData::ReleaseLostEnemies);
        record.Enemy->Despawned().Remove(this, &ObjectiveData::ReleaseLostEnemies);
    }
    return record.Enemy;
}

// The events do not say who was lost, so the whole list is checked. Going backwards keeps the
// indices valid: if the second of three goes, the third moves to index 1, but has been checked
// already, and index 0 comes next.
void ObjectiveData::ReleaseLostEnemies() {
    for (int i = enemies.Count(); i-- > 0;) {
        if (const auto& recorded = enemies[i].Enemy; recorded && recorded->IsAlive() && recorded->IsSpawned()) continue;
        if (const auto enemy = ReleaseEnemy(i)) {
            // These two entries tied him to the quest, and must not stay on an enemy it no longer
            // tracks.
            enemy->Blackboard()->ResetToDefault(EnemyBlackboardKey::IgnoreDespawnDistance);
            enemy->Blackboard()->ResetToDefault(EnemyBlackboardKey::QuestID);
        }
    }
}

void ObjectiveData::CleanEnemies() {
    // The count is read again each round, as a despawn may change the list. ReleaseEnemy has
    // unsubscribed by then, so ReleaseLostEnemies is not called for this enemy.
    while (!enemies.IsEmpty())
        if (const auto enemy = ReleaseEnemy(enemies.Count() - 1); enemy && enemy->IsSpawned())
            ServiceLocator::Get<HumanSpawner>()->Despawn(enemy, false);
}

void ObjectiveData::CleanVehicles(bool despawn) {
    ++m_VehicleGeneration;
    for (const auto& slot : VehicleValues.Slots()) {
        if (!slot) continue;
        // Taken before ClearData empties the slot. The slots and their keys remain, and since the
        // despawn below is no longer heard, they do not count as lost.
        const auto vehicle = slot->VehicleComponents();
        slot->SetDestroyedEnabledState(true);
        slot->ClearData();
        if (!vehicle) continue;
        // Taxi work is switched on again whether or not the vehicle is to despawn.
        if (const auto job = vehicle->GetVehicleComponent<TaxiDispatching>()) job->SetEnabled(true);
        if (!despawn) continue;
        vehicle->KickOffCurrentDriver(true, false);
        vehicle->Despawn();
    }
}

void ObjectiveData::CleanAll(bool despawnVehicles) {
    CleanVehicles(despawnVehicles);
    CleanNPC();
    CleanEnemies();
}

void ObjectiveData::Update(GameplayObjective& objective) {
    // Vehicles come before the test for an NPC, so their arrows work without one.
    VehicleValues.Update(objective);
    if (!npc) return;
    const auto& vehicle = UsedVehicle().VehicleComponents();
    const auto& effects = objective.EffectManager();
    // His mark goes when he is dead or rides as passenger in the used vehicle, and is hung again
    // once he gets out alive.
    if (IsNPCKilled || (vehicle && vehicle->passenger == npc->Sceneling()))
        RemoveMarker(NPCMark, npc);
    else if (!NPCMark && effects)
        NPCMark = HangMarker(effects->GetEffect(effects->npcMarkEffectBlueprint), npc->Sceneling(), PersonMarkHeight);
}

}
