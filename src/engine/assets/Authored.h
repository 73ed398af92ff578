#pragma once
#include "engine/core/Records.h"

namespace engine {

/// Asks for the assets that these members hold, so that they are read before the main thread wants them. For loaders,
/// on their worker thread.
void NeedAssets(const Type& type, Json from);

/// Writes faults to the log.
void LogFaults(const RecordReader& reader);

}
