#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "world/interaction/IRestContext.h"

namespace App {

/// A seat or a bed: where the hero is put, and which way he looks.
class RestPosition final : public BaseBehaviour {
    ENGINE_TYPE(RestPosition)
public:
    engine::Quaternion Rotation() const { return Sceneling()->Rotation(); }
    RestType Type() const { return type; }

private:
    RestType type = RestType::SitDown;
};

}
