/*
 * Chooses and places a piece of cave for every room according to which of its eight neighbours are
 * closed. Probes yield two four-bit patterns, one for sides and one for corners, which are turned
 * step by step until an asset matches; the number of turns becomes the rotation of the piece.
 * GenerateTunnels can be called again after the cave has changed: it replaces only the pieces that
 * differ, then refreshes the minimap and the navigation mesh.
 */
#include "activities/mining/world/TunnelManager.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/miners/NavBuilder.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"

// The numbers must stay equal to the order of the enum in the header.
ENGINE_DESCRIBE_ENUM(App::TunnelAssetType) {
    type.values = {{"Entrance", 0},   {"DeadEnd", 1},    {"Straight", 2},      {"Corner", 3},
                   {"Junction", 4},   {"Cross", 5},      {"GateRoom", 6},      {"GateWall", 7},
                   {"WallGate", 8},   {"GatePivot", 9},  {"RoomJunction", 10}, {"RoomCorner", 11},
                   {"RoomPivot", 12}, {"RoomDiOpp", 13}, {"RoomCross", 14},    {"None", 15}};
}
ENGINE_DESCRIBE(App::TunnelAsset) {
    ENGINE_FIELD(tunnelAssetType);
    ENGINE_FIELD(cardinalFlags);
    ENGINE_FIELD(ordinalFlags);
    ENGINE_FIELD(tunnelBlueprint);
    ENGINE_FIELD(miniMapSprite);
}
ENGINE_DESCRIBE(App::TunnelAssets) { ENGINE_FIELD(tunnelAssets); }
ENGINE_DESCRIBE(App::TunnelManager) { ENGINE_FIELD(tunnelAssets); }

namespace App {

using engine::Vector3;

namespace {

// Bit i belongs to directions[i], so the order of the directions fixes the meaning of the flags.
// Closed sides at 0 and 2 give 1 + 4 = 5.
int ClosedFlags(Vector3 position, const CandidateDirections::Four& directions) {
    int flags = 0;
    for (size_t i = 0; i < directions.size(); ++i)
        if (TunnelManager::HitOre(position, directions[i])) flags |= 1 << i;
    return flags;
}

}

const TunnelAsset* TunnelAssets::FindTunnelAsset(TunnelAssetType type) const {
    return tunnelAssets.Find([&](const TunnelAsset& asset) { return asset.tunnelAssetType == type; });
}

// Both patterns must match exactly, and the first matching asset wins.
TunnelAssetType TunnelAssets::FindTunnelAssetType(CardinalResult cardinal, OrdinalResult ordinal) const {
    const TunnelAsset* found = tunnelAssets.Find(
        [&](const TunnelAsset& asset) { return asset.cardinalFlags == cardinal && asset.ordinalFlags == ordinal; });
    return found ? found->tunnelAssetType : TunnelAssetType::None;
}

engine::Quaternion TunnelInstance::GetRotation(BlueprintOrientation orientation) {
    // Negative because the pattern was turned clockwise to match the asset, so the asset must turn
    // the other way to match the room.
    return engine::Quaternion::Euler(0, -90 * float(orientation), 0);
}

TunnelInstance TunnelPool::Get(const TunnelAsset& asset, BlueprintOrientation orientation, Vector3 position) {
    auto& pool = tunnelPool[asset.tunnelAssetType];
    // The pool of a type is set up at its first use. It keeps references to the asset and to this
    // object, so both must stay in place as long as the pool is used.
    if (!pool)
        pool = GenericPool<engine::Sceneling>([this, &asset] { return asset.tunnelBlueprint->Instantiate(parent); });
    const TunnelInstance instance{&asset, orientation, pool.Get()};
    instance.transform->SetPose(position, TunnelInstance::GetRotation(orientation));
    return instance;
}

void TunnelPool::Release(const TunnelInstance& instance) {
    tunnelPool[instance.tunnelAsset->tunnelAssetType].Return(instance.transform);
}

bool TunnelManager::HitOre(Vector3 position, CandidateDirection direction) {
    const engine::RayHit hit = Cell::Probe(position, direction);
    // Hitting nothing counts as closed, while a hit on something without a cell counts as open.
    if (!hit) return true;
    const auto cell = hit.collider->FindComponent<Cell>();
    return cell && (cell->cellData.t == CellType::Ore || cell->cellData.t == CellType::ReadOnly);
}

CardinalResult TunnelManager::CardinalCheck(Vector3 position) {
    return ClosedFlags(position, CandidateDirections::Cardinal);
}
OrdinalResult TunnelManager::OrdinalCheck(Vector3 position) {
    return ClosedFlags(position, CandidateDirections::Ordinal);
}

void TunnelManager::RotateResults(CardinalResult& cardinal, OrdinalResult& ordinal, BlueprintOrientation& orientation) {
    // Rotates within four bits, and the top bit comes back as the lowest: 9 (N and W) becomes 18 |
    // 1 = 19, masked to 3 (N and E). Sides and corners must turn together.
    for (int* flags : {&cardinal, &ordinal}) *flags = (*flags << 1 | *flags >> 3) & 15;
    orientation = BlueprintOrientation((int(orientation) + 1) % 4);
}

std::optional<TunnelManager::Choice> TunnelManager::SelectTunnelAsset(Vector3 position) const {
    CardinalResult cardinal = CardinalCheck(position);
    OrdinalResult ordinal = OrdinalCheck(position);
    BlueprintOrientation orientation = BlueprintOrientation::N;
    // Tries the unturned pattern first. If only the west side is closed (8) and the asset has
    // north closed (1), one turn gives a match and orientation E, which puts the closed side back
    // to the west.
    for (int turn = 0; turn < 4; ++turn) {
        const TunnelAssetType type = tunnelAssets->FindTunnelAssetType(cardinal, ordinal);
        if (type != TunnelAssetType::None) return Choice{type, orientation};
        RotateResults(cardinal, ordinal, orientation);
    }
    // Four turns restore the patterns, so the values logged are those that were probed.
    engine::Log::Error("Tunnel Asset not found: cardinalResult = {0}, ordinalResult = {1}", cardinal, ordinal);
    engine::Log::Error("Original cardinalResult = {0}, ordinalResult = {1}, Position = {2}", cardinal, ordinal,
                       engine::Format("({0}, {1}, {2})", position.x, position.y, position.z));
    return {};
}

void TunnelManager::GenerateTunnels() {
    for (const engine::Ref<Cell>& room : m_GameplayDirector->GetManager<CellManager>()->AllRooms) {
        const std::optional<Choice> choice = SelectTunnelAsset(room->Position());
        // Without a match the room keeps the piece it had, if any.
        if (!choice) continue;
        const auto [type, orientation] = *choice;
        auto* entry = activeInstances.Find([&](const auto& dressed) { return dressed.first == room; });
        if (entry && entry->second.CompareInstances(type, orientation)) continue;
        // The old piece goes back before the new one is fetched, so a mere change of rotation can
        // use the same object again.
        if (entry)
            tunnelPool.Release(entry->second);
        else
            entry = &activeInstances.Add({room, {}});
        // The lookup cannot fail, because the type was just found in the same list.
        entry->second = tunnelPool.Get(*tunnelAssets->FindTunnelAsset(type), orientation, room->Position());
    }
    if (const auto map = ServiceLocator::Get<BoringMiniMap>()) map->GenerateMap(activeInstances);
    // Comes last, so that the navigation data is built from the pieces now in place.
    m_GameplayDirector->GetManager<NavBuilder>()->UpdateNavmeshData();
}

void TunnelManager::ResetAllTunnels() {
    for (const auto& entry : activeInstances) tunnelPool.Release(entry.second);
    activeInstances.Clear();
    if (const auto map = ServiceLocator::Get<BoringMiniMap>()) map->ReleaseAllIcons<MiniMapInstance>();
}

}
