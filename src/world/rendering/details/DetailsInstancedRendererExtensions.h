#pragma once
#include "world/rendering/details/CellData.h"
#include "world/rendering/details/DetailsInstancedRenderer.h"

namespace Zt::DetailsRenderingSystem {

/// Reads and changes the instances of generated cells. Invalid ids are skipped. Changes show at the next gather.
namespace CellDataExtensions {

bool IsValid(std::span<const Cell> cells, DetailId id);
int GetCurrentNumberOfGeneratedInstances(CellData& grid);
/// Both append in the order of cells, then of instances.
void GetAllInstances(CellData& grid, engine::List<DetailId>& ids);
void GetAllInstancesInSphere(CellData& grid, engine::Vector3 center, float sqrDistance, engine::List<DetailId>& ids);
void SetInstanceData(CellData& grid, InstanceData data, DetailId id);
void SetAllInstanceData(CellData& grid, InstanceData data);
void SetAllInstanceData(CellData& grid, InstanceData data, std::span<const DetailId> ids);
/// The height replaces the scale along the instance's up axis.
void SetInstanceHeightData(CellData& grid, float height, DetailId id);
void SetAllInstanceHeightData(CellData& grid, float height);

}

/// The same on a renderer. Each `Try` answers false, and does nothing, when it is missing or not initialised.
namespace DetailsInstancedRendererExtensions {

using Renderer = const engine::Ref<DetailsInstancedRenderer>&;
using Callback = const engine::Event<>::Handler&;

bool TryGetCurrentNumberOfGeneratedInstances(Renderer renderer, int& count);
bool TryGetAllInstances(Renderer renderer, engine::List<DetailId>& ids);
bool TryGetAllInstancesInSphere(Renderer renderer, engine::Vector3 center, float sqrDistance,
                                engine::List<DetailId>& ids);
/// The grid's own cells, until the renderer is released.
bool TryGetCellList(Renderer renderer, std::span<Cell>& cells);
bool TrySetInstanceData(Renderer renderer, InstanceData data, DetailId id);
bool TrySetAllInstanceData(Renderer renderer, InstanceData data);
bool TrySetAllInstanceData(Renderer renderer, InstanceData data, std::span<const DetailId> ids);
bool TrySetInstanceHeightData(Renderer renderer, float height, DetailId id);
bool TrySetAllInstanceHeightData(Renderer renderer, float height);

void SubscribeInitializedEvent(Renderer renderer, Callback callback);
void UnsubscribeInitializedEvent(Renderer renderer, Callback callback);
void SubscribeDisposeEvent(Renderer renderer, Callback callback);
void UnsubscribeDisposeEvent(Renderer renderer, Callback callback);
/// Belongs to the current grid, so subscribe again after each initialisation. Calls at once when it is generated.
void SubscribeFullyGeneratedEvent(Renderer renderer, Callback callback);
void UnsubscribeFullyGeneratedEvent(Renderer renderer, Callback callback);

}

}
