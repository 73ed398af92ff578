// Tree actions for chats and phone calls.
#include "engine/render/Camera.h"
#include "foundation/save/SaveEntities.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/ai/tree/AITask.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/interaction/HandPropsManager.h"
#include "world/interaction/IKTarget.h"

// Succeeds even where there is no dialog manager, since there is then nothing to finish.
AI_INSTANT_ACTION(FinishDialog) {
    if (const auto dialogs = GameplayDirector->GetManager<AIDialogManager>())
        dialogs->FinishDialog(Read<int>(Key::DialogID));
    return true;
}

namespace App::Tasks {

using engine::Random;

// The animator gets these as plain integers, so their order counts: Default is 1, Chatting_1 is 2,
// Yes_1 is 8 and No_2 is 12. A value put in the middle shifts all that follow it.
enum class SocialActionType : int32_t {
    None,
    Default,
    Chatting_1,
    Chatting_2,
    Chatting_3,
    Chatting_4,
    Chatting_5,
    Chatting_6,
    Yes_1,
    Yes_2,
    Yes_3,
    No_1,
    No_2
};

/// An action that takes part in the dialog which the NPC's blackboard names.
class DialogAction : public AIEntityAction {
    ENGINE_TYPE(DialogAction)
protected:
    static constexpr float MinDistance = 5, MaxDistance = 35; ///< metres, of the audio roll-off
    // In square metres, to compare without a root. 35 squared is 1225, so the limit lies just
    // outside the roll-off, where the linear fade has already reached silence.
    static constexpr float MaxDistanceSqr = 1229;             ///< beyond it from the camera, lines run silently

    void OnInitialize() override {
        AIEntityAction::OnInitialize();
        m_DialogManager = GameplayDirector->GetManager<AIDialogManager>();
    }

    /// Null once it is finished. Do not store it: the record and its audio player are reused.
    AIDialogData* Dialog() const {
        AIDialogData* dialog = m_DialogManager ? m_DialogManager->GetDialog(Read<int>(Key::DialogID)) : nullptr;
        // Because records are reused, an old ID may lead to a dialog of other people, so he must
        // also be one of its members.
        return dialog && dialog->Contains(EnemyOwner) ? dialog : nullptr;
    }

    /// Starts the next line. False when there is none.
    bool StartLine(const AIDialogData& dialog) {
        // Assigned even when null, so a failed start also drops the line before it.
        m_Clip = dialog.GetNextLine(EnemyOwner);
        m_ClipTime = 0;
        if (m_Clip && GameplayDirector->Saves()->settingsSave.enableTalkingNpcs && dialog.CanBeRead(EnemyOwner))
            Speech::SayRarely(EnemyOwner->Sceneling(), dialog.GetNextTextID(EnemyOwner));
        return bool(m_Clip);
    }

    /// Advances the current line and plays it from there while the camera is near. True once it is over.
    bool Speak(AIDialogData& dialog, float deltaTime) {
        // The clip runs faster or slower with his pitch, and m_ClipTime has to keep step with it:
        // at pitch 1.1, a clip of 11 s is over after 10 s.
        const float pitch = EnemyOwner->Audio() ? EnemyOwner->Audio()->Pitch() : 1; // of his voice
        m_ClipTime = std::min(m_ClipTime + deltaTime * pitch, m_Clip->Length());
        // As the time is clamped to the length, this stays true on later calls until another line
        // starts. ChatSpeaker counts its pause on that.
        if (m_ClipTime >= m_Clip->Length()) return true;
        const auto& audio = dialog.Audio;
        const auto camera = GameplayDirector->Camera();
        if (!audio || !camera) return false;
        if ((camera->Sceneling()->Position() - Position()).LengthSquared() < MaxDistanceSqr) {
            // Started at m_ClipTime, not at the beginning: a camera that arrives 6 s into a line
            // hears it from there, as if he had been talking all along.
            if (!audio->IsActive()) {
                audio->AudioSource()->SetPitch(pitch);
                audio->Play(m_Clip, Position(), MinDistance, MaxDistance, 0.5f, engine::AudioRolloff::Linear,
                            m_ClipTime);
            }
            audio->Sceneling()->SetPosition(Position()); // people walk while they phone
            audio->Update(float(engine::Time::SinceSceneLoaded()));
        } else if (audio->IsActive()) {
            audio->Stop();
        }
        return false;
    }
    void StopSpeaking() {
        // The player belongs to the dialog, not to this action. Without a line of his own, or once
        // the dialog is gone, he must leave it alone, as somebody else may be using it.
        const AIDialogData* dialog = m_Clip ? Dialog() : nullptr;
        if (dialog && dialog->Audio && dialog->Audio->IsActive()) dialog->Audio->Stop();
        m_Clip = {};
        m_ClipTime = 0;
    }

    Ref<AIDialogManager> m_DialogManager;
    AudioManager::Clip m_Clip; ///< the line being spoken
    float m_ClipTime = 0;      ///< seconds of it
};

/// Holds a phone to the ear and speaks the lines of a monologue, with pauses for the other end.
class SpeakingOnPhone final : public DialogAction {
    ENGINE_TYPE(SpeakingOnPhone)
    void OnInitialize() override {
        DialogAction::OnInitialize();
        m_IKTarget = Find(EnemyOwner->IKTargets(), [](const auto& target) {
            return target->IKTargetType() == IKTargetType::PhoneCallPointRight;
        });
    }
    void OnStart() override {
        if (!Dialog()) return EndAction(false);
        m_NextClipTime = Random::Range(3.0f, 5.0f);
        // Runs down only after the dialog is over, so he keeps the phone at his ear for another 2
        // to 3 s.
        m_FinishTimer = Random::Range(2.0f, 3.0f);
        // OnAnimatorIKEvent uses the target without a check and relies on this condition.
        if (m_IKTarget) Controller().RegisterAnimatorIKListener({this, &SpeakingOnPhone::OnAnimatorIKEvent});
        const auto holder = Find(EnemyOwner->HandPropsHolders(),
                                 [](const auto& one) { return one->Type() == HandPropsType::MobilePhone; });
        if (const auto& props = GameplayDirector->HandPropsManager(); props && holder)
            m_Phone = props->GetInstance(holder->BlueprintRef());
        if (m_Phone) m_Phone->Spawn(holder);
    }
    void OnUpdate(float deltaTime) override {
        AIDialogData* dialog = Dialog();
        if (!dialog || dialog->IsFinished()) {
            if ((m_FinishTimer -= deltaTime) <= 0) EndAction(true);
            return;
        }
        if ((m_NextClipTime -= deltaTime) < 0) {
            // Counted from the start of the line, hence the length: a clip of 8 s and a draw of 6
            // put the next start 14 s later. With no line to speak, 0 makes him ask again on the
            // next update.
            m_NextClipTime = StartLine(*dialog) ? m_Clip->Length() + Random::Range(5.0f, 10.0f) : 0;
        }
        if (m_Clip && Speak(*dialog, deltaTime)) {
            // Empties m_Clip, so that Speak is not called again and the same line is not finished
            // twice.
            StopSpeaking();
            dialog->FinishLine(EnemyOwner);
        }
    }
    void OnStop() override {
        StopSpeaking();
        if (const auto phone = std::exchange(m_Phone, {})) phone->Deactivate();
        Controller().UnregisterAnimatorIKListener({this, &SpeakingOnPhone::OnAnimatorIKEvent});
    }
    void OnAnimatorIKEvent(int) {
        EnemyOwner->Animator()->SetLimbPosition(engine::Limb::RightHand, m_IKTarget->Position());
        EnemyOwner->Animator()->SetLimbRotation(engine::Limb::RightHand, m_IKTarget->Sceneling()->Rotation());
    }

    Ref<IKTarget> m_IKTarget;
    Ref<HandProp> m_Phone;
    float m_NextClipTime = 0, m_FinishTimer = 0; ///< seconds left
};

/// Faces the partner and gestures. Fails when the dialog is over, or when the partner is hurt.
class ChatActivityBase : public DialogAction {
    ENGINE_TYPE(ChatActivityBase)
protected:
    virtual float GetAnimationDelay() const { return 0; }
    virtual void LoadItems(ShuffleBag<SocialActionType>& bag) const = 0;

    void OnStart() override {
        const AIDialogData* dialog = Dialog();
        if (dialog && !dialog->IsFinished())
            m_Member = dialog->Initiator == Ref<IAIEntityBT>(EnemyOwner) ? dialog->Responder : dialog->Initiator;
        // Also reached when the dialog is missing or already finished, because m_Member then stays
        // empty.
        if (!m_Member) return EndAction(false);
        // The bag outlives a single run of the action. Filling it at each turn would pile up
        // duplicates.
        if (m_ShuffleBag.Count() == 0) LoadItems(m_ShuffleBag);
        m_AnimationTimer = GetAnimationDelay();
    }
    void OnUpdate(float deltaTime) override {
        const auto partner = m_Member.As<EnemyAgent>();
        const bool isHurt =
            partner && (AgentExtensions::IsRagdolled(partner) || partner->Health()->GetCurrentHealth() < 1);
        if (isHurt) ReactToAttackOn(*EnemyOwner, *partner);
        // Finishing the dialog makes Dialog() null, so the next line ends this action before the
        // partner is used unchecked below. The partner's own action ends the same way on its
        // update.
        if (!partner || isHurt) m_DialogManager->FinishDialog(Read<int>(Key::DialogID));
        if (!Dialog()) return EndAction(false);

        // Small shifts of the partner are ignored, or he would keep turning on the spot.
        if (AngleTo(partner->Position()) >= 10) TurnTowards(partner->Position(), 180, deltaTime);
        // One gesture per run: -1 shuts this branch until the next OnStart. A delay of 0 gestures
        // on the first update.
        if (m_AnimationTimer >= 0 && (m_AnimationTimer -= deltaTime) <= 0) {
            m_AnimationTimer = -1;
            AnimatorHandler->SetSocialAction(int(m_ShuffleBag.GetNext()));
        }
    }
    void OnStop() override {
        AnimatorHandler->SetSocialAction(int(SocialActionType::None));
        // A partner left over from this run would pass the null check in OnStart even without a
        // dialog.
        m_Member = {};
    }

    Ref<IAIEntityBT> m_Member; ///< the partner

private:
    ShuffleBag<SocialActionType> m_ShuffleBag{6};
    float m_AnimationTimer = 0; ///< seconds until the gesture; negative after it
};

// Has no success of its own: it goes on until the dialog is over or the speaker hands him the next
// turn.
class ChatListener final : public ChatActivityBase {
    ENGINE_TYPE(ChatListener)
    float GetAnimationDelay() const override { return Random::Range(1.0f, 2.0f); }
    void LoadItems(ShuffleBag<SocialActionType>& bag) const override {
        using enum SocialActionType;
        for (const auto gesture : {Yes_1, Yes_2, Yes_3}) bag.Add(gesture);
    }
};

/// Speaks one line, pauses about as long, and swaps trees with the partner.
class ChatSpeaker final : public ChatActivityBase {
    ENGINE_TYPE(ChatSpeaker)
    void LoadItems(ShuffleBag<SocialActionType>& bag) const override {
        using enum SocialActionType;
        for (const auto gesture : {Chatting_1, Chatting_2, Chatting_3, Chatting_4, Chatting_5, Chatting_6})
            bag.Add(gesture);
    }
    void OnStart() override {
        ChatActivityBase::OnStart();
        // The base may have ended the action for want of a dialog, which is dereferenced next.
        if (!IsActing()) return;
        if (!StartLine(*Dialog())) return EndAction(false);
        m_FinishTime = m_Clip->Length() + Random::Range(0.25f, 0.5f);
    }
    void OnUpdate(float deltaTime) override {
        ChatActivityBase::OnUpdate(deltaTime);
        if (!IsActing()) return;
        AIDialogData& dialog = *Dialog();
        // The order matters: the pause runs down only once Speak reports the end of the line. At
        // normal pitch, a clip of 4 s takes 4 s to speak and then 4.25 to 4.5 s of silence, in
        // which the listener seems to answer.
        if (!Speak(dialog, deltaTime) || (m_FinishTime -= deltaTime) > 0) return;

        // Must come before IsFinished, so that the line just spoken is counted.
        dialog.FinishLine(EnemyOwner);
        if (dialog.IsFinished()) {
            m_DialogManager->FinishDialog(dialog.ID);
        } else {
            // Done before the action stops, because OnStop empties m_Member.
            m_DialogManager->SwitchToSpeakerBehavior(m_Member);
            m_DialogManager->SwitchToListenerBehavior(EnemyOwner);
        }
        EndAction(true);
    }
    void OnStop() override {
        ChatActivityBase::OnStop();
        // Needed when he is interrupted in the middle of a line: the dialog's player would
        // otherwise go on without him.
        StopSpeaking();
    }

    float m_FinishTime = 0; ///< seconds of pause left
};

}

ENGINE_DESCRIBE(App::Tasks::DialogAction) {}
ENGINE_DESCRIBE(App::Tasks::SpeakingOnPhone) {}
ENGINE_DESCRIBE(App::Tasks::ChatActivityBase) {}
ENGINE_DESCRIBE(App::Tasks::ChatListener) {}
ENGINE_DESCRIBE(App::Tasks::ChatSpeaker) {}
