/*
 * Declares the interfaces that activity screens are opened with, and two kinds of interactive
 * object. Apart from the teleport context, which takes a scene id, the interfaces consist of a
 * virtual destructor, so that a context can be deleted through them.
 */
#pragma once
#include "agents/world/InteractiveObject.h"

namespace App {

// What the screens of activities are opened with.
class IATMContext {
public:
    virtual ~IATMContext() = default;
};
class IInvestmentContext {
public:
    virtual ~IInvestmentContext() = default;
};
class ICityTeleportContext {
public:
    virtual ~ICityTeleportContext() = default;
    virtual void Teleport(const std::string& sceneID) = 0;
};
class IHackingTerminalMinigameContext {
public:
    virtual ~IHackingTerminalMinigameContext() = default;
};
class IHackingCreditCardMinigameContext {
public:
    virtual ~IHackingCreditCardMinigameContext() = default;
};
class IGarageManagerContext {
public:
    virtual ~IGarageManagerContext() = default;
};

/// A zone that does something itself.
class ActionInteractiveZoneBase : public InteractiveObject {
    ENGINE_TYPE(ActionInteractiveZoneBase)
public:
    // Pure, so a concrete zone must supply its action.
    virtual void ExecuteAction() = 0;
};

class DumpsterInteractiveObject : public InteractiveObject {
    ENGINE_TYPE(DumpsterInteractiveObject)
public:
    void ExecuteAction();
};

}
