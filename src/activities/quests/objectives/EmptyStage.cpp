#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraAnimations.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Hides the passers-by who happen to stand in the picture of a dialogue, before whom it is about. Stands beside the
/// picture's camera.
class EmptyStage final : public engine::Component {
    ENGINE_TYPE(EmptyStage)
private:
    static constexpr float HalfWidth = 1.4f; ///< metres around the line of sight
    static constexpr float Behind = 1.5f;    ///< metres past what it looks at

    void OnObjectEnabled() override {
        const auto picture = FindComponent<CameraSimpleLerp>();
        if (!picture || !picture->pointA || !picture->LookAtTarget) return;
        const Vector3 eye = picture->pointA->Position(), seen = picture->LookAtTarget->Position();
        std::array<Ref<engine::Collider>, 128> found;
        const int count = engine::Physics::FindInCapsule(found, eye, seen + (seen - eye).Unit() * Behind, HalfWidth);
        for (const auto& collider : std::span(found).first(size_t(count))) {
            const auto somebody = collider->Sceneling()->FindInParents<Agent>();
            if (!somebody || somebody.Is<PlayerAgent>()) continue;
            engine::List<Ref<engine::Renderer>> parts;
            somebody->Sceneling()->FindAllInChildren(parts);
            for (const auto& part : parts)
                if (part->IsEnabled()) {
                    part->SetEnabled(false);
                    m_Hidden.push_back(part);
                }
        }
    }
    void OnObjectDisabled() override {
        for (const auto& part : std::exchange(m_Hidden, {}))
            if (part) part->SetEnabled(true);
    }

    std::vector<Ref<engine::Renderer>> m_Hidden;
};

}

ENGINE_DESCRIBE(App::EmptyStage) {}
