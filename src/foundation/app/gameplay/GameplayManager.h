/*
 * Gives gameplay managers their common lifecycle. The calls of the interface other than GetOrder
 * are final here, so a derived class acts through the protected hooks, whose defaults do nothing
 * or report that it is ready.
 */
#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/app/scene/ISceneObject.h"

namespace App {

class GameplayDirector;

/// The base of every gameplay manager: write the hooks you need.
class GameplayManager : public BaseBehaviour, public IGameplayManager {
    ENGINE_TYPE(GameplayManager)
public:
    // Inside the class this method hides the type of the same name, so the return type needs its
    // App:: prefix.
    engine::Ref<App::GameplayDirector> GameplayDirector() const { return m_GameplayDirector; }

    int GetOrder() const override { return InitOrder::Managers; }
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) final;
    void Initialized() final { OnInitialized(); }
    void Deinitialize() final;
    bool GetIsReadyForRun() final { return OnGetIsReadyForRun(); }
    void Run() final { OnRun(); }
    void LowMemoryWarning() final { OnLowMemoryWarning(); }

protected:
    bool IsInitialized() const { return m_IsInitialized; }
    virtual void OnInitialize() {}
    virtual void OnInitialized() {}
    virtual void OnDeinitialize() {}
    virtual bool OnGetIsReadyForRun() { return true; }
    virtual void OnRun() {}
    virtual void OnLowMemoryWarning() {}

    engine::Ref<App::GameplayDirector> m_GameplayDirector; ///< nothing under a director that is no GameplayDirector

private:
    bool m_IsInitialized = false;
};

}
