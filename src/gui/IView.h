/*
 * Lets code handle any screen through its type and controller, and fetch that controller's
 * context, without knowing the concrete classes.
 */
#pragma once
#include "engine/core/Payload.h"
#include "gui/PanelType.h"

namespace App {

class IViewController {
public:
    virtual ~IViewController() = default;
    virtual engine::Payload GetContext() const = 0;
};

/// A screen.
class IView {
public:
    virtual ~IView() = default;
    virtual PanelType GetViewType() const = 0;
    virtual engine::Ref<IViewController> GetController() const = 0;
};

}
