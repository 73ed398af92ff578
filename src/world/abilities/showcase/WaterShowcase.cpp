/*
 * Turns mouse clicks into water effects, by two routes. CharacterController2 runs one runlet for
 * the chosen mode: it waits for a click, turns the character, stores the point that was hit and
 * sets an animator trigger, and the clip's events then call back to form the ball or the tube. The
 * ball and tube controllers can also answer clicks directly when their _update is set, with no
 * turn or animation.
 */
#include "world/abilities/showcase/WaterShowcase.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::BehaviourState) {
    ENGINE_FIELD(ID);
    ENGINE_FIELD(Obj);
}

ENGINE_DESCRIBE(App::WaterBender) {}

ENGINE_DESCRIBE(App::DestroyAnimCallback) {
    type.Operation("AnimationCallback_Destroy", &DestroyAnimCallback::AnimationCallback_Destroy);
}

ENGINE_DESCRIBE(App::WaterBallControll) {
    ENGINE_FIELD(_update);
    ENGINE_FIELD(_CreationPoint);
    ENGINE_FIELD(WaterBallBlueprint);
}

ENGINE_DESCRIBE(App::WaterTubeController) {
    ENGINE_FIELD(_update);
    ENGINE_FIELD(_CreationPoint);
    ENGINE_FIELD(_WaterTubeBlueprint);
}

ENGINE_DESCRIBE(App::CharacterController2) {
    ENGINE_FIELD(_Anim);
    ENGINE_FIELD(waterBallController);
    ENGINE_FIELD(waterBenderController);
    ENGINE_FIELD(waterTubeController);
    ENGINE_FIELD(_TurnSpeed);
    type.Operation("AnimationCallback_CreateWaterBall", &CharacterController2::AnimationCallback_CreateWaterBall);
    type.Operation("AnimationCallback_ThrowBall", &CharacterController2::AnimationCallback_ThrowBall);
    type.Operation("AnimationCallback_WaterBend", &CharacterController2::AnimationCallback_WaterBend);
    type.Operation("AnimationCallback_WaterTube", &CharacterController2::AnimationCallback_WaterTube);
}

namespace App {

using engine::Camera, engine::Input, engine::KeyCode, engine::NextFrame, engine::Physics, engine::Quaternion,
    engine::Ray, engine::RayHit, engine::Runlet, engine::Time, engine::Until, engine::Vector3;

namespace {

bool WasClicked() { return Input::WentDown(KeyCode::MouseLeft); }

RayHit UnderMouse() {
    const Ray ray = Camera::Main()->ScreenRay(Input::MousePosition());
    return Physics::CastRay(ray.origin, ray.direction);
}

}

void WaterBallControll::CreateWaterBall() {
    waterBall = WaterBallBlueprint->Instantiate(_CreationPoint->Position(), {});
}

void WaterBallControll::OnFrame(float) {
    // One ball at a time: while one exists, further clicks do nothing here.
    if (_update && WasClicked() && !WaterBallCreated()) CreateWaterBall();
}

void WaterTubeController::InstantiateWaterTube(Vector3 hitPoint) {
    const Vector3 start = _CreationPoint->Position();
    // The height difference is dropped, so the tube lies level even when the point hit is above or
    // below its start.
    _WaterTubeBlueprint->Instantiate(start, Quaternion::Look((hitPoint - start).Flat()));
}

void WaterTubeController::OnFrame(float) {
    if (!_update || !WasClicked()) return;
    if (const RayHit hit = UnderMouse()) InstantiateWaterTube(hit.point);
}

void CharacterController2::OnFrame(float) {
    for (const auto& [key, mode] :
         {std::pair{KeyCode::W, Mode::Ball}, {KeyCode::E, Mode::Bend}, {KeyCode::R, Mode::Tube}}) {
        if (!Input::WentDown(key)) continue;
        // Ends the loop of the previous mode, or one click would cast in both. If several of the
        // keys go down in one frame, the last in the list wins.
        StopAllRunlets();
        StartRunlet(CastOnClick(mode));
    }
}

Runlet CharacterController2::CastOnClick(Mode mode) {
    for (;;) {
        co_await Until(WasClicked);
        const RayHit hit = UnderMouse();
        if (hit) co_await TurnTo(hit.point);
        // Forming a ball needs no point under the mouse; the throw, the bend and the tube do. So
        // in ball mode the first click forms the ball and a later one that hits something throws
        // it.
        if (mode == Mode::Ball && !waterBallController->WaterBallCreated()) {
            // The ball itself appears when the clip's event calls
            // AnimationCallback_CreateWaterBall.
            _Anim->SetTrigger("CreateWaterBall");
        } else if (hit) {
            (mode == Mode::Ball ? waterBallTarget : mode == Mode::Bend ? waterBendTarget : waterTubeTarget) = hit.point;
            _Anim->SetTrigger(mode == Mode::Ball ? "ThrowWaterBall" : mode == Mode::Bend ? "WaterBend" : "WaterTube");
        }
    }
}

Runlet CharacterController2::TurnTo(Vector3 point) {
    const Vector3 start = Sceneling()->Forward(), direction = (point - Sceneling()->Position()).Flat().Unit();
    const float angle = Angle(start, direction);
    // The sine of the turn, signed by its side: facing +z with the point towards +x gives 1,
    // towards -x gives -1.
    _Anim->SetFloat("Turn", start.z * direction.x - start.x * direction.z);
    // With no angle to cover the loop is skipped, which also keeps the division by angle below
    // from dividing by zero. A turn of 90 degrees at 360 a second takes a quarter of a second.
    for (float u = 0; angle > 0 && u < 1;) {
        u += Time::Delta() * _TurnSpeed / angle;
        Sceneling()->SetForward(Slerp(start, direction, u));
        co_await NextFrame();
    }
    _Anim->SetFloat("Turn", 0);
}

void CharacterController2::AnimationCallback_CreateWaterBall() {
    // Checked again here, since a second click may have set the trigger before the first event
    // arrived.
    if (!waterBallController->WaterBallCreated()) waterBallController->CreateWaterBall();
}

void CharacterController2::AnimationCallback_ThrowBall() {
    if (waterBallController->WaterBallCreated()) waterBallController->ThrowWaterBall(waterBallTarget);
}

}
