/*
 * Passes the calls of the interface on to hooks that do nothing until overridden, with the app
 * stored before OnInitialize so that this hook can already use it.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/IView.h"

namespace App {

/// Write the hooks you need. Their errors reach the caller.
class GUIBehaviour : public engine::Component, public IGUIBehaviour {
    ENGINE_TYPE(GUIBehaviour)
public:
    void Initialize(const engine::Ref<MvcApp>& app) override {
        frontend = app;
        OnInitialize();
    }
    void UpdateControl(float deltaTime) override { OnUpdate(deltaTime); }
    void Deinitialize() override { OnDeinitialize(); }
    void Run() override { OnRun(); }

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnUpdate(float) {}
    virtual void OnRun() {}

    // Empty before Initialize, and not cleared by Deinitialize, so OnDeinitialize can still use
    // it.
    engine::Ref<MvcApp> frontend;
};

}
