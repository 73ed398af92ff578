/*
 * Ties cameras to the life of a scene. One component follows the loader's callbacks, on after
 * loading and off as unloading begins; the others act once, at creation or when told to
 * initialize.
 */
#pragma once
#include "foundation/app/loading/ISceneLoaderListener.h"
#include "foundation/app/scene/IInitializeOnCommand.h"

namespace engine {
class Camera;
}

namespace App {

/// Shows something only while its scene is whole.
class SceneCamera final : public engine::Component, public ISceneLoaderListener {
    ENGINE_TYPE(SceneCamera)
public:
    void SceneLoading(const SceneData&) override {}
    void SceneLoaded(const LoadedSceneData&) override { Switch(true); }
    void SceneUnloading(const SceneData&) override { Switch(false); }
    void SceneUnloaded(const SceneData&) override {}

private:
    void OnObjectCreated() override;
    void Switch(bool isOn);

    // Looked up once at creation; if there is none, Switch does nothing.
    engine::Ref<engine::Camera> m_camera;
};

/// There is no hero to follow in the menu.
class MenuCameraAdjust final : public engine::Component {
    ENGINE_TYPE(MenuCameraAdjust)
private:
    void OnObjectCreated() override;
};

/// Nor among the loot boxes.
class LootSceneCameraAdjust final : public engine::Component, public IInitializeOnCommand {
    ENGINE_TYPE(LootSceneCameraAdjust)
public:
    bool IsStartCompleted() const override { return m_IsStartCompleted; }
    bool IsOnStartInitialized() const override { return m_IsOnStartInitialized; }
    void OnStartInitialize() override;

private:
    void OnFirstFrame() override { m_IsStartCompleted = true; }

    // Two separate steps: the first is set by the first frame, the second by OnStartInitialize,
    // and neither waits for the other or is cleared.
    bool m_IsStartCompleted = false, m_IsOnStartInitialized = false;
};

}
