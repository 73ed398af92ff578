#pragma once
#include "world/weapons/launchers/KnockbackFirearm.h"

namespace App {

/// A launcher whose shots call it back for their blast, which breaks props, throws and damages bodies, and hurts the
/// shooter when he stands too close.
class BlastLauncher : public KnockbackFirearm {
    ENGINE_TYPE(BlastLauncher)
public:
    void ExplosionDetection(engine::Vector3 point);

protected:
    BlastLauncher(float humanForce, float vehicleForce, float radius)
        : humanForceMultiplier(humanForce), vehicleForceMultiplier(vehicleForce), damageRadius(radius) {}

    /// How one body lies to the blast.
    struct Push {
        engine::Vector3 direction; ///< outwards and upwards, weakened by the distance
        float force;               ///< the multiplier for this kind of body
        float falloff;             ///< 1 at the centre, 0 at the radius and beyond
    };

    virtual void ThrowAndDecreaseHealth(GravityTarget& target, const Push& push) = 0;
    virtual bool ThrowsLooseBodies() const { return true; }

    /// Gives the body a random tumble.
    static void Tumble(const GravityTarget& target);
    /// A living body screams and takes this share of the weapon's damage.
    void Hurt(const engine::Ref<engine::Sceneling>& object, float share) const;

private:
    void HitPropsInBlast(const engine::Ref<engine::Collider>& collider, engine::Vector3 point) const;
    float Falloff(float distance) const { return distance < damageRadius ? 1 - distance / damageRadius : 0; }

    float humanForceMultiplier;
    float vehicleForceMultiplier; ///< for everything but people
    float damageRadius;           ///< metres
    engine::LayerMask targetMask;
};

/// Where lobbed shots are aimed: at the crosshair's hit, else a little ahead of the shooter.
engine::Vector3 LobAimPoint(const WeaponBase& weapon);
/// The launch direction of a lobbed shot: `forward`, raised a little and scattered by up to `dissipation` per axis.
engine::Vector3 LobDirection(engine::Vector3 forward, float dissipation);

}
