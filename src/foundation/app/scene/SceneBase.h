#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/app/scene/ISceneObject.h"

namespace App {

class SceneSettingItem;

/// The root of a scene. It initialises the scene's services and objects in their order, waits until all are ready, runs
/// and ticks them, and takes them down again.
class SceneBase : public engine::Component, public IDataProvider {
    ENGINE_TYPE(SceneBase)
public:
    /// The whole life up to the run step, over several frames.
    engine::Runlet InitializeAndRun(engine::Ref<App::GameData> data);
    void Deinitialize();

    template <class T>
    engine::Ref<T> GetSceneObject() const {
        return FirstOfType<T>(m_SceneObjects);
    }
    /// For scene objects that are destroyed while their scene lives.
    void UnregisterSceneObject(const engine::Ref<ISceneObject>& sceneObject);

    engine::Ref<SaveEntities> Saves() const;
    engine::Ref<App::GameData> GameData() const { return m_GameData; }
    engine::Ref<App::GameData> Data() const final { return m_GameData; }
    /// The scene's own record; nothing when it has none.
    const SceneSettingItem* Settings() const { return m_Settings; }
    bool IsReadyForActivation() { return GetIsReady(); }

protected:
    virtual void OnInitializationStart() {}
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnRun() {}
    virtual bool CanInitializeSettings() const { return true; }
    virtual bool GetIsReady();
    virtual engine::Runlet OnInitialize_Runlet(engine::Ref<App::GameData> data);
    /// The per-frame step; the start scene has its own.
    void OnFrame(float deltaTime) override;

private:
    const engine::List<engine::Ref<IGameService>>& GameServices() const final { return m_GameServices; }
    void TellLowMemory();
    void AddServicesOf(const engine::Ref<engine::Sceneling>& kept, bool isInitializedAtOnce);
    void OnDontDestroyOnLoadObjectAdded(engine::Ref<engine::Sceneling> object) { AddServicesOf(object, true); }

    const SceneSettingItem* m_Settings = nullptr; ///< owned by the settings asset, which is never released
    bool m_IsRunning = false;
    engine::Ref<App::GameData> m_GameData;
    engine::List<engine::Ref<ISceneObject>> m_SceneObjects; ///< ascending order
    engine::List<engine::Ref<IGameService>> m_GameServices;
    int m_Life = 0; ///< `Deinitialize` begins the next one: a life-cycle routine of an earlier one ends
};

}
