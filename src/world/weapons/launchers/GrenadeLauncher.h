#pragma once
#include "world/weapons/launchers/BlastLauncher.h"

namespace App {

/// Lobs a shell that calls `ExplosionDetection` where it lands. Its blast deals full damage up to the radius.
class GrenadeLauncher final : public BlastLauncher {
    ENGINE_TYPE(GrenadeLauncher)
public:
    GrenadeLauncher() : BlastLauncher(0.75f, 0.2f, 7) {}

private:
    void OnInitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void ThrowAndDecreaseHealth(GravityTarget& target, const Push& push) override;
    bool ThrowsLooseBodies() const override { return false; }

    engine::Held<engine::Blueprint> bulletBlueprint; ///< carries a `GrenadeProjectile`
    AbilitySounds sounds;
    float weaponDissipation = 0.05f; ///< scatter per axis of the unit launch direction
};

}
