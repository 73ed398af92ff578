/*
 * Turns dents, tank contacts and explosions into consequences for a vehicle: lost health, lost
 * wheels, a driver thrown out, flattened colliders and dead occupants. Deformation listens to the
 * CrumpleMesh parts below it and, after a delay, evaluates them all together, comparing the body's
 * vertices near the seat and wheels with where they began and weighing each part's damage by its
 * volume. DeformationLowQuality has no dents to read and squashes the whole object by its scale.
 * Both take their references from the base class's Initialize, and their flags let a crushing
 * happen once until OnRepair clears them.
 */
#include "world/vehicles/damage/Deformation.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Payload.h"
#include "engine/physics/Wheel.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Tags.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/CrumpleMesh.h"
#include "world/vehicles/damage/DeformationController.h"
#include "world/vehicles/damage/DropOff.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/vehicles/heavy/TankAttachments.h"

ENGINE_DESCRIBE(App::CharactersInVehicle) {}
ENGINE_DESCRIBE(App::VehicleDeformationBase) { ENGINE_FIELD(isWreck); }
ENGINE_DESCRIBE(App::Deformation) {
    ENGINE_FIELD(healthSensitivity);
    ENGINE_FIELD(body);
    ENGINE_FIELD(wheels);
    ENGINE_FIELD(wheelColliders);
    ENGINE_FIELD(sitPointAnchorOffset);
    ENGINE_FIELD(sitPointKickOutSensitivity);
    ENGINE_FIELD(kickOutRelated);
    ENGINE_FIELD(windshield);
    ENGINE_FIELD(canDebug);
    ENGINE_FIELD(lateDamageDelay);
    ENGINE_FIELD(damageCoeficient);
}
ENGINE_DESCRIBE(App::DeformationLowQuality) { ENGINE_FIELD(yScaleSquashed); }

namespace App {

using engine::BoxCollider, engine::List, engine::Ref, engine::Vector3;

constexpr float HealthSensitivityScale = 0.3f;
// Lost wheel colliders are shrunk and not removed, so OnRepair only has to set the radius back.
constexpr float LostWheelRadius = 0.001f; ///< metres

// --- CharactersInVehicle

static void KillOccupant(const Ref<AbstractVehicleDriver>& occupant) {
    if (const auto health = occupant ? occupant->Owner()->Health() : nullptr) health->Kill({}, DamageTypes::None, 0);
}

Ref<VehicleComponents> CharactersInVehicle::FindVehicle() const { return FindComponent<VehicleComponents>(); }

void CharactersInVehicle::KickOffDriver() {
    if (const auto vehicle = FindVehicle()) KillOccupant(vehicle->KickOffCurrentDriver(true, false, false));
}

void CharactersInVehicle::KickOffPassenger() {
    if (const auto vehicle = FindVehicle()) KillOccupant(vehicle->KickOffPassenger(true));
}

void CharactersInVehicle::Kill(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle) return;
    // A character getting in or out is a child of the seat, but not yet its occupant.
    const auto seatNext = [](const Ref<engine::Sceneling>& seat, Ref<engine::Sceneling>& occupant) {
        if (!seat) return false;
        const auto children = seat->Children();
        const auto* found = children.Find(
            [](const auto& child) { return child->Tag() == Tags::Player || child->Tag() == Tags::Enemy; });
        if (found) occupant = *found;
        return bool(found);
    };
    // Whoever is seated goes first, because seatNext writes its find into the same driver field
    // and would overwrite him.
    KillOccupant(vehicle->KickOffCurrentDriver(true, false, false));
    if (seatNext(vehicle->sitPoint, vehicle->driver)) KillOccupant(vehicle->KickOffCurrentDriver(true, false, false));
    KillOccupant(vehicle->KickOffPassenger(true));
    if (seatNext(vehicle->passengerSitPoint, vehicle->passenger)) KillOccupant(vehicle->KickOffPassenger(true));
}

// --- VehicleDeformationBase

void VehicleDeformationBase::Initialize(const Ref<VehicleComponents>& vehicle) {
    if (isInitialized) return;
    vehicleComponents = vehicle;
    charactersInVehicle = Sceneling()->FindOrAdd<CharactersInVehicle>();
    health = FindComponent<Health>();
    // Without a vehicle it counts as a wreck. Deformation then neither listens for dents nor
    // creates anchors, both of which lead to code that uses vehicleComponents.
    isWreck |= !vehicle;
    // The hook relies on the references set above. The flag follows it, so contacts that arrive
    // during set-up are ignored.
    OnInitialize();
    isInitialized = true;
}

void VehicleDeformationBase::Deinitialize() {
    // Comes first so that the hook still finds the references that are cleared below.
    OnDeinitialize();
    vehicleComponents = {};
    charactersInVehicle = {};
    health = {};
    isInitialized = false;
}

void VehicleDeformationBase::EnableDoors(bool enable) {
    if (!vehicleComponents) return;
    for (const auto& handle : {vehicleComponents->handleTrigger, vehicleComponents->passengerHandleTrigger})
        if (handle) handle->SetActive(enable);
}

void VehicleDeformationBase::LockTheDoor() {
    // The reservation is held by a new placeholder object and not by a character. A vehicle must
    // be set.
    vehicleComponents->doorReservator->Reserve(engine::Sceneling::Create("doorLock", Sceneling()));
}

// --- Deformation: set-up

void Deformation::OnInitialize() {
    deformationController = FindComponent<DeformationController>();
    m_Rigidbody = FindComponent<engine::Body>();
    List<Ref<CrumpleMesh>> meshes;
    Sceneling()->FindAllInChildren(meshes);
    // Volumes are measured in the vehicle's own axes: world bounds would grow with the angle at which it stands.
    const auto boundsOf = [&](const engine::Collider& collider) {
        const auto* box = dynamic_cast<const BoxCollider*>(&collider);
        // Other colliders are measured through their world box, which can come out larger than the
        // shape itself.
        if (!box) return collider.WorldBounds().Transformed(Sceneling()->FromWorld());
        return engine::Bounds::Around(box->Center(), box->Size())
            .Transformed(Sceneling()->FromWorld() * box->Sceneling()->ToWorld());
    };
    for (const auto& mesh : meshes) {
        const auto collider = mesh->FindComponent<engine::Collider>();
        // A part without a collider gets volume 0, so it adds nothing to the health damage.
        deformationsData.Add({mesh, collider ? GetVolume(boundsOf(*collider).Size()) : 0});
        if (!isWreck) mesh->OnDeform().AddUnique(this, &Deformation::OnDeform);
    }
    List<Ref<engine::Collider>> own;
    Sceneling()->FindAll(own);
    // Starts as a point at the vehicle's origin, so the box includes that point. With no colliders
    // the volume stays 0 and EvaluateDamage skips health.
    engine::Bounds main{{}, {}};
    for (const auto& collider : own) main.Add(boundsOf(*collider));
    mainColliderVolume = GetVolume(main.Size());

    wheelRadiuses.Clear();
    // An empty entry still adds a 0, which keeps the indices in step with wheelColliders for
    // OnRepair.
    for (const auto& wheel : wheelColliders) wheelRadiuses.Add(wheel ? wheel->Radius() : 0);
    bodyRenderer = body ? body->FindInChildren<engine::MeshRenderer>() : nullptr;
    if (!body)
        engine::Log::Error("Vehicle [{0}] - Deformation.body reference is missing. Full path: [{1}]",
                           Sceneling()->Name(), Sceneling()->Path());
    CollectColliders();
    // Anchors remember undeformed vertices, so they have to be taken before the first dent.
    if (!isWreck && bodyRenderer) CreateAnchors();
}

void Deformation::CollectColliders() {
    List<Ref<BoxCollider>> boxes;
    Sceneling()->FindAllInChildren(boxes);
    collidersBackup.Clear();
    for (const auto& box : boxes) collidersBackup.Add({box, box->Center(), box->Size()});

    List<Ref<engine::MeshCollider>> meshColliders;
    Sceneling()->FindAllInChildren(meshColliders);
    for (const auto& collider : meshColliders) {
        if (!collider->Mesh()) {
            engine::Log::Error("Shared Mesh is null. [{0}] parent [{1}]", collider->Sceneling()->Name(),
                               Sceneling()->Name());
            continue;
        }
        // Added disabled, so it takes no part in collisions as it stands; it has the bounds of the
        // collider's mesh.
        const auto box = collider->Sceneling()->AddComponent<BoxCollider>();
        box->SetEnabled(false);
        box->SetCenter(collider->Mesh()->bounds.Center());
        box->SetSize(collider->Mesh()->bounds.Size());
    }
}

void Deformation::CreateAnchors() {
    const auto& seat = vehicleComponents->sitPoint;
    if (seat)
        m_SeatAnchor = CreateAnchor(
            seat->Position() + Sceneling()->Forward() * sitPointAnchorOffset + Sceneling()->Up() * 0.5f, "sitPoint");
    m_WheelAnchors.Clear();
    for (const auto& wheel : wheels) {
        // Looks for a vertex beyond the wheel, away from the body's position: for a wheel 1.5 m
        // from it, 1.5 * 0.3 + 0.2 = 0.65 m further out.
        const Vector3 toBody = body->Position() - wheel->Position();
        m_WheelAnchors.Add(CreateAnchor(wheel->Position() - toBody * 0.3f - toBody.Unit() * 0.2f, wheel->Name()));
    }
}

Deformation::Anchor Deformation::CreateAnchor(Vector3 point, const std::string& name) const {
    const auto space = bodyRenderer->Sceneling();
    const auto& vertices = bodyRenderer->SharedMesh()->positions;
    // Displacement reads a negative index as no anchor and reports 0 for it.
    if (vertices.empty()) return {};
    // The search runs in the mesh's own space, so one point is converted instead of all the
    // vertices.
    const Vector3 local = space->PointToLocal(point);
    const auto nearest =
        std::ranges::min_element(vertices, {}, [&](Vector3 vertex) { return (vertex - local).LengthSquared(); });
    if (canDebug) {
        engine::Sceneling::Create(name + "_anchor", space)->SetLocalPosition(local);
        engine::Sceneling::Create(name + "_closestVertice", space)->SetLocalPosition(*nearest);
    }
    // The index stays valid after dents because CrumpleMesh moves vertices without reordering
    // them.
    return {int(nearest - vertices.begin()), *nearest};
}

void Deformation::OnDeinitialize() {
    // The pending call captures this and must not run once the data below is cleared.
    m_Evaluation.Cancel();
    for (const DeformationData& data : deformationsData)
        if (data.crumpleMesh) data.crumpleMesh->OnDeform().Remove(this, &Deformation::OnDeform);
    deformationsData.Clear();
    bodyRenderer = {};
}

// --- Deformation: damage

void Deformation::OnDeform(const Ref<CrumpleMesh>& mesh) {
    // A full repair raises the same event, and must not schedule an evaluation.
    if (mesh->StructuralDamage() == 0) return; // repaired
    // Kept now because the evaluation comes later; KickOutDriver passes it to the ragdoll.
    velocityBeforeLastDamage = m_Rigidbody->Velocity();
    // Decided at the moment of the dent: with nobody at the wheel, it costs no health.
    applyToHealth = bool(vehicleComponents->driver);
    // Each dent restarts the wait, so a burst is judged once. With a delay of 0.1 s, dents at 0
    // and 0.05 s are evaluated together at 0.15 s.
    m_Evaluation.Cancel();
    m_Evaluation = CallLater(lateDamageDelay, [this] { EvaluateDamage(); });
}

/// Metres that the anchor's vertex has been pushed.
float Deformation::Displacement(const Anchor& anchor) const {
    if (anchor.index < 0) return 0;
    const auto space = bodyRenderer->Sceneling();
    // Both points go through the same present transform, so the vehicle's own movement cancels out
    // and scale is included.
    return Distance(space->PointToWorld(anchor.origin),
                    space->PointToWorld(bodyRenderer->SharedMesh()->positions.at(anchor.index)));
}

void Deformation::EvaluateDamage() {
    // The driver is thrown out once; isKickedOut holds until OnRepair.
    if (!isKickedOut && vehicleComponents->driver && Displacement(m_SeatAnchor) > sitPointKickOutSensitivity)
        KickOutDriver();
    // Needs wheels and wheelColliders to be parallel lists. A wheel that is already off is merely
    // set to the same values again.
    for (int i = 0; i < m_WheelAnchors.Count(); ++i)
        if (Displacement(m_WheelAnchors[i]) > m_WheelDropLimit) WheelOff(wheels[i], wheelColliders[i]);

    // Both values are divisors below.
    if (mainColliderVolume <= 0 || damageCoeficient <= 0) return;
    float total = 0;
    // A part can cost at most its share of the volume. With volume 2 of 10, average damage 0.2,
    // sensitivity 5 and a coefficient of 1, it adds 0.2 * (0.2 * 5 * 0.3) = 0.06 of the maximum
    // health.
    for (const auto& [mesh, volume] : deformationsData)
        if (mesh && mesh->StructuralDamage() > 0)
            total += volume / mainColliderVolume *
                     engine::Clamp01(mesh->AverageStructuralDamage() * healthSensitivity * HealthSensitivityScale /
                                     damageCoeficient);
    // A dent that pushes an older one back out must not heal.
    const float growth = total - std::exchange(lastTotalDamagePercentage, total);
    // Only growth since the last evaluation is charged: totals of 0.30, 0.25 and 0.28 cost 0.30,
    // nothing and 0.03. The total is stored even when health is spared, so dents made without a
    // driver are not charged later.
    if (applyToHealth && health && growth > 0)
        health->ApplyDamage(health->MaxHealth() * growth, DamageTypes::HitByVehicle, {}, {}, 0);
}

void Deformation::KickOutDriver() {
    isKickedOut = true;
    for (const auto& part : kickOutRelated)
        if (part) part->Now();
    if (windshield) windshield->Disintegrate();
    const auto driver = vehicleComponents->KickOffCurrentDriver(true, true, false);
    // Lets him fly on with the speed the vehicle had when the dent was reported.
    if (const auto ragdoll = driver ? driver->FindComponent<RagdollHelper>() : nullptr)
        ragdoll->SetRagdollVelocity(velocityBeforeLastDamage);
}

void Deformation::WheelOff(const Ref<engine::Sceneling>& wheel, const Ref<engine::Wheel>& wheelCollider) {
    if (wheel) wheel->SetActive(false);
    if (wheelCollider) wheelCollider->SetRadius(LostWheelRadius);
}

void Deformation::DestroyWheels(bool onlyColiders) {
    // With onlyColiders the visible wheels stay, as after an explosion, while the colliders
    // shrink.
    for (int i = 0; i < wheelColliders.Count(); ++i) WheelOff(onlyColiders ? nullptr : wheels[i], wheelColliders[i]);
}

void Deformation::ActivateAllGlass(bool activate) {
    if (deformationController) deformationController->ActivateAllGlass(activate);
}

void Deformation::Explode(Vector3) {
    if (isWreck) return;
    DestroyWheels(true);
    EnableDoors(false);
}

void Deformation::OnRepair() {
    // An evaluation still waiting would otherwise act on the repaired vehicle.
    m_Evaluation.Cancel();
    isTankCollision = isTankSquashAreaCollision = isKickedOut = false;
    lastTotalDamagePercentage = 0;
    EnableDoors(true);
    // Undoes FlatColliders from the values recorded at set-up. The dents themselves are not taken
    // out here.
    for (int i = 0; i < collidersBackup.Count(); ++i) {
        const auto& [collider, center, size] = collidersBackup[i];
        if (!collider) {
            engine::Log::Error("Missing Collider at index {0}", i);
            continue;
        }
        if (collider->Center() != center) collider->SetCenter(center);
        if (collider->Size() != size) collider->SetSize(size);
    }
    for (const auto& wheel : wheels) wheel->SetActive(true);
    for (int i = 0; i < wheelColliders.Count(); ++i)
        if (wheelColliders[i]) wheelColliders[i]->SetRadius(wheelRadiuses[i]);
}

// --- Deformation: tanks

void Deformation::OnContactEnter(const engine::Contact& contact) {
    // The flag lets one tank contact through until OnRepair; a second would halve the boxes again.
    if (!isInitialized || isTankCollision || !contact.object || !contact.object->FindInParents<TankManager>()) return;
    isTankCollision = true;
    for (const auto& [mesh, volume] : deformationsData) {
        if (!mesh) continue;
        // Dividing by 0.12 makes the same force dent about eight times as deep as at hardness 1.
        // CrumpleMesh::Repair restores this and the two settings below.
        mesh->Hardness = 0.12f;
        mesh->RandomFactorDeformation = 0.35f;
        mesh->DeformationsScale = {1.5f, 0.9f, 1.5f};
        if (const auto part = mesh->FindComponent<DropOff>()) part->impactLimit = 0.02f;
    }
    FlatColliders();
}

/// Halves each box along whichever of its axes points at the sky.
void Deformation::FlatColliders() {
    struct Flattening {
        std::array<int, 3> signs; ///< of the sky along the box's up, forward and right
        int axis;
        float shift; ///< metres along that axis
        const char* label;
    };
    static constexpr Flattening Table[] = {{{-1, 1, 1}, 2, -0.2f, "    FWD"},
                                           {{1, 1, 1}, 1, -0.2f, "    UP"},
                                           {{1, -1, 1}, 2, 0.2f, "    FWD"},
                                           {{1, 1, -1}, 0, 0.2f, "    RIGHT"}};
    if (canDebug) engine::Log::Info(" FlatColliders() ");
    for (const ColliderBackup& backup : collidersBackup) {
        if (!backup.collider) continue;
        BoxCollider& box = *backup.collider;
        // Points from the box to a spot 10 m above the vehicle, expressed in the box's own axes.
        const Vector3 sky =
            box.Sceneling()->DirectionToLocal(Sceneling()->Position() + Vector3::Up * 10 - box.Sceneling()->Position());
        const auto sign = [](float value) { return (value > 0) - (value < 0); };
        // The signs are in the order y, z, x, while axis counts x, y, z as 0, 1, 2.
        const auto row =
            std::ranges::find(Table, std::array{sign(sky.y), sign(sky.z), sign(sky.x)}, &Flattening::signs);
        // Combinations that are not in the table, including those with an exact 0, leave the box
        // as it is.
        if (row == std::end(Table)) continue;
        if (canDebug) engine::Log::Info(row->label);
        Vector3 size = box.Size(), center = box.Center();
        // For the row 1, 1, 1, a box of size 2, 1, 4 centred at height 0.5 becomes 2, 0.5, 4
        // centred at 0.3.
        size[row->axis] /= 2;
        center[row->axis] += row->shift;
        box.SetSize(size);
        box.SetCenter(center);
    }
}

void Deformation::Crash(bool destroyWheels) {
    // Acts once until OnRepair, however often it is called.
    if (std::exchange(isTankSquashAreaCollision, true)) return;
    // Keeps an evaluation that is still pending from charging health on top of the squash below.
    applyToHealth = false;
    if (destroyWheels) DestroyWheels(false);
    // A wreck can still lose its wheels, but has no occupants, doors or health to deal with.
    if (isWreck) return;
    charactersInVehicle->Kill();
    EnableDoors(false);
    health->Squash(false, DamageTypes::TankSquash);
}

void Deformation::FlatCollider(const Ref<BoxCollider>& collider, float sizeY) {
    // The centre stays where it is, so the box shrinks from above and below alike.
    collider->SetSize({collider->Size().x, sizeY, collider->Size().z});
}

void Deformation::FlatColliderProgressively(const Ref<BoxCollider>& collider) {
    // Takes off 0.4 of the present world height, so repeated calls remove less and less: an
    // upright, unscaled box of 1 m goes to 0.6 and then 0.36.
    FlatCollider(collider, collider->Size().y - 0.4f * collider->WorldBounds().Size().y);
}

Vector3 Deformation::ProjectPoint(const Ref<engine::Sceneling>& target, Vector3 aPoint) {
    // The nearest point on the line through the target along its forward axis: for a target at the
    // origin facing +z, the point 3, 1, 5 gives 0, 0, 5.
    return target->Position() + Project(aPoint - target->Position(), target->Forward());
}

// --- DeformationLowQuality

void DeformationLowQuality::OnTriggerEnter(const Ref<engine::Collider>& other) {
    if (!isInitialized || other->Sceneling()->Tag() != Tags::ImpactSquashArea) return;
    const bool isTank = bool(other->FindComponent<TankCrushArea>());
    // The conditional picks which flag to test and set, so each kind of crusher works once and a
    // tank can still follow a lighter one.
    if (std::exchange(isTank ? isTankCollision : isMediumCollision, true)) return;
    if (isTank) {
        charactersInVehicle->Kill();
        EnableDoors(false);
    }
    const Vector3 scale = Sceneling()->LocalScale();
    // The height is set and not multiplied, so a second crusher leaves it the same.
    Sceneling()->SetLocalScale({scale.x, yScaleSquashed, scale.z});
    // Health follows a second after the squashed shape; a wreck skips this.
    if (!isWreck) StartRunlet(SquashLater(isTank ? DamageTypes::TankSquash : DamageTypes::HitByVehicle));
}

engine::Runlet DeformationLowQuality::SquashLater(DamageTypes damageType) {
    co_await engine::Seconds(1);
    if (health) health->Squash(false, damageType);
}

void DeformationLowQuality::OnRepair() {
    // Stops a squash that is still waiting out its second, which would otherwise hit the repaired
    // vehicle.
    StopAllRunlets();
    Sceneling()->SetLocalScale(localScaleBackup);
    EnableDoors(true);
    isTankCollision = isMediumCollision = false;
}

}
