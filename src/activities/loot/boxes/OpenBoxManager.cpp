/*
 * Runs the reveal of a loot box from the click to the return to the shop. The state goes from
 * Default to SpawningItems, SpawnItemsDone, CollectDrops and back, and it guards both entries: a
 * start counts only in Default, a confirmation only in SpawnItemsDone. Reveal builds the prizes
 * hidden, shows them in turn and grants them before it allows the confirmation. DespawnPrizes then
 * only clears the stage, so nothing is won or lost by confirming late.
 */
#include "activities/loot/boxes/OpenBoxManager.h"
#include "activities/loot/CollectServices.h"
#include "activities/loot/CollectableLootItem.h"
#include "activities/loot/boxes/LootBox.h"
#include "activities/loot/boxes/LootItemSupport.h"
#include "activities/loot/boxes/LootSpawner.h"
#include "activities/loot/boxes/RatioCameraSettings.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::OpenBoxManager) {
    ENGINE_FIELD(isSpawnEmptyItem);
    ENGINE_FIELD(clickOnBuyDelay);
    ENGINE_FIELD(beforeSpawnItemDelay);
    ENGINE_FIELD(beforeCollectLootItemDelay);
    ENGINE_FIELD(m_RelocateOpenedBoxDelay);
    ENGINE_FIELD(spawnLootItemDelays);
    ENGINE_FIELD(collectLootItemDelays);
    ENGINE_FIELD(cameraSpawningPositionByRation);
    ENGINE_FIELD(lootSpawner);
    ENGINE_FIELD(ratioCameraSettingsProvider);
    ENGINE_FIELD(lootSpawnPositionManager);
}

namespace App {

using engine::RealSeconds, engine::Ref;

// With the default delays 0.5, 0.3, 0.3, 0.3 a fifth prize (index 4) waits 0.5 again, not 0.3. An
// empty list means no wait.
static float DelayAt(const engine::List<float>& delays, int index) {
    return delays.IsEmpty() ? 0 : delays[size_t(index < delays.Count() ? index : 0)];
}

void OpenBoxManager::OnInitialize() {
    ServiceLocator::SubscribeMessage(MessageID::LootSystem::ConfirmClick, this, &OpenBoxManager::OnConfirm);
}

void OpenBoxManager::StartProcess(const engine::List<Ref<LootBox>>& boxes, const Ref<LootBox>& target) {
    if (currentState != ProcesState::Default) return;
    // Set before the runlet starts, so a second click is refused from here on.
    currentState = ProcesState::SpawningItems;
    for (const Ref<LootBox>& box : boxes)
        if (box != target) box->Sceneling()->SetActive(false);
    StartRunlet(Reveal(target));
}

// Holds the box by value because it is used again after the waits. With the default delays the
// first prize shows after 1 + 1 + 1 = 3 seconds; four prizes take another 1.4, and they are
// granted 1 second later, at 5.4.
engine::Runlet OpenBoxManager::Reveal(Ref<LootBox> target) {
    LootRows rows = target->Open();
    // Has to come before the prizes are placed, since the number of rows decides both the odd or
    // even layout and the camera position.
    if (!isSpawnEmptyItem)
        rows.RemoveAll(
            [](const LootTableItem* row) { return row->LootItemSettingsItem()->ItemType() == LootItemType::Nothing; });
    SpawnPrizes(rows);
    co_await RealSeconds(clickOnBuyDelay + m_RelocateOpenedBoxDelay);
    target->Sceneling()->SetPosition(lootSpawnPositionManager->OpenedBoxPosition()->Position());

    const RatioSpawningCameraSettings* placements = ratioCameraSettingsProvider->RatioCameraSettings();
    // Without a placement for this screen the camera object keeps the position it has and is still
    // used.
    if (const auto* placement = placements ? placements->FindCameraPositionByLootCount(rows.Count()) : nullptr)
        cameraSpawningPositionByRation->SetLocalPosition(placement->cameraPosition);
    m_GameplayDirector->CameraManager()->SetLootCamera(cameraSpawningPositionByRation);
    co_await RealSeconds(1);
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::LootConfirm);

    co_await RealSeconds(beforeSpawnItemDelay);
    for (int i = 0; i < looItemSupports.Count(); ++i) {
        looItemSupports[size_t(i)]->Sceneling()->SetActive(true);
        ServiceLocator::SendMessage(MessageID::LootSystem::LootItemSpawn, this, looItemSupports[size_t(i)]);
        co_await RealSeconds(DelayAt(spawnLootItemDelays, i));
    }
    co_await RealSeconds(1);
    // Comes before the state change, so a confirmation can't be accepted while the prizes are
    // still to be granted.
    GrantPrizes(*target);
    currentState = ProcesState::SpawnItemsDone;
    const auto revealed = std::make_shared<RevealedLoot>();
    revealed->Supports = looItemSupports;
    ServiceLocator::SendMessage(MessageID::LootSystem::SpawnLootItemsDone, this, revealed);
}

void OpenBoxManager::SpawnPrizes(const LootRows& rows) {
    for (const LootTableItem* row : rows) {
        const auto position =
            lootSpawnPositionManager->GetFreeSpawnPosition(PositionTypeHelper::GetPositionType(rows.Count()));
        // Must happen before the next turn of the loop, or the next prize would get the same
        // place.
        position->SetOccupy();
        lootSpawner->SpawnLootItem(row->LootItemSettingsItem(), position, false,
                                   [this](const Ref<LootItemSupport>& support) {
                                       // Called within SpawnLootItem, so the list is complete when
                                       // the loop ends. Rows with nothing to show add no support,
                                       // and the list can be shorter than the rows.
                                       looItemSupports.Add(support);
                                       support->Sceneling()->SetActive(false);
                                   });
    }
}

// Works from the supports, not from the drawn rows; a prize that is no ICollectableItem is passed
// over.
void OpenBoxManager::GrantPrizes(const LootBox& box) {
    LootSystemManager::RemoveOwnedBox(box.CurrentLootBoxSaveData, m_GameplayDirector->Saves()->playerSave);
    for (const Ref<LootItemSupport>& support : looItemSupports)
        if (const auto prize = support->CollectableLootItem.As<ICollectableItem>())
            ServiceLocator::Get<CollectServices>()->Collect(prize, true, true);
}

void OpenBoxManager::OnConfirm(const engine::Payload&, const engine::Payload&) {
    // Drops clicks that come during the reveal as well as a second one while the prizes go away.
    if (currentState != ProcesState::SpawnItemsDone) return;
    currentState = ProcesState::CollectDrops;
    StartRunlet(DespawnPrizes());
}

engine::Runlet OpenBoxManager::DespawnPrizes() {
    co_await RealSeconds(beforeCollectLootItemDelay);
    for (int i = 0; i < looItemSupports.Count(); ++i) {
        looItemSupports[size_t(i)]->Despawn();
        co_await RealSeconds(DelayAt(collectLootItemDelays, i));
    }
    // SpawnPrizes only appends, so the list has to be empty before the next reveal.
    looItemSupports.Clear();
    lootSpawnPositionManager->ResetSetting();
    // Set before the message goes out, so that a listener may start the next reveal at once.
    currentState = ProcesState::Default;
    ServiceLocator::SendMessage(MessageID::LootSystem::BackToShop, this);
}

}
