/*
 * Starts a scenery flight while the player is inside the box and no other is under way. Update
 * runs the timer and calls RunTraffic, which picks a route and loads an airplane for it; the route
 * flies it and reports back through OnAirTrafficFinished, which sets the next pause. activeTraffic
 * is set from the start of the load and keeps a second flight from starting. Leaving the box, or a
 * quest becoming active, ends the flight by force.
 */
#include "world/vehicles/aircraft/traffic/AirTrafficManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/aircraft/traffic/AirplaneAIController.h"

ENGINE_DESCRIBE(App::AirTrafficManager) {
    ENGINE_FIELD(airplanes);
    ENGINE_FIELD(activationBounds);
    ENGINE_FIELD(startAfterZoneEnter);
    ENGINE_FIELD(nextTrafficStart);
}

namespace App {

using engine::List, engine::Ref;

void AirTrafficManager::OnInitialize() {
    List<Ref<AirTraffic>> routes;
    Sceneling()->FindAllInChildren(routes);
    for (const auto& route : routes) {
        route->Initalize(m_GameplayDirector, [this](const auto& finished) { OnAirTrafficFinished(finished); });
        (route.As<FlybyAirTraffic>() ? fallbackTraffics : commonTraffics).Add(route);
    }
    ServiceLocator::SubscribeMessage(MessageID::Quest::QuestActivated, this, &AirTrafficManager::OnQuestActivated);
    ServiceLocator::SubscribeMessage(MessageID::Quest::QuestDeactivated, this, &AirTrafficManager::OnQuestDeactivated);
}

void AirTrafficManager::OnDeinitialize() {
    StopCurrentTrafic(true);
    StopAllTraffics();
    ServiceLocator::UnsubscribeMessage(MessageID::Quest::QuestActivated, this, &AirTrafficManager::OnQuestActivated);
    ServiceLocator::UnsubscribeMessage(MessageID::Quest::QuestDeactivated, this,
                                       &AirTrafficManager::OnQuestDeactivated);
}

// The timer and isActive stay as they are, so Update goes on from them after the reset.
void AirTrafficManager::ForceStopAll() {
    StopCurrentTrafic(true);
    StopAllTraffics();
    isForceStopped = true;
}

void AirTrafficManager::StopCurrentTrafic(bool force) {
    // The load goes first, as its handler calls Run on activeTraffic, which is empty after the
    // next line.
    std::exchange(m_Load, {}).Release();
    if (const auto route = std::exchange(activeTraffic, {})) route->Stop(force);
}

// Also reaches a route that is no longer active but still has its airplane, as after
// StopCurrentTrafic(false).
void AirTrafficManager::StopAllTraffics() {
    for (const auto* routes : {&commonTraffics, &fallbackTraffics})
        for (const auto& route : *routes)
            if (route) route->Stop(true);
}

void AirTrafficManager::Update(float) {
    if (isForceStopped) return;
    const auto player = m_GameplayDirector->Player();
    // Without a player this counts as outside.
    const bool isInside = player && activationBounds.Bounds().Contains(player->Position() - Position());
    // The exchange gives the previous value, so the block runs just on the update in which the
    // player leaves.
    if (std::exchange(isActive, isInside) && !isInside) {
        timer.Stop();
        StopCurrentTrafic(true);
    }
    if (!isActive || activeTraffic) return;
    // After a flight the timer already runs with the longer pause, so the entry delay applies when
    // it is stopped.
    if (!timer.Running()) timer.Run(startAfterZoneEnter.GetRandomValue());
    if (timer.Done()) RunTraffic();
}

void AirTrafficManager::RunTraffic() {
    const auto pickReady = [](List<Ref<AirTraffic>>& routes) {
        // Shuffling makes the first ready route a random one.
        Shuffle(routes);
        const auto* ready = routes.Find([](const auto& route) { return route->IsReady(); });
        return ready ? *ready : Ref<AirTraffic>();
    };
    Ref<AirTraffic> route = pickReady(commonTraffics);
    if (!route) route = pickReady(fallbackTraffics);
    const auto settings = VehicleSpawnerBase::FindSettings(GetRandomElement(airplanes));
    timer.Run(CHECK_AVAILABILITY_INTERVAL); // counts only if no flight comes of this
    if (!route || !settings || settings->Category() != VehicleCategory::AirplaneAI) return;

    // Set before the load, so that Update does not start another flight while this one is loading.
    activeTraffic = route;
    m_Load = engine::Blueprint::InstantiateAsync(settings->BlueprintReference().address, this);
    m_Load.Then(this, [this](const Ref<engine::Sceneling>& object) {
        m_Load = {};
        if (!object) return StopCurrentTrafic(true);
        const auto airplane = object->FindComponent<AirplaneAIController>();
        // Has to precede Run, which uses the follower that is found here.
        airplane->Initialize([](const auto& despawned) { despawned->Sceneling()->Destroy(); });
        activeTraffic->Run(airplane);
    });
}

void AirTrafficManager::OnAirTrafficFinished(const Ref<AirTraffic>& traffic) {
    // The route has already despawned its airplane, so no force is needed; the call lets it reset
    // through OnStop.
    traffic->Stop(false);
    activeTraffic = {};
    timer.Run(nextTrafficStart.GetRandomValue());
}

}
