/*
 * Turns trigger contacts into the state that trucks and containers act on. One trigger rides on
 * the truck and records a container standing at the right angle, one belongs to a container and
 * marks the truck before it, and one marks a truck inside the landfill. Each remembers what it
 * accepted on entry, so that an exit clears only the matching truck or container. The container's
 * trigger also calls the truck's AI directly, which can thereby change its course between physics
 * steps.
 */
#include "world/jobs/garbage/GarbageSensors.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/jobs/garbage/GarbageSettings.h"
#include "world/jobs/garbage/GarbageTruckAI.h"
#include "world/jobs/garbage/GarbageTruckManager.h"
#include "world/vehicles/VehicleModesHandler.h"

ENGINE_DESCRIBE(App::ContainerDetectorController) {}
ENGINE_DESCRIBE(App::GarbageTruckDetectionController) {}
ENGINE_DESCRIBE(App::LandfillController) { ENGINE_FIELD(Effect); }

namespace App {

using engine::Collider;
using engine::Ref;

namespace {

// Tag and name must both match, so other colliders with the dumpster tag yield null, as does
// everything else.
Ref<ContainerParameters> ContainerOfContact(const Ref<Collider>& collider) {
    const auto object = collider->Sceneling();
    const bool isContact = object->Tag() == Tags::Dumpster && object->Name() == GarbageSettings::ContactColliderName;
    return isContact ? object->FindInParents<ContainerParameters>() : nullptr;
}

Ref<GarbageTruckManager> TruckOf(const Ref<Collider>& collider) {
    return collider->Sceneling()->Tag() == Tags::Vehicle ? collider->FindComponent<GarbageTruckManager>() : nullptr;
}

// Gives null unless the vehicle is in AI mode, so a truck driven by the player gets no AI calls
// from the triggers.
Ref<GarbageTruckAI> DrivingAIOf(const Ref<GarbageTruckManager>& truck) {
    const auto modes = truck->FindComponent<VehicleModesHandler>();
    return modes && modes->Mode() == VehicleMode::AI ? truck->FindComponent<GarbageTruckAI>() : nullptr;
}

}

void ContainerDetectorController::OnObjectCreated() { garbagetruckManager = FindInParents<GarbageTruckManager>(); }

void ContainerDetectorController::OnTriggerEnter(const Ref<Collider>& other) {
    const auto container = garbagetruckManager ? ContainerOfContact(other) : nullptr;
    if (!container) return;
    const float angle = Angle(garbagetruckManager->Sceneling()->Rotation(), container->Sceneling()->Rotation());
    // With 90 degrees wanted and 5 allowed, 86 passes and 80 does not; the small extra absorbs
    // rounding at the limits. The angle is tested on entry only, so a truck that straightens up
    // inside the trigger must leave and enter again.
    if (std::abs(angle - GarbageSettings::DumpsterCorrectAngle) <= GarbageSettings::DumpsterAngleTolerance + 0.001f)
        ActualContainer = container;
}

void ContainerDetectorController::OnTriggerExit(const Ref<Collider>& other) {
    // An unrelated collider yields null, which equals ActualContainer only when that is empty
    // already, so the assignment then changes nothing.
    if (ContainerOfContact(other) == ActualContainer) ActualContainer = {};
}

void GarbageTruckDetectionController::OnObjectCreated() { containerParameters = FindInParents<ContainerParameters>(); }

void GarbageTruckDetectionController::OnTriggerEnter(const Ref<Collider>& other) {
    const auto truck = TruckOf(other);
    if (!truck) return;
    // The AI is told before the container's state is tested, so its heading check happens for an
    // empty or thrown-off container too.
    if (const auto ai = DrivingAIOf(truck)) ai->CheckDistanceAndRotation();
    if (!containerParameters->IsFull || containerParameters->PhysicActivated) return;
    garbagetruckManager = truck;
    truck->InDumpsterArea = true;
}

void GarbageTruckDetectionController::OnTriggerExit(const Ref<Collider>& other) {
    const auto truck = TruckOf(other);
    if (!truck) return;
    if (const auto ai = DrivingAIOf(truck)) ai->StopCollect();
    // Only the truck whose entry was recorded loses its flag; another truck passing through leaves
    // it alone.
    if (truck == garbagetruckManager) std::exchange(garbagetruckManager, {})->InDumpsterArea = false;
}

void LandfillController::OnObjectCreated() {
    // The collider has to be found first, because closing the landfill disables it through this
    // reference.
    sphereCollider = FindComponent<engine::SphereCollider>();
    DeactivateEffect();
}

void LandfillController::SetOpen(bool isOpen) {
    SetActiveSafe(Effect, isOpen);
    sphereCollider->SetEnabled(isOpen);
    if (!isOpen) ForgetTruck(); // a disabled trigger reports no exit
}

void LandfillController::ForgetTruck() {
    if (const auto truck = std::exchange(garbagetruckManager, {})) truck->InLandfill = false;
    m_ColliderCount = 0;
}

void LandfillController::OnTriggerEnter(const Ref<Collider>& other) {
    const auto truck = other->FindComponent<GarbageTruckManager>();
    if (!truck) return;
    // A truck may enter with several colliders. The first one registers it and settles which end
    // is nearer to the landfill; further ones only raise the count. Another truck takes the place
    // over, after the flag of the previous one is cleared and the count is back at 0.
    if (truck != garbagetruckManager) {
        ForgetTruck();
        garbagetruckManager = truck;
        truck->InFront = Distance(truck->Front->Position(), Position()) < Distance(truck->Back->Position(), Position());
        truck->InLandfill = true;
    }
    ++m_ColliderCount;
}

void LandfillController::OnTriggerExit(const Ref<Collider>& other) {
    // Colliders of other vehicles fail the first tests and so do not lower the count. After two
    // entries of the same truck, the first exit leaves 1 and the truck stays registered; the
    // second reaches 0 and releases it.
    if (garbagetruckManager && other->FindComponent<GarbageTruckManager>() == garbagetruckManager &&
        --m_ColliderCount == 0)
        ForgetTruck();
}

}
