// Tree actions that hold an NPC on an activity point.
#include "engine/loop/Time.h"
#include "engine/navigation/Navigation.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/data/ShuffleBag.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/ai/tree/AITask.h"

namespace App::Tasks {

/// Never ends by itself. When it is stopped it frees the point and steps off it.
class Activity : public AIEntityAction {
    ENGINE_TYPE(Activity)
protected:
    void OnStart() override {
        // A tree that restarts after a fall has lost its point: he must not sit on air.
        if (!(m_IsOnPoint = bool(Read<Ref<AIActivityPoint>>(Key::ActivityPoint)))) return EndAction(false);
        HoldStill();
        NavMeshAgent->SetEnabled(false);
    }
    void OnStop() override {
        if (!m_IsOnPoint) return;
        if (const auto point = Read<Ref<AIActivityPoint>>(Key::ActivityPoint)) {
            Blackboard().ResetToDefault(Key::ActivityPoint);
            point->Unassign();
        }
        Controller().BlockMovement = false;
        NavMeshAgent->SetEnabled(true);
        if (!Controller().IsRecoveredFromRagdoll || !EnemyOwner->IsAlive()) return; // he falls from his seat

        Vector3 target = Position() + Transform->Forward();
        if (const auto ground = engine::Navigation::Nearest(target, 1, NavMeshAgent->Filter())) {
            target = ground.position;
            NavMeshAgent->Warp(target);
        }
        Transform->SetPosition(target);
    }

private:
    bool m_IsOnPoint = false;
};

/// Shows animation states drawn from a bag. They are values of an enumeration whose 0 means none.
class MultiStateActivity : public Activity {
    ENGINE_TYPE(MultiStateActivity)
protected:
    virtual int DefaultState() const = 0;
    virtual void SetAnimState(int state) = 0;
    virtual void LoadStates(ShuffleBag<int>& bag) const = 0;
    /// Whether a drawn state is only a trigger, after which the default is written again.
    virtual bool CanResetToDefaultState(int state) const = 0;

private:
    void OnStart() final {
        Activity::OnStart();
        if (!IsActing()) return;
        m_ShuffleBag.Clear();
        LoadStates(m_ShuffleBag);
        ShowNextState();
    }
    void OnUpdate(float) final {
        const bool isNew = m_StateFrame == engine::Time::Frame(); // the animator has not seen it yet
        if (!isNew && m_CurrentState != DefaultState() && CanResetToDefaultState(m_CurrentState))
            SetCurrentState(DefaultState());
        if (m_SwitchStateTime <= engine::Time::Now()) ShowNextState();
    }
    void OnStop() final {
        Activity::OnStop();
        SetCurrentState(0);
    }

    void ShowNextState() {
        SetCurrentState(m_ShuffleBag.GetNext());
        m_StateFrame = engine::Time::Frame();
        ScheduleNextState();
    }
    void ScheduleNextState() { m_SwitchStateTime = engine::Time::Now() + SwitchAnimationInterval.GetRandomValue(); }
    void SetCurrentState(int state) { SetAnimState(m_CurrentState = state); }

    FloatRange SwitchAnimationInterval{4, 8}; ///< seconds
    double m_SwitchStateTime = 0;             ///< game time
    int64_t m_StateFrame = 0;
    int m_CurrentState = 0;
    ShuffleBag<int> m_ShuffleBag;
};

class SittingActivity final : public MultiStateActivity {
    ENGINE_TYPE(SittingActivity)
    enum SittingOnBenchStates { None, Default, CheckTime, LookLeft, LookRight, Scratch, Yawn };

    int DefaultState() const override { return Default; }
    void SetAnimState(int state) override { AnimatorHandler->SetSittingOnBench(state); }
    void LoadStates(ShuffleBag<int>& bag) const override {
        for (const int state : {Default, Scratch, Yawn, CheckTime, LookLeft, LookRight}) bag.Add(state);
    }
    bool CanResetToDefaultState(int) const override { return true; }
};

class HomelessActivity final : public MultiStateActivity {
    ENGINE_TYPE(HomelessActivity)
    enum HomelessActivityStates { None, Sitting, Sleeping };

    int DefaultState() const override { return Sitting; }
    void SetAnimState(int state) override { AnimatorHandler->SetHomelessActivity(state); }
    void LoadStates(ShuffleBag<int>& bag) const override {
        for (const int state : {Sitting, Sleeping}) bag.Add(state);
    }
    bool CanResetToDefaultState(int) const override { return false; }
};

}

ENGINE_DESCRIBE(App::Tasks::Activity) {}
ENGINE_DESCRIBE(App::Tasks::MultiStateActivity) { ENGINE_FIELD(SwitchAnimationInterval); }
ENGINE_DESCRIBE(App::Tasks::SittingActivity) {}
ENGINE_DESCRIBE(App::Tasks::HomelessActivity) {}
