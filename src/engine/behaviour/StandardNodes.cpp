// The nodes that every tree can use. Content names them; no code needs their declarations.
#include "engine/behaviour/BehaviourTreeOwner.h"
#include "engine/behaviour/TreeNode.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

namespace engine::nodes {

using enum TreeStatus;

class CompositeNode : public TreeNode {
    ENGINE_TYPE(CompositeNode)
protected:
    std::span<const std::unique_ptr<TreeNode>> Children() const final { return children.Span(); }
    void OnEnter() override { m_Current = 0; }

    /// Ticks the children in order for as long as they return `goOn`.
    TreeStatus TickWhile(TreeStatus goOn, float deltaTime) {
        for (; m_Current < children.Count(); ++m_Current) {
            const TreeStatus status = children[m_Current]->Tick(deltaTime);
            if (status != goOn || !IsRunning()) return status;
        }
        return goOn;
    }

    List<std::unique_ptr<TreeNode>> children;
    int m_Current = 0;
};

/// Runs its children in order until one fails.
class Sequence final : public CompositeNode {
    ENGINE_TYPE(Sequence)
    TreeStatus OnTick(float deltaTime) override { return TickWhile(Success, deltaTime); }
};

/// Tries its children in order until one succeeds.
class Selector final : public CompositeNode {
    ENGINE_TYPE(Selector)
    TreeStatus OnTick(float deltaTime) override { return TickWhile(Failure, deltaTime); }
};

/// A selector whose running child gives way as soon as the conditions of an earlier one hold.
class ReactiveSelector final : public CompositeNode {
    ENGINE_TYPE(ReactiveSelector)
    TreeStatus OnTick(float deltaTime) override {
        for (int i = 0; i < m_Current; ++i) {
            if (!children[i]->HasConditions() || !children[i]->CanStart()) continue;
            children[std::exchange(m_Current, i)]->Interrupt();
        }
        return IsRunning() ? TickWhile(Failure, deltaTime) : Failure;
    }
};

/// Runs all children side by side and ends with the first one. The others may end earlier, with any result.
class Parallel final : public CompositeNode {
    ENGINE_TYPE(Parallel)
    TreeStatus OnTick(float deltaTime) override {
        const bool isFirstTick = m_Current++ == 0;
        const TreeStatus status = children[0]->Tick(deltaTime);
        for (int i = 1; i < children.Count() && status == Running && IsRunning(); ++i)
            if (isFirstTick || children[i]->IsRunning()) children[i]->Tick(deltaTime);
        return status;
    }
};

class DecoratorNode : public TreeNode {
    ENGINE_TYPE(DecoratorNode)
protected:
    std::span<const std::unique_ptr<TreeNode>> Children() const final { return {&child, 1}; }

    std::unique_ptr<TreeNode> child;
};

class Inverter final : public DecoratorNode {
    ENGINE_TYPE(Inverter)
    TreeStatus OnTick(float deltaTime) override {
        const TreeStatus status = child->Tick(deltaTime);
        return status == Running ? Running : status == Success ? Failure : Success;
    }
};

/// Succeeds however its child ends.
class Optional final : public DecoratorNode {
    ENGINE_TYPE(Optional)
    TreeStatus OnTick(float deltaTime) override { return child->Tick(deltaTime) == Running ? Running : Success; }
};

/// Runs its child again, at most once a tick, until it fails or has succeeded `times` times.
class Repeat final : public DecoratorNode {
    ENGINE_TYPE(Repeat)
    void OnEnter() override { m_Done = 0; }
    TreeStatus OnTick(float deltaTime) override {
        const TreeStatus status = child->Tick(deltaTime);
        return status == Success && ++m_Done != times ? Running : status;
    }

    int times = 0; ///< 0 is endless
    int m_Done = 0;
};

/// Interrupts its child and fails when the time is over.
class Timeout final : public DecoratorNode {
    ENGINE_TYPE(Timeout)
    void OnEnter() override { m_Left = Get(seconds); }
    TreeStatus OnTick(float deltaTime) override {
        if (m_Left <= 0) return Failure;
        m_Left -= deltaTime;
        return child->Tick(deltaTime);
    }

    TreeVariable<float> seconds{1};
    float m_Left = 0;
};

/// Starts its child anew when the owner is sent `event` while it runs.
class RestartOnEvent final : public DecoratorNode {
    ENGINE_TYPE(RestartOnEvent)
    TreeStatus OnTick(float deltaTime) override {
        const int count = TreeOwner().EventCount(event);
        if (std::exchange(m_Seen, count) != count) child->Interrupt();
        return IsRunning() ? child->Tick(deltaTime) : Failure;
    }

    Name event;
    int m_Seen = 0;
};

/// Runs another tree file in its place, on the same blackboard.
class Subtree final : public TreeNode {
    ENGINE_TYPE(Subtree)
    void OnBind() override { m_Root = tree->Instantiate(); }
    TreeStatus OnTick(float deltaTime) override { return m_Root->Tick(deltaTime); }
    std::span<const std::unique_ptr<TreeNode>> Children() const override { return {&m_Root, 1}; }

    Held<BehaviourTree> tree;
    std::unique_ptr<TreeNode> m_Root;
};

/// Writes a number: `value`, plus a uniform draw up to `spread`.
class SetFloat final : public ActionTask {
    ENGINE_TYPE(SetFloat)
    void OnStart() override {
        Set(variable, Get(value) + spread * Random::Value());
        EndAction(true);
    }

    TreeVariable<float> variable, value;
    float spread = 0;
};

/// Empties a variable that holds an object.
class ClearObject final : public ActionTask {
    ENGINE_TYPE(ClearObject)
    void OnStart() override {
        Set(variable, {});
        EndAction(true);
    }

    TreeVariable<Ref<Object>> variable;
};

/// Succeeds after so many seconds, without touching anything.
class Delay final : public ActionTask {
    ENGINE_TYPE(Delay)
    void OnStart() override { m_Left = Get(seconds); }
    void OnUpdate(float deltaTime) override {
        if ((m_Left -= deltaTime) <= 0) EndAction(true);
    }

    TreeVariable<float> seconds{1};
    float m_Left = 0;
};

class AnyOf final : public ConditionTask {
    ENGINE_TYPE(AnyOf)
    void OnInitialize() override {
        for (const auto& condition : children) condition->Bind(TreeOwner());
    }
    bool OnCheck() override {
        return std::ranges::any_of(children.Span(), [](const auto& condition) { return condition->Check(); });
    }

    List<std::unique_ptr<ConditionTask>> children;
};

class IsTrue final : public ConditionTask {
    ENGINE_TYPE(IsTrue)
    bool OnCheck() override { return Get(variable); }

    TreeVariable<bool> variable;
};

/// Rolls anew at every check.
class Chance final : public ConditionTask {
    ENGINE_TYPE(Chance)
    bool OnCheck() override { return Random::Value() < probability; }

    float probability = 0.5f; ///< 0..1
};

}

ENGINE_DESCRIBE(engine::nodes::CompositeNode) { ENGINE_FIELD(children); }
ENGINE_DESCRIBE(engine::nodes::Sequence) {}
ENGINE_DESCRIBE(engine::nodes::Selector) {}
ENGINE_DESCRIBE(engine::nodes::ReactiveSelector) {}
ENGINE_DESCRIBE(engine::nodes::Parallel) {}
ENGINE_DESCRIBE(engine::nodes::DecoratorNode) { ENGINE_FIELD(child); }
ENGINE_DESCRIBE(engine::nodes::Inverter) {}
ENGINE_DESCRIBE(engine::nodes::Optional) {}
ENGINE_DESCRIBE(engine::nodes::Repeat) { ENGINE_FIELD(times); }
ENGINE_DESCRIBE(engine::nodes::Timeout) { ENGINE_FIELD(seconds); }
ENGINE_DESCRIBE(engine::nodes::RestartOnEvent) { ENGINE_FIELD(event); }
ENGINE_DESCRIBE(engine::nodes::Subtree) { ENGINE_FIELD(tree); }
ENGINE_DESCRIBE(engine::nodes::SetFloat) {
    ENGINE_FIELD(variable);
    ENGINE_FIELD(value);
    ENGINE_FIELD(spread);
}
ENGINE_DESCRIBE(engine::nodes::ClearObject) { ENGINE_FIELD(variable); }
ENGINE_DESCRIBE(engine::nodes::IsTrue) { ENGINE_FIELD(variable); }
ENGINE_DESCRIBE(engine::nodes::Chance) { ENGINE_FIELD(probability); }
ENGINE_DESCRIBE(engine::nodes::Delay) { ENGINE_FIELD(seconds); }
ENGINE_DESCRIBE(engine::nodes::AnyOf) { ENGINE_FIELD(children); }
