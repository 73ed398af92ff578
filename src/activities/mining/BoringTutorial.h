#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Sceneling.h"

namespace engine {
class SphereCollider;
}

namespace App {

/// Tells a new player what to do next. The manager adds it to its own object while the tutorial is not complete.
class BoringTutorial final : public engine::Component {
    ENGINE_TYPE(BoringTutorial)
public:
    void OnShowTutorial(const engine::Payload&, const engine::Payload& data);
    void DeactiveTutorialButton() { OfferPage(""); }

private:
    static constexpr float interactionTriggerRange = 1.5f; ///< metres

    void OnObjectCreated() override;
    void OnFirstFrame() override;
    void OnObjectDisabled() override { DeactiveTutorialButton(); }
    void OnObjectDestroyed() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnMine(const engine::Payload&, const engine::Payload&);
    void OnTutorialComplete(const engine::Payload&, const engine::Payload& data);
    /// Puts a page behind the HUD's help button.
    void OfferPage(const char* id);

    engine::Ref<engine::SphereCollider> interactionTrigger;
};

}
