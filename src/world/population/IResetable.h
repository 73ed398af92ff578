#pragma once

namespace App {

class IResetable {
public:
    virtual ~IResetable() = default;
    /// Back to how it is right after spawning.
    virtual void ResetStates() = 0;
};

}
