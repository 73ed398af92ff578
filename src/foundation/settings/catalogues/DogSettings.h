#pragma once
#include "engine/assets/Assets.h"
#include "engine/math/Vector.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {
class Blueprint;
}

namespace App {

class GameplayDirector;

/// A cache of texts in the player's language.
class ILanguageChanged {
public:
    virtual ~ILanguageChanged() = default;
    virtual void LanguageChanged() = 0;
};

/// A companion. Health, damage and scale grow with its level from the smallest to the largest value.
class DogSettingsItem final : public SettingsItem, public ILanguageChanged {
    ENGINE_TYPE(DogSettingsItem)
public:
    APP_SETTING(engine::AssetLink<engine::Blueprint>, blueprintRef, BlueprintRef)
    APP_SETTING(int, breedID, BreedID) ///< text
    APP_SETTING(int, price, Price)     ///< game money
    APP_SETTING(float, minHealth, MinHealth, 100)
    APP_SETTING(float, maxHealth, MaxHealth, 1000)
    APP_SETTING(float, walkSpeed, WalkSpeed, 2)
    APP_SETTING(float, runSpeed, RunSpeed, 6)
    APP_SETTING(float, minScale, MinScale, 0.6f)
    APP_SETTING(float, maxScale, MaxScale, 1.2f)
    APP_SETTING(engine::Vector3, shopScale, ShopScale, 550, 550, 550)
    APP_SETTING(engine::Vector3, shopOffset, ShopOffset)
    APP_SETTING(float, attackRange, AttackRange, 1)
    APP_SETTING(float, minDamage, MinDamage, 50)
    APP_SETTING(float, maxDamage, MaxDamage, 100)
    APP_SETTING(bool, isDog, IsDog) ///< the shop lists other companions apart

    const std::string& Breed() const;
    const std::string& GetBreed() const { return Breed(); }
    /// What it costs on this platform.
    int GetPrice(const engine::Ref<GameplayDirector>& director) const;
    void LanguageChanged() override;

private:
    mutable std::string breed;
};

class DogSettings final : public SettingsAsset<DogSettingsItem>, public ILanguageChanged {
    ENGINE_TYPE(DogSettings)
public:
    APP_SETTING(float, reviveTime, ReviveTime, 300) ///< seconds until a dead dog is back
    APP_SETTING(int, reviveFee, ReviveFee, 1000)    ///< game money to have it back at once
    APP_SETTING(int, expPerKill, ExpPerKill)
    APP_SETTING(float, deathPenalty, DeathPenalty, 0.2f) ///< share of its experience that a dying dog loses
    engine::List<int> expTable;                          ///< experience at which each level begins, level 1 first

    int GetLevel(int experience) const;
    int GetMaxLevel() const { return expTable.Count(); }
    /// 0 for levels that there are not.
    int GetRequiredExp(int level) const;
    void LanguageChanged() override;
};

}
