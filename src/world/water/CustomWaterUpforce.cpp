/*
 * Gives a body its own buoyancy while it is wholly under water. Going under swaps the angular drag
 * and registers the body with the water, which reads CurrentUpforce when it pushes; coming up
 * undoes both. In between, each physics step takes the force from the curve and moves the progress
 * on.
 */
#include "world/water/CustomWaterUpforce.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "world/water/Water.h"

ENGINE_DESCRIBE_ENUM(App::WaterForceMode) { type.values = {{"Point", 0}, {"Velocity", 1}}; }
ENGINE_DESCRIBE(App::CustomWaterUpforce) {
    ENGINE_FIELD(MultiplyByMass);
    ENGINE_FIELD(UnderwaterAngularDrag);
    ENGINE_FIELD(forceMode);
    ENGINE_FIELD(curve);
    ENGINE_FIELD(timeMultiplier);
    ENGINE_FIELD(upForceMultiplier);
}

namespace App {

void CustomWaterUpforce::OnUnderwaterOn() {
    initAngular = Rigidbody()->AngularDrag();
    Rigidbody()->SetAngularDrag(UnderwaterAngularDrag);
    ActiveWater()->Add(Collider(), Rigidbody(), this);
}

void CustomWaterUpforce::OnUnderwaterOff() {
    Rigidbody()->SetAngularDrag(initAngular);
    if (ActiveWater()) ActiveWater()->Remove(Collider());
}

void CustomWaterUpforce::OnFixedUpdate(float step) {
    BaseUnderwaterTrigger::OnFixedUpdate(step);
    if (!IsUnderWater()) return;
    CurrentUpforce = curve.At(currentProgress) * upForceMultiplier;
    // At 0.08 a second, progress reaches 1 after 12.5 seconds under water.
    currentProgress += step * timeMultiplier;
}

}
