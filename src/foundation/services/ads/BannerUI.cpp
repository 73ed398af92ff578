#include "foundation/services/ads/BannerUI.h"
#include "engine/core/Describe.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/services/ads/BrolvecAdsListener.h"

ENGINE_DESCRIBE(App::BannerUIManager) { ENGINE_FIELD(MainCamera); }
ENGINE_DESCRIBE(App::BannerUI) { ENGINE_FIELD(is_offsetBannerheight); }

namespace App {

bool BannerUIManager::HasRun() {
    const auto manager = DontDestroyOnLoadManager::GetComponent<BannerUIManager>();
    return manager && manager->m_HasRun;
}

float BannerUIManager::OffsetHeight() {
    const auto manager = DontDestroyOnLoadManager::GetComponent<BannerUIManager>();
    return manager ? manager->offsetHeight : 0;
}

std::optional<float> BannerUIManager::Measure(float width, float height, float dpi, float aspect) {
    if (dpi < 200 || aspect < 1.25f || (height <= 720 && width <= 1280)) return {};
    return bannerHeight / (height / referenceHeight) * (std::hypot(height, width) / height);
}

void BannerUIManager::OnObjectCreated() {
    if (DontDestroyOnLoadManager::HasInstance<BannerUIManager>()) return Sceneling()->Destroy();
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void BannerUIManager::OnFirstFrame() {
    m_HasRun = true;
    FitScreen(float(engine::Window::Width()), float(std::max(1, engine::Window::Height())),
              engine::Window::DotsPerInch());
}

void BannerUIManager::FitScreen(float width, float height, float dpi) {
    const auto offset = Measure(width, height, dpi, MainCamera ? MainCamera->Aspect() : width / height);
    BrolvecAdsListener::m_NoBanner = !offset;
    offsetHeight = offset.value_or(0);
}

void BannerUI::OnFirstFrame() {
    AdsListenersProvider::Instance().BrolvecAdsListener().OnBannerUIEvent.Add(this, &BannerUI::Layout);
    Layout();
}

void BannerUI::Layout() {
    if (BrolvecAdsListener::m_NoBanner || !AdsListenersProvider::Instance().BrolvecAdsListener().IsBannerLoaded())
        return;
    const auto rect = FindComponent<engine::RectTransform>();
    const float offset = BannerUIManager::OffsetHeight();
    const engine::Vector2 top = rect->OffsetMax();
    if (!is_offsetBannerheight)
        rect->SetOffsetMax({top.x, std::min(top.y, -offset)});
    else if (!m_Initialized)
        rect->SetOffsetMax({top.x, top.y - offset});
    m_Initialized = true;
}

}
