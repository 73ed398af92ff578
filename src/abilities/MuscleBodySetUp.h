#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/scene/Component.h"

namespace App {

/// A body whose skin is burnt away.
class MuscleBodySetUp final : public engine::Component {
    ENGINE_TYPE(MuscleBodySetUp)
public:
    void ApplyFireEffect();
    void ApplyAcidEffect();

    engine::Ref<engine::Sceneling> meshRendererGO; ///< what of it is seen
    engine::Held<engine::Skeleton> avatar;
};

}
