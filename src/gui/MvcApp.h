/*
 * Ties interface parts to the scene's app object. MvcApp holds the behaviours and the gameplay
 * director, and hands them out on request; each GUIBehaviour keeps a reference back to the app it
 * was initialized with.
 */
#pragma once
#include "app/scene/SceneObject.h"
#include "util/extensions/OfType.h"

namespace App {

class GameplayDirectorBase;
class MvcApp;

class GUIBehaviour : public engine::Component {
    ENGINE_TYPE(GUIBehaviour)
public:
    void Initialize(const engine::Ref<MvcApp>& app) {
        // Stored before OnInitialize runs, so overrides can already use frontend.
        frontend = app;
        OnInitialize();
    }

protected:
    virtual void OnInitialize() {}

    engine::Ref<MvcApp> frontend;
};

/// The scene's user interface.
class MvcApp final : public SceneObject {
    ENGINE_TYPE(MvcApp)
public:
    /// Adds to the list.
    template <class T>
    void GetGUIBehaviours(engine::List<engine::Ref<T>>& into) const { AllOfType(guiBehaviours, into); }
    // Empty until SetGameplayDirector is called, so callers should check it.
    const engine::Ref<GameplayDirectorBase>& GameplayDirector() const { return gameplayDirector; }
    void SetGameplayDirector(const engine::Ref<GameplayDirectorBase>& director) { gameplayDirector = director; }
    /// Metres that cameras see at the player's longest view.
    float CameraFarMultiplier() const { return cameraFarMultiplier; }

protected:
    // Places this object in the GUI stage of the scene's initialization order.
    int GetOrder() const override { return InitOrder::GUI; }
    void OnInitilize() override;

private:
    engine::List<engine::Ref<GUIBehaviour>> guiBehaviours;
    engine::Ref<GameplayDirectorBase> gameplayDirector;
    float cameraFarMultiplier = 600;
};

}
