// Actions that choose destinations, walk, turn and wait.
#include "foundation/app/NavMeshAreas.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/NavMeshComponents.h"
#include "world/ai/tree/AITask.h"
#include "world/characters/FearData.h"
#include "world/gameplay/QualitySchemeManager.h"

namespace App::Tasks {

/// Walks to `TargetObject`, following it as it moves, or without one to `Destination`.
class GoToPosition final : public AIEntityAction {
    ENGINE_TYPE(GoToPosition)
    void OnStart() override { m_HasTargetObject = bool(Get(TargetObject)); }
    // Nothing in this class calls EndAction, so the action can only have ended inside WalkTo when
    // IsActing turns false here. The distance check then tells a real arrival from a walk that
    // ended for another reason.
    void OnUpdate(float) override {
        const Vector3 destination = GetDestination();
        WalkTo(destination, m_LastDestination, Get(Speed), Get(MinDistance));
        const bool hasArrived =
            !IsActing() && NavMeshUtils::IsPositionReached(destination, EnemyOwner, Get(MinDistance));
        // Only a walk to `Destination` clears it. When a target object was followed the variable
        // was not used, so its value is left for whoever set it.
        if (hasArrived && Get(CleanDestinationOnFinish) && !m_HasTargetObject) Set(Destination, {});
    }
    // Forgets the place handed to WalkTo, so that the next run does not begin with the destination
    // of this one.
    void OnStop() override { m_LastDestination = {}; }

    // Called on each update, which is how a moving object is followed. The choice between object
    // and variable is made once in OnStart and holds until the next start.
    Vector3 GetDestination() const {
        if (!m_HasTargetObject) return Get(Destination);
        return PlaceOf(Get(TargetObject));
    }

    TreeVariable<Ref<engine::Sceneling>> TargetObject;
    TreeVariable<Vector3> Destination;
    TreeVariable<float> Speed{0.5f};    ///< as "Forward"
    TreeVariable<float> MinDistance{1}; ///< metres
    TreeVariable<bool> CleanDestinationOnFinish;
    Vector3 m_LastDestination;
    bool m_HasTargetObject = false;
};

// Turns on the spot until the NPC faces a position. Subclasses replace GetTargetPosition to aim at
// something else, and must call this OnStart from their own to hold the NPC still.
class RotateTo : public AIEntityAction {
    ENGINE_TYPE(RotateTo)
protected:
    virtual Vector3 GetTargetPosition() const { return Get(ToPosition); }
    void OnStart() override { HoldStill(); }

private:
    // Asks for the position anew on each update, so a moving one is followed, and fails as soon as
    // it is unset. The angle is tested after the turn: from 90 degrees off, at 125 degrees a
    // second and with a MinAngle of 5, some 85 degrees have to be turned, which takes about 0.7
    // seconds.
    void OnUpdate(float deltaTime) override {
        const Vector3 position = GetTargetPosition();
        if (!IsSet(position)) return EndAction(false);
        TurnTowards(position, Get(Speed), deltaTime);
        if (AngleTo(position) < Get(MinAngle)) EndAction(true);
    }
    // Movement stays blocked if the controller still has a running driver, and is released
    // otherwise.
    void OnStop() override { Controller().BlockMovement = bool(Controller().RunningDriver); }

    TreeVariable<Vector3> ToPosition;
    TreeVariable<float> Speed{125};  ///< degrees a second
    TreeVariable<float> MinAngle{5}; ///< degrees
};

// Faces the current target. Losing it during the turn yields an unset vector, which makes the
// inherited OnUpdate fail.
class RotateToTarget final : public RotateTo {
    ENGINE_TYPE(RotateToTarget)
    Vector3 GetTargetPosition() const override {
        const auto target = Target();
        return target ? GetTargetRagdollWisePosition(target) : Vector3();
    }
    void OnStart() override {
        // Refuses before the base class holds the NPC still, as an NPC in a vehicle or without a
        // target has nothing to turn for.
        if (!Target() || EnemyOwner->GetVehicle()) return EndAction(false);
        RotateTo::OnStart();
    }
};

/// Ends as it starts: writes what `Choose` finds to `Destination`, or fails when that is unset.
class DestinationAction : public AIEntityAction {
    ENGINE_TYPE(DestinationAction)
protected:
    // Called once per start. An unset vector means that no place was found.
    virtual Vector3 Choose() = 0;

    /// A free position in a half circle around `direction`, `factor` despawn distances from the pivot.
    Vector3 FindFarPosition(Vector3 pivot, Vector3 direction, float factor, int areaMask) const {
        // With a despawn distance of 100, for example, a factor of 1.5 asks for a place 150 away.
        const float distance =
            factor * float(GameplayDirector->QualityScheme()->GetScheme().humanSpawn.DespawnDistance);
        // The outcome of the search is not looked at here: callers recognise a failure by `found`
        // still being unset. Flat() takes the height out of the direction.
        Vector3 found;
        NavMeshUtils::TryFindPosition(found, pivot, direction.Flat(), distance, 35, 5, 180, areaMask, false);
        return found;
    }

private:
    // Final, so that subclasses only decide on the place. On failure `Destination` keeps its
    // previous value.
    void OnStart() final {
        const Vector3 position = Choose();
        if (IsSet(position)) Set(Destination, position);
        EndAction(IsSet(position));
    }

    TreeVariable<Vector3> Destination;
};

// Runs from the recorded source of the fear or, if there is none, from the player. Position minus
// source points away from it: with the source at x = 10 and the NPC at x = 30 the direction is +20
// along x.
class SetFleeDestination final : public DestinationAction {
    ENGINE_TYPE(SetFleeDestination)
    Vector3 Choose() override {
        Vector3 source = Read<FearData>(Key::FearData).SourcePosition;
        if (!IsSet(source) && Player()) source = Player()->Position();
        return FindFarPosition(Position(), Position() - source, 1.5f,
                               1 << NavMeshAreas::Walkable() | NavMeshAreas::Roads());
    }
};

/// Somewhere on the edge of the populated area around the player, so that people cross it and leave.
class SetWalkDestination final : public DestinationAction {
    ENGINE_TYPE(SetWalkDestination)
    Vector3 Choose() override {
        if (!Player()) return {};
        // Centred on the player, but at the NPC's own height, so that the search takes place on
        // the level where the NPC walks.
        const Vector3 pivot{Player()->Position().x, Position().y, Player()->Position().z};
        const Vector3 direction = engine::Random::InsideUnitSphere();
        const Vector3 pavement = FindFarPosition(pivot, direction, 1, 1 << NavMeshAreas::Walkable());
        // Roads are tried only when no pavement was found, and in the same random direction.
        return IsSet(pavement) ? pavement : FindFarPosition(pivot, direction, 1, NavMeshAreas::Roads());
    }
};

// Picks the next patrol point and records it as the current one, so each start moves one step
// along the route. Fails when there are no points or the chosen one is gone.
class SetPatrolPosition final : public DestinationAction {
    ENGINE_TYPE(SetPatrolPosition)
    Vector3 Choose() override {
        auto* data = Blackboard().GetValueData<engine::List<Ref<PatrolPoint>>>(Key::PatrolPoints);
        // Also keeps the modulo below from dividing by zero.
        if (!data || data->Value.IsEmpty()) return {};
        auto& points = data->Value;
        const int current = points.IndexOf(Read<Ref<PatrolPoint>>(Key::CurrentPatrolPoint));
        // In order, the route wraps around: with 4 points, index 3 leads to (3 + 1) % 4 = 0. An
        // index of -1, for a current point that is not in the list, leads to 0 as well, the first
        // point.
        const Ref<PatrolPoint> next =
            Read<bool>(Key::IsRandomPatrol) ? GetRandomElement(points, false) : points[(current + 1) % points.Count()];
        // Stored before the check for null, so that an empty entry becomes the current one and the
        // next start can step past it.
        Blackboard().SetValue(Key::CurrentPatrolPoint, next);
        return next ? next->Position() : Vector3();
    }
};

// Copies the guard post from the blackboard into a tree variable. Without a post it fails and
// leaves `Result` as it was.
class GetGuardPosition final : public AIEntityAction {
    ENGINE_TYPE(GetGuardPosition)
    void OnStart() override {
        const Vector3 post = Read<Vector3>(Key::GuardPosition);
        if (IsSet(post)) Set(Result, post);
        EndAction(IsSet(post));
    }

    TreeVariable<Vector3> Result;
};

class GetFearSourcePosition final : public AIEntityAction {
    ENGINE_TYPE(GetFearSourcePosition)
    void OnStart() override {
        const Vector3 source = Read<FearData>(Key::FearData).SourcePosition;
        if (IsSet(source)) Set(FearSourcePosition, source);
        EndAction(IsSet(source));
    }

    TreeVariable<Vector3> FearSourcePosition;
};

// Measures once, as it starts. The tree has to run it again to get a fresh distance.
class GetDistanceTo final : public AIEntityAction {
    ENGINE_TYPE(GetDistanceTo)
    void OnStart() override {
        Set(Result, Distance(Get(ToPosition), Position()));
        EndAction(true);
    }

    TreeVariable<Vector3> ToPosition;
    TreeVariable<float> Result;
};

/// Succeeds after `Wait` seconds; endless when that is 0 or less.
class WaitingAction : public AIEntityAction {
    ENGINE_TYPE(WaitingAction)
protected:
    // Overrides have to call this: without it the timer stays at 0, which means endless, or keeps
    // what an earlier run left.
    void OnStart() override { m_Timer = Get(Wait); }

private:
    void OnUpdate(float deltaTime) final {
        // The first test keeps an endless wait from counting down. A wait of 0.5 seconds at 0.2
        // seconds per update goes 0.3, 0.1, -0.1 and ends on the third update.
        if (m_Timer > 0 && (m_Timer -= deltaTime) <= 0) EndAction(true);
    }

    TreeVariable<float> Wait;
    float m_Timer = 0;
};

// Stands still for the waiting time. This class does not lift the stop afterwards, so it outlasts
// the action until other code moves the agent.
class Idle final : public WaitingAction {
    ENGINE_TYPE(Idle)
    void OnStart() override {
        WaitingAction::OnStart();
        if (NavMeshAgent->IsOnMesh()) NavMeshAgent->SetStopped(true);
    }
};

class Crouch final : public WaitingAction {
    ENGINE_TYPE(Crouch)
    void OnStart() override {
        WaitingAction::OnStart();
        Controller().AbortMovement();
        AnimatorHandler->SetCrouch(true);
    }
    // Undoes the crouch from OnStart, which also matters for an endless wait that the tree cuts
    // short.
    void OnStop() override { AnimatorHandler->SetCrouch(false); }
};

// Ends by the clock alone; the animation is not asked whether it has finished.
class StumbleBackward final : public AIEntityAction {
    ENGINE_TYPE(StumbleBackward)
    static constexpr float Duration = 5; ///< seconds

    void OnStart() override {
        AnimatorHandler->StumbleBackwards();
        m_Timer = Duration;
    }
    void OnUpdate(float deltaTime) override {
        if ((m_Timer -= deltaTime) <= 0) EndAction(true);
    }

    float m_Timer = 0;
};

}

// Only the settings are listed. The last destination and the target flag are state of a single
// run, and OnStart and OnStop take care of them.
ENGINE_DESCRIBE(App::Tasks::GoToPosition) {
    ENGINE_FIELD(TargetObject);
    ENGINE_FIELD(Destination);
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(MinDistance);
    ENGINE_FIELD(CleanDestinationOnFinish);
}
ENGINE_DESCRIBE(App::Tasks::RotateTo) {
    ENGINE_FIELD(ToPosition);
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(MinAngle);
}
ENGINE_DESCRIBE(App::Tasks::RotateToTarget) {}
// Described once for all subclasses, which is why those that choose a destination have empty
// descriptions.
ENGINE_DESCRIBE(App::Tasks::DestinationAction) { ENGINE_FIELD(Destination); }
ENGINE_DESCRIBE(App::Tasks::SetFleeDestination) {}
ENGINE_DESCRIBE(App::Tasks::SetWalkDestination) {}
ENGINE_DESCRIBE(App::Tasks::SetPatrolPosition) {}
ENGINE_DESCRIBE(App::Tasks::GetGuardPosition) { ENGINE_FIELD(Result); }
ENGINE_DESCRIBE(App::Tasks::GetFearSourcePosition) { ENGINE_FIELD(FearSourcePosition); }
ENGINE_DESCRIBE(App::Tasks::GetDistanceTo) {
    ENGINE_FIELD(ToPosition);
    ENGINE_FIELD(Result);
}
// Idle and Crouch get their waiting time from here.
ENGINE_DESCRIBE(App::Tasks::WaitingAction) { ENGINE_FIELD(Wait); }
ENGINE_DESCRIBE(App::Tasks::Idle) {}
ENGINE_DESCRIBE(App::Tasks::Crouch) {}
ENGINE_DESCRIBE(App::Tasks::StumbleBackward) {}
