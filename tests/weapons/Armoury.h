#pragma once
#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/crime/CrimeManager.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponBase.h"

/// The proving ground, where the hero owns every weapon.
class Armoury : public support::VehicleGround {
protected:
    using VehicleGround::VehicleGround;

    static constexpr engine::KeyCode Trigger = engine::KeyCode::MouseLeft;

    static engine::Ref<App::WeaponSettingsItem> Record(const std::string& name) {
        return App::SettingsManager::WeaponSettings()->Find("Weapon." + name);
    }

    engine::Ref<App::WeaponsComponent> Weapons() const { return hero->FindComponent<App::WeaponsComponent>(); }

    /// As the weapon wheel does.
    engine::Ref<App::IWeapon> Draw(const std::string& name) {
        hero->WeaponInventory()->SwitchWeapon(Record(name));
        EXPECT_TRUE(support::StepUntil(
            [&] {
                return Weapons()->CurrentWeapon() && Weapons()->CurrentWeapon()->Settings() == Record(name) &&
                       Weapons()->IsWeaponArmed();
            },
            3));
        support::StepSeconds(0.3f);
        return Weapons()->CurrentWeapon().As<App::IWeapon>();
    }

    /// Somebody who stays where he is put.
    engine::Ref<App::Agent> Dummy(engine::Vector3 offset) {
        const auto person = SpawnPerson(offset);
        person->FindComponent<App::IParalyzable>()->Paralyze(1000);
        person->Animator()->SetSpeed(1); // only his mind stands still
        support::StepFrames(2);
        return person;
    }

    static engine::Ref<App::RagdollHelper> Ragdoll(const engine::Ref<App::Agent>& agent) {
        return agent->GetAgentComponent<App::RagdollHelper>();
    }
    static engine::Vector3 Hips(const engine::Ref<App::Agent>& agent) { return Ragdoll(agent)->hipsBone->Position(); }

    /// Works the trigger until the condition holds; automatic weapons have it held, others pressed again and again.
    /// The crosshair follows `target`, if there is one.
    bool FireUntil(const std::function<bool()>& condition, float limitSeconds,
                   const std::function<engine::Vector3()>& target = {}) {
        const auto weapon = Weapons()->CurrentWeapon().As<App::IWeapon>();
        const bool isAutomatic = !weapon || weapon->IsAutomat();
        int frame = 0;
        const bool hasHappened = support::StepUntil(
            [&] {
                support::Hold(Trigger, isAutomatic || frame++ % 8 < 4);
                if (target) TurnTowards(target());
                director->GetManager<App::CrimeManager>()->SetCrime(0); // keeps the police away
                return condition();
            },
            limitSeconds);
        support::Hold(Trigger, false);
        return hasHappened;
    }

    /// A screenshot from an offset, looking at another.
    static void Photo(const char* name, engine::Vector3 from, engine::Vector3 at) {
        if (!support::ScreenshotFolder()) return;
        const auto object = engine::Sceneling::Create("photographer");
        object->SetPose(Origin + from, engine::Quaternion::Look(at - from));
        object->AddComponent<engine::Camera>()->SetOrder(10);
        support::Screenshot(name);
        object->Destroy();
    }

    /// One frame's worth of the mouse movement that brings the crosshair to a point.
    void TurnTowards(engine::Vector3 point) const {
        const auto camera = director->Camera()->Sceneling();
        if (Distance(point, hero->Position()) < 4) return; // in his grip
        const engine::Vector3 view = engine::Quaternion::Look(director->VirtualTarget()->GetDirection()).EulerAngles(),
                              wanted = engine::Quaternion::Look(point - camera->Position()).EulerAngles();
        engine::Input::SimulateMouseMovement(
            engine::Vector2{engine::DeltaAngle(view.y, wanted.y), -engine::DeltaAngle(view.x, wanted.x)} * 0.4f);
    }
};
