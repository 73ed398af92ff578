#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

class InputActions;

/// For a hero who fires a laser with the attack button, from his eyes or his hand, as long as his energy lasts.
class LaserEyesController final : public PlayerAgentComponent {
    ENGINE_TYPE(LaserEyesController)
public:
    bool Running() const { return ociZaply; }
    // Authored events switch the particles.
    void partikly() {
        if (partiklyObj) partiklyObj->SetActive(true);
    }
    void vypniPartikly() {
        if (partiklyObj) partiklyObj->SetActive(false);
    }

    bool ociZaply = false; ///< the laser is on

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnLateFrame(float deltaTime) override;
    void zapniOci(float deltaTime);
    void vypniOci();
    void SetHandWeight(float weight);

    bool laserFiresFromHand = false;
    engine::Ref<engine::Sceneling> laser;       ///< points along +z; a `Beam` in it deals the damage
    engine::Ref<engine::Sceneling> partiklyObj; ///< may be missing

    engine::Ref<InputActions> input;
    bool min = true; ///< false from running dry until a fifth of the energy is back
};

}
