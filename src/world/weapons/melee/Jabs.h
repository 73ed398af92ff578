#pragma once
#include "world/weapons/melee/MeleeWeaponBase.h"

namespace engine {
class Blueprint;
}

namespace App {

/// A syringe: it does not wound, but infects a living human who is not in a reaction already. A rider is pulled off
/// first.
class InjectingJab : public MeleeWeaponBase {
    ENGINE_TYPE(InjectingJab)
protected:
    /// The target has a `Health`, a `LimbController` and a `PlayerAnimatorHandler`.
    virtual void Infect(const SceneRef& target) = 0;

private:
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) final;
};

/// Throws its victim into a random fit.
class CrazyVaccine final : public InjectingJab {
    ENGINE_TYPE(CrazyVaccine)
public:
    enum class ActionType : int32_t { Dance, Choke, Bees, Flee, Vomit };

    CrazyVaccine();
    ~CrazyVaccine() override;

private:
    void Infect(const SceneRef& target) override;

    engine::Held<engine::Blueprint> crazyVaccineController; ///< carries a `CrazyVaccineController`
};

/// Its victim loses limbs and dies within seconds.
class LepraJab final : public InjectingJab {
    ENGINE_TYPE(LepraJab)
private:
    void Infect(const SceneRef& target) override;

    int animationLepraStartID = 700;   ///< the "Choke" values begin one above it
    int animationLepraRangeLenght = 3; ///< how many there are
};

}
