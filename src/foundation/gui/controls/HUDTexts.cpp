#include "foundation/gui/controls/HUDTexts.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::HUDText) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(scaleCurve);
    ENGINE_FIELD(alphaCurve);
    ENGINE_FIELD(offsetCurve);
}
ENGINE_DESCRIBE(App::HUDStaticText) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(fadeDuration);
}
ENGINE_DESCRIBE(App::HUDLevelUp) {
    ENGINE_FIELD(textName);
    ENGINE_FIELD(displayTime);
    ENGINE_FIELD(animSpeed);
}

namespace App {

using engine::Time;

static void SetAlpha(engine::Text& text, float alpha) {
    engine::Color color = text.GetColor();
    color.a = alpha;
    text.SetColor(color);
}

// --- HUDText

void HUDText::OnInitialize() {
    initialTextColor = text->GetColor();
    text->Sceneling()->SetActive(false);
    for (int i = 1; i < MaxRowCount; ++i)
        freeTexts.Add(text->Sceneling()->Clone(Sceneling())->FindComponent<engine::Text>());
    freeTexts.Add(text);
    dieDelay = std::max({scaleCurve.EndTime(), alphaCurve.EndTime(), offsetCurve.EndTime()});
}

void HUDText::ReleaseText(HUDRow& row) {
    if (!row.text) return;
    row.text->Sceneling()->SetActive(false);
    freeTexts.Add(std::exchange(row.text, {}));
}

void HUDText::AddRow(std::string message, engine::Color color) {
    ReleaseText(rows.back());
    std::ranges::rotate(rows, rows.end() - 1);
    rows[0] = {freeTexts.TakeLast(), Time::UnscaledNow(), color};
    rows[0].text->Sceneling()->SetLocalScale({0, 0, 1});
    rows[0].text->SetText(std::move(message));
    rows[0].text->Sceneling()->SetActive(true);
}

void HUDText::OnFrame(float) {
    const float halfHeight = text->FindComponent<engine::RectTransform>()->Height() * 0.5f;
    float top = 0;
    for (HUDRow& row : rows) {
        if (!row.text) break;
        const float age = float(Time::UnscaledNow() - row.startTime);
        if (age >= dieDelay) {
            ReleaseText(row);
            continue;
        }
        const float scale = scaleCurve.At(age), half = scale * halfHeight;
        float y = offsetCurve.At(age);
        if (top > 0 && y - half < top) y = top + half;
        top = y + half;
        row.text->SetColor({row.color.r, row.color.g, row.color.b, alphaCurve.At(age)});
        row.text->Sceneling()->SetLocalScale({scale, scale, 1});
        row.text->Sceneling()->SetLocalPosition({0, y, 0});
    }
}

// --- HUDStaticText

void HUDStaticText::Show(std::string message, float duration) {
    text->SetText(std::move(message));
    timer = duration;
    SetAlpha(*text, 0);
    Sceneling()->SetActive(true);
}

void HUDStaticText::OnUpdate(float) {
    if (timer < 0) return Sceneling()->SetActive(false);
    timer -= Time::UnscaledDelta();
    const float alpha = text->GetColor().a, step = fadeDuration > 0 ? Time::UnscaledDelta() / fadeDuration : 1;
    SetAlpha(*text, engine::Clamp(alpha + (timer > fadeDuration ? step : -step), 0, 1));
}

// --- HUDLevelUp

void HUDLevelUp::Show(std::string name) {
    if (orgPos == engine::Vector3()) orgPos = Sceneling()->LocalPosition();
    if (name.empty()) return;
    queue.push_back(std::move(name));
    Sceneling()->SetActive(true);
}

void HUDLevelUp::OnFrame(float) {
    if (!current && !queue.empty()) {
        current = std::move(queue.front());
        queue.pop_front();
        textName->SetText(*current);
        timer = displayTime;
        Sceneling()->SetLocalPosition(orgPos);
    }
    timer -= Time::UnscaledDelta();
    if (timer > 0)
        return Sceneling()->SetLocalPosition(Sceneling()->LocalPosition() +
                                             engine::Vector3{0, Time::UnscaledDelta() * animSpeed, 0});
    current.reset();
    if (!queue.empty()) return;
    Sceneling()->SetLocalPosition(orgPos);
    Sceneling()->SetActive(false);
}

}
