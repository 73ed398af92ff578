// Objectives about one NPC: a passenger to pick up and drop off, or somebody to walk up to.
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/objectives/Gift.h"
#include "engine/behaviour/BehaviourBlackboard.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AIBehaviourSettings.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/interaction/HandPropsManager.h"
#include "world/interaction/InteractiveObject.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;

/// What these objectives share. They let go of their NPC when he despawns, since the pool reuses him.
class NpcGameplayObjective : public GameplayObjective {
    ENGINE_TYPE(NpcGameplayObjective)
protected:
    using Key = EnemyBlackboardKey;
    using Variable = BTBlackboardVariables;
    static constexpr float WalkSpeed = 0.5f, RunSpeed = 0.8f; ///< as the animator's "Forward"

    /// The NPC has arrived and is in the shared data.
    virtual void OnAgentSpawned() {}
    // Runs while `npc` is still set, so an override can clean up on him.
    virtual void OnAgentLost() {}

    /// By his id, or anybody of the type; on the navigation mesh near the place.
    void SpawnNpc(const std::string& id, EnemyType type, HumanSpawner::SpawnedSex sex, const engine::Sceneling& place) {
        // A loss in an earlier run must not fail this one. Until the new NPC arrives `npc` is
        // empty, but he does not count as lost.
        m_IsNpcLost = false;
        const auto spawner = gameplayDirector->GetManager<HumanSpawner>();
        const Vector3 position = GetValidNavMeshPosition(place.Position(), 5);
        // The answer may come after the objective has ended, so its state is tested again here; an
        // agent that comes too late is not taken.
        const auto onSpawned = [self = Ref(this), rotation = place.Rotation()](const Ref<EnemyAgent>& agent) {
            if (!agent || !self || !self->IsActive()) return;
            // `Spawn` is given no rotation, so it is set here for both ways.
            agent->Sceneling()->SetRotation(rotation);
            self->TakeNpc(agent);
        };
        // Both branches end in the same callback. Type and sex matter only without an id.
        if (id.empty())
            onSpawned(spawner->Spawn(type, position, true, false, {}, sex));
        else
            spawner->SpawnForce(id, position, place.Rotation(), false, onSpawned);
    }

    // The one way in for an NPC, whether spawned, placed in the scene or taken from the shared
    // data. Null is accepted and marks him as lost, so that the next tick fails the objective
    // instead of waiting for somebody who will not come.
    void TakeNpc(const Ref<EnemyAgent>& agent) {
        // Lets go of the previous NPC first. If his subscription stayed, his despawn would mark
        // the new one as lost.
        ForgetNpc();
        m_IsNpcLost = !agent;
        if (!(npc = agent)) return;
        npc->Despawned().AddUnique(this, &NpcGameplayObjective::OnNpcDespawned);
        // The shared data is written before `OnAgentSpawned`, which may rely on it. An NPC who
        // came from there is not set again.
        if (data->NPC() != npc) data->SetNPC(npc);
        OnAgentSpawned();
    }

    // The order matters: the hook still needs `npc`, and only then is the field emptied and the
    // subscription removed. It leaves `m_IsNpcLost` alone, so letting go of somebody on purpose
    // does not count as losing him.
    void ForgetNpc() {
        if (!npc) return;
        OnAgentLost();
        std::exchange(npc, {})->Despawned().Remove(this, &NpcGameplayObjective::OnNpcDespawned);
    }

    /// Killed, or taken out of the world alive, e.g. by the vacuum gun.
    bool IsNpcGone() const { return data->IsNPCKilled || m_IsNpcLost; }

    /// Fails without the passenger or the vehicle.
    bool HasLostRide() {
        // `Fail` ends the activity, so the return value tells the caller to leave its tick at
        // once. It is also true when the objective was no longer active before.
        if (IsNpcGone() || data->UsedVehicle().IsGone()) Fail();
        return !IsActive();
    }

    /// While the used vehicle stands, NPCs find their way around it.
    void CarveUsedVehicle() const {
        // A vehicle without an obstacle, or no vehicle at all, is left alone.
        const auto& vehicle = data->UsedVehicle().VehicleComponents();
        if (!vehicle || !vehicle->NavmeshObstacle) return;
        vehicle->NavmeshObstacle->SetCarvingOnlyStationary(true);
        vehicle->NavmeshObstacle->SetCarving(true);
    }

    /// A word in passing, which does not stop the game.
    void SayThanks() const {
        // Needs `npc`, so it is called before `Finish`, whose deactivation may let go of him.
        if (npc) Speech::SayToTheEnd(npc->Sceneling(), m_ThanksTextID);
    }

    /// He may do what he likes again.
    static void SetFree(const Ref<EnemyAgent>& agent) {
        // Static and given the agent, so it also works through a local reference when `npc` may
        // already be empty. It does not touch `IgnoreDespawnDistance`.
        agent->Blackboard()->ResetToDefault(Key::QuestID);
        agent->Blackboard()->SetValue(Key::ForceIdle, false);
    }

    Ref<EnemyAgent> npc;

private:
    // `ForgetNpc` comes first because it needs `npc`; the flag then records that he went by
    // himself.
    void OnNpcDespawned() {
        ForgetNpc();
        m_IsNpcLost = true;
    }

    // Tells an NPC who is lost from one who has not arrived yet: `npc` is empty in both cases.
    bool m_IsNpcLost = false;
    int m_ThanksTextID = 0; ///< text; 0 for none
};

class ObjectivePickupPassenger final : public NpcGameplayObjective {
    ENGINE_TYPE(ObjectivePickupPassenger)
public:
    bool HighlightEffectVisible() const override { return true; }

private:
    // With `useNpcFromData`, empty shared data makes `TakeNpc` mark him as lost, and the first
    // tick fails. Otherwise the tick waits until the spawner delivers somebody.
    void OnActivated() override {
        CarveUsedVehicle();
        if (useNpcFromData)
            TakeNpc(data->NPC().As<EnemyAgent>());
        else
            SpawnNpc(enemyID, passengerType, HumanSpawner::SpawnedSex::Random,
                     passengerPosition ? *passengerPosition : *Sceneling());
    }

    void OnAgentSpawned() override {
        npc->AICharacterController()->SwitchBehaviour(AIBehaviourSettings::TransportID);
        EnemyBlackboard& blackboard = *npc->Blackboard();
        blackboard.SetValue(Key::QuestID, questID);
        blackboard.SetValue(Key::ForceIdle, false);
        blackboard.SetValue(Key::IsWaitingForPickup, true);
        // Doubles as the sign of an open pickup: `OnDeactivated` takes a position other than zero
        // to mean that he has not been picked up.
        blackboard.SetValue(Key::PickupPosition, Position());
        // Read once, when the NPC arrives; the tick does not renew it.
        npc->BTBlackboard()->Set(Variable::PassengerVehicle, Player()->GetVehicle());
        npc->BTBlackboard()->Set(Variable::Speed, runToVehicle ? RunSpeed : WalkSpeed);
        if (ShowQuestMarks()) QuestMarkNPC(npc);
    }

    void OnUpdate(float) override {
        if (HasLostRide()) return;
        const auto vehicle = Player() ? Player()->GetVehicle() : nullptr;
        // Being entered as the passenger is not enough. The player must be at the wheel of the
        // same vehicle and the NPC must really sit, or the pickup would finish while he is still
        // getting in.
        if (!npc || !vehicle || vehicle->driver != Player()->Sceneling() || vehicle->passenger != npc->Sceneling() ||
            !npc->IsSittingInAnyVehicle())
            return;
        // The place has to be forgotten before `Finish`. Otherwise `OnDeactivated` would see an
        // open pickup and take the vehicle away from the passenger who has just sat down.
        npc->Blackboard()->ResetToDefault(Key::IsWaitingForPickup);
        npc->Blackboard()->ResetToDefault(Key::PickupPosition);
        // He may have run to the vehicle at 0.8; from here on he walks at 0.5.
        npc->BTBlackboard()->Set(Variable::Speed, WalkSpeed);
        SayThanks();
        Finish();
    }

    // Keeps `npc` and the despawn subscription on purpose, so that `OnReset` can still clear what
    // remains on him.
    void OnDeactivated(ObjectiveDeactiveType) override {
        if (!npc) return;
        // Whoever gets in as the time runs out has to get out again. Only a pickup that succeeds forgets its place.
        if (npc->Blackboard()->GetValue<Vector3>(Key::PickupPosition) != Vector3())
            npc->BTBlackboard()->SetVariableValue(Variable::PassengerVehicle, {});
        npc->Blackboard()->ResetToDefault(Key::QuestID);
        npc->Blackboard()->ResetToDefault(Key::IsWaitingForPickup); // it would keep him from ever despawning
    }

    // Undoes on the blackboards what `OnAgentSpawned` wrote, even after a successful pickup, when
    // he still has his vehicle. `ForgetNpc` must come last because everything before it goes
    // through `npc`.
    void OnReset() override {
        if (!npc) return;
        npc->BTBlackboard()->SetVariableValue(Variable::PassengerVehicle, {});
        npc->BTBlackboard()->Set(Variable::Speed, WalkSpeed);
        for (const Key key : {Key::QuestID, Key::ForceIdle, Key::IsWaitingForPickup, Key::PickupPosition})
            npc->Blackboard()->ResetToDefault(key);
        ForgetNpc();
    }

    // When set, the type, the id and the position below are not used.
    bool useNpcFromData = false;
    EnemyType passengerType{};
    std::string enemyID;                      ///< empty takes anybody of the type
    Ref<engine::Sceneling> passengerPosition; ///< the objective itself when missing
    bool runToVehicle = false;
};

/// The quest's NPC gets out at its place and walks on to `passengerGoTo`.
class ObjectiveDropOffPassenger final : public NpcGameplayObjective {
    ENGINE_TYPE(ObjectiveDropOffPassenger)
public:
    bool HighlightEffectVisible() const override { return true; }

private:
    static constexpr float ShortestWait = 0.1f; ///< seconds

    void OnActivated() override {
        // With nobody in the shared data he counts as lost, and the first tick fails.
        TakeNpc(data->NPC().As<EnemyAgent>());
        if (npc) npc->Blackboard()->SetValue(Key::TransportDestination, Sceneling());
        CarveUsedVehicle();
    }

    void OnUpdate(float) override {
        // Also guards the lines below: once this returns false, `npc` is set, since an empty one
        // would have been marked as lost.
        if (HasLostRide()) return;
        // Waits until he is out of the vehicle; the walk is set up after that.
        if (npc->GetVehicle()) return;
        CarveUsedVehicle();
        engine::BehaviourBlackboard& variables = *npc->BTBlackboard();
        variables.Set(Variable::Destination, passengerGoTo->Position());
        variables.SetVariableValue(Variable::PassengerVehicle, {});
        variables.Set(Variable::Despawn, despawnPassenger);
        // A wait of 0 becomes 0.1 seconds, while 2 stays 2.
        variables.Set(Variable::Wait, std::max(waitAfterDrop, ShortestWait));
        variables.Set(Variable::Speed, runToPosition ? RunSpeed : WalkSpeed);
        // An NPC who is to despawn must not stay in the shared data for later objectives. `npc`
        // still holds him here, so he can say his thanks.
        if (despawnPassenger) data->CleanNPC();
        SayThanks();
        Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType type) override {
        // Whoever was not brought there in time gets out, too. On a return to a checkpoint he would count as arrived.
        if (npc && type != ObjectiveDeactiveType::Failed)
            npc->BTBlackboard()->SetVariableValue(Variable::PassengerVehicle, {});
        // Unlike the pickup, this lets go at once; another activation takes him from the shared
        // data again.
        ForgetNpc();
    }

    Ref<engine::Sceneling> passengerGoTo;
    float waitAfterDrop = 0; ///< seconds
    bool runToPosition = false, despawnPassenger = false;
};

/// Finishes when the player uses its NPC, who stands still until then.
class InteractionGameplayObjective : public NpcGameplayObjective {
    ENGINE_TYPE(InteractionGameplayObjective)
public:
    // Follows the NPC once he is there; until then the objective's own place has to do.
    Vector3 GetNavigationPosition() const override { return npc ? npc->Position() : Position(); }

protected:
    static constexpr int TalkText = 70020;

    // Marks him for the quest, holds him in place and makes him usable. `ForceIdle` and
    // `IgnoreDespawnDistance` outlast the interaction, so a derived objective that lets him live
    // on has to clear what should not stay.
    void OnAgentSpawned() override {
        npc->Blackboard()->SetValue(Key::QuestID, questID);
        npc->Blackboard()->SetValue(Key::IgnoreDespawnDistance, true);
        npc->Blackboard()->SetValue(Key::ForceIdle, true);
        npc->SetActive(true);
        // Initialized before its actions are retitled, and registered last, when the title and the
        // handler are in place.
        npcInteraction = npc->Sceneling()->FindOrAdd<InteractiveObject>();
        npcInteraction->Initialize(gameplayDirector);
        for (const InteractiveAction& action : npcInteraction->GetActions()) action->TitleID = TalkText;
        npcInteraction->Interaction().AddUnique(this, &InteractionGameplayObjective::OnInteraction);
        npcInteraction->Register();
        if (ShowQuestMarks()) QuestMarkNPC(npc);
    }

    /// False when there was none left.
    bool RemoveInteraction() {
        // The field is emptied first, so a second call finds nothing and returns false.
        // `ObjectiveTalkTo` uses that to tell a running objective from one that has already been
        // wound up.
        const auto interaction = std::exchange(npcInteraction, {});
        if (!interaction) return false;
        interaction->Deinitialize();
        interaction->Destroy();
        return true;
    }

private:
    static void FaceEachOther(const PlayerAgent& hero, const EnemyAgent& npc) {
        // Points from the hero to the NPC. With the hero at 2 and the NPC at 5 on one ground axis
        // it is +3: the hero looks along +3 and the NPC along -3. A zero vector has no direction,
        // and a hero in a vehicle is not turned.
        const Vector3 way = (npc.Position() - hero.Position()).Flat();
        if (way == Vector3::Zero || hero.GetVehicle()) return;
        hero.Sceneling()->SetRotation(engine::Quaternion::Look(way));
        npc.Sceneling()->SetRotation(engine::Quaternion::Look(-way));
    }

    void HandOver() const {
        // Each link may be missing: the manager, the gift, its instance or the `Gift` on it. Then
        // nothing is handed over, and the objective still finishes.
        const auto props = gameplayDirector->HandPropsManager();
        const auto prop = props && m_Gift.IsSet() ? props->GetInstance(m_Gift) : nullptr;
        if (const auto gift = prop ? prop->FindComponent<Gift>() : nullptr) gift->GiveTo(npc);
    }

    // `Finish` comes last, because deactivation removes the interaction and may let go of the NPC
    // that the steps before it need.
    void OnInteraction() {
        if (npc) FaceEachOther(*Player(), *npc);
        if (npc) HandOver();
        SayThanks();
        Finish();
    }
    // The interaction must go with him, or it would still be on him when the pool hands him out
    // again.
    void OnAgentLost() override { RemoveInteraction(); }
    void OnUpdate(float deltaTime) override {
        if (IsNpcGone()) return Fail();
        FaceHero(deltaTime);
    }

    /// He looks at whoever comes to him.
    void FaceHero(float deltaTime) const {
        constexpr float Near = 8, TurnSpeed = 240; // metres, degrees a second
        // Stays zero when either of the two is missing, so the test below also protects the use of
        // `npc` after it.
        const Vector3 way = npc && Player() ? (Player()->Position() - npc->Position()).Flat() : Vector3();
        if (way == Vector3::Zero || way.Length() > Near || npc->RagdollHelper()->Ragdolled()) return;
        const auto body = npc->Sceneling();
        // Limits the turn by time: at 0.02 seconds a tick it is at most 4.8 degrees, so a half
        // turn takes 0.75 seconds.
        body->SetRotation(RotateTowards(body->Rotation(), engine::Quaternion::Look(way), TurnSpeed * deltaTime));
    }

    Ref<InteractiveObject> npcInteraction;
    engine::AssetLink<engine::Blueprint> m_Gift; ///< what he gets, with a `Gift`; may be missing
};

class ObjectiveTalkTo : public InteractionGameplayObjective {
    ENGINE_TYPE(ObjectiveTalkTo)
private:
    void OnActivated() override { SpawnNpc(agentID, humanToSpawn, humanGender, *Sceneling()); }

    void OnAgentSpawned() override {
        npc->NavMeshAgent()->SetEnabled(true);
        InteractionGameplayObjective::OnAgentSpawned();
    }

    void OnDeactivated(ObjectiveDeactiveType type) override {
        if (!npc) return;
        // Held locally because `Despawn` can call back into `OnNpcDespawned`, which empties `npc`.
        const auto agent = npc;
        // False on a second deactivation, for example when the quest rewinds past a finished talk.
        // Then only the `Failed` case still has something to do.
        const bool wasRunning = RemoveInteraction();
        // A rewind removes him even after a finished talk, since the next activation spawns
        // somebody anew.
        if (type == ObjectiveDeactiveType::Failed || (wasRunning && despawnOnFinish)) return agent->Despawn();
        if (!wasRunning) return;
        // Without `walkAwayOnFinish` he stops belonging to the quest but keeps `ForceIdle`, so he
        // stays standing where he is.
        if (walkAwayOnFinish)
            SetFree(agent);
        else
            agent->Blackboard()->ResetToDefault(Key::QuestID);
        // Clears the shared data but not `npc`, through which a later rewind can still despawn
        // him.
        if (!rememberNpc) data->CleanNPC();
    }

    std::string agentID; ///< empty takes anybody of the type and sex
    EnemyType humanToSpawn{};
    HumanSpawner::SpawnedSex humanGender = HumanSpawner::SpawnedSex::Male;
    bool despawnOnFinish = false, walkAwayOnFinish = false;
    bool rememberNpc = false; ///< he stays the quest's NPC for later objectives
};

// Behaves exactly like `ObjectiveTalkTo`; it exists as a type of its own.
class ObjectiveDeliverTo final : public ObjectiveTalkTo {
    ENGINE_TYPE(ObjectiveDeliverTo)
};

class ObjectiveDeliverFoodTo final : public InteractionGameplayObjective {
    ENGINE_TYPE(ObjectiveDeliverFoodTo)
public:
    // Gives the agent once he is taken, and before that the target set in the scene, which may be
    // empty.
    Ref<engine::Sceneling> NPCTarget() const { return npc ? npc->Sceneling() : npcTarget; }

private:
    void OnActivated() override {
        // A target without an `EnemyAgent` counts as lost and fails the objective in its first
        // tick; nobody is spawned in his place.
        if (npcTarget)
            TakeNpc(npcTarget->FindComponent<EnemyAgent>());
        else
            SpawnNpc(agentID, EnemyType::Civil, HumanSpawner::SpawnedSex::Random, *Sceneling());
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
        if (!npc) return;
        // `SetFree` does not cover this key. Left on, he would go on ignoring the despawn distance
        // after the quest is done with him.
        npc->Blackboard()->SetValue(Key::IgnoreDespawnDistance, false);
        SetFree(npc);
        data->CleanNPC();
        // Comes after the steps that use `npc`, and takes the interaction away through
        // `OnAgentLost`.
        ForgetNpc();
        // The target has been set free and may walk off, so another run spawns somebody instead.
        npcTarget = {};
    }

    Ref<engine::Sceneling> npcTarget; ///< for the first run; without one somebody is spawned
    std::string agentID;              ///< empty takes any citizen
};

}

// The numbers are written out, so they have to follow the enum when its order changes.
ENGINE_DESCRIBE_ENUM(App::HumanSpawner::SpawnedSex) { type.values = {{"Random", 0}, {"Male", 1}, {"Female", 2}}; }
ENGINE_DESCRIBE(App::NpcGameplayObjective) { ENGINE_FIELD(m_ThanksTextID); }
ENGINE_DESCRIBE(App::InteractionGameplayObjective) { ENGINE_FIELD(m_Gift); }
ENGINE_DESCRIBE(App::ObjectivePickupPassenger) {
    ENGINE_FIELD(useNpcFromData);
    ENGINE_FIELD(passengerType);
    ENGINE_FIELD(enemyID);
    ENGINE_FIELD(passengerPosition);
    ENGINE_FIELD(runToVehicle);
}
ENGINE_DESCRIBE(App::ObjectiveDropOffPassenger) {
    ENGINE_FIELD(passengerGoTo);
    ENGINE_FIELD(waitAfterDrop);
    ENGINE_FIELD(runToPosition);
    ENGINE_FIELD(despawnPassenger);
}
ENGINE_DESCRIBE(App::ObjectiveTalkTo) {
    ENGINE_FIELD(agentID);
    ENGINE_FIELD(humanToSpawn);
    ENGINE_FIELD(humanGender);
    ENGINE_FIELD(despawnOnFinish);
    ENGINE_FIELD(walkAwayOnFinish);
    ENGINE_FIELD(rememberNpc);
}
ENGINE_DESCRIBE(App::ObjectiveDeliverTo) {}
ENGINE_DESCRIBE(App::ObjectiveDeliverFoodTo) {
    ENGINE_FIELD(npcTarget);
    ENGINE_FIELD(agentID);
}
