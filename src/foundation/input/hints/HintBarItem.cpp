/*
 * Puts a hint on the chosen bar when its object is enabled and takes it off when disabled, through
 * HintsBarManager.
 */
#include "foundation/input/hints/HintBarItem.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::HintBarItem) {
    ENGINE_FIELD(hintDefinition);
    ENGINE_FIELD(targetHintBar);
}

namespace App {

void HintBarItem::OnObjectCreated() { m_hintsManager = ServiceLocator::Get<HintsBarManager>(false); }

// OnObjectEnabled may come before the bars are ready, so OnFirstFrame calls this again.
void HintBarItem::Add() {
    if (!IsEnabled() || !IsReady()) return;
    m_hintsManager->AddHint(targetHintBar, hintDefinition);
    m_hintsManager->RefreshHint(targetHintBar, hintDefinition, false);
}

void HintBarItem::Remove() {
    if (m_hintsManager) m_hintsManager->RemoveHint(targetHintBar, hintDefinition);
}

}
