/*
 * Describes the chairs' fields and works out the direction in which a customer sits.
 */
#include "activities/hairsalon/Chairs.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HairDresser::ChairBase) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(stayTransform);
    ENGINE_FIELD(sitTransform);
    ENGINE_FIELD(sittingDirection);
    ENGINE_FIELD(cameraPosition);
}
ENGINE_DESCRIBE(App::HairDresser::BarberChair) { ENGINE_FIELD(barberActionPosition); }
ENGINE_DESCRIBE(App::HairDresser::WaitingChair) {}
ENGINE_DESCRIBE(App::HairDresser::BarberChairManager) { ENGINE_FIELD(chairs); }
ENGINE_DESCRIBE(App::HairDresser::WaitingChairManager) { ENGINE_FIELD(chairs); }

namespace App::HairDresser {

// Scales to length 1, so {0, 0, 2} gives {0, 0, 1}. A vector of almost no length gives zero
// instead of a division by zero.
engine::Vector3 ChairBase::SitDirection() const {
    const float length = std::sqrt(engine::Dot(sittingDirection, sittingDirection));
    return length > 1e-5f ? sittingDirection / length : engine::Vector3::Zero;
}

}
