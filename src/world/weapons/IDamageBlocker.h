#pragma once

namespace App {

/// A shield on the object of a `Health`.
class IDamageBlocker {
public:
    virtual ~IDamageBlocker() = default;
    /// True swallows the hit. Asking may cost the shield energy.
    virtual bool IsDamageBlocked(float damage) = 0;
};

}
