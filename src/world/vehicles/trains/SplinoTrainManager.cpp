/*
 * Drives a whole train from one speed value. Initialize lays the cars out from the head backwards
 * and sets isSetup, without which OnFrame moves nothing. Each frame the levers of the active
 * locomotive change the speed, which is then passed to the cars. About once a second the distance
 * to the player decides what is shown, and wagons that have drifted are put back in line. The
 * death of any car sets Stopping, which holds the full brake on; dead cars leave the list later
 * through DespawnCar.
 */
#include "world/vehicles/trains/SplinoTrainManager.h"
#include "engine/core/Describe.h"
#include "engine/render/MeshRenderer.h"
#include "engine/splines/SplineFollower.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trains/TrainBumper.h"

ENGINE_DESCRIBE(App::SplinoTrainManager) {
    ENGINE_FIELD(MainTrainController);
    ENGINE_FIELD(SecondaryTrainController);
    ENGINE_FIELD(Spline);
    ENGINE_FIELD(MaxSpeed);
    ENGINE_FIELD(AccelerationSpeed);
    ENGINE_FIELD(BrakeSpeed);
    ENGINE_FIELD(SplinePosition);
    ENGINE_FIELD(CarSize);
    ENGINE_FIELD(AxisDistance);
    ENGINE_FIELD(CarGap);
    ENGINE_FIELD(Limit);
    ENGINE_FIELD(LOD1Distance);
    ENGINE_FIELD(LOD2Distance);
    ENGINE_FIELD(LOD1Distance_Wagon);
    ENGINE_FIELD(LOD2Distance_Wagon);
    ENGINE_FIELD(LowQuality_LODMultiplier);
    ENGINE_FIELD(MediumQuality_LODMultiplier);
    ENGINE_FIELD(HighQuality_LODMultiplier);
    ENGINE_FIELD(VeryHighQuality_LODMultiplier);
    ENGINE_FIELD(m_MapMarker);
    // Registered by hand because the field name differs from the member's.
    type.Field("Cars", &SplinoTrainManager::m_Cars);
}

namespace App {

using engine::Ref;

static constexpr float HaltSpeed = 0.5f; ///< metres per second below which the full brake stops it at once

void SplinoTrainManager::OnInitialize() {
    // Disabling the object clears isSetup, so the cars are laid out afresh the next time this
    // runs.
    if (isSetup || !Spline) return;
    Initialize();
    CloseGaps(Limit);
}

void SplinoTrainManager::Initialize() {
    if (!Spline) return;
    // Positions are car centres. With the default sizes the first car lies at 0 - 10 / 2 = -5 and
    // a second at -5 - 13 - 1 = -19.
    float position = SplinePosition - CarSize / 2;
    for (const Car& car : m_Cars) {
        // Setup stores the train in the car, and SetPosition reads AxisDistance from it.
        car->Setup(this);
        car->Health->OnDie().AddUnique(this, &SplinoTrainManager::WagoonDied);
        car->SetPosition(position);
        position -= car->Size + CarGap;
    }
    isSetup = true;
    lodCheckTimer.Run(1);
    const std::array multipliers{LowQuality_LODMultiplier, MediumQuality_LODMultiplier, HighQuality_LODMultiplier,
                                 VeryHighQuality_LODMultiplier};
    // Clamped so that a saved quality outside the table still picks one of its four entries.
    currentQualityMultiplier =
        multipliers[std::clamp(int(m_GameplayDirector->Saves()->settingsSave.graphicQuality), 0, 3)];
    bumpers.Clear();
    Sceneling()->FindAllInChildren(bumpers);
}

/// Puts each wagon behind the car before it, unless it is within `limit` metres of there.
void SplinoTrainManager::CloseGaps(float limit) {
    for (int i = 1; i < m_Cars.Count(); ++i) {
        const float position = m_Cars[i - 1]->Position() - m_Cars[i - 1]->Size - CarGap;
        if (std::abs(position - m_Cars[i]->Position()) >= limit) m_Cars[i]->SetPosition(position);
    }
}

float SplinoTrainManager::BrakingDistance() const {
    // The full brake takes off BrakeSpeed times the speed per second, so the distance is the speed
    // lost divided by BrakeSpeed. From 20 m/s with BrakeSpeed 2 that is (20 - 0.5) / 2 = 9.75
    // metres.
    return BrakeSpeed > 0 ? std::max(speed - HaltSpeed, 0.0f) / BrakeSpeed : 0;
}

void SplinoTrainManager::OnFrame(float deltaTime) {
    // Comes first, since the code below uses the cars without testing them for null.
    m_Cars.RemoveAll([](const Car& car) { return !car; });
    if (m_MapMarker) {
        const bool isOnTrack = isSetup && m_Cars.Find([](const Car& car) { return !car->Health->Dead(); });
        if (isOnTrack) m_MapMarker->SetPosition(m_Cars[0]->Sceneling()->Position());
        m_MapMarker->SetActive(isOnTrack);
    }
    const auto controller = isReversed && SecondaryTrainController ? SecondaryTrainController : MainTrainController;
    // Wagons that have lost their locomotive still come to a halt.
    if (!isSetup || (!controller && !Stopping)) return;
    // Without a controller this is reached only while Stopping, so the brake is 1 and the null
    // controller is not read.
    const float throttle = controller ? controller->Throttle() : 0, brake = Stopping ? 1 : controller->Brake();
    // The throttle sets both the target and the pace, so at zero throttle the speed is left alone.
    // At half throttle, from rest, with MaxSpeed 20, AccelerationSpeed 2 and a frame of 0.02 s,
    // the train gains 10 * 0.02 = 0.2 m/s.
    speed = engine::Lerp(speed, Stopping ? 0 : throttle * MaxSpeed, deltaTime * AccelerationSpeed * throttle);
    speed = engine::Lerp(speed, 1 - brake, deltaTime * BrakeSpeed * brake);
    // Closing a share of the gap each frame only creeps towards zero, so the last bit is cut off.
    if (speed < HaltSpeed && brake >= 1) speed = 0;
    for (const Car& car : m_Cars) car->UpdateSpeed();
    if (!lodCheckTimer.Done()) return;
    lodCheckTimer.Run(1);
    UpdateLOD();
}

void SplinoTrainManager::UpdateLOD() {
    const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    if (m_Cars.IsEmpty() || !player) return;
    // A higher quality makes the train count as nearer: 400 metres with a multiplier of 2 are
    // judged as 200.
    const float distance =
        Distance(player->Position(), m_Cars[0]->Waggon->Sceneling()->Position()) / currentQualityMultiplier;
    // Counts the limits passed: 0 is near, 1 is between them, 2 is beyond both.
    const int level = (distance > LOD1Distance) + (distance > LOD2Distance);
    const int wagonLevel = (distance > LOD1Distance_Wagon) + (distance > LOD2Distance_Wagon);
    if (level == currentLOD && wagonLevel == currentLOD_wagon) return;
    currentLOD = level;
    currentLOD_wagon = wagonLevel;
    Spline->SetEnabled(level < 2);
    if (!Stopping) CloseGaps(Limit); // it may have lost the car that the others are placed by
    for (const Car& car : m_Cars) {
        if (car->Health->Dead()) continue;
        if (!car->IsLocomotive) {
            car->Sceneling()->SetActive(wagonLevel < 2);
            continue;
        }
        // Only what is drawn: the driver at its levers must go on working.
        engine::List<Ref<engine::MeshRenderer>> renderers;
        car->WagonObject()->FindAllInChildren(renderers, true);
        for (const auto& renderer : renderers) renderer->SetEnabled(level < 2);
    }
    for (const auto& bumper : bumpers)
        if (bumper) bumper->Sceneling()->SetActive(wagonLevel == 0);
}

void SplinoTrainManager::InitializeReferences() {
    const auto stopsOf = [](const Ref<engine::Locomotive>& controller) {
        return controller ? controller->FindComponent<engine::TrainStationController>() : nullptr;
    };
    mainTrainStationController = stopsOf(MainTrainController);
    secondaryTrainStationController = stopsOf(SecondaryTrainController);
}

// The speed keeps its sign; the followers turn round instead. With a second locomotive, control
// passes to its controller and station controller; without one the main controller goes on
// driving.
void SplinoTrainManager::ReverseDirection() {
    isReversed = !isReversed;
    if (SecondaryTrainController) {
        if (!mainTrainStationController || !secondaryTrainStationController) InitializeReferences();
        if (MainTrainController) MainTrainController->SetEnabled(!isReversed);
        if (mainTrainStationController) mainTrainStationController->SetEnabled(!isReversed);
        SecondaryTrainController->SetEnabled(isReversed);
        if (secondaryTrainStationController) secondaryTrainStationController->SetEnabled(isReversed);
    }
    for (const Car& car : m_Cars) car->ReverseDirection();
}

void SplinoTrainManager::WagoonDied(const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes, float) {
    Stopping = true;
    // One death stops the train, but the minimap is told only when no living car is left in the
    // list.
    if (!m_Cars.Find([](const Car& car) { return car && !car->Health->Dead(); }))
        ServiceLocator::SendMessage(MessageID::Minimap::Deactivate, this, Ref<SplinoTrainManager>(this));
}

void SplinoTrainManager::DestroyAllWagons() {
    // Walks a copy, so that death handlers may change m_Cars during the loop.
    for (const Car& car : engine::List<Car>(m_Cars))
        if (car) car->Health->Kill({}, DamageTypes::None, 0);
}

void SplinoTrainManager::DespawnCar(const Car& car) {
    // Read before the removal, because car may refer to an element of m_Cars itself.
    const auto vehicle = car->Vehicle;
    m_Cars.Remove(car);
    if (vehicle) vehicle->Despawn();
}

void SplinoTrainManager::Despawn() {
    // The list is taken out first, so the removal in DespawnCar cannot disturb this loop.
    for (const Car& car : std::exchange(m_Cars, {}))
        if (car) DespawnCar(car);
}

}
