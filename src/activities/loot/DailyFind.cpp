#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/DateTime.h"
#include "engine/core/Describe.h"
#include "world/interaction/CollectableItem.h"

namespace App {

/// Beside something that lies about in the city and is worth money: it is there once a day, however often the city is
/// loaded.
class DailyFind final : public GameplayObject {
    ENGINE_TYPE(DailyFind)
private:
    void OnInitialize() override {
        auto& owned = gameplayDirector->Saves()->playerSave.OwnedItemsSaveEntityManager.Entity();
        auto& taken = gameplayDirector->GetManager<OwnedItemsManager>()->OneTimeDonationItemsManager;
        const std::string today = m_ID + engine::DateTime::Today().ToText("@yyyyMMdd", engine::Culture::Fixed);
        for (const std::string& id : engine::List(owned.OwnedItemsSaveData().OneTimeDonationItemsSaveData().IDs()))
            if (id.starts_with(m_ID + "@") && id != today) taken.Remove(id);
        if (taken.Contains(today)) return SetActive(false);
        FindComponent<CollectableItem>()->Collected().Add(
            this, [today, &taken](const engine::Ref<CollectableItem>&) { taken.Add(today); });
    }

    std::string m_ID; ///< of its record
};

}

ENGINE_DESCRIBE(App::DailyFind) { ENGINE_FIELD(m_ID); }
