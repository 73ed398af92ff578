/*
 * Draws the mine as flat sprites on one layer, seen by two cameras: the minimap's, which OnUpdate
 * keeps over the player, and the map screen's, which BoringMoveMap pans. OnInitialize finds the
 * layer, then builds the pools and fixed icons under it. Tunnel tiles, ore icons and deposit icons
 * are placed from their coordinates in the layer's local units, while the player, miners, manager
 * and exit go through Place, which scales world metres. GenerateMap reuses the active tiles and
 * rewrites those that differ.
 */
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/saves/DepositSaveEntity.h"
#include "activities/mining/screens/MineMapControls.h"
#include "engine/core/Describe.h"
#include "engine/effects/WorldSprite.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/teleports/Teleports.h"

ENGINE_DESCRIBE(App::MiniMapInstance) {}
ENGINE_DESCRIBE(App::OreIconInstance) {}
ENGINE_DESCRIBE(App::DepositIconInstance) {}
ENGINE_DESCRIBE(App::MinerIconInstance) {}
ENGINE_DESCRIBE(App::BoringMoveMap) { ENGINE_FIELD(StickSensitivity); }
ENGINE_DESCRIBE(App::BoringMiniMap) {
    ENGINE_FIELD(miniMapPicture);
    ENGINE_FIELD(playerIconBlueprint);
    ENGINE_FIELD(managerIconBlueprint);
    ENGINE_FIELD(exitIconBlueprint);
    ENGINE_FIELD(miniMapInstanceBlueprint);
    ENGINE_FIELD(oreIconInstanceBlueprint);
    ENGINE_FIELD(minerIconInstanceBlueprint);
    ENGINE_FIELD(depositIconInstanceBlueprint);
}

namespace App {

using engine::Ref;
using engine::Vector3;

void MiniMapInstance::InitInstance(const TunnelInstance& tunnel, BoringCoordinate at) {
    SetSprite(tunnel.tunnelAsset->miniMapSprite);
    tunnelAssetType = tunnel.tunnelAsset->tunnelAssetType;
    blueprintOrientation = tunnel.blueprintOrientation;
    // The orientation has to be stored by now, because this call reads it to turn the sprite.
    SetPositionAndRotation(at, BoringGameSettings::MiniMapInstanceFactor);
}

bool MiniMapInstance::CompareInstances(const Cell::Data& cell, const TunnelInstance& tunnel) const {
    return tunnel.CompareInstances(tunnelAssetType, blueprintOrientation) && coordinate.IsEqualTo(cell.coordinate);
}

engine::Quaternion MiniMapInstance::GetRotation(BlueprintOrientation orientation) {
    // The 90 about x lays the sprite flat, and each orientation step adds a quarter turn, so a
    // value of 2 gives 180.
    return engine::Quaternion::Euler(90, 0, 90 * float(orientation));
}

// Switches just the sprite, so OnUpdate goes on moving a hidden miner icon and it reappears in the
// right place.
void MiniMapInstance::ToggleActive(bool isActive) { FindInChildren<engine::WorldSprite>()->SetEnabled(isActive); }

void MiniMapInstance::SetSprite(const engine::Held<engine::Sprite>& sprite) {
    FindInChildren<engine::WorldSprite>()->SetPicture(sprite);
}

void MiniMapInstance::SetPositionAndRotation(BoringCoordinate at, float factor) {
    coordinate = at;
    // Local to the layer: (3, -2) with 0.064 gives (0.192, 0, -0.128). Deposits count in finer
    // steps, four of which at 0.016 make one cell.
    Sceneling()->SetLocalPosition(Vector3{float(at.x), 0, float(at.y)} * factor);
    Sceneling()->SetLocalRotation(GetRotation(blueprintOrientation));
}

void OreIconInstance::InitInstance(BoringCoordinate at) {
    SetPositionAndRotation(at, BoringGameSettings::MiniMapInstanceFactor);
}

void DepositIconInstance::InitInstance(DepositSaveEntity& deposit) {
    // Icon() is empty until LoadIcon has run, so the mineral's icon has to be loaded before this.
    SetSprite(deposit.MineralType()->Icon());
    SetPositionAndRotation(deposit.Coordinate, BoringGameSettings::MiniMapDepositFactor);
}

void BoringMoveMap::OnRun() {
    SetEnabled(false); // until the map screen opens
    if (!MapCamera) return;
    currentStartPosition = MapCamera->Sceneling()->Position();
    // Halfway between the clip planes: near 1 and far 101 put the camera 51 above the layer, with
    // equal room on both sides of it.
    currentStartPosition.y = Position().y + (MapCamera->Near() + MapCamera->Far()) / 2;
    MapCamera->Sceneling()->SetPosition(currentStartPosition);
    MapCamera->SetOrthographicSize(BoringUtils::Settings().MapCameraStartingZoom());
    // Until this is set, which needs a map camera, CenterOnPlayer and OnFrame return at once.
    m_IsReady = true;
}

void BoringMoveMap::CenterOnPlayer() {
    if (!m_IsReady) return;
    const Vector3 player = ServiceLocator::Get<BoringMiniMap>()->PlayerIconTransform()->Position();
    MapCamera->Sceneling()->SetPosition({player.x, currentStartPosition.y, player.z});
}

void BoringMoveMap::OnFrame(float) {
    if (!m_IsReady || zoomOn) return;
    const auto input = ServiceLocator::GetInput();
    engine::Vector2 move;
    // A drag is already a distance, so it takes no frame time: 100 on a screen 1000 high with size
    // 50 moves the camera by 10, the same tenth of the 100 units in view. The joystick gives a
    // speed instead, and its unscaled time keeps the map moving while the game's time is stopped.
    if (input->ScreenPad.Touched())
        move = input->ScreenPad.GetAxes() * (-2 / engine::Canvas::ScreenSize().y);
    else if (input->Joystick.Touched())
        move = input->Joystick.GetAxes() * (StickSensitivity * 2 * engine::Time::UnscaledDelta());
    MapCamera->Sceneling()->Translate(Vector3{move.x, 0, move.y} * MapCamera->OrthographicSize(), false);
}

void BoringMiniMap::OnInitialize() {
    // The pools, the icons and Place all use this layer, so it has to be found first.
    moveMap = ServiceLocator::Get<BoringMoveMap>();
    miniMapCameraTransform = miniMapPicture->Camera()->Sceneling();
    CreatePools();
    SetupMiniMapIcons();
}

void BoringMiniMap::CreatePools() {
    const auto layer = moveMap->Sceneling();
    miniMapPool = PoolOf<MiniMapInstance>(miniMapInstanceBlueprint, layer);
    oreIconPool = PoolOf<OreIconInstance>(oreIconInstanceBlueprint, layer);
    minerIconPool = PoolOf<MinerIconInstance>(minerIconInstanceBlueprint, layer);
    depositIconPool = PoolOf<DepositIconInstance>(depositIconInstanceBlueprint, layer);
}

void BoringMiniMap::SetupMiniMapIcons() {
    const auto layer = moveMap->Sceneling();
    m_PlayerIcon = playerIconBlueprint->Instantiate(layer);
    Place(managerIconBlueprint->Instantiate(layer), ServiceLocator::Get<BoringGameManager>()->Position(), 0, 0);
    if (const auto exit = ServiceLocator::Get<ReturnToCityInteractiveObject>())
        Place(exitIconBlueprint->Instantiate(layer), exit->Position(), 0, 0);
}

void BoringMiniMap::Place(const Ref<engine::Sceneling>& object, Vector3 position, float yaw, float height) const {
    // With a scale of 4, x = 10 and z = -5 land on 40 and -20. An 8 metre cell is thus 32 units
    // wide here but 0.064 in the tiles' local units, and the layer's own scale has to bridge the
    // two: 32 / 0.064 = 500.
    const Vector3 onMap = position.Flat() * BoringGameSettings::MiniMapViewScale;
    object->SetPose(onMap + Vector3::Up * (moveMap->Position().y + height), engine::Quaternion::Euler(90, yaw, 0));
}

void BoringMiniMap::OnUpdate(float) {
    // Heights above the layer: icons lie over the tiles, and the camera looks down from above
    // both.
    constexpr float IconHeight = 5, CameraHeight = 10;
    const auto director = ServiceLocator::Get<GameplayDirector>();
    if (const auto player = director->Player()) {
        Place(m_PlayerIcon, player->Position(), player->Sceneling()->EulerAngles().y, IconHeight);
        Place(miniMapCameraTransform, player->Position(), director->Camera()->Sceneling()->EulerAngles().y + 180,
              CameraHeight);
    }
    for (const auto& icon : minerIconPool.activeItems())
        if (const auto& miner = icon->miner)
            Place(icon->Sceneling(), miner->Position(), miner->Sceneling()->EulerAngles().y, IconHeight);
}

// Evens out the number of active tiles first, so that tile i can stand for tunnel i below. With
// five tiles and three tunnels, two go back to the pool, taken from the end of the list.
void BoringMiniMap::GenerateMap(const TunnelManager::Instances& tunnels) {
    while (miniMapPool.activeItemCount() < tunnels.Count()) miniMapPool.Get();
    while (miniMapPool.activeItemCount() > tunnels.Count()) miniMapPool.Return(miniMapPool.activeItems().Last());
    for (size_t i = 0; i < tunnels.size(); ++i) {
        const auto& [cell, tunnel] = tunnels[i];
        const auto& tile = miniMapPool.activeItems()[i];
        if (!tile->CompareInstances(cell->cellData, tunnel)) tile->InitInstance(tunnel, cell->cellData.coordinate);
    }
}

Ref<OreIconInstance> BoringMiniMap::CreateOreIcons(BoringCoordinate coordinate) {
    const auto icon = oreIconPool.Get();
    icon->InitInstance(coordinate);
    return icon;
}

void BoringMiniMap::ReleaseMinerIcon(const Ref<MinerAgent>& miner) {
    // The miner is the key, because CreateMinerIcons hands no icon back to its caller.
    minerIconPool.Return(minerIconPool.FindActive([&](const MinerIconInstance& icon) { return icon.miner == miner; }));
}

}
