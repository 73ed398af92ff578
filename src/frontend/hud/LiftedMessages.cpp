/*
 * Moves the CommonHud object under another parent and later back to its old place.
 */
#include "frontend/hud/LiftedMessages.h"
#include "engine/scene/Sceneling.h"
#include "engine/ui/Canvas.h"
#include "frontend/hud/CommonHud.h"

namespace App {

void LiftedMessages::Lift(const engine::Ref<engine::Sceneling>& place) {
    const auto messages = engine::Canvas::Of(place)->FindInChildren<CommonHud>(true);
    // A second Lift is ignored, or it would note the lifted place as home.
    if (!messages || m_Messages) return;
    m_Messages = messages->Sceneling();
    m_Home = m_Messages->Parent();
    m_SiblingIndex = m_Messages->SiblingIndex();
    m_Messages->SetParent(place, false);
}

void LiftedMessages::PutBack() {
    // Emptied first, so a repeated PutBack does nothing.
    const auto messages = std::exchange(m_Messages, {});
    if (!messages || !m_Home) return;
    messages->SetParent(m_Home, false);
    messages->SetSiblingIndex(m_SiblingIndex);
}

}
