#pragma once
#include "engine/core/Map.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class WeaponBase;
class WeaponSettingsItem;
namespace Population {
struct EnemyData;
}

/// Creates every weapon instance of a scene from its settings record, and caches idle ones up to a limit per weapon.
class WeaponsManager final : public GameplayManager {
    ENGINE_TYPE(WeaponsManager)
public:
    using WeaponCallback = std::function<void(const engine::Ref<WeaponBase>&)>;

    struct CacheData {
        ENGINE_RECORD(CacheData)
        std::string WeaponID;
        int CacheMax = 0; ///< an instance that is handed back is destroyed while more than this many are alive
    };

    /// Empty when no idle instance of exactly this record exists.
    engine::Ref<WeaponBase> GetWeaponFromCache(const engine::Ref<WeaponSettingsItem>& settings);
    bool IsInCache(const engine::Ref<WeaponSettingsItem>& settings) const { return CacheIndexOf(settings) >= 0; }
    /// Calls back in a later frame, with an empty reference when the template fails to load.
    void CreateWeaponAsync(const engine::Ref<WeaponSettingsItem>& settings, WeaponCallback done);
    void CreateAndGetWeaponAsync(const engine::Ref<WeaponSettingsItem>& settings, WeaponCallback done) {
        CreateWeaponAsync(settings, std::move(done));
    }
    /// Blocks until the template is loaded.
    engine::Ref<WeaponBase> CreateWeapon(const engine::Ref<WeaponSettingsItem>& settings);
    void ReturnToCache(const engine::Ref<WeaponBase>& weapon);
    /// Caches or destroys it, according to its limit.
    void ValidateAndReturnToCache(const engine::Ref<WeaponBase>& weapon);
    void DestroyWeapon(const engine::Ref<WeaponBase>& weapon);
    /// Null without an entry. Valid until entries are added.
    CacheData* GetCacheData(std::string_view weaponID);
    /// Raises the limits and pre-warms the cache for what these enemies will carry.
    void CreateEnemyWeapons(const engine::List<Population::EnemyData>& people);

    /// Takes a weapon and its ammunition out of the player's saves, and out of his hands.
    void RemoveBoughtWeapon(std::string_view weaponID);
    void RemoveAllBoughtWeapons();

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    bool OnGetIsReadyForRun() override { return m_Runlets.IsEmpty(); }
    engine::Runlet CreateWeapon_Runlet(int id, engine::Ref<WeaponSettingsItem> settings, WeaponCallback done);
    engine::Ref<WeaponBase> Adopt(const engine::Ref<engine::Sceneling>& instance,
                                  const engine::Ref<WeaponSettingsItem>& settings);
    int CacheIndexOf(const engine::Ref<WeaponSettingsItem>& settings) const;

    engine::List<engine::Ref<WeaponBase>> m_Cache;    ///< idle, in the order of their return
    engine::List<engine::Ref<WeaponBase>> m_All;      ///< idle or in use
    engine::Map<int, engine::RunletHandle> m_Runlets; ///< pending creations
    engine::Ref<engine::Sceneling> m_CacheParent;
    int m_IdGenerator = 0;
    engine::List<CacheData> m_CacheConfig;
};

}
