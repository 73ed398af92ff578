// Objectives that pace and stage a quest: places, waits, texts, the intro camera, messages and switches.
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/objectives/MessageGameplayObjective.h"
#include "activities/quests/objectives/ObjectiveText.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/splines/SplineFollower.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "world/map/QuestMarkManager.h"

namespace App {

using engine::List, engine::Payload, engine::Ref, engine::Vector3;

// Steps of a quest that end on a place reached, a time limit, a text, a camera flight, a message,
// or at once. An objective prepares itself on activation, then its updates, the end of its time or
// a callback lead to Finish or Fail. A message subscription made on activation is undone with the
// same arguments on deactivation. The intro camera swaps the cameras and the HUD for its flight,
// and the change of state that ends its activity swaps them back, whether it finished or not.
void MessageGameplayObjective::OnActivated() {
    ServiceLocator::SubscribeMessage(Message(), this, &MessageGameplayObjective::OnMessage);
}

// Message() is asked again here, so an override must return the same name as on activation.
// Otherwise the subscription would outlive the active objective.
void MessageGameplayObjective::OnDeactivated(ObjectiveDeactiveType) {
    ServiceLocator::UnsubscribeMessage(Message(), this, &MessageGameplayObjective::OnMessage);
}

void ObjectiveText::OnUpdate(float) {
    // A dialogue stops the clock, so a scale below 1 means that the text may still be open. With
    // the flag set, this method does not finish the objective itself but sends the notification.
    if (engine::Time::Scale() < 1) return;
    if (!m_FinishAfterDialogClosed)
        Finish();
    else if (!IsHeroDown()) // another screen, such as that of an arrest, has taken the dialogue's place
        ServiceLocator::SendMessage(MessageID::Quest::Notification, gameplayDirector->GetManager<QuestManager>());
}

class ObjectiveGoTo final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveGoTo)
public:
    // Before activation there may be no target yet, so the objective's own place stands in.
    Vector3 GetNavigationPosition() const override { return _goToTransform ? _goToTransform->Position() : Position(); }

private:
    void OnActivated() override {
        // The looked-up place overwrites the one set by content even when the lookup gives
        // nothing; the next line then falls back to the objective itself.
        if (!objectiveTransformID.empty()) _goToTransform = data->TransformValues.GetValue(objectiveTransformID);
        if (!_goToTransform) _goToTransform = Sceneling();
        if (const auto& marks = gameplayDirector->QuestMarkManager(); marks && ShowQuestMarks())
            marks->AddQuestMark(GetNavigationPosition(), _goToTransform, questMarkSettings.questMarksScale);
    }

    void OnUpdate(float) override {
        if (!Player()) return engine::Log::Error("Player is NULL. This should not happen.");
        // The position is read anew in each update, so a moving target is followed. With the
        // default, a player exactly 2 metres away has arrived.
        if (DistanceToPlayer(GetNavigationPosition()) <= minDistance) Finish();
    }

    float minDistance = 2;            ///< metres
    std::string objectiveTransformID; ///< a place of the shared data; it replaces `_goToTransform`
    Ref<engine::Sceneling> _goToTransform;
};

/// Stay near its place until the time limit ends.
class ObjectiveWait final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveWait)
private:
    void OnUpdate(float) override {
        // Checked in each update, apart from the stricter test at time-up. With the defaults, a
        // player 10 metres away may still come back, while one at 21 metres fails at once.
        if (failDistance > 0 && DistanceToPlayer(Position()) > failDistance) Fail();
    }
    // With the default of 4 metres, a player at 3 metres finishes and one at 10 metres fails,
    // although the running check let him stay.
    void OnTimeIsUp() override { DistanceToPlayer(Position()) > maxDistance ? Fail() : Finish(); }

    float maxDistance = 4;   ///< metres, at time-up
    float failDistance = 20; ///< metres, at any time; 0 for no limit
};

// Finishes when the time limit ends, wherever the player is.
class ObjectiveWaitForSeconds final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveWaitForSeconds)
private:
    void OnTimeIsUp() override { Finish(); }
};

/// Flies a camera along a spline, once for the length of the scene, while the HUD is hidden.
class ObjectiveIntroCamera final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveIntroCamera)
public:
    // Does nothing once the intro has been seen, so that a repeated activation leaves the cameras
    // and the HUD alone.
    void OnIntroInitialize() {
        if (m_IsRequiredFinish) return;
        SetCameras(true);
        m_IntroStarted.Raise(m_TutorialCamera->Sceneling());
    }

    // The flag is set first and stays set. If the objective is not active now, its first update
    // after the next activation finishes it.
    void OnIntroFinished() {
        m_IsRequiredFinish = true;
        if (IsActive()) CancelIntro();
    }

private:
    void OnActivated() override {
        m_mainCanvas = ServiceLocator::Get<MvcApp>()->MainCanvas();
        if (!m_MainCamera) m_MainCamera = gameplayDirector->Camera();
        // Without a spline no flight begins here, and the objective stays active until
        // OnIntroFinished is called or the flag is set.
        if (!m_SplineController) return;
        // A further try flies from the start again, and AddUnique keeps it from subscribing a
        // second time.
        m_SplineController->SetDistance(0);
        m_SplineController->EndReached().AddUnique(this, &ObjectiveIntroCamera::OnIntroFinished);
        OnIntroInitialize();
    }

    // Catches a flag that was already set on activation, in which case no end of the spline will
    // come.
    void OnUpdate(float) override {
        if (m_IsRequiredFinish) CancelIntro();
    }

    void CancelIntro() {
        if (m_DeactivateSceneling) m_DeactivateSceneling->SetActive(true);
        Finish();
    }

    /// Always restores the player's camera.
    void OnStateChanged() override {
        // Only a flight that is under way is undone. SetCameras(false) clears m_IsPlaying, so a
        // later change of state does not raise the end event again.
        if (IsActive() || !m_IsPlaying) return;
        SetCameras(false);
        m_IntroEnded.Raise();
    }

    // Keeps the intro camera opposite to the player's camera and the HUD: true turns the first on
    // and the other two off, false the reverse.
    void SetCameras(bool playIntro) {
        m_IsPlaying = playIntro;
        if (m_TutorialCamera) m_TutorialCamera->SetEnabled(playIntro);
        if (m_MainCamera) m_MainCamera->SetEnabled(!playIntro);
        if (m_mainCanvas) m_mainCanvas->SetEnabled(!playIntro);
    }

    Ref<engine::SplineFollower> m_SplineController; ///< moves the intro camera; its end finishes the objective
    Ref<engine::Camera> m_MainCamera;               ///< the director's when missing
    Ref<engine::Camera> m_TutorialCamera;
    Ref<engine::Sceneling> m_DeactivateSceneling; ///< hidden by content during the flight; may be missing
    bool m_IsRequiredFinish = false;              ///< the intro has been seen
    engine::Event<Ref<engine::Sceneling>> m_IntroStarted;
    engine::Event<> m_IntroEnded;

    Ref<engine::Canvas> m_mainCanvas;
    bool m_IsPlaying = false;
};

/// Waits for a message; with "gui.viewChanged" it can wait for one of two screens.
class ObjectiveMessageIDCheck final : public MessageGameplayObjective {
    ENGINE_TYPE(ObjectiveMessageIDCheck)
private:
    engine::Name Message() const override { return messageID; }
    // The payload matters only for the view message with a known target view; then it must equal
    // one of the two views. In other cases the message alone is enough.
    bool Counts(const Payload&, const Payload& payload) const override {
        const bool wantsView =
            messageID == engine::Name(MessageID::GUI::ViewChanged) && targetView != PanelType::Unknown;
        const auto view = payload.Value<PanelType>();
        return !wantsView || view == targetView || view == alternativeTargetView;
    }

    engine::Name messageID;
    PanelType targetView{}, alternativeTargetView{};
};

// Switches a list of scene objects on or off and finishes within its own activation. Missing
// entries are skipped.
class ObjectiveSetActive final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveSetActive)
private:
    void OnActivated() override {
        for (const auto& object : objectsOnScene)
            if (object) object->SetActive(active);
        Finish();
    }

    bool active = false;
    List<Ref<engine::Sceneling>> objectsOnScene;
};

}

ENGINE_DESCRIBE(App::MessageGameplayObjective) {}
ENGINE_DESCRIBE(App::ObjectiveText) { ENGINE_FIELD(m_FinishAfterDialogClosed); }
ENGINE_DESCRIBE(App::ObjectiveGoTo) {
    ENGINE_FIELD(minDistance);
    ENGINE_FIELD(objectiveTransformID);
    ENGINE_FIELD(_goToTransform);
}
ENGINE_DESCRIBE(App::ObjectiveWait) {
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(failDistance);
}
ENGINE_DESCRIBE(App::ObjectiveWaitForSeconds) {}
// The canvas and m_IsPlaying are left out, because activation and the flight set them. The events
// and operations are registered under strings, which do not change when a member is renamed.
ENGINE_DESCRIBE(App::ObjectiveIntroCamera) {
    ENGINE_FIELD(m_SplineController);
    ENGINE_FIELD(m_MainCamera);
    ENGINE_FIELD(m_TutorialCamera);
    ENGINE_FIELD(m_DeactivateSceneling);
    ENGINE_FIELD(m_IsRequiredFinish);
    type.Event("IntroStarted", &ObjectiveIntroCamera::m_IntroStarted);
    type.Event("IntroEnded", &ObjectiveIntroCamera::m_IntroEnded);
    type.Operation("OnIntroInitialize", &ObjectiveIntroCamera::OnIntroInitialize);
    type.Operation("OnIntroFinished", &ObjectiveIntroCamera::OnIntroFinished);
}
ENGINE_DESCRIBE(App::ObjectiveMessageIDCheck) {
    ENGINE_FIELD(messageID);
    ENGINE_FIELD(targetView);
    ENGINE_FIELD(alternativeTargetView);
}
ENGINE_DESCRIBE(App::ObjectiveSetActive) {
    ENGINE_FIELD(active);
    ENGINE_FIELD(objectsOnScene);
}
