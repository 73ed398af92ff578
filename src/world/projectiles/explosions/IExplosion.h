#pragma once

namespace App {

/// A component that blows up the object that carries it.
class IExplosion {
public:
    virtual ~IExplosion() = default;
    virtual void Explode() = 0;
};

}
