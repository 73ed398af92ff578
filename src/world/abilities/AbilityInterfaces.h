#pragma once

namespace App {

/// Hears the effect-start event of a fight animation.
class IEffectStartListener {
public:
    virtual ~IEffectStartListener() = default;
    virtual void OnEffectStart(const std::string& data) = 0;
};

/// A passive power triggered by fight moves.
class ICombatMovementListener {
public:
    virtual ~ICombatMovementListener() = default;
    virtual bool CanReactOnCombatMove(const std::string& movementID) = 0;
};

/// A passive power that waits for the peak of the storm animation.
class IStormAnimationListener {
public:
    virtual ~IStormAnimationListener() = default;
    virtual void AnimationReady() = 0;
};

}
