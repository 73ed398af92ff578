/*
 * Holds the life cycle that all nodes share: bind once, then tick, where a node enters when its
 * conditions hold, works while it returns Running, and then exits. Exit is the one way out, for a
 * finished, failed or interrupted node, and takes the running children with it. Actions add a
 * second flag of their own, so they can end themselves from OnStart or OnUpdate.
 */
#include "engine/behaviour/TreeNode.h"
#include "engine/behaviour/BehaviourTreeOwner.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::BehaviourBlackboard) {}
ENGINE_DESCRIBE(engine::TreeNode) {
    type.Field("if", &TreeNode::m_If);
    type.Field("while", &TreeNode::m_While);
}
ENGINE_DESCRIBE(engine::ConditionTask) { type.Field("not", &ConditionTask::m_IsInverted); }
ENGINE_DESCRIBE(engine::ActionTask) {}

namespace engine {

TreeNode::TreeNode() = default;
TreeNode::~TreeNode() = default;

BehaviourBlackboard& TreeNode::Variables() const { return *m_Owner->Blackboard(); }

void TreeNode::Bind(BehaviourTreeOwner& owner) {
    m_Owner = &owner;
    if (auto* condition = dynamic_cast<ConditionTask*>(this)) owner.AddCondition(*condition);
    // Before the children: a Subtree only makes its root node here.
    OnBind();
    for (const Conditions* conditions : {&m_If, &m_While})
        for (const auto& condition : *conditions) condition->Bind(owner);
    for (const auto& child : Children()) child->Bind(owner);
}

bool TreeNode::AllHold(const Conditions& conditions) {
    return std::ranges::all_of(conditions.Span(), [](const auto& condition) { return condition->Check(); });
}

bool TreeNode::CanStart() { return AllHold(m_If) && AllHold(m_While); }

// The "if" conditions count only at the start; the "while" conditions are asked at the start and
// again at every later tick.
TreeStatus TreeNode::Tick(float deltaTime) {
    // Every call into a task may stop or switch the tree. The nodes are then reset already: only unwind.
    const bool mayRun = m_IsRunning ? AllHold(m_While) : CanStart();
    if (m_Owner->IsTickCancelled()) return TreeStatus::Failure;
    if (!mayRun) return Exit(TreeStatus::Failure, true);
    if (!std::exchange(m_IsRunning, true)) OnEnter();
    if (m_Owner->IsTickCancelled()) return TreeStatus::Failure;
    const TreeStatus status = OnTick(deltaTime);
    if (m_Owner->IsTickCancelled()) return TreeStatus::Failure;
    return status == TreeStatus::Running ? status : Exit(status);
}

TreeStatus TreeNode::Exit(TreeStatus status, bool isInterrupted) {
    // Cleared first, so OnExit runs at most once for each OnEnter even if a callback leads back
    // here.
    if (!std::exchange(m_IsRunning, false)) return status;
    for (const auto& child : Children()) child->Interrupt();
    OnExit(isInterrupted);
    return status;
}

void TreeNode::Interrupt() { Exit(TreeStatus::Failure, true); }

void TreeNode::SetPaused(bool isPaused) {
    if (!m_IsRunning) return;
    for (const auto& child : Children()) child->SetPaused(isPaused);
    OnPaused(isPaused);
}

void ActionTask::OnEnter() {
    // Set before OnStart, which may already call EndAction, as SetFloat does; the tick then skips
    // OnUpdate and returns the result.
    m_IsActing = true;
    OnStart();
}

TreeStatus ActionTask::OnTick(float deltaTime) {
    if (m_IsActing) OnUpdate(deltaTime);
    return m_IsActing ? TreeStatus::Running : m_Result;
}

void ActionTask::EndAction(bool isSuccess) {
    // The first result stands; later calls change nothing.
    if (!m_IsActing) return;
    m_Result = isSuccess ? TreeStatus::Success : TreeStatus::Failure;
    StopActing(false);
}

void ActionTask::StopActing(bool isInterrupted) {
    if (!std::exchange(m_IsActing, false)) return;
    OnStopped(isInterrupted);
    OnStop();
}

void ActionTask::OnPaused(bool isPaused) {
    if (m_IsActing) isPaused ? OnPause() : OnResume();
}

}
