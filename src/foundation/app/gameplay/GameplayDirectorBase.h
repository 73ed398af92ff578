#pragma once
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/app/scene/SceneBase.h"

namespace engine {
class Camera;
}

namespace App {

class PlayerAgent;

/// Owns a game scene's managers, gameplay objects and updatable components, and drives them.
class GameplayDirectorBase : public engine::Component, public ISceneObject {
    ENGINE_TYPE(GameplayDirectorBase)
public:
    engine::Ref<SceneBase> Scene() const { return scene; }
    engine::Ref<SaveEntities> Saves() const { return scene ? scene->Saves() : engine::Ref<SaveEntities>(); }
    engine::Ref<IGameConfig> GameConfig() const { return scene->GameData()->GameConfig(); }
    bool IsGameRunning() const { return isRunning; }
    bool IsLowQuality() const { return m_IsLowQuality; }
    virtual engine::Ref<PlayerAgent> Player() const { return {}; }
    virtual engine::Ref<engine::Camera> Camera() const { return {}; }

    void Register(const engine::Ref<IUpdatableComponent>& component);
    void Unregister(const engine::Ref<IUpdatableComponent>& component);
    /// Initialises it at once, or with the director, and ticks it when it is updatable. What comes after the run step
    /// is never run.
    void Register(const engine::Ref<IGameplayObject>& obj);
    void Unregister(const engine::Ref<IGameplayObject>& obj);
    void Register(const engine::Ref<IGameplayManager>& manager);
    void Unregister(const engine::Ref<IGameplayManager>& manager);

    template <class T>
    engine::Ref<T> GetManager() const {
        return FirstOfType<T>(managers);
    }
    template <class T>
    engine::Ref<T> GetGameplayObject() const {
        return FirstOfType<T>(gameplayObjects);
    }
    /// Adds to the list; so does the next.
    template <class T>
    void GetGameplayObjects(engine::List<engine::Ref<T>>& result) const {
        AllOfType(gameplayObjects, result);
    }
    template <class T>
    void GetInterfaces(engine::List<engine::Ref<T>>& result) const {
        AllOfType(gameplayObjects, result);
        AllOfType(managers, result);
    }
    template <class T>
    engine::Ref<T> GetGameService() const {
        return scene->GetGameService<T>();
    }

    /// The newest departure from that scene, or simply the newest.
    std::shared_ptr<PlaceData> FindTeleportPlaceDataByScene(std::string_view sceneID, bool isReturnLast) const;
    void SetPause(bool pause);

    int Order() const final { return InitOrder::Director; }
    bool IsInitialized() const final { return isInitialized; }
    bool IsReadyForActivation() final { return GetIsReadyForRun(); }
    void Initialize(const engine::Ref<SceneBase>& inScene) final;
    void Run(const engine::Ref<SceneBase>& inScene) final;
    void Deinitialize() final;
    void Update(float deltaTime) final;
    void LowMemoryWarning() final;

protected:
    virtual void OnInitialize() {}
    virtual void OnInitialized() {}
    virtual void OnDeinitialize() {}
    virtual void OnRun(const engine::Ref<SceneBase>&) {}
    virtual void OnUpdate(float) {}
    virtual void OnGameplayObjectRegistered(const engine::Ref<IGameplayObject>&) {}
    virtual void OnGameplayObjectUnregistered(const engine::Ref<IGameplayObject>&) {}
    virtual bool GetIsReadyForRun();

private:
    template <class T>
    void Gather(engine::List<engine::Ref<T>>& into);
    /// Also for one that is just being destroyed.
    template <class T>
    void StopUpdating(const engine::Ref<T>& component);

    bool m_IsLowQuality = false;
    engine::Ref<SceneBase> scene;
    engine::List<engine::Ref<IGameplayObject>> gameplayObjects;
    bool isInitialized = false;
    bool isRunning = false;
    bool isTicking = false; ///< unregistered ones leave a gap, so that none is ticked twice
    engine::List<engine::Ref<IGameplayManager>> managers;
    engine::List<engine::Ref<IUpdatableComponent>> updatables;
};

}
