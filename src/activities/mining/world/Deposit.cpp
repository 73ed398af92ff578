/*
 * Shows one saved deposit as a heap and carries the miners' hits into its save. Each hit lowers
 * the remaining amount and plays its feedback, until less than one unit is left and the deposit
 * collapses: the miners are let go, a cooldown runs, and a revive message brings the minerals
 * back. The save holds the amounts and the cooldown, while this object holds the miners, the
 * borrowed models and the countdown. `SetData` must come before mining or refreshing, which use
 * the save unchecked.
 */
#include "activities/mining/world/Deposit.h"
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"

ENGINE_DESCRIBE(App::MineralInstance) {}
ENGINE_DESCRIBE(App::Deposit) {
    ENGINE_FIELD(gravelMound);
    ENGINE_FIELD(minerals);
    ENGINE_FIELD(textEffectCanvas);
    ENGINE_FIELD(minedAmountTextBlueprint);
}

namespace App {

using engine::Ref;
using engine::Vector3;

void MineralInstance::ToggleActive(bool isActive) { BoringUtils::ToggleAll<engine::Renderer>(Sceneling(), isActive); }

void Deposit::OnInitialized() {
    depositManager = GameplayDirector()->GetManager<DepositManager>();
    // Taken before the mound is first scaled; `RefreshProgress` always works from this height, so
    // repeated refreshes don't compound.
    gravelMoundStartScaleY = gravelMound->LocalScale().y;
    minedAmountTextPool = PoolOf<MinedAmountText>(minedAmountTextBlueprint, textEffectCanvas);
    // The message reaches every deposit; `OnRevive` picks out its own.
    ServiceLocator::SubscribeMessage(MessageID::BoringGame::Revive, this, &Deposit::OnRevive);
}

void Deposit::OnDeinitialized() {
    ServiceLocator::UnsubscribeMessage(MessageID::BoringGame::Revive, this, &Deposit::OnRevive);
}

void Deposit::OnObjectDestroyed() {
    if (m_Save) m_Save->IsRegenerating = false; // its countdown ends with this object
}

void Deposit::OnInteract(const InteractiveAction&) {
    ServiceLocator::Get<ViewsManager>()->ShowNestedView(PanelType::BoringDeposit, m_Save);
}

void Deposit::ToggleActive(bool isActive) {
    // Numbers still rising go back first, so a reused deposit doesn't show those of its last use.
    minedAmountTextPool.ReturnAll();
    SetActive(isActive);
    if (isActive) {
        Register();
        GameplayDirector()->Register(Ref<IUpdatableComponent>(this));
    } else {
        Unregister();
        GameplayDirector()->Unregister(Ref<IUpdatableComponent>(this));
    }
}

// Copies the camera's rotation instead of aiming at it, which keeps the texts parallel to the
// screen.
void Deposit::Update(float) { textEffectCanvas->SetRotation(GameplayDirector()->Camera()->Sceneling()->Rotation()); }

void Deposit::SetData(const DepositSavePtr& save) {
    constexpr float Step = BoringGameSettings::CellCoordFactor / 4;
    m_Save = save;
    // Coordinates count quarters of a cell factor: with a factor of 8, the coordinate (3, -2) lies
    // at x 6 and z -4. The position is set before `Synchronize`, which may play the collapse
    // effect there.
    Sceneling()->SetLocalPosition(Vector3{float(save->Coordinate.x), 0, float(save->Coordinate.y)} * Step);
    if (depositManager->miniMap) depositManager->miniMap->CreateDepositIcons(*save);
    Synchronize();
}

void Deposit::Synchronize() {
    // Walks a copy, because `ReleaseMiner` removes entries from `m_Miners`.
    for (const Ref<MinerAgent>& miner : engine::List(m_Miners))
        if (!miner->MinerSave()->HasDeposit()) ReleaseMiner(miner->MinerSave());
    GenerateMinerals();
    RefreshProgress();
    if (m_Save->IsRequiredCollapse()) return CollapseDeposit();
    // A deposit that isn't cooling down is complete here; one that is loses its minerals and
    // miners again and resumes its countdown.
    if (m_Save->CooldownRemaining() <= 0) return;
    ResetDeposit();
    m_Save->RefreshCoolDownRemaining();
    StartCooldownRoutine([this] { RefreshProgress(); });
}

// Returns the old models first, so repeated calls don't pile them up in the slots.
void Deposit::GenerateMinerals() {
    ReleaseMinerals();
    const auto mineral = m_Save->MineralType();
    for (const Ref<engine::Sceneling>& slot : minerals->Children()) {
        const auto model = m_Models.Add(depositManager->GetMineral(mineral->Id()))->Sceneling();
        model->SetParent(slot, false);
        const auto rotation = engine::Quaternion::Euler(engine::Random::InsideUnitSphere() * 180);
        model->SetLocalPose({}, rotation, Vector3::One * mineral->BlueprintScale());
    }
}

// Empties the list as it hands the models over, so a second call can't return them twice.
void Deposit::ReleaseMinerals() { depositManager->ReleaseMinerals(std::exchange(m_Models, {})); }

void Deposit::RefreshProgress() {
    const int cooldown = std::max(1, BoringUtils::Settings().GetCooldownTime(m_Save->Level));
    // While ore can be mined, progress is the share left; during a cooldown it is the share of
    // time passed. So 30 of 120 units, or 45 of 60 still to wait, both give 0.25: minerals at 0.85
    // of full size and the mound at 0.625 of its starting height. The lower bounds of 1 prevent
    // division by zero.
    const float progress = m_Save->CooldownRemaining() < 1
                               ? float(m_Save->RemainingAmount) / float(std::max(1, m_Save->StartingAmount))
                               : float(cooldown - m_Save->CooldownRemaining()) / float(cooldown);
    minerals->SetLocalScale(Vector3::One * (0.2f * progress + 0.8f));
    const Vector3 scale = gravelMound->LocalScale();
    gravelMound->SetLocalScale({scale.x, gravelMoundStartScaleY * 0.5f * (1 + progress), scale.z});
}

void Deposit::MineOre(int value) {
    // A hit of 5 on the last 3 units takes 3, so the amount doesn't drop below zero.
    const int amount = std::min(m_Save->RemainingAmount, value);
    m_Save->MineDeposit(amount, true);
    // The emptying hit shows the collapse in place of a number and the mining sound.
    if (m_Save->RemainingAmount < 1) return CollapseDeposit();
    // The id lets the text find this deposit again and return to its pool.
    minedAmountTextPool.Get()->ExecuteEffect(m_Save->DepositId, amount);
    depositManager->MiningEffect(Position());
    PlayMiningSound();
    RefreshProgress();
    m_Save->Save();
}

void Deposit::PlayMiningSound() const {
    const auto source = FindComponent<engine::AudioSource>();
    const auto clip = depositManager->GetRandomMiningSound();
    if (source && clip) source->PlayOneShot(clip);
}

void Deposit::CollapseDeposit() {
    ReleaseMinerals();
    depositManager->CollapseEffect(Position());
    // Has to precede the countdown, which doesn't start while the save shows less than 1
    // remaining.
    m_Save->CollapseDeposit();
    StartCooldownRoutine([this] { RefreshProgress(); });
    // Miners are let go before they are saved, and listeners hear of the collapse only after both.
    ReleaseMiners();
    BoringUtils::Save().SaveMiners(false);
    ServiceLocator::SendMessage(MessageID::BoringGame::Collapse, m_Save);
}

void Deposit::StartCooldownRoutine(std::function<void()> refresh) {
    if (m_Save->CooldownRemaining() < 1) return;
    // Keeps a single countdown running on this object.
    cooldownRoutine.Stop();
    cooldownRoutine = StartRunlet(m_Save->ConsumeCooldownTime(std::move(refresh)));
}

void Deposit::OnRevive(const engine::Payload& sender, const engine::Payload&) {
    // Matches by identity, so the sender must be the very save object shown here.
    if (sender.As<DepositSaveEntity>().Get() != m_Save.get()) return;
    depositManager->ReviveEffect(Position());
    RefreshProgress();
    GenerateMinerals();
}

// Does nothing if the manager or the miner's agent can't be found; attaching the same miner again
// doesn't list it twice.
void Deposit::AttachMiner(const MinerSavePtr& minerSave) {
    const auto manager = GameplayDirector()->GetManager<BoringGameManager>();
    const Ref<MinerAgent> miner = manager ? manager->FindMiner(minerSave) : Ref<MinerAgent>();
    if (!miner) return;
    m_Miners.AddUnique(miner);
    if (m_Save) miner->AttachToDeposit(m_Save->DepositId);
}

void Deposit::ReleaseMiner(const MinerSavePtr& minerSave) {
    const auto* found = m_Miners.Find([&](const Ref<MinerAgent>& miner) { return miner->MinerSave() == minerSave; });
    if (!found) return;
    // Copied out because `found` points into the list that the next line changes.
    const Ref<MinerAgent> miner = *found;
    m_Miners.Remove(miner);
    miner->ReleaseFromDeposit();
}

void Deposit::ReleaseMiners() {
    // The list is emptied before the loop, so a call back into this deposit can't disturb it.
    for (const Ref<MinerAgent>& miner : std::exchange(m_Miners, {})) miner->ReleaseFromDeposit();
}

// Clears only what stands in the scene; unlike a collapse, it leaves the save alone and sends no
// message.
void Deposit::ResetDeposit() {
    ReleaseMinerals();
    ReleaseMiners();
}

}
