#pragma once
// What the sources of the game's tree tasks share. Trees name tasks by class, so tasks have no headers of their own.
#include "engine/behaviour/TreeNode.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/NavMeshUtils.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/PlayerAnimatorHandler.h"

namespace App {

class WeaponBase;

/// The NPC that a task is bound to, with its most used parts.
struct AITaskContext {
    void BindTo(engine::BehaviourTreeOwner& treeOwner);

    AICharacterController& Controller() const { return *EnemyOwner->AICharacterController(); }
    EnemyBlackboard& Blackboard() const { return *EnemyOwner->Blackboard(); }
    /// Reads an entry of the NPC's own blackboard.
    template <class T>
    T Read(EnemyBlackboardKey key) const {
        return Blackboard().GetValue<T>(key);
    }
    engine::Ref<IAttackableObject> Target() const { return EnemyOwner->GetTarget(); }
    engine::Ref<PlayerAgent> Player() const { return GameplayDirector->Player(); }
    /// Empty without one.
    engine::Ref<WeaponBase> CurrentWeapon() const;
    engine::Vector3 Position() const { return Transform->Position(); }
    /// Over the target's body, at the height of its root: right also while it lies ragdolled.
    static engine::Vector3 GetTargetRagdollWisePosition(const engine::Ref<IAttackableObject>& target);
    /// The same for somebody, and where any other object stands; zero without one.
    static engine::Vector3 PlaceOf(const engine::Ref<engine::Sceneling>& object);

    engine::Ref<AgentSettingsItem> Settings;
    engine::Ref<engine::NavAgent> NavMeshAgent;
    engine::Ref<EnemyAgent> EnemyOwner;
    engine::Ref<engine::Sceneling> Transform;
    engine::Ref<App::GameplayDirector> GameplayDirector;
};

class AIEntityCondition : public engine::ConditionTask, protected AITaskContext {
    ENGINE_TYPE(AIEntityCondition)
protected:
    void OnInitialize() override { BindTo(TreeOwner()); }
};

class AIEntityAction : public engine::ActionTask, protected AITaskContext {
    ENGINE_TYPE(AIEntityAction)
protected:
    void OnInitialize() override;

    /// Aborts the path and blocks locomotion, for actions that are played in place.
    void HoldStill();
    /// Turns about the vertical axis only.
    void TurnTowards(engine::Vector3 position, float degreesPerSecond, float deltaTime);
    /// Degrees between its forward direction and the direction to the position, both flattened.
    float AngleTo(engine::Vector3 position) const;
    /// One tick of walking: succeeds on arrival, fails on an unset, refused or unreachable destination.
    void WalkTo(engine::Vector3 destination, engine::Vector3& lastDestination, float speed, float minDistance);

    engine::Ref<PlayerAnimatorHandler> AnimatorHandler;
};

namespace Tasks {
using engine::Ref;
using engine::TreeVariable;
using engine::Vector3;
using Key = EnemyBlackboardKey;
}

}

/// Defines a condition without parameters; the body of its check follows. Use it outside namespaces.
#define AI_CONDITION(Name)                        \
    namespace App::Tasks {                        \
    class Name final : public AIEntityCondition { \
        ENGINE_TYPE(Name)                         \
        bool OnCheck() override;                  \
    };                                            \
    }                                             \
    ENGINE_DESCRIBE(App::Tasks::Name) {}          \
    bool App::Tasks::Name::OnCheck()

/// Defines an action without parameters that ends as it starts; the body follows and returns whether it succeeded.
#define AI_INSTANT_ACTION(Name)                           \
    namespace App::Tasks {                                \
    class Name final : public AIEntityAction {            \
        ENGINE_TYPE(Name)                                 \
        void OnStart() override { EndAction(Execute()); } \
        bool Execute();                                   \
    };                                                    \
    }                                                     \
    ENGINE_DESCRIBE(App::Tasks::Name) {}                  \
    bool App::Tasks::Name::Execute()
