/*
 * Keeps a fixed pool of spike traps, built once in the constructor and reused after that. Laying
 * one takes the first trap whose `IsSpawned` is unset, so the traps themselves hold the only
 * record of what is in use.
 */
#include "world/population/SpikeTrapsSpawner.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/vehicles/traffic/CarAI.h"

namespace App {

using engine::Ref;

SpikeTrapsSpawner::SpikeTrapsSpawner(const Ref<GameplayDirector>& director, std::string partBlueprint,
                                     const Ref<engine::Blueprint>& triggerBlueprint)
    : m_trapPartBlueprint(std::move(partBlueprint)) {
    while (m_traps.Count() < 10) {
        const auto object = engine::Sceneling::Create("SpikeTrap", director->Sceneling());
        const auto trap = m_traps.Add(object->AddComponent<SpikeTrap>());
        // The trap is in the list already, so the loop still ends without a blueprint; its traps
        // then go without `Initialize`.
        if (!triggerBlueprint) continue;
        const auto trigger = triggerBlueprint->Instantiate(object);
        trigger->SetActive(false);
        trap->Initialize(trigger->FindComponent<DestroyWheelsTrigger>());
    }
    ServiceLocator::SubscribeMessage(MessageID::Crime::Removed, this, &SpikeTrapsSpawner::OnCrimeRemoved);
}

int SpikeTrapsSpawner::CurrentActiveTrapsCount() const {
    return int(std::ranges::count_if(m_traps, [](const auto& trap) { return trap && trap->IsSpawned; }));
}

bool SpikeTrapsSpawner::TrySpawnTrap(const Ref<RoadSegment>& segment) {
    // Points at the list's element, or is null when no trap is free.
    const auto* free = m_traps.Find([](const auto& trap) { return trap && !trap->IsSpawned; });
    if (free) (*free)->SpawnTrap(segment, m_trapPartBlueprint);
    return free;
}

void SpikeTrapsSpawner::DespawnAllTraps() {
    // Idle traps get the call too, so `DespawnTrap` must bear it.
    for (const auto& trap : m_traps)
        if (trap) trap->DespawnTrap();
}

void SpikeTrapsSpawner::Deinitialize() {
    DespawnAllTraps();
    ServiceLocator::UnsubscribeMessage(MessageID::Crime::Removed, this, &SpikeTrapsSpawner::OnCrimeRemoved);
}

// Both payloads are ignored: whichever crime is removed, all traps go.
void SpikeTrapsSpawner::OnCrimeRemoved(const engine::Payload&, const engine::Payload&) { DespawnAllTraps(); }

}
