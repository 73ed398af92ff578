#pragma once
#include "engine/core/Map.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class ExoskeletonBase;
class ExoskeletonSettingsItem;

/// Loads exoskeletons and keeps idle ones for the next time they are worn.
class ExoskeletonManager final : public GameplayManager {
    ENGINE_TYPE(ExoskeletonManager)
public:
    struct CacheData {
        ENGINE_RECORD(CacheData)
        std::string ExoskeletonID;
        int CacheMax = 0; ///< instances that may stay alive
    };
    using Item = engine::Ref<ExoskeletonSettingsItem>;
    /// Told with nothing when the template cannot be loaded.
    using Result = std::function<void(const engine::Ref<ExoskeletonBase>&)>;

    /// Takes it out of the cache; nothing when none waits.
    engine::Ref<ExoskeletonBase> GetExoskeletonFromCache(const Item& settings);
    bool IsInCache(const Item& settings) const;
    void CreateWeaponAsync(const Item& settings, Result result);
    void CreateAndGetWeaponAsync(const Item& settings, Result result) {
        CreateWeaponAsync(settings, std::move(result));
    }
    /// Loads inside the call.
    engine::Ref<ExoskeletonBase> CreateWeapon(const Item& settings);

    /// Destroys it if more of its kind are alive than may be.
    void ValidateAndReturnToCache(const engine::Ref<ExoskeletonBase>& exoskeleton);
    void ReturnToCache(const engine::Ref<ExoskeletonBase>& exoskeleton);
    void DestroyExoskeleton(const engine::Ref<ExoskeletonBase>& exoskeleton);
    const CacheData* GetCacheData(std::string_view exoskeletonID) const;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    bool OnGetIsReadyForRun() override { return m_Runlets.Count() == 0; }
    engine::Runlet Load(int id, Item settings, Result result);
    engine::Ref<ExoskeletonBase> Adopt(const engine::Ref<engine::Sceneling>& object, const Item& settings);

    engine::List<CacheData> m_CacheConfig; ///< without an entry no spare instance is kept

    engine::List<engine::Ref<ExoskeletonBase>> m_Cache, m_All;
    engine::Map<int, engine::RunletHandle> m_Runlets; ///< running loads by their number
    engine::Ref<engine::Sceneling> m_CacheParent;
    int m_IdGenerator = 0;
};

}
