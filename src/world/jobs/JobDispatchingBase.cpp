#include "world/jobs/JobDispatchingBase.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/navigation/NavObstacle.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/CurrencyType.h"
#include "world/characters/PlayerAgent.h"
#include "world/jobs/CustomerSpot.h"
#include "world/population/DestroySceneling.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/VehicleUnderwater.h"

ENGINE_DESCRIBE(App::JobDispatchingBase) {
    ENGINE_FIELD(startFirstMissionDelay);
    ENGINE_FIELD(startNextMissionDelay);
}

namespace App {

namespace {
constexpr int BackToTheWheelText = 84212, VehicleLostText = 70031, TooFarText = 70035;
}

void JobDispatchingBase::OnInitialize() {
    UpdatableVehicleComponent::OnInitialize();
    m_MissionManager = gameplayDirector ? gameplayDirector->GetManager<App::MissionManager>() : nullptr;
    ServiceLocator::SubscribeMessage(MessageID::Player::Busted, this, &JobDispatchingBase::OnBusted);
}

void JobDispatchingBase::OnDeinitialize() {
    UpdatableVehicleComponent::OnDeinitialize();
    StopListening();
    isTargeted = false;
    SetIsActivated(false);
    targetNativeMapIcon.OnDisable();
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Busted, this, &JobDispatchingBase::OnBusted);
}

void JobDispatchingBase::OnDespawn() {
    UpdatableVehicleComponent::OnDespawn();
    AbortMission();
}

void JobDispatchingBase::OnObjectDisabled() { AbortMission(VehicleLostText); }

void JobDispatchingBase::SetIsActivated(bool isActivated) {
    m_IsActivated = isActivated;
    m_OnIsActivatedChanged.Raise(isActivated);
}

void JobDispatchingBase::OnStartMission() {
    m_Done = m_Earned = 0;
    m_EndTimer.Stop();
    SetIsActivated(true);
    delay = startFirstMissionDelay;
    if (const auto despawner = FindComponent<DestroySceneling>()) despawner->IsActive = false;
}

void JobDispatchingBase::OnStopMission() {
    if (m_IsActivated && m_Done > 0 && m_MissionManager) m_MissionManager->AddToResult(Tally());
    SetIsActivated(false);
    delay = startFirstMissionDelay;
    offerTimer.Stop();
    targetNativeMapIcon.OnDisable();
    if (const auto despawner = FindComponent<DestroySceneling>()) despawner->IsActive = true;
}

std::function<void()> JobDispatchingBase::StopMissionCallback() {
    return [self = engine::Ref(this)] {
        if (self) self->StopMission();
    };
}

void JobDispatchingBase::AbortMission(int reasonTextID) {
    // An arrest is sent to every vehicle: an idle one must keep the despawn protection set by others.
    if (!isInitialized || !m_MissionManager || (!m_IsActivated && !IsMissionRunning())) return;
    isTargeted = false;
    EndCallBack();
    m_MissionManager->FailMission(m_MissionKey, reasonTextID, targetNativeMapIcon);
    StopListening();
    OnStopMission();
}

std::string JobDispatchingBase::Tally() const {
    constexpr int TallyText = 5027;
    return engine::Format(LocalizationManager::GetLocalizedText(TallyText), m_Done,
                          CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, m_Earned));
}

void JobDispatchingBase::EndShift() {
    constexpr int AskText = 5028, EndText = 5029, EarlyText = 5030;
    constexpr float SecondsToAnswer = 5;
    if (!m_IsActivated) return;
    if (!m_EndTimer.InProgress()) {
        m_EndTimer.Run(SecondsToAnswer);
        const std::string question = LocalizationManager::GetLocalizedText(AskText);
        return ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                           m_Done > 0 ? Tally() + " " + question : question);
    }
    isTargeted = false;
    EndCallBack();
    const std::string result = LocalizationManager::GetLocalizedText(m_Done > 0 ? EndText : EarlyText);
    if (!m_MissionManager->FinishMission(m_MissionKey, false, result, targetNativeMapIcon))
        m_MissionManager->ShowResult(result);
    StopListening();
    OnStopMission();
}

void JobDispatchingBase::InitMission(const std::string& jobText, std::function<void()> afterStopMissionCallback) {
    const auto afterStop = [self = engine::Ref(this), afterStopMissionCallback = std::move(afterStopMissionCallback)] {
        if (!self) return;
        // A mission that is being replaced still counts as running here; the next update then aborts the job.
        if (!self->IsMissionRunning()) self->isTargeted = false;
        self->targetNativeMapIcon.OnDisable();
        if (afterStopMissionCallback) afterStopMissionCallback();
    };
    m_MissionManager->MissionFailed().AddUnique(this, &JobDispatchingBase::OnMissionFailed);
    m_MissionManager->MissionFinished().AddUnique(this, &JobDispatchingBase::OnMissionFinished);
    m_Task = jobText;
    m_AdviceText = 0;
    m_MissionKey = m_MissionManager->StartMission(JobType(), m_Done > 0 ? jobText + "\n" + Tally() : jobText,
                                                  m_JobLevel, afterStop);
    isTargeted = true;
}

void JobDispatchingBase::OnMissionFinished(int key) {
    if (key != m_MissionKey) return;
    StopListening();
    LevelUpJobLevel();
    ++m_Done;
    m_Earned += m_MissionManager->GetRewards();
}

void JobDispatchingBase::OnMissionFailed(int key) {
    if (key != m_MissionKey) return;
    StopListening();
    ResetJobLevel();
}

void JobDispatchingBase::StopListening() {
    if (!m_MissionManager) return;
    m_MissionManager->MissionFailed().Remove(this, &JobDispatchingBase::OnMissionFailed);
    m_MissionManager->MissionFinished().Remove(this, &JobDispatchingBase::OnMissionFinished);
}

void JobDispatchingBase::SetMapTarget(const engine::Held<Zt::Map::MapIconDataform>& kind,
                                      const engine::Ref<engine::Sceneling>& target) {
    m_MissionManager->SetTargetNativeMapIcon(targetNativeMapIcon, kind, target);
}

void JobDispatchingBase::SetObstacleCarving(bool isCarving) {
    if (vehicle->NavmeshObstacle) vehicle->NavmeshObstacle->SetCarving(isCarving);
}

bool JobDispatchingBase::IsBeingServed() const {
    const auto stop = Stop();
    return stop && vehicle->HasStoppedAt(stop->Position());
}

void JobDispatchingBase::SetTask(const std::string& text) {
    m_Task = text;
    m_AdviceText = 0;
    m_MissionManager->SetJobText(m_MissionKey, text);
}

void JobDispatchingBase::AdviseAtStop(float deltaTime) {
    const auto stop = IsMissionRunning() ? Stop() : nullptr;
    const int advice = stop ? m_StopAdvice.Update(*vehicle, stop->Position(), WaitText(), deltaTime) : 0;
    if (std::exchange(m_AdviceText, advice) != advice)
        m_MissionManager->SetJobText(m_MissionKey, advice ? LocalizationManager::GetLocalizedText(advice) : m_Task);
}

/// On the bed of the sea it is as lost to him as a wreck.
bool JobDispatchingBase::IsLost() const {
    const auto water = vehicle->FindComponent<VehicleUnderwater>();
    return water && water->IsUnderWater();
}

bool JobDispatchingBase::IsAwayFrom(const PlayerAgent& player) const {
    const auto driven = player.GetVehicle();
    return driven ? driven != vehicle : Distance(player.Position(), Position()) > AbortDistance();
}

bool JobDispatchingBase::CallBack(float deltaTime) {
    constexpr float SecondsToComeBack = 30;
    m_SecondsAway += deltaTime;
    const int left = int(std::ceil(SecondsToComeBack - m_SecondsAway));
    if (left <= 0) return false;
    m_MissionManager->CallBack(Sceneling(),
                               engine::Format(LocalizationManager::GetLocalizedText(BackToTheWheelText), left));
    return true;
}

void JobDispatchingBase::EndCallBack() {
    if (std::exchange(m_SecondsAway, 0.0f) > 0) m_MissionManager->EndCallBack();
}

void JobDispatchingBase::OnUpdate(float deltaTime) {
    const auto player = m_MissionManager && CanContinue() ? gameplayDirector->Player() : nullptr;
    if (!player) return;
    const auto driven = player->GetVehicle();
    const bool hasOtherWork = driven && driven != vehicle && !IsMissionRunning();
    // A job left on between two missions would keep its vehicle in the world for good.
    if (!player->IsAlive() || hasOtherWork || (isTargeted && !IsMissionRunning())) return AbortMission();
    if (driven != vehicle && IsLost()) return AbortMission(VehicleLostText);
    if (!IsAwayFrom(*player) || (IsMissionRunning() && !NeedsVehicle()))
        EndCallBack();
    else if (!CallBack(deltaTime))
        return AbortMission(TooFarText);

    m_MissionManager->HoldTime(m_MissionKey, driven == vehicle && IsBeingServed());
    if (!vehicle->VehicleModesHandler || vehicle->VehicleModesHandler->Mode() != VehicleMode::Player) {
        offerTimer.Stop();
        return OnNotDriven();
    }
    if (offerTimer.Done()) {
        offerTimer.Stop();
        OnOfferMission();
    }
    if (!IsMissionRunning() && !offerTimer.Running()) offerTimer.Run(std::exchange(delay, startNextMissionDelay));
    OnDriven(deltaTime);
    AdviseAtStop(deltaTime);
}

}
