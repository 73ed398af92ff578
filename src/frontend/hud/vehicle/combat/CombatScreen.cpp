/*
 * Holds what the screens of fighting vehicles and mounts share. Hints for the top bar pass through
 * SetTopHint, which keeps its own copy of each, so that OnHide can take them all off. The
 * transformable screen passes clicks on the switch control to OnSwitch and shows the control by a
 * flag from its controller. The rider screen stands apart and goes by the weapon in the hero's
 * hands.
 */
#include "frontend/hud/vehicle/combat/CombatScreen.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "frontend/hud/vehicle/SwitchTransformableObjectsControl.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::CombatVehicleView) {}
ENGINE_DESCRIBE(App::RiderView) {
    ENGINE_FIELD(attackButton);
    ENGINE_FIELD(attackHint);
}
ENGINE_DESCRIBE(App::TransformableVehicleView) { ENGINE_FIELD(m_SwitchTransformerControl); }

namespace App {

using engine::Ref;

// A missing director, player or vehicle gives null, and the camera then stays as it was.
Ref<VehicleComponents> FollowHeroVehicle(const Ref<GameplayDirector>& director) {
    const auto player = director ? director->Player() : nullptr;
    const auto vehicle = player ? player->GetVehicle() : nullptr;
    if (vehicle) director->CameraManager()->SetVehicleCamera(vehicle);
    return vehicle;
}

void CombatVehicleView::SetTopHint(const char* inputActionName, bool isShown) {
    HintDefinition hint;
    hint.InputActionName = inputActionName;
    SetTopHint(hint, isShown);
}

void CombatVehicleView::SetTopHint(const HintDefinition& hint, bool isShown) {
    if (!m_hintsManager) return;
    // The bar must get the copy in the list, not the argument, which may be a local of the caller.
    // A std::list does not move its elements when others are added, so the addresses hold. Turning
    // "FlyUp" on and then off inserts one entry and finds it again the second time.
    auto known = std::ranges::find_if(m_TopHints, [&](const HintDefinition& each) { return each.IsEqual(hint); });
    if (known == m_TopHints.end()) known = m_TopHints.insert(known, hint);
    if (isShown)
        m_hintsManager->AddHint(App::TargetHintBar::Top, *known);
    else
        m_hintsManager->RemoveHint(App::TargetHintBar::Top, *known);
}

void CombatVehicleView::OnHide(bool suspend) {
    PlayerViewBase::OnHide(suspend);
    // Needs no check of the manager: without one SetTopHint returns before it adds an entry, so
    // the list is empty. The entries stay for the next show.
    for (const HintDefinition& hint : m_TopHints) m_hintsManager->RemoveHint(App::TargetHintBar::Top, hint);
}

void RiderView::OnRefresh(bool) {
    const WeaponVars& weapon = vars->player.weapon;
    if (!VarIsDirty(weapon.hasWeapon, weapon.isMeleeWeapon)) return;
    // A gun gives true && !false = true; a melee weapon gives true && !true = false, and so do
    // empty hands.
    const bool hasGun = weapon.hasWeapon.Value() && !weapon.isMeleeWeapon.Value();
    attackButton->SetActive(hasGun);
    if (!m_hintsManager) return;
    if (hasGun)
        m_hintsManager->AddHint(TargetHintBar, attackHint);
    else
        m_hintsManager->RemoveHint(TargetHintBar, attackHint);
}

void TransformableVehicleView::OnInitialize() {
    CombatVehicleView::OnInitialize();
    m_SwitchTransformerControl->Initialize(GetController().As<ITransformableViewController>());
    // Looks OnSwitch up at the click instead of copying it, so the controller may assign it after
    // this line.
    m_SwitchTransformerControl->OnButtonClickAction = [this](const std::string& vehicleID) { OnSwitch(vehicleID); };
    m_SwitchTransformerControl->Sceneling()->SetActive(false);
}

void TransformableVehicleView::OnShow(bool resume) {
    CombatVehicleView::OnShow(resume);
    m_SwitchTransformerControl->OnShow();
    m_SwitchTransformerControl->Sceneling()->SetActive(IsAvailableSwitchControl.Value());
}

void TransformableVehicleView::OnRefresh(bool force) {
    CombatVehicleView::OnRefresh(force);
    if (VarIsDirty(IsAvailableSwitchControl))
        m_SwitchTransformerControl->Sceneling()->SetActive(IsAvailableSwitchControl.Value());
    if (VarIsDirty(IsAvailableExitVehicleButton)) shared->vehicleButton.SetActive(IsAvailableExitVehicleButton.Value());
}

}
