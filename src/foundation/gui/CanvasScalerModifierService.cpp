/*
 * Keeps canvases in proportion to the screen in two separate ways. After a scene has loaded, every
 * scaler in it is checked, and those still on the old reference size are moved to the new one.
 * When a screen becomes active, its type decides between gameplay and menu, and from that follows
 * the match between width and height. Both paths change the scalers directly and keep no record of
 * them, so a canvas made later is untouched until the next call.
 */
#include "foundation/gui/CanvasScalerModifierService.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::CanvasScalerModifierService) {
    ENGINE_FIELD(m_Resolution);
    ENGINE_FIELD(m_ReplaceResolution);
    ENGINE_FIELD(m_CanvasScalerMatchToMax);
}

namespace App {

using engine::CanvasScaler;
using engine::Ref;

Ref<CanvasScalerModifierService> CanvasScalerModifierService::m_Instance;

// The first one stays and a later copy, as from another scene, removes its own sceneling. It
// leaves its parent before it is marked as lasting, so that the parent's end does not take it
// along.
void CanvasScalerModifierService::OnObjectCreated() {
    if (m_Instance) return Sceneling()->Destroy();
    m_Instance = this;
    Sceneling()->SetParent({});
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void CanvasScalerModifierService::ApplyResolutionChange() {
    engine::List<Ref<CanvasScaler>> scalers;
    engine::Scenes::FindAll(scalers, true);
    for (const Ref<CanvasScaler>& scaler : scalers) {
        // A scaler that has been changed no longer has the old size, so running this again after
        // the next load leaves it alone.
        if (scaler->Mode() != CanvasScaler::ScaleMode::WithScreen || !IsRequiredReplaceResolution(scaler)) continue;
        const engine::Vector2 old = scaler->ReferenceSize();
        engine::Log::Info(
            "Change resulation canvas name = {0}, original resolution = ({1}, {2}) to resolution ({3}, {4}).",
            scaler->Sceneling()->Name(), old.x, old.y, m_Resolution.x, m_Resolution.y);
        scaler->SetReferenceSize(m_Resolution);
    }
}

bool CanvasScalerModifierService::IsRequiredReplaceResolution(const Ref<CanvasScaler>& canvasScaler) const {
    return canvasScaler && canvasScaler->ReferenceSize() == m_ReplaceResolution;
}

void CanvasScalerModifierService::CheckCanvasScalerMatch(const Ref<CanvasScaler>& canvasScaler, const Ref<IMvcApp>& app,
                                                         const Ref<ViewsManager>&, const Ref<IView>& activeView) {
    // A gameplay screen in the list counts as a menu. The view must exist, while scaler and app
    // may be empty: SetCanvasScalerMatch deals with that.
    SetCanvasScalerMatch(activeView->IsGameplayView() && !m_CanvasScalerMatchToMax.Contains(activeView->GetViewType()),
                         canvasScaler, app);
}

void CanvasScalerModifierService::SetCanvasScalerMatch(bool isGameplay, const Ref<CanvasScaler>& canvasScaler,
                                                       const Ref<IMvcApp>& app) {
    if (!canvasScaler) return engine::Log::Error("canvasScaler == null");
    // Only gameplay needs the app, as the wish is in its saves. Menus get by without it.
    if (isGameplay && !app) {
        canvasScaler->SetMatch(0.5f);
        return engine::Log::Error("m_MvcApp == null, m_CanvasScaler.matchWidthOrHeight =  0.5f");
    }
    if (isGameplay) {
        const float wish = engine::Clamp01(app->Scene()->Saves()->settingsSave.canvasScalerGameViewMatch);
        // The wish of 0..1 is squeezed into 0.2..1, so gameplay never follows the width alone: 0
        // gives 0.2, 0.5 gives 0.6 and 1 gives 1.
        canvasScaler->SetMatch(0.2f + 0.8f * wish);
    } else {
        constexpr float Narrowest = 1.5f; // on narrower ones, as of some tablets, menus would be cut off at both sides
        const engine::Vector2 screen = engine::Canvas::ScreenSize();
        // 0 follows the width, 1 the height. 1024 x 768 is 1.33 and gets 0; 1280 x 720 is 1.78 and
        // gets 1, as does exactly 1.5.
        canvasScaler->SetMatch(screen.x / screen.y < Narrowest ? 0 : 1);
    }
    // Last, so that the dialog measures itself with the new match. There may be no dialog.
    if (const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false)) tutorials->RefreshSize();
}

}
