// Components that set a scene up for the device: what is loaded, what is kept and how well it is drawn.
#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/GameConfigProvider.h"
#include "world/rendering/details/DetailsInstancedRenderer.h"

namespace App {

using engine::Quality, engine::Ref;

/// False when there is no such template.
static bool CreateBuiltIn(const std::string& path, const Ref<engine::Sceneling>& parent, bool isOnlyOnce) {
    if (!engine::Assets::Exists(path)) return false;
    // The part after the last slash: "Sorvani/AudioAdsManager" gives "AudioAdsManager". Without a
    // slash, npos + 1 wraps to 0 and the whole path is the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    // An object that already bears the name counts as success, so callers report only templates
    // that do not exist. The new object is given the bare name, which is what lets the next search
    // find it.
    if (!isOnlyOnce || !engine::Scenes::FindByName(name))
        engine::Assets::Load<engine::Blueprint>(path)->Instantiate(parent)->SetName(name);
    return true;
}

/// Creates built-in templates, and goes.
class MobileOnlyResourcesBootstrap final : public engine::Component {
    ENGINE_TYPE(MobileOnlyResourcesBootstrap)
private:
    void OnObjectCreated() override {
        // Entries of nothing but spaces and tabs are passed over without a warning.
        for (const std::string& path : resourceBlueprintPaths)
            if (path.find_first_not_of(" \t") != std::string::npos && !CreateBuiltIn(path, parent, skipIfExistsByName))
                engine::Log::Warning("[MobileOnlyResourcesBootstrap] Blueprint not found in Resources at path: '{0}'",
                                     path);
        // Done even if some templates were missing; there is no second try.
        Sceneling()->Destroy();
    }

    engine::List<std::string> resourceBlueprintPaths{"Sorvani/AudioAdsManager", "GamePromo"};
    Ref<engine::Sceneling> parent;
    bool skipIfExistsByName = true;
};

// Creates a single template and, unlike the bootstrap above, stays in the scene. Its messages are
// logged under the tag MobileSceneBlueprintLoader.
class BannersAdsSceneBlueprintLoader final : public engine::Component {
    ENGINE_TYPE(BannersAdsSceneBlueprintLoader)
private:
    void OnObjectCreated() override {
        if (resourceBlueprintName.empty())
            engine::Log::Warning("[MobileSceneBlueprintLoader] resourceBlueprintName is empty.");
        else if (!CreateBuiltIn(resourceBlueprintName, parent, skipIfExistsByName))
            engine::Log::Error("[MobileSceneBlueprintLoader] Blueprint '{0}' not found in Resources/",
                               resourceBlueprintName);
    }

    std::string resourceBlueprintName;
    Ref<engine::Sceneling> parent;
    bool skipIfExistsByName = true;
};

/// The first object with it survives scene changes, others do not.
class DontDestroy final : public engine::Component {
    ENGINE_TYPE(DontDestroy)
private:
    void OnObjectCreated() override {
        // Leaves before Keep, so a later copy removes its whole object, with whatever other
        // components it carries, and the first stays registered.
        if (_instance) return Sceneling()->Destroy();
        _instance = this;
        engine::Scenes::Keep(Sceneling());
    }

    static inline Ref<DontDestroy> _instance;
};

// Keeps its object without looking for an earlier copy, which is the difference from DontDestroy.
class DontDestroyOnLoadObject final : public engine::Component {
    ENGINE_TYPE(DontDestroyOnLoadObject)
private:
    void OnObjectCreated() override { engine::Scenes::Keep(Sceneling()); }
};

/// Chooses the game's configuration by the id of the application.
class CheckAppContainer final : public engine::Component {
    ENGINE_TYPE(CheckAppContainer)
private:
    void OnObjectCreated() override {
        // The two lists are paired by position, and surplus entries of the longer one are ignored.
        // If an id occurs twice the later container wins; if none fits, the configuration stays as
        // it was.
        for (size_t i = 0; i < std::min(appId.size(), containers.size()); ++i)
            if (appId[i] == engine::Platform::ApplicationId())
                FindComponent<ConfigContainer>()->SetGameConfig(containers[i]);
    }

    engine::List<engine::Held<GameConfigDataform>> containers;
    engine::List<std::string> appId; ///< one for each container
};

// Aims at 30 frames a second and sets the physics step to the same 1/30 s, about 33 ms, so that at
// full speed one step falls to each frame.
class FramerateSetter final : public engine::Component {
    ENGINE_TYPE(FramerateSetter)
private:
    void OnFirstFrame() override {
        Quality::Current().frameRate = 30;
        engine::Time::SetPhysicsDelta(1.f / 30);
    }
};

/// Shrinks the textures on a device with little memory.
class GetMemory final : public engine::Component {
    ENGINE_TYPE(GetMemory)
private:
    void OnObjectCreated() override {
        const int megabytes = engine::Platform::SystemMemory();
        // From 4000 MB up nothing changes, nor at exactly 2900 or 2000, which are exempt from the
        // steps below.
        if (megabytes >= 4000 || megabytes == 2900 || megabytes == 2000) return;
        // The less memory, the higher the limit: 3500 MB gives 1, 2500 gives 2 and 1500 gives 3.
        Quality::Current().mipLimit = megabytes > 2900 ? 1 : megabytes > 2000 ? 2 : 3;
        Quality::Current().anisotropy = 1;
    }
};

/// Widens its camera's view on narrow screens.
class GetResolutionCamera final : public engine::Component {
    ENGINE_TYPE(GetResolutionCamera)
private:
    void OnObjectCreated() override {
        const auto camera = FindComponent<engine::Camera>(), main = engine::Camera::Main();
        // The main camera's shape decides, though it is this object's camera that gets changed.
        // Without a main camera its own is measured.
        const float aspect = (main ? main : camera)->Aspect();
        if (aspect < 1.3f) return;
        // The label serves the log alone; the choice below compares the aspect again, so the
        // thresholds must be kept alike in both places.
        engine::Log::Info("{0}", aspect >= 2 ? "18:9" : aspect >= 1.7f ? "16:9" : aspect >= 1.5f ? "3:2" : "4:3");
        if (aspect >= 2) return;
        // With Multi at 1, a view of 60 degrees becomes 69 at 16:9, 78 at 3:2 and 84 at 4:3. A 2D
        // camera changes only below 1.5, and there Multi is added: a size of 5 becomes 6.
        if (!Camera2D)
            camera->SetFieldOfView(camera->FieldOfView() *
                                   (aspect >= 1.7f   ? 1.15f
                                    : aspect >= 1.5f ? 1.3f
                                                     : 1.4f) *
                                   Multi);
        else if (aspect < 1.5f)
            camera->SetOrthographicSize(camera->OrthographicSize() + Multi);
    }

    // A factor for perspective cameras but an addend for 2D ones, so 1 is neutral only for the
    // former.
    float Multi = 1;
    bool Camera2D = false;
};

/// Shows more detail while it is enabled.
class introLodBiasOverride final : public engine::Component {
    ENGINE_TYPE(introLodBiasOverride)
private:
    void OnObjectEnabled() override {
        // Stored before the change so that disabling can restore it: 2 becomes 5 and then 2 again.
        // Whatever others set in between is lost at that moment.
        originalLodBias = Quality::Current().detailBias;
        Quality::Current().detailBias *= 2.5f;
    }
    void OnObjectDisabled() override { Quality::Current().detailBias = originalLodBias; }

    float originalLodBias = 1;
};

/// Sets how far the ground's foliage is drawn by the graphics quality.
class qualityTerrain final : public GameplayObject {
    ENGINE_TYPE(qualityTerrain)
private:
    void OnInitialize() override {
        const int quality = gameplayDirector->Saves()->settingsSave.graphicQuality;
        // Quality 0, or a value outside the known range, switches the foliage off.
        terrain->SetEnabled(quality >= 1 && quality <= 3);
        // Doubles with each level: 20 at quality 1, 40 at 2 and 80 at 3. The test before it also
        // keeps odd saved values out of the shift.
        if (terrain->IsEnabled()) terrain->cullingSettings.RenderDistance = float(10 << quality);
    }

    Ref<Zt::DetailsRenderingSystem::DetailsInstancedRenderer> terrain;
};

/// Tells the renderer that these objects, or else all its children, never move.
class StaticBatching final : public engine::Component {
    ENGINE_TYPE(StaticBatching)
private:
    void OnObjectCreated() override {
        for (const auto& object : gos.IsEmpty() ? Sceneling()->Children() : gos) object->SetStatic(true);
    }

    // Naming even one object here means the children are no longer taken.
    engine::List<Ref<engine::Sceneling>> gos;
};

// Switches its object off as soon as it is created; other code has to activate it when it is
// wanted.
class startDisableObj final : public engine::Component {
    ENGINE_TYPE(startDisableObj)
private:
    void OnObjectCreated() override { Sceneling()->SetActive(false); }
};

// Markers that content may carry; they do nothing.
class QuestObjectiveShortcutSwitch final : public engine::Component {
    ENGINE_TYPE(QuestObjectiveShortcutSwitch)
};
class NintendoSwitchSaveManager final : public engine::Component {
    ENGINE_TYPE(NintendoSwitchSaveManager)
};
class HolmvarInit final : public engine::Component {
    ENGINE_TYPE(HolmvarInit)
};
class OstrelDefine final : public engine::Component {
    ENGINE_TYPE(OstrelDefine)
};

}

ENGINE_DESCRIBE(App::MobileOnlyResourcesBootstrap) {
    ENGINE_FIELD(resourceBlueprintPaths);
    ENGINE_FIELD(parent);
    ENGINE_FIELD(skipIfExistsByName);
}
ENGINE_DESCRIBE(App::BannersAdsSceneBlueprintLoader) {
    ENGINE_FIELD(resourceBlueprintName);
    ENGINE_FIELD(parent);
    ENGINE_FIELD(skipIfExistsByName);
}
ENGINE_DESCRIBE(App::DontDestroy) {}
ENGINE_DESCRIBE(App::DontDestroyOnLoadObject) {}
ENGINE_DESCRIBE(App::CheckAppContainer) {
    ENGINE_FIELD(containers);
    ENGINE_FIELD(appId);
}
ENGINE_DESCRIBE(App::FramerateSetter) {}
ENGINE_DESCRIBE(App::GetMemory) {}
ENGINE_DESCRIBE(App::GetResolutionCamera) {
    ENGINE_FIELD(Multi);
    ENGINE_FIELD(Camera2D);
}
// The stored bias is not listed, being taken afresh each time the component is enabled.
ENGINE_DESCRIBE(App::introLodBiasOverride) {}
ENGINE_DESCRIBE(App::qualityTerrain) { ENGINE_FIELD(terrain); }
ENGINE_DESCRIBE(App::StaticBatching) { ENGINE_FIELD(gos); }
ENGINE_DESCRIBE(App::startDisableObj) {}
ENGINE_DESCRIBE(App::QuestObjectiveShortcutSwitch) {}
ENGINE_DESCRIBE(App::NintendoSwitchSaveManager) {}
ENGINE_DESCRIBE(App::HolmvarInit) {}
ENGINE_DESCRIBE(App::OstrelDefine) {}
