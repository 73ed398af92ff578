/*
 * Runs the mining activity from load to unload: it restores tunnels, deposits and miners, then
 * handles hiring, firing, upgrading and paying for blasts. A miner is a pair, a save entry with
 * his lasting data and a pooled agent in the scene, and the agent is found by searching the pool
 * of his type for that entry. Pools are built in OnInitialize and the save is picked up in OnRun,
 * so code that needs them must not run earlier. A coroutine started at the end of OnRun places the
 * restored miners one at a time.
 */
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringTutorial.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/miners/MinerWalker.h"
#include "activities/mining/miners/NavBuilder.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/world/DepositManager.h"
#include "activities/mining/world/TunnelManager.h"
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/sound/CameraSounds.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::BoringGameManager) {
    ENGINE_FIELD(minerSpawnPosition);
    ENGINE_FIELD(notEnoughMoneyMessage);
    ENGINE_FIELD(minerHiredMessage);
    ENGINE_FIELD(minerFiredMessage);
    ENGINE_FIELD(minerUpgradedMessage);
    ENGINE_FIELD(tooManyMinersMessage);
}
ENGINE_DESCRIBE(App::BoringManagerInteractiveObject) {}

namespace App {

using engine::Ref;
using engine::Vector3;

void BoringGameManager::OnInitialize() {
    for (const auto& type : BoringUtils::Settings().AllMinerTypes()) type->LoadIcon();
    for (const auto& clip : BoringUtils::Settings().CountdownClipsRefecenes()) countdownSoundsHandles.Add(clip.Load());
    depositManager = m_GameplayDirector->GetManager<DepositManager>();
    boringSounds = FindComponent<BoringSounds>();
    InitialisePools();
    ServiceLocator::SubscribeMessage(MessageID::BoringGame::TutorialComplete, this,
                                     &BoringGameManager::OnTutorialComplete);
    engine::Platform::Paused().Add(this, &BoringGameManager::OnPaused);
    engine::Platform::Resumed().Add(this, &BoringGameManager::OnResumed);
}

// One pool per miner type, keyed by its id. The factories can run long after this method returns,
// so they capture type and parent by value. Each miner also gets a callback that hands him back to
// his pool through ReturnToCache.
void BoringGameManager::InitialisePools() {
    for (const engine::Held<MinerType>& type : BoringUtils::Settings().AllMinerTypes())
        minerPools[type->Id()] = GenericPool<MinerAgent>([this, type] {
            const auto miner =
                type->MinerBlueprintRef().Load()->Instantiate(minerSpawnPosition)->FindComponent<MinerAgent>();
            miner->Initialize(m_GameplayDirector, {}, [this](const Ref<Agent>& agent) { ReturnToCache(agent); });
            return miner;
        });
    const auto parent = engine::Sceneling::Create("minerReservations", Sceneling()->Parent());
    destinationReservationPool = GenericPool<MinerReservation>(
        [parent] { return engine::Sceneling::Create("destination", parent)->AddComponent<MinerReservation>(); });
}

// The order matters: saved cells are loaded before the gates are counted, offline work is settled
// before deposits load, and the navmesh is updated after tunnels and deposits but before miners
// are restored.
void BoringGameManager::OnRun() {
    m_Save = &BoringUtils::Save();
    const auto cells = m_GameplayDirector->GetManager<CellManager>();
    cells->LoadSavedCells();
    tunnelBlastCostMultiplier = cells->AllGates.Count();
    cells->GenerateOreCells();
    m_GameplayDirector->GetManager<TunnelManager>()->GenerateTunnels();
    if (!cells->AllGates.IsEmpty() && !m_Save->HasTutorialStep(TutorialState::Blasted))
        m_Save->TutorialCompleted(TutorialState::Blasted); // he left during the first countdown
    m_Save->OfflineDepositWork();
    depositManager->LoadDeposits();
    m_GameplayDirector->GetManager<NavBuilder>()->UpdateNavmeshData();
    LoadMiners();
    // GetMiners looks up the agents LoadMiners has just created, so it has to follow. The cells
    // and the list go in by value because the coroutine outlives this call.
    moveToDestinationsRoutine = StartRunlet(MoveMinersToDestination(cells, GetMiners()));
    if (!m_Save->IsTutorialCompleted()) boringTutorial = Sceneling()->AddComponent<BoringTutorial>();
}

void BoringGameManager::OnDeinitialize() {
    // Stopped first, or it could go on spawning miners that are destroyed below.
    moveToDestinationsRoutine.Stop();
    for (auto& entry : minerPools)
        entry.second.ReleasePool([](const Miner& miner) {
            miner->Despawn();
            miner->Deinitialize();
            miner->Sceneling()->Destroy();
        });
    for (const auto& type : BoringUtils::Settings().AllMinerTypes()) type->ReleaseKeyloadsData();
    countdownSoundsHandles.Clear();
    // Emptying m_Save makes this happen once: OnObjectDestroyed then finds nothing to stop, and
    // OnPaused and OnResumed do nothing.
    if (const auto save = std::exchange(m_Save, {})) save->StopAllMining();
    ServiceLocator::UnsubscribeMessage(MessageID::BoringGame::TutorialComplete, this,
                                       &BoringGameManager::OnTutorialComplete);
}

void BoringGameManager::OnObjectDestroyed() {
    if (const auto save = std::exchange(m_Save, {})) save->StopAllMining();
}

void BoringGameManager::OnPaused() {
    if (m_Save) m_Save->SaveLastActiveTime();
}

// Deposit saves are loaded again before offline work is applied, and only then do the deposits in
// the scene synchronize. Before OnRun there is no save, so this returns at once.
void BoringGameManager::OnResumed() {
    if (!m_Save) return;
    for (const DepositSavePtr& deposit : m_Save->DepositSaves) deposit->Load();
    m_Save->OfflineDepositWork();
    for (const Ref<Deposit>& deposit : depositManager->Deposits()) deposit->Synchronize();
}

void BoringGameManager::OnTutorialComplete(const engine::Payload&, const engine::Payload& data) {
    const auto state = data.Value<TutorialState>();
    if (!state) return;
    // An intermediate step is recorded and the subscription stays; a state that counts as complete
    // ends it and removes the tutorial component.
    if (!IsComplete(*state)) return BoringUtils::Save().TutorialCompleted(*state);
    ServiceLocator::UnsubscribeMessage(MessageID::BoringGame::TutorialComplete, this,
                                       &BoringGameManager::OnTutorialComplete);
    if (boringTutorial) boringTutorial->Destroy();
}

int BoringGameManager::TunnelBlastCost() const {
    const int base = BoringUtils::Settings().BaseTunnelBlastCost();
    // Each gate adds half the base price, rounded down before multiplying: a base of 101 with 3
    // gates costs 101 + 3 * 50 = 251.
    return base + tunnelBlastCostMultiplier * (base / 2);
}

bool BoringGameManager::CanBlastOreCell() const { return BoringUtils::HasEnoughMoney(TunnelBlastCost()); }
void BoringGameManager::BlastOreCell() { BoringUtils::Wallet().Pay(TunnelBlastCost(), true, "BlastOreCell"); }

void BoringGameManager::HireMiner(MinerSavePtr minerSave, int depositId) {
    // A save already in the list marks a rehire, which adds no entry and so skips the limit.
    const bool isRehire = m_Save->MinerSaves.Contains(minerSave);
    if (!isRehire && m_Save->MinerSaves.Count() >= BoringGameSettings::MinerCountMax)
        return BoringUtils::ShowText(this, tooManyMinersMessage);
    // Payment comes before any change, so a refusal leaves the miners as they were.
    if (!BoringUtils::Wallet().Pay(minerSave->HireCost(), true, engine::Format("MinerID.{0}", minerSave->MinerId)))
        return BoringUtils::ShowText(this, notEnoughMoneyMessage);
    if (isRehire) {
        minerSave->Rehire();
    } else {
        // The entry passed in supplied the type and the price; from here on the variable holds the
        // store's new entry.
        minerSave = m_Save->GetNewMinerSave(minerSave->MinerType());
        const Miner miner = CreateMiner(minerSave);
        // GetFreeMiner may hand out a fired miner who is still spawned, and he carries on from
        // where he is.
        if (!miner->IsSpawned()) miner->Spawn(minerSpawnPosition->Position(), {}, true);
        // Without a deposit the sound plays 4 units from the player towards the miner, so it gives
        // his direction at any distance: for one 30 units away it still plays at 4.
        if (depositId < 0)
            PlaySound(BoringClipType::Hire, PlayerPosition() + (miner->Position() - PlayerPosition()).Unit() * 4);
        miner->ReleaseFromDeposit();
    }
    if (const auto deposit = depositManager->FindDepositById(depositId)) {
        // A regenerating or full deposit does not undo the hire; only the attachment is skipped,
        // and the plain hire sound plays.
        const bool hasRoom = !deposit->DepositSave()->IsRegenerating &&
                             deposit->activeMiners().Count() < BoringGameSettings::MaxMinersPerDeposit;
        if (hasRoom) deposit->AttachMiner(minerSave);
        PlaySound(hasRoom ? BoringClipType::Assign : BoringClipType::Hire, deposit->Position());
    }
    BoringUtils::ShowText(this, minerHiredMessage);
    if (!m_Save->HasTutorialStep(TutorialState::Hired))
        ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, this, TutorialState::Hired);
}

// Taken by value, so the entry outlives its removal from the store's list; FindMiner needs it
// afterwards.
void BoringGameManager::FireMiner(MinerSavePtr minerSave) {
    // Leaving the deposit writes to the store, so it comes before his values are deleted.
    if (const auto deposit = depositManager->FindDepositById(minerSave->DepositId)) deposit->ReleaseMiner(minerSave);
    m_Save->FireMiner(minerSave);
    const Miner miner = FindMiner(minerSave);
    // A fired miner can still be active in the pool, so a second call may find him; isFired keeps
    // the sound and message from repeating.
    if (!miner || miner->isFired) return;
    PlaySound(BoringClipType::Fire, miner->Position());
    miner->Fire();
    BoringUtils::ShowText(this, minerFiredMessage);
}

void BoringGameManager::UpgradeMiner(const MinerSavePtr& minerSave) {
    const std::string reason = engine::Format("Upgrade.MinerID{0}", minerSave->MinerId);
    if (!BoringUtils::Wallet().Pay(minerSave->UpgradeCost(), true, reason))
        return BoringUtils::ShowText(this, notEnoughMoneyMessage);
    // The upgrade belongs to the save, so it counts even when no agent is found; an agent has his
    // speeds updated afterwards.
    minerSave->Upgrade();
    ServiceLocator::GetInput()->SetInputDelay(0.5f); // the second of two quick presses would buy the next level, too
    const Miner miner = FindMiner(minerSave);
    if (!miner) return;
    miner->UpdateMinerSpeeds();
    BoringUtils::ShowText(this, minerUpgradedMessage);
    PlaySound(BoringClipType::UpgradeMiner, miner->Position());
}

BoringGameManager::Miner BoringGameManager::CreateMiner(const MinerSavePtr& minerSave) {
    const Miner miner = GetFreeMiner(minerSave->MinerType());
    miner->SetData(minerSave);
    return miner;
}

// Searches agents in use for the one carrying this save. The result can be empty, so callers check
// it; a type id without a pool makes at() throw.
BoringGameManager::Miner BoringGameManager::FindMiner(const MinerSavePtr& minerSave) const {
    return minerPools.at(minerSave->MinerTypeID).FindActive([&](const MinerAgent& miner) {
        return miner.MinerSave() == minerSave;
    });
}

engine::List<BoringGameManager::Miner> BoringGameManager::GetMiners() const {
    engine::List<Miner> miners;
    // The index is tested before it is decremented: 3 saves give 2, 1, 0, and an empty list gives
    // none. A save without an agent adds an empty entry, which MoveMinersToDestination skips.
    for (size_t i = m_Save->MinerSaves.size(); i-- > 0;) miners.AddUnique(FindMiner(m_Save->MinerSaves[i]));
    return miners;
}

BoringGameManager::Miner BoringGameManager::GetFreeMiner(const Ref<MinerType>& minerType) {
    GenericPool<MinerAgent>& pool = minerPools.at(minerType->Id());
    // A fired miner still in use is taken before the pool is asked, and he gets no second set of
    // minimap icons.
    if (const Miner fired = pool.FindActive([](const MinerAgent& miner) { return miner.isFired; })) return fired;
    const Miner miner = pool.Get();
    if (depositManager->miniMap) depositManager->miniMap->CreateMinerIcons(miner);
    return miner;
}

void BoringGameManager::ReturnToCache(const Ref<Agent>& agent) {
    const auto miner = agent.As<MinerAgent>();
    // His save picks the pool, so he must still carry it when he is returned.
    minerPools.at(miner->MinerSave()->MinerTypeID).Return(miner);
}

Ref<MinerReservation> BoringGameManager::GetMinerReservation(Vector3 destination) {
    const auto reservation = destinationReservationPool.Get();
    reservation->SetReservation(destination);
    return reservation;
}

void BoringGameManager::ReleaseMinerReservation(const Ref<MinerReservation>& reservation) {
    destinationReservationPool.Return(reservation);
}

// Each save gets an agent, but one whose contract has run out is released from his deposit instead
// of attached.
void BoringGameManager::LoadMiners() {
    for (const MinerSavePtr& save : m_Save->MinerSaves) {
        const Miner miner = CreateMiner(save);
        const auto deposit = depositManager->FindDepositById(save->DepositId);
        // A deposit that collapsed while the player was away has nothing to dig.
        if (deposit && save->HasContractRemaining() && !deposit->DepositSave()->IsRegenerating)
            deposit->AttachMiner(save);
        else
            miner->ReleaseFromDeposit();
        miner->ToggleActive(false); // until he is placed
    }
}

engine::Runlet BoringGameManager::MoveMinersToDestination(Ref<CellManager> cells, engine::List<Miner> miners) {
    constexpr float WorkRadius = 2.25f;
    for (const Miner& miner : miners) {
        if (!miner) continue;
        Vector3 centre, spot;
        // A frame passes before every attempt, so a run of bad spots cannot freeze the game, and
        // the deposit is looked up afresh each time. With the frame after Spawn, ten miners who
        // succeed at once take 20 frames.
        do {
            co_await engine::NextFrame();
            centre = depositManager->GetDepositPosition(miner->DepositId());
            spot = miner->HasDeposit() ? BoringUtils::RandomUnitOnCircle(centre, WorkRadius)
                                       : cells->GetRandomRoamDestination();
        } while (!BoringUtils::TestDestination(spot));
        // Only a spot that passed the test is reserved, and he has his task before he is spawned.
        if (miner->HasDeposit())
            miner->MiningOnLoad(centre, GetMinerReservation(spot));
        else
            miner->RoamOnLoad(GetMinerReservation(spot));
        miner->Spawn(spot, {}, false);
        co_await engine::NextFrame();
    }
}

// The index counts from 1, so 3 plays element 2. It must not be 0, which would turn into a huge
// size_t.
void BoringGameManager::PlayCountDownSound(int index) const {
    ServiceLocator::Get<CameraSounds>()->PlayOneShot(countdownSoundsHandles[size_t(index - 1)], 1);
}

void BoringGameManager::PlaySound(BoringClipType type, Vector3 position) const {
    // The sounds component is optional; without it the activity runs silently.
    if (boringSounds) boringSounds->PlayClip(type, position);
}

Vector3 BoringGameManager::PlayerPosition() const { return m_GameplayDirector->Player()->Position(); }

void BoringManagerInteractiveObject::OnInteract(const InteractiveAction&) {
    ServiceLocator::Get<ViewsManager>()->ShowNestedView(PanelType::BoringManager);
}

}
