/*
 * Places a screen element by a target rectangle, either as its child or with the same layout under
 * its own parent. Init registers the element once, and MoveTo does the work for both the platform
 * and the controller variant.
 */
#include "foundation/input/hints/RepositionElements.h"
#include "engine/core/Describe.h"
#include "foundation/input/hints/ControllerElements.h"
#include "foundation/input/hints/PlatformManagers.h"

ENGINE_DESCRIBE(App::BaseRepositionElement) {
    ENGINE_FIELD(reparent);
    ENGINE_FIELD(reparentAsFirstChild);
}
ENGINE_DESCRIBE(App::PlatformRepositionElement) {
    ENGINE_FIELD(groups);
    ENGINE_FIELD(targetTransform);
}
ENGINE_DESCRIBE(App::ControllerRepositionElement) {
    ENGINE_FIELD(controllers);
    ENGINE_FIELD(defaultTransform);
    ENGINE_FIELD(targetTransform);
}

namespace App {

void BaseRepositionElement::MoveTo(const engine::Ref<engine::RectTransform>& target) {
    const auto rect = FindComponent<engine::RectTransform>();
    if (!rect || !target) return;
    const auto object = Sceneling(), place = target->Sceneling();
    if (reparent) {
        // The parent comes first, as the local position and scale set below are relative to it.
        object->SetParent(place);
        if (reparentAsFirstChild) object->SetSiblingIndex(0);
        rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        rect->SetPivot({0.5f, 0.5f});
        object->SetLocalPosition({});
        object->SetLocalScale(engine::Vector3::One);
    } else {
        // Anchors and pivot come before the position, which is measured from them. The size is
        // copied in this branch only.
        rect->SetAnchors(target->AnchorMin(), target->AnchorMax());
        rect->SetPivot(target->Pivot());
        rect->SetSizeDelta(target->SizeDelta());
        // Side by side both follow the canvas. What was hidden still lies where the canvas had its former size.
        if (object->Parent() == place->Parent())
            rect->SetAnchoredPosition(target->AnchoredPosition());
        else
            object->SetPosition(place->Position());
    }
}

void PlatformRepositionElement::Register() {
    if (const auto manager = ManagerFor<PlatformRepositionManager>(*this))
        manager->RegisterElement(this);
    else if (groups.Contains(CurrentPlatformGroup()))
        MoveTo(targetTransform);
}

void PlatformRepositionElement::Reposition() {
    // If this is the first call, Init registers the element and the manager may call Reposition
    // from within. The flag set before Register ends that recursion, and MoveTo merely repeats the
    // same move.
    Init();
    MoveTo(targetTransform);
}

void ControllerRepositionElement::Register() {
    // Unlike a platform element, this one has no fallback: without a manager, registering leaves
    // it where it is.
    if (const auto manager = ManagerFor<ControllerRepositionManager>(*this)) manager->RegisterElement(this);
}

void ControllerRepositionElement::Reposition() {
    Init();
    MoveTo(targetTransform);
}

}
