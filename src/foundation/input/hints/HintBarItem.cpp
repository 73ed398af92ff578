#include "foundation/input/hints/HintBarItem.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::HintBarItem) {
    ENGINE_FIELD(hintDefinition);
    ENGINE_FIELD(targetHintBar);
}

namespace App {

void HintBarItem::OnObjectCreated() { m_hintsManager = ServiceLocator::Get<HintsBarManager>(false); }

void HintBarItem::Add() {
    if (m_isAdded || !IsReady()) return;
    m_isAdded = true;
    m_hintsManager->AddHint(targetHintBar, hintDefinition);
}

void HintBarItem::OnObjectDisabled() {
    if (std::exchange(m_isAdded, false) && m_hintsManager) m_hintsManager->RemoveHint(targetHintBar, hintDefinition);
}

}
