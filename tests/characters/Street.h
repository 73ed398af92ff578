/*
 * Sets up a small scene with flat ground and people made from JSON, for tests that knock them
 * about. Open() runs the scene and lays the ground, so it comes before Person(), which initializes
 * and spawns somebody, and Wait(), which steps time.
 */
#pragma once
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "support/Steps.h"
#include "util/SmallScene.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"

namespace App {

/// Hard ground one metre up, on which people stand about.
class Street : public SmallScene {
protected:
    Street() {
        engine::Assets::SetWaiting(true);
        engine::Loop::SetDrawing(false);
    }
    // The waiting flag belongs to the engine and not to the fixture, so it has to be put back for
    // later tests.
    ~Street() override { engine::Assets::SetWaiting(false); }
    void Open() {
        Run();
        const auto ground = engine::Sceneling::Create("ground", director->Sceneling());
        ground->SetLayer(20);
        // Two high and centred on the origin, so its surface is at y 1, the height at which
        // Person() places people by default.
        ground->AddComponent<engine::BoxCollider>()->SetSize({100, 2, 100});
    }
    engine::Ref<Agent> Person(engine::Vector3 position = {3, 1, 2}, float yaw = 0) {
        const auto person = AddFrom(R"({
            "base": "Assets/templates/human.blueprint.json", "tag": "Enemy", "layer": "Enemy",
            "components": {
                "CapsuleCollider": {"m_Center": [0, 0.9, 0], "m_Radius": 0.3, "m_Height": 1.8}, "Body": {"m_UsesGravity": false, "m_IsKinematic": true},
                "Health": {}, "CivilianEnemyAgent": {}, "HitZone": {}, "AgentHitZoneManager": {}}})")
                                ->FindComponent<Agent>();
        person->Initialize(director, {}, {});
        person->Spawn(position, engine::Quaternion::Euler(0, yaw, 0), false);
        return person;
    }
    static void Wait(float seconds, const std::function<void()>& eachFrame = {}) {
        support::StepSeconds(seconds, eachFrame);
    }
};

}
