// The steps of a drone mission: launch, photograph, deliver.
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/drones/DronePackage.h"

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

/// Launches a drone with the player at its controls.
class EnterToDroneDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(EnterToDroneDecorator)
private:
    // Without a director, a player or a DroneDriver on him, nothing is launched here, and no
    // failure is reported either.
    void OnPrepareObjectiveActivation() override {
        const auto player = _gameplayDirector ? _gameplayDirector->Player() : nullptr;
        if (const auto driver = player ? player->GetDriver<DroneDriver>() : nullptr)
            driver->SpawnDroneAndEnter(droneVehicleID, _spawnpoint, _exitpoint);
    }

    std::string droneVehicleID;
    Ref<engine::Sceneling> _spawnpoint, _exitpoint;
};

/// Take the controls of one kind of drone. Its texts hold "{0}" for the drone's name.
class ObjectiveUseDrone final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveUseDrone)
private:
    void OnActivated() override {
        ServiceLocator::SubscribeMessage(MessageID::Vehicle::Enter, this, &ObjectiveUseDrone::OnVehicleEnter);
        FillTexts();
    }

    void FillTexts() override {
        // A drone without settings is named by its raw id: with the id "scout" and the text
        // "Launch {0}", the result is "Launch scout". Formatting starts from the untouched
        // originals, so the placeholder is still there when this runs again.
        const auto settings = VehicleSpawnerBase::FindSettings(droneVehicleID);
        const std::string name = settings ? settings->Name() : droneVehicleID;
        SetShortDescription(engine::Format(shortDescriptionOrg, name));
        SetLongDescription(engine::Format(longDescriptionOrg, name));
    }

    // The message only says when to look; which vehicle it is comes from the player himself. A
    // vehicle of another kind is recorded too, but the objective then goes on waiting.
    void OnVehicleEnter(const Payload&, const Payload&) {
        const auto vehicle = Player() ? Player()->GetVehicle() : nullptr;
        // Must come before SetData, which replaces the vehicle this call is meant for.
        data->UsedVehicle().SetDestroyedEnabledState(true); // the one before has become an ordinary one
        data->UsedVehicle().SetData(vehicle, false);
        if (vehicle && vehicle->vehicleID == droneVehicleID) Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType type) override {
        ServiceLocator::UnsubscribeMessage(MessageID::Vehicle::Enter, this, &ObjectiveUseDrone::OnVehicleEnter);
        // Only an abandoned quest cleans up here; after any other end the used vehicle stays in
        // the shared data.
        if (type == ObjectiveDeactiveType::Abandoned && data) LetGoOfOtherVehicles();
    }
    /// An abandoned quest takes back what it has brought, but not the car in which he came.
    void LetGoOfOtherVehicles() const {
        ObjectiveVehicleData& used = data->UsedVehicle();
        // The requested drone stays in the slot. Only another vehicle is released, and its state
        // has to be set before ClearData lets go of it.
        if (!used.IsValid() || used.VehicleComponents()->vehicleID == droneVehicleID) return;
        used.SetDestroyedEnabledState(true);
        used.ClearData();
    }
    bool OnValidateObjective() override { return GameplayObjective::OnValidateObjective() && !droneVehicleID.empty(); }

    std::string droneVehicleID;
};

/// Point the drone's camera at the vehicle of a slot and take a photo, from any distance.
class ObjectiveTakePhotoOfVehicle final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveTakePhotoOfVehicle)
public:
    // Follows the target while there is one, and otherwise falls back to the objective's own
    // place.
    Vector3 GetNavigationPosition() const override { return _target ? _target->Position() : Position(); }

private:
    void OnActivated() override {
        data->VehicleValues.OnChanged.AddUnique(this, &ObjectiveTakePhotoOfVehicle::OnSlotChanged);
        ServiceLocator::SubscribeMessage(MessageID::Drones::TakeCameraPhoto, this,
                                         &ObjectiveTakePhotoOfVehicle::OnTakeCameraPhoto);
        // The slot may have been filled before the subscription above, and that change would not
        // be reported again, so it is read once by hand.
        UpdateTarget();
    }

    void OnSlotChanged(const std::string& key) {
        if (key == ObjectiveVehicleID) UpdateTarget();
    }

    void UpdateTarget() {
        const auto slot = data->VehicleValues.GetValue(ObjectiveVehicleID);
        // The old mark has to go while _target still names its bearer. If the slot has become
        // empty or invalid, _target ends up null and no photo counts until the slot changes again.
        if (_target) RemoveQuestMark(_target);
        _target = slot && slot->IsValid() ? slot->VehicleComponents()->Sceneling() : nullptr;
        if (_target && ShowQuestMarks()) AddQuestMark(_target);
    }

    void OnUpdate(float) override {
        const auto slot = data->VehicleValues.GetValue(ObjectiveVehicleID);
        // Both conditions are needed: an empty slot that is not gone just keeps the objective
        // waiting.
        if (slot && slot->IsGone() && !slot->IsValid()) Fail(); // not even a wreck is left to photograph
    }

    // Compares the direction to the target with the camera's view by their dot product, so
    // distance plays no part. A target 10 m ahead and 2 m aside gives 10 / 10.2 = 0.98 and counts;
    // at 3 m aside it is 10 / 10.44 = 0.958 and does not.
    static bool IsValidTarget(const engine::Sceneling& camera, const engine::Sceneling& target) {
        constexpr float MinCosine = 0.966f; // about 15 degrees
        return Dot((target.Position() - camera.Position()).Unit(), camera.Forward()) > MinCosine;
    }

    // The second payload must be the camera's sceneling, as its position and forward direction are
    // what is tested. A photo that misses changes nothing, and he can take another.
    void OnTakeCameraPhoto(const Payload&, const Payload& holder) {
        const auto camera = holder.As<engine::Sceneling>();
        if (_target && camera && IsValidTarget(*camera, *_target)) Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
        ServiceLocator::UnsubscribeMessage(MessageID::Drones::TakeCameraPhoto, this,
                                           &ObjectiveTakePhotoOfVehicle::OnTakeCameraPhoto);
        _target = {};
        if (!data) return;
        // Stop listening before the key is removed, or this objective could be told of its own
        // clean-up and look for a target again.
        data->VehicleValues.OnChanged.RemoveAll(this);
        if (_clearObjectiveVehicle && !ObjectiveVehicleID.empty()) data->VehicleValues.RemoveKey(ObjectiveVehicleID);
    }

    std::string ObjectiveVehicleID;      ///< the slot
    bool _clearObjectiveVehicle = false; ///< its vehicle becomes an ordinary one afterwards

    Ref<engine::Sceneling> _target;
};

/// Fly a parcel from one place of the shared data to another.
class ObjectiveDeliverDronePackage final : public GameplayObjective, public IDroneDeliveryObjective {
    ENGINE_TYPE(ObjectiveDeliverDronePackage)
public:
    // Squared metres, so the parcel has to lie less than 4 m from the destination. An offset of
    // (2, 1, 3) gives 4 + 1 + 9 = 14 and is enough; exactly 4 m gives 16 and is not.
    static constexpr float DeliverSqrDistance = 16;

    Ref<engine::Sceneling> DeliveryDestination() const override { return _to; }
    Vector3 GetNavigationPosition() const override {
        // Leads to the parcel until it hangs on the drone, then to the destination. While the
        // parcel is still loading, the objective's own place stands in.
        if (IsCarried() && _to) return _to->Position();
        return _packageInstance ? _packageInstance->Position() : Position();
    }

private:
    bool IsCarried() const { return _packageModule && _packageModule->IsPackageAttached(); }

    void OnActivated() override {
        // Both places are looked up once, so a later change of these keys in the shared data is
        // not followed.
        _from = data->TransformValues.GetValue(_fromObjectiveTransformID);
        _to = data->TransformValues.GetValue(_toObjectiveTransformID);
        CreatePackage();
        BindModule();
        UpdateDescription();
    }

    void CreatePackage() {
        // Without a starting place no parcel is made, and OnUpdate, which needs one, cannot finish
        // the objective.
        if (!_from) return;
        m_Load =
            engine::Blueprint::InstantiateAsync(_packageBlueprint.address, this, _from->Position(), _from->Rotation());
        // The parcel arrives later than the activation, so the description is refreshed here a
        // second time: the first call may have found no parcel to mark. An object without a
        // DronePackage is not registered.
        m_Load.Then(this, [this](const Ref<engine::Sceneling>& object) {
            if (object && (_packageInstance = object->FindComponent<DronePackage>()))
                gameplayDirector->Register(Ref<IGameplayObject>(_packageInstance));
            UpdateDescription();
        });
    }

    void DestroyPackage() {
        // The member is emptied first, so a second call finds nothing to unregister. The parcel
        // leaves the director before the load that brought it is released.
        if (const auto package = std::exchange(_packageInstance, {}))
            gameplayDirector->Unregister(Ref<IGameplayObject>(package));
        std::exchange(m_Load, {}).Release();
    }

    /// A drone lives for one flight, so the delivery passes to the next one that he launches.
    void BindModule() {
        const auto vehicle = Player() ? Player()->GetVehicle() : nullptr;
        if (!vehicle || !(_packageModule = vehicle->GetVehicleComponent<DronePackageModule>())) return;
        // Gives the module access to DeliveryDestination; OnDeactivated has to take this back.
        _packageModule->DeliveryObjective = this;
        // Picking up or dropping the parcel then switches text and marks at once. AddUnique keeps
        // a repeated binding from subscribing twice.
        _packageModule->OnPackageAttachedStateChanged.AddUnique(this, &ObjectiveDeliverDronePackage::UpdateDescription);
    }

    void FillTexts() override {
        SetShortDescription(GetText(IsCarried() ? _deliverPackageDescriptionID : _pickUpPackageDescriptionID));
    }

    void UpdateDescription() {
        FillTexts();
        // The text is already right at this point; marks need both ends of the way, so they wait
        // until the parcel is loaded.
        if (!ShowQuestMarks() || !_packageInstance || !_to) return;
        // Exactly one end is marked: the destination while the parcel is carried, the parcel while
        // it is not. Dropping it on the way moves the mark back to it.
        RemoveQuestMark(IsCarried() ? _packageInstance->Sceneling() : _to);
        AddQuestMark(IsCarried() ? _to : _packageInstance->Sceneling());
    }

    void OnUpdate(float) override {
        // He may launch his drone only after the objective has begun, so binding is tried again on
        // each update until a module is held.
        if (!_packageModule) BindModule();
        // Whoever lands over the destination has let go of it, too.
        if (_packageInstance && _to && !IsCarried() &&
            (_packageInstance->Position() - _to->Position()).LengthSquared() < DeliverSqrDistance)
            Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
        DestroyPackage();
        if (const auto module = std::exchange(_packageModule, {})) {
            // Both links to this objective are cut, since the module belongs to the drone and may
            // outlast it.
            module->OnPackageAttachedStateChanged.RemoveAll(this);
            module->DeliveryObjective = {};
        }
    }

    engine::AssetLink<engine::Blueprint> _packageBlueprint;
    std::string _fromObjectiveTransformID, _toObjectiveTransformID;
    int _pickUpPackageDescriptionID = 0, _deliverPackageDescriptionID = 0; ///< texts

    engine::InstanceLoad m_Load;
    Ref<DronePackage> _packageInstance;
    Ref<engine::Sceneling> _from, _to;
    // Empty until the player sits in a vehicle that has such a module; IsCarried then answers no.
    Ref<DronePackageModule> _packageModule;
};

}

// Only what the quest's author sets is described; the objectives' running state, such as targets
// and loaded parcels, is left out.
ENGINE_DESCRIBE(App::EnterToDroneDecorator) {
    ENGINE_FIELD(droneVehicleID);
    ENGINE_FIELD(_spawnpoint);
    ENGINE_FIELD(_exitpoint);
}
ENGINE_DESCRIBE(App::ObjectiveUseDrone) { ENGINE_FIELD(droneVehicleID); }
ENGINE_DESCRIBE(App::ObjectiveTakePhotoOfVehicle) {
    ENGINE_FIELD(ObjectiveVehicleID);
    ENGINE_FIELD(_clearObjectiveVehicle);
}
ENGINE_DESCRIBE(App::ObjectiveDeliverDronePackage) {
    ENGINE_FIELD(_packageBlueprint);
    ENGINE_FIELD(_fromObjectiveTransformID);
    ENGINE_FIELD(_toObjectiveTransformID);
    ENGINE_FIELD(_pickUpPackageDescriptionID);
    ENGINE_FIELD(_deliverPackageDescriptionID);
}
