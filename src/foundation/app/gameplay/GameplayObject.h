#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/app/gameplay/IGameplayManager.h"

namespace App {

class GameplayDirector;

/// The base of what registers with the gameplay director: agents, vehicles, features.
class GameplayObject : public BaseBehaviour, public IGameplayObject {
    ENGINE_TYPE(GameplayObject)
public:
    bool GetIsReadyForRun() final { return OnGetIsReadyForRun(); }
    /// Once, until it is deinitialised.
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) final;
    void Deinitialize() final;
    void Run() final { OnRun(); }

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnRun() {}
    virtual bool OnGetIsReadyForRun() { return true; }

    bool isInitialized = false;
    engine::Ref<GameplayDirector> gameplayDirector; ///< nothing under a director that is no GameplayDirector
};

}
