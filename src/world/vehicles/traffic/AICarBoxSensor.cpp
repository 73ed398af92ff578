/*
 * Senses what stands in a box attached to an AI car, sizes that box by speed and, on request,
 * sorts its content into vehicles and unknown things. Trigger callbacks mark a contact, and the
 * next physics step turns the mark into the hit flag. The same step drives the analysis, whose
 * result leaves through an event. A second component prepares six ray probes with a common mask.
 */
#include "world/vehicles/traffic/AICarBoxSensor.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/VehicleStuckManager.h"

ENGINE_DESCRIBE(App::AICarBoxSensor) {
    ENGINE_FIELD(carRigidbody);
    ENGINE_FIELD(maxZScaleMultiplier);
    ENGINE_FIELD(maxXScaleMultiplier);
    ENGINE_FIELD(maxCarSpeed);
}
ENGINE_DESCRIBE(App::CarNavigationRaycasts) {
    ENGINE_FIELD(fullMask);
    ENGINE_FIELD(distance);
    ENGINE_FIELD(middleRayDistance);
    ENGINE_FIELD(backRayDistance);
    ENGINE_FIELD(frontMiddle);
    ENGINE_FIELD(frontLeft0);
    ENGINE_FIELD(frontLeft1);
    ENGINE_FIELD(frontRight0);
    ENGINE_FIELD(frontRight1);
    ENGINE_FIELD(backMiddle);
}

namespace App {

using engine::Ref;

void BoxAnalysisResult::AddVehicle(const Ref<engine::Sceneling>& vehicle) {
    if (vehicleCount < int(vehicles.size())) vehicles[vehicleCount++] = vehicle;
}

bool BoxAnalysisResult::HitVehicle(const Ref<engine::Sceneling>& vehicle) const {
    // Searches just the filled part, so the unused entries behind it cannot match a null vehicle.
    return std::find(vehicles.begin(), vehicles.begin() + vehicleCount, vehicle) != vehicles.begin() + vehicleCount;
}

bool BoxAnalysisResult::HitImobileObstacle(const Ref<engine::Sceneling>& thisVehicle) const {
    if (hitUnknown) return true;
    for (const auto& object : std::span(vehicles).first(vehicleCount)) {
        if (!object) continue;
        const auto hub = object->FindComponent<VehicleComponents>();
        // A vehicle without a driver, or with the player as driver, has no AI that would move it
        // out of the way.
        if (!hub || !hub->driver || hub->driver->Tag() == Tags::Player) return true;
        const auto& manager = hub->vehicleStuckManager;
        // The second test catches two cars that block each other: the other one's manager reports
        // this vehicle as its own hit.
        if (manager && (manager->Imobile() || manager->HitVehicle(thisVehicle))) return true;
    }
    return false;
}

void AICarBoxSensor::OnFirstFrame() {
    originalScale = Sceneling()->Parent()->LocalScale();
    // Height never grows. With the default multipliers a holder of scale 1, 1, 1 reaches 1.5, 1,
    // 2.5.
    maxScale = originalScale * engine::Vector3{maxXScaleMultiplier, 1, maxZScaleMultiplier};
}

void AICarBoxSensor::OnObjectDisabled() {
    trigger.MarkTriggerExit();
    // A running analysis is dropped without raising OnAnalysisDone, so its requester gets no
    // answer.
    hit = analyzeContent = contentAnalysisStarted = false;
}

void AICarBoxSensor::AnalyzeContent() {
    analyzeContent = true;
    usedTransforms.clear();
}

void AICarBoxSensor::OnPhysicsStep(float) {
    trigger.FixedUpdate();
    hit = trigger.IsTriggered();
    if (carRigidbody) Grow();
    if (!analyzeContent) return;
    // The first step after a request empties the result and opens the collection, the trigger
    // callbacks fill it, and the second step closes it. The flags are cleared before the event is
    // raised, so a handler may request the next analysis from inside it.
    if (contentAnalysisStarted) {
        analyzeContent = contentAnalysisStarted = false;
        OnAnalysisDone.Raise(boxAnalysisResult);
    } else {
        contentAnalysisStarted = true;
        boxAnalysisResult = {};
    }
}

void AICarBoxSensor::Grow() {
    constexpr float StandingSpeed = 0.5f, StandingGrowth = 0.05f;
    constexpr float LeastChange = 0.02f; // each new scale rebuilds the collision shape
    const float speed = carRigidbody->Velocity().Length();
    // Below 0.5 m/s the growth is a fixed 0.05, so small movements of a standing car do not resize
    // the box. At 9 of 18 m/s it is 0.5, halfway to maxScale.
    const float growth = speed < StandingSpeed ? StandingGrowth : engine::InverseLerp(0, maxCarSpeed, speed);
    // The comparison is with the growth last applied, so slow changes add up until they count. The
    // initial -1 lets the first call through.
    if (std::abs(growth - m_Growth) < LeastChange) return;
    m_Growth = growth;
    Sceneling()->Parent()->SetLocalScale(Lerp(originalScale, maxScale, growth));
}

void AICarBoxSensor::OnTriggerStay(const Ref<engine::Collider>& other) {
    constexpr auto layerMask = LayerMasks::Of({Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable});
    if (other->IsTrigger() || !(layerMask.bits >> other->Sceneling()->Layer() & 1)) return;
    trigger.MarkTrigger(other);
    // The contact above is marked in any case. The costlier sorting runs just while a collection
    // is open.
    if (!contentAnalysisStarted) return;

    // Windows and doors are untagged parts of their car's body, and a second collider of a car is nothing new. Somebody
    // with several lies there.
    const WhoIsMask& kinds = WhoIs::Masks().AICarBoxSensor();
    WhoIsResult who = WhoIs::Resolve(other, kinds);
    if (who.IsEmpty()) who = WhoIs::ResolveSceneling(other->Owner(), kinds);
    const bool isVehicle = !who.IsEmpty() && who.Compare(WhoIs::Masks().AllVehicles());
    const bool isNew = !who.IsEmpty() && usedTransforms.insert(who.transform).second;
    // A collider that resolves to nothing is never new and not a vehicle, so it marks the result
    // as unknown. A person seen for the first time and a vehicle seen again change nothing.
    if (isNew && isVehicle)
        boxAnalysisResult.AddVehicle(who.transform);
    else if (!isNew && !isVehicle)
        boxAnalysisResult.MarkUnknown();
}

std::array<ClimbRaycast*, 6> CarNavigationRaycasts::Probes() {
    return {&frontMiddle, &frontLeft0, &frontLeft1, &frontRight0, &frontRight1, &backMiddle};
}

void CarNavigationRaycasts::OnObjectCreated() {
    for (ClimbRaycast* probe : Probes()) {
        probe->mask = fullMask;
        probe->distance = distance;
    }
    // The two middle rays replace the common distance, so these lines must follow the loop.
    frontMiddle.distance = middleRayDistance;
    backMiddle.distance = backRayDistance;
}

void CarNavigationRaycasts::SetDelay(float delay) {
    for (ClimbRaycast* probe : Probes()) probe->delay = delay;
}

}
