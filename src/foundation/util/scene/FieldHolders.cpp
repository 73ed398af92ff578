/*
 * Declares components and one asset that hold authored fields, and describes them to the engine
 * together with marker types whose classes come from the included headers. The classes stand
 * inside `App`, the descriptions outside it, which is why these spell out the namespace. A class
 * and its description go together: a field added to one has to be added to the other to be
 * described.
 */
#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/util/scene/AirTrackVehicleSpawnPoint.h"
#include "foundation/util/scene/GizmoTag.h"
#include "foundation/util/scene/QvAudioObject.h"

// What scenes may carry without it doing anything in the game.

namespace App {

class SelectorHelperButton final : public engine::Component {
    ENGINE_TYPE(SelectorHelperButton)
    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::Text> m_text;
};

class VehicleSpawnSelectorHelper final : public engine::Component {
    ENGINE_TYPE(VehicleSpawnSelectorHelper)
    engine::Held<engine::Blueprint> listButtonBlueprint;
    engine::Ref<engine::Sceneling> list, selectionDialog;
    engine::Ref<engine::Text> currentIDText, maxVehiclesText;
    engine::Ref<engine::Button> nextBtn, selectBtn, plusBtn, minusBtn;
    // Typed as the base component, so no header of a concrete spawner is needed here.
    engine::Ref<engine::Component> m_vehicleSpawner;
    engine::List<std::string> m_allCarIDs;
};

// Derives from `Asset`, unlike the other classes here, so it is not attached to an object as a
// component.
class ReferenceTestScript final : public engine::Asset {
    ENGINE_TYPE(ReferenceTestScript)
    engine::List<engine::Held<engine::AudioClip>> clips;
};

class TriggerSetBool final : public engine::Component {
    ENGINE_TYPE(TriggerSetBool)
    engine::Ref<engine::Component> target;
};

class poutacID final : public engine::Component {
    ENGINE_TYPE(poutacID)
    std::string ID_hry;
};

// `oldScale` is 0 until the first frame and then takes the authored scale: with `particlesScale`
// at 2 it goes from 0 to 2. It is left out of the description because it is derived at run time.
class EffectsParticleSystemScaler final : public engine::Component {
    ENGINE_TYPE(EffectsParticleSystemScaler)
    void OnFirstFrame() override { oldScale = particlesScale; }
    float particlesScale = 1, oldScale = 0;
};

class BoringDebugs final : public engine::Component {
    ENGINE_TYPE(BoringDebugs)
};
class Loading final : public engine::Component {
    ENGINE_TYPE(Loading)
};
class Controller final : public engine::Component {
    ENGINE_TYPE(Controller)
};
class Wheel_Rotate_CSOverload final : public engine::Component {
    ENGINE_TYPE(Wheel_Rotate_CSOverload)
};

}

ENGINE_DESCRIBE(App::AirTrackVehicleSpawnPoint) { ENGINE_FIELD(VehicleSettingsID); }
ENGINE_DESCRIBE(App::TriggerSetBool) { ENGINE_FIELD(target); }
ENGINE_DESCRIBE(App::poutacID) { ENGINE_FIELD(ID_hry); }
ENGINE_DESCRIBE(App::EffectsParticleSystemScaler) { ENGINE_FIELD(particlesScale); }
ENGINE_DESCRIBE(App::BoringDebugs) {}
ENGINE_DESCRIBE(App::Loading) {}
ENGINE_DESCRIBE(App::QvAudioObject) {}
ENGINE_DESCRIBE(App::Controller) {}
ENGINE_DESCRIBE(App::Wheel_Rotate_CSOverload) {}
ENGINE_DESCRIBE(App::GizmoTag) {
    ENGINE_FIELD(color);
    ENGINE_FIELD(size);
    ENGINE_FIELD(drawForwardArrow);
}
// A component of its own, not derived from `GizmoTag`, so the three fields above are not part of
// it.
ENGINE_DESCRIBE(App::ArrowGizmo) {}
ENGINE_DESCRIBE(App::SelectorHelperButton) {
    ENGINE_FIELD(m_button);
    ENGINE_FIELD(m_text);
}
// Lists every field of the class, private ones included; `selectionDialog` stands later here than
// in its declaration.
ENGINE_DESCRIBE(App::VehicleSpawnSelectorHelper) {
    ENGINE_FIELD(listButtonBlueprint);
    ENGINE_FIELD(list);
    ENGINE_FIELD(currentIDText);
    ENGINE_FIELD(maxVehiclesText);
    ENGINE_FIELD(selectionDialog);
    ENGINE_FIELD(nextBtn);
    ENGINE_FIELD(selectBtn);
    ENGINE_FIELD(plusBtn);
    ENGINE_FIELD(minusBtn);
    ENGINE_FIELD(m_vehicleSpawner);
    ENGINE_FIELD(m_allCarIDs);
}
ENGINE_DESCRIBE(App::ReferenceTestScript) { ENGINE_FIELD(clips); }
