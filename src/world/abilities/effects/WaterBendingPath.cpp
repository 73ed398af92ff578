/*
 * Flies a snake of water along three curves for 0.7 seconds, then straight at its target.
 * WaterBend resets everything for reuse and enables the component, OnFrame moves it, and Arrive
 * disables it again, reports the hit and shows the splash. The puddle and splash are separate
 * objects during the flight and rejoin the snake on arrival.
 */
#include "world/abilities/effects/WaterBendingPath.h"

#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/waves/WaterAbilities.h"
#include "world/interaction/Triggers.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::WaterBendingPath) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(trigger);
    ENGINE_FIELD(puddle);
    ENGINE_FIELD(splash);
    ENGINE_FIELD(head);
    ENGINE_FIELD(groundParticles);
    ENGINE_FIELD(xCurve);
    ENGINE_FIELD(yCurve);
    ENGINE_FIELD(zCurve);
}

namespace App {

using engine::Collider, engine::Quaternion, engine::Ref, engine::Vector3;

void WaterBendingPath::WaterBend(Vector3 aim, const Ref<AbilityWaterSnake>& ability, Vector3 ground) {
    // Mirrors the x and z curves; height is unaffected.
    way = -1;
    startPosition = Sceneling()->Position();
    abilityWaterSnake = ability;
    groundHitPoint = ground;
    target = ground == Vector3::Zero ? aim : ground;
    // Detached, the puddle stays at the start while the snake moves away.
    for (const auto& object : {Sceneling(), puddle, splash}) object->SetParent({});
    for (const auto& effect : groundParticles) SetActiveSafe(effect, false);
    puddle->SetPosition(CurvePoint(0));
    SetActiveSafe(puddle, true);
    SetActiveSafe(splash, false);
    SetActiveSafe(head, true);
    trigger->Enter = [ability](const Ref<Collider>& collider) {
        if (ability) ability->OnFlyColliderEnter(collider);
    };
    time = 0;
    SetEnabled(true);
}

Vector3 WaterBendingPath::CurvePoint(float t) const {
    return startPosition + Quaternion::Euler(0, Sceneling()->EulerAngles().y + 45, 0) * GetPositionByTime(t);
}

void WaterBendingPath::MoveTo(Vector3 point) {
    // A step of zero length has no direction to face.
    if (head && point != Sceneling()->Position()) head->SetForward(point - Sceneling()->Position());
    Sceneling()->SetPosition(point);
}

void WaterBendingPath::OnFrame(float deltaTime) {
    // The frame that crosses the limit still follows the curve: 0.69 plus 0.02 samples it at 0.71,
    // and the dash begins one frame later.
    if (time < 0.7f) {
        time += deltaTime;
        return MoveTo(CurvePoint(time));
    }
    // At speed 50 a frame of 0.02 seconds covers 1 metre.
    MoveTo(MoveTowards(Sceneling()->Position(), target, speed * deltaTime));
    if (Distance(Sceneling()->Position(), target) < 0.1f) Arrive();
}

void WaterBendingPath::Arrive() {
    // Stops OnFrame, so one flight arrives once.
    SetEnabled(false);
    trigger->Enter = {};
    // The 2 seconds leave the splash time to be seen.
    ReturnOrDestroy(Sceneling(), 2);
    if (abilityWaterSnake) abilityWaterSnake->Collision(Sceneling()->Position());
    SetActiveSafe(head, false);
    SetActiveSafe(puddle, false);
    puddle->SetParent(Sceneling());
    for (const auto& effect : groundParticles) SetActiveSafe(effect, groundHitPoint != Vector3::Zero);
    splash->SetPosition(Sceneling()->Position());
    splash->SetParent(Sceneling());
    SetActiveSafe(splash, true);
}

void WaterBendingPath::OnObjectDestroyed() {
    // While detached they would outlive the snake.
    for (const auto& detached : {puddle, splash})
        if (detached) detached->Destroy();
}

}
