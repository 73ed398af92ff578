#include "world/vehicles/traffic/DriverTemper.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/population/DestroySceneling.h"
#include "world/population/PlainView.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/RoadSeeker.h"

ENGINE_DESCRIBE(App::DriverTemper) {}

namespace App {

using engine::Ref;

constexpr float LookInterval = 0.5f; ///< seconds

static bool IsDrivenByAI(const VehicleComponents& vehicle) {
    return vehicle.driver && vehicle.vehicleModesHandler && vehicle.vehicleModesHandler->Mode() == VehicleMode::AI &&
           vehicle.health && !vehicle.health->Dead();
}

static bool IsInPursuit(const VehicleComponents& vehicle) {
    return vehicle.policeCarAI && vehicle.AIVehicleModesHandler &&
           vehicle.AIVehicleModesHandler->mode == AIVehicleMode::Navmesh;
}

static void ClearTheWay(const VehicleComponents& ride, const engine::List<Ref<VehicleComponents>>& vehicles);

void DriverTemper::OnFrame(float) {
    constexpr float Earshot = 16; // metres
    constexpr std::array ToRunner{70920, 70921, 70923, 71330, 71332, 71333, 71334, 71335};
    constexpr std::array ToDriver{70920, 70921, 70922, 70923, 71330, 71331, 71332, 71333, 71334, 71335, 71336, 71337};
    if (m_LookTimer.InProgress()) return;
    m_LookTimer.Run(LookInterval);
    const auto hero = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    const auto spawner = hero ? m_GameplayDirector->GetManager<VehicleSpawner>() : nullptr;
    if (!spawner) return;
    engine::List<Ref<VehicleComponents>> vehicles;
    spawner->GetSpawnedVehicles(vehicles);
    TowAway(vehicles);
    if (const auto ride = hero->GetVehicle()) ClearTheWay(*ride, vehicles);
    m_Waiting.RemoveAll([&](const Waiting& one) { return !one.vehicle || !IsHeldUpByHero(*one.vehicle); });
    for (const auto& vehicle : vehicles) {
        if (!vehicle || Distance(vehicle->Position(), hero->Position()) > Earshot || !IsDrivenByAI(*vehicle)) continue;
        if (IsInPursuit(*vehicle))
            Call(*vehicle, hero->GetVehicle() ? std::span<const int>(ToDriver) : ToRunner);
        else if (IsHeldUpByHero(*vehicle))
            Wait(vehicle);
    }
}

static bool IsHeldUpBy(const VehicleComponents& vehicle, engine::Vector3 obstacle, float ahead = 12) {
    constexpr float Standing = 1, Aside = 1.6f; // metres a second, metres
    if (!IsDrivenByAI(vehicle) || vehicle.Rigidbody()->Velocity().Length() > Standing) return false;
    const engine::Vector3 place = vehicle.Sceneling()->PointToLocal(obstacle);
    return place.z > 0 && place.z < ahead && std::abs(place.x) < Aside;
}

/// What the hero took and left behind, and what the police left once he is wanted no more. His own vehicles, and those
/// of a quest or a running job, wait for him.
static bool IsAbandoned(const VehicleComponents& vehicle, bool isWanted) {
    const auto despawner = vehicle.FindComponent<DestroySceneling>();
    const bool isLeft = vehicle.IsPlayerOwner || (vehicle.policeCarAI && !isWanted);
    return !vehicle.driver && !vehicle.passenger && isLeft && !vehicle.IsQuestLocked &&
           vehicle.SpawnReason == SpawnReason::NotSpecified && despawner && despawner->IsActive;
}

/// It stands across the lane before the other, who may already wait at the crossing before it.
static bool IsHeldUpBy(const VehicleComponents& vehicle, const VehicleComponents& obstacle) {
    constexpr float Step = 1, Ahead = 22; // metres
    const float halfLength = obstacle.NavmeshObstacle ? obstacle.NavmeshObstacle->Size().z / 2 : 0;
    for (float along = -halfLength; along <= halfLength; along += Step)
        if (IsHeldUpBy(vehicle, obstacle.Sceneling()->PointToWorld({0, 0, along}), Ahead)) return true;
    return false;
}

/// Nobody keeps the police, an ambulance or the fire brigade waiting at a crossing.
static void ClearTheWay(const VehicleComponents& ride, const engine::List<Ref<VehicleComponents>>& vehicles) {
    constexpr float Ahead = 45, Aside = 4, Heading = 50; // metres, degrees
    if (!ride.policeCarAI && !ride.ambulanceAI && !ride.fireTruckAI) return;
    for (const auto& vehicle : vehicles) {
        if (!vehicle || !vehicle->roadSeeker || !IsDrivenByAI(*vehicle)) continue;
        const engine::Vector3 place = ride.Sceneling()->PointToLocal(vehicle->Position());
        if (place.z > 0 && place.z < Ahead && std::abs(place.x) < Aside &&
            Angle(ride.Sceneling()->Forward(), vehicle->Sceneling()->Forward()) < Heading)
            vehicle->roadSeeker->ClaimCrossing();
    }
}

/// Traffic finds its way round a car, but hardly round a bus.
void DriverTemper::TowAway(const engine::List<Ref<VehicleComponents>>& vehicles) {
    constexpr float Patience = 15, HalfLength = 4; // seconds, metres
    const auto crimes = m_GameplayDirector->GetManager<CrimeManager>();
    const bool isWanted = crimes && crimes->StarCount() > 0;
    for (const auto& left : vehicles) {
        if (!left || !IsAbandoned(*left, isWanted)) continue;
        Waiting* one = m_Obstacles.Find([&](const Waiting& each) { return each.vehicle == left; });
        if (!vehicles.Find([&](const auto& each) { return each && IsHeldUpBy(*each, *left); })) continue;
        if (!one) one = &m_Obstacles.Add({left});
        one->seconds += LookInterval;
    }
    m_Obstacles.RemoveAll([](const Waiting& one) { return !one.vehicle || one.vehicle->driver; });
    const auto towed = m_Obstacles.Find([this](const Waiting& one) {
        return one.seconds > Patience && !IsInPlainView(m_GameplayDirector, one.vehicle->Position(), HalfLength);
    });
    if (towed) towed->vehicle->Despawn();
}

/// Before the end of its lane.
static bool IsAtRedLight(const VehicleComponents& vehicle) {
    const auto seeker = vehicle.roadSeeker;
    const auto next = seeker && seeker->IsOnLastSegment() ? seeker->NextRoute() : nullptr;
    return next && (next->signal == Signal::Red || next->signal == Signal::Amber);
}

/// He stands in its lane, with or without a vehicle of his own.
bool DriverTemper::IsHeldUpByHero(const VehicleComponents& vehicle) const {
    constexpr float Standing = 1; // metres a second
    const auto hero = m_GameplayDirector->Player();
    const auto ride = hero->GetVehicle();
    const auto body = ride ? ride->Rigidbody() : hero->Rigidbody();
    return (!body || body->Velocity().Length() < Standing) && IsHeldUpBy(vehicle, hero->Position()) &&
           !(ride && IsAtRedLight(vehicle));
}

void DriverTemper::Wait(const Ref<VehicleComponents>& vehicle) {
    constexpr float Patience = 2.5f, Between = 4; // seconds
    Waiting* one = m_Waiting.Find([&](const Waiting& each) { return each.vehicle == vehicle; });
    if (!one) one = &m_Waiting.Add({vehicle});
    one->seconds += LookInterval;
    if (one->seconds < Patience + Between * float(one->honks)) return;
    Honk(*vehicle);
    constexpr std::array Impatient{70900, 70901, 70902, 70903, 70904};
    if (++one->honks >= 2) Call(*vehicle, Impatient);
}

void DriverTemper::OnBumped(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle || !IsDrivenByAI(*vehicle)) return;
    constexpr std::array Officers{70930, 70931, 70932, 71390, 71391, 71392};
    constexpr std::array Others{70910, 70911, 70912, 70913, 70914};
    const bool isPolice = bool(vehicle->policeCarAI);
    if (!isPolice) Honk(*vehicle);
    Call(*vehicle, isPolice ? std::span<const int>(Officers) : Others);
}

void DriverTemper::Call(const VehicleComponents& vehicle, std::span<const int> texts) {
    constexpr float Silence = 7; // seconds
    if (m_SilenceTimer.InProgress()) return;
    m_SilenceTimer.Run(Silence);
    constexpr double Memory = 60; // seconds
    Speech::SayNext(vehicle.driver, texts, Memory);
}

void DriverTemper::Honk(const VehicleComponents& vehicle) {
    const auto sounds = vehicle.FindInChildren<CarSounds>();
    if (sounds && sounds->horn && !sounds->horn->IsPlaying()) sounds->horn->Play();
}

}
