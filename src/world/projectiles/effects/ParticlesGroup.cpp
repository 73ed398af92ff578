/*
 * Plays, stops and clears the particle systems below an object together, over a list gathered once
 * by whichever call comes first.
 */
#include "world/projectiles/effects/ParticlesGroup.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ParticlesGroup) {}

namespace App {

void ParticlesGroup::Init() {
    if (!std::exchange(initialized, true)) Sceneling()->FindAllInChildren(systems);
}

void ParticlesGroup::Play() {
    Init();
    Awaken = false;
    // A second `Play` without a `Stop` between them restarts nothing, even if the systems have run
    // out by themselves.
    if (std::exchange(isPlaying, true)) return;
    for (const auto& system : systems)
        if (system) system->Play(false);
}

void ParticlesGroup::Stop() {
    Init();
    Awaken = false;
    if (!std::exchange(isPlaying, false)) return;
    for (const auto& system : systems)
        if (system) system->Stop(false);
}

void ParticlesGroup::Clear() {
    Init();
    for (const auto& system : systems)
        if (system) system->Clear(false);
}

}
