#pragma once
#include "foundation/app/BaseBehaviour.h"

namespace App {

/// For a figure without a mind of its own, who has a word for the hero: he turns to him, runs out of a vehicle's
/// way, and comes back once his place is free again.
class Sidestepper final : public BaseBehaviour {
    ENGINE_TYPE(Sidestepper)
public:
    /// Back at his place, at once: a talk begins, which stops the game.
    void Face(engine::Vector3 place);
    /// From now on he stands there.
    void MoveTo(engine::Vector3 place, engine::Quaternion rotation);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrame(float deltaTime) override;
    void LookOut();
    /// Out of the way, by so many metres.
    void Dodge(engine::Vector3 aside);
    void TurnToHero(float deltaTime);
    void Run(float deltaTime);
    void GoHome();
    bool IsFree(engine::Vector3 place) const;
    void Play(std::string_view clip) const;

    engine::Vector3 m_Home, m_Goal;
    engine::Quaternion m_Rotation; ///< at home, while nobody is near
    double m_DodgedAt = -10;       ///< game time
    float m_LookTime = 0;          ///< seconds
    bool m_HasHome = false, m_IsAway = false;
};

}
