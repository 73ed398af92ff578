#pragma once
#include "engine/core/List.h"

namespace App {

enum class RestType : int32_t { SitDown, LieDown, Eat };

/// What the screens of a place to rest show and drive.
class IRestContext {
public:
    virtual ~IRestContext() = default;
    virtual bool IsSpawnPositionSet() const = 0; ///< the player wakes up here
    virtual bool IsResting() const = 0;
    virtual bool CanSaveSpawnPosition() const = 0;
    virtual bool IsCameraFollow() const = 0; ///< the place itself moves
    virtual void Rest(RestType restType) = 0;
    virtual void StopRest() = 0;
    virtual void SetSpawnPosition() = 0;
    virtual void CleanSpawnPosition() = 0;
    /// Adds one for each seat.
    virtual void GetRestTypes(engine::List<RestType>& types) const = 0;
};

/// Owns places to rest, and says what they are good for.
class IRestPlaceProvider {
public:
    virtual ~IRestPlaceProvider() = default;
    virtual bool CanHeal() const = 0;
    virtual bool CanReduceCrime() const = 0;
    virtual bool IsSpawnPositionSet() const = 0;
    virtual void SetSpawnPosition() = 0;
    virtual void CleanSpawnPosition() = 0;
};

}
