#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace App {

class Agent;
class WeaponBase;
class WeaponSettingsItem;

/// Makes a head pulse and swell, then blows it up and kills its owner. The head comes back when he despawns or is
/// resurrected.
class HeadExplosion final : public engine::Component {
    ENGINE_TYPE(HeadExplosion)
public:
    /// Ignored while a head swells. `seconds` of 0 or less takes the authored time.
    void SetTarget(const engine::Ref<engine::Sceneling>& victim, const engine::Ref<WeaponBase>& weapon,
                   float seconds = 0, bool isPumping = true);

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void ShowBurst(bool hasBurst);
    void Explosion();
    void Restore();

    engine::Ref<engine::Sceneling> extraBlood;  ///< shown at the burst, like the next
    engine::Ref<engine::Renderer> meshRenderer; ///< the stump
    engine::Ref<engine::Sceneling> audioHeadPumping;
    engine::Curve headPulse;     ///< growth over one second
    float explosionTime = 5.99f; ///< seconds

    engine::Ref<engine::Sceneling> headTransform;
    engine::Vector3 iniHeadScale;
    bool inProgress = false;
    engine::Ref<Agent> agent;
    engine::Ref<engine::Sceneling> m_Aggressor;
    engine::Ref<WeaponSettingsItem> weaponSettings;
    float time = 0; ///< 0..1 second
    engine::CallHandle m_Burst;
};

}
