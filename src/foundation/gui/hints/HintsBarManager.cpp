/*
 * Passes calls on to one of two hint bars and decides first whether hints are wanted. Adding and
 * HasHint go through CanAddHints, which needs a platform that is not mobile, a scene, a save and
 * the option switched on. Removing, clearing and setting aside just need the bar, so hints can
 * still be taken away after the option is turned off.
 */
#include "foundation/gui/hints/HintsBarManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/hints/HintsBar.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE_ENUM(App::TargetHintBar) { type.values = {{"Top", 0}, {"Bottom", 1}}; }
ENGINE_DESCRIBE(App::HintsBarManager) {
    ENGINE_FIELD(TopHintBar);
    ENGINE_FIELD(BottomHintBar);
}

namespace App {

namespace {
// The names must match exactly, so a renamed action would no longer be held back.
bool IsGrenadeHintWithoutGrenades(const HintDefinition& hint) {
    if (hint.InputActionName != "Grenade" && hint.InputActionName != "SwitchGrenade") return false;
    const SceneType scene = SceneHelper::GetActiveSceneType();
    return scene == SceneType::AirTracksMinigame || scene == SceneType::PrisonFightClub ||
           scene == SceneType::AerialMinigames;
}
}

void HintsBarManager::Initialize() {
    if (m_gameplayDirector && m_input) return;
    m_input = ServiceLocator::GetInput();
    m_gameplayDirector = ServiceLocator::Get<GameplayDirectorBase>(false);
}

bool HintsBarManager::IsReady() {
    Initialize();
    return m_gameplayDirector && m_gameplayDirector->Scene();
}

bool HintsBarManager::CanAddHints() {
    // IsReady has to run before the rest, because it fills in m_input and m_gameplayDirector.
    return !InputModeProvider::IsMobilePlatform() && IsReady() && m_input && m_gameplayDirector->Saves() &&
           m_gameplayDirector->Saves()->settingsSave.enableHints;
}

void HintsBarManager::AddHint(TargetHintBar hintBar, const HintDefinition& hint) {
    // CanAddHints also fills in m_input, so ActionExists must come after it. After a single hint
    // the bottom bar alone is sorted, while AddHints sorts either one.
    if (!IsGrenadeHintWithoutGrenades(hint) && CanAddHints() && m_input->ActionExists(hint.InputActionName))
        Bar(hintBar)->AddHint(hint, hintBar == TargetHintBar::Bottom);
}

void HintsBarManager::AddHints(TargetHintBar hintBar, const Definitions& hints, float seconds) {
    if (CanAddHints()) Bar(hintBar)->AddHints(hints, seconds);
}

void HintsBarManager::RemoveHint(TargetHintBar hintBar, const HintDefinition& hint) {
    if (Bar(hintBar)) Bar(hintBar)->RemoveHint(hint);
}

void HintsBarManager::RemoveHints(TargetHintBar hintBar, const Definitions& hints) {
    if (Bar(hintBar)) Bar(hintBar)->RemoveHints(hints);
}

void HintsBarManager::ClearHints(TargetHintBar hintBar, bool forceAll) {
    if (Bar(hintBar)) Bar(hintBar)->ClearHints(forceAll);
}

void HintsBarManager::SetHintsAside(TargetHintBar hintBar, bool isAside) {
    if (Bar(hintBar)) Bar(hintBar)->SetHintsAside(isAside);
}

void HintsBarManager::RefreshHint(TargetHintBar hintBar, const HintDefinition& hint, bool refreshAll) {
    Bar(hintBar)->RefreshHint(hint, refreshAll);
}

bool HintsBarManager::HasHint(TargetHintBar hintBar, const HintDefinition& hint) {
    // False while hints are switched off, even if the bar still holds this one.
    return CanAddHints() && Bar(hintBar)->HasHint(hint);
}

bool HintsBarManager::CanUseHintAction(const HintDefinition& hint) {
    // The option for hints is not asked, so the action can be usable while hints are off.
    return !InputModeProvider::IsMobilePlatform() && IsReady() && m_input &&
           m_input->CanUseAction(hint.InputActionName);
}

}
