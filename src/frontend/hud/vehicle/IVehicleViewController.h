#pragma once
#include "engine/core/Ref.h"

namespace App {

class JobDispatchingBase;
class TransformableObject;
class VehicleComponents;

/// What the controls of a vehicle screen ask of its controller. All values are from the last show.
class IVehicleComponentsController {
public:
    virtual ~IVehicleComponentsController() = default;
    virtual engine::Ref<App::VehicleComponents> VehicleComponents() const = 0;
};

class ITransformableViewController : public virtual IVehicleComponentsController {
public:
    /// Nothing for a vehicle that has only one form.
    virtual engine::Ref<App::TransformableObject> TransformableObject() const = 0;
};

class IJobDispatchingViewController : public virtual IVehicleComponentsController {
public:
    /// Nothing for a vehicle without a job.
    virtual engine::Ref<JobDispatchingBase> JobDispatching() const = 0;
};

}
