/*
 * Runs a house that the player can buy, furnish and hide in. Initialize collects its furniture
 * points and doors, and SetOwnedState sets signs, zones and doors to sold or for sale, again after
 * a purchase. Once the house is bought, a player who enters a trigger goes to SetOwner, which
 * opens the doors and spawns the furniture. Tick then checks once a second whether he is inside,
 * lowers his crime there, and lets him go when he is far away. Every purchase goes through the
 * manager first, and the house changes only if that succeeds.
 */
#include "activities/money/houses/House.h"

#include "activities/money/garage/GarageControlZone.h"
#include "activities/money/houses/HouseManager.h"
#include "activities/money/houses/HouseSaveEntity.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/effects/WorldText.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/DressStand.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/interaction/Triggers.h"
#include "world/interaction/WardrobeInteractiveObject.h"
#include "world/player/progression/AttributesManager.h"

namespace App {

using engine::Ref, engine::Vector3;

// Sets the doors' local yaw in one step, without a swing in between.
class HouseDoors final : public engine::Component {
    ENGINE_TYPE(HouseDoors)
public:
    void Open() { Turn(openedRotation); }
    void Close() { Turn(closedRotation); }

private:
    void Turn(float yaw) { Sceneling()->SetLocalRotation(engine::Quaternion::Euler(0, yaw, 0)); }
    float openedRotation = -120, closedRotation = 90; ///< degrees
};

// Keeps its state in a field, so that the refresh on creation shows the last value set; a mark
// never told otherwise shows for sale.
class HouseForSaleMark final : public engine::Component {
    ENGINE_TYPE(HouseForSaleMark)
public:
    void SetIsSold(bool value) {
        isSold = value;
        text->SetText(Feedback::Text(isSold ? soldTextID : forSaleTextID));
        imageForSale->SetActive(!isSold);
        imageSold->SetActive(isSold);
    }

private:
    void OnObjectCreated() override { SetIsSold(isSold); }
    Ref<engine::WorldText> text;
    int forSaleTextID = 0, soldTextID = 0;
    Ref<engine::Sceneling> imageForSale, imageSold;
    bool isSold = false;
};

namespace {

// Only solid colliders count, so trigger volumes the player carries do not set off the house. The
// search goes up through the parents, so a collider on a limb finds him too.
Ref<PlayerAgent> PlayerIn(const Ref<engine::Collider>& collider) {
    return collider->IsTrigger() ? nullptr : collider->Sceneling()->FindInParents<PlayerAgent>();
}

}

bool HouseData::IsOwned() const { return Save && Save->IsOwned.Value(); }

int FurnitureSpawnPoint::BasePrice() const {
    const auto settings = SettingsManager::FurnitureSettings()->Find(itemID);
    // An override of 1 or more wins. With an override of 0 and a catalogue price of 250 the result
    // is 250; without a catalogue entry the override is returned whatever it is.
    return priceOverride >= 1 || !settings ? priceOverride : settings->Price();
}

Vector3 FurnitureSpawnPoint::ShoppingZonePosition() const {
    // The assigned mark comes first, then a child of this name, and last the furniture point
    // itself.
    const auto mark =
        shoppingZonePosition ? shoppingZonePosition : Sceneling()->FindChild("FurnitureShoppingZonePoint");
    return mark ? mark->Position() : Position();
}

// --- Rooms

void HouseRoom::Initialize(const Ref<House>& owner) {
    house = owner;
    roomData = house->Data.Settings->GetRoomData(type);
    shoppingZone = Sceneling()->FindInChildren<HouseRoomShoppingZone>(true);
    // After this error the room does not become bought, so SpawnFurniture skips the points
    // directly below it.
    if (!shoppingZone || !roomData)
        return engine::Log::Error("House [{0}] Room [{1}] : Room Shopping Zone is missing!", house->HouseID(),
                                  engine::EnumText(type));
    shoppingZone->SetActive(true);
    shoppingZone->Initialize(this, house->Manager()->GameplayDirector());
    // Must follow the zone's Initialize, because SetBought takes the zone down again.
    if (house->Data.Save->ContainsRoom(type)) SetBought();
}

void HouseRoom::SetBought() {
    isBought = true;
    shoppingZone->Deinitialize(); // for good: the house switches its zones on again whenever the player comes in
    shoppingZone->SetActive(false);
}

int HouseRoom::GetPrice() const { return house->GetRoomPrice(*roomData); }
bool HouseRoom::BuyRoom() { return house->BuyRoom(*this); }

// --- The house

void House::Initialize(const HouseData& data, const Ref<HouseManager>& houseManager) {
    Data = data;
    manager = houseManager;
    spawnPoints = GetComponentsInChildrenSafe<FurnitureSpawnPoint>(Sceneling(), true);
    doors = GetComponentsInChildrenSafe<HouseDoors>(Sceneling(), true);
    attributeData = {AttributeType::CrimeLossSpeed, crimeReductionSpeed, true};
    // Needs the furniture points collected above.
    Validate();
    for (const auto& zone : GetComponentsInChildrenSafe<HouseShoppingZone>(Sceneling(), true))
        zone->Initialize(this, manager->GameplayDirector()), zone->Register();
    if (garageInfoTrigger)
        garageInfoTrigger->Enter = [this](const Ref<engine::Collider>& other) {
            constexpr int PrivateTextID = 4052;
            if (PlayerIn(other))
                ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, Feedback::Text(PrivateTextID));
        };
    // Comes last, because it uses the doors, the garage trigger and, through the rooms, the data
    // and manager set above.
    SetOwnedState();
}

// Only reports, and changes nothing. Bought premium furniture is looked up in the save by item and
// point ID, so each premium point needs an ID of its own. Two points that share one are both
// reported, each naming the other.
void House::Validate() const {
    for (const auto& point : spawnPoints) {
        if (!point->isPremium) continue;
        const auto* twin = spawnPoints.Find([&](const auto& other) {
            return other != point && other->isPremium && other->spawnPointID == point->spawnPointID;
        });
        const std::string& name = point->Sceneling()->Name();
        if (point->spawnPointID.empty())
            engine::Log::Error("House [{0}] Spawn Point [{1}] is Premium, but SpawnPointID is missing!", houseID, name);
        else if (twin)
            engine::Log::Error("House [{0}] Spawn Point [{1}] is Premium, but SpawnPointID is not unique! Conflicting "
                               "Spawn Point [{2}]",
                               houseID, name, (*twin)->Sceneling()->Name());
    }
}

void House::SetOwnedState() {
    const bool isOwned = Data.IsOwned();
    for (const auto& mark : GetComponentsInChildrenSafe<HouseForSaleMark>(Sceneling(), true)) mark->SetIsSold(isOwned);
    for (const auto& zone : GetComponentsInChildrenSafe<HouseShoppingZone>(Sceneling(), true))
        zone->SetActive(!isOwned);
    for (const auto& door : doors) isOwned ? door->Open() : door->Close();
    for (const auto& zone : GetComponentsInChildrenSafe<GarageControlZone>(Sceneling(), true))
        zone->IsDisabled = !isOwned;
    if (garageInfoTrigger) garageInfoTrigger->Sceneling()->SetActive(!isOwned);
    // What follows is for an owned house only: until then no trigger can make the player its
    // owner, and the rooms stay without their shopping zones.
    if (!isOwned) return;
    // The garage trigger keeps the handler from Initialize, which shows a text.
    for (const auto& trigger : GetComponentsInChildrenSafe<Trigger>(Sceneling(), true))
        if (trigger != garageInfoTrigger)
            trigger->Enter = [this](const Ref<engine::Collider>& other) {
                if (const auto player = PlayerIn(other)) SetOwner(player);
            };
    for (const auto& room : GetComponentsInChildrenSafe<HouseRoom>(Sceneling(), true)) room->Initialize(this);
}

bool House::BuyHouse() {
    // A refusal still returns true if the house is already owned.
    if (!manager->BuyHouse(*this)) return Data.IsOwned();
    // Marks the bought rooms before SetOwner spawns the furniture, which is left out in rooms not
    // yet bought.
    SetOwnedState();
    SetOwner(manager->GameplayDirector()->Player()); // he stands inside the triggers already
    return true;
}

int House::GetHousePrice() const { return manager->GetPrice(Data.Settings->Price()); }
int House::GetRoomPrice(const HouseSettingsItem::RoomData& room) const { return manager->GetPrice(room.Price); }
int House::GetPrice(const Ref<FurnitureSpawnPoint>& point) const { return manager->GetPrice(point->BasePrice()); }

bool House::BuyRoom(HouseRoom& room) {
    if (!manager->BuyRoom(*this, room.type)) return false;
    // Has to come before the loop, since SpawnFurniture skips points in a room that is not bought.
    // Only points directly below the room are filled; the rest of the house stays as it is.
    room.SetBought();
    for (const auto& point : spawnPoints)
        if (point->Sceneling()->Parent() == room.Sceneling()) manager->ShowTip(SpawnFurniture(point));
    return true;
}

bool House::BuyFurniture(const Ref<FurnitureSpawnPoint>& point) {
    if (!manager->BuyFurniture(*this, *point)) return false;
    // By now the save has to contain the purchase, or SpawnFurniture would take the point for
    // unpaid and return no furniture.
    manager->ShowTip(SpawnFurniture(point));
    for (const auto& zone : furnitureZones)
        if (zone->SpawnPoint() == point) {
            // Unregistered while it still exists, so the director keeps no destroyed zone. The
            // list is tidied after the loop, which must not lose entries while it runs, and relies
            // on references to destroyed zones testing false.
            manager->GameplayDirector()->Unregister(Ref<IGameplayObject>(zone));
            zone->Sceneling()->Destroy();
        }
    furnitureZones.RemoveAll([](const auto& zone) { return !zone; });
    return true;
}

void House::PlaceShopPoint(const Ref<FurnitureSpawnPoint>& point) {
    // One zone per point: DespawnFurniture leaves the zones standing, and SpawnFurniture asks for
    // them again each time the player comes back.
    if (furnitureZones.Find([&](const auto& zone) { return zone->SpawnPoint() == point; })) return;
    const auto zone = buyFurnitureBlueprint->Instantiate(point->ShoppingZonePosition(), {}, Sceneling())
                          ->FindComponent<FurnitureShoppingZone>();
    zone->Initialize(this, point, manager->GameplayDirector());
    manager->GameplayDirector()->Register(Ref<IGameplayObject>(zone));
    furnitureZones.Add(zone);
}

// Returns the furniture only if it can be used. The result is null for a point without an item,
// unknown settings, an unbought room, an unpaid premium point, which gets a shop zone instead, and
// a model that is mere decoration.
Ref<FurnitureInteractiveObject> House::SpawnFurniture(const Ref<FurnitureSpawnPoint>& point) {
    if (point->itemID.empty()) return {};
    const auto settings = SettingsManager::FurnitureSettings()->Find(point->itemID);
    if (!settings) return engine::Log::Error("Missing Settings for {0}", point->itemID), nullptr;
    const auto place = point->Sceneling();
    if (const auto room = place->Parent()->FindComponent<HouseRoom>(); room && !room->isBought) return {};
    if (point->isPremium && !Data.Save->ContainsFurniture(point->itemID, point->spawnPointID))
        return PlaceShopPoint(point), nullptr;

    const auto model = engine::Assets::Load<engine::Blueprint>(settings->BlueprintRef().address);
    // Every model goes into this list, but only usable furniture into the other, so
    // DespawnFurniture has to empty both.
    items.Add(model->Instantiate(place->Position(), place->Rotation(), Sceneling()));
    const auto furniture = items.Last()->FindComponent<FurnitureInteractiveObject>();
    if (!furniture) return {};
    // Removes just the component; the model stays as decoration.
    if (point->disableInteraction) return furniture->Destroy(), nullptr;
    interactives.Add(furniture);
    furniture->Initialize(this, manager->GameplayDirector(), settings);
    furniture->Register();
    if (const auto seat = furniture.As<RestPlaceInteractiveObject>()) {
        seat->RestPlaceSpawnPoint = playerSpawnPoint;
        if (const auto camera = place->FindDeep("CameraPosition")) seat->CameraPosition = camera;
    }
    if (const auto wardrobe = furniture.As<WardrobeInteractiveObject>())
        wardrobe->DressStand = place->FindInChildren<DressStand>(true);
    return furniture;
}

void House::DespawnFurniture() {
    // Furniture is unregistered before its models are destroyed, since it sits on them.
    for (const auto& furniture : std::exchange(interactives, {})) furniture->Unregister();
    for (const auto& item : std::exchange(items, {})) item->Destroy();
}

void House::SetOwner(const Ref<PlayerAgent>& player) {
    // The player may pass several triggers of the house; only the first one spawns the furniture.
    if (player == owner) return;
    // Comes before the owner changes, because SetHidden works on the current one and must take the
    // hideout and the attribute from him. An empty player then closes the doors and leaves the
    // house unfurnished.
    SetHidden(false);
    DespawnFurniture();
    owner = player;
    for (const auto& door : doors) owner ? door->Open() : door->Close();
    if (owner)
        for (const auto& point : spawnPoints) SpawnFurniture(point);
}

bool House::IsValid(const Ref<Agent>& agent) const {
    // Turns a point one unit above the agent's position into the house's own axes, so the boxes
    // turn with the house. With an unrotated house at (10, 0, 0) and the agent at (12, 0, 0) it is
    // (2, 1, 0), which a box with centre (0, 1, 0) and extents (3, 2, 3) contains. Extents are
    // half sizes, hence the doubling.
    const Vector3 local = Sceneling()->Rotation().Inverse() * (agent->Position() + Vector3::Up - Position());
    return bounds.Find(
        [&](const Box& box) { return engine::Bounds::Around(box.center, box.extents * 2).Contains(local); });
}

void House::SetHidden(bool isHidden) {
    // Stores the new state and goes on only if it differs, so the attribute is registered once per
    // stay. Without an owner the flag is left untouched.
    if (!owner || isHidden == std::exchange(isCrimeReductionApplied, isHidden)) return;
    owner->SetHideout(isHidden ? this : nullptr);
    if (const auto attributes = owner->Attributes())
        isHidden ? attributes->Register(this) : attributes->Unregister(this);
}

void House::ReduceCrime() {
    const auto crimes = manager->GameplayDirector()->GetManager<CrimeManager>();
    if (!crimes || crimes->CriminalityValue() <= 0) return;
    crimes->DespawnAllExtraForces();
    // Extra forces are sent away on every call, but a star goes only once per interval: with 30
    // seconds, one removed at 100 allows the next at 130.
    if (engine::Time::SinceSceneLoaded() < removeCrimeTierTime) return;
    crimes->RemoveCrimeTier();
    crimes->SetCrime(crimes->CriminalityValue() - 1); // where a star begins it still counts
    removeCrimeTierTime = engine::Time::SinceSceneLoaded() + removeCrimeStarInterval;
}

void House::Tick(float deltaTime) {
    // The timer runs only while there is an owner, because the first test skips the subtraction.
    if (!owner || (checkTimer -= deltaTime) > 0) return;
    checkTimer = 1;
    SetHidden(IsValid(owner));
    if (isCrimeReductionApplied) {
        ReduceCrime();
        for (const auto& furniture : interactives)
            if (const auto seat = furniture.As<RestPlaceInteractiveObject>()) seat->UpdateRest();
    }
    // Last, since SetOwner clears the owner that the steps above use.
    if ((owner->Position() - Position()).LengthSquared() > DESPAWN_DISTANCE_SQR) SetOwner({});
}

bool House::IsSpawnPositionSet() const { return Data.Save->IsSpawnEnabled.Value(); }

void House::SetSpawnPosition() {
    // Repeated calls neither save nor tell the manager again.
    if (IsSpawnPositionSet()) return;
    Data.Save->IsSpawnEnabled.SetValue(true);
    Data.Save->Save();
    manager->OnSpawnPositionSet(*this);
}

// Leaves the manager uninformed, unlike SetSpawnPosition.
void House::CleanSpawnPosition() {
    Data.Save->IsSpawnEnabled.SetValue(false);
    Data.Save->Save();
}

}

ENGINE_DESCRIBE(App::HouseDoors) {
    ENGINE_FIELD(openedRotation);
    ENGINE_FIELD(closedRotation);
}
ENGINE_DESCRIBE(App::HouseForSaleMark) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(forSaleTextID);
    ENGINE_FIELD(soldTextID);
    ENGINE_FIELD(imageForSale);
    ENGINE_FIELD(imageSold);
}
ENGINE_DESCRIBE(App::FurnitureSpawnPoint) {
    ENGINE_FIELD(itemID);
    ENGINE_FIELD(spawnPointID);
    ENGINE_FIELD(isPremium);
    ENGINE_FIELD(priceOverride);
    ENGINE_FIELD(shoppingZonePosition);
    ENGINE_FIELD(disableInteraction);
}
// Written out because `type` is also the name of the object that takes the description here.
ENGINE_DESCRIBE(App::HouseRoom) { type.Field("type", &HouseRoom::type); }
ENGINE_DESCRIBE(App::House::Box) {
    ENGINE_FIELD(center);
    ENGINE_FIELD(extents);
}
ENGINE_DESCRIBE(App::House) {
    // A squared distance: to let the owner go at 50 units, this has to be 2500.
    ENGINE_FIELD(DESPAWN_DISTANCE_SQR);
    ENGINE_FIELD(houseID);
    ENGINE_FIELD(buyFurnitureBlueprint);
    ENGINE_FIELD(playerSpawnPoint);
    ENGINE_FIELD(bounds);
    ENGINE_FIELD(crimeReductionSpeed);
    ENGINE_FIELD(removeCrimeStarInterval);
    ENGINE_FIELD(garageInfoTrigger);
}
