/*
 * Implements the scene-object interface with final methods that forward to protected virtual
 * hooks, so a derived class changes its behaviour only there. Initialize stores the scene for the
 * hooks. Run drops its own argument, so OnRun has to use the stored scene and needs Initialize to
 * have come first.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/scene/ISceneObject.h"

namespace App {

/// The base of scene objects: write the hooks you need.
class SceneObject : public engine::Component, public ISceneObject {
    ENGINE_TYPE(SceneObject)
public:
    int Order() const final { return GetOrder(); }
    bool IsInitialized() const final { return isInitialized; }
    bool IsReadyForActivation() final { return GetIsReadyForActivation(); }
    void Initialize(const engine::Ref<SceneBase>& inScene) final {
        scene = inScene;
        // The hook can already use the scene, but IsInitialized answers false until it has
        // returned.
        OnInitilize();
        isInitialized = true;
    }
    void Run(const engine::Ref<SceneBase>&) final { OnRun(); }
    void Deinitialize() final { OnDeinitialize(); }
    void Update(float deltaTime) final { OnUpdate(deltaTime); }
    void LowMemoryWarning() final { OnLowMemoryWarning(); }

protected:
    virtual int GetOrder() const = 0;
    virtual void OnInitilize() {}
    virtual void OnDeinitialize() {}
    virtual void OnUpdate(float) {}
    virtual void OnRun() {}
    virtual void OnLowMemoryWarning() {}
    virtual bool GetIsReadyForActivation() { return true; }

    engine::Ref<SceneBase> scene;
    bool isInitialized = false;
};

}
