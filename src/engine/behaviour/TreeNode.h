#pragma once
#include "engine/behaviour/BehaviourBlackboard.h"
#include "engine/behaviour/TreeVariable.h"

namespace engine {

class BehaviourTreeOwner;
class ConditionTask;

enum class TreeStatus : uint8_t { Running, Success, Failure };

/// One node of a behaviour tree. The asset holds a prototype; every owner runs its own copy.
///
/// Any node may carry conditions: those under "if" must hold when it starts, those under "while" also in every later
/// tick, or it is interrupted and fails.
class TreeNode : public Object {
    ENGINE_TYPE(TreeNode)
public:
    TreeNode();
    ~TreeNode() override;

    /// Once, before the first tick.
    void Bind(BehaviourTreeOwner& owner);
    TreeStatus Tick(float deltaTime);
    /// Stops it and all below it, if it runs. Safe from inside its own tick.
    void Interrupt();
    void SetPaused(bool isPaused);

    bool IsRunning() const { return m_IsRunning; }
    bool HasConditions() const { return !m_If.IsEmpty() || !m_While.IsEmpty(); }
    /// Whether all its conditions hold now.
    bool CanStart();

protected:
    virtual void OnBind() {}
    virtual void OnEnter() {}
    virtual TreeStatus OnTick(float deltaTime) = 0;
    /// After every run, however it ended. Children that still run have been interrupted.
    virtual void OnExit(bool /*isInterrupted*/) {}
    virtual void OnPaused(bool) {}
    virtual std::span<const std::unique_ptr<TreeNode>> Children() const { return {}; }

    BehaviourTreeOwner& TreeOwner() const { return *m_Owner; }
    /// Ends this run. Returns `status`.
    TreeStatus Exit(TreeStatus status, bool isInterrupted = false);

    template <class T>
    T Get(const TreeVariable<T>& variable) const {
        return variable.binding.IsEmpty() ? variable.value : Variables().template Get<T>(variable.binding);
    }
    template <class T>
    void Set(TreeVariable<T>& variable, const std::type_identity_t<T>& value) {
        if (variable.binding.IsEmpty())
            variable.value = value;
        else
            Variables().Set(variable.binding, value);
    }

private:
    using Conditions = List<std::unique_ptr<ConditionTask>>;

    BehaviourBlackboard& Variables() const;
    static bool AllHold(const Conditions& conditions);

    Conditions m_If, m_While;
    BehaviourTreeOwner* m_Owner = nullptr; ///< owns this node
    bool m_IsRunning = false;
};

/// A leaf that tests something. As a node it succeeds or fails at once.
class ConditionTask : public TreeNode {
    ENGINE_TYPE(ConditionTask)
public:
    bool Check() { return OnCheck() != m_IsInverted; }
    /// Its tree starts or stops.
    void SetEnabled(bool isEnabled) { isEnabled ? OnEnable() : OnDisable(); }

protected:
    virtual void OnInitialize() {}
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual bool OnCheck() = 0;

private:
    void OnBind() final { OnInitialize(); }
    TreeStatus OnTick(float) final { return Check() ? TreeStatus::Success : TreeStatus::Failure; }

    bool m_IsInverted = false; ///< "not" in content
};

/// A leaf that does something. It runs from `OnStart` until it calls `EndAction` or the tree interrupts it; `OnUpdate`
/// runs in every tick, the first included.
class ActionTask : public TreeNode {
    ENGINE_TYPE(ActionTask)
public:
    /// From any hook, or from a callback between two ticks. The stop hooks run inside the call.
    void EndAction(bool isSuccess);

protected:
    virtual void OnInitialize() {}
    virtual void OnStart() {}
    virtual void OnUpdate(float /*deltaTime*/) {}
    // Both run, after a normal end too.
    virtual void OnStopped(bool /*isInterrupted*/) {}
    virtual void OnStop() {}
    virtual void OnPause() {}
    virtual void OnResume() {}

    /// Started, and neither ended nor interrupted since.
    bool IsActing() const { return m_IsActing; }

private:
    void OnBind() final { OnInitialize(); }
    void OnEnter() final;
    TreeStatus OnTick(float deltaTime) final;
    void OnExit(bool isInterrupted) final { StopActing(isInterrupted); }
    void OnPaused(bool isPaused) final;
    void StopActing(bool isInterrupted);

    bool m_IsActing = false;
    TreeStatus m_Result = TreeStatus::Failure;
};

}
