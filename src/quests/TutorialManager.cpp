/*
 * Registers the tutorial view and its manager with the engine's type description, and finds the
 * manager through the service locator. The view is the manager's one described field, and
 * IsDialogVisible() answers false without it.
 */
#include "quests/TutorialManager.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "settings/catalogues/TutorialViewSettings.h"

ENGINE_DESCRIBE(App::TutorialView) {}
ENGINE_DESCRIBE(App::TutorialManager) { ENGINE_FIELD(tutorialView); }

namespace App {

bool TutorialView::IsDialogActive() const { return engine::NotBuiltYet(); }
void TutorialView::RefreshSize() { engine::NotBuiltYet(); }
void TutorialManager::SetCustomTransformForArrow(const engine::Ref<engine::Sceneling>&) { engine::NotBuiltYet(); }
// Looked up anew on each call; nothing is cached here.
engine::Ref<TutorialManager> TutorialManager::Instance() { return ServiceLocator::Get<TutorialManager>(false); }

}
