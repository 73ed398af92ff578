#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/Quest.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Sidestepper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/population/PlayerSpawnerBase.h"

namespace App {

using engine::Ref;

/// Before a new dialogue the hero, who has just spoken to somebody here, steps to this place and faces its way: the
/// picture can then show them both. The quest's NPC turns to him.
class FacePersonObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(FacePersonObjectiveDecorator)
private:
    /// At once: the dialogue stops his animations.
    static void LowerFists(const PlayerAgent& hero) {
        constexpr float Blend = 0.5f; // seconds, longer than any
        if (hero.AdvancedFightController()) hero.AdvancedFightController()->Stop();
        hero.PlayerAnimatorHandler()->IdleSubBlend().ForceValue(0);
        hero.Animator()->Evaluate(Blend);
    }

    void OnPrepareObjectiveActivation() override {
        const auto hero = _gameplayDirector->Player();
        const auto spawner = _gameplayDirector->GetManager<CityPlayerSpawner>();
        if (hero && spawner && _objective->HasNewDialogue() && hero->IsGrounded() && !hero->GetVehicle() &&
            Distance(hero->Position(), Position()) < m_Reach) {
            LowerFists(*hero);
            spawner->RepositionPlayer(Sceneling()->Rotation(), Position());
            // Afterwards the player looks past him at whoever he has spoken to, or at what they spoke of.
            constexpr float Aside = 25, Pitch = 8; // degrees
            const float yaw = m_NextView ? engine::Quaternion::Look(m_NextView->Position() - Position()).EulerAngles().y
                                         : Sceneling()->EulerAngles().y + Aside;
            if (const auto view = ServiceLocator::Get<ThirdPersonCamera>(false))
                view->SetRotation(engine::Quaternion::Euler(Pitch, yaw, 0));
            constexpr float Reach = 5; // metres
            const auto quest = Sceneling()->FindInParents<Quest>();
            const auto giver = quest && quest->Provider ? quest->Provider->FindComponent<Sidestepper>() : nullptr;
            if (giver && Distance(giver->Sceneling()->Position(), Position()) < Reach) {
                quest->Provider->Spawn(); // from afar he comes before the next look at who is near
                giver->Face(Position());
            }
            if (const auto npc = _data->NPC(); npc && Distance(npc->Position(), Position()) < Reach)
                npc->Sceneling()->SetRotation(engine::Quaternion::Look((Position() - npc->Position()).Flat()));
        }
    }

    Ref<engine::Sceneling> m_NextView; ///< what he sees afterwards; may be missing
    float m_Reach = 5;                 ///< metres: from farther away he does not come
};

/// The giver stands here from the beginning of the quest on, and stays until another one calls him elsewhere, or only
/// as long as this is here.
class GiversPlace final : public engine::Component {
    ENGINE_TYPE(GiversPlace)
private:
    void OnObjectEnabled() override {
        const auto quest = FindInParents<Quest>(true);
        const auto giver = quest && quest->Provider ? quest->Provider->FindComponent<Sidestepper>() : nullptr;
        if (!giver) return;
        m_Giver = m_IsForNow ? giver : nullptr;
        m_Before = giver->Sceneling()->Position();
        m_FacedBefore = giver->Sceneling()->Rotation();
        giver->MoveTo(Sceneling()->Position(), Sceneling()->Rotation());
    }
    void OnObjectDisabled() override {
        if (const auto giver = std::exchange(m_Giver, {})) giver->MoveTo(m_Before, m_FacedBefore);
    }

    bool m_IsForNow = false;
    engine::Ref<Sidestepper> m_Giver; ///< who has to go back
    engine::Vector3 m_Before;
    engine::Quaternion m_FacedBefore;
};

}

ENGINE_DESCRIBE(App::GiversPlace) { ENGINE_FIELD(m_IsForNow); }
ENGINE_DESCRIBE(App::FacePersonObjectiveDecorator) {
    ENGINE_FIELD(m_NextView);
    ENGINE_FIELD(m_Reach);
}
