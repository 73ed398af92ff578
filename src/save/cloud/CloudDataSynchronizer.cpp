/*
 * Defines the factory for the cloud synchronizer, whose body calls engine::NotBuiltYet.
 */
#include "engine/core/NotBuiltYet.h"
#include "save/cloud/ICloudDataSynchronizer.h"

namespace App {

std::unique_ptr<ICloudDataSynchronizer> CreateCloudSynchronizer(SaveEntities&) { return engine::NotBuiltYet(); }

}
