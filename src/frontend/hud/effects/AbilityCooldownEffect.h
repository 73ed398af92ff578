/*
 * Declares a component that polls one bound ability each frame and dims the graphics under it.
 * BindAbility only stores the ability; the next OnFrame picks it up.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class Graphic;
}

namespace App {

class Ability;
class GameplayDirector;

/// Dims an ability's button while it is not ready.
class AbilityCooldownEffect final : public engine::Component {
    ENGINE_TYPE(AbilityCooldownEffect)
public:
    void BindAbility(const engine::Ref<Ability>& ability) { bindedAbility = ability; }

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    float targetOpacity = 0.5f; ///< alpha while not ready
    engine::List<engine::Ref<engine::Graphic>> m_uiElements;
    engine::Ref<GameplayDirector> m_gameplayDirector;
    engine::Ref<Ability> bindedAbility;
    // Starts true, so a first frame that is ready leaves the alpha as it is.
    bool wasReady = true;
};

}
