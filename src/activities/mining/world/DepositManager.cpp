/*
 * Keeps the deposits of the mine in step with their save records and the miners assigned to them.
 * Records are made first and become deposits in the scene when a pooled one is given its record.
 * Changes of miners are collected in two lists relative to the selected deposit and take effect
 * together in AssignSelectedMiners, so a deposit has to be selected before any miner is marked.
 * Effects, mineral models and mining sounds are prepared at initialization and handed out from
 * here.
 */
#include "activities/mining/world/DepositManager.h"
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/BoringManagerView.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"

ENGINE_DESCRIBE(App::DepositManager) {
    ENGINE_FIELD(depositFullMessage);
    ENGINE_FIELD(depositBlueprint);
    ENGINE_FIELD(excavationEffectBlueprint);
    ENGINE_FIELD(miningEffectBlueprint);
    ENGINE_FIELD(collapseEffectBlueprint);
    ENGINE_FIELD(reviveEffectBlueprint);
}

namespace App {

using engine::Ref;

void DepositManager::OnInitialize() {
    miniMap = ServiceLocator::Get<BoringMiniMap>(false);
    for (const auto& clip : BoringUtils::Settings().MiningClipsRefecenes()) miningSoundHandles.Add(clip.Load());
    // Instantiates a deposit only when the pool asks for a new one. The deposit is initialized
    // here but has no save record until GenerateDeposit calls SetData.
    depositPool = GenericPool<Deposit>([this] {
        const auto deposit = depositBlueprint->Instantiate(Sceneling())->FindComponent<Deposit>();
        deposit->Initialize(m_GameplayDirector);
        return deposit;
    });
    // The blueprints are told apart only by their place in this list, which is not the order of
    // the fields.
    m_Effects.Create({miningEffectBlueprint, excavationEffectBlueprint, collapseEffectBlueprint, reviveEffectBlueprint},
                     Sceneling());
    for (const engine::Held<MineralType>& mineral : BoringUtils::Settings().AllMinerals()) {
        mineral->LoadIcon();
        // The mineral is captured by value, so the handle stays valid for the pool after the loop
        // ends. A model gets its random look once, at creation, and its type id tells
        // ReleaseMinerals which pool it belongs to.
        mineralPools[mineral->Id()] = GenericPool<MineralInstance>([mineral] {
            const auto model = mineral->RandomBlueprint().Load()->Instantiate()->FindComponent<MineralInstance>();
            model->mineralTypeId = mineral->Id();
            return model;
        });
    }
}

void DepositManager::OnDeinitialize() {
    for (auto& entry : mineralPools)
        entry.second.ReleasePool([](const Ref<MineralInstance>& model) { model->Sceneling()->Destroy(); });
    // Pairs with LoadIcon in OnInitialize.
    for (const auto& mineral : BoringUtils::Settings().AllMinerals()) mineral->ReleaseIcon();
    miningSoundHandles.Clear();
}

// Searches active deposits only and skips those that have no record yet. Returns an empty
// reference for an unknown id.
Ref<Deposit> DepositManager::FindDepositById(int id) const {
    return depositPool.FindActive(
        [&](const Deposit& deposit) { return deposit.DepositSave() && deposit.DepositSave()->DepositId == id; });
}

engine::Vector3 DepositManager::GetDepositPosition(int id) const {
    const auto deposit = FindDepositById(id);
    return deposit ? deposit->Position() : engine::Vector3();
}

int DepositManager::GetMinerCount(int id) const {
    const auto deposit = FindDepositById(id);
    return deposit ? deposit->activeMiners().Count() : 0;
}

// Creates and saves the record only; GenerateDeposit has to be called with it before a deposit
// appears in the scene. The amount is passed twice, so both values start out equal.
DepositSavePtr DepositManager::SaveRandomDeposit(const BoringGame::CellData& cell) {
    const auto [mineral, amount] = BoringUtils::Settings().GetRandomMineral(0);
    const DepositSavePtr save = BoringUtils::Save().GetNewDepositSave(GetNewDepositId());
    save->Initialise(mineral, amount, amount, GetRandomDepositCoordinates(cell));
    SaveDeposits();
    return save;
}

void DepositManager::LoadDeposits() {
    for (const DepositSavePtr& save : BoringUtils::Save().DepositSaves) GenerateDeposit(save);
}

void DepositManager::SaveDeposits() const { BoringUtils::Save().SaveDeposits(); }

// Takes the lowest free id, so gaps are filled again: with 0, 1 and 3 taken it returns 2.
int DepositManager::GetNewDepositId() {
    const auto isTaken = [](int id) {
        return BoringUtils::Save().DepositSaves.Find([&](const auto& save) { return save->DepositId == id; });
    };
    int id = 0;
    while (isTaken(id)) ++id;
    return id;
}

// A cell spans four deposit coordinates, and the offset is -1, 0 or 1. Cell 3 gives 11 to 13 and
// cell 4 gives 15 to 17, so neighbouring cells cannot produce the same spot.
BoringCoordinate DepositManager::GetRandomDepositCoordinates(const BoringGame::CellData& cell) {
    return {cell.coordinate.x * 4 + engine::Random::Range(-1, 2), cell.coordinate.y * 4 + engine::Random::Range(-1, 2)};
}

void DepositManager::ResetAllDeposits() {
    // Has to run before ReturnAll, because Deposits() lists just the active ones.
    for (const Ref<Deposit>& deposit : Deposits()) deposit->ResetDeposit();
    depositPool.ReturnAll();
    if (miniMap) miniMap->ReleaseAllIcons<DepositIconInstance>();
    BoringUtils::Save().DeleteDeposits();
    selectedDeposit = {};
    const auto view = ServiceLocator::Get<ViewsManager>()->GetView(PanelType::BoringManager).As<BoringManagerView>();
    // -1 stands for no selection; RefreshAssignButton accepts ids from 0 up.
    if (view) view->selectedDepositId.SetValue(-1);
}

bool DepositManager::WorksSelectedDeposit(const MinerSavePtr& miner) const {
    return miner->DepositId == selectedDeposit->DepositSave()->DepositId;
}

// Marking a miner who already works here just cancels his pending release. That way a miner is not
// in both lists, and marking and unmarking him leaves no change behind.
void DepositManager::AddMinerToAssign(const MinerSavePtr& miner) {
    if (WorksSelectedDeposit(miner))
        minersToRelease.Remove(miner);
    else
        minersToAssign.AddUnique(miner);
}

void DepositManager::RemoveMinerToAssign(const MinerSavePtr& miner) {
    if (WorksSelectedDeposit(miner))
        minersToRelease.AddUnique(miner);
    else
        minersToAssign.Remove(miner);
}

void DepositManager::AssignSelectedMiners() {
    if (!selectedDeposit || !AssignmentHasChanged()) return;
    // Raised while the two lists are still filled. OnMinersReasigned comes after they are cleared
    // and the miners saved, so its listeners find no pending change.
    BeforeMinersReasigned.Raise();
    for (const MinerSavePtr& miner : minersToRelease) selectedDeposit->ReleaseMiner(miner);
    for (const MinerSavePtr& miner : minersToAssign) {
        // A miner from another deposit is released there first, looked up by the id he still
        // carries, so that two deposits do not both hold him.
        if (const auto previous = FindDepositById(miner->DepositId)) previous->ReleaseMiner(miner);
        selectedDeposit->AttachMiner(miner);
    }
    ClearAssignmentHashSets();
    BoringUtils::Save().SaveMiners(false);
    m_GameplayDirector->GetManager<BoringGameManager>()->PlayAssignSound();
    OnMinersReasigned.Raise();
}

void DepositManager::AssignMinerDirectly(const MinerSavePtr& miner) {
    AddMinerToAssign(miner);
    AssignSelectedMiners();
}

void DepositManager::RemoveMinerDirectly(const MinerSavePtr& miner) {
    RemoveMinerToAssign(miner);
    AssignSelectedMiners();
}

bool DepositManager::DepositIsFull() {
    // Counts as if the pending changes were confirmed: 3 at work, 2 to assign and 1 to release
    // make 4.
    const int count = selectedDeposit->activeMiners().Count() + minersToAssign.Count() - minersToRelease.Count();
    if (count < BoringGameSettings::MaxMinersPerDeposit) return false;
    BoringUtils::ShowText(this, depositFullMessage);
    return true;
}

void DepositManager::ClearAssignmentHashSets() {
    minersToAssign.Clear();
    minersToRelease.Clear();
}

// Changes the tint only; AssignSelectedMiners does its own check for pending changes.
void DepositManager::RefreshAssignButton(const Ref<engine::Image>& image, int minerControlItemsCount,
                                         int selectedMineId) const {
    const float shade = AssignmentHasChanged() && minerControlItemsCount > 0 && selectedMineId >= 0 ? 1 : 0.5f;
    image->SetColor({shade, shade, shade, 1});
}

void DepositManager::ReleaseMinerals(const engine::List<Ref<MineralInstance>>& models) {
    for (const Ref<MineralInstance>& model : models) {
        if (!model) continue;
        // Brings the model back under this manager, since it may hang under another parent by now.
        model->Sceneling()->SetParent(Sceneling(), false);
        mineralPools.at(model->mineralTypeId).Return(model);
    }
}

engine::Held<engine::AudioClip> DepositManager::GetRandomMiningSound() {
    const int count = miningSoundHandles.Count();
    if (count == 0) return {};
    // A step of 1 to count - 1 cannot land on the same clip: with 5 clips, last 3 and step 4, the
    // next is 7 % 5 = 2. A single clip gives index 0 each time.
    m_LastSound = (m_LastSound + engine::Random::Range(1, count)) % count;
    return miningSoundHandles[size_t(m_LastSound)];
}

}
