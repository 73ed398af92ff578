#pragma once
#include "activities/mining/GenericPool.h"
#include "activities/mining/world/TunnelManager.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/gui/GUIBehaviour.h"

namespace engine {
class Camera;
}

namespace App {

class CameraPicture;
class DepositSaveEntity;
class MinerAgent;

/// A sprite on the mine's map; this base shows a room's tunnel piece.
class MiniMapInstance : public engine::Component, public IToggleActive {
    ENGINE_TYPE(MiniMapInstance)
public:
    void InitInstance(const TunnelInstance& tunnel, BoringCoordinate at);
    bool CompareInstances(const Cell::Data& cell, const TunnelInstance& tunnel) const;
    static engine::Quaternion GetRotation(BlueprintOrientation orientation);
    void ToggleActive(bool isActive) override;

protected:
    /// `factor` is the map's units per step of the coordinate.
    void SetPositionAndRotation(BoringCoordinate at, float factor);
    void SetSprite(const engine::Held<engine::Sprite>& sprite);

private:
    TunnelAssetType tunnelAssetType = TunnelAssetType::None;
    BlueprintOrientation blueprintOrientation = BlueprintOrientation::N;
    BoringCoordinate coordinate;
};

class OreIconInstance final : public MiniMapInstance {
    ENGINE_TYPE(OreIconInstance)
public:
    void InitInstance(BoringCoordinate at);
};

class DepositIconInstance final : public MiniMapInstance {
    ENGINE_TYPE(DepositIconInstance)
public:
    void InitInstance(DepositSaveEntity& deposit);
};

class MinerIconInstance final : public MiniMapInstance {
    ENGINE_TYPE(MinerIconInstance)
public:
    engine::Ref<MinerAgent> miner;
};

/// The layer that the map's sprites lie on. While it is enabled, the player pans the map camera over it.
class BoringMoveMap final : public GameplayObject {
    ENGINE_TYPE(BoringMoveMap)
public:
    void CenterOnPlayer();
    float GetHeight() const { return Sceneling()->Scale().z * 5; }

    static inline bool zoomOn = false; ///< the map does not move meanwhile
    engine::Ref<engine::Camera> MapCamera;

private:
    void OnRun() override;
    void OnObjectEnabled() override { CenterOnPlayer(); }
    void OnFrame(float) override;

    float StickSensitivity = 1.5f;
    engine::Vector3 currentStartPosition;
    bool m_IsReady = false;
};

/// Keeps a sprite for every room, ore cell, deposit and miner, and moves the minimap's camera with the player.
class BoringMiniMap final : public GUIBehaviour {
    ENGINE_TYPE(BoringMiniMap)
public:
    const engine::Ref<engine::Sceneling>& PlayerIconTransform() const { return m_PlayerIcon; }
    void GenerateMap(const TunnelManager::Instances& tunnels);
    engine::Ref<OreIconInstance> CreateOreIcons(BoringCoordinate coordinate);
    void ReleaseOreIcon(const engine::Ref<OreIconInstance>& icon) { oreIconPool.Return(icon); }
    void CreateDepositIcons(DepositSaveEntity& deposit) { depositIconPool.Get()->InitInstance(deposit); }
    void ReleaseDepositIcon(const engine::Ref<DepositIconInstance>& icon) { depositIconPool.Return(icon); }
    void CreateMinerIcons(const engine::Ref<MinerAgent>& miner) { minerIconPool.Get()->miner = miner; }
    void ReleaseMinerIcon(const engine::Ref<MinerAgent>& miner);
    void ToggleOreIcons(bool isShown) { ToggleIcons(oreIconPool, isShown); }
    void ToggleMinerIcons(bool isShown) { ToggleIcons(minerIconPool, isShown); }
    void ToggleDepositIcons(bool isShown) { ToggleIcons(depositIconPool, isShown); }
    /// The ore icons, the deposit icons, or for any other class the tunnel tiles.
    template <class Kind>
    void ReleaseAllIcons() {
        if constexpr (std::is_same_v<Kind, OreIconInstance>)
            oreIconPool.ReturnAll();
        else if constexpr (std::is_same_v<Kind, DepositIconInstance>)
            depositIconPool.ReturnAll();
        else
            miniMapPool.ReturnAll();
    }

private:
    void OnInitialize() override;
    void OnUpdate(float) override;
    void CreatePools();
    void SetupMiniMapIcons();
    /// Lays an object flat over the map's spot for a world position.
    void Place(const engine::Ref<engine::Sceneling>& object, engine::Vector3 position, float yaw, float height) const;
    template <class T>
    static void ToggleIcons(const GenericPool<T>& pool, bool isShown) {
        for (const auto& icon : pool.activeItems()) icon->ToggleActive(isShown);
    }

    engine::Ref<CameraPicture> miniMapPicture; ///< shows the minimap's camera
    engine::Held<engine::Blueprint> playerIconBlueprint, managerIconBlueprint, exitIconBlueprint;
    engine::Held<engine::Blueprint> miniMapInstanceBlueprint, oreIconInstanceBlueprint, minerIconInstanceBlueprint,
        depositIconInstanceBlueprint;

    engine::Ref<BoringMoveMap> moveMap;
    engine::Ref<engine::Sceneling> m_PlayerIcon, miniMapCameraTransform;
    GenericPool<MiniMapInstance> miniMapPool;
    GenericPool<OreIconInstance> oreIconPool;
    GenericPool<MinerIconInstance> minerIconPool;
    GenericPool<DepositIconInstance> depositIconPool;
};

}
