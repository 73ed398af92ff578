#pragma once
#include "engine/core/List.h"
#include "foundation/gui/GUIBehaviour.h"

namespace engine {
class Camera;
class Image;
}

namespace App {

class PlayerAgent;

/// One mark that points at an attacker while it fades in and out.
class HitIndicator final : public engine::Component {
    ENGINE_TYPE(HitIndicator)
public:
    const engine::Ref<engine::Sceneling>& Target() const { return m_Target; }
    bool IsReady() const { return !Sceneling()->IsActiveSelf(); }
    void Show(const engine::Ref<engine::Sceneling>& target);
    void Hide();

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;

    engine::Ref<engine::Sceneling> m_Target;
    engine::Ref<engine::Image> image;
    bool isFadeIn = false;
};

/// Marks around the middle of the screen that point to those who hurt the hero.
class HUDHitIndicator final : public GUIBehaviour {
    ENGINE_TYPE(HUDHitIndicator)
public:
    void Show(const engine::Ref<engine::Sceneling>& attacker);

private:
    void OnInitialize() override;
    void OnUpdate(float) override;
    /// The mark that points at the target already, else a free one; nothing when all are busy.
    engine::Ref<HitIndicator> GetIndicator(const engine::Ref<engine::Sceneling>& target) const;
    engine::Ref<PlayerAgent> Owner() const;

    engine::Ref<engine::Camera> _camera;
    engine::List<engine::Ref<HitIndicator>> indicators;
};

}
