/*
 * Switches helicopters on and off along a set of splines, depending on the player's stars and his
 * distance. The base class collects the routes at start and checks them about once a second,
 * moving each from Inactive through Activating, while its helicopter loads, to Active, and back.
 * The two final classes supply the differences: how a route's centre is found, whether near or far
 * routes are wanted, and how a loaded helicopter is launched. Updates begin with the first player
 * spawn.
 */
#include "world/vehicles/aircraft/HelicopterAIManager.h"
#include "engine/core/Describe.h"
#include "engine/splines/SplineFollower.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/vehicles/aircraft/HelicopterAI.h"

ENGINE_DESCRIBE(App::HelicopterRoutesManager) {
    ENGINE_FIELD(m_HelicopterBlueprintRef);
    // Compared with a squared distance, which spares a square root. Enter the square of the range:
    // 10000 stands for 100 metres.
    ENGINE_FIELD(m_RangeSqr);
}
ENGINE_DESCRIBE(App::HelicopterAIManager) {}
ENGINE_DESCRIBE(App::AIHelicopterManager) {}

namespace App {

using engine::List, engine::Ref, engine::Vector3;

void HelicopterRoutesManager::OnInitialize() {
    List<Ref<engine::Spline>> splines;
    Sceneling()->FindAllInChildren(splines, true);
    for (const auto& spline : splines) {
        HelicopterData route;
        route.Spline = spline;
        // Runs before the spline's object is switched off and before the route is copied into the
        // list, so whatever the subclass writes to it is kept.
        SetUpRoute(route);
        spline->Sceneling()->SetActive(false);
        m_HeliData.Add(route);
    }
    m_CrimeManager = m_GameplayDirector->GetManager<CrimeManager>();
    ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &HelicopterRoutesManager::OnPlayerSpawned);
    ServiceLocator::SubscribeMessage(MessageID::Player::DiedLate, this, &HelicopterRoutesManager::OnPlayerDiedLate);
}

void HelicopterRoutesManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Spawned, this, &HelicopterRoutesManager::OnPlayerSpawned);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::DiedLate, this, &HelicopterRoutesManager::OnPlayerDiedLate);
    // Also ends loads still under way, since a route in Activating is not yet Inactive.
    for (HelicopterData& route : m_HeliData) Deactivate(route);
}

void HelicopterRoutesManager::Update(float deltaTime) {
    if ((m_CheckTimer -= deltaTime) > 0) return;
    m_CheckTimer = 1;
    const auto player = m_GameplayDirector->Player();
    // More than 2 means three stars or more. Losing the stars or dying makes this false, and the
    // next check then clears all routes, near and far alike.
    const bool isHunted = m_CrimeManager && m_CrimeManager->starCount > 2 && player && !player->Health()->Dead();
    for (int i = 0; i < m_HeliData.Count(); ++i) {
        HelicopterData& route = m_HeliData[i];
        // Center is tested before it is read, as it may be empty. Both calls are repeated on every
        // check and do nothing when the route is already in the wanted state.
        if (isHunted && route.Center &&
            IsRouteWanted((player->Position() - *route.Center).LengthSquared() < m_RangeSqr))
            Activate(i);
        else
            Deactivate(route);
    }
}

void HelicopterRoutesManager::Activate(int index) {
    constexpr Vector3 OutOfSight{-10000, 10000, -10000};
    HelicopterData& route = m_HeliData[index];
    if (route.State != RouteState::Inactive) return;
    // Set before the load begins, so the check a second later doesn't start another one for the
    // same route.
    route.State = RouteState::Activating;
    route.Handle = engine::Blueprint::InstantiateAsync(m_HelicopterBlueprintRef.address, this, OutOfSight, {});
    // The callback keeps the index and looks the route up again when the load ends. This relies on
    // the list not being changed after OnInitialize.
    route.Handle.Then(this, [this, index](const Ref<engine::Sceneling>& helicopter) {
        if (!helicopter) return;
        HelicopterData& loaded = m_HeliData[index];
        // The route may have been switched off while loading. The late helicopter is then
        // destroyed instead of launched.
        if (loaded.State != RouteState::Activating || !m_GameplayDirector) return helicopter->Destroy();
        // Switched on before Launch, because the spline's object has been inactive since
        // OnInitialize.
        loaded.Spline->Sceneling()->SetActive(true);
        Launch(loaded, helicopter);
        // Comes after Launch, so an Active route has already been through the subclass's setup.
        loaded.State = RouteState::Active;
    });
}

void HelicopterRoutesManager::Deactivate(HelicopterData& route) {
    // Stores Inactive and looks at the old state in one step, which makes repeated calls harmless.
    if (std::exchange(route.State, RouteState::Inactive) == RouteState::Inactive) return;
    // Set only by the attack helicopters' Launch; for the others it is empty and this step is
    // skipped. Despawn comes before the handle is released.
    if (const auto helicopter = std::exchange(route.HelicopterAI, {})) helicopter->Despawn();
    if (route.Spline) route.Spline->Sceneling()->SetActive(false);
    std::exchange(route.Handle, {}).Release();
}

void HelicopterAIManager::SetUpRoute(HelicopterData& route) {
    List<Ref<engine::SplinePoint>> points;
    route.Spline->Sceneling()->FindAllInChildren(points, true);
    Vector3 sum;
    for (const auto& point : points) sum += point->Sceneling()->Position();
    // The plain average of the points: with two of them at x 0 and x 200, the centre lies at x
    // 100. The test avoids a division by zero.
    if (!points.IsEmpty()) route.Center = sum / float(points.Count());
    route.Spline->SetEnabled(false);
}

void HelicopterAIManager::Launch(HelicopterData& route, const Ref<engine::Sceneling>& helicopter) {
    route.Spline->SetUpdatesInPhysicsStep(true);
    route.Spline->SetEnabled(true);
    route.HelicopterAI = helicopter->FindComponent<HelicopterAI>();
    // Initialize has to come first, as it finds the spline follower that Spawn uses.
    route.HelicopterAI->Initialize(m_GameplayDirector);
    route.HelicopterAI->Spawn(route.Spline);
}

void HelicopterAIManager::GetSpawnedHelicopters(List<Ref<HelicopterAI>>& result) const {
    for (const HelicopterData& route : m_HeliData)
        if (route.State == RouteState::Active && route.HelicopterAI) result.Add(route.HelicopterAI); // unless shot down
}

// The object's own position is used instead of an average, so these routes have a centre even
// without points.
void AIHelicopterManager::SetUpRoute(HelicopterData& route) { route.Center = route.Spline->Sceneling()->Position(); }

// Leaves route.HelicopterAI empty: the helicopter just follows its path, without Initialize or
// Spawn being called on any weapons.
void AIHelicopterManager::Launch(HelicopterData& route, const Ref<engine::Sceneling>& helicopter) {
    const auto follower = helicopter->FindComponent<engine::SplineFollower>();
    follower->SetSpline(route.Spline);
    follower->SetEnabled(true);
}

}
