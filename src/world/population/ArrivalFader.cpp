/*
 * Sets how solid each spawned person and vehicle looks, once a frame. OnLateFrame advances a round
 * number, notes where the camera is and hands the people, then the vehicles, to Show. Show keeps
 * one record per object id, lets its density grow with time and lowers the shown value when the
 * despawner is about to act. Records that the round did not touch are erased at its end. Density
 * only reads what the last round stored.
 */
#include "world/population/ArrivalFader.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "world/characters/EnemyAgent.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::ArrivalFader) {}

namespace App {

using engine::Ref;

void ArrivalFader::OnInitialized() {
    m_People = m_GameplayDirector->GetManager<HumanSpawner>();
    m_Vehicles = m_GameplayDirector->GetManager<VehicleSpawner>();
}

/// Late, when all who come in this frame are there.
void ArrivalFader::OnLateFrame(float seconds) {
    if (!m_GameplayDirector || !m_People || !m_Vehicles) return;
    ++m_Round;
    const auto loading = LoadingScreen::Instance();
    m_IsCovered = loading && loading->Sceneling()->IsActive();
    if (const auto camera = m_GameplayDirector->Camera()) m_Eye = camera->Sceneling()->Position();
    for (const auto& one : m_People->SpawnedEnemies())
        if (one) Show(one->Component::Sceneling(), seconds, bool(one->GetVehicle()));
    m_Out.Clear();
    m_Vehicles->GetSpawnedVehicles(m_Out);
    for (const auto& vehicle : m_Out) Show(vehicle->Sceneling(), seconds);
    // Whoever is no longer spawned was not stamped with this round. Forgetting him makes him new
    // again if his id returns.
    std::erase_if(m_Known, [this](const auto& entry) { return entry.second.round != m_Round; });
}

float ArrivalFader::Density(const engine::Sceneling& object) const {
    const auto known = m_Known.find(object.Id());
    // An id alone is not enough: a pooled object in a new life counts as unseen until Show has met
    // it.
    return known != m_Known.end() && known->second.life == object.Life() ? known->second.shown : 0;
}

/// Whoever is inside a vehicle fades with it, and gets out solid.
void ArrivalFader::Show(const Ref<engine::Sceneling>& object, float seconds, bool isInside) {
    constexpr float LastMetres = 4;
    const float duration = Veil::ArrivalTime(Distance(object->Position(), m_Eye));
    Known& one = m_Known[object->Id()];
    if (one.round < 0) one.despawner = object->FindComponent<DestroySceneling>();
    const bool isNew = one.round < 0 || one.life != object->Life();
    one.life = object->Life();
    one.round = m_Round;
    if (isInside || m_IsCovered)
        one.density = 1;
    else if (isNew)
        one.density = 0;
    else if (one.density < 1)
        one.density = std::min(one.density + seconds / duration, 1.0f);
    one.shown = one.density;
    // The smallest of the three wins: with density 1, plenty of seconds and 1 metre of the last 4
    // left, 0.25 is shown. The density itself stays, so he is solid again when the player comes
    // closer.
    if (one.despawner && !isInside)
        one.shown = engine::Clamp01(std::min({one.density, one.despawner->DistanceLeft() / LastMetres,
                                              one.despawner->SecondsLeft() / Veil::DepartureTime}));
    one.veil.Show(object, one.shown);
}

}
