/*
 * Holds the caption and the countdown of a job mission and advances both once a frame. A caption
 * without a time limit also stops the previous hide timer, which would otherwise hide the new
 * text.
 */
#include "world/jobs/MissionHud.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::MissionLabel) {}
ENGINE_DESCRIBE(App::MissionTimer) {}

namespace App {

void MissionLabel::Show(std::string text, float hideAfter) {
    m_Label = std::move(text);
    m_Active = true;
    if (hideAfter > 0)
        hideTimer.Run(hideAfter);
    else
        hideTimer.Stop();
}

void MissionLabel::Hide() {
    m_Active = false;
    hideTimer.Stop();
}

void MissionLabel::OnFrame(float) {
    if (hideTimer.Done()) Hide();
}

void MissionTimer::StartCountdown(float seconds, std::function<void()> afterTimeExceed) {
    remainTime = seconds;
    AfterTimeExceed = std::move(afterTimeExceed);
    m_Active = true;
}

void MissionTimer::AbortCountdown() {
    AfterTimeExceed = {};
    remainTime = -1;
    m_Active = false;
}

void MissionTimer::OnFrame(float deltaTime) {
    if (!m_Active || remainTime <= 0 || (remainTime -= deltaTime) > 0) return;
    remainTime = -1;
    // Taken out before the call, because the callback can abort this countdown and so clear the
    // member.
    if (const auto expired = std::exchange(AfterTimeExceed, {})) expired();
    AfterTimeExceed = {};
    m_Active = false;
}

}
