/*
 * Shows destruction in the models and takes away the controls that go with it. The two components
 * share no state: PlayerExplosion waits to be called and swaps two sets of objects, while
 * PlayerControlDeactivator looks up its neighbours once, on creation, and then polls health every
 * frame.
 */
#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/projectiles/explosions/IExplosion.h"
#include "world/vehicles/aircraft/HelicopterController.h"

using engine::Ref;

namespace App {
namespace {

/// Swaps the intact model for the burned one.
class PlayerExplosion final : public engine::Component, public IExplosion, public IRepairable {
    ENGINE_TYPE(PlayerExplosion)
public:
    void Explode() override { SetBurned(true); }
    void Repair() override { SetBurned(false); }

private:
    // Both sets are written on each call, so a second Explode in a row, or a Repair of something
    // intact, ends in the same state as one.
    void SetBurned(bool isBurned) {
        Show(notBurnedGO, notBurnedGOs, !isBurned);
        Show(burnedGO, burnedGOs, isBurned);
    }

    using Object = Ref<engine::Sceneling>;
    static void Show(const Object& one, const engine::List<Object>& more, bool isShown) {
        if (one) one->SetActive(isShown);
        for (const Object& object : more)
            if (object) object->SetActive(isShown);
    }

    Object notBurnedGO, burnedGO; ///< each may be missing
    engine::List<Object> notBurnedGOs, burnedGOs;
};

/// A destroyed helicopter has no input.
class PlayerControlDeactivator final : public engine::Component {
    ENGINE_TYPE(PlayerControlDeactivator)

    void OnObjectCreated() override {
        controller = GetComponentSafe<HelicopterController>(this);
        tiltController = GetComponentInChildrenSafe<TiltController>(this);
        health = GetComponentInChildrenSafe<Health>(this);
    }
    // Without a Health this does nothing. While the reading is 0 the controllers are disabled
    // again each frame, so one that other code has enabled in the meantime goes off at the next.
    void OnFrame(float) override {
        if (!health || health->GetCurrentHealthNumeric() != 0) return;
        if (controller) controller->SetEnabled(false);
        if (tiltController) tiltController->SetEnabled(false);
    }

    Ref<HelicopterController> controller;
    Ref<TiltController> tiltController;
    Ref<Health> health;
};

}
}

ENGINE_DESCRIBE(App::PlayerExplosion) {
    ENGINE_FIELD(notBurnedGO);
    ENGINE_FIELD(notBurnedGOs);
    ENGINE_FIELD(burnedGO);
    ENGINE_FIELD(burnedGOs);
    type.Operation("Explode", &PlayerExplosion::Explode);
}
ENGINE_DESCRIBE(App::PlayerControlDeactivator) {}
