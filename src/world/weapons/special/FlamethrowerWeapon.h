#pragma once
#include "foundation/app/WhoIs.h"
#include "world/weapons/special/ChargeWeapon.h"

namespace App {

class ParticlesGroup;
class TriggerStaySensor;

/// Burns everything inside a flame that reaches to the first obstacle. Its ammunition is the fuel in the tank, and its
/// reserve counts spare tanks.
class FlamethrowerWeapon final : public ChargeWeapon {
    ENGINE_TYPE(FlamethrowerWeapon)
public:
    FlamethrowerWeapon() : ChargeWeapon(15) {}
    engine::Ref<engine::Sceneling> AttackPosition() const override { return flameOuter; }
    bool IsAutomat() const override { return true; }
    void FocusMissileOuterTo(engine::Vector3 target) override { flameOuter->LookAt(target); }
    int GetAmmoCommonReserve() const override { return 10; }

private:
    static constexpr float AmmoDecreaseSpeed = 16; ///< fuel per second, of a tank of 100
    static constexpr float ReloadDuration = 2.5f;  ///< seconds

    void OnObjectCreated() override;
    void OnDisarm() override { ShowFlame(false); }
    void OnFixedUpdate(float) override { checkedFlameTransforms.clear(); }
    void OnUpdate(float deltaTime) override;
    void ShowFlame(bool isBurning);
    float FlameLength() const;
    void OnFlameTriggerStay(const engine::Ref<engine::Collider>& other);
    void Heat(const engine::Ref<engine::Sceneling>& human) const;

    bool testRaycast = true; ///< obstacles shorten the flame
    engine::Ref<ParticlesGroup> flameParticles;
    engine::Ref<engine::Sceneling> flameOuter;    ///< the nozzle; its z scale is the flame's length in metres
    engine::Ref<TriggerStaySensor> flameCollider; ///< active only while the flame burns
    engine::LayerMask layerMask;                  ///< of obstacles
    engine::Held<engine::AudioClip> fireClip;     ///< a loop; may be empty
    WhoIs::UsedTransforms checkedFlameTransforms; ///< treated in this physics step
};

}
