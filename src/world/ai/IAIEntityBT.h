/*
 * Lets senses and other AI code work with a human NPC without knowing his concrete class. They
 * read and write his state through the blackboard, and report threats through the targets manager
 * or SetFear.
 */
#pragma once
#include "engine/core/Ref.h"
#include "foundation/records/AITemperament.h"

namespace engine {
class BehaviourBlackboard;
class NavAgent;
}

namespace App {

class Agent;
class AICharacterController;
class EnemyBlackboard;
class IAttackableObject;
class TargetsManager;
struct FearData;

/// A human NPC, as its AI sees it.
class IAIEntityBT {
public:
    virtual ~IAIEntityBT() = default;
    virtual engine::Ref<Agent> Owner() const = 0;
    virtual engine::Ref<App::AICharacterController> AICharacterController() const = 0;
    virtual EnemyBlackboard* Blackboard() const = 0; ///< null before initialisation
    virtual engine::Ref<engine::NavAgent> NavMeshAgent() const = 0;
    virtual engine::Ref<engine::BehaviourBlackboard> BTBlackboard() const = 0;
    virtual AITemperament Temperament() const = 0;
    virtual App::TargetsManager* TargetsManager() const = 0; ///< null before initialisation
    // Null when he has no target, which is how EarsSensor tells whether a noise may still frighten
    // him.
    virtual engine::Ref<IAttackableObject> GetTarget() const = 0;
    virtual void SetFear(const FearData& fear) = 0;
    virtual bool IsQuestCharacter() const = 0;
};

}
