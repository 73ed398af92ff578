#pragma once
#include "engine/core/Payload.h"

namespace engine {
class Sceneling;
}

namespace App {

enum class PanelType : int32_t;
class GlobalVars;
class MvcApp;
class SceneBase;
class SharedGui;
class VarsManager;
class ViewsManager;

/// What controllers and snippets see of the scene's interface.
class IMvcApp {
public:
    virtual ~IMvcApp() = default;
    virtual engine::Ref<GlobalVars> GetVars() const = 0;
    virtual engine::Ref<SceneBase> Scene() const = 0;
    virtual engine::Ref<App::ViewsManager> ViewsManager() const = 0;
};

/// A screen's link to the game: it is handed the context and writes what the view shows.
class IViewController {
public:
    virtual ~IViewController() = default;
    virtual engine::Ref<IMvcApp> Frontend() const = 0;
    virtual void Initialize(const engine::Ref<MvcApp>& app, const engine::Ref<ViewsManager>& viewsManager,
                            const engine::Ref<GlobalVars>& vars, const engine::Ref<VarsManager>& varsManager,
                            const engine::Ref<SharedGui>& shared) = 0;
    virtual void Deinitialize() = 0;
    virtual void Show(const engine::Payload& context) = 0;
    virtual void Hide() = 0;
    virtual void Suspend() = 0; ///< another screen opens on top
    virtual void Resume() = 0;
    virtual void LateUpdateCall() = 0;
    virtual engine::Payload GetContext() const = 0;
};

/// A screen.
class IView {
public:
    virtual ~IView() = default;
    virtual bool CanManageAudioVolume() const = 0;
    virtual PanelType GetViewType() const = 0;
    virtual engine::Ref<IViewController> GetController() const = 0;
    virtual engine::Ref<engine::Sceneling> GetTransform() const = 0;
    virtual bool IsGameplayView() const = 0; ///< the world goes on behind it
    virtual bool LockingCursor() const = 0;
    virtual bool IgnoreEventSystem() const = 0; ///< the buttons yes and no do not reach the selected element
    virtual void Initialize(const engine::Ref<GlobalVars>& vars) = 0;
    virtual void Deinitialize() = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void Suspend() = 0;
    virtual void Resume() = 0;
    virtual void LateUpdateCall() = 0;
    virtual void RegisterInputs() = 0;
    virtual void UnregisterInputs(bool cleanAllGUIInputs) = 0;
    virtual bool IsListening() const = 0; ///< its inputs are registered: no popup or dialog has taken them
};

/// A template that serves many screens: its creator sets the type.
class IGenericView {
public:
    virtual ~IGenericView() = default;
    virtual void SetViewType(PanelType type) = 0;
};

/// A small element that refreshes itself, outside of any screen.
class ISnippet {
public:
    virtual ~ISnippet() = default;
    virtual void Initialize(const engine::Ref<GlobalVars>& vars, const engine::Ref<IMvcApp>& frontend) = 0;
    virtual void LateUpdateCall() = 0;
};

/// A component of the interface that is ticked with the frame.
class IGUIBehaviour {
public:
    virtual ~IGUIBehaviour() = default;
    virtual void Initialize(const engine::Ref<MvcApp>& frontend) = 0;
    virtual void UpdateControl(float deltaTime) = 0;
    virtual void Deinitialize() = 0;
    virtual void Run() = 0;
};

}
