/*
 * Shows three kinds of passing text, all timed by unscaled time so that a pause does not hold
 * them. HUDText stacks rows that take their texts from a pool and give them back when their curves
 * have ended; HUDStaticText fades a single message in and out; HUDLevelUp works through a queue of
 * names, one banner at a time. The first two size a plate, the parent of the text, to fit the
 * message.
 */
#include "foundation/gui/controls/HUDTexts.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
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

using engine::RectTransform, engine::Ref, engine::Time;

constexpr float PlateAlpha = 0.92f; // refusals are red
constexpr float WidestPlate = 600;  ///< canvas units

static void SetAlpha(engine::Text& text, float alpha) {
    engine::Color color = text.GetColor();
    color.a = alpha;
    text.SetColor(color);
}

/// Behind a text, as wide as it needs; it is shown and placed with the text.
static RectTransform& PlateOf(const engine::Text& text) { return *RectTransform::Of(text.Sceneling())->Parent(); }

static void FitPlate(const engine::Text& text, float widest) {
    // The margin is what the plate has beyond the text: a plate of 120 around a frame of 100 gives
    // 20, so a message 250 wide gets a plate of 270. The frame has to stretch with the plate, or
    // the margin would change from call to call.
    const float margin = PlateOf(text).Width() - text.Frame()->Width();
    PlateOf(text).SetSizeDelta({std::min(text.PreferredSize().x + margin, widest), PlateOf(text).Height()});
}

static void ShowPlate(const engine::Text& text, float alpha) {
    PlateOf(text).FindComponent<engine::Image>()->SetAlpha(alpha * PlateAlpha);
}

// --- HUDText

void HUDText::OnInitialize() {
    initialTextColor = text->GetColor();
    const auto plate = PlateOf(*text).Sceneling();
    plate->SetActive(false);
    // The text from the scene counts as one, so nine copies make ten, one for each row.
    for (int i = 1; i < MaxRowCount; ++i) freeTexts.Add(plate->Clone(Sceneling())->FindInChildren<engine::Text>(true));
    freeTexts.Add(text);
    dieDelay = std::max({scaleCurve.EndTime(), alphaCurve.EndTime(), offsetCurve.EndTime()});
}

void HUDText::ReleaseText(HUDRow& row) {
    if (!row.text) return;
    PlateOf(*row.text).Sceneling()->SetActive(false);
    freeTexts.Add(std::exchange(row.text, {}));
}

void HUDText::AddRow(std::string message, engine::Color color) {
    // Frees the last row before the pool is asked: with ten texts for ten rows, TakeLast then
    // finds at least one. The rotation brings that emptied row to the front, where the new one
    // overwrites it.
    ReleaseText(rows.back());
    std::ranges::rotate(rows, rows.end() - 1);
    rows[0] = {freeTexts.TakeLast(), Time::UnscaledNow(), color};
    rows[0].text->SetText(std::move(message));
    constexpr float HeroWidth = 200; // the rows end beside him
    const float room = (engine::Canvas::Of(Sceneling())->Frame()->Width() - HeroWidth) / 2;
    // A canvas 1280 wide leaves (1280 - 200) / 2 = 540, which is the limit; one 1920 wide leaves
    // 860, and WidestPlate holds.
    FitPlate(*rows[0].text, std::min(WidestPlate, room));
    PlateOf(*rows[0].text).Sceneling()->SetLocalScale({0, 0, 1});
    PlateOf(*rows[0].text).Sceneling()->SetActive(true);
}

void HUDText::OnFrame(float) {
    const float halfHeight = PlateOf(*text).Height() * 0.5f;
    float top = 0;
    for (HUDRow& row : rows) {
        // All rows live equally long and the newest is first, so the empty ones are at the end and
        // nothing follows the first of them.
        if (!row.text) break;
        const float age = float(Time::UnscaledNow() - row.startTime);
        if (age >= dieDelay) {
            ReleaseText(row);
            continue;
        }
        const float scale = scaleCurve.At(age), half = scale * halfHeight;
        float y = offsetCurve.At(age);
        // A row that would overlap the one below is pushed up. With half heights of 20, a newest
        // row at 5 reaches up to 25; the next, due at 30, would begin at 10, so it moves to 45 and
        // the top becomes 65.
        if (top > 0 && y - half < top) y = top + half;
        top = y + half;
        row.text->SetColor({row.color.r, row.color.g, row.color.b, alphaCurve.At(age)});
        ShowPlate(*row.text, alphaCurve.At(age));
        PlateOf(*row.text).Sceneling()->SetLocalScale({scale, scale, 1});
        PlateOf(*row.text).Sceneling()->SetLocalPosition({0, y, 0});
    }
}

float HUDText::TopOf(int rowCount) const {
    float top = 0;
    // rowCount must lie between 0 and MaxRowCount, since first() may not go past the array. The
    // places are those that OnFrame set last.
    for (const HUDRow& row : std::span(rows).first(rowCount)) {
        if (!row.text) break;
        const engine::Sceneling& plate = *PlateOf(*row.text).Sceneling();
        top = plate.LocalPosition().y + plate.LocalScale().y * PlateOf(*row.text).Height() * 0.5f;
    }
    return top;
}

void HUDText::SetPivot(float pivot) const {
    for (int i = 0; i < Sceneling()->ChildCount(); ++i)
        RectTransform::Of(Sceneling()->Child(i))->SetPivot({pivot, 0.5f});
}

// --- HUDStaticText

void HUDStaticText::Show(std::string message, float duration) {
    text->SetText(std::move(message));
    FitPlate(*text, WidestPlate);
    timer = duration;
    SetAlpha(*text, 0);
    Sceneling()->SetActive(true);
}

void HUDStaticText::OnUpdate(float) {
    if (timer < 0) return Sceneling()->SetActive(false);
    timer -= Time::UnscaledDelta();
    const float alpha = text->GetColor().a, step = fadeDuration > 0 ? Time::UnscaledDelta() / fadeDuration : 1;
    // With a duration of 5 and a fade of 1, alpha climbs during the first second, stays at 1 by
    // the clamp and falls in the last second. A duration below twice the fade turns round before
    // full alpha is reached.
    SetAlpha(*text, engine::Clamp(alpha + (timer > fadeDuration ? step : -step), 0, 1));
    ShowPlate(*text, text->Alpha());
}

// --- HUDLevelUp

void HUDLevelUp::Show(std::string name) {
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
        // The banner before has moved the text, by about 45 units with the default time and speed,
        // so each starts from the origin again.
        textName->Sceneling()->SetLocalPosition({});
    }
    timer -= Time::UnscaledDelta();
    if (timer > 0) return textName->Sceneling()->Translate({0, Time::UnscaledDelta() * animSpeed, 0});
    current.reset();
    // The next frame takes the next name; the object is hidden only when the queue is empty.
    if (!queue.empty()) return;
    Sceneling()->SetActive(false);
}

}
