/*
 * Handles the hero's contact with a pickup: it finds the item on the touched collider's object,
 * gives the feedback for its kind, and books it with the collect services. Listeners and the item
 * itself are told last.
 */
#include "world/player/ItemsCollector.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/wallet/ICollectServices.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/interaction/CollectableItems.h"
#include "world/weapons/CollectableGunLoad.h"

ENGINE_DESCRIBE(App::ItemsCollector) {
    ENGINE_FIELD(healAudioSource);
    ENGINE_FIELD(collectArmorAudioSource);
    ENGINE_FIELD(collectGun);
}

namespace App {

void ItemsCollector::OnInitialize(const engine::Ref<Agent>&) {
    // Without these services OnTriggerEnter leaves items untouched.
    collectServices = gameplayDirector->GetManager<ICollectServices>();
}

void ItemsCollector::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    const auto item = other->Sceneling()->FindComponent<CollectableItem>();
    // The hero has several colliders: an item collected by one is inactive when the next one reports it.
    if (!isInitialized || !item || !item->Sceneling()->IsActive() || !collectServices) return;
    // Money advances the achievement by 1 per pickup, whatever its amount; the other kinds listed
    // only play a sound. Items of further kinds are still collected, silently.
    if (item.Is<CollectableMoney>())
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::steal_money, 1);
    else if (item.Is<CollectableArmorItem>())
        PlaySafe(collectArmorAudioSource);
    else if (item.Is<CollectableHealBoxItem>())
        PlaySafe(healAudioSource);
    else if (item.Is<CollectableGunLoad>())
        PlaySafe(collectGun);
    item->Collect();
    collectServices->Collect(item.As<ICollectableItem>(), true, true);
    // Raised after the booking, so listeners find the item already counted, and before OnPickedUp,
    // so they see it before it reacts to being taken.
    OnItemCollected.Raise(item);
    item->OnPickedUp();
}

}
