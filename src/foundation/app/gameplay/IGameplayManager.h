#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

class GameplayDirectorBase;

/// What the gameplay director owns one of each.
class IGameplayManager {
public:
    virtual ~IGameplayManager() = default;
    virtual int GetOrder() const = 0;
    virtual void Initialize(const engine::Ref<GameplayDirectorBase>& director) = 0;
    virtual void Initialized() = 0; ///< after every manager and gameplay object was initialised
    virtual void Deinitialize() = 0;
    virtual bool GetIsReadyForRun() = 0;
    virtual void Run() = 0;
    virtual void LowMemoryWarning() = 0;
};

class IGameplayObject {
public:
    virtual ~IGameplayObject() = default;
    virtual bool GetIsReadyForRun() = 0;
    virtual void Initialize(const engine::Ref<GameplayDirectorBase>& director) = 0;
    virtual void Deinitialize() = 0;
    virtual void Run() = 0;
};

/// Ticked once a frame while it wants to be.
class IUpdatableComponent {
public:
    virtual ~IUpdatableComponent() = default;
    virtual bool CanUpdate() const = 0;
    virtual void Update(float deltaTime) = 0;
};

class IPhysicalObject {
public:
    virtual ~IPhysicalObject() = default;
    virtual engine::Ref<engine::Sceneling> Sceneling() const = 0;
};

}
