// Map renderers for scenes whose GUI does not drive them: they update themselves and find what they need.
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/map/CityMapRenderers.h"
#include "world/map/MapView.h"
#include "world/map/MapWorldMesh.h"
#include "world/player/camera/CameraManager.h"

namespace Zt::Map {

/// Marks the object that holds a map's debugging controls.
class MapDebugUI final : public engine::Component {
    ENGINE_TYPE(MapDebugUI)
};

namespace Minimap {

class MinimapRenderer final : public MinimapRendererBase {
    ENGINE_TYPE(MinimapRenderer)
private:
    // Takes what the scene offers each time the object is enabled. Without a MapWorldMesh in the
    // scene, the mesh already set in the settings stays. The old render texture is dropped before
    // Initialize receives the settings, so the order of these steps matters.
    void OnObjectEnabled() override {
        m_gameplayDirector = engine::Scenes::Find<App::CityGameplayDirector>();
        if (const auto world = engine::Scenes::Find<MapWorldMesh>()) m_settings->worldMesh = world->Mesh();
        m_settings->minimapRT = {};
        Initialize(m_settings);
    }

    void OnFrame(float) override {
        // Draws on frames that divide evenly by the interval: with 3, on frames 3, 6 and 9. The
        // lower bound of 1 also keeps a zero out of the modulo, which would be undefined.
        if (engine::Time::Frame() % std::max(1, m_renderEveryN) != 0) return;
        // The director is looked up on enabling and not here, so if there was none at that time,
        // nothing is drawn until the object is enabled again.
        if (!m_gameplayDirector || !m_gameplayDirector->CameraManager()) return;
        if (const auto player = m_gameplayDirector->Player())
            Render(player->Position(), m_gameplayDirector->CameraManager()->Sceneling()->Forward());
    }

    int m_renderEveryN = 1; ///< frames; less than 1 counts as 1
    // Must be assigned before the object is enabled, because OnObjectEnabled writes into it.
    engine::Held<MinimapRendererSettings> m_settings;
    engine::Ref<App::CityGameplayDirector> m_gameplayDirector;
};

}

namespace Main {

/// Pans with the right stick and without limits.
class MapRenderer final : public SteeredMapRenderer {
    ENGINE_TYPE(MapRenderer)
private:
    static constexpr float SearchInterval = 5; ///< seconds

    void OnObjectEnabled() override {
        m_GameplayDirector = engine::Scenes::Find<App::CityGameplayDirector>();
        // The input is kept as well as tested, so that OnObjectDisabled takes the listeners from
        // the same object that received them.
        if ((m_input = App::ServiceLocator::GetInput())) AddZoomListeners(*m_input);
        if (AutoUpgrade) StartRunlet(LookForMinimap());
    }

    void OnObjectDisabled() override {
        StopAllRunlets();
        // Emptying m_input in the same step means that the listeners are removed once, and that
        // nothing here uses the input until the next enabling.
        if (const auto input = std::exchange(m_input, {})) RemoveZoomListeners(*input);
    }

    void OnFrame(float) override {
        // Begin waits for the first frame and runs once. Disabling does not reset the flag, so a
        // later enabling does not begin again.
        if (!std::exchange(m_HasBegun, true)) Begin();
        if (!FollowScreen()) return;
        // There is a picture only after TakeOver. It gets the texture anew each frame, and so
        // follows a change of mapRT in the settings.
        if (m_mapImage) m_mapImage->SetTexture(settings->mapRT);
        if (m_input) Pan(m_input->ScreenPad, m_input->RightStick);
        Render();
    }

    // Waits before it looks, so the first search comes 5 seconds after enabling. Once a controller
    // is found the loop ends, and after a later enabling it does not start while that controller
    // is still there, which prevents a second picture.
    engine::Runlet LookForMinimap() {
        while (!m_MapViewController) {
            co_await engine::Seconds(SearchInterval);
            if ((m_MapViewController = engine::Scenes::Find<App::MapViewController>(true)))
                TakeOver(m_MapViewController->Sceneling());
        }
    }

    // Puts this renderer's picture in place of the screen's own. The screen's camera is switched
    // off and the old pictures are hidden before the new object joins as the first child.
    void TakeOver(const engine::Ref<engine::Sceneling>& screen) {
        if (const auto camera = screen->FindInChildren<engine::Camera>(true)) camera->SetEnabled(false);
        HidePictures(screen);
        const auto object = engine::Sceneling::Create("Map");
        object->SetParent(screen, false);
        object->SetSiblingIndex(0);
        const auto frame = object->AddComponent<engine::RectTransform>();
        // Anchors in opposite corners with no extra size stretch the picture over the whole
        // parent, whatever its size.
        frame->SetAnchors({0, 0}, {1, 1});
        frame->SetSizeDelta({});
        m_mapImage = object->AddComponent<engine::RawImage>();
        m_mapImage->SetHitTarget(false);
    }

    // Goes down the whole tree, starting with the given object itself. Names must match exactly,
    // capitals included, so renaming a picture in the screen leaves it visible. Children of a
    // hidden object are visited too.
    static void HidePictures(const engine::Ref<engine::Sceneling>& object) {
        if (object->Name() == "Image" || object->Name() == "icon") object->SetActive(false);
        for (int i = 0; i < object->ChildCount(); ++i) HidePictures(object->Child(i));
    }

    bool AutoUpgrade = true; ///< finds the map screen, and replaces that screen's own picture

    bool m_HasBegun = false;
    engine::Ref<App::InputActions> m_input;
    engine::Ref<engine::RawImage> m_mapImage;
};

}

}

ENGINE_DESCRIBE(Zt::Map::MapDebugUI) {}
// The director is left out of the description because OnObjectEnabled finds it.
ENGINE_DESCRIBE(Zt::Map::Minimap::MinimapRenderer) {
    ENGINE_FIELD(m_renderEveryN);
    ENGINE_FIELD(m_settings);
}
ENGINE_DESCRIBE(Zt::Map::Main::MapRenderer) { ENGINE_FIELD(AutoUpgrade); }
