#pragma once
#include "engine/scene/Runlet.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/records/AerialMinigameType.h"
#include "foundation/settings/GameTitle.h"

namespace engine {
class AudioClip;
class AudioSource;
class Blueprint;
class Collider;
class Particles;
class Renderer;
}

namespace App {

class CameraAnimationBase;
class LoadingScreen;

/// Directs the aerial scene, and one mini-game at a time that it loads on top of it.
class AerialMinigamesGameplayDirector final : public GameplayDirector {
    ENGINE_TYPE(AerialMinigamesGameplayDirector)
public:
    bool IsBusy() const { return bool(m_Runlet); }
    /// Null until its managers run.
    const AerialMinigameType* LoadedMinigame() const { return m_Data; }
    // Both are ignored while it is busy.
    void LoadMinigameScene(const AerialMinigameType& data);
    void UnloadMinigameScene();

private:
    engine::Ref<LoadingScreen> GetOrCreateLoadingScreen(GameTitle title);
    engine::Runlet StartMinigameScene_Runlet(const AerialMinigameType* data);
    engine::Runlet UnloadMinigameScene_Runlet();

    engine::Held<engine::Blueprint> loadingScreenBlueprint;
    const AerialMinigameType* m_Data = nullptr; ///< in the settings
    engine::Ref<engine::Scene> m_MinigameScene;
    engine::RunletHandle m_Runlet;
    engine::List<engine::Ref<IGameplayManager>> m_MinigameManagers;
    engine::List<engine::Ref<IGameplayObject>> m_GameplayObjects;
};

/// The landscape below both mini-games.
class EnvironmentManager final : public engine::Component {
    ENGINE_TYPE(EnvironmentManager)
public:
    void ShowEnvironment(bool isShown);
    void PreviewAnimationActive(bool isActive);
    /// From now on a wingsuit that touches the ground crashes.
    void AddWipeouts();
    void RemoveWipeouts();

private:
    void OnObjectCreated() override;

    engine::List<engine::Ref<engine::Sceneling>> wipeoutScenelings;
    engine::Ref<engine::Renderer> terrain;
    engine::Ref<CameraAnimationBase> previewAnimation;
    engine::List<engine::Ref<engine::Renderer>> renderers;
    engine::List<engine::Ref<engine::Collider>> colliders;
    engine::List<engine::Ref<engine::Particles>> particleSystems;
    engine::List<engine::Ref<engine::Component>> wipeoutComponents;
};

/// A child of `parent` that plays the clip without a position.
engine::Ref<engine::AudioSource> CreateCourseSound(const engine::Component& parent,
                                                   const engine::Held<engine::AudioClip>& clip);
void SetEmission(engine::Particles& particles, bool isOn);

}
