/*
 * Declares a few types that have fields but no behaviour, and describes them to the engine
 * together with the gizmo types from GizmoTag.h. The classes are defined in this source itself,
 * since nothing else has to name them; what ties them to scene data is the descriptions at the
 * end.
 */
#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "util/scene/GizmoTag.h"

// What scenes may carry without it doing anything in the game.

namespace App {

class SelectorHelperButton final : public engine::Component {
    // ENGINE_DESCRIBE takes the addresses of the fields below from outside the class, so
    // ENGINE_TYPE has to leave them reachable there.
    ENGINE_TYPE(SelectorHelperButton)
    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::Text> m_text;
};

// Keeps the references of a vehicle selection dialog: its list, texts and buttons, the spawner and
// the car IDs. No code here reads them.
class VehicleSpawnSelectorHelper final : public engine::Component {
    ENGINE_TYPE(VehicleSpawnSelectorHelper)
    engine::Held<engine::Blueprint> listButtonBlueprint;
    engine::Ref<engine::Sceneling> list, selectionDialog;
    engine::Ref<engine::Text> currentIDText, maxVehiclesText;
    engine::Ref<engine::Button> nextBtn, selectBtn, plusBtn, minusBtn;
    engine::Ref<engine::Component> m_vehicleSpawner;
    engine::List<std::string> m_allCarIDs;
};

// An asset rather than a component, so it isn't attached to a sceneling; it holds a list of clips.
class ReferenceTestScript final : public engine::Asset {
    ENGINE_TYPE(ReferenceTestScript)
    engine::List<engine::Held<engine::AudioClip>> clips;
};

}

// Only the description is here; the class and its fields come from the header.
ENGINE_DESCRIBE(App::GizmoTag) {
    type.Field("color", &GizmoTag::color);
    type.Field("size", &GizmoTag::size);
    type.Field("drawForwardArrow", &GizmoTag::drawForwardArrow);
}
ENGINE_DESCRIBE(App::ArrowGizmo) {}
ENGINE_DESCRIBE(App::SelectorHelperButton) {
    type.Field("m_button", &SelectorHelperButton::m_button);
    type.Field("m_text", &SelectorHelperButton::m_text);
}
// Each entry pairs a name with a member, so a field added to the class also needs an entry here to
// be described.
ENGINE_DESCRIBE(App::VehicleSpawnSelectorHelper) {
    type.Field("listButtonBlueprint", &VehicleSpawnSelectorHelper::listButtonBlueprint);
    type.Field("list", &VehicleSpawnSelectorHelper::list);
    type.Field("currentIDText", &VehicleSpawnSelectorHelper::currentIDText);
    type.Field("maxVehiclesText", &VehicleSpawnSelectorHelper::maxVehiclesText);
    type.Field("selectionDialog", &VehicleSpawnSelectorHelper::selectionDialog);
    type.Field("nextBtn", &VehicleSpawnSelectorHelper::nextBtn);
    type.Field("selectBtn", &VehicleSpawnSelectorHelper::selectBtn);
    type.Field("plusBtn", &VehicleSpawnSelectorHelper::plusBtn);
    type.Field("minusBtn", &VehicleSpawnSelectorHelper::minusBtn);
    type.Field("m_vehicleSpawner", &VehicleSpawnSelectorHelper::m_vehicleSpawner);
    type.Field("m_allCarIDs", &VehicleSpawnSelectorHelper::m_allCarIDs);
}
ENGINE_DESCRIBE(App::ReferenceTestScript) { type.Field("clips", &ReferenceTestScript::clips); }
