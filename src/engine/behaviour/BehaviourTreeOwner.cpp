/*
 * Runs its own copy of a behaviour tree, tick by tick. Each tree is copied and bound once, then
 * kept and found again on later switches. Stop resets the nodes at once, even from a task inside
 * the tick; a flag then makes the calls still on the stack unwind, and Advance clears it.
 */
#include "engine/behaviour/BehaviourTreeOwner.h"
#include "engine/behaviour/TreeNode.h"
#include "engine/core/Describe.h"
#include "engine/scene/Profiled.h"

ENGINE_DESCRIBE(engine::BehaviourTreeOwner) {
    type.Field("m_Tree", &BehaviourTreeOwner::m_Tree);
    type.Field("m_IsManual", &BehaviourTreeOwner::m_IsManual);
}

namespace engine {

struct BehaviourTreeOwner::Instance {
    Held<BehaviourTree> tree;
    std::unique_ptr<TreeNode> root;
    // Point into the nodes that `root` owns.
    std::vector<ConditionTask*> conditions;
};

BehaviourTreeOwner::BehaviourTreeOwner() = default;
BehaviourTreeOwner::~BehaviourTreeOwner() = default;

const Ref<BehaviourBlackboard>& BehaviourTreeOwner::Blackboard() {
    if (!m_Blackboard) m_Blackboard = Sceneling()->FindOrAdd<BehaviourBlackboard>();
    return m_Blackboard;
}

BehaviourTreeOwner::Instance* BehaviourTreeOwner::InstanceOf(const Held<BehaviourTree>& tree) {
    if (!tree) return nullptr;
    for (const auto& instance : m_Instances)
        if (instance->tree == tree) return instance.get();
    Instance* instance = m_Instances.emplace_back(new Instance{{}, tree->Instantiate(), {}}).get();
    instance->root->Bind(*this);
    instance->tree = tree; // only now: one that failed to bind must not be found
    return instance;
}

void BehaviourTreeOwner::AddCondition(ConditionTask& condition) {
    // Called while InstanceOf binds, when the new instance is still the last one.
    m_Instances.back()->conditions.push_back(&condition);
}

void BehaviourTreeOwner::SwitchTree(const Held<BehaviourTree>& tree) {
    // A paused owner counts as running, so it comes out of the switch unpaused.
    const bool wasRunning = IsRunning();
    Stop();
    m_Tree = tree;
    if (wasRunning) Start();
}

void BehaviourTreeOwner::Start() {
    if (m_Running) {
        if (std::exchange(m_IsPaused, false)) m_Running->root->SetPaused(false);
    } else if ((m_Running = InstanceOf(m_Tree))) {
        for (ConditionTask* condition : m_Running->conditions) condition->SetEnabled(true);
    }
}

void BehaviourTreeOwner::Stop() {
    // Cleared first, so that a task calling Stop again while it is interrupted changes nothing.
    Instance* stopped = std::exchange(m_Running, nullptr);
    if (!stopped) return;
    m_IsPaused = false;
    m_IsTickCancelled = m_IsTicking;
    stopped->root->Interrupt();
    for (ConditionTask* condition : stopped->conditions) condition->SetEnabled(false);
}

void BehaviourTreeOwner::Pause() {
    if (m_Running && !std::exchange(m_IsPaused, true)) m_Running->root->SetPaused(true);
}

void BehaviourTreeOwner::Advance(float deltaTime) {
    // Without the last check, a task that calls this would tick the tree inside its own tick.
    if (!m_Running || m_IsPaused || m_IsTicking) return;
    m_IsTicking = true;
    const bool isSound = Profiled(this, "behaviour tree", [&] { m_Running->root->Tick(deltaTime); });
    // The cancel flag has to hold until here, or nodes of a stopped tree would go on after their
    // reset.
    m_IsTicking = m_IsTickCancelled = false;
    // A task that raised an error must not stay half started.
    if (!isSound && m_Running) m_Running->root->Interrupt();
}

void BehaviourTreeOwner::OnFirstFrame() {
    if (!m_IsManual) Start();
}

void BehaviourTreeOwner::OnFrame(float deltaTime) {
    if (!m_IsManual) Advance(deltaTime);
}

}
