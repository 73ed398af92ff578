#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/player/RopeController.h"

namespace App {

/// Marks the aim point while the hero is on foot. The crosshair only shows for weapons, but the rope, powers and
/// grenades are aimed too.
class AimDot final : public engine::Component {
    ENGINE_TYPE(AimDot)
    void OnFrame(float) override {
        if (!m_Views) m_Views = ServiceLocator::Get<ViewsManager>();
        const bool isShown = m_Views && m_Views->CompareActiveViewType(PanelType::Game);
        m_Image->SetEnabled(isShown);
        if ((m_UntilCheck -= engine::Time::UnscaledDelta()) > 0) return;
        m_UntilCheck = 0.1f;
        const auto director = isShown ? ServiceLocator::Get<GameplayDirector>(false) : nullptr;
        const auto hero = director ? director->Player() : nullptr;
        engine::RayHit hit;
        const auto rope = hero ? hero->RopeController() : nullptr;
        const auto guns = hero ? hero->ShotController() : nullptr; // whose crosshair it would distract from
        const bool isInReach = rope && !(guns && guns->Running()) && rope->TryFindTargetPosition(hit);
        if (isInReach) m_Landing = rope->LandingPoint(hit);
        if (m_InReach) m_InReach->SetActive(isInReach);
    }

    void OnLateFrame(float) override {
        const auto camera = ServiceLocator::GetCamera();
        if (!m_InReach || !m_InReach->IsActive() || !camera) return;
        const engine::Vector3 point = camera->WorldToScreen(m_Landing);
        if (point.z > 0) m_InReach->SetPosition({point.x, point.y, 0});
    }

    engine::Ref<engine::Image> m_Image;
    engine::Ref<engine::Sceneling> m_InReach; ///< shown where the rope would take him
    engine::Vector3 m_Landing;
    engine::Ref<ViewsManager> m_Views;
    float m_UntilCheck = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::AimDot) {
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_InReach);
    type.Order(engine::Hook::LateFrame, 1100); // after the cameras have moved
}
