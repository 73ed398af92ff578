#include "activities/quests/Quest.h"
#include "activities/quests/QuestProvider.h"
#include "engine/core/Describe.h"
#include "world/characters/Sidestepper.h"

namespace App {

using engine::Ref;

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
    Ref<Sidestepper> m_Giver; ///< who has to go back
    engine::Vector3 m_Before;
    engine::Quaternion m_FacedBefore;
};

}

ENGINE_DESCRIBE(App::GiversPlace) { ENGINE_FIELD(m_IsForNow); }
