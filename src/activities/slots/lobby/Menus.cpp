#include "activities/slots/lobby/Menus.h"
#include "activities/slots/SlotPlayer.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::SlotMenuController) {}
ENGINE_DESCRIBE(App::Slots::LobbyMenuController) {
    type.Operation("ResetPlayer", &App::Slots::LobbyMenuController::ResetPlayer);
}
ENGINE_DESCRIBE(App::Slots::LockButton) {
    ENGINE_FIELD(level);
    ENGINE_FIELD(m_Lock);
}
ENGINE_DESCRIBE(App::Slots::GuiSlider) {
    ENGINE_FIELD(sliderTransforms);
    ENGINE_FIELD(navs);
    ENGINE_FIELD(emptyNav);
    ENGINE_FIELD(fullNav);
    ENGINE_FIELD(changeTime);
}

namespace App::Slots {

void LobbyMenuController::ResetPlayer() { SlotPlayer::Instance->SetDefaultData(); }

void LockButton::OnFrame(float) {
    const bool isOpen = SlotPlayer::Instance->Level() >= level;
    FindComponent<engine::Button>()->SetInteractable(isOpen);
    if (m_Lock) m_Lock->SetActive(!isOpen);
}

void GuiSlider::OnObjectEnabled() {
    Place(1);
    if (sliderTransforms.Count() > 1) StartRunlet(Run());
}

Runlet GuiSlider::Run() {
    constexpr float MoveTime = 0.2f;
    for (;;) {
        co_await engine::Seconds(std::max(changeTime - MoveTime, 0.0f));
        ++current;
        co_await Animate(MoveTime, [this](float t) { Place(t); });
    }
}

void GuiSlider::Place(float progress) {
    const int count = sliderTransforms.Count();
    const float width = FindComponent<engine::RectTransform>()->Width();
    for (int i = 0; i < count; ++i) {
        const int slot = (i - current % count + count) % count;
        const bool isLeaving = count > 1 && slot == count - 1;
        sliderTransforms[size_t(i)]->SetAnchoredPosition({(float(isLeaving ? -1 : slot) + 1 - progress) * width, 0});
    }
    for (int i = 0; i < navs.Count(); ++i)
        SetImageSprite(navs[size_t(i)], i == current % navs.Count() ? fullNav : emptyNav);
}

}
