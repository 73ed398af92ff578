#include "engine/core/Describe.h"
#include "engine/ui/RectTransform.h"
#include "foundation/input/InputModeProvider.h"

namespace App {

/// Keeps an element beside another one, except on phones and tablets.
class CopyLayoutPosition final : public engine::Component {
    ENGINE_TYPE(CopyLayoutPosition)
private:
    void OnObjectCreated() override { m_rect = FindComponent<engine::RectTransform>(); }
    void OnFrame(float) override {
        if (InputModeProvider::IsMobilePlatform() || !targetTransform) return;
        m_rect->SetAnchoredPosition(boundsPivot * targetTransform->Height() + positionOffset +
                                    targetTransform->AnchoredPosition());
    }

    engine::Ref<engine::RectTransform> targetTransform; ///< may be missing
    engine::Vector2 boundsPivot;                        ///< in heights of the target, on both axes
    engine::Vector2 positionOffset;                     ///< canvas units
    engine::Ref<engine::RectTransform> m_rect;
};

}

ENGINE_DESCRIBE(App::CopyLayoutPosition) {
    ENGINE_FIELD(targetTransform);
    ENGINE_FIELD(boundsPivot);
    ENGINE_FIELD(positionOffset);
}
