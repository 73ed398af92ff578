#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/projectiles/explosions/Explosion.h"
#include "world/projectiles/explosions/IExplosion.h"

namespace App {

/// An invisible marker whose transform others read.
class Waypoint final : public engine::Component {
    ENGINE_TYPE(Waypoint)
private:
    void OnFirstFrame() override {
        if (const auto renderer = FindComponent<engine::Renderer>()) renderer->SetEnabled(false);
    }
};

/// A marker without behaviour.
class ObjectSpawner final : public engine::Component {
    ENGINE_TYPE(ObjectSpawner)
};

/// Sets off the explosion on its object in every frame in which the object's health is gone.
class Destroyer final : public engine::Component {
    ENGINE_TYPE(Destroyer)
private:
    void OnObjectCreated() override {
        health = GetComponentSafe<Health>(this);
        explosion = GetComponentSafe<IExplosion>(this);
    }
    void OnFrame(float) override {
        if (health && explosion && health->GetCurrentHealth() == 0) explosion->Explode();
    }

    engine::Ref<Health> health;
    engine::Ref<IExplosion> explosion;
};

}

ENGINE_DESCRIBE(App::Waypoint) {}
ENGINE_DESCRIBE(App::ObjectSpawner) {}
ENGINE_DESCRIBE(App::Destroyer) {}
