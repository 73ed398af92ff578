#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/records/PortalData.h"
#include "world/interaction/ActivityContexts.h"
#include "world/interaction/InteractiveObject.h"
#include "world/population/SpawnPoint.h"

namespace App {

class GameplayEffect;
class SceneLoadManager;

/// Shows an effect at its place while the hero is near.
class MarkedInteractiveObject : public InteractiveObject, public IUpdatableComponent {
    ENGINE_TYPE(MarkedInteractiveObject)
public:
    bool CanUpdate() const override { return m_IsMarking && Sceneling()->IsActive(); }
    void Update(float) override { CheckEffect(); }

protected:
    void OnInitialized() override;
    void OnDeinitialized() override;
    void OnObjectDisabled() override { HideEffect(); }
    void CheckEffect();

private:
    void HideEffect();

    engine::Held<engine::Blueprint> m_EffectBlueprint; ///< a `GameplayEffect`; may be missing
    float m_EffectDistance = 100;                      ///< metres
    engine::Ref<GameplayEffect> m_Effect;
    bool m_IsMarking = false;
};

/// Loads another scene, and notes in the place history that the way back leads here.
class TeleportInteractiveObject : public MarkedInteractiveObject {
    ENGINE_TYPE(TeleportInteractiveObject)
public:
    /// The same on every visit of its scene.
    const std::string& PlaceID();
    void Enter(const engine::Ref<SceneLoadManager>& sceneLoadManager) { OnEnter(sceneLoadManager); }
    void Update(float deltaTime) override;

protected:
    void OnInitialized() override;
    void OnDeinitialized() override;
    App::LockableType GetLockableType() const override { return App::LockableType::TeleportToMinigame; }
    virtual std::shared_ptr<PlaceData> CreateOriginData();
    virtual std::shared_ptr<PlaceData> CreateDestinationData() const = 0;
    virtual void OnEnter(const engine::Ref<SceneLoadManager>& sceneLoadManager);

private:
    std::string m_PlaceID; ///< made of name and position when it is empty
    PortalData m_PortalData;
    float m_CheckTimer = 0; ///< seconds left
};

/// In the city. It removes itself where the platform does not offer its scene.
class TeleportToMinigameInteractiveObject final : public TeleportInteractiveObject {
    ENGINE_TYPE(TeleportToMinigameInteractiveObject)
private:
    void OnInitialized() override;
    std::shared_ptr<PlaceData> CreateDestinationData() const override {
        return std::make_shared<PlaceData>(m_SceneID, "");
    }

    std::string m_SceneID;
};

/// In an activity scene: back to where the hero first left a city.
class ReturnToCityInteractiveObject final : public TeleportInteractiveObject {
    ENGINE_TYPE(ReturnToCityInteractiveObject)
private:
    std::shared_ptr<PlaceData> CreateDestinationData() const override;
};

/// Opens the choice of cities.
class TeleportToCityInteractiveObject final : public MarkedInteractiveObject, public ICityTeleportContext {
    ENGINE_TYPE(TeleportToCityInteractiveObject)
public:
    void Teleport(const std::string& sceneID) override;

private:
    App::LockableType GetLockableType() const override { return App::LockableType::TeleportToCity; }
};

/// Moves people and animals who touch it to a fixed point.
class TeleportTrigger final : public engine::Component {
    ENGINE_TYPE(TeleportTrigger)
public:
    engine::Ref<engine::Sceneling> TeleportPosition;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
};

enum class TeleportDirectionType : int32_t { Arrival };

struct TeleportSpawnPoint {
    ENGINE_RECORD(TeleportSpawnPoint)
    TeleportDirectionType TeleportSpawnPointType() const { return teleportSpawnPointType; }
    const engine::Ref<App::SpawnPoint>& SpawnPoint() const { return spawnPoint; }

    TeleportDirectionType teleportSpawnPointType = TeleportDirectionType::Arrival;
    engine::Ref<App::SpawnPoint> spawnPoint;
};

}
