/*
 * Runs a cycle in which successive uses of the power place a first portal, place a second that
 * opens the pair, then begin again with a new first portal. The current phase governs what is
 * shown: SetPhase brings the gateway effect, the portal meshes and the two view cameras in line
 * with it. Placement follows a ray from the camera towards the virtual target, and a miss places
 * nothing. The controller also lists the objects in transit, which the portals' transitions
 * consult so that nothing bounces straight back; a repeating call drops them once they are well
 * clear.
 */
#include "world/abilities/portal/PortalController.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/portal/PortalTransition.h"
#include "world/abilities/portal/PortalView.h"
#include "world/characters/PlayerAgent.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::PortalController) {
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(portal1);
    ENGINE_FIELD(portal2);
    ENGINE_FIELD(meshes);
    ENGINE_FIELD(portalRenderer1);
    ENGINE_FIELD(portalRenderer2);
    ENGINE_FIELD(portalTransitTransform1);
    ENGINE_FIELD(portalTransitTransform2);
    ENGINE_FIELD(gatewayEffect);
    ENGINE_FIELD(distanceOutOfPortal);
}

ENGINE_DESCRIBE(App::PortalMirror) {
    ENGINE_FIELD(outTransform);
    ENGINE_FIELD(portalIndex);
    ENGINE_FIELD(portalController);
}

ENGINE_DESCRIBE(App::AbilityPortal) {
    ENGINE_FIELD(energyModifier);
    ENGINE_FIELD(portalController);
}

namespace App {

using engine::Physics, engine::Quaternion, engine::RayHit, engine::Ref, engine::Vector3;

// Runs from Activate, which takes a null portalView1 as the sign that nothing has been looked up
// yet. PortalView::OnLateFrame does nothing until it has the player camera set here.
void PortalController::Initialization() {
    portalTransition1 = portalTransitTransform1->FindComponent<PortalTransition>();
    portalTransition2 = portalTransitTransform2->FindComponent<PortalTransition>();
    portalView1 = portal1->FindComponent<PortalView>();
    portalView2 = portal2->FindComponent<PortalView>();
    portalView1->playerCamera = portalView2->playerCamera = ServiceLocator::GetCamera();
}

RayHit PortalController::GetCrossHit() const {
    const Vector3 direction = player->GameplayDirector()->VirtualTarget()->GetDirection();
    return Physics::CastRay(ServiceLocator::GetCamera()->Sceneling()->Position(), direction, Physics::Endless,
                            {.layers = layerMask, .hitsTriggers = false});
}

bool PortalController::CanActivateByCross() {
    // Whatever the ray meets first decides: if layerMask lets it stop on another layer, ground
    // behind that does not count.
    const RayHit hit = GetCrossHit();
    return hit && LayerMasks::Of({Layers::Climbable, Layers::Ground}).Has(hit.collider->Sceneling()->Layer());
}

void PortalController::Activate(const Ref<engine::Sceneling>& owner) {
    if (!portalView1) Initialization();
    ownerTransform = owner;
    Sceneling()->SetParent({});
    switch (phase) {
    case Phase::None: return DoFirstPhase();
    case Phase::FirstDone: return DoSecondPhase();
    case Phase::SecondDone: return DoNonePhase();
    }
}

// On a miss this returns before touching the portal, so the caller keeps its phase and the next
// use tries again. `facing` multiplies the normal: 1 turns the forward axis out of the surface, -1
// into it.
bool PortalController::Place(const Ref<engine::Sceneling>& portal, PortalTransition& transition, float facing) {
    const RayHit hit = GetCrossHit();
    if (!hit) return false;
    // True for slopes up to about 37 degrees. The look direction is then close to Vector3::Up,
    // which would be a poor up vector, hence the camera's flattened forward below.
    const bool isVertical = IsVerticalPortal(hit.normal);
    Vector3 position = hit.point;
    // A wall hit less than 2 m above or below the player's position is moved to 1.2 m above it.
    // With the player at height 10, a hit at 11.5 becomes 11.2, while one at 12.5 stays.
    if (const float feet = player->Position().y; !isVertical && std::abs(feet - position.y) < 2)
        position.y = feet + 1.2f;
    // On a floor it turns with the camera.
    const Vector3 up = isVertical ? ServiceLocator::GetCamera()->Sceneling()->Forward().Flat() : Vector3::Up;
    portal->SetActive(false); // forgets what was inside at the old place
    // A wall portal stands 1 m out along the normal, the gap that VehicleReach in PortalTransition
    // makes up for; a floor portal lies 3 cm above the ground.
    portal->SetPose(position + hit.normal * (isVertical ? 0.03f : 1), Quaternion::Look(hit.normal * facing, up));
    portal->SetActive(true);
    transition.isVertical = isVertical;
    transition.OpenPortal();
    return true;
}

void PortalController::DoFirstPhase() {
    if (!Place(portal1, *portalTransition1, 1)) return;
    // After an earlier pair the second portal still counts as open; if it is closed already, this
    // call has no effect.
    portalTransition2->ClosePortal();
    transitions.Clear();
    SetPhase(Phase::FirstDone);
}

void PortalController::DoSecondPhase() {
    if (!Place(portal2, *portalTransition2, -1)) return;
    // DoNonePhase leaves this call running, so on a later pair it may still be pending and must
    // not be started twice. m_ViewUpdate is cancelled on the way back to Phase::None and so starts
    // afresh.
    if (!m_CleanUp.IsPending()) m_CleanUp = CallRepeating(0.5f, 0.5f, [this] { ClearDoneTransition(); });
    m_ViewUpdate = CallRepeating(0.5f, 0.5f, [this] { CameraRenderInPlayerView(); });
    SetPhase(Phase::SecondDone);
}

// The third use drops the pair and places the next first portal in the same call. If the ray
// misses, the phase stays None, with meshes and views already off.
void PortalController::DoNonePhase() {
    m_ViewUpdate.Cancel();
    SetPhase(Phase::None);
    DoFirstPhase();
}

void PortalController::SetPhase(Phase value) {
    // Must be stored first, since IsPortalOpened reads it for the meshes and the views below.
    phase = value;
    SetActiveSafe(gatewayEffect, phase == Phase::FirstDone);
    SetMeshesVisibility(IsPortalOpened());
    CameraRenderInPlayerView();
}

void PortalController::CameraRenderInPlayerView() {
    for (const auto& [view, surface] :
         {std::pair{portalView1, portalRenderer1}, std::pair{portalView2, portalRenderer2}}) {
        // Checked at phase changes and every half second while the pair is open, so a view follows
        // its surface on and off the screen with a short delay. `view` is null if Disable comes
        // before the first Activate.
        if (view && IsPortalOpened() && surface->IsVisible())
            view->StartRendering();
        else if (view)
            view->StopRendering();
    }
}

void PortalController::SetMeshesVisibility(bool isVisible) {
    for (const auto& mesh : meshes) mesh->SetEnabled(isVisible);
}

void PortalController::ClearDoneTransition() {
    // An object has to be clear of both portals: with the default 2 m, one that is 3 m from the
    // first and 1 m from the second stays listed. References to objects that are gone are dropped
    // too.
    transitions.RemoveAll([this](const Ref<engine::Sceneling>& object) {
        return !object || (Distance(object->Position(), portalTransitTransform1->Position()) > distanceOutOfPortal &&
                           Distance(object->Position(), portalTransitTransform2->Position()) > distanceOutOfPortal);
    });
}

void PortalController::Disable() {
    if (ownerTransform) Sceneling()->SetParent(ownerTransform);
    m_CleanUp.Cancel();
    m_ViewUpdate.Cancel();
    SetPhase(Phase::None);
}

bool PortalMirror::IsVerticalPortal() const {
    // An index other than 1 means the second portal. Before the first Activate the transitions are
    // not looked up yet, and the answer is false.
    const auto transition =
        portalIndex == 1 ? portalController->portalTransition1 : portalController->portalTransition2;
    return transition && transition->isVertical;
}

void AbilityPortal::OnInitialized() {
    Ability::OnInitialized();
    portalController->Initialize(PlayerOwner());
}

void AbilityPortal::OnActivated(Vector3 position) {
    portalController->Activate(Sceneling());
    Ability::OnActivated(position);
    PlayCastAnimation();
}

void AbilityPortal::OnDisabled() {
    if (portalController) portalController->Disable();
    Ability::OnDisabled();
}

void AbilityPortal::OnObjectDestroyed() {
    // After Activate the controller is no longer a child of this object and could outlive it, so
    // it is destroyed explicitly.
    if (portalController) portalController->Sceneling()->Destroy();
}

}
