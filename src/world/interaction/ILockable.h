/*
 * Defines what can be locked, how a lock acts, and the interface through which an object is locked
 * and released.
 */
#pragma once

namespace App {

/// What a lock belongs to.
enum class LockableType : int32_t {
    NotDefined = 0,
    ClothesShop = 1,
    WeaponsShop = 2,
    ShipShop = 3,
    ATM = 4,
    SkatesShop = 5,
    AirplaneShop = 6,
    TeleportToCity = 7,
    TeleportToMinigame = 8,
    House = 9,
    Lockpicking = 10,
    Dumpster = 11,
    DogShop = 12
};
// In `InteractiveObject`, `Unregister` takes the object away from the director, while
// `LockShowMessage` leaves it there and answers its use with a text.
enum class LockType : int32_t { None, Unregister, LockShowMessage };
enum class LockablePlayerAction : int32_t { ShipShop = 1 };

/// A world object that tutorials can lock.
class ILockable {
public:
    virtual ~ILockable() = default;
    virtual App::LockableType LockableType() const = 0;
    virtual App::LockType LockType() const = 0;
    virtual void SetLockType(App::LockType lockType) = 0;
    // For an `InteractiveObject`, 0 stands for the usual text.
    virtual int LockMessageID() const = 0;
    virtual void SetLockMessageID(int messageID) = 0;
    virtual void Lock(App::LockType lockType, int messageID) = 0;
    virtual void Unlock() = 0;
};

}
