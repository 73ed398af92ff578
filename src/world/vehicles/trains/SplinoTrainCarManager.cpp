/*
 * Runs one car of a train: its place on the track, its seats and billboards, its colliders and its
 * death. Three spline followers, one for the body and two for the axles, carry it at the speed the
 * train hands down. Setup must come before SetPosition and UpdateSpeed, which read the train it
 * stores. Late in the frame the car turns its wheels and matches the inner colliders to its
 * riders. Death frees the riders at once and starts a short timer, after which the train despawns
 * the car.
 */
#include "world/vehicles/trains/SplinoTrainCarManager.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/splines/SplineFollower.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/HouseSettings.h"
#include "world/characters/damage/Health.h"
#include "world/interaction/MovingPlatformGeneric.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/props/Billboards.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/vehicles/trains/SplinoTrainManager.h"

ENGINE_DESCRIBE(App::TrainReferences) {
    ENGINE_FIELD(BurnedVehicleBlueprint);
    ENGINE_FIELD(EngineFire1);
    ENGINE_FIELD(EngineFire2);
    ENGINE_FIELD(CharFollowBumperPoint);
    ENGINE_FIELD(VehicleFollowBumperPoint);
    ENGINE_FIELD(AnimatedWheels);
}
ENGINE_DESCRIBE(App::SplinoTrainCarManager) {
    ENGINE_FIELD(Waggon);
    ENGINE_FIELD(FrontAxis);
    ENGINE_FIELD(BackAxis);
    ENGINE_FIELD(Health);
    ENGINE_FIELD(Size);
    ENGINE_FIELD(AnimatedWheels);
    ENGINE_FIELD(FurnitureSettingsID);
    ENGINE_FIELD(IsLocomotive);
}

namespace App {

using engine::Ref;

// The director is kept because Deinitialize needs it to unregister the billboards. AddUnique keeps
// a repeated call from adding a second death handler.
void SplinoTrainCarManager::Initialize(const Ref<SplinoTrainManager>& train, const Ref<GameplayDirector>& director) {
    Health->OnDie().AddUnique(this, &SplinoTrainCarManager::OnDie);
    train->SetEnabled(true);
    m_Director = director;
    Sceneling()->FindAllInChildren(m_Billboards, true);
    for (const auto& billboard : m_Billboards) director->Register(Ref<IGameplayObject>(billboard));
}

void SplinoTrainCarManager::InitializeInteractives(const Ref<GameplayDirector>& director) {
    engine::List<Ref<InteractiveObject>> found;
    Sceneling()->FindAllInChildren(found, true);
    for (const auto& interactive : found) InitializeInteractive(interactive, director);
}

// Refuses null and anything already in the list, so an object found twice is set up and registered
// once. Seats also get this car as their provider and the furniture settings named by
// FurnitureSettingsID.
bool SplinoTrainCarManager::InitializeInteractive(const Ref<InteractiveObject>& interactive,
                                                  const Ref<GameplayDirector>& director) {
    if (!interactive || m_interactives.Contains(interactive)) return false;
    m_interactives.Add(interactive);
    if (const auto seat = interactive.As<RestPlaceInteractiveObject>()) {
        seat->Initialize(this, director, SettingsManager::FurnitureSettings()->Find(FurnitureSettingsID));
        seat->CameraPosition = seat->Sceneling()->FindDeep("CameraPosition");
    } else {
        interactive->Initialize(director);
    }
    interactive->Register();
    return true;
}

// Needs an engine::TrainWagon on this object or below it. Colliders on that object become the main
// ones, those beneath it the inner ones.
void SplinoTrainCarManager::InitializeColliders() {
    movingPlatformScript = FindInChildren<MovingPlatformGeneric>();
    if (movingPlatformScript) movingPlatformScript->SetEnabled(true);
    const auto hull = FindInChildren<engine::TrainWagon>()->Sceneling();
    hull->FindAll(m_mainColliders);
    hull->FindAllInChildren(m_innerColliders);
    // Hull colliders belong to the main list, and platforms and breakable parts must not be
    // switched along with the interior.
    m_innerColliders.RemoveAll([&](const Ref<engine::Collider>& one) {
        return one->Sceneling() == hull || one->FindComponent<MovingPlatformGeneric>() ||
               one->FindComponent<FragmentablePart>();
    });
}

/// Whoever stands on the roof falls and lives.
void SplinoTrainCarManager::ReleaseRiders(bool kill) {
    engine::List<Ref<MovingPlatformGeneric>> platforms;
    Sceneling()->FindAllInChildren(platforms);
    // Riders die only on the platform that InitializeColliders found, and only if kill is set; the
    // other platforms just let go.
    for (const auto& platform : platforms) platform->ReleaseAll(kill && platform == movingPlatformScript);
}

// Undoes both Initialize methods. The lists are emptied before they are walked, so a second call
// finds nothing left to undo in them.
void SplinoTrainCarManager::Deinitialize() {
    ReleaseRiders(false);
    for (const auto& interactive : std::exchange(m_interactives, {}))
        if (interactive) interactive->Deinitialize();
    for (const auto& billboard : std::exchange(m_Billboards, {}))
        if (billboard && m_Director) m_Director->Unregister(Ref<IGameplayObject>(billboard));
    Health->OnDie().Remove(this, &SplinoTrainCarManager::OnDie);
}

void SplinoTrainCarManager::Setup(const Ref<SplinoTrainManager>& train) {
    mTrain = train;
    if (!train->Spline) return;
    for (const auto& follower : Followers()) {
        if (!follower) continue;
        follower->SetSpline(train->Spline);
        // Drops the handler of an earlier Setup, which would otherwise run alongside the new one.
        follower->PointReached().RemoveAll(this);
        follower->PointReached().Add(this, [follower](const Ref<engine::SplinePoint>& point) {
            const auto control = point->FindComponent<engine::SplineJunctionControl>();
            using enum engine::SplineJunction;
            // Groups as (no control, or one that uses the junction) ? Random : Stay. A point holds
            // the follower to its track only if it has a control with m_UsesJunction off.
            follower->SetJunction(!control || control->m_UsesJunction ? Random : Stay);
        });
    }
    UpdateSpeed();
}

float SplinoTrainCarManager::Position() const { return Waggon ? Waggon->Distance() : 0; }

// Moves nothing unless all three followers exist. With AxisDistance 8, position 100 puts the front
// axle at 104 and the back one at 96.
void SplinoTrainCarManager::SetPosition(float position) {
    if (!Waggon || !FrontAxis || !BackAxis) return;
    Waggon->SetDistance(position);
    FrontAxis->SetDistance(position + mTrain->AxisDistance / 2);
    BackAxis->SetDistance(position - mTrain->AxisDistance / 2);
}

void SplinoTrainCarManager::UpdateSpeed() {
    for (const auto& follower : Followers())
        if (follower) follower->SetSpeed(mTrain->Speed());
}

void SplinoTrainCarManager::ReverseDirection() {
    for (const auto& follower : Followers())
        if (follower) follower->SetBackward(!follower->IsBackward());
}

bool SplinoTrainCarManager::HasRiders() const {
    return movingPlatformScript && !movingPlatformScript->AttachedHealths.IsEmpty();
}

void SplinoTrainCarManager::SetMainCollidersActivity(bool isEnabled) {
    // Riders overrule the request: while someone is aboard, the main colliders stay off even when
    // asked on.
    m_MainColliders_enabled = isEnabled && !HasRiders();
    for (const auto& collider : m_mainColliders)
        if (!collider->IsTrigger()) collider->SetEnabled(m_MainColliders_enabled);
}

void SplinoTrainCarManager::ProcessInnerColliders() {
    // The interior is solid with riders aboard or the main colliders off. An empty car with its
    // main colliders on needs none of it. Colliders are touched only when the answer changes.
    const bool isWanted = HasRiders() || !m_MainColliders_enabled;
    if (isWanted != m_InnerColliders_enabled) SetInnerColliders(isWanted);
}

void SplinoTrainCarManager::SetInnerColliders(bool areEnabled) {
    m_InnerColliders_enabled = areEnabled;
    for (const auto& collider : m_innerColliders)
        if (collider) collider->SetEnabled(areEnabled);
}

void SplinoTrainCarManager::OnLateFrame(float deltaTime) {
    constexpr float WheelDegreesPerMetre = 35;
    if (!mTrain) return;
    // At 10 m/s and a frame of 0.02 s a wheel turns 10 * 35 * 0.02 = 7 degrees.
    for (const auto& wheel : AnimatedWheels) wheel->Rotate({mTrain->Speed() * WheelDegreesPerMetre * deltaTime, 0, 0});
    if (!m_despawnTimer.Done()) return ProcessInnerColliders();
    // Stopped first, so that the car asks for its despawn once.
    m_despawnTimer.Stop();
    mTrain->DespawnCar(this);
}

void SplinoTrainCarManager::OnDie(const Ref<App::Health>&, const Ref<engine::Sceneling>&, DamageTypes, float) {
    ReleaseRiders(true);
    if (movingPlatformScript) movingPlatformScript->Sceneling()->FindComponent<engine::Collider>()->SetEnabled(false);
    // The delay keeps the despawn out of the death event, so the train's own handler still finds
    // the car in its list.
    m_despawnTimer.Run(0.2f);
}

}
