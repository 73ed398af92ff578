#pragma once
#include "engine/core/Ref.h"

namespace App {

class HitZone;
struct HitData;

/// A weapon that is notified of its hits: once for each kind of owner it cares about, such as
/// `IHitZoneListener<Agent>`. Without a kind it is only their common base type.
template <class Owner = void>
class IHitZoneListener;

template <>
class IHitZoneListener<> {
public:
    virtual ~IHitZoneListener() = default;
};

template <class Owner>
class IHitZoneListener : public virtual IHitZoneListener<> {
public:
    /// Before anything happens to the owner.
    virtual void HitZoneHit(const engine::Ref<Owner>& owner, const engine::Ref<HitZone>& zone, const HitData& data) = 0;
};

}
