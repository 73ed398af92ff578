/*
 * Progress runs from 0, hidden, to 1, shown. OnFrame moves it towards the end that m_fadingIn
 * picks, and ApplyPosition turns it into a place through the curve, so a slide can turn round
 * midway. Enabling starts again from 0, and a finished slide out switches the object off.
 */
#include "foundation/gui/controls/TransformFadeAnimation.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/RectTransform.h"

ENGINE_DESCRIBE_ENUM(App::TransformDirection) { type.values = {{"Horizontal", 0}, {"Vertical", 1}}; }
ENGINE_DESCRIBE(App::TransformFadeAnimation) {
    ENGINE_FIELD(animationCurve);
    ENGINE_FIELD(targetPosition);
    ENGINE_FIELD(initPosition);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(transformDirection);
}

namespace App {

void TransformFadeAnimation::OnObjectCreated() { m_rectTransform = FindComponent<engine::RectTransform>(); }

void TransformFadeAnimation::OnObjectEnabled() {
    m_fadingIn = true;
    Progress = 0;
    ApplyPosition();
}

void TransformFadeAnimation::OnObjectDisabled() { m_rectTransform->SetAnchoredPosition(initPosition); }

void TransformFadeAnimation::FadeIn() {
    Sceneling()->SetActive(true);
    m_fadingIn = true;
}

void TransformFadeAnimation::ForceFadeOut() {
    m_fadingIn = false;
    Progress = 0;
}

void TransformFadeAnimation::OnFrame(float) {
    // With speed 2 and a frame of 0.1 seconds Progress moves by 0.2, so the whole way takes half a
    // second.
    Progress = engine::MoveTowards(Progress, m_fadingIn ? 1.0f : 0.0f, engine::Time::UnscaledDelta() * speed);
    if (Progress != m_lastProgress) ApplyPosition();
    // The flag is tested too, because a slide in that still stands at 0 must not switch the panel
    // off.
    if (!m_fadingIn && Progress <= 0) Sceneling()->SetActive(false);
}

void TransformFadeAnimation::ApplyPosition() {
    m_lastProgress = Progress;
    const float blend = animationCurve.At(Progress);
    // The current place is read first so that the other axis keeps its value. From -200 to 0, a
    // blend of 0.25 gives -150.
    engine::Vector2 place = m_rectTransform->AnchoredPosition();
    if (transformDirection == TransformDirection::Vertical)
        place.y = initPosition.y + blend * (targetPosition.y - initPosition.y);
    else
        place.x = initPosition.x + blend * (targetPosition.x - initPosition.x);
    m_rectTransform->SetAnchoredPosition(place);
}

}
