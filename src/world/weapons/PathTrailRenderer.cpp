/*
 * Flies a trail object in a straight line from one point to another. Draw spawns one and calls
 * RenderPath, which places it and sets the goal; OnFrame then moves it until it is less than a
 * centimetre away.
 */
#include "world/weapons/PathTrailRenderer.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::PathTrailRenderer) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(destroyOnFinish);
    ENGINE_FIELD(destroyDellay);
}

namespace App {

using engine::Vector3;

void PathTrailRenderer::Draw(const engine::Held<engine::Blueprint>& blueprint, Vector3 from, Vector3 to) {
    if (const auto trail =
            GetComponentSafe<PathTrailRenderer>(SpawnTimed(blueprint, from, engine::Quaternion::Look(to - from), 3)))
        trail->RenderPath(from, to);
}

void PathTrailRenderer::RenderPath(Vector3 from, Vector3 end) {
    Sceneling()->SetPosition(from);
    to = end;
    m_IsMoving = true;
    Sceneling()->SetActive(true);
}

void PathTrailRenderer::OnFrame(float deltaTime) {
    if (!m_IsMoving) return;
    // At a speed of 5 and a frame of 0.02 s the step is 0.1 m.
    const Vector3 position = engine::MoveTowards(Sceneling()->Position(), to, speed * deltaTime);
    Sceneling()->SetPosition(position);
    m_IsMoving = Distance(position, to) >= 0.01f;
    // Reached once per path, since the next frame returns early when m_IsMoving is false.
    if (!m_IsMoving && destroyOnFinish) ReturnOrDestroy(Sceneling(), destroyDellay);
}

}
