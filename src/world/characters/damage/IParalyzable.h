#pragma once

namespace App {

/// What can be held still.
class IParalyzable {
public:
    virtual ~IParalyzable() = default;
    virtual void Paralyze(float seconds) = 0;
};

}
