/*
 * Collects the dentable meshes, glass and loose parts under a vehicle at initialisation, then
 * passes explosions, glass switching and part loss on to those lists. The authoring half can be
 * driven by flags that the frame callback picks up, so nothing is added or stripped at the moment
 * a flag is set. The utilities at the end go the opposite way: they strip the deformation
 * components, put the low-quality variant in their place and let the vehicle refresh its
 * collections last.
 */
#include "world/vehicles/damage/DeformationController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/CrumpleMesh.h"
#include "world/vehicles/damage/Deformation.h"
#include "world/vehicles/damage/DropOff.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::DeformationController) {
    ENGINE_FIELD(applyComponents);
    ENGINE_FIELD(removeComponents);
    ENGINE_FIELD(hardness);
    ENGINE_FIELD(mainParent);
    ENGINE_FIELD(mainCabs);
    ENGINE_FIELD(parts);
}

namespace App {

using engine::List, engine::Ref;

// Gathers the matches in a list of its own before destroying the first, so the search never runs
// over an object whose components are already going.
template <class T>
static void DestroyComponents(const Ref<engine::Sceneling>& object) {
    List<Ref<T>> found;
    object->FindAll(found);
    while (!found.IsEmpty()) found.TakeLast()->Destroy();
}

void DeformationController::Initialize(const Ref<VehicleComponents>&) {
    isInitialized = true;
    deformables.Clear();
    fragmentableParts.Clear();
    dropOffs.Clear();
    Sceneling()->FindAllInChildren(deformables);
    Sceneling()->FindAllInChildren(fragmentableParts);
    Sceneling()->FindAllInChildren(dropOffs);
}

void DeformationController::DropOffAll() {
    for (const auto& part : dropOffs)
        if (part) part->Now();
}

void DeformationController::ExplodeAllGlass(engine::Vector3 centerOfExplosion) {
    // The direction is cut to unit length, so the distance from the blast does not matter: with
    // the blast at the origin, glass at (3, 0, 4) gets (0.6, 0, 0.8).
    for (const auto& glass : fragmentableParts)
        if (glass) glass->Explode((glass->Sceneling()->Position() - centerOfExplosion).Unit(), 3);
}

void DeformationController::ActivateAllGlass(bool activate) {
    for (const auto& glass : fragmentableParts)
        if (glass) glass->Sceneling()->SetActive(activate);
}

void DeformationController::OnFrame(float) {
    if (!isInitialized) return;
    // The exchange clears the request before anything runs, so setting the flag once acts once,
    // and a request made after a completed `Apply` is dropped.
    if (std::exchange(applyComponents, false) && !componentsApplied) Apply();
    if (std::exchange(removeComponents, false)) RemoveComponents();
    if (!std::exchange(tagAndLayerApplied, true)) ApplyTagAndLayer();
}

void DeformationController::MakeDeformable(const Ref<engine::Sceneling>& object) {
    if (!object->FindComponent<engine::Collider>()) AddBoxAroundRenderer(object);
    // A mesh that is already there keeps its own hardness.
    if (object->FindComponent<CrumpleMesh>()) return;
    const auto mesh = object->AddComponent<CrumpleMesh>();
    mesh->OverrideMaster = true;
    mesh->Hardness = hardness;
    deformables.AddUnique(mesh);
}

void DeformationController::Apply() {
    for (const auto& cab : mainCabs) MakeDeformable(cab);
    // The cabs are done by now, but `componentsApplied` stays false, so the call can be repeated
    // once the parts are filled in; the cabs' meshes are then left as they are.
    if (parts.IsEmpty())
        return engine::Log::Error("! exception: {0} ApplyComponents() Fill parts array by childs at first", Path());
    for (const auto& part : parts) {
        MakeDeformable(part);
        part->FindOrAdd<DropOff>();
    }
    componentsApplied = true;
}

void DeformationController::RemoveComponents() {
    for (const auto& part : parts) {
        DestroyComponents<engine::BoxCollider>(part);
        DestroyComponents<DropOff>(part);
        DestroyComponents<CrumpleMesh>(part);
    }
}

void DeformationController::ApplyTagAndLayer() {
    for (const auto* objects : {&mainCabs, &parts}) {
        for (const auto& object : *objects) {
            object->SetTag(Tags::VehicleCollider);
            object->SetLayer(Layers::Impact);
        }
    }
}

Ref<engine::Collider> AddBoxAroundRenderer(const Ref<engine::Sceneling>& object) {
    const auto box = object->AddComponent<engine::BoxCollider>();
    if (const auto renderer = object->FindComponent<engine::Renderer>()) {
        box->SetCenter(renderer->LocalBounds().Center());
        box->SetSize(renderer->LocalBounds().Size());
    }
    return box;
}

// --- DeformationUtils

void DeformationUtils::SetLowQuality(const Ref<VehicleComponents>& vehicle) {
    // Only this overload spares street vehicles; `RemoveDeformations` calls the other one and
    // converts them too.
    if (vehicle->IsStreetVehicle()) return;
    SetLowQuality(vehicle->Sceneling(), vehicle);
    vehicle->RefreshVehicleCollections();
}

void DeformationUtils::SetLowQuality(const Ref<engine::Sceneling>& object, const Ref<VehicleComponents>& vehicle) {
    DestroyComponents<Deformation>(object);
    DestroyComponents<DeformationController>(object);
    object->FindOrAdd<DeformationLowQuality>()->Initialize(vehicle);
}

void DeformationUtils::RemoveDeformations(const Ref<VehicleComponents>& vehicle) {
    const auto controller = vehicle->FindComponent<DeformationController>();
    if (!controller) return;
    const auto& mainParent = controller->mainParent;
    DisableDeformationComponents(mainParent, false);
    for (const auto& cab : controller->mainCabs) DisableDeformationComponents(cab, false);
    for (const auto& part : controller->parts) {
        // The main parent and the cabs were handled above and must keep their colliders, even if
        // they are also listed among the parts.
        if (!part || part == mainParent || controller->mainCabs.Contains(part)) continue;
        std::string name = part->Name();
        std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
        // A roof keeps its colliders: "Cab_Roof" becomes "cab_roof", the search succeeds and false
        // is passed, while "Door_L" yields true and loses its enabled ones.
        DisableDeformationComponents(part, name.find("_roof") == std::string::npos);
    }
    DestroyComponents<CrumpleMesh>(vehicle->Sceneling());
    // Comes after the loops because it destroys the controller whose lists they read.
    SetLowQuality(vehicle->Sceneling(), vehicle);
    vehicle->RefreshVehicleCollections();
}

void DeformationUtils::DisableDeformationComponents(const Ref<engine::Sceneling>& obj, bool destroyColliders) {
    if (!obj) return;
    DestroyComponents<DropOff>(obj);
    DestroyComponents<CrumpleMesh>(obj);
    if (!destroyColliders) return;
    List<Ref<engine::Collider>> colliders;
    obj->FindAll(colliders);
    for (const auto& collider : colliders)
        if (collider->IsEnabled()) collider->Destroy();
}

}
