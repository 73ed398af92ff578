/*
 * Pays hacking rewards and runs the selection of rewards that the player earns by watching
 * adverts. A hacking reward is paid at once, and its result dialog offers the same sum again for
 * an advert. In the selection each slot moves through states, and finishing one makes the next
 * ready. A request remembers its slot in currentRewardIndex, and the advert's result then decides
 * whether that slot pays. A won vehicle waits in vehicleReward until the selection closes, while
 * items and weapons are given immediately. Each respawn resets the round.
 */
#include "activities/loot/RewardManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/services/ads/IAdvertisementProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/PlayerRespawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::RewardManager) {
    ENGINE_FIELD(armyRewardChance);
    ENGINE_FIELD(armyVehicles);
    ENGINE_FIELD(fallbackVehicleName);
    // This text and the next are format strings that receive the weapon's localized name as their
    // single argument.
    ENGINE_FIELD(weaponText);
    ENGINE_FIELD(ammoOnlyText);
}

namespace App {

using engine::Random, engine::Ref;

void RewardManager::OnInitialize() {
    playerRespawner = m_GameplayDirector->GetManager<PlayerRespawner>();
    if (playerRespawner) playerRespawner->AfterRespawn.Add(this, [this] { ResetRewardStates(); });
    vehicleSpawner = m_GameplayDirector->GetManager<VehicleSpawner>();
}

void RewardManager::AssignHackingReward(int reward, const std::string& adInGameID) {
    const float bonus =
        AgentExtensions::GetAttributeValuePercentual(m_GameplayDirector->Player(), AttributeType::HackingReward);
    // The bonus is a fraction and the extra is cut to a whole number: 200 with a bonus of 0.25
    // becomes 250.
    reward += int(float(reward) * bonus);
    CollectReward(reward); // so quitting during the dialog does not lose it

    using Context = ResultWithRewardAdsViewContext;
    const auto context = std::make_shared<Context>();
    // With nothing earned there is nothing to double, so the advert is not offered.
    context->IsAllowedAd = context->IsRewardWithoutAd = reward != 0;
    context->CloseButtonText = LocalizationManager::GetLocalizedText(4165);
    context->TitleText = LocalizationManager::GetLocalizedText(4033);
    context->RewardLabelText = LocalizationManager::GetLocalizedText(4034);
    context->RewardText = GetFormatWithSymbol(CurrencyType::GameMoney, reward);
    context->AdInGameID = adInGameID;
    const Ref<Context> open = context.get(); // clearing its callbacks makes the advert pay once
    context->OnAdCompleted = {this, [this, open, reward](AdsShowResultType result, const Context&) {
                                  open->ClearHandle();
                                  // Pays the full sum a second time, so 250 becomes 500 in total.
                                  // An advert that was not completed leaves the first payment
                                  // untouched.
                                  if (result == AdsShowResultType::Completed) CollectReward(reward);
                              }};
    context->OnClose = {this, [this, open](const Context&) {
                            open->ClearHandle();
                            AdsUtils::TryInterstetialAd(m_GameplayDirector);
                        }};
    m_ViewsManager->ShowView(PanelType::ResultWithRewardAds, context);
}

// The message goes out with each payment, so listeners hear of the reward twice when the advert is
// watched.
void RewardManager::CollectReward(int reward) {
    AddGameMoney(reward);
    ServiceLocator::SendMessage(MessageID::Reward::HackingRewardGained, this, reward);
}

void RewardManager::OnSkipFarmingAdResult(AdsShowResultType result) {
    // The handler is removed whatever the result, so a later advert does not reach it.
    if (m_AdvertisementProvider) m_AdvertisementProvider->Result().Remove();
    if (result == AdsShowResultType::Completed) ServiceLocator::SendMessage(MessageID::Farming::AdSkippedWaiting, {});
}

// --- The reward selection

void RewardManager::ResetRewardStates() {
    // A vehicle still waiting from the previous round is dropped here, not spawned.
    vehicleReward = {};
    LoadInitialRewards();
    rewards.Clear();
}

void RewardManager::LoadInitialRewards() {
    // Without a loaded advert no slot can be earned; OnRewardSelectionRefreshRequest opens the
    // slots once adverts have arrived.
    if (GetLoadedAdsCount() == 0) return SetStateForAll(RewardState::Unavailable);
    SetStateForAll(RewardState::Locked);
    // Must follow the locking of all slots, which would overwrite it.
    SetState(FirstReward(), RewardState::Ready);
}

// Slot 0 returns lost items, so the round begins at slot 1 when nothing was lost or there is no
// respawner.
int RewardManager::FirstReward() const { return playerRespawner && playerRespawner->HasLostItems(true, true) ? 0 : 1; }

void RewardManager::SetState(int slot, RewardState state) {
    rewardData.at(size_t(slot)) = state;
    DataChanged.Raise(slot, state);
}

void RewardManager::SetStateForAll(RewardState state) {
    for (int slot = 0; slot < std::ssize(rewardData); ++slot) SetState(slot, state);
}

void RewardManager::OnRewardSelectionActivated() {
    if (m_AdvertisementProvider) m_AdvertisementProvider->Result().Add(this, &RewardManager::OnRewardSelectionAdResult);
}

/// The vehicle comes now: the shop beside his money may lead him past the respawn screen's exit.
void RewardManager::OnRewardSelectionDeactivated() {
    AssignWaitingRewards();
    if (m_AdvertisementProvider) m_AdvertisementProvider->Result().Remove();
}

void RewardManager::OnRewardSelectionRefreshRequest() {
    const int loaded = GetLoadedAdsCount();
    // The loop below starts at FirstReward and would pass over slot 0, which therefore gets its
    // locked state here.
    if (loaded > 0 && FirstReward() > 0 && rewardData[0] == RewardState::Unavailable) SetState(0, RewardState::Locked);
    // Opens at most as many slots as there are adverts, the first as Ready and the rest as Locked.
    // If slots 1 and 2 are unavailable, one advert makes slot 1 Ready and leaves slot 2 as it is;
    // two adverts also turn slot 2 to Locked.
    for (int slot = FirstReward(), changed = 0; slot < std::ssize(rewardData) && changed < loaded; ++slot)
        if (rewardData[size_t(slot)] == RewardState::Unavailable)
            SetState(slot, changed++ == 0 ? RewardState::Ready : RewardState::Locked);
}

void RewardManager::RewardRequest(int slot) {
    // Ignores further requests while the advert for an earlier one is running, so its result
    // cannot be credited to another slot.
    if (currentRewardIndex >= 0 && m_AdvertisementProvider->IsShowingAnyAd()) return;
    if (rewardData.at(size_t(slot)) != RewardState::Ready) return;
    // Falls back to Unavailable, the state from which a refresh can open the slot again.
    if (GetLoadedAdsCount() == 0) return SetState(slot, RewardState::Unavailable);
    // The slot is remembered only if an advert was really started.
    if (ShowRewardedAd()) currentRewardIndex = slot;
}

void RewardManager::OnRewardSelectionAdResult(AdsShowResultType result) {
    const int slot = std::exchange(currentRewardIndex, -1); // an interstitial that ends here earns nothing
    // An advert that was broken off leaves the slot Ready, so the player may try again.
    if (slot < 0 || result != AdsShowResultType::Completed) return;
    SetState(slot, RewardState::Finished);
    if (slot == 0) {
        // Slot 0 becomes Ready only when FirstReward returns 0, and that requires a respawner, so
        // the pointer is set here.
        playerRespawner->ReturnLostItems(true, true);
    } else if (slot == 1) {
        AssignRandomWeapon();
    } else if ((vehicleReward = GetRandomVehicleReward())) {
        // Adds only the name to the list of rewards; the vehicle itself is spawned later by
        // AssignWaitingRewards. If no vehicle could be chosen, the slot is finished without an
        // entry.
        rewards.Add(vehicleReward->Name().empty() ? fallbackVehicleName : vehicleReward->Name());
    }
    // Slots open in sequence, but one that has already paid must not become Ready again.
    if (slot + 1 < std::ssize(rewardData) && rewardData[size_t(slot + 1)] != RewardState::Finished)
        SetState(slot + 1, RewardState::Ready);
}

void RewardManager::AssignRandomWeapon() {
    engine::List<Ref<WeaponSettingsItem>> guns;
    // Candidates are the saved entries marked as guns whose type also has settings, whether or not
    // the player owns them yet.
    for (const auto& gun : m_SaveEntities->playerSave.GunSaveEntitiesManager.Items)
        if (const auto settings = SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(gun->GunType);
            settings && gun->IsGun)
            guns.Add(settings);
    if (guns.IsEmpty()) return;
    const Ref<WeaponSettingsItem> settings = guns[size_t(Random::Range(0, guns.Count()))];
    const Ref<GunSaveEntity> gun = m_SaveEntities->playerSave.GetGunSave(settings->GunType());
    // Read before the flag is set below, because the text depends on whether the weapon was
    // already owned.
    const bool wasBought = gun->Buyed.Value();
    gun->Buyed.SetValue(true);
    // The ammunition is added to what is there: with 10 loaded and 50 in reserve, a clip size of
    // 30 and an initial supply of 90 give 40 and 140.
    gun->Ammo.SetValue(gun->Ammo.Value() + settings->AmmoSettings().ClipSize());
    gun->AmmoReserve.SetValue(gun->AmmoReserve.Value() + settings->AmmoSettings().InitialAmmo());
    gun->Save();
    rewards.Add(engine::Format(wasBought ? ammoOnlyText : weaponText,
                               LocalizationManager::GetLocalizedText(settings->NameID())));
}

Ref<VehicleSettingsItem> RewardManager::GetRandomVehicleReward() const {
    const auto catalogue = SettingsManager::VehicleSettings();
    // An empty list of army vehicles falls through to the sports cars, whatever the chance.
    if (Random::Value() <= armyRewardChance && !armyVehicles.IsEmpty())
        return catalogue->GetSettings(armyVehicles[size_t(Random::Range(0, armyVehicles.Count()))]);
    const auto* cars = catalogue->GetCategoryItems(VehicleCategory::SportCar);
    // Null when the category is absent or empty; the caller then lists no vehicle.
    return cars && !cars->IsEmpty() ? (*cars)[size_t(Random::Range(0, cars->Count()))] : nullptr;
}

void RewardManager::AssignWaitingRewards() {
    // The exchange empties vehicleReward before spawning, so a second call does not spawn the same
    // vehicle again.
    if (const auto settings = std::exchange(vehicleReward, {})) AssignVehicle(*settings);
}

void RewardManager::AssignVehicle(const VehicleSettingsItem& settings) {
    const VehicleType type = settings.Type();
    const bool isHelicopter = type == VehicleType::Helicopter;
    const bool isOnGround = type == VehicleType::Car || type == VehicleType::Tank || type == VehicleType::Mech;
    // Vehicles of other types have no placement rule here, so nothing is spawned for them.
    if (!vehicleSpawner || !(isHelicopter || isOnGround)) return;
    constexpr auto Obstacles =
        LayerMasks::Of({Layers::IgnoreRaycast, Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable});
    // A helicopter asks for a free sphere of twice the radius, and is searched for farther out and
    // in coarser steps than a ground vehicle.
    const float radius = isHelicopter ? 12 : 6, reach = isHelicopter ? 40 : 30, step = isHelicopter ? 3 : 1;
    const Ref<engine::Sceneling> player = m_GameplayDirector->Player()->Sceneling();
    const engine::Vector3 position = PhysicsUtils::GetValidSpherePosition(player->Position(), player->Forward(), radius,
                                                                          radius + 0.5f, reach, 30, Obstacles, step);
    // The callback captures nothing, so it does not depend on this manager when it runs. It may
    // receive no vehicle, hence the check before the spawn reason is set.
    vehicleSpawner->SpawnVehicle(settings.ID(), position, {}, [](const Ref<VehicleComponents>& vehicle) {
        if (vehicle) vehicle->SetSpawnInfo(true, SpawnReason::Reward);
    });
}

}
