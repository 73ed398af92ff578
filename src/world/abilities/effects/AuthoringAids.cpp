/*
 * Two small scene helpers: one pushes its body on the first frame, the other flips an object
 * between active and inactive whenever a key goes down.
 */
#include "world/abilities/effects/AuthoringAids.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"

ENGINE_DESCRIBE(App::ForceOnStart) {
    ENGINE_FIELD(force);
    ENGINE_FIELD(relativeForce);
}
ENGINE_DESCRIBE(App::ScenelingByButton) {
    ENGINE_FIELD(key);
    ENGINE_FIELD(target);
}

namespace App {

void ForceOnStart::OnFirstFrame() {
    // The object must carry a body.
    const auto body = FindComponent<engine::Body>();
    body->AddForce(force);
    body->AddLocalForce(relativeForce);
}

void ScenelingByButton::OnFrame(float) {
    if (engine::Input::WentDown(key)) target->SetActive(!target->IsActiveSelf());
}

}
