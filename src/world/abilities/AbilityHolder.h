#pragma once
#include "engine/scene/Component.h"

namespace App {

/// A mount point under the hero for the objects of certain powers.
class AbilityHolder : public engine::Component {
    ENGINE_TYPE(AbilityHolder)
public:
    bool Contains(const std::string& abilityID) const { return abilities.Contains(abilityID); }

private:
    engine::List<std::string> abilities; ///< ids
};

/// The first of these also takes every beam power that no holder names.
class BeamAbilityHolder final : public AbilityHolder {
    ENGINE_TYPE(BeamAbilityHolder)
public:
    bool IsHand() const { return isHand; }

private:
    bool isHand = false; ///< a beam mounted here raises the hero's arm before it fires
};

}
