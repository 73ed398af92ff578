#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/scene/Sceneling.h"
#include "foundation/records/IShopItemPreview.h"

namespace App {

/// Freezes the loose parts of a model while it is on display.
class ShopItemPreview final : public engine::Component, public IShopItemPreview {
    ENGINE_TYPE(ShopItemPreview)
public:
    void ActivatePreview() override { SetKinematicRigidbodies(true); }
    void DeactivatePreview() override { SetKinematicRigidbodies(false); }

private:
    void SetKinematicRigidbodies(bool isKinematic) {
        if (!m_Rigidbodies) {
            Sceneling()->FindAllInChildren(m_Rigidbodies.emplace(), true);
            m_Rigidbodies->RemoveAll([](const engine::Ref<engine::Body>& body) { return body->IsKinematic(); });
        }
        for (const auto& body : *m_Rigidbodies)
            if (body) body->SetKinematic(isKinematic);
    }

    bool m_KinematicRigidbodies = false;                                  ///< a note for authors
    std::optional<engine::List<engine::Ref<engine::Body>>> m_Rigidbodies; ///< those that were dynamic at the first call
};

}

ENGINE_DESCRIBE(App::ShopItemPreview) { ENGINE_FIELD(m_KinematicRigidbodies); }
