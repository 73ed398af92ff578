#pragma once
#include "foundation/input/AxisAction.h"

namespace App {

/// A stick, or a finger that drags. Screens also listen to it as to four buttons that repeat.
class Axes2Action final : public InputAction, public IAxes2Action {
public:
    static constexpr float AXIS_VALUE_TO_CLICK = 0.75f, AXIS_VALUE_TO_RELEASE = 0.25f;
    static constexpr float AXIS_CLICKS_DELAY =
        0.25f; ///< seconds between two clicks of a stick that is held; twice that before the second

    explicit Axes2Action(std::string name = {});

    engine::Vector2 GetAxes() const override;
    bool Touched() const override;
    void ResetVirtualAxis() override;
    void AddOnStickClickListener(const engine::Listener<>& listener, Axes2UsedDirection direction) override;
    void RemoveOnStickClickListener(const engine::Listener<>& listener, Axes2UsedDirection direction) override;
    void RemoveAllOnStickClickListeners(Axes2UsedDirection direction) override;

    // For the builder
    void PreInit(const InputServices& services, float virtualAxisSpeed, bool snapHorizontalAxis, bool snapVerticalAxis);
    /// Its mouse and touch sources report a distance per frame. Physics steps then get their share of that distance.
    void SetReportsMovement(bool reportsMovement) { m_ReportsMovement = reportsMovement; }
    void Clear() override;
    void AddKeyboardAxes2(engine::Name horizontalAxis, engine::Name verticalAxis, const Axes2Modulation& modulation,
                          InputConditions conditions, engine::List<CombinationItem> combinations,
                          ControllerType controllerType);
    void AddTouchscreenAxes2(const engine::Ref<IAxes2TouchInput>& axes, const Axes2Modulation& modulation,
                             InputConditions conditions, ControllerType controllerType);

private:
    struct StickClickAction {
        engine::Vector2 Axis;
        engine::Event<> OnClick;
        bool WasClicked = false;
        bool IsHeldOver = false; ///< pushed for something else, before anybody listened
    };

    engine::Vector2 AxesOf(const Axes2InputItem& item) const;
    bool IsMoved(const Axes2InputItem& item) const;
    bool IsPushed(engine::Vector2 direction) const;
    std::optional<engine::Vector2> TouchAxes() const;
    std::optional<engine::Vector2> AnalogAxes() const;
    std::optional<engine::Vector2> DigitalAxes() const;
    void AccumulateMovement();
    float UsedBefore(int64_t step) const;
    void UpdateStates(float deltaTime);
    void OnUpdateFinal();
    void ClearDigitalAxes() const;

    double m_delayTimer = 0; ///< when a held direction clicks again, on the unscaled clock
    engine::List<Axes2InputItem> m_axes2Items, m_digitalAxes2Items, m_touchAxes2Items;
    mutable VirtualAxisHandler m_virtualHorizontalAxisHandler,
        m_virtualVerticalAxisHandler;              ///< back to 0 as soon as a stick or finger takes over
    Axes2Modulation m_digitalAxes2Modulation;      ///< of the digital pair that moved them last
    mutable bool m_digitalAxes2Touched = false;    ///< they are in use
    std::array<StickClickAction, 4> m_stickClicks; ///< by direction

    bool m_ReportsMovement = false;
    engine::Vector2 m_Movement; ///< that physics steps have not used yet
    float m_MovementTime = 0;   ///< game seconds of the frames in which it was made
    int64_t m_FirstStep = 0;    ///< that gets a share of it
};

}
