#pragma once
#include "foundation/input/IInputAction.h"
#include "foundation/input/InputItems.h"

namespace App {

class InputCacher;
class InputConditionsSolver;
class InputHelperManager;
class InputLockerManager;
class InputsUpdater;

/// What the actions of a scene work with.
struct InputServices {
    engine::Ref<InputsUpdater> updater;
    engine::Ref<InputCacher> cacher;
    engine::Ref<InputConditionsSolver> solver;
    engine::Ref<InputLockerManager> locker; ///< nothing in scenes without locks
    engine::Ref<InputHelperManager> helperManager;
};

/// What all kinds of actions share. One that content does not define is never set up, and returns false or 0.
class InputAction : public engine::Object, public IInputAction {
public:
    static inline double NoInputDelay = 0; ///< until then no action reacts; unscaled seconds since the start

    explicit InputAction(std::string name = {}) : m_actionName(std::move(name)) {}
    InputAction(const InputAction&) = delete;

    const std::string& GetName() const final { return m_actionName; }
    const InputConditions& GetActionConditions() const final { return m_conditions; }
    void SetActionConditions(InputConditions conditions) final { m_conditions = std::move(conditions); }
    std::shared_ptr<InputActionInfo> GetInfo() const final { return m_info; }
    void SetInfo(std::shared_ptr<InputActionInfo> info) { m_info = std::move(info); }
    bool IsLocked() const final;

    /// Takes all its sources away.
    virtual void Clear() = 0;

    static bool IsDelayed();

protected:
    bool Match(const InputConditions& conditions) const;
    /// It is set up, its conditions hold and nobody locked it.
    bool IsAvailable() const { return m_services.updater && !IsLocked() && Match(m_conditions); }
    bool IsHeldTogether(const InputItem& item) const;

    InputServices m_services;

private:
    std::string m_actionName;
    InputConditions m_conditions;
    std::shared_ptr<InputActionInfo> m_info;
};

}
