#pragma once
#include "foundation/records/CharacterMode.h"

namespace App {

/// Can put a human into a mode.
class ICharacterModeProvider {
public:
    virtual ~ICharacterModeProvider() = default;
    virtual App::CharacterMode CharacterMode() const = 0;
    virtual bool Running() const = 0;
    /// Does nothing while it does not run.
    virtual void Stop() = 0;
};

class ICharacterModeController : public ICharacterModeProvider {
public:
    virtual void Run() = 0;
};

class ICharacterModeVehicleDriver : public ICharacterModeProvider {
public:
    virtual bool CanStop() const = 0;
    /// Whether it gets in. `onlyThrowOutDriver` leaves the vehicle again when its driver is out; `useTargetTrigger`
    /// takes the handle that the character was led to in place of the one it touches.
    virtual bool Run(bool onlyThrowOutDriver, bool useTargetTrigger, bool isPassenger) = 0;
};

}
