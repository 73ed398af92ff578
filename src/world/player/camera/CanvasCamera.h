#pragma once
#include "engine/core/List.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "world/player/camera/CameraBase.h"

namespace App {

/// Shows one canvas through a camera of its own, so that models can stand in front of it. Hidden until somebody needs
/// it.
class CanvasCamera final : public CameraBase, public IGameplayManager {
    ENGINE_TYPE(CanvasCamera)
public:
    using Asker = engine::Ref<engine::Object>;

    /// Without `otherCamerasRequired` all others are off meanwhile, unless the scene's camera manager handles them.
    /// `setGUICanvas` also takes the scene's interface along.
    void Activate(const engine::Ref<engine::Canvas>& canvas, const Asker& sender, bool otherCamerasRequired,
                  bool orthographic, bool setGUICanvas);
    void Deactivate(const Asker& sender, bool otherCamerasRequired, bool setGUICanvas);
    void ChangeCanvas(const engine::Ref<engine::Canvas>& canvas);
    /// For a screen that shows or hides: the scene's camera shows the canvas above it meanwhile. Some scenes have none.
    static void Use(const engine::Ref<engine::Component>& screen, bool isShown, bool otherCamerasRequired = false);
    bool IsActivated() const { return m_IsActivated; }
    const engine::Ref<engine::Canvas>& CurrentCanvas() const { return m_Canvas; }

    int GetOrder() const override { return 1; }
    void Initialize(const engine::Ref<GameplayDirector>& director) override { CameraBase::Initialize(director); }
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) override;
    void Initialized() override { Sceneling()->SetActive(false); }
    void Deinitialize() override { CameraBase::Deinitialize(); }
    bool GetIsReadyForRun() override { return true; }
    void Run() override {}
    void LowMemoryWarning() override {}

private:
    /// How a canvas was shown before.
    struct GuiCanvasStoreData {
        explicit GuiCanvasStoreData(const engine::Canvas& canvas)
            : RenderCamera(canvas.GetCamera()), RenderMode(canvas.Mode()) {}
        void Restore(engine::Canvas& canvas) const;
        engine::Ref<engine::Camera> RenderCamera;
        engine::CanvasMode RenderMode;
    };
    struct StoreData : GuiCanvasStoreData {
        Asker Sender;
    };

    engine::List<engine::Ref<engine::Camera>> m_Cameras; ///< those it switched off
    engine::Ref<engine::Canvas> m_Canvas;
    engine::List<StoreData> m_BeforeActivatedData;
    std::optional<GuiCanvasStoreData> m_GuiCanvasStoreData;
    bool m_IsActivated = false;
};

}
