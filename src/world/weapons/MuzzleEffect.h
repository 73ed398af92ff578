#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/data/ObjectManager.h"

namespace App {

/// A pooled muzzle flash.
class MuzzleEffect final : public BaseBehaviour, public IManagedSceneling {
    ENGINE_TYPE(MuzzleEffect)
public:
    void Spawn(engine::Vector3 position, engine::Vector3 forward);

    const std::string& AssetGUID() const override { return m_AssetGUID; }
    bool IsActive() const override { return m_IsActive; }
    void Initialize(const std::string& assetGUID, const engine::Ref<GameplayDirector>&,
                    const ReturnToCache& returnToCache) override;
    void Deinitialize() override { m_ReturnToCache = {}; }
    void Deactivate() override;
    void UpdateStatus(float) override {}

    double EndTime = 0; ///< seconds since the scene was loaded

private:
    float m_Duration = 1; ///< seconds
    bool m_IsActive = false;
    std::string m_AssetGUID;
    ReturnToCache m_ReturnToCache;
};

/// Pools the muzzle flashes of a scene and ends them when their time is up.
class MuzzleEffectsManager final : public ObjectManager<MuzzleEffect>, public IUpdatableComponent {
    ENGINE_TYPE(MuzzleEffectsManager)
public:
    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;
};

}
