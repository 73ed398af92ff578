#pragma once

namespace App {

/// A question that the confirm dialog asks.
class IConfirmViewContext {
public:
    virtual ~IConfirmViewContext() = default;
    virtual std::string Description() const = 0;
    virtual int ConfirmTextID() const = 0;
    virtual int RefuseTextID() const = 0;
    virtual void OnClose(bool confirmed) = 0;
    virtual void OnAfterClosed(bool confirmed) = 0; ///< the screen below is back
};

}
