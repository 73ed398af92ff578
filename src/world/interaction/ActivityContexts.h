#pragma once
#include "world/interaction/InteractiveShoppingZone.h"

namespace App {

class Dumpster;

// What the screens of activities are opened with.
class IInvestmentContext {
public:
    virtual ~IInvestmentContext() = default;
};
class ICityTeleportContext {
public:
    virtual ~ICityTeleportContext() = default;
    virtual void Teleport(const std::string& sceneID) = 0;
};

/// A zone that does something itself.
class ActionInteractiveZoneBase : public InteractiveShoppingZone {
    ENGINE_TYPE(ActionInteractiveZoneBase)
public:
    void ExecuteAction() { OnExecuteAction(); }

protected:
    using InteractiveShoppingZone::OnExecuteAction;
    virtual void OnExecuteAction() = 0;
    virtual void RegisterZone_Internal() { Register(); }
    void OnRun() override { RegisterZone_Internal(); }
    void OnDeinitialized() override;

private:
    engine::Color color{1, 0, 0, 1}; ///< of its marker in editing tools
    float radius = 0.25f;            ///< of the same marker, in metres
};

/// Opens a dumpster's card game.
class DumpsterInteractiveObject final : public InteractiveObject {
    ENGINE_TYPE(DumpsterInteractiveObject)
public:
    void ExecuteAction();

private:
    void OnInitialized() override { Register(); }
    App::LockableType GetLockableType() const override { return App::LockableType::Dumpster; }

    engine::Ref<Dumpster> m_Dumpster; ///< found among its parents when missing
};

}
