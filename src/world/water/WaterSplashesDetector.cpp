/*
 * Shows a splash where a body crosses the surface of the water beside it. TrySplash filters by
 * delay, kind and speed, and turns speed and mass into a size factor. Splash then finds the
 * surface height and scales the effect by that factor. Bullets get their place from EntryPoint
 * instead of their current position.
 */
#include "world/water/WaterSplashesDetector.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Buoyancy.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/projectiles/EffectsManager.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE(App::WaterSplashesDetector) {
    ENGINE_FIELD(WaterSplashEffect);
    ENGINE_FIELD(Enter_MinMagnitude);
    ENGINE_FIELD(Enter_MaxMagnitude);
    ENGINE_FIELD(Leave_MinMagnitude);
    ENGINE_FIELD(Leave_MaxMagnitude);
    ENGINE_FIELD(MassContributionMultiplier);
    ENGINE_FIELD(MaxScale);
    ENGINE_FIELD(MaxDelayBetweenSplashes);
    ENGINE_FIELD(UseClosestColliderPoint);
}
ENGINE_DESCRIBE(App::WaterSplashTrigger) { ENGINE_FIELD(SplashSize); }

namespace App {

using engine::Ref, engine::Vector3;

void WaterSplashesDetector::OnObjectCreated() { thisCollider = FindComponent<engine::Collider>(); }

void WaterSplashesDetector::TrySplash(const Ref<engine::Collider>& collider, float minMagnitude, float maxMagnitude) {
    const Ref<engine::Body> body = collider->Body();
    // Despite its name, lastSplashTime is the moment until which no new splash comes. It is
    // shared, so one body's splash holds back those of the others.
    if (!body || engine::Time::Now() <= lastSplashTime || !WhoIs::Compare(collider, WhoIs::Masks().Splashable()))
        return;
    // A ship under way passes from one water to the next, and makes its own wake.
    float speed = body->FindComponent<engine::WaterObject>() ? std::abs(body->Velocity().y) : body->Velocity().Length();
    const auto marked = body->FindComponent<WaterSplashTrigger>();
    // A marked body skips the minimum speed. With limits of 2 and 10, a SplashSize of 0.5 counts
    // as a speed of 6.
    if (marked)
        speed = engine::Lerp(minMagnitude, maxMagnitude, engine::Clamp01(marked->SplashSize));
    else if (speed <= minMagnitude)
        return;

    const Ref<engine::Sceneling> object = collider->Owner();
    const Vector3 position = object->Position();
    if (object->Layer() == Layers::Bullet) {
        const Vector3 entry = EntryPoint(position, body->Velocity());
        // Splash clamps the factor to 1, so a bullet gets the full MaxScale.
        return Splash(entry.x, entry.z, 3, object);
    }
    // Keeps the division below from dividing by zero when both limits are equal.
    const float range = std::max(maxMagnitude - minMagnitude, 0.01f);
    // With limits 2 and 10, a speed of 6, a mass of 2 and a multiplier of 0.1, the factor is 0.1 *
    // 6 / 8 * 2 = 0.15. Masses below 1 count as 1.
    Splash(position.x, position.z,
           MassContributionMultiplier * engine::Clamp(speed, minMagnitude, maxMagnitude) / range *
               std::max(body->Mass(), 1.f),
           object);
}

Vector3 WaterSplashesDetector::EntryPoint(Vector3 position, Vector3 velocity) const {
    const engine::Bounds bounds = thisCollider->WorldBounds();
    const Vector3 step = velocity.Unit() * 0.5f;
    // Walks back along the path to above the surface, at most 50 half-unit steps. The limit ends
    // the loop for a bullet that flies level or upwards, which stepping back does not raise.
    for (int i = 0; i < 50 && position.y < bounds.max.y; ++i) position -= step;
    return bounds.ClosestPoint(position);
}

void WaterSplashesDetector::Splash(float x, float z, float factor, const Ref<engine::Sceneling>& object) {
    const float height = UseClosestColliderPoint && object
                             ? thisCollider->ClosestPoint(object->Position() + Vector3::Up).y
                             : thisCollider->WorldBounds().max.y;
    const Vector3 place{x, height, z};
    // Set before the checks below, so a splash that is blocked or finds no effect starts the delay
    // as well.
    lastSplashTime = engine::Time::Now() + MaxDelayBetweenSplashes;
    const auto director = ServiceLocator::Get<GameplayDirector>();
    if (WaterManager::IsUnderwaterBlocked(place) || !director || !director->EffectsManager()) return;
    const auto effect = director->EffectsManager()->GetEffect(WaterSplashEffect);
    if (!effect) return;
    effect->Activate(place);
    effect->Sceneling()->SetLocalScale(engine::Lerp(Vector3::One, MaxScale, engine::Clamp01(factor)));
}

}
