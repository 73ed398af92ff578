/*
 * Fills the shop rows for weapons, boosters, consumables, exoskeletons, loot boxes, crops and
 * animals. Initialize_Internal picks the preview: a sprite if the product has one, otherwise, for
 * some kinds, a model. Prices, captions and descriptions are then worked out from the settings,
 * the save and the living hero, and a refresh works many of them out anew. Some rules here mirror
 * those of the purchase managers, such as who counts as hurt and what a field of crops costs, and
 * both sides have to agree.
 */
#include "activities/shop/rows/GoodsShopItemControls.h"

#include "activities/farming/FieldsManager.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/WeaponStats.h"
#include "activities/shop/rows/RowTitle.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/time/DateTimeService.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Armor.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/crime/CrimeManager.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::WeaponShopItemControl) { ENGINE_FIELD(m_BottomDescription); }
ENGINE_DESCRIBE(App::BoosterDescriptionControl) {
    ENGINE_FIELD(m_TextDuration);
    ENGINE_FIELD(m_TextDescription);
}
ENGINE_DESCRIBE(App::BoosterShopItemControl) { ENGINE_FIELD(m_BoosterDescriptionControl); }
ENGINE_DESCRIBE(App::ConsumablesShopItemControl) { ENGINE_FIELD(m_BottomDescription); }
ENGINE_DESCRIBE(App::ExoskeletonShopItemControl) { ENGINE_FIELD(m_BottomDescription); }
ENGINE_DESCRIBE(App::LootBoxShopItemControl) { ENGINE_FIELD(m_BottomDescription); }
ENGINE_DESCRIBE(App::FarmingCropShopItemControl) { ENGINE_FIELD(m_BottomDescription); }
ENGINE_DESCRIBE(App::FarmingAnimalShopItemControl) { ENGINE_FIELD(m_BottomDescription); }

namespace App {

void WeaponShopItemControl::Initialize_Internal() {
    // Set first, because SetTexts and the ammunition methods it calls read these settings.
    m_WeaponSettings = Product().Cast<WeaponSettingsItem>();
    if (UseSprite<WeaponSettingsItem>()) LoadBlueprint();
    // Comes after LoadBlueprint, which puts the loading text into the row, so that the title is
    // written last.
    SetTexts();
}

/// He holds his new weapon when the shop closes, but not in the prison's ring, which has no weapon wheel either.
void WeaponShopItemControl::OnPurchaseProcessCompleted(bool result) {
    // The exchange stands last so that a failed purchase doesn't use up m_IsNew. It is cleared
    // before the checks below, so a weapon that can't be equipped now isn't equipped by a later
    // purchase of ammunition. Such a purchase finds it false and leaves the hero's weapon alone.
    if (!result || !IsBought() || !std::exchange(m_IsNew, false)) return;
    const GunType type = m_WeaponSettings->m_GunType;
    const auto hero = m_Setup.gameplayDirector->Player();
    if (SceneHelper::GetActiveSceneType() != SceneType::Game) return;
    // Nothing is put in his hands while he sits in a vehicle, and grenades and bombs are never
    // equipped from here.
    if (!hero || hero->GetVehicle() || IsGrenade(type) || IsBomb(type)) return;
    hero->Weapons()->EquipWeapon(m_WeaponSettings, true);
}

// Covers three cases: an owned melee weapon is just marked as owned, another owned weapon offers
// ammunition, and one not yet bought shows its price and full stats.
void WeaponShopItemControl::SetTexts() {
    SetTopDescription();
    const GunType type = m_WeaponSettings->m_GunType;
    const bool isMelee = GetCategory(type) == WeaponCategory::Melee, isBought = IsBought();
    // Once seen unbought, the weapon stays new through later refreshes. A refresh between the
    // purchase and OnPurchaseProcessCompleted would otherwise lose the fact.
    m_IsNew |= !isBought;
    if (isBought && isMelee) return ShowOwned();
    if (isBought) {
        SetAmmoText();
    } else {
        SetPrice();
        if (m_NumericFont) m_TextButtonText->SetFont(m_NumericFont);
        std::string stats = WeaponStats(*m_WeaponSettings, "\n");
        if (!isMelee) {
            // ShowAmmo writes into the description, which is read back on the next line and then
            // replaced by the stats with the ammunition below them.
            ShowAmmo(m_WeaponSettings->GetTotalInitialAmmo());
            stats += "\n" + m_BottomDescription->GetText();
        }
        m_BottomDescription->SetText(stats);
    }
    // Runs last so that the lock overrides the price or ammunition caption set above.
    if (IsLockedByTutorial()) ShowLocked();
}

/// The tutorial lets the player restock a gun that he owns.
bool WeaponShopItemControl::IsLockedByTutorial() const {
    const GunType type = m_WeaponSettings->m_GunType;
    return (!IsBought() || IsGrenade(type) || IsBomb(type)) && BatchableShopItemControlBase::IsLockedByTutorial();
}

// Turns the row into an offer of ammunition: rounds left, rounds gained, and the price compared
// with the wallet.
void WeaponShopItemControl::SetAmmoText() {
    const AmmoSettings& ammo = m_WeaponSettings->m_AmmoSettings;
    const ShopPriceSettings* authored = ammo.m_Prices.Item(ShopType::Mobile);
    // Ammunition without a price in the mobile shop can't be sold, so the row only says that the
    // weapon is owned.
    if (!authored) return ShowOwned();
    const ShopPriceSettings price =
        App::VendorItem::GetSellPrice(m_Setup.gameplayDirector, *authored, AttributeType::None);
    if (price.currencyType == CurrencyType::GameMoney) HidePriceIcon();
    const int rounds = RoundsLeft();
    // Must come before the text below is built, which reads this line back from the description.
    // With 30 rounds left and 60 in the pack it ends as 30 +60.
    ShowAmmo(rounds);
    const std::string stock =
        engine::Format("{0}\n{1} <color=#f7b342>+{2}</color>", WeaponStats(*m_WeaponSettings, "\n", false),
                       m_BottomDescription->GetText(), ammo.m_ShopAmmo);
    // Or he would take the ammunition for the gun. Of what is thrown he owns what is left.
    const GunType type = m_WeaponSettings->m_GunType;
    // A pistol with 0 rounds is still owned, but with 0 grenades there is nothing to own and the
    // label is left out.
    const bool isOwned = rounds > 0 || !(IsGrenade(type) || IsBomb(type));
    const std::string& owned = ShopFeedback::Text(ShopFeedback::OwnedTextID);
    m_BottomDescription->SetText(isOwned ? engine::Format("<color=#8fe36b>{0}</color>\n{1}", owned, stock) : stock);
    m_TextButtonText->SetText(price.GetFormatWithSymbol());
    CompareWithWallet(price);
}

// Adds the loaded rounds to the reserve: 12 and 48 give 60. The weapon in hand is asked first,
// then the save, which also serves when there is no player. A gun found in neither has 0.
int WeaponShopItemControl::RoundsLeft() const {
    const auto player = m_Setup.gameplayDirector->Player();
    const auto weapons = player ? player->Weapons() : nullptr;
    const auto held = weapons ? weapons->CurrentWeapon().As<IWeapon>() : nullptr; // whose record is older
    if (held && held->GetGunType() == m_WeaponSettings->m_GunType) return held->GetAmmo() + held->GetAmmoReserve();
    for (const auto& gun : m_Setup.gameplayDirector->Saves()->playerSave.GunSaveEntitiesManager.Items)
        if (gun->GunType == m_WeaponSettings->m_GunType) return gun->Ammo.Value() + gun->AmmoReserve.Value();
    return 0;
}

// Used for melee weapons and for guns whose ammunition isn't sold here. The stats replace whatever
// the description held.
void WeaponShopItemControl::ShowOwned() {
    m_BottomDescription->SetText(WeaponStats(*m_WeaponSettings, "\n"));
    SetCaption(ShopFeedback::Text(ShopFeedback::OwnedTextID), false);
}

void WeaponShopItemControl::ShowAmmo(int amount) {
    m_BottomDescription->SetText(engine::Format("{0}: {1}", ShopFeedback::Text(ShopFeedback::AmmoTextID), amount));
}

void BoosterDescriptionControl::Initialize(const std::string& duration, const std::string& description) {
    SetDuration(duration);
    SetDescription(description);
}

void BoosterDescriptionControl::SetDuration(const std::string& text) { m_TextDuration->SetText(text); }
void BoosterDescriptionControl::SetDescription(const std::string& text) { m_TextDescription->SetText(text); }

// The picture starts hidden and is turned on by ShowSprite, so a booster without a sprite shows no
// empty image.
void BoosterShopItemControl::InitializeImage() { m_Image->Sceneling()->SetActive(false); }

void BoosterShopItemControl::Initialize_Internal() {
    if (UseSprite<BoosterSettingItem>()) LoadBlueprint();
}

void BoosterShopItemControl::Refresh_Internal() {
    BatchableShopItemControlBase::Refresh_Internal();
    const BoosterSettingItem& booster = *Product().Cast<BoosterSettingItem>();
    // Worked out again at each refresh, so the remaining time is as old as the last one.
    m_BoosterDescriptionControl->Initialize(GetDuration(booster), GetDescription(booster));
}

/// One of each type runs at a time, the next from when the shop closes. Of the running one the rest counts.
std::string BoosterShopItemControl::GetDuration(const BoosterSettingItem& booster) const {
    constexpr int FromNowTextID = 51051, LeftTextID = 51052;
    constexpr int64_t Minute = engine::TimeSpan::TicksPerMinute;
    const std::string duration = booster.durationSettings.GetFormattedText();
    auto& owned = m_Setup.gameplayDirector->Saves()->playerSave.BoostersSaveEntityManager.Entity();
    bool isWaiting = false;
    for (const auto& record : owned.BoostersSaveData().Boosters()) {
        const auto settings = record->BoosterSettingItem();
        // Records whose settings are gone, and boosters of other types, have no bearing on this
        // one.
        if (!settings || settings->BoosterType() != booster.BoosterType()) continue;
        // Any record of the same type is enough, even with another ID, since the two can't run
        // together.
        isWaiting = true;
        // Only this very booster, already activated, can show its own remaining time.
        if (!record->IsActivated() || record->BoosterID() != booster.BoosterID()) continue;
        const int64_t left = record->ReuseActionSaveData()->TargetTimeStamp() - DateTimeService::UtcNow().ticks;
        if (left <= 0) continue;
        // Rounds up to whole minutes: 90 seconds left show as 2 minutes, exactly 60 as 1. A
        // running booster therefore never shows zero.
        return engine::Format(
            ShopFeedback::Text(LeftTextID),
            TickProvider::GetFormatText((left + Minute - 1) / Minute * Minute, TickFormatType::HoursMinutes));
    }
    // With nothing of its type on record, the booster would start from now and the text says so.
    // Otherwise the bare duration is shown.
    return isWaiting ? duration : engine::Format(ShopFeedback::Text(FromNowTextID), duration);
}

// Generated text lists the effects of the booster; the rest use the text ID from the settings.
std::string BoosterShopItemControl::GetDescription(const BoosterSettingItem& settings) {
    return settings.isAutoGenerateDescription ? settings.Effects("\n\r") : ShopFeedback::Text(settings.descriptionID);
}

/// The hero or one of his dogs, whom the same remedy heals. The menu has nobody to heal.
static bool IsAnybodyHurt(const engine::Ref<PlayerAgent>& player) {
    const auto isHurt = [](const auto& agent) { return agent->IsAlive() && agent->Health()->GetCurrentHealth() < 1; };
    return player &&
           (isHurt(player) || (player->DogManager() && std::ranges::any_of(player->DogManager()->Dogs(), isHurt)));
}

// A wanted star or a hit within the last 8 seconds means a fight: a hit 5 seconds ago counts, one
// 10 seconds ago doesn't. A missing crime manager, player or health counts as peace.
bool ConsumablesShopItemControl::IsInFight(const GameplayDirector& director) {
    constexpr float PeaceAfterHit = 8; // seconds
    const auto player = director.Player();
    const auto police = director.GetManager<CrimeManager>();
    return (police && police->StarCount() > 0) ||
           (player && player->Health() && player->Health()->AttackedRecently(PeaceAfterHit));
}

// Only health and armor are withheld during a fight; other consumables stay on sale.
bool ConsumablesShopItemControl::IsClosedByFight() const {
    const auto type = Product().Cast<ConsumableSettingsItem>()->m_ConsumableItemType;
    return (type == ConsumableItemType::Health || type == ConsumableItemType::Armor) &&
           IsInFight(*m_Setup.gameplayDirector);
}

// Gives the reason why IsBought blocks the row. The fight is tested first in both, so a healthy
// hero in a fight reads about the fight.
int ConsumablesShopItemControl::BoughtTextID() const {
    constexpr int NotNeededTextID = 51036, NotInFightTextID = 76068;
    return IsClosedByFight() ? NotInFightTextID : NotNeededTextID;
}

// Here bought means that the item can't be used now, since a consumable is never owned for good.
// The answer changes with the hero's condition.
bool ConsumablesShopItemControl::IsBought() const {
    const auto& director = m_Setup.gameplayDirector;
    const auto player = director->Player();
    if (IsClosedByFight()) return true;
    switch (Product().Cast<ConsumableSettingsItem>()->m_ConsumableItemType) {
    case ConsumableItemType::Health: return !IsAnybodyHurt(player);
    case ConsumableItemType::Armor: {
        const auto armor = player ? player->Armor() : nullptr;
        // Armor of 1 is full, so 0.5 can still be topped up. Without a live armor component the
        // saved value decides.
        return (armor ? armor->CurrentArmor() : director->Saves()->playerSave.Armor.Value()) == 1;
    }
    // Other consumables can be bought again and again.
    default: return false;
    }
}

void ConsumablesShopItemControl::Initialize_Internal() {
    const auto& remedy = *Product().Cast<ConsumableSettingsItem>();
    // Experience shows the amount gained; the other kinds show their description.
    if (m_BottomDescription)
        m_BottomDescription->SetText(remedy.m_ConsumableItemType == ConsumableItemType::Experience
                                         ? engine::Format("+{0:N0} XP", remedy.m_Amount)
                                         : ShopFeedback::Text(remedy.DescriptionID()));
    if (UseSprite<ConsumableSettingsItem>())
        LoadBlueprint();
    else
        CreateModel(Product().Cast<ConsumableSettingsItem>()->m_TransformSetting);
}

// Only describes the sprite or model here; it is fetched when LoadBlueprint is called later,
// unlike in rows that call it themselves.
void ExoskeletonShopItemControl::Initialize_Internal() {
    m_BottomDescription->SetText(GoodsNote(Product()->TitleID()));
    if (!UseSprite<ExoskeletonSettingsItem>())
        UseModel<ExoskeletonSettingsItem>(Product().Cast<ExoskeletonSettingsItem>()->m_TransformSetting);
}

void ExoskeletonShopItemControl::SetTopDescription() {
    if (m_TextTopDescription)
        m_TextTopDescription->SetText(RowTitle(Product().Cast<ExoskeletonSettingsItem>()->Name(), Product()->ID()));
}

// Called once the model has been placed. Its animator is switched off so that it doesn't play in
// the row.
void ExoskeletonShopItemControl::Configure(engine::Sceneling& model) {
    if (const auto animator = model.FindInChildren<engine::Animator>(true)) animator->SetEnabled(false);
}

// There is no model to fall back on, so a box without a sprite gets no preview.
void LootBoxShopItemControl::Initialize_Internal() {
    if (UseSprite<LootBoxSettingsItem>()) LoadBlueprint();
}

engine::Ref<GrownPlantSettingsItem> FarmingCropShopItemControl::PlantSettings() const {
    return Product().As<GrownPlantSettingsItem>();
}

void FarmingCropShopItemControl::Initialize_Internal() {
    // May be missing in a scene without farmland, which FieldSize allows for.
    m_fieldsManager = ServiceLocator::Get<FieldsManager>(false);
    if (UseSprite<GrownPlantSettingsItem>())
        LoadBlueprint();
    else if (PlantSettings())
        CreateModel(PlantSettings()->transformSetting);
}

// Empty without a farm or an active field. Prices then count one unit, and the count text stays
// blank.
std::optional<int> FarmingCropShopItemControl::FieldSize() const {
    if (!m_fieldsManager || !m_fieldsManager->ActiveField()) return {};
    return m_fieldsManager->ActiveField()->FieldSize();
}

// Shows what the whole field costs. At 50 a plant and a field of 12, the button shows 600 and the
// wallet is compared with 600, while the description still names 50. Without a price the row is
// left unchanged.
void FarmingCropShopItemControl::SetPrice() {
    constexpr int UnitPriceTextID = 20349, YieldTextID = 91019;
    const auto price = GetPriceSettings_Internal();
    if (!price) return;
    PriceSettings total = *price;
    total.quantity *= FieldSize().value_or(1);
    m_TextButtonText->SetText(GetFormatWithSymbol(total.currencyType, total.quantity));
    CompareWithWallet(total);
    // The harvest is scaled by the same size as the cost, so the two can be compared: 80 for each
    // unit on a field of 12 gives 960.
    const int harvest = PlantSettings()->HarvestedFieldReward().Money * FieldSize().value_or(1);
    m_BottomDescription->SetText(engine::Format(ShopFeedback::Text(UnitPriceTextID), price->quantity) + "\n" +
                                 engine::Format(ShopFeedback::Text(YieldTextID), int(PlantSettings()->TimeToGrow()),
                                                GetFormatWithSymbol(CurrencyType::GameMoney, harvest)));
}

std::string FarmingCropShopItemControl::GetCountText() const { return FieldSize() ? std::to_string(*FieldSize()) : ""; }

// Falls back to a model built at once when the breed has no sprite.
void FarmingAnimalShopItemControl::Initialize_Internal() {
    if (UseSprite<BreedAnimalSettingsItem>())
        LoadBlueprint();
    else if (const auto breed = Product().As<BreedAnimalSettingsItem>())
        CreateModel(breed->transformSetting);
}

void FarmingAnimalShopItemControl::Refresh_Internal() {
    constexpr int GoodsTextID = 91040;
    BatchableShopItemControlBase::Refresh_Internal();
    const auto breed = Product().As<BreedAnimalSettingsItem>();
    // Starts empty at each refresh, so the lines for the goods don't pile up.
    std::string text;
    // Goods whose ID isn't found in the settings are skipped, as they have no title to show.
    for (const AnimalGoodsPresetData& goods : breed->Goods().Goods())
        if (const auto kind = SettingsManager::FarmingAnimalsGoodsSettings()->Find(goods.GoodsID()))
            text += engine::Format(ShopFeedback::Text(GoodsTextID), ShopFeedback::Text(kind->TitleID()),
                                   goods.GetIncrementedValue(1, 0));
    m_BottomDescription->SetText(text);
}

}
