#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/scene/SceneObject.h"
#include "world/props/Billboards.h"

namespace App {

using engine::Platform, engine::Ref;

/// Shows a video billboard only while the player is inside the trigger.
class QuimmetTriggerScript final : public engine::Component {
    ENGINE_TYPE(QuimmetTriggerScript)
private:
    void OnFirstFrame() override { quimmetPlacementVideo->SetActive(false); }
    void OnTriggerEnter(const Ref<engine::Collider>& other) override { Show(other, true); }
    void OnTriggerExit(const Ref<engine::Collider>& other) override { Show(other, false); }
    void Show(const Ref<engine::Collider>& other, bool isShown) {
        if (other && other->Sceneling()->Tag() == Tags::Player) quimmetPlacementVideo->SetActive(isShown);
    }

    Ref<engine::Sceneling> quimmetPlacementVideo;
};

/// Tells the billboards which camera looks at them.
class OstrelCam final : public SceneObject {
    ENGINE_TYPE(OstrelCam)
private:
    int GetOrder() const override { return InitOrder::GUI; }
    void OnInitilize() override { AdvertPlacement::Viewer = engine::Camera::Main(); }
};

/// Pauses the billboards while it is enabled.
class OstrelPauseState final : public engine::Component {
    ENGINE_TYPE(OstrelPauseState)
private:
    void OnObjectEnabled() override { AdvertPlacement::IsPaused = true; }
    void OnObjectDisabled() override { AdvertPlacement::IsPaused = false; }
};

/// A button for testers that switches every advert on or off. The first one outlives the scenes.
class ToggleOstrelAdStats final : public engine::Component {
    ENGINE_TYPE(ToggleOstrelAdStats)
private:
    void OnObjectCreated() override {
        if (m_Instance) return Sceneling()->Destroy();
        m_Instance = this;
        engine::Scenes::Keep(Sceneling());
        hideButton->Clicked().Add(this, [] {
            engine::List<Ref<AdvertPlacement>> adverts;
            engine::Scenes::FindAll(adverts);
            for (const auto& advert : adverts) advert->SetEnabled(!advert->IsEnabled());
        });
    }

    static inline Ref<ToggleOstrelAdStats> m_Instance;
    Ref<engine::Button> hideButton;
};

/// Shows one of its posters, and draws another whenever nobody looks.
class BillboardAdOffsetTexture final : public engine::Component {
    ENGINE_TYPE(BillboardAdOffsetTexture)
private:
    void OnFirstFrame() override { Choose(); }
    void OnRendererHidden() override { Choose(); }
    void Choose() {
        const int chosen = engine::Random::Range(0, scenelings.Count());
        for (int i = 0; i < scenelings.Count(); ++i) scenelings[size_t(i)]->SetActive(i == chosen);
    }

    engine::List<Ref<engine::Sceneling>> scenelings;
};

/// A banner that stands upright and faces the camera.
class ChangePositionbanner final : public GameplayManager {
    ENGINE_TYPE(ChangePositionbanner)
public:
    void setPosEvent(const Ref<engine::Sceneling>& pos) { Sceneling()->SetPosition(pos->Position()); }

private:
    void OnInitialize() override { MainCam = engine::Camera::Main(); }
    void OnFrame(float) override {
        if (!MainCam) return;
        const engine::Vector3 way = MainCam->Sceneling()->Position() - Sceneling()->Position();
        if (way.x != 0 || way.z != 0) Sceneling()->SetForward({way.x, 0, way.z});
    }

    Ref<engine::Camera> MainCam;
};

/// Brings the banner to a place when a vehicle passes.
class checkCarPos final : public engine::Component {
    ENGINE_TYPE(checkCarPos)
private:
    void OnTriggerEnter(const Ref<engine::Collider>& other) override {
        if (other->Sceneling()->Tag() == Tags::HandleTrigger && pos && changepositionbanner)
            changepositionbanner->setPosEvent(pos);
    }

    Ref<engine::Sceneling> pos;
    Ref<ChangePositionbanner> changepositionbanner;
};

/// Switches its object off on a device that is short of memory.
class KelvangMemOptimal final : public engine::Component {
    ENGINE_TYPE(KelvangMemOptimal)
private:
    void OnObjectCreated() override {
        if (Platform::SystemMemory() < minMemory) Sceneling()->SetActive(false);
    }

    int minMemory = 1500; ///< MB
};

/// Stands in for an advert cube, to tell when it would be seen. A device that is short of memory drops unseen cubes.
class KelvangVisibleCube final : public engine::Component {
    ENGINE_TYPE(KelvangVisibleCube)
private:
    bool IsShortOfMemory() const { return Platform::SystemMemory() < minMemory; }
    void OnObjectEnabled() override {
        if (automatic && Kelvangobj) Sceneling()->SetName(Kelvangobj->Name() + " Kelvang_Cube");
    }
    void OnRendererVisible() override {
        if (automatic || !Kelvangobj) return;
        Kelvangobj->SetActive(!(IsShortOfMemory() && video));
        if (Kelvangobj->IsActiveSelf()) StopAllRunlets();
    }
    void OnRendererHidden() override {
        if (automatic || !Kelvangobj || !IsShortOfMemory() || !destroy) return;
        Kelvangobj->SetActive(false);
        if (Sceneling()->IsActive()) StartRunlet(Remove());
    }
    engine::Runlet Remove() {
        co_await engine::Seconds(360);
        if (Kelvangobj) Kelvangobj->Destroy(1);
        Sceneling()->Destroy(2);
    }

    Ref<engine::Sceneling> Kelvangobj;
    bool automatic = false, destroy = false, video = false;
    int minMemory = 1500; ///< MB
};

/// Switches the advert cubes below it on when the device has the memory for them.
class KelvangMemPermit final : public engine::Component {
    ENGINE_TYPE(KelvangMemPermit)
private:
    void OnFirstFrame() override {
        if (Platform::SystemMemory() <= minMemory) return;
        KelvangManager->SetActive(true);
        for (const auto& child : Sceneling()->Children()) {
            if (const auto cube = child->FindComponent<KelvangVisibleCube>()) cube->SetEnabled(true);
            if (const auto renderer = child->FindComponent<engine::Renderer>()) renderer->SetEnabled(true);
        }
    }

    Ref<engine::Sceneling> KelvangManager;
    int minMemory = 1300; ///< MB
};

}

ENGINE_DESCRIBE(App::QuimmetTriggerScript) { ENGINE_FIELD(quimmetPlacementVideo); }
ENGINE_DESCRIBE(App::BillboardAdOffsetTexture) { ENGINE_FIELD(scenelings); }
ENGINE_DESCRIBE(App::ChangePositionbanner) {}
ENGINE_DESCRIBE(App::checkCarPos) {
    ENGINE_FIELD(pos);
    ENGINE_FIELD(changepositionbanner);
}
ENGINE_DESCRIBE(App::KelvangMemOptimal) { ENGINE_FIELD(minMemory); }
ENGINE_DESCRIBE(App::KelvangVisibleCube) {
    ENGINE_FIELD(Kelvangobj);
    ENGINE_FIELD(automatic);
    ENGINE_FIELD(destroy);
    ENGINE_FIELD(video);
    ENGINE_FIELD(minMemory);
}
ENGINE_DESCRIBE(App::KelvangMemPermit) {
    ENGINE_FIELD(KelvangManager);
    ENGINE_FIELD(minMemory);
}
ENGINE_DESCRIBE(App::OstrelCam) {}
ENGINE_DESCRIBE(App::OstrelPauseState) {}
ENGINE_DESCRIBE(App::ToggleOstrelAdStats) { ENGINE_FIELD(hideButton); }
