#include "world/jobs/garbage/GarbageTruckDispatching.h"
#include "engine/core/Text.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/jobs/garbage/GarbageCapacity.h"
#include "world/jobs/garbage/GarbageSensors.h"
#include "world/jobs/garbage/GarbageSettings.h"
#include "world/jobs/garbage/GarbageTruckManager.h"

ENGINE_DESCRIBE(App::GarbageTruckDispatching) {}

namespace App {

using engine::Ref;

namespace {

constexpr int CollectText = 5014, UnloadText = 5015, HowToCollectText = 5020, LiftingText = 5021, PayText = 5022,
              LiftNowText = 5023;

/// The first of equally near ones; `way` measures how far one is.
template <class T, class Test, class Way>
Ref<T> NearestWhere(const engine::List<Ref<T>>& candidates, Test passes, Way way) {
    Ref<T> nearest;
    float least = std::numeric_limits<float>::infinity();
    for (const auto& each : candidates) {
        if (!each || !each->Sceneling()->IsActive() || !passes(*each)) continue;
        const float length = way(*each);
        if (length >= least) continue;
        least = length;
        nearest = each;
    }
    return nearest;
}

/// In metres: a truck reaches a container from one side only, and turns badly.
float WayTo(const ContainerParameters& container, const engine::Sceneling& truck) {
    constexpr float TurnRound = 160, Back = 60;
    const engine::Vector3 to = container.Position() - truck.Position();
    const auto approach = container.Sceneling()->FindInChildren<AIPointController>(true);
    const float turn = approach && approach->finish ? (1 - Dot(approach->finish->Forward(), truck.Forward())) / 2 : 0;
    return to.Length() + turn * TurnRound + (Dot(to, truck.Forward()) < 0 ? Back : 0);
}

}

GarbageTruckDispatching::GarbageTruckDispatching() { startNextMissionDelay = GarbageSettings::NewMissionDelay; }

void GarbageTruckDispatching::OnInitialize() {
    JobDispatchingBase::OnInitialize();
    targetGarbageTruckManager = FindComponent<GarbageTruckManager>();
    targetGarbageTruckManager->MaxContainerCapacity = GarbageSettings::NumberOfDumpsters;
    for (const auto& object : ServiceLocator::GetScenelings(Tags::Dumpster))
        if (object->Name() == GarbageSettings::ReallyDumpsterName)
            AddNotNull(dumpsters, object->FindComponent<ContainerParameters>());
    for (const auto& object : ServiceLocator::GetScenelings(Tags::Dump))
        AddNotNull(dumps, object->FindComponent<LandfillController>());
}

float GarbageTruckDispatching::AbortDistance() const { return GarbageSettings::MaxDistanceBetweenPlayerAndCar; }

std::string GarbageTruckDispatching::GetJobText(bool isStart) const {
    const int emptied = isStart ? 0 : targetGarbageTruckManager->AllCapacity;
    const std::string task = engine::Format(LocalizationManager::GetLocalizedText(CollectText),
                                            GarbageSettings::NumberOfDumpsters - emptied);
    const std::string pay =
        engine::Format(LocalizationManager::GetLocalizedText(PayText),
                       CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, MissionManager()->GetRewards()));
    const int hint = HintTextID();
    return task + "\n" + (hint ? LocalizationManager::GetLocalizedText(hint) : pay);
}

int GarbageTruckDispatching::HintTextID() const {
    const GarbageTruckManager& truck = *targetGarbageTruckManager;
    if (truck.IsLifting()) return LiftingText;
    if (truck.CanLift()) return LiftNowText;
    return truck.AllCapacity == 0 ? HowToCollectText : 0;
}

void GarbageTruckDispatching::SetRewards() {
    if (const auto* level = SettingsManager::RewardsSettings()->JobSettings().GarbageCollectorJobSettings()[JobLevel()])
        MissionManager()->SetRewards(MissionKey(), level->Reward());
}

void GarbageTruckDispatching::OnUpdate(float deltaTime) {
    const auto player = isTargeted && CanContinue() ? gameplayDirector->Player() : nullptr;
    if (player && player->RagdollInteractor() && player->RagdollInteractor()->standUpBlocked) return AbortMission();
    JobDispatchingBase::OnUpdate(deltaTime);
}

void GarbageTruckDispatching::OnOfferMission() {
    if (NewMissionTimer.InProgress() || !FindNearestContainer()) return;
    InitMission(GetJobText(true), [self = Ref(this)] {
        self->ReleaseTargets();
        self->targetGarbageTruckManager->actualMissionPiece = MissionPiece::Empty;
    });
    targetGarbageTruckManager->AllCapacity = 0;
    targetGarbageTruckManager->actualMissionPiece = MissionPiece::Collecting;
    actualDumpster = -1;
}

void GarbageTruckDispatching::OnDriven(float) {
    if (!IsMissionRunning()) return;
    GarbageTruckManager& truck = *targetGarbageTruckManager;
    switch (truck.actualMissionPiece) {
    case MissionPiece::Empty: break;
    case MissionPiece::Collecting:
        if (actualDumpster != truck.AllCapacity || (nearestContainer && nearestContainer->PhysicActivated))
            FindOtherContainer();
        if (const int hint = HintTextID(); std::exchange(m_HintTextID, hint) != hint)
            MissionManager()->SetJobText(MissionKey(), GetJobText(false));
        if (!truck.IsFull()) break;
        MissionManager()->SetJobText(MissionKey(), LocalizationManager::GetLocalizedText(UnloadText));
        truck.actualMissionPiece = MissionPiece::Landfill;
        break;
    case MissionPiece::Landfill:
        if (!truck.IsFull()) { // the load was spilt somewhere else
            ReleaseTargets();
            truck.actualMissionPiece = MissionPiece::Collecting;
        } else if (!goToDump) {
            ChooseLandfill();
        }
        break;
    case MissionPiece::Done:
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "junkyard", 1);
        MissionManager()->FinishMission(MissionKey(), true, {}, targetNativeMapIcon);
        break;
    }
}

bool GarbageTruckDispatching::IsAtContainer() const {
    constexpr float Near = 13, Ahead = 0.7f; // metres, cosine
    if (!nearestContainer || !nearestContainer->IsFull) return false;
    const engine::Vector3 way = (nearestContainer->Position() - Position()).Flat();
    return way.Length() < Near && Dot(way.Unit(), Sceneling()->Forward()) > Ahead;
}

/// The machinery takes its time.
bool GarbageTruckDispatching::IsBeingServed() const {
    return targetGarbageTruckManager->IsLifting() || !targetGarbageTruckManager->CargoIsDown;
}

Ref<ContainerParameters> GarbageTruckDispatching::FindNearestContainer() const {
    return NearestWhere(
        dumpsters,
        [](const ContainerParameters& each) { return each.IsFull && !each.CheckAI() && !each.PhysicActivated; },
        [this](const ContainerParameters& each) { return WayTo(each, *Sceneling()); });
}

/// The way there and the work, also from the desert, where containers are rare.
float GarbageTruckDispatching::SecondsTo(engine::Vector3 place, float atLeast) const {
    constexpr float WorkSeconds = 30;
    return std::max(atLeast, TaxiDispatching::RideSeconds(Distance(Position(), place)) + WorkSeconds);
}

void GarbageTruckDispatching::FindOtherContainer() {
    const int load = targetGarbageTruckManager->AllCapacity, previousLoad = std::exchange(actualDumpster, load);
    ReleaseTargets();
    nearestContainer = FindNearestContainer();
    if (nearestContainer) {
        nearestContainer->SetAsMissionDumpster();
        MissionManager()->MarkTarget(nearestContainer->Sceneling());
        SetRewards();
        MissionManager()->SetRemainTime(
            MissionKey(), SecondsTo(nearestContainer->Position(), GarbageSettings::TimeToNextDumpsterInSeconds),
            StopMissionCallback());
    }
    MissionManager()->SetJobText(MissionKey(), GetJobText(false));
    GarbageCapacity::Instance()->SetValue(load, 2, previousLoad < load);
}

void GarbageTruckDispatching::ChooseLandfill() {
    ReleaseTargets();
    goToDump = true;
    nearestDump = NearestWhere(
        dumps, [](const auto&) { return true; },
        [this](const LandfillController& each) { return Distance(each.Position(), Position()); });
    if (!nearestDump) return;
    SetMapTarget(SettingsManager::GameSettings()->MapIconSettings.GarbageLandFillMapIconDataform,
                 nearestDump->Sceneling());
    MissionManager()->SetRemainTime(MissionKey(),
                                    SecondsTo(nearestDump->Position(), GarbageSettings::TimeToNextDumpInSeconds),
                                    StopMissionCallback());
    nearestDump->ActivateEffect();
}

void GarbageTruckDispatching::ReleaseTargets() {
    if (const auto container = std::exchange(nearestContainer, {})) {
        container->DeactivateMissionDumpster();
        MissionManager()->MarkTarget({});
    }
    if (const auto landfill = std::exchange(nearestDump, {})) {
        landfill->DeactivateEffect();
        targetNativeMapIcon.OnDisable();
    }
    goToDump = false;
}

void GarbageTruckDispatching::MissionFailedInTruck(float nextMissionDelay) {
    AbortMission();
    NewMissionTimer.Run(nextMissionDelay);
}

}
