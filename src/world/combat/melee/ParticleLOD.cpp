/*
 * Stops and restarts the particle systems found below the object at its first frame, by the
 * distance to the main camera, which is looked for once a second until found.
 */
#include "world/combat/melee/ParticleLOD.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::ParticleLOD) {
    ENGINE_FIELD(disableDistance);
    ENGINE_FIELD(enableDistance);
}

namespace App {

void ParticleLOD::OnFirstFrame() { Sceneling()->FindAllInChildren(particles, true); }

void ParticleLOD::OnFrame(float deltaTime) {
    if (!cam) {
        camSearchTimer += deltaTime;
        if (camSearchTimer < 1) return;
        camSearchTimer = 0;
        if (const auto camera = engine::Camera::Main()) cam = camera->Sceneling();
        return;
    }
    const float distance = Distance(cam->Position(), Sceneling()->Position());
    // The gap between the limits prevents flicker: with 150 and 120, systems stop beyond 150, stay
    // stopped at 130 and play again below 120.
    if (particlesEnabled ? distance <= disableDistance : distance >= enableDistance) return;
    particlesEnabled = !particlesEnabled;
    for (const auto& system : particles) {
        if (!system || system->IsPlaying() == particlesEnabled) continue;
        if (particlesEnabled)
            system->Play();
        else
            system->Stop();
    }
}

}
