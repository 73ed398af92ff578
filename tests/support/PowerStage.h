#pragma once
#include "support/Vehicles.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"

/// The proving ground with one power on the first button, and somebody and something to use it on.
class PowerStage : public support::VehicleGround {
public:
    static constexpr engine::KeyCode PowerKey = engine::KeyCode::Digit1;
    static constexpr engine::KeyCode AttackKey = engine::KeyCode::MouseLeft;
    static constexpr const char* Pole = "Assets/vehicles/street/lamp.blueprint.json";

    using ProvingGround::director;
    using ProvingGround::hero;
    using ProvingGround::LookAt;
    using ProvingGround::Origin;
    using ProvingGround::Place;
    using ProvingGround::SpawnPerson;

    /// Puts it on the first button; a passive power is looked up among the hero's own. Sets `power`.
    engine::Ref<App::Ability> Slot(const std::string& id);
    /// Somebody who stays where he is until something happens to him.
    engine::Ref<App::HumanAgent> SpawnVictim(engine::Vector3 offset, const char* id = "Civil.Ben");
    engine::Ref<engine::Sceneling> SpawnCar(engine::Vector3 offset, float yaw = 0);
    void DespawnCar();
    /// Saves what the player sees, and as `name-side` the hero and the next `reach` metres ahead of him in profile.
    void Pictures(const std::string& name, float reach = 9);
    void FillEnergy();
    float Energy() const;

    // What happened to `person` and `car`
    bool IsPersonHurt() const { return person->Health()->GetCurrentHealth() < 1; }
    bool IsPersonDead() const { return person->Health()->Dead(); }
    bool IsPersonDown() const { return person->RagdollHelper()->VeryRagdolled(); }
    engine::Vector3 PersonHips() const { return person->RagdollHelper()->pelvis->Position(); }
    float PersonHeight() const { return PersonHips().y - Origin.y; } ///< of his hips, about 1 m when he stands
    bool IsCarHurt() const { return car && car->FindComponent<App::Health>()->GetCurrentHealth() < 1; }

    engine::Ref<App::Ability> power;
    engine::Ref<App::HumanAgent> person;
    engine::Ref<engine::Sceneling> car;
};
