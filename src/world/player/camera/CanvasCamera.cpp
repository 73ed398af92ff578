/*
 * Shows a canvas through this object's own camera and later puts back the mode and camera it had
 * before. Activate keeps one record per sender before it changes the canvas, and Deactivate finds
 * that record by the same sender, so the two calls belong together. The cameras switched off and
 * the interface's former state wait in members of their own until a Deactivate whose flags ask for
 * them. The static Use reaches the instance through the director and does nothing where there is
 * none.
 */
#include "world/player/camera/CanvasCamera.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::CanvasCamera) {}

namespace App {

using engine::Ref;

static Ref<engine::Canvas> GuiCanvas() {
    const auto app = ServiceLocator::Get<MvcApp>(false);
    return app ? app->MainCanvas() : nullptr;
}

void CanvasCamera::GuiCanvasStoreData::Restore(engine::Canvas& canvas) const {
    canvas.SetMode(RenderMode);
    canvas.SetCamera(RenderCamera);
}

void CanvasCamera::Initialize(const Ref<GameplayDirectorBase>& director) {
    CameraBase::Initialize(director.As<GameplayDirector>());
}

void CanvasCamera::ChangeCanvas(const Ref<engine::Canvas>& canvas) {
    canvas->SetMode(engine::CanvasMode::Camera);
    canvas->SetCamera(FindComponent<engine::Camera>());
}

void CanvasCamera::Use(const Ref<engine::Component>& screen, bool isShown, bool otherCamerasRequired) {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto camera = director ? director->GetManager<CanvasCamera>() : nullptr;
    if (!camera) return;
    if (isShown)
        camera->Activate(screen->FindInParents<engine::Canvas>(true), screen, otherCamerasRequired, true, false);
    else
        camera->Deactivate(screen, otherCamerasRequired, false);
}

void CanvasCamera::Activate(const Ref<engine::Canvas>& canvas, const Asker& sender, bool otherCamerasRequired,
                            bool orthographic, bool setGUICanvas) {
    Sceneling()->SetActive(true);
    m_Canvas = canvas;
    // A second call by the same sender keeps the first record: a new one would hold this camera's
    // own mode, and restoring it would change nothing.
    if (std::ranges::find(m_BeforeActivatedData, sender, &StoreData::Sender) == m_BeforeActivatedData.end())
        m_BeforeActivatedData.Add({GuiCanvasStoreData(*canvas), sender});
    ChangeCanvas(canvas);
    const auto own = FindComponent<engine::Camera>();
    own->SetOrthographic(orthographic);
    own->SetBackground(otherCamerasRequired ? engine::Camera::Background::Depth : engine::Camera::Background::Color);
    // Cameras with a CanvasCamera beside them stay on, this one included.
    if (!otherCamerasRequired && !ServiceLocator::Get<CameraManager>(false))
        for (const auto& camera : engine::Camera::All())
            if (!camera->FindComponent<CanvasCamera>()) {
                camera->SetEnabled(false);
                m_Cameras.Add(camera);
            }
    if (const auto gui = setGUICanvas ? GuiCanvas() : nullptr) {
        if (!m_GuiCanvasStoreData) m_GuiCanvasStoreData.emplace(*gui);
        ChangeCanvas(gui);
    }
    m_IsActivated = true;
}

void CanvasCamera::Deactivate(const Asker& sender, bool otherCamerasRequired, bool setGUICanvas) {
    if (m_Canvas && m_Canvas->GetCamera()) {
        // Comes before the canvas lets go of the camera, since it is reached through the canvas
        // here.
        m_Canvas->GetCamera()->SetOrthographic(true);
        m_Canvas->SetCamera(nullptr);
        const auto stored = std::ranges::find(m_BeforeActivatedData, sender, &StoreData::Sender);
        if (stored != m_BeforeActivatedData.end()) {
            // A sender without a record leaves the canvas with no camera.
            stored->Restore(*m_Canvas);
            m_BeforeActivatedData.RemoveAt(int(stored - m_BeforeActivatedData.begin()));
        }
    }
    Sceneling()->SetActive(false);
    if (!otherCamerasRequired) {
        // A camera may be gone by now, hence the check on each.
        for (const auto& camera : m_Cameras)
            if (camera) camera->SetEnabled(true);
        m_Cameras.Clear();
    }
    // Needs an earlier Activate that took the interface along; the reset lets the next one record
    // afresh.
    if (const auto gui = setGUICanvas && m_GuiCanvasStoreData ? GuiCanvas() : nullptr) {
        m_GuiCanvasStoreData->Restore(*gui);
        m_GuiCanvasStoreData.reset();
    }
    m_IsActivated = false;
}

}
