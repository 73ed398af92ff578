/*
 * Gives the tests a scene, a weapon record and helpers that place people and walls, fire pooled
 * shots, set off pooled explosions and take pictures. Places are given as offsets from Origin, and
 * the helpers add it before they touch the world. Fire and Explode act in the hero's name and pass
 * the address of the shared weapon record, so a test changes that record before it calls them.
 */
#pragma once
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/projectiles/ExplosionManager.h"
#include "world/projectiles/Projectile.h"
#include "world/projectiles/ProjectileManager.h"

/// The proving ground with a weapon record of the test's own, for firing the shipped shots and explosions.
class Range : public support::VehicleGround {
protected:
    using Link = engine::AssetLink<engine::Blueprint>;

    explicit Range(const char* scene = "SceneSettings.ProvingGround") : VehicleGround(scene) {
        // Or the hero is arrested for what he does to his targets.
        director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false);
        // A range of 40 at a speed of 40 gives a plain shot about one second of flight.
        weapon.m_Range = 40;
        weapon.m_ProjectileSpeed = 40;
        // People start with 100 points, so one full hit leaves 70, the number many tests look for.
        weapon.m_WeaponDamage.m_HumanDamage.m_Damage = 30;
        weapon.m_WeaponDamage.m_Explosion.m_Force = 40;
        weapon.m_WeaponDamage.m_Explosion.m_UpwardModifier = 1;
    }

    static Link Template(const std::string& path) { return {"Assets/templates/" + path + ".blueprint.json"}; }
    static float Points(const engine::Ref<App::Agent>& agent) { return agent->Health()->GetCurrentHealthNumeric(); }
    static engine::Ref<App::RagdollHelper> Ragdoll(const engine::Ref<App::Agent>& agent) {
        return agent->GetAgentComponent<App::RagdollHelper>();
    }

    /// As the hero, between two offsets from the origin.
    engine::Ref<App::Projectile> Fire(const std::string& name, engine::Vector3 from = {0, 1.2f, 1},
                                      engine::Vector3 to = {0, 1.2f, 10}) {
        const auto shot = director->ProjectileManager()->GetProjectile(Template("projectiles/" + name));
        // Only the direction from one point to the other counts. The shot does not end at the
        // second point but may fly on for the whole range.
        shot->Spawn(Origin + from, (to - from).Unit(), weapon.m_Range, hero->Sceneling(), true, &weapon,
                    App::LayerMasks::TargetsOfEnemyProjectiles);
        return shot;
    }

    engine::Ref<App::Explosion> Explode(const std::string& name, engine::Vector3 offset) {
        const auto explosion = director->ExplosionManager()->GetInstance(Template("explosions/" + name));
        const auto up = engine::Vector3::Up;
        // The offset becomes the hit point, and up serves for both directions of the hit because a
        // blast set off by a test has no shot that brought it.
        explosion->Explode(App::HitData::GetHitData({}, &weapon, hero->Sceneling(), true, Origin + offset, up, up),
                           App::LayerMasks::TargetsOfProjectiles);
        return explosion;
    }

    /// Somebody who stays where he is put.
    engine::Ref<App::Agent> Target(engine::Vector3 offset, const char* id = "Civil.Ben") {
        const auto person = SpawnPerson(offset, 180, id);
        // Animations could otherwise carry him away from the spot on which the distances in a test
        // rely.
        person->Animator()->SetRootMotion(false);
        person->FindComponent<App::IParalyzable>()->Paralyze(1000);
        return person;
    }

    /// An invisible wall across the range.
    engine::Ref<engine::Sceneling> Wall(float distance, int layer = App::Layers::Climbable) {
        const auto wall = engine::Sceneling::Create("wall");
        wall->SetLayer(layer);
        // The box is 0.2 thick and its centre lies 0.1 further off, so the near face is exactly at
        // the given distance: Wall(6) reaches from 6 to 6.2. It is 6 high around a centre at 2,
        // from 1 below the origin to 5 above it.
        wall->SetPosition(Origin + engine::Vector3{0, 2, distance + 0.1f});
        wall->AddComponent<engine::BoxCollider>()->SetSize({10, 6, 0.2f});
        return wall;
    }

    /// How many active components of this class there are.
    template <class T>
    static int Shown() {
        engine::List<engine::Ref<T>> found;
        // The count covers the whole scene, not just what a test has made, so some tests compare
        // it with an earlier count.
        engine::Scenes::FindAll(found);
        return found.Count();
    }

    /// A screenshot from an offset, looking at another.
    void Photo(const std::string& name, engine::Vector3 from, engine::Vector3 at) {
        // Without a folder for screenshots nothing is created, so no check may depend on a photo.
        if (!support::ScreenshotFolder()) return;
        const auto object = engine::Sceneling::Create("photographer");
        object->SetPose(Origin + from, engine::Quaternion::Look(at - from));
        // The picture comes from a camera of its own with order 10, which leaves the game's camera
        // where it is. It is destroyed right after the shot.
        object->AddComponent<engine::Camera>()->SetOrder(10);
        support::Screenshot(name);
        object->Destroy();
    }

    // Shots get a pointer to this record, so it has to stay in place while they fly.
    App::WeaponSettingsItem weapon;
};
