#pragma once
#include "engine/core/Ref.h"

namespace App {

class GameData;
class SceneBase;

/// When scene objects and gameplay managers are initialised: lower first.
struct InitOrder {
    static constexpr int Scene = 0, GameConfig = 1, SaveSystem = 2, Director = 3, QualityConfig = 4, Managers = 5,
                         GUI = 6, PlayerSpawner = 7, EnemySpawner = 8, VehicleSpawners = 9, DependentOnGUI = 10;
};

/// What the scene root drives.
class ISceneObject {
public:
    virtual ~ISceneObject() = default;
    virtual int Order() const = 0;
    virtual bool IsInitialized() const = 0;
    /// Asked every frame until the scene runs.
    virtual bool IsReadyForActivation() = 0;
    virtual void Initialize(const engine::Ref<SceneBase>& scene) = 0;
    virtual void Run(const engine::Ref<SceneBase>& scene) = 0;
    virtual void Deinitialize() = 0;
    virtual void Update(float deltaTime) = 0;
    virtual void LowMemoryWarning() = 0;
};

/// An object that decides when its scene starts whether it stays; the return value is ignored.
class IDestroyableSceneObject {
public:
    virtual ~IDestroyableSceneObject() = default;
    virtual bool TryDestroy(const engine::Ref<SceneBase>& scene) = 0;
};

}
