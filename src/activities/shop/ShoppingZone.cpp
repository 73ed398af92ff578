/*
 * Watches whether the player stands in a shop's trigger and turns the interact button into a
 * message that asks for the shop's screen, or into a notice when the shop is locked. The base
 * class holds that flow, and derived zones supply the message names and the panel type. The skate
 * zone also sells: it takes the money and then spawns the skate at one of its descendants.
 */
#include "activities/shop/ShoppingZone.h"

#include "activities/shop/GunSliderControl.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/world/AbstractShopItem.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/interaction/ILockable.h"
#include "world/player/PlayerActionZone.h"
#include "world/population/VehicleSpawner.h"

ENGINE_DESCRIBE(App::ShoppingZoneBase) {}
ENGINE_DESCRIBE(App::ShoppingZone) {
    ENGINE_FIELD(m_PlayerActionZone);
    ENGINE_FIELD(sliderControl);
}
ENGINE_DESCRIBE(App::SkateShoppingZone) {}

namespace App {

using engine::Ref;

void ShoppingZoneBase::OnInitialize() {
    m_input = ServiceLocator::GetInput();
    m_LockableShop = FindInParents<ILockable>(true);
}

// Called repeatedly while something is inside, so the state is read before it is marked: the
// entered message goes out only on the change from outside to inside.
void ShoppingZoneBase::OnTriggerStay(const Ref<engine::Collider>& other) {
    if (other->Sceneling()->Tag() != Tags::Player) return;
    const bool wasIn = IsPlayerIn();
    playerTrigger.MarkTrigger(other);
    if (!wasIn) ServiceLocator::SendMessage(GetEnteredMessageID(), this, this);
}

void ShoppingZoneBase::Update(float deltaTime) {
    constexpr int DefaultLockTextID = 4201;
    // A press counts only while no menu is shown, so the button cannot open the shop on top of
    // another screen.
    if (IsPlayerIn() && m_input->Interact.GetButtonDown() && !IsMenuShown()) {
        if (m_LockableShop && m_LockableShop->LockType() == LockType::LockShowMessage) {
            // A lock without its own text gives 0, which selects the default text 4201.
            const int textID = m_LockableShop->LockMessageID();
            ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                        ShopFeedback::Text(textID ? textID : DefaultLockTextID));
        } else {
            ServiceLocator::SendMessage(GetShoppingMessageID(), this);
        }
    }
    // Runs each update, whether or not the player is inside or the shop is locked.
    OnUpdate(deltaTime);
}

engine::Name ShoppingZone::GetEnteredMessageID() const { return MessageID::Shop::ShopZoneEntered; }
engine::Name ShoppingZone::GetShoppingMessageID() const { return MessageID::InputSignal::GunShopClicked; }
PanelType ShoppingZone::GetPanelType() const { return PanelType::GunShop; }
PanelType SkateShoppingZone::GetPanelType() const { return PanelType::SkateShop; }
engine::Name SkateShoppingZone::GetShoppingMessageID() const { return MessageID::InputSignal::SkateShopClicked; }

// Adds a parent before its children, at any depth. An inactive child is skipped with its whole
// subtree, so switching off one object removes all the points below it.
static void AddActiveDescendants(const engine::Sceneling& object, engine::List<Ref<engine::Sceneling>>& found) {
    for (const auto& child : object.Children())
        if (child->IsActiveSelf()) AddActiveDescendants(*found.Add(child), found);
}

void SkateShoppingZone::OnInitialize() {
    // The base step fetches the input and the lock that Update uses, so it must not be dropped
    // from this override.
    ShoppingZone::OnInitialize();
    // Keeps a repeated initialization from listing the points twice.
    spawnpoints.Clear();
    AddActiveDescendants(*Sceneling(), spawnpoints);
    engine::List<Ref<SkateShopItem>> skates;
    // The slider must be assigned for a skate zone, as it is used here without a check.
    sliderControl->Sceneling()->FindAllInChildren(skates, true);
    for (const auto& skate : skates) skate->Initialize(Ref(this));
}

// Without any active descendants the zone's own object serves as the point, so the result can
// always be used for a position and rotation.
Ref<engine::Sceneling> SkateShoppingZone::GetSpawnPoint() const {
    const engine::LayerMask blockers{3072}; // layers 10 and 11
    if (spawnpoints.IsEmpty()) return Sceneling();
    // Points are tried in hierarchy order, so the earlier ones are preferred while they are free.
    for (const auto& point : spawnpoints)
        if (PhysicsUtils::IsValidPosition(point->Position(), 1, blockers)) return point;
    return spawnpoints[engine::Random::Range(0, spawnpoints.Count())];
}

// Returns true only after the money is taken and the spawn requested. The item and its ID are
// checked first, because the same ID names both the purchase and the vehicle to spawn; a failure
// up to the payment spawns nothing.
bool SkateShoppingZone::BuyItem(const Ref<SkateShopItem>& item) {
    if (!item) return false;
    if (item->ID().empty()) {
        engine::Log::Error("TID not assigned for SkateShopItem {0}", Sceneling()->Name());
        return false;
    }
    if (!CurrencyManager::TryBuy(gameplayDirector->Saves()->playerSave, item->Price(), CurrencyType::GameMoney,
                                 item->ID()))
        return false;
    // Chosen after the payment, and a blocked area does not cancel the sale: some point is used
    // even when none is free.
    const auto point = GetSpawnPoint();
    gameplayDirector->GetManager<VehicleSpawner>()->SpawnVehicle(item->ID(), point->Position(), point->Rotation(), {});
    return true;
}

}
