/*
 * Lets code stun a target for some seconds without knowing its type.
 */
#pragma once

namespace App {

/// Can be paralysed.
class IParalyzable {
public:
    virtual ~IParalyzable() = default;
    virtual void Paralyze(float seconds) = 0;
};

}
