#pragma once
#include "engine/scene/Component.h"
#include "gui/PanelType.h"

namespace App {

/// Banners, and which screens have room for them.
class AdvertisementProvider final : public engine::Component {
    ENGINE_TYPE(AdvertisementProvider)
public:
    bool CanDisplayBannerAds(PanelType activeView) const;
    void DisplayBannerAds();
    void HideBannerAds();
};

}
