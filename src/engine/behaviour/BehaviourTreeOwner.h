#pragma once
#include "engine/behaviour/BehaviourTree.h"
#include "engine/scene/Component.h"

namespace engine {

class BehaviourBlackboard;
class ConditionTask;
class TreeNode;

/// Runs one behaviour tree at a time on its object; a tree that ends starts again in the next tick. Stopping and
/// switching take effect at once and are safe from inside a task.
class BehaviourTreeOwner final : public Component {
    ENGINE_TYPE(BehaviourTreeOwner)
public:
    BehaviourTreeOwner();
    ~BehaviourTreeOwner() override;

    const Held<BehaviourTree>& Tree() const { return m_Tree; }
    /// A running owner goes on with the new tree in its next tick.
    void SwitchTree(const Held<BehaviourTree>& tree);
    /// Copies and binds the tree's nodes now instead of at its first start.
    void PreInstantiate(const Held<BehaviourTree>& tree) { InstanceOf(tree); }

    /// Starts the tree, or resumes a paused one.
    void Start();
    void Stop();
    void Pause();
    bool IsRunning() const { return m_Running; } ///< also while paused
    bool IsPaused() const { return m_IsPaused; }

    /// When manual, it neither starts nor advances by itself.
    void SetManual(bool isManual) { m_IsManual = isManual; }
    void Advance(float deltaTime);

    /// Restarts the running `RestartOnEvent` nodes that wait for it.
    void SendEvent(Name event) { ++m_EventCounts[event]; }
    int EventCount(Name event) const { return m_EventCounts.GetOr(event, 0); }
    /// Added to the object when it has none.
    const Ref<BehaviourBlackboard>& Blackboard();

private:
    friend class TreeNode;
    struct Instance;

    void OnFirstFrame() override;
    void OnFrame(float deltaTime) override;
    Instance* InstanceOf(const Held<BehaviourTree>& tree);
    void AddCondition(ConditionTask& condition);
    bool IsTickCancelled() const { return m_IsTickCancelled; }

    Held<BehaviourTree> m_Tree; ///< may be empty
    bool m_IsManual = false;

    std::vector<std::unique_ptr<Instance>> m_Instances; ///< kept for good, so a switch never frees a ticking node
    Instance* m_Running = nullptr;
    bool m_IsPaused = false;
    bool m_IsTicking = false, m_IsTickCancelled = false;
    Map<Name, int> m_EventCounts;
    Ref<BehaviourBlackboard> m_Blackboard;
};

}
