#pragma once
#include "activities/loot/CollectServices.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/Vehicles.h"
#include "world/ai/AICharacterController.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponBase.h"

using namespace App;
using namespace support;
using engine::HumanBone, engine::KeyCode, engine::Quaternion, engine::Ref, engine::Vector3;

/// The proving ground, with what fights need.
class Arena : public VehicleGround {
protected:
    template <class... Arguments>
    explicit Arena(Arguments... arguments) : VehicleGround(arguments...) {
        director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false); // it comes for every killing
    }

    static constexpr KeyCode Attack = KeyCode::MouseLeft, Aim = KeyCode::MouseRight;

    /// Somebody who has no mind of his own and stays where he is put.
    Ref<EnemyAgent> Dummy(Vector3 offset = {0, 0, 1.1f}, float health = 100, float yaw = 180,
                          const char* id = "Civil.Ben") {
        const auto person = SpawnPerson(offset, yaw, id).Cast<EnemyAgent>();
        person->AICharacterController()->SetEnabled(false);
        person->AICharacterController()->AbortMovement();
        person->AICharacterController()->StopAIBehaviour();
        person->Health()->SetMaxHealth(health);
        person->Health()->ResetHealth(1);
        return person;
    }

    /// Returns him to the pool and takes people out until he comes again.
    void Recycle(const Ref<EnemyAgent>& person, Vector3 offset) {
        person->Despawn();
        engine::List<Ref<EnemyAgent>> others;
        for (Ref<EnemyAgent> next; others.Count() < 20 && (next = Dummy(offset)) != person;) others.Add(next);
        for (const auto& other : others) other->Despawn();
        ASSERT_TRUE(person->IsSpawned());
    }

    void ResetHero(Vector3 offset = {}) {
        hero->Sceneling()->SetPose(Origin + offset, {});
        hero->Rigidbody()->SetVelocity({});
    }

    /// Gives it to the hero and picks it as the weapon wheel does.
    Ref<WeaponBase> Draw(GunType type) {
        const auto item = SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(type);
        director->GetManager<CollectServices>()->Collect(item, true, false);
        hero->WeaponInventory()->SwitchWeapon(item);
        EXPECT_TRUE(StepUntil([&] { return hero->Weapons()->IsWeaponArmed(); }, 2));
        StepSeconds(0.5f);
        return hero->Weapons()->CurrentWeapon();
    }

    static float Lost(const Ref<Health>& health) { return health->MaxHealth() - health->GetCurrentHealthNumeric(); }

    /// A screenshot from a camera of its own, at an offset from the figure.
    void Portrait(const std::string& name, Vector3 from = {2.9f, 1.5f, 1.6f}, Ref<Agent> figure = {}) {
        if (!ScreenshotFolder()) return;
        const auto subject = (figure ? figure : Ref<Agent>(hero))->Sceneling();
        const auto eye = engine::Sceneling::Create("portrait");
        eye->SetPosition(subject->PointToWorld(from));
        eye->LookAt(subject->PointToWorld({0, 1.05f, 0.45f}));
        const auto camera = eye->AddComponent<engine::Camera>();
        camera->SetOrder(10);
        camera->SetFieldOfView(42);
        Screenshot(name);
        eye->DestroyNow();
    }
};
