#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"

namespace App {

/// Marks the aim point while the hero is on foot. The crosshair only shows for weapons, but the rope, powers and
/// grenades are aimed too.
class AimDot final : public engine::Component {
    ENGINE_TYPE(AimDot)
    void OnFrame(float) override {
        if (!m_Views) m_Views = ServiceLocator::Get<ViewsManager>();
        m_Image->SetEnabled(m_Views && m_Views->CompareActiveViewType(PanelType::Game));
    }

    engine::Ref<engine::Image> m_Image;
    engine::Ref<ViewsManager> m_Views;
};

}

ENGINE_DESCRIBE(App::AimDot) { ENGINE_FIELD(m_Image); }
