/*
 * Tells weather managers when the player enters, stays in or leaves a zone of their type. Trigger
 * callbacks reach Report, which finds the player and calls SetPlayerInZone; that stores the state
 * and raises the event to which LoadWeatherZones subscribed the manager. OnDeinitialize ends the
 * subscriptions.
 */
#include "world/weather/WeatherManagerBase.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/PlayerAgent.h"

// RainAndDesert is 1 | 2 = 3, so WeatherTypeExt::IsSet accepts it for either single flag.
ENGINE_DESCRIBE_ENUM(App::Weathers::WeatherType) { type.values = {{"Rain", 1}, {"Desert", 2}, {"RainAndDesert", 3}}; }
ENGINE_DESCRIBE(App::Weathers::WeatherZone) { ENGINE_FIELD(m_WeatherType); }
ENGINE_DESCRIBE(App::Weathers::WeatherManagerBase) {}

namespace App::Weathers {

void WeatherZone::Report(const engine::Ref<engine::Collider>& other, bool isInside) {
    const auto player = other ? other->FindInParents<PlayerAgent>(true) : nullptr;
    if (!player) return;
    m_Player = player;
    SetPlayerInZone(isInside);
}

/// Who dies in the zone or drives away has no colliders that could leave it.
void WeatherZone::OnPhysicsStep(float) {
    if (!m_IsPlayerInZone || !m_Player) return;
    const auto position = m_Player->Position();
    // More than 2 units from the nearest point of the collider counts as outside. The cleared flag
    // then stops this check, so the exit is not raised again in each step.
    if (Distance(FindComponent<engine::Collider>()->ClosestPoint(position), position) > 2) SetPlayerInZone(false);
}

void WeatherZone::SetPlayerInZone(bool isInside) {
    m_IsPlayerInZone = isInside;
    m_OnTriggerAction.Raise(*this);
}

bool WeatherManagerBase::IsAllowedByQuality() const {
    return m_GameplayDirector && m_GameplayDirector->Saves() &&
           m_GameplayDirector->Saves()->settingsSave.graphicQuality > 0;
}

bool WeatherManagerBase::IsPlayerInWeatherZone() const {
    return std::ranges::any_of(m_WeatherZones, [](const auto& zone) { return zone && zone->IsPlayerInZone(); });
}

void WeatherManagerBase::OnInitialize() {
    if (IsAllowedByQuality())
        LoadWeatherZones();
    else
        Sceneling()->Destroy();
}

void WeatherManagerBase::LoadWeatherZones() {
    Sceneling()->FindAllInChildren(m_WeatherZones);
    // A Rain manager keeps a zone of value 3, as 3 & 1 is 1, and drops one of value 2, as 2 & 1 is
    // 0.
    m_WeatherZones.RemoveAll(
        [this](const auto& zone) { return !WeatherTypeExt::IsSet(zone->WeatherType(), WeatherType()); });
    for (const auto& zone : m_WeatherZones)
        zone->m_OnTriggerAction.AddUnique(this, &WeatherManagerBase::OnWeatherZoneAction);
}

void WeatherManagerBase::OnDeinitialize() {
    // The list is emptied first, so IsPlayerInWeatherZone answers false from here on.
    for (const auto& zone : std::exchange(m_WeatherZones, {}))
        if (zone) zone->m_OnTriggerAction.RemoveAll(this);
}

}
