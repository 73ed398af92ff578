/*
 * Builds the mine's grid from saved cell data and changes it as ore is blasted. Loading creates
 * the saved cells and lists the rooms and gates; generating ore then fills the free sides around
 * them. Mining an ore cell writes the result to the save first, then adds the new rooms, turns the
 * cell into a gate and generates ore again. Cells hold no links to each other: neighbours are
 * found by raycast, so results depend on what stands in the scene at that moment.
 */
#include "activities/mining/world/Cell.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/CameraShake.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/world/DepositManager.h"
#include "activities/mining/world/OreCellInteractiveObject.h"
#include "activities/mining/world/TunnelManager.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::Cell) { ENGINE_FIELD(rock); }
ENGINE_DESCRIBE(App::CellManager) { ENGINE_FIELD(cellBlueprint); }

namespace App {

using engine::Ref;
using engine::Vector3;

namespace {

// Gives null both when the ray hits nothing and when the collider it hits has no `Cell` beside it.
Ref<Cell> NeighbourCell(Vector3 origin, CandidateDirection direction) {
    const engine::RayHit hit = Cell::Probe(origin, direction);
    return hit ? hit.collider->FindComponent<Cell>() : Ref<Cell>();
}

bool NeighbourIs(Vector3 origin, CandidateDirection direction, CellType type) {
    const Ref<Cell> cell = NeighbourCell(origin, direction);
    return cell && cell->cellData.TypeOfCell() == type;
}

}

Ref<Cell> Cell::CreateAndInit(const Data& data, const CellManager& manager) {
    const auto object = manager.cellBlueprint->Instantiate(data.CellPosition(), {}, manager.Sceneling());
    const auto cell = object->FindComponent<Cell>();
    object->SetName(data.BlueprintName());
    cell->cellData = data;
    // One blueprint serves every type, so the rock is switched here to suit the data.
    cell->rock->SetActive(data.t == CellType::Ore || data.t == CellType::ReadOnly);
    return cell;
}

engine::RayHit Cell::Probe(Vector3 origin, CandidateDirection direction) {
    // The setting lists the layers that the ray passes through, hence the inversion.
    const engine::LayerMask layers{~BoringUtils::Settings().CellMask().bits};
    return engine::Physics::CastRay(origin, direction.Direction(), BoringGameSettings::RayRange, {.layers = layers});
}

// Later cells probe the scene again, so a side shared by two cells is filled once only if their
// rays find the ore created here.
void Cell::GenerateOre(const CellManager& manager) const {
    for (const Data& candidate : GetOreCandidates()) {
        // A room fills each free side, but a gate adds ore only on a spot enclosed by four gates.
        if (cellData.t == CellType::Gate && !IsPillarCandidate(candidate)) continue;
        const Ref<Cell> ore = CreateAndInit(candidate, manager);
        if (const auto blasting = ore->FindComponent<OreCellInteractiveObject>())
            blasting->Initialize(manager.GameplayDirector());
        // The icon is kept on the ore cell so that `MineCell` can release it.
        if (const auto map = ServiceLocator::Get<BoringMiniMap>())
            ore->oreIconInstance = map->CreateOreIcons(candidate.coordinate);
    }
}

engine::List<Cell::Data> Cell::GetOreCandidates() const {
    engine::List<Data> candidates;
    for (const CandidateDirection direction : CandidateDirections::Cardinal)
        if (!NeighbourCell(Position(), direction)) candidates.Add(cellData.GenerateCellData(direction, true, false));
    return candidates;
}

bool Cell::IsPillarCandidate(const Data& candidate) {
    return std::ranges::all_of(CandidateDirections::Cardinal, [&](CandidateDirection direction) {
        return NeighbourIs(candidate.CellPosition(), direction, CellType::Gate);
    });
}

// With a room on one side only, the result is one entry, generated from that direction with
// `isInverse` set. With no room beside the cell, there is one entry for each ordinal direction.
engine::List<Cell::Data> Cell::FindAdjacentRooms() const {
    engine::List<CandidateDirection> toRooms;
    for (const CandidateDirection direction : CandidateDirections::Cardinal)
        if (NeighbourIs(Position(), direction, CellType::Room)) toRooms.Add(direction);
    if (toRooms.IsEmpty()) return GenerateNewRoomData(CandidateDirections::Ordinal, false);
    return GenerateNewRoomData(toRooms.Span(), true);
}

engine::List<Cell::Data> Cell::GenerateNewRoomData(std::span<const CandidateDirection> directions,
                                                   bool isInverse) const {
    engine::List<Data> rooms;
    for (const CandidateDirection direction : directions)
        rooms.Add(cellData.GenerateCellData(direction, false, isInverse));
    return rooms;
}

// Changes the save but not `cellData`, which stays ore, so a later `MineCell` still passes its
// type check. The deposit kept here also tells `MineCell` that saving is done.
void Cell::SaveMined(const Ref<GameplayDirector>& director) {
    director->GetManager<CellManager>()->SaveCellData(*this);
    m_Deposit = director->GetManager<DepositManager>()->SaveRandomDeposit(cellData);
}

void Cell::MineCell(const Ref<GameplayDirector>& director) {
    // A second call does nothing, since the cell is no longer ore by then.
    if (cellData.t != CellType::Ore) return;
    if (!m_Deposit) SaveMined(director);
    const auto cells = director->GetManager<CellManager>();
    // Must be found before `AddRoomCells`, or the new rooms could be taken for existing
    // neighbours.
    const engine::List<Data> rooms = FindAdjacentRooms();
    if (const auto map = ServiceLocator::Get<BoringMiniMap>()) map->ReleaseOreIcon(oreIconInstance);
    cells->AddRoomCells(rooms);
    director->GetManager<DepositManager>()->GenerateDeposit(std::exchange(m_Deposit, {}));
    // The type and the gate list must be up to date before ore is generated, because the pillar
    // test looks for gates and the ore pass walks the lists.
    cellData.MineCell();
    cells->AllGates.Add(this);
    rock->SetActive(false);
    RemoveBlasting();
    cells->GenerateOreCells();
    director->GetManager<TunnelManager>()->GenerateTunnels();
}

void Cell::RemoveBlasting() {
    if (const auto blasting = FindComponent<OreCellInteractiveObject>()) blasting->UnregisterAndDestroy();
}

void Cell::ExcavationEffect(Vector3 playerPosition) const {
    constexpr float ToRockFace = 4.5f;
    const Vector3 height = Vector3::Up * BoringUtils::Settings().ExcavationEffectHeight();
    // Puts the blast between the cell's centre and the player: for a cell at x 10 and a player at
    // x 20 on the same level, at x 14.5, plus the height.
    const Vector3 position = Position() + (playerPosition - Position()).Unit() * ToRockFace + height;
    ServiceLocator::Get<DepositManager>()->ExcavationEffect(position);
    if (const auto shake = ServiceLocator::Get<App::CameraShake>(false)) shake->ShakeCamera();
}

// Creates no ore; `GenerateOreCells` has to follow once the open cells stand.
void CellManager::LoadSavedCells() {
    BoringGameSaveEntity& save = BoringUtils::Save();
    if (save.TunnelData.IsEmpty()) save.CreateDefaultTunnelData();
    AddRoomCells(save.TunnelData);
}

void CellManager::AddRoomCells(const engine::List<Cell::Data>& cells) {
    for (const Cell::Data& data : cells) {
        // Mining can lead to a room that is already open, which must not be created twice.
        if (data.t == CellType::Room && CheckIfRoomExists(data)) continue;
        const Ref<Cell> cell = Cell::CreateAndInit(data, *this);
        // The shared blueprint may carry the blasting object, which open cells have no use for.
        cell->RemoveBlasting();
        if (data.t == CellType::Room) AllRooms.Add(cell);
        if (data.t == CellType::Gate) AllGates.Add(cell);
    }
}

// Returns a copy with the rooms first, so they place their ore before the gates look for pillars.
engine::List<Ref<Cell>> CellManager::OpenCells() const {
    engine::List<Ref<Cell>> cells = AllRooms;
    cells.AddRange(AllGates);
    return cells;
}

void CellManager::GenerateOreCells() const {
    for (const Ref<Cell>& cell : OpenCells()) cell->GenerateOre(*this);
}

// Works on a copy of the saved list and hands it over whole; `mined` itself stays ore. Saved room
// A and gate B, with new room C and gate D, become A, C, B, D.
void CellManager::SaveCellData(const Cell& mined) const {
    engine::List<Cell::Data> open = BoringUtils::Save().TunnelData;
    for (const Cell::Data& room : mined.FindAdjacentRooms()) open.AddUnique(room);
    open.Add(mined.cellData).MineCell();
    std::ranges::stable_sort(open.Span(), {}, &Cell::Data::t); // the rooms, then the gates
    BoringUtils::Save().UpdateTunnelCellData(std::move(open));
}

bool CellManager::CheckIfRoomExists(const Cell::Data& data) const {
    return AllRooms.Find([&](const Ref<Cell>& room) { return room->cellData.coordinate.IsEqualTo(data.coordinate); });
}

// Rooms and gates are both candidates; with no open cell the result is the zero vector.
Vector3 CellManager::GetRandomRoamDestination() const {
    const auto cells = OpenCells();
    if (cells.IsEmpty()) return {};
    return BoringUtils::RandomUnitInCircle(cells[size_t(engine::Random::Range(0, cells.Count()))]->Position(), 2);
}

}
