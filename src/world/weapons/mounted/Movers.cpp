/*
 * Unless RigidbodyProjectile is set, each physics step sets the body's velocity afresh along the
 * missile's current forward direction, so turning the object is all the steering it needs. The
 * homing variant therefore rotates first and then runs the base step.
 */
#include "world/weapons/mounted/Movers.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"

ENGINE_DESCRIBE(App::MoverBullet) {
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(Lifetime);
}
ENGINE_DESCRIBE(App::MoverMissile) { ENGINE_FIELD(TurnSpeed); }

namespace App {

void MoverBullet::OnObjectEnabled() {
    m_Body = FindComponent<engine::Body>();
    StartRunlet(Expire());
}

engine::Runlet MoverBullet::Expire() {
    co_await engine::Seconds(Lifetime);
    Sceneling()->Destroy();
}

void MoverBullet::OnPhysicsStep(float step) {
    if (!RigidbodyProjectile) m_Body->SetVelocity(Sceneling()->Forward() * Speed);
    if (TorqueObject) TorqueObject->Rotate(TorqueSpeedAxis * step);
}

void MoverMissile::OnPhysicsStep(float step) {
    if (Target && Target->IsActive()) {
        const auto missile = Sceneling();
        const auto wanted =
            engine::Quaternion::Look(Target->Position() + engine::Vector3::Up * 0.5f - missile->Position());
        // At 120 degrees per second, a step of 0.02 s turns the missile by at most 2.4 degrees.
        missile->SetRotation(engine::RotateTowards(missile->Rotation(), wanted, TurnSpeed * step));
    }
    MoverBullet::OnPhysicsStep(step);
}

}
