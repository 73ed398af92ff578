#include "world/jobs/garbage/GarbageTruckDispatching.h"
#include "engine/core/Text.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/jobs/garbage/GarbageCapacity.h"
#include "world/jobs/garbage/GarbageSensors.h"
#include "world/jobs/garbage/GarbageSettings.h"
#include "world/jobs/garbage/GarbageTruckManager.h"

ENGINE_DESCRIBE(App::GarbageTruckDispatching) {}

namespace App {

using engine::Ref;

namespace {

constexpr int CollectText = 5014, UnloadText = 5015;

/// The first of equally near ones.
template <class T, class Test>
Ref<T> NearestWhere(const engine::List<Ref<T>>& candidates, engine::Vector3 position, Test passes) {
    Ref<T> nearest;
    for (const auto& each : candidates)
        if (each && each->Sceneling()->IsActive() && passes(*each) &&
            (!nearest || Distance(each->Position(), position) < Distance(nearest->Position(), position)))
            nearest = each;
    return nearest;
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
    const int left = GarbageSettings::NumberOfDumpsters - (isStart ? 0 : targetGarbageTruckManager->AllCapacity);
    return engine::Format(LocalizationManager::GetLocalizedText(CollectText), left);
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
    if (!FindNearestContainer()) return;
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

Ref<ContainerParameters> GarbageTruckDispatching::FindNearestContainer() const {
    return NearestWhere(dumpsters, Position(), [](const ContainerParameters& each) {
        return each.IsFull && !each.CheckAI() && !each.PhysicActivated;
    });
}

void GarbageTruckDispatching::FindOtherContainer() {
    const int load = targetGarbageTruckManager->AllCapacity, previousLoad = std::exchange(actualDumpster, load);
    ReleaseTargets();
    nearestContainer = FindNearestContainer();
    if (nearestContainer) {
        nearestContainer->SetAsMissionDumpster();
        SetRewards();
        MissionManager()->SetRemainTime(MissionKey(), GarbageSettings::TimeToNextDumpsterInSeconds,
                                        StopMissionCallback());
    }
    MissionManager()->SetJobText(MissionKey(), GetJobText(false));
    GarbageCapacity::Instance()->SetValue(load, 2, previousLoad < load);
}

void GarbageTruckDispatching::ChooseLandfill() {
    ReleaseTargets();
    goToDump = true;
    nearestDump = NearestWhere(dumps, Position(), [](const auto&) { return true; });
    if (!nearestDump) return;
    SetMapTarget(SettingsManager::GameSettings()->MapIconSettings.GarbageLandFillMapIconDataform,
                 nearestDump->Sceneling());
    MissionManager()->SetRemainTime(MissionKey(), GarbageSettings::TimeToNextDumpInSeconds, StopMissionCallback());
    nearestDump->ActivateEffect();
}

void GarbageTruckDispatching::ReleaseTargets() {
    if (const auto container = std::exchange(nearestContainer, {})) container->DeactivateMissionDumpster();
    if (const auto landfill = std::exchange(nearestDump, {})) {
        landfill->DeactivateEffect();
        targetNativeMapIcon.OnDisable();
    }
    goToDump = false;
}

}
