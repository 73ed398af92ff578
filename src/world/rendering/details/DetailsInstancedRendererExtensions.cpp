/*
 * Lets other code count, find and change the instances of a renderer in place. The work is done on
 * a grid by CellDataExtensions; the functions taking a renderer look up its current grid through
 * WithGrid and forward to them. Writes go straight into the results of the cells, so nothing here
 * starts a cull or an upload.
 */
#include "world/rendering/details/DetailsInstancedRendererExtensions.h"
#include "world/rendering/details/DetailsInstancedRendererData.h"

namespace Zt::DetailsRenderingSystem {

using engine::List, engine::Vector3;

namespace {

// The ids hold only while cell.index equals the cell's position in Cells(), because the functions
// below use it as a subscript.
template <class Visit>
void ForEachInstance(CellData& grid, Visit visit) {
    for (const Cell& cell : grid.Cells())
        for (int i = 0, count = cell.InstanceCount(); i < count; ++i) visit(DetailId{cell.index, i});
}

template <class Work>
bool WithGrid(const engine::Ref<DetailsInstancedRenderer>& renderer, Work work) {
    // The local shared pointer keeps the grid alive while work runs, even if a callback releases
    // the renderer.
    const auto grid = renderer && renderer->Data() ? renderer->Data()->CellData() : nullptr;
    if (grid) work(*grid);
    return bool(grid);
}

}

namespace CellDataExtensions {

bool IsValid(std::span<const Cell> cells, DetailId id) {
    // The cast turns a negative cell id into a huge number, so one comparison rejects both ends.
    // It must come first, as the last test uses the id as a subscript.
    return size_t(id.cellId) < cells.size() && id.instanceId >= 0 && id.instanceId < cells[id.cellId].InstanceCount();
}

int GetCurrentNumberOfGeneratedInstances(CellData& grid) {
    int count = 0;
    for (const Cell& cell : grid.Cells()) count += cell.InstanceCount();
    return count;
}

void GetAllInstances(CellData& grid, List<DetailId>& ids) {
    ForEachInstance(grid, [&](DetailId id) { ids.Add(id); });
}

void GetAllInstancesInSphere(CellData& grid, Vector3 center, float sqrDistance, List<DetailId>& ids) {
    ForEachInstance(grid, [&](DetailId id) {
        const Vector3 position = grid.Cells()[id.cellId].result.matrices[id.instanceId].GetPositionWS();
        // The distance is compared squared, so a radius of 5 metres is passed as 25. An instance
        // exactly that far away is left out.
        if ((position - center).LengthSquared() < sqrDistance) ids.Add(id);
    });
}

void SetInstanceData(CellData& grid, InstanceData data, DetailId id) {
    if (IsValid(grid.Cells(), id)) grid.Cells()[id.cellId].result.datas[id.instanceId] = data;
}

// Cells that are not generated are skipped, so instances generated later do not get this value.
void SetAllInstanceData(CellData& grid, InstanceData data) {
    for (Cell& cell : grid.Cells())
        if (cell.IsGenerated()) std::ranges::fill(cell.result.datas, data);
}

void SetAllInstanceData(CellData& grid, InstanceData data, std::span<const DetailId> ids) {
    for (const DetailId id : ids) SetInstanceData(grid, data, id);
}

// Overwrites the second column with the stored up vector times the height, so repeated calls do
// not multiply. With up (0, 1, 0) and height 2 it becomes (0, 2, 0), whatever it was. Position and
// the other two axes stay.
void SetInstanceHeightData(CellData& grid, float height, DetailId id) {
    if (!IsValid(grid.Cells(), id)) return;
    CellNativeData& cell = grid.Cells()[id.cellId].result;
    InstanceMatrix& matrix = cell.matrices[id.instanceId];
    const auto& columns = matrix.objToWorld;
    // Built from the world matrix so that the inverse is computed anew as well. The columns refer
    // to the matrix being replaced, which works because the new one is complete before it is
    // assigned.
    matrix = InstanceMatrix(
        engine::Matrix4{{{columns[0], 0}, {cell.ups[id.instanceId] * height, 0}, {columns[2], 0}, {columns[3], 1}}});
}

void SetAllInstanceHeightData(CellData& grid, float height) {
    ForEachInstance(grid, [&](DetailId id) { SetInstanceHeightData(grid, height, id); });
}

}

namespace DetailsInstancedRendererExtensions {

using namespace CellDataExtensions;

bool TryGetCurrentNumberOfGeneratedInstances(Renderer renderer, int& count) {
    // Reset first, so that a failed call leaves 0 and not the caller's old number.
    count = 0;
    return WithGrid(renderer, [&](CellData& grid) { count = GetCurrentNumberOfGeneratedInstances(grid); });
}

bool TryGetAllInstances(Renderer renderer, List<DetailId>& ids) {
    return WithGrid(renderer, [&](CellData& grid) { GetAllInstances(grid, ids); });
}

bool TryGetAllInstancesInSphere(Renderer renderer, Vector3 center, float sqrDistance, List<DetailId>& ids) {
    return WithGrid(renderer, [&](CellData& grid) { GetAllInstancesInSphere(grid, center, sqrDistance, ids); });
}

bool TryGetCellList(Renderer renderer, std::span<Cell>& cells) {
    cells = {};
    // Kept apart from the result of WithGrid: a grid may be there without being created, and then
    // the answer is false.
    bool exists = false;
    WithGrid(renderer, [&](CellData& grid) {
        exists = grid.IsCreated();
        cells = grid.Cells();
    });
    return exists;
}

// True means only that there was a grid; an invalid id changes nothing and still gives true.
bool TrySetInstanceData(Renderer renderer, InstanceData data, DetailId id) {
    return WithGrid(renderer, [&](CellData& grid) { SetInstanceData(grid, data, id); });
}

bool TrySetAllInstanceData(Renderer renderer, InstanceData data) {
    return WithGrid(renderer, [&](CellData& grid) { SetAllInstanceData(grid, data); });
}

bool TrySetAllInstanceData(Renderer renderer, InstanceData data, std::span<const DetailId> ids) {
    return WithGrid(renderer, [&](CellData& grid) { SetAllInstanceData(grid, data, ids); });
}

bool TrySetInstanceHeightData(Renderer renderer, float height, DetailId id) {
    return WithGrid(renderer, [&](CellData& grid) { SetInstanceHeightData(grid, height, id); });
}

bool TrySetAllInstanceHeightData(Renderer renderer, float height) {
    return WithGrid(renderer, [&](CellData& grid) { SetAllInstanceHeightData(grid, height); });
}

// The event belongs to the renderer, so the handler stays through later initialisations. With no
// renderer the call does nothing and does not report it.
void SubscribeInitializedEvent(Renderer renderer, Callback callback) {
    if (renderer) renderer->OnInitializeEvent.Add(callback);
}

void UnsubscribeInitializedEvent(Renderer renderer, Callback callback) {
    if (renderer) renderer->OnInitializeEvent.Remove(callback);
}

void SubscribeDisposeEvent(Renderer renderer, Callback callback) {
    if (renderer) renderer->OnDisposeEvent.Add(callback);
}

void UnsubscribeDisposeEvent(Renderer renderer, Callback callback) {
    if (renderer) renderer->OnDisposeEvent.Remove(callback);
}

void SubscribeFullyGeneratedEvent(Renderer renderer, Callback callback) {
    WithGrid(renderer, [&](CellData& grid) {
        // The handler is added before the check and stays added after the immediate call. Without
        // a grid it is not kept for a later one.
        grid.FullyGeneratedEvent.Add(callback);
        if (grid.IsFullyGenerated()) callback();
    });
}

// Reaches only the current grid; a handler added to an earlier one is not looked for.
void UnsubscribeFullyGeneratedEvent(Renderer renderer, Callback callback) {
    WithGrid(renderer, [&](CellData& grid) { grid.FullyGeneratedEvent.Remove(callback); });
}

}

}
