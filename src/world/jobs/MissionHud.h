#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

/// The caption of the running job mission. It only holds state; the HUD's vars copy it each frame.
class MissionLabel final : public engine::Component {
    ENGINE_TYPE(MissionLabel)
public:
    /// With `hideAfter` 0 or less it stays until it is hidden or replaced.
    void Show(std::string text, float hideAfter);
    /// Keeps the text.
    void Hide();
    bool Active() const { return m_Active; }
    const std::string& Label() const { return m_Label; }

private:
    void OnFrame(float) override;

    bool m_Active = false;
    std::string m_Label;
    DurationTimer hideTimer;
};

/// The countdown of the running job mission, in game time.
class MissionTimer final : public engine::Component {
    ENGINE_TYPE(MissionTimer)
public:
    /// Replaces a running countdown. One of no length never runs out.
    void StartCountdown(float seconds, std::function<void()> afterTimeExceed);
    void AbortCountdown();
    bool Active() const { return m_Active; }
    /// Rounded to whole seconds; 0 while idle.
    int GetRemainTime() const { return m_Active && std::isfinite(remainTime) ? int(std::nearbyint(remainTime)) : 0; }

private:
    void OnFrame(float deltaTime) override;

    bool m_Active = false;
    float remainTime = -1; ///< seconds
    std::function<void()> AfterTimeExceed;
};

}
