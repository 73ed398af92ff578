/*
 * A single table, APP_GLOBAL_SETTINGS, is expanded twice: first to forward-declare the classes,
 * then to generate a path constant and an accessor for each row. An accessor passes its own static
 * slot to GetSettings, which returns what the slot holds or fills it through LoadKeyloadSettings,
 * where a failure is logged. VendorProductProviders walks the catalogues that sell products by
 * index and asks SettingsManager for each in turn. A new row is enough for a new accessor, but
 * shops find its products only when the walk is extended too.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/settings/GameTitle.h"

/// X(accessor, class, address constant, file in Assets/Settings)
#define APP_GLOBAL_SETTINGS(X)                                                                                      \
    X(GameSettings, GameSettings, GameSettingsPath, "GameSettings")                                                 \
    X(QuestSettings, QuestSettings, QuestSettingsPath, "QuestSettings")                                             \
    X(QuestProviderSettings, QuestProviderSettings, QuestProviderSettingsPath, "QuestProviderSettings")             \
    X(FurnitureSettings, FurnitureSettings, FurnitureSettingsPath, "FurnitureSettings")                             \
    X(HouseSettings, HouseSettings, HouseSettingsPath, "HouseSettings")                                             \
    X(LootItemsSettings, LootItemsSettingsAsset, LootItemsSettingsPath, "LootItemsSettings")                        \
    X(LootTablesSettings, LootTablesSettingsAsset, LootTablesSettingsPath, "LootTablesSettings")                    \
    X(LootBoxSettings, LootBoxSettingsAsset, LootBoxSettingsPath, "LootBoxSettings")                                \
    X(SkillSettings, SkillSettings, SkillSettingsPath, "SkillSettings")                                             \
    X(AbilitySettings, AbilitySettings, AbilitySettingsPath, "AbilitySettings")                                     \
    X(BoosterSettings, BoosterSettings, BoosterSettingsPath, "BoosterSettings")                                     \
    X(CurrencySettings, CurrencySettings, CurrencySettingsPath, "CurrencySettings")                                 \
    X(AchievementSettings, AchievementSettings, AchievementsSettingsPath, "AchievementSettings")                    \
    X(BuildShopSettings, BuildShopSettings, BuildShopSettingsPath, "BuildShopSettings")                             \
    X(GameEventItemsSetting, GameEventItemsSettingsAsset, GameEventSettings, "GameEventSettings")                   \
    X(DogSettings, DogSettings, DogSettingsPath, "DogSettings")                                                     \
    X(AirTracksGlobalSettings, AirTracksGlobalSettings, AirTracksGlobalSettingsPath, "AirTracksGlobalSettings")     \
    X(InvestmentSettings, InvestmentSettings, InvestmentSettingsPath, "InvestmentSettings")                         \
    X(SearchingTreasureGameSettings, SearchingTreasureGameSettings, SearchingTreasureSettingsPath,                  \
      "SearchingTreasureSettings")                                                                                  \
    X(MarketingSettings, MarketingSettings, MarketingSettingsPath, "MarketingSettings")                             \
    X(RewardsSettings, RewardsSettings, RewardsSettingsPath, "RewardsSettings")                                     \
    X(InteractiveActionSettings, InteractiveActionSettings, InteractiveActionSettingsPath,                          \
      "InteractiveActionSettings")                                                                                  \
    X(WeaponSettings, WeaponSettings, WeaponSettingsPath, "WeaponSettings")                                         \
    X(ExoskeletonSettings, ExoskeletonSettings, ExoskeletonSettingsPath, "ExoskeletonSettings")                     \
    X(BossSettings, BossSettings, BossSettingsPath, "BossSettings")                                                 \
    X(PremiumShopItemSettings, PremiumShopItemSettings, PremiumShopItemSettingsPath, "PremiumShopItemSettings")     \
    X(ShopItemsSettings, ShopItemsSettings, ShopItemsSettingsPath, "ShopItemsSettings")                             \
    X(SoundSettings, SoundSettings, SoundSettingsPath, "SoundSettings")                                             \
    X(ConsumableSettings, ConsumableSettings, ConsumableSettingsPath, "ConsumableSettings")                         \
    X(PrisonFightSettings, PrisonFightSettings, PrisonFightSettingsPath, "PrisonFightSettings")                     \
    X(SceneSettings, SceneSettings, SceneSettingsPath, "SceneSettings")                                             \
    X(WingsuitGlobalSettings, WingsuitGlobalSettings, WingsuitGlobalSettingsPath, "WingsuitGlobalSettings")         \
    X(GlideSettings, GlideSettings, GlideSettingsPath, "GlideSettings")                                             \
    X(AerialMinigamesSettings, AerialMinigamesSettings, AerialMinigamesSettingsPath, "AerialMinigamesSettings")     \
    X(FastFoodDeliverySettings, FastFoodDeliverySettings, FastFoodDeliverySettingsPath, "FastFoodDeliverySettings") \
    X(EnemySettings, EnemySettings, EnemySettingsPath, "EnemySettings")                                             \
    X(HeroSettings, HeroSettings, HeroSettingsPath, "HeroSettings")                                                 \
    X(FarmingSettings, FarmingSettings, FarmingSettingsPath, "FarmingSettings")                                     \
    X(FarmingPlantsSettings, GrownPlantSettings, FarmingPlantsSettingsPath, "FarmingPlantSettings")                 \
    X(FarmingAnimalsSettings, BreedAnimalSettings, FarmingAnimalsSettingsPath, "FarmingAnimalsSettings")            \
    X(FarmingAnimalsGoodsSettings, AnimalGoodsSettings, FarmingAnimalsGoodsSettingsPath,                            \
      "FarmingAnimalsGoodsSettings")                                                                                \
    X(FarmingShopItemsSettings, ShopItemsSettings, FarmingShopItemsSettingsPath, "FarmingShopItemsSettings")        \
    X(TutorialViewsSettings, TutorialViewSettings, TutorialViewSettingsPath, "TutorialViewsSettings")               \
    X(MotorSoundSettings, MotorSoundSettings, MotorSoundSettingsPath, "MotorSoundSettings")                         \
    X(GamePromoSettings, GamePromoSettings, GamePromoSettingsPath, "GamePromoSettings")                             \
    X(BoringGameSettings, BoringGameSettings, BoringGameSettingsPath, "BoringGameSettings")                         \
    X(ProgressTrackerSettings, ProgressTrackerSettings, ProgressTrackerSettingsPath, "ProgressTrackerSettings")     \
    X(DailyRewardsSettings, DailyRewardsSettings, DailyRewardsSettingsPath, "DailyRewardsSettings")                 \
    X(ChallengeSettings, ChallengeSettings, ChallengeSettingsPath, "ChallengeSettings")                             \
    X(PromoCodeSettings, PromoCodeSettings, PromoCodeSettingsPath, "PromoCodeSettings")                             \
    X(AIShoutsSettings, AIShoutsSettings, AIShoutsSettingsPath, "AIShoutsSettings")                                 \
    X(AdsInGameSettings, AdsInGameSettings, AdsInGameSettingsPath, "AdsInGameSettings")                             \
    X(AIBehaviourSettings, AIBehaviourSettings, AIBehaviourSettingsPath, "AIBehaviourSettings")                     \
    X(AIDialogSettings, AIDialogSettings, AIDialogsSettingsPath, "AIDialogSettings")

namespace App {

// Uses only the class column, so that this header needs none of the catalogue headers.
// ShopItemsSettings stands in two rows and is declared twice, which the language allows. The macro
// is undefined afterwards because the same name gets another body inside SettingsManager.
#define APP_SETTINGS(accessor, Type, path, file) class Type;
APP_GLOBAL_SETTINGS(APP_SETTINGS)
#undef APP_SETTINGS
class CharacterClothingSettingsProvider;
class IVendorProductItemsProvider;
// Declared by hand because the vehicle catalogue has no row in the table: it has two addresses and
// its own loading function.
class VehicleSettings;

/// All catalogues that shops sell from, in the order in which products are looked up. A walk loads each when it gets
/// there.
struct VendorProductProviders {
    // The least that a range-based for loop needs: dereference, increment and comparison. It holds
    // an index and no catalogue, so making, moving or comparing a walker loads nothing.
    struct Walker {
        int index;
        // Each dereference asks the accessor again. Keep the result in a variable and test it
        // before use, since one failed catalogue does not end the walk.
        engine::Ref<IVendorProductItemsProvider> operator*() const; ///< nothing when it cannot be loaded
        Walker& operator++() {
            ++index;
            return *this;
        }
        // Compares the index. The language derives the != that ends the loop from this operator.
        friend bool operator==(Walker, Walker) = default;
    };
    Walker begin() const { return {0}; }
    // One past index 9, the last that the walker serves, and it must change together with the
    // cases in operator*. With 9 the achievements would be left out; with 11 they would come
    // twice, because higher indices fall to the default case.
    Walker end() const { return {10}; }
};

/// The global catalogues, each loaded when it is first asked for and kept for the rest of the run. To use one, include
/// its own header too: `SettingsManager::WeaponSettings()->Find(id)`.
class SettingsManager {
public:
// The accessor is a template so that its body is compiled only where it is called; until then the
// class may stay incomplete. App:: is needed because many accessors bear the name of their class
// and hide it in here. The slot is allocated and never deleted, so no destructor runs on it at
// exit, when other things it relies on may be gone. Each T has a slot of its own, so naming
// another T than the default loads separately.
#define APP_SETTINGS(accessor, Type, path, file)                          \
    static constexpr const char* path = "Assets/Settings/" file ".asset"; \
    template <class T = App::Type>                                        \
    static engine::Ref<T> accessor() {                                    \
        static auto& slot = *new engine::Held<T>;                         \
        return GetSettings(slot, path);                                   \
    }
    // The row for WeaponSettings, for example, becomes the constant WeaponSettingsPath with the
    // value Assets/Settings/WeaponSettings.asset, and the function WeaponSettings(). The path is
    // joined from neighbouring string literals, so the file column must be a literal. Accessor and
    // constant names share this class and must not clash.
    APP_GLOBAL_SETTINGS(APP_SETTINGS)
#undef APP_SETTINGS
    static constexpr const char* VehicleSettingsPath = "Assets/Settings/VehicleSettings.asset";
    static constexpr const char* VehicleSettingsSwitchPath = "Assets/Settings/VehicleSettingsSwitch.asset";
    // This address and the next have no accessor here. Code that wants such an asset can pass the
    // address to GetSettings with a slot of its own, or to LoadKeyloadSettings to hold the result
    // itself.
    static constexpr const char* TimeEventSettingsPath = "Assets/Settings/TimeEventSettings.asset";
    static constexpr const char* ProgressTrackRewardsPath = "Assets/Settings/ProgressTrackRewards.asset";

    // The return type needs App:: because inside this class the plain name means the function.
    static engine::Ref<App::VehicleSettings> VehicleSettings() { return GetVehicleSettings(); }
    static engine::Ref<App::VehicleSettings> GetVehicleSettings();

    /// Loads on first use; a failed load is retried, and logged again, at the next.
    template <class T>
    static engine::Ref<T> GetSettings(engine::Held<T>& slot, std::string_view path) {
        // The slot is the cache, not the path: two slots with the same path each make their own
        // load call, and a slot that is already filled ignores the path. Nothing is locked, so
        // first calls on the same slot must not run at the same time.
        if (!slot) slot = LoadKeyloadSettings<T>(path);
        // Empty after a failed load, so callers that can do without the catalogue test the result,
        // as RiseOnLanguageChanged does.
        return slot;
    }
    /// Loads inside the call and keeps nothing.
    template <class T>
    static engine::Held<T> LoadKeyloadSettings(std::string_view assetPath) {
        const engine::Held<T> settings = engine::Assets::Load<T>(assetPath);
        // T must be a complete class here, so a caller that forgot the catalogue's own header gets
        // a compile error. A failed load does not throw at this point: the empty holder is
        // returned, the slot stays empty, and that is what makes the next call try again.
        if (!settings) LogInvalid(T::StaticType().Name(), assetPath);
        return settings;
    }

    // Costs nothing by itself, as the returned object has no state. A search that stops at the
    // first match leaves the later catalogues unloaded.
    static VendorProductProviders GetAllVendorProductProviders() { return {}; }
    /// For caches of texts in the player's language.
    static void RiseOnLanguageChanged();

    /// Chooses what differs between titles; only the first call counts.
    static void Initialize(GameTitle title);
    /// The clothes of the title; nothing before `Initialize`.
    static const App::CharacterClothingSettingsProvider* CharacterClothingSettingsProvider() {
        // The object belongs to SettingsManager; callers may keep the pointer but must not delete
        // it.
        return s_ClothingProvider;
    }

private:
    // Defined in the source file, so that the loading templates here do not need the log's header.
    static void LogInvalid(const std::string& type, std::string_view path);

    static const App::CharacterClothingSettingsProvider* s_ClothingProvider;
};

}
