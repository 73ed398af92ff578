#pragma once

namespace App {

/// The tutorial's dialog, as the screens below it see it.
class ITutorialDialog {
public:
    virtual ~ITutorialDialog() = default;
    virtual bool IsDialogVisible() const = 0;
    /// It keeps keys and pointer from the screens below.
    virtual bool TakesInput() const = 0;
    /// One is open, or follows at once.
    virtual bool IsUnderWay() const = 0;
    virtual void RefreshSize() = 0;
};

}
