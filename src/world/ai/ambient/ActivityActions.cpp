// Tree actions that hold an NPC on an activity point.
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "engine/navigation/Navigation.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AIDialogSettings.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/data/ShuffleBag.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/ai/ambient/HeroTalk.h"
#include "world/ai/tree/AITask.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/Speech.h"
#include "world/interaction/HandPropsManager.h"

namespace App::Tasks {

/// When it is stopped it frees the point and steps off it.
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
        if (!StepsOff()) return void(NavMeshAgent->Warp(Position()));

        EnemyOwner->Animator()->EaseMove(0.35f); // as long as one step takes
        Vector3 target = Position() + Transform->Forward();
        if (const auto ground = engine::Navigation::Nearest(target, 1, NavMeshAgent->Filter())) {
            target = ground.position;
            NavMeshAgent->Warp(target);
        }
        Transform->SetPosition(target);
    }

    /// Not from a point on open ground.
    virtual bool StepsOff() const { return true; }
    /// What he sits or lies on has gone to pieces, was knocked over or carried off: he falls, and runs.
    bool LosesSeat() {
        constexpr float Upright = 0.9f, Slack = 0.5f, LiesFor = 2; // cosine, metres, seconds
        const auto point = Read<Ref<AIActivityPoint>>(Key::ActivityPoint);
        const auto seat = point ? point->PlaceOf(EnemyOwner) : nullptr;
        if (seat && (!StepsOff() || (seat->Up().y > Upright && Distance(seat->Position(), Position()) < Slack)))
            return false;
        AgentExtensions::SetRagdollState(EnemyOwner, true);
        AgentExtensions::SetRagdollStandUpTimer(EnemyOwner, LiesFor);
        EnemyOwner->SetFear(
            {FearType::CrimeScene, Position() - Transform->Forward(), nullptr, float(engine::Time::Now())});
        return true;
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

    void OnStart() override {
        Activity::OnStart();
        if (!IsActing()) return;
        m_ShuffleBag.Clear();
        LoadStates(m_ShuffleBag);
        ShowNextState();
    }
    void OnUpdate(float) override {
        if (LosesSeat()) return EndAction(false);
        const bool isNew = m_StateFrame == engine::Time::Frame(); // the animator has not seen it yet
        if (!isNew && m_CurrentState != DefaultState() && CanResetToDefaultState(m_CurrentState))
            SetCurrentState(DefaultState());
        if (m_SwitchStateTime <= engine::Time::Now()) ShowNextState();
    }
    void OnStop() override {
        Activity::OnStop();
        SetCurrentState(0);
    }

private:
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

/// Does what its `StreetActivityPoint` says, with the thing that belongs to it.
class StreetActivity final : public MultiStateActivity {
    ENGINE_TYPE(StreetActivity)
    Ref<StreetActivityPoint> Point() const {
        return Read<Ref<AIActivityPoint>>(Key::ActivityPoint).As<StreetActivityPoint>();
    }
    bool StepsOff() const override { return m_IsOnSeat; }
    int DefaultState() const override { return 0; }
    bool CanResetToDefaultState(int) const override { return false; }
    void SetAnimState(int state) override {
        static const engine::Name StreetAct("StreetAct");
        EnemyOwner->Animator()->SetInteger(StreetAct, state);
    }
    void LoadStates(ShuffleBag<int>& bag) const override {
        if (const auto point = Point())
            for (const StreetAct act : point->Acts()) bag.Add(int(act));
    }

    void OnStart() override {
        const auto point = Point();
        if (!point) return EndAction(false);
        MultiStateActivity::OnStart();
        m_EndTime = engine::Time::Now() + point->GetStay();
        m_IsOnSeat = point->IsSeat();
        (m_Point = point)->ShowThings(true);
        const auto& props = GameplayDirector->HandPropsManager();
        if (props && point->Prop().IsSet()) m_Prop = props->GetInstance(point->Prop());
        if (m_Prop) m_Prop->Spawn(*EnemyOwner->Animator());
    }
    void OnUpdate(float deltaTime) override {
        MultiStateActivity::OnUpdate(deltaTime);
        if (!IsActing()) return; // he has lost his seat
        Talk();
        if (engine::Time::Now() > m_EndTime && !HasAudience()) EndAction(true);
    }
    void OnStop() override {
        MultiStateActivity::OnStop();
        if (const auto prop = std::exchange(m_Prop, {})) prop->Deactivate();
        if (const auto point = std::exchange(m_Point, {})) point->ShowThings(false);
    }

    /// He goes on for a while when the hero is there.
    bool HasAudience() const {
        constexpr double Encore = 75; // seconds
        constexpr float Near = 25;    // metres
        return engine::Time::Now() < m_EndTime + Encore && Player() &&
               Distance(Player()->Position(), Position()) < Near;
    }

    /// For the hero, when he is near enough to read it.
    void Talk() {
        constexpr int SoloEvery = 2;
        const int turn = int(engine::Time::Now() / TurnSeconds);
        const auto speaker = EnemyOwner->Sceneling();
        if (std::exchange(m_Turn, turn) == turn || !Speech::IsNear(speaker) ||
            !GameplayDirector->Saves()->settingsSave.enableTalkingNpcs || !IsTimeForSmallTalk(*EnemyOwner))
            return;
        if (m_Point->Voice() > 0) return Answer(speaker);
        const int place = int(std::abs(Position().x) + std::abs(Position().z)); // not all who do the same at once
        if ((turn + place) % SoloEvery != 0 || !Speech::HasListener(speaker) || TalkAboutHero(speaker)) return;
        for (int i = 0; i < m_Point->Lines(); ++i) {
            const int text = m_Point->FirstTextID() + (place + i) % m_Point->Lines();
            if (Speech::IsNews(text)) return Say(speaker, text);
        }
    }

    /// Now and then somebody has something to say about him.
    bool TalkAboutHero(const Ref<engine::Sceneling>& speaker) {
        constexpr double Rest = 20; // seconds
        static engine::OfRun<double> s_NextTime;
        if (engine::Time::Now() < *s_NextTime) return false;
        for (const int text : TextsAbout(*Player())) {
            if (!Speech::IsNews(text)) continue;
            *s_NextTime = engine::Time::Now() + Rest;
            Say(speaker, text);
            return true;
        }
        return false;
    }

    /// Two take turns, from the first line on. The same words are heard only at one place.
    void Answer(const Ref<engine::Sceneling>& speaker) {
        static engine::OfRun<std::map<int, std::pair<Ref<engine::Sceneling>, int>>>
            s_Talks; // by their first text: where, and the next
        const int first = m_Point->FirstTextID();
        auto& [place, next] = (*s_Talks)[first];
        const auto here = m_Point->Sceneling()->Parent();
        const double silence = next > 0 ? Speech::SinceHeard(first + next - 1) : Pause;
        const bool isBegun = place == here && next < m_Point->Lines() && silence < Pause;
        if (!isBegun) {
            if (m_Point->Voice() != 1 || !Speech::IsNews(first) || !Speech::HasListener(speaker)) return;
            place = here;
            next = 0;
        }
        const bool isHisTurn = next % 2 == m_Point->Voice() - 1 && silence > TurnSeconds / 2;
        if (!isHisTurn || !m_Point->HasPartner()) return;
        Say(speaker, first + next++);
    }

    void Say(const Ref<engine::Sceneling>& speaker, int text) {
        constexpr float Volume = 0.5f;
        Speech::Say(speaker, text);
        const auto& audio = EnemyOwner->Audio();
        const auto& items = SettingsManager::AIDialogSettings()->Items();
        const auto* voice = items.Find(
            [&](const AIDialogSettingsItem& item) { return item.Initiator().Sex() == EnemyOwner->Settings()->Sex(); });
        if (audio && voice) audio->PlayOneShot(GetRandomElement(voice->Initiator().Clips()), Volume);
    }

    static constexpr double TurnSeconds = 3.6, Pause = 3 * TurnSeconds;

    double m_EndTime = 0; ///< game time
    bool m_IsOnSeat = false;
    int m_Turn = 0; ///< of talk, that he has had
    Ref<HandProp> m_Prop;
    Ref<StreetActivityPoint> m_Point;
};

}

ENGINE_DESCRIBE(App::Tasks::StreetActivity) {}
ENGINE_DESCRIBE(App::Tasks::Activity) {}
ENGINE_DESCRIBE(App::Tasks::MultiStateActivity) { ENGINE_FIELD(SwitchAnimationInterval); }
ENGINE_DESCRIBE(App::Tasks::SittingActivity) {}
ENGINE_DESCRIBE(App::Tasks::HomelessActivity) {}
