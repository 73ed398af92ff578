#include "world/map/WayMark.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::WayMark) {
    ENGINE_FIELD(hudRadarBlueprint);
    ENGINE_FIELD(m_ArrivalDistance);
}

namespace App {

engine::Vector3 WayMark::HUDPosition() const { return Sceneling()->Position() + engine::Vector3::Up * 3; }

void WayMark::OnObjectDisabled() { ServiceLocator::SendMessage(MessageID::GUI::RadarItemUnregistered, this); }

void WayMark::OnFrame(float) {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    if (!hero) return;
    const float distance = (hero->Position() - Sceneling()->Position()).Flat().Length();
    if (!m_HasLeft && distance > 1.5f * m_ArrivalDistance) {
        m_HasLeft = true;
        ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, this);
    }
    if (!m_HasLeft || distance >= m_ArrivalDistance) return;
    constexpr int ArrivedTextID = 70029;
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, LocalizationManager::GetLocalizedText(ArrivedTextID));
    Sceneling()->Destroy();
}

}
