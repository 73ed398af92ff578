/*
 * Lets a revive screen list the dogs and revive them, directly or through an advert, without
 * depending on the class that manages them.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace App {

class Dog;

/// What the revive screen works with.
class IDogReviveContext {
public:
    virtual ~IDogReviveContext() = default;
    virtual const engine::List<engine::Ref<Dog>>& Dogs() const = 0;
    virtual bool IsAdReviveAvailable() const = 0;
    virtual void RespawnAlive() = 0;
    virtual void ReviveWithAd(const engine::Ref<Dog>& dog) = 0;
    virtual void Revive(const engine::Ref<Dog>& dog) = 0;
};

}
