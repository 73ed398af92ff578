/*
 * Points marks on the screen at those who hurt the player. HUDHitIndicator::Show picks a mark and
 * hands it the attacker; the mark then fades in and out by itself in OnFrame and ends by hiding.
 * Being inactive is what makes a mark free for the next attacker, so no separate list of free
 * marks is kept. OnUpdate turns the marks that have a target.
 */
#include "frontend/hud/HUDHitIndicator.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/MvcApp.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::HitIndicator) {}
ENGINE_DESCRIBE(App::HUDHitIndicator) {}

namespace App {

using engine::Ref;

void HitIndicator::OnObjectCreated() {
    image = FindComponent<engine::Image>();
    image->SetAlpha(0);
}

// The alpha is not reset, so a new hit on a fading mark brightens it from where it is.
void HitIndicator::Show(const Ref<engine::Sceneling>& target) {
    m_Target = target;
    isFadeIn = true;
    Sceneling()->SetActive(true);
}

void HitIndicator::Hide() {
    image->SetAlpha(0);
    m_Target = {};
    Sceneling()->SetActive(false);
}

void HitIndicator::OnFrame(float deltaTime) {
    // From 0 to 1 takes a third of a second, and back to 0 two seconds.
    constexpr float FadeInSpeed = 3, FadeOutSpeed = 0.5f; // alpha per second
    const float alpha = image->Alpha();
    if (isFadeIn) {
        // Judged by the alpha before this step, so the fade-out begins in a frame after full alpha
        // was reached.
        isFadeIn = alpha < 1;
        image->SetAlpha(std::min(alpha + FadeInSpeed * deltaTime, 1.f));
    } else if (alpha > 0) {
        image->SetAlpha(std::max(alpha - FadeOutSpeed * deltaTime, 0.f));
    } else {
        Hide();
    }
}

void HUDHitIndicator::OnInitialize() {
    _camera = engine::Camera::Main();
    Sceneling()->FindAllInChildren(indicators, true);
}

Ref<PlayerAgent> HUDHitIndicator::Owner() const {
    return frontend->GameplayDirector() ? frontend->GameplayDirector()->Player() : nullptr;
}

Ref<HitIndicator> HUDHitIndicator::GetIndicator(const Ref<engine::Sceneling>& target) const {
    const auto found =
        std::ranges::find_if(indicators, [&](const auto& mark) { return mark->Target() == target || mark->IsReady(); });
    return found != indicators.end() ? *found : Ref<HitIndicator>();
}

void HUDHitIndicator::Show(const Ref<engine::Sceneling>& attacker) {
    // Damage with no attacker, or from an object that carries a PlayerAgent, gets no mark.
    if (!attacker || attacker->FindComponent<PlayerAgent>()) return;
    const auto indicator = GetIndicator(attacker);
    if (!indicator) return;
    Sceneling()->SetActive(true);
    indicator->Show(attacker);
}

void HUDHitIndicator::OnUpdate(float) {
    const auto owner = Owner();
    if (!_camera || !owner) return;
    for (const auto& mark : indicators) {
        if (!mark->Target()) continue;
        if (IsMenuShown()) {
            mark->Hide(); // it would lie on what is read there, or on a face
            continue;
        }
        // Measured from the camera's heading, not the hero's, because the mark has to fit what the
        // player sees.
        const float angle =
            engine::SignedAngle(_camera->Sceneling()->Forward().Flat(),
                                (mark->Target()->Position() - owner->Position()).Flat(), engine::Vector3::Up);
        mark->Sceneling()->SetLocalRotation(engine::Quaternion::Euler(0, 0, -angle));
    }
}

}
