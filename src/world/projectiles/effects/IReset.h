#pragma once

namespace App {

/// A part of an effect template that its owner restarts before it shows the effect again.
class IReset {
public:
    virtual ~IReset() = default;
    virtual void ResetObject() = 0;
};

}
