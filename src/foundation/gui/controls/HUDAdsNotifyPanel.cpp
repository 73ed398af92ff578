/*
 * Runs a countdown on a panel and calls back when it reaches zero. Activate stores the advert,
 * fills the timer from the settings and shows the object; OnFrame takes real time off the timer,
 * then hands the advert to OnAdsNotifyEnd and hides the panel through Deactive. The count stands
 * still while the loading screen is active.
 */
#include "foundation/gui/controls/HUDAdsNotifyPanel.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/controls/LoadingScreen.h"

ENGINE_DESCRIBE(App::AdsNotifySettings) {
    ENGINE_FIELD(m_Duration);
    ENGINE_FIELD(m_MessageID);
}
ENGINE_DESCRIBE(App::HUDAdsNotifyPanel) {
    ENGINE_FIELD(m_DefaultSettings);
    ENGINE_FIELD(m_Message);
    ENGINE_FIELD(m_Time);
}
ENGINE_DESCRIBE(App::HUDAdsControlsHolder) { ENGINE_FIELD(m_HUDAdsNotifyPanel); }

namespace App {

void HUDAdsNotifyPanel::OnObjectCreated() {
    // An Activate that came before this call must keep its panel on show.
    if (!m_IsActivate) Sceneling()->SetActive(false);
}

void HUDAdsNotifyPanel::Activate(Advert advert) {
    m_AdItemLoadingInfo = std::move(advert);
    m_Timer = Settings().Duration();
    m_Message->SetText(LocalizationManager::GetLocalizedText(Settings().MessageID()));
    ShowTime();
    m_IsActivate = true;
    Sceneling()->SetActive(true);
}

void HUDAdsNotifyPanel::Deactive() {
    m_AdItemLoadingInfo = {};
    m_Timer = 0;
    m_IsActivate = false;
    Sceneling()->SetActive(false);
}

void HUDAdsNotifyPanel::OnFrame(float) {
    const auto loading = LoadingScreen::Instance();
    if (!m_IsActivate || (loading && loading->Sceneling()->IsActive())) return;
    m_Timer -= engine::Time::UnscaledDelta();
    ShowTime();
    if (m_Timer > 0) return;
    // Deactive drops the advert, so the callback has to come first.
    if (OnAdsNotifyEnd) OnAdsNotifyEnd(m_AdItemLoadingInfo);
    Deactive();
}

// The last frame can take the timer below zero; the clamp keeps a minus off the display.
void HUDAdsNotifyPanel::ShowTime() const { m_Time->SetText(engine::Format("{0:N0}", std::max(m_Timer, 0.f))); }

void HUDAdsControlsHolder::OnObjectCreated() {
    if (m_HUDAdsNotifyPanel) m_HUDAdsNotifyPanel->Deactive();
}

}
