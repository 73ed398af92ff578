#pragma once
#include "engine/scene/Component.h"
#include "world/abilities/AbilitySounds.h"

namespace App {

/// Also the value of the animator's "ObjectGripType".
enum class GripType : int32_t { None, RightHand, OverHead, BothHands };

/// Marks an object that the catch powers can take: over the head (on the collider's object or a parent), or with both
/// hands as a club (on the collider's own object).
class Grip final : public engine::Component {
    ENGINE_TYPE(Grip)
public:
    GripType gripType = GripType::BothHands;
    bool canUseDestroyEffect = true;  ///< a dropped club dissolves; else it just vanishes
    engine::Vector3 localPosition;    ///< over the head: metres above the hero's spine
    engine::Vector3 localRotation;    ///< over the head: degrees added to the hero's own
    AbilityClips hitSound, takeSound; ///< replace the power's own unless empty
};

}
