/*
 * Mirrors one objective's short description and remaining time into two text fields. Show stores
 * the objective and hooks its TextChanged, Hide undoes both, and OnFrame polls the time in
 * between.
 */
#include "activities/quests/screens/QuestInfoControl.h"
#include "activities/quests/GameplayObjective.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::QuestInfoControl) {
    ENGINE_FIELD(textCountDown);
    ENGINE_FIELD(textDescription);
}

namespace App {

constexpr float CountdownRefreshInterval = 0.25f; ///< seconds

void QuestInfoControl::OnObjectCreated() {
    if (!m_Objective) CleanText(); // the first `Show` is what creates it
}

void QuestInfoControl::Show(const engine::Ref<GameplayObjective>& objective) {
    m_Objective = objective;
    objective->TextChanged = [self = engine::Ref(this)] {
        if (self) self->OnTextChanged();
    };
    OnTextChanged();
    Sceneling()->SetActive(true);
}

void QuestInfoControl::Hide() {
    // The exchange empties m_Objective, so a second Hide finds nothing to unhook.
    if (const auto objective = std::exchange(m_Objective, {})) objective->TextChanged = {};
    CleanText();
    Sceneling()->SetActive(false);
}

void QuestInfoControl::CleanText() {
    textCountDown->SetText("");
    textDescription->SetText("");
}

void QuestInfoControl::OnTextChanged() {
    if (m_Objective) textDescription->SetText(m_Objective->ShortDecription());
}

void QuestInfoControl::OnFrame(float deltaTime) {
    if (!m_Objective) return;
    const float remaining = m_Objective->RemainingTime();
    textCountDown->Sceneling()->SetActive(remaining > 0);
    // The interval only runs while time remains. With frames of 0.1 seconds, 0.25 falls to 0.15,
    // 0.05 and -0.05, so the third frame redraws.
    if (remaining <= 0 || (updateTime -= deltaTime) > 0) return;
    updateTime = CountdownRefreshInterval;
    // Fractions are cut off: 125.9 seconds show as 2:05.
    textCountDown->SetText(engine::Format("{0:0}:{1:00}", int(remaining) / 60, int(remaining) % 60));
}

}
