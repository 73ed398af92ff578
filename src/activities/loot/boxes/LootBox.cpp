/*
 * Runs a loot box through its appearance and opening, and sells such boxes in the shop. Spawn and
 * Open merely set currentActionType; OnFrame sees it and starts Act, which plays the effect and
 * moves on to the next state. Spawning ends in Spawned, while Opening leads through Opened to
 * Default. The loot itself is drawn at once in Open and does not wait for the animation.
 * Initialize has to run first, because it creates the generator that Open and OnFrame look for and
 * records the scale and place that later steps restore.
 */
#include "activities/loot/boxes/LootBox.h"
#include "activities/shop/VendorItem.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::LootBoxModel) {
    ENGINE_FIELD(m_Lid);
    ENGINE_FIELD(m_OpenAngle);
    ENGINE_FIELD(m_ShakeDuration);
    ENGINE_FIELD(m_OpenDuration);
}
ENGINE_DESCRIBE(App::LootBox) {
    ENGINE_FIELD(lootBoxID);
    ENGINE_FIELD(model);
    ENGINE_FIELD(rarityType);
    ENGINE_FIELD(cameraShopPosition);
}
ENGINE_DESCRIBE(App::LootBoxShopItem) {
    ENGINE_FIELD(isUseLootBoxSettingsItem);
    ENGINE_FIELD(titleID);
}

namespace App {

void LootBoxModel::Restart() {
    // Stopped first, or an opening still under way would turn the lid again on its next frame.
    StopAllRunlets();
    m_Lid->SetLocalRotation({});
    Sceneling()->SetLocalRotation({});
}

engine::Runlet LootBoxModel::Open() {
    for (float time = 0; time < m_ShakeDuration; time += engine::Time::UnscaledDelta()) {
        // The swing grows from nothing to 7 degrees: halfway through a shake of 0.7 seconds it
        // reaches 3.5 at most. Unscaled time keeps it running while the game's time scale is zero.
        Sceneling()->SetLocalEulerAngles({0, 0, std::sin(time * 45) * 7 * time / m_ShakeDuration});
        co_await engine::NextFrame();
    }
    // The shake can end at any angle, so the box is set upright before the lid moves.
    Sceneling()->SetLocalRotation({});
    for (float left = 1; left > 0; left -= engine::Time::UnscaledDelta() / m_OpenDuration) {
        // The cube makes the lid start fast and settle slowly: at half time left is 0.5, so 1 -
        // 0.125 = 0.875 of 115 degrees, about 100.6, is already done.
        m_Lid->SetLocalEulerAngles({m_OpenAngle * (1 - left * left * left), 0, 0});
        co_await engine::NextFrame();
    }
    // The loop leaves before it shows the full angle, so the end position is set exactly here.
    m_Lid->SetLocalEulerAngles({m_OpenAngle, 0, 0});
}

void LootBox::Initialize(const engine::Ref<GameplayDirector>& director) {
    lootGenerator.emplace(*director->GameConfig());
    // Has to be read before a Restart or an invisible frame shrinks the box to zero, or spawning
    // would restore that zero.
    originalScale = Sceneling()->LocalScale();
    startPosition = Sceneling()->Position();
    LootBoxSettings = SettingsManager::LootBoxSettings()->Find(lootBoxID);
    RarityType = rarityType;
    // Outside the loot scene the box must not stay Invisible, since OnFrame would keep its scale
    // at zero.
    if (SceneHelper::GetActiveSceneType() != SceneType::LootScene) currentActionType = LootBoxActionType::Default;
}

LootRows LootBox::Open() {
    if (!lootGenerator) {
        engine::Log::Error("Is not initialized.");
        return {};
    }
    currentActionType = LootBoxActionType::Opening;
    return lootGenerator->GetLoots(*LootBoxSettings);
}

void LootBox::Active(const engine::Ref<CameraManager>& cameraManager) const {
    cameraManager->SetLootCamera(cameraShopPosition);
}

void LootBox::Restart() {
    Sceneling()->SetActive(true);
    StopAllRunlets();
    // A stopped Act never reaches the line that sets this flag, and without it OnFrame would start
    // no further action.
    isRunletDone = true;
    CleanParticleCache(true);
    Sceneling()->SetLocalScale({});
    Sceneling()->SetPosition(startPosition);
    if (model) model->Restart();
    currentActionType = LootBoxActionType::Restart;
    // Drops the settings of an owned box that ChangeSettings may have put in.
    LootBoxSettings = SettingsManager::LootBoxSettings()->Find(lootBoxID);
}

void LootBox::ChangeSettings(std::shared_ptr<LootBoxSaveData> ownedBox) {
    CurrentLootBoxSaveData = std::move(ownedBox);
    // A box that the catalogue no longer knows opens like the one on display.
    if (const auto settings = SettingsManager::LootBoxSettings()->Find(CurrentLootBoxSaveData->LootBoxID()))
        LootBoxSettings = settings;
}

void LootBox::OnObjectDisabled() {
    CleanParticleCache(true);
    isRunletDone = true;
}

void LootBox::OnFrame(float) {
    using enum LootBoxActionType;
    if (!lootGenerator) return;
    if (currentActionType == Invisible) Sceneling()->SetLocalScale({});
    if (currentActionType == Spawned) CleanParticleCache(false);
    // One action runs at a time. A state set during an effect stays in currentActionType and gets
    // its turn once the flag is back.
    if (isRunletDone && (currentActionType == Opening || currentActionType == Spawning || currentActionType == Opened))
        StartRunlet(Act(currentActionType));
}

engine::Runlet LootBox::Act(LootBoxActionType action) {
    using enum LootBoxActionType;
    isRunletDone = false;
    if (action == Spawning) {
        co_await PlayEffect("spawning", [this] { Sceneling()->SetLocalScale(originalScale); });
    } else {
        if (action == Opening && model) model->PlayOpenAnimation();
        co_await PlayEffect(action == Opening ? "opening" : "opened");
    }
    // Moves on only if nobody changed the state meanwhile: when Open is called during Spawning,
    // Opening stays and plays next instead of being overwritten with Spawned.
    if (currentActionType == action)
        currentActionType = action == Spawning ? Spawned : action == Opening ? Opened : Default;
    isRunletDone = true;
}

engine::Ref<LootBoxSettingsItem> LootBoxShopItem::Settings() const {
    return SettingsManager::LootBoxSettings()->Find(FindComponent<LootBox>()->LootBoxID());
}

void LootBoxShopItem::Initialize() {
    itemName = isUseLootBoxSettingsItem ? Settings()->Title() : LocalizationManager::GetLocalizedText(titleID);
    if (const ShopPriceSettings* listed =
            isUseLootBoxSettingsItem ? Settings()->Prices().Item(ShopType::Default) : nullptr)
        price = VendorItem::GetSellPrice(gameplayDirector, *listed, AttributeType::None).Quantity();
}

bool LootBoxShopItem::BuyItem() {
    PlayerSaveEntity& player = gameplayDirector->Saves()->playerSave;
    const auto box = Settings();
    // Payment comes first, so a refused purchase leaves the player's boxes untouched.
    if (!CurrencyManager::TryBuy(player, price, CurrencyType::GameMoney, box->ID())) return false;
    LootSystemManager::Add(std::make_shared<LootBoxSaveData>(box->ID(), box->Rarity()), player, true);
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                LocalizationManager::Instance().GetColoredText(box->Title(), {0, 1, 0}));
    return true;
}

}
