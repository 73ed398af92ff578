#pragma once

namespace App {

/// The sprint of a gamepad: no thumb keeps its stick pressed while it steers, so one click lasts until the stick rests,
/// or until the next click.
class ClickedSprint {
public:
    void Update(bool isClicked, bool isHeld, bool isPushed, float deltaTime) {
        constexpr float LongestRest = 0.25f; // seconds; a thumb that turns back passes the middle sooner
        if (isClicked) m_IsOn = !m_IsOn;
        m_IsPushed = isPushed;
        m_Rest = isPushed || isHeld ? 0 : m_Rest + deltaTime;
        if (m_Rest > LongestRest) m_IsOn = false;
    }
    void End() { m_IsOn = false; }
    bool IsOn() const { return m_IsOn && m_IsPushed; }

private:
    bool m_IsOn = false, m_IsPushed = false;
    float m_Rest = 0; ///< seconds for which the stick has been in its middle
};

}
