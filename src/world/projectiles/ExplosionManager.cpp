/*
 * Walks the explosions once per update, drops destroyed ones, skips inactive ones, and ends or
 * ticks the rest.
 */
#include "world/projectiles/ExplosionManager.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::ExplosionManager) {}

namespace App {

void ExplosionManager::Update(float deltaTime) {
    const double now = engine::Time::SinceSceneLoaded();
    // Runs backwards so that RemoveAt moves only entries already visited. An EndTime of 0 sets no
    // limit here.
    for (int i = m_Objects.Count(); i-- > 0;) {
        const auto explosion = m_Objects[i];
        if (!explosion)
            m_Objects.RemoveAt(i);
        else if (!explosion->IsActive())
            continue;
        else if (explosion->EndTime > 0 && explosion->EndTime < now)
            explosion->Deactivete();
        else
            explosion->UpdateStatus(deltaTime);
    }
}

}
