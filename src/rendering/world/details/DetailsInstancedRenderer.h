#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Scatters grass and other details over fields.
class DetailsInstancedRenderer final : public engine::Component {
    ENGINE_TYPE(DetailsInstancedRenderer)
public:
    void SetRenderDistance(float metres);
};

}
