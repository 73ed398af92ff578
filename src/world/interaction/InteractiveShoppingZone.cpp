/*
 * Runs the places where things are bought: a marker effect that comes and goes with the player's
 * distance, and the data each kind of zone hands to its shop. The base zone checks the distance on
 * a timer and holds at most one effect at a time. Derived zones extend its initialisation hooks,
 * and some take a context through an Initialize overload of their own. A separate component
 * switches whole groups of zones by testing the player against a box.
 */
#include "world/interaction/InteractiveShoppingZone.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/ShopContexts.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace App {

using engine::Ref;

/// Keeps the shopping zones below it switched on only while the player is inside its box.
class OBBShoppingZonesActivator final : public engine::Component {
    ENGINE_TYPE(OBBShoppingZonesActivator)
private:
    static constexpr float CheckInterval = 0.25f; ///< seconds

    void OnObjectCreated() override {
        gameplayDirector = ServiceLocator::Get<GameplayDirector>();
        const auto box = FindComponent<engine::BoxCollider>();
        // The bounds are in the collider's own space, and the collider goes along with them. It is
        // read unchecked, so this component needs a BoxCollider.
        trigger = {engine::Bounds::Around(box->Center(), box->Size()), box};
        // Collected once: zones added below it later are not switched.
        Sceneling()->FindAllInChildren(shoppingZones);
        obbTimer.Run(CheckInterval);
    }

    void OnPhysicsStep(float) override {
        // Without a player the timer is not restarted, so the test is retried at each step until
        // there is one.
        if (!obbTimer.Done() || !gameplayDirector || !gameplayDirector->Player()) return;
        const bool isInside = trigger.IsInside(gameplayDirector->Player()->Position() + engine::Vector3::Up);
        for (const auto& zone : shoppingZones)
            if (zone) zone->SetActive(isInside);
        obbTimer.Run(CheckInterval);
    }

    Ref<GameplayDirector> gameplayDirector;
    engine::List<Ref<InteractiveShoppingZone>> shoppingZones;
    OBBCalc trigger;
    DurationTimer obbTimer;
};

// Clearing the flag makes CanUpdate false, so that no later update brings the marker back.
void InteractiveShoppingZone::OnDeinitialized() {
    HideEffect();
    m_IsZoneInitialized = false;
}

void InteractiveShoppingZone::Update(float deltaTime) {
    checkTimer -= deltaTime;
    if (checkTimer > 0) return;
    // The timer starts at 0, so the first update checks at once; afterwards the marker may lag
    // behind the player by about a second.
    checkTimer = 1;
    UpdateEffect();
}

void InteractiveShoppingZone::UpdateEffect() {
    const auto player = GameplayDirector() ? GameplayDirector()->Player() : nullptr;
    // With no player to measure from, the marker stays as it is.
    if (!player) return;
    if (engine::Distance(Position(), player->Position()) > effectDistance)
        HideEffect();
    else
        ShowEffect();
}

// The held effect guards against taking a second one at each check. If none could be had, the next
// check tries again. The director is used unchecked here, so callers must have made sure of it, as
// UpdateEffect does.
void InteractiveShoppingZone::ShowEffect() {
    if (effect) return;
    effect = GameplayDirector()->EffectsManager()->GetEffect(effectBlueprint);
    if (effect) effect->Activate(Position());
}

void InteractiveShoppingZone::HideEffect() {
    // The reference is emptied before the effect is deactivated, so repeated calls from disabling,
    // deinitialising and the distance check do nothing more.
    if (const auto shown = std::exchange(effect, {})) shown->Deactivate();
}

void AirplaneShoppingZone::OnInitialized() {
    // The base call sets the flag that CanUpdate needs; without it the marker would not be
    // updated.
    InteractiveShoppingZone::OnInitialized();
    ShopViewContext = std::make_shared<App::ShopViewContext>("Category.Airplanes", nullptr);
}

void HouseShoppingZone::Initialize(const Ref<engine::Object>& context, const Ref<GameplayDirectorBase>& director) {
    Initialize(director);
    // Stored only after the base initialisation, so hooks that run during it cannot rely on the
    // context.
    m_Context = context;
}

void HouseRoomShoppingZone::Initialize(const Ref<engine::Component>& room, const Ref<GameplayDirectorBase>& director) {
    Initialize(director);
    // Replaces a Room that came from the described field, even with null.
    Room = room;
}

void HouseRoomShoppingZone::OnInitialized() {
    InteractiveShoppingZone::OnInitialized();
    Register();
}

void FurnitureShoppingZone::Initialize(const Ref<IFurnitureShoppingContext>& context,
                                       const Ref<FurnitureSpawnPoint>& spawnPoint,
                                       const Ref<GameplayDirectorBase>& director) {
    Initialize(director);
    m_Context = context;
    m_SpawnPoint = spawnPoint;
}

void FurnitureShoppingZone::OnInitialized() {
    InteractiveShoppingZone::OnInitialized();
    Register();
}

void FurnitureShoppingZone::OnDeinitialized() {
    InteractiveShoppingZone::OnDeinitialized();
    Unregister();
}

// This and GetPrice use the context unchecked, so they need the Initialize overload that takes
// one.
bool FurnitureShoppingZone::BuyFurniture() { return m_Context->BuyFurniture(m_SpawnPoint); }
int FurnitureShoppingZone::GetPrice() const { return m_Context->GetPrice(m_SpawnPoint); }

// Does not call the base: whatever the action, it only sends the signal, with this zone as the
// sender.
void VehicleShoppingZone::OnExecuteAction(const InteractiveAction&) {
    ServiceLocator::SendMessage(MessageID::InputSignal::EnterVehicleShopClicked, this);
}

}

ENGINE_DESCRIBE(App::InteractiveShoppingZone) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(effectDistance);
}
ENGINE_DESCRIBE(App::AirplaneShoppingZone) {}
ENGINE_DESCRIBE(App::HouseShoppingZone) {}
ENGINE_DESCRIBE(App::HouseRoomShoppingZone) { ENGINE_FIELD(Room); }
ENGINE_DESCRIBE(App::FurnitureShoppingZone) {}
ENGINE_DESCRIBE(App::DogInteractiveShoppingZone) {}
ENGINE_DESCRIBE(App::VehicleShoppingZone) {}
ENGINE_DESCRIBE(App::OBBShoppingZonesActivator) {}
