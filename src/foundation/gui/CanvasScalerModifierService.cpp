#include "foundation/gui/CanvasScalerModifierService.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/input/InputModeProvider.h"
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

constexpr float MenuAspect = 16.0f / 9;

/// The player's interface size, 0..1, as a blend between the screen's width and height: more is always larger. Phones
/// are wider than the canvas, so there the width is the larger fit. Tablets are touched with the same thumbs as phones,
/// and get buttons of nearly the same size.
static float HudMatch(float size, float aspect) {
    if (aspect > MenuAspect + 0.01f) return 0.8f - 0.5f * size;
    const bool isTablet = InputModeProvider::IsMobilePlatform() && aspect < MenuAspect - 0.05f;
    return isTablet ? size - 1 : 0.2f + 0.8f * size;
}

/// At 16:9 both fits are the same, so there the canvas itself changes: it grows for a smaller interface.
static float HudZoom(float size, float aspect) {
    constexpr float Standard = 0.375f; // as the options start
    constexpr float Smallest = 0.8f, Largest = 1.12f;
    if (std::abs(aspect - MenuAspect) > 0.05f) return 1;
    return size < Standard ? engine::Lerp(Smallest, 1.f, size / Standard)
                           : engine::Lerp(1.f, Largest, (size - Standard) / (1 - Standard));
}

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
    SetCanvasScalerMatch(activeView->IsGameplayView() && !m_CanvasScalerMatchToMax.Contains(activeView->GetViewType()),
                         canvasScaler, app);
}

void CanvasScalerModifierService::SetCanvasScalerMatch(bool isGameplay, const Ref<CanvasScaler>& canvasScaler,
                                                       const Ref<IMvcApp>& app) {
    if (!canvasScaler) return engine::Log::Error("canvasScaler == null");
    if (isGameplay && !app) {
        canvasScaler->SetMatch(0.5f);
        return engine::Log::Error("m_MvcApp == null, m_CanvasScaler.matchWidthOrHeight =  0.5f");
    }
    const engine::Vector2 screen = engine::Canvas::ScreenSize();
    const float aspect = screen.x / screen.y;
    const float size = isGameplay ? engine::Clamp01(app->Scene()->Saves()->settingsSave.canvasScalerGameViewMatch) : 0;
    canvasScaler->SetReferenceSize(isGameplay ? m_Resolution / HudZoom(size, aspect) : m_Resolution);
    if (isGameplay)
        canvasScaler->SetMatch(HudMatch(size, aspect));
    else // menus are laid out for 16:9, so any narrower screen must keep their width
        canvasScaler->SetMatch(aspect < MenuAspect - 0.05f ? 0 : 1);
    if (const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false)) tutorials->RefreshSize();
}

}
