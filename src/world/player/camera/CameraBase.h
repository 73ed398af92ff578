#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameplayDirector;

/// One camera mode. It moves its own object, which carries the scene's camera; the manager keeps
/// exactly one of them active.
class CameraBase : public engine::Component {
    ENGINE_TYPE(CameraBase)
public:
    virtual void Initialize(const engine::Ref<GameplayDirector>& director);
    virtual void Deinitialize() { OnDeinitialize(); }
    /// Also for the one that is active already.
    void Activate();
    void Deactivate();
    void UpdateCamera(float deltaTime) {
        if (IsEnabled() && isActive) OnUpdate(deltaTime);
    }
    bool IsActive() const { return isActive; }
    /// Looks at a place of a screen, and gives back the view that it took.
    virtual bool IsOfScreen() const { return false; }

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnUpdate(float) {}
    virtual void OnActivate() {}
    /// At every switch, whether it was active or not.
    virtual void OnDeactivate() {}

    engine::Ref<GameplayDirector> gameplayDirector;
    bool isInitialized = false;
    bool isActive = false;
};

}
