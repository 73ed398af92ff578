#pragma once
#include "app/BaseBehaviour.h"

namespace App {

class Health;

/// A door, bonnet or bumper that can fall off.
class DropOff final : public engine::Component {
    ENGINE_TYPE(DropOff)
public:
    bool isDroppedOff = false;
};

/// Glass and the like.
class FragmentablePart : public engine::Component {
    ENGINE_TYPE(FragmentablePart)
public:
    virtual void Hit(engine::Vector3 position, engine::Vector3 normal, float damage);
};

/// A tyre that can be shot flat.
class WheelDeformation final : public BaseBehaviour {
    ENGINE_TYPE(WheelDeformation)
public:
    bool IsWheelHit(engine::Vector3 hitPosition) const;

    engine::Ref<Health> m_Health; ///< its own
};

}
