#pragma once
#include "engine/scene/Blueprint.h"

namespace App {

enum class GunType : int32_t;

/// On a gun that is shown as a pair: creates the second copy, hidden.
class PairWeapon final : public engine::Component {
    ENGINE_TYPE(PairWeapon)
public:
    GunType gunType{};
    engine::Ref<engine::Sceneling> gun;             ///< the copy
    engine::Ref<engine::Sceneling> projectileOuter; ///< the copy's muzzle

private:
    void OnObjectCreated() override;

    engine::Held<engine::Blueprint> replacementBlueprint; ///< needs a child named "ProjectileOuter"
};

/// On the second copy of a weapon: disappears together with the first.
class WeaponPair final : public engine::Component {
    ENGINE_TYPE(WeaponPair)
public:
    void SetWeaponPair(const engine::Ref<engine::Sceneling>& original);

private:
    void OnFrame(float) override;

    engine::Ref<engine::Sceneling> pair;
    bool wasSetUp = false;
};

}
