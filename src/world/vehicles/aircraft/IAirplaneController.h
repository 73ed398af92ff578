#pragma once

namespace App {

/// What exhaust and sound read of an airplane, whoever flies it.
class IAirplaneController {
public:
    virtual ~IAirplaneController() = default;
    virtual bool IsActive() const = 0;
    virtual float EnginePower() const = 0;
    virtual float MaxEnginePower() const = 0;
    virtual float ForwardSpeed() const = 0; ///< metres per second
    virtual float Throttle() const = 0;     ///< 0..1
};

}
