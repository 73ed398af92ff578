#pragma once
#include "engine/core/Ref.h"

namespace App {

class And;

enum class SpecialAttackAnimationType : int32_t { Magic = 0, Charge = 1, TailAttack = 2 };

/// A special attack that a boss can choose; made from the animator state behaviour that plays it.
class ISpecialAttackType {
public:
    virtual ~ISpecialAttackType() = default;
    virtual SpecialAttackAnimationType animationType() const = 0;
    int GetAnimationID() const { return animationID; }
    /// The name of its attack conditions, else its kind.
    std::string ToString() const;

    engine::Ref<And> attackConditions; ///< nothing accepts always
    engine::Ref<And> forceCheckWhen;   ///< nothing is never forced
    int forceCheckPriority = 0;        ///< lower is tried first; below 0 it is never forced
    float WaitAfterDelay = 0;          ///< seconds that the boss rests afterwards
    int animationID = 0;
};

class ChargeAttackType final : public ISpecialAttackType {
public:
    SpecialAttackAnimationType animationType() const override { return SpecialAttackAnimationType::Charge; }

    bool ContinuousTurningTowards = false;
};

class MagicAttackType final : public ISpecialAttackType {
public:
    SpecialAttackAnimationType animationType() const override { return SpecialAttackAnimationType::Magic; }

    bool ragdollOnHit = true;
};

class TailsAttackType final : public ISpecialAttackType {
public:
    SpecialAttackAnimationType animationType() const override { return SpecialAttackAnimationType::TailAttack; }
};

}
