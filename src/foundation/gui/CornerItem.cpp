#include "engine/core/Describe.h"
#include "engine/ui/RectTransform.h"
#include "foundation/gui/SharedGui.h"

namespace App {

/// Moves a shared item into the upper left corner on screens that show neither the hero's state nor the map there.
class CornerItem final : public engine::Component {
    ENGINE_TYPE(CornerItem)
    void OnObjectCreated() override {
        m_Frame = engine::RectTransform::Of(Sceneling());
        m_Place = m_Frame->AnchoredPosition();
        m_Shared = Sceneling()->FindInParents<SharedGui>();
    }
    void OnLateFrame(float) override {
        const bool isCornerFree = !m_Shared->PlayerStatsSnippet().GetActiveSelf() && !m_Shared->miniMap.GetActiveSelf();
        if (isCornerFree == m_IsInCorner) return;
        m_IsInCorner = isCornerFree;
        m_Frame->SetAnchoredPosition(isCornerFree ? m_Corner : m_Place);
    }

    engine::Vector2 m_Corner{24, -24}; ///< anchored position in canvas units
    engine::Vector2 m_Place;           ///< beside its neighbours
    engine::Ref<engine::RectTransform> m_Frame;
    engine::Ref<SharedGui> m_Shared;
    bool m_IsInCorner = false;
};

}

ENGINE_DESCRIBE(App::CornerItem) { ENGINE_FIELD(m_Corner); }
