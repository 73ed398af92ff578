#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Selectable.h"

namespace App {

/// Pulses an element between two ends until it is told to stop, or for a number of times.
class UIEffectBase : public engine::Component {
    ENGINE_TYPE(UIEffectBase)
public:
    enum class Direction : int32_t { Up, Down };

    /// After so many seconds of real time; a count above 0 replaces the authored one.
    void Activate(float delay, bool countsRepeats, int repeats);
    /// It snaps back to its default state in the next frame.
    void Deactivate() { isActivatedOnStart = false; }
    bool IsSetDeactive() const { return isInitialized && IsDefaultState(); }

protected:
    virtual bool IsUpPositionDone() const = 0;
    virtual bool IsDownPositionDone() const = 0;
    virtual bool IsDefaultState() const = 0;
    /// Restores the default state at once.
    virtual void SetDeactive() = 0;
    virtual void OnUpDirectionAction() = 0;
    virtual void OnDownDirectionAction() = 0;
    /// One frame's step.
    virtual void Execute();
    virtual void OnStart() {}
    void CheckDirection();

    bool isActivatedOnStart = false; ///< the effect runs
    bool onlyOneDirection = false;   ///< it rests at the end instead of turning
    Direction direction = Direction::Up;
    bool isReturnToDefaultPosition = false;

private:
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void OnObjectDisabled() override;

    bool isActiveCountRepeat = false;
    int countRepeat = 3;
    int currentCountRepeat = 0;
    bool isActiveWithDelay = false;
    float activeDelay = 0.5f; ///< real seconds still to wait
    bool isInitialized = false;
};

class UIScaleEffect final : public UIEffectBase {
    ENGINE_TYPE(UIScaleEffect)
private:
    bool IsUpPositionDone() const override;
    bool IsDownPositionDone() const override;
    bool IsDefaultState() const override;
    void SetDeactive() override { Sceneling()->SetLocalScale(defaultValue); }
    void OnUpDirectionAction() override { MoveTowards(toValue); }
    void OnDownDirectionAction() override { MoveTowards(fromValue); }
    void Execute() override;
    void OnReturnToDefaultPosition();
    void MoveTowards(engine::Vector3 target);

    float speed = 2; ///< scale units per real second
    engine::Vector3 fromValue{1, 1, 1}, toValue{1.3f, 1.3f, 1.3f}, defaultValue{1, 1, 1};
};

/// Makes a button glow.
class UISelectableColorMultiplierEffect final : public UIEffectBase {
    ENGINE_TYPE(UISelectableColorMultiplierEffect)
private:
    bool IsUpPositionDone() const override { return currentValue.multiplier >= toValue; }
    bool IsDownPositionDone() const override { return currentValue.multiplier <= fromValue; }
    bool IsDefaultState() const override { return currentValue.multiplier == defaultValue; }
    void SetDeactive() override { SetMultiplier(defaultValue); }
    void OnUpDirectionAction() override { MoveTowards(toValue); }
    void OnDownDirectionAction() override { MoveTowards(fromValue); }
    void OnStart() override;
    void MoveTowards(float target);
    void SetMultiplier(float multiplier);

    float speed = 10000; ///< per second of game time as it passes in menus: 10000 is one unit per real second
    float defaultValue = 1, fromValue = 1, toValue = 2;
    engine::ColorBlock currentValue;
    engine::Ref<engine::Selectable> control;
};

}
