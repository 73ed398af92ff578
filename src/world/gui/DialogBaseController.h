#pragma once
#include "foundation/gui/contexts/DialogContextBase.h"
#include "world/gui/BaseController.h"

namespace App {

namespace detail {
void CheckIsClose(DialogContextBase& context);
}

/// The base of dialogs' controllers. They store the answer in the context, call `CheckIsClose` and then
/// `RiseOnViewResult`, so that a screen that the callback opens stays on top.
template <class TView, class TContext>
class DialogBaseController : public BaseController<TView, TContext> {
protected:
    /// Back to the screen below, else to the one that the context names, else to the game.
    virtual void CheckIsClose() { detail::CheckIsClose(*this->context); }
    virtual void RiseOnViewResult() = 0;
};

}
