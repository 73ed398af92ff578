#pragma once
#include "world/weapons/WeaponPartBase.h"

namespace engine {
class Body;
}

namespace App {

/// Drives a launched missile straight ahead, and destroys it when its time is up, even while it is disabled.
class MoverBullet : public WeaponPartBase {
    ENGINE_TYPE(MoverBullet)
protected:
    void OnPhysicsStep(float step) override;

private:
    void OnObjectEnabled() override;
    engine::Runlet Expire();

    float Speed = 60;   ///< metres per second
    float Lifetime = 5; ///< seconds
    engine::Ref<engine::Body> m_Body;
};

/// Also steers towards the launcher's locked-on target.
class MoverMissile final : public MoverBullet {
    ENGINE_TYPE(MoverMissile)
private:
    void OnPhysicsStep(float step) override;

    float TurnSpeed = 120; ///< degrees per second
};

}
