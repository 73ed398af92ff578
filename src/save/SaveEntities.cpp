#include "save/SaveEntities.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

SaveEntities::SaveEntities(const engine::Ref<IGameConfig>&) {}
void SaveEntities::RegisterMessages() { engine::NotBuiltYet(); }
bool SaveEntities::CanTrySynchronizeCloudService() const { return engine::NotBuiltYet(); }
void SaveEntities::CancelWaitingForConfirmResolver() { engine::NotBuiltYet(); }

}
