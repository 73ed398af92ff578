#include "foundation/gui/controls/HUDTexts.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/OccupiedPlaces.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/TopCentreItem.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputModeProvider.h"

ENGINE_DESCRIBE(App::HUDText) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(scaleCurve);
    ENGINE_FIELD(alphaCurve);
    ENGINE_FIELD(offsetCurve);
    ENGINE_FIELD(m_IsAlwaysInLine);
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

constexpr float PlateAlpha = 0.72f;
constexpr float WidestPlate = 600; ///< canvas units
constexpr float Moment = 0.25f;    ///< seconds: what was said so shortly before a menu may be the reason for it

static void SetAlpha(engine::Text& text, float alpha) {
    engine::Color color = text.GetColor();
    color.a = alpha;
    text.SetColor(color);
}

/// Behind a text, as wide as it needs; it is shown and placed with the text.
static RectTransform& PlateOf(const engine::Text& text) { return *RectTransform::Of(text.Sceneling())->Parent(); }

static void FitPlate(const engine::Text& text, float widest) {
    const float margin = PlateOf(text).Width() - text.Frame()->Width();
    PlateOf(text).SetSizeDelta({std::min(text.PreferredSize().x + margin, widest), PlateOf(text).Height()});
}

static void ShowPlate(const engine::Text& text, float alpha) {
    PlateOf(text).FindComponent<engine::Image>()->SetAlpha(alpha * PlateAlpha);
}

/// Gains are pure green, which glares on the dark plates.
static std::string Softened(std::string message) {
    constexpr std::string_view Glaring = "#00FF00", Soft = "#8FE36B";
    for (size_t at = 0; (at = message.find(Glaring, at)) != std::string::npos;)
        message.replace(at, Glaring.size(), Soft);
    return message;
}

engine::Vector2 ClearPlace::WayFrom(const engine::Rect& wanted, const engine::Sceneling& news) {
    constexpr double Interval = 0.2; // seconds
    const double now = Time::UnscaledNow();
    if (now >= m_FoundAt && now < m_FoundAt + Interval) return m_Way;
    m_FoundAt = now;
    const engine::Vector2 screen = engine::Canvas::ScreenSize();
    auto way = OccupiedPlaces::WayOut(wanted, screen.y, news);
    if (!way) { // a full screen often has some room along its lower edge
        constexpr float Gap = 2;
        const engine::Rect low{wanted.x, Gap, wanted.width, wanted.height};
        way = OccupiedPlaces::WayOut(low, screen.x, news);
        if (way) way->y += low.y - wanted.y;
    }
    return m_Way = way.value_or(engine::Vector2());
}

// --- HUDText

void HUDText::OnInitialize() {
    initialTextColor = text->GetColor();
    const auto plate = PlateOf(*text).Sceneling();
    plate->SetActive(false);
    for (int i = 1; i < MaxRowCount; ++i) freeTexts.Add(plate->Clone(Sceneling())->FindInChildren<engine::Text>(true));
    freeTexts.Add(text);
    dieDelay = std::max({scaleCurve.EndTime(), alphaCurve.EndTime(), offsetCurve.EndTime()});
}

void HUDText::ReleaseText(HUDRow& row) {
    if (!row.text) return;
    PlateOf(*row.text).Sceneling()->SetActive(false);
    freeTexts.Add(std::exchange(row.text, {}));
}

/// Such a row becomes the newest: those behind it must not outlast it.
bool HUDText::CountAgain(const std::string& message) {
    const auto row =
        std::ranges::find_if(rows, [&](const HUDRow& shown) { return shown.text && shown.message == message; });
    if (message.empty() || row == rows.end()) return false;
    const double newest = rows[0].startTime;
    std::rotate(rows.begin(), row, row + 1);
    rows[0].startTime = std::max(newest, Time::UnscaledNow() - scaleCurve.EndTime()); // full size at once
    rows[0].text->SetText(engine::Format("{0} ×{1}", Softened(message), ++rows[0].count));
    FitPlate(*rows[0].text, WidestPlate);
    return true;
}

void HUDText::AddRow(std::string message, engine::Color color) {
    if (CountAgain(message)) return;
    ReleaseText(rows.back());
    std::ranges::rotate(rows, rows.end() - 1);
    rows[0] = {freeTexts.TakeLast(), Time::UnscaledNow(), color, {}, 0, message, 1};
    rows[0].text->SetText(Softened(std::move(message)));
    FitPlate(*rows[0].text, WidestPlate);
    PlateOf(*rows[0].text).Sceneling()->SetLocalScale({0, 0, 1});
    PlateOf(*rows[0].text).Sceneling()->SetActive(true);
}

void HUDText::AddSum(int amount, const std::string& format, engine::Color color) {
    constexpr float Moment = 0.7f; // seconds
    const auto row = std::ranges::find_if(rows, [&](const HUDRow& shown) {
        return shown.text && shown.format == format && Time::UnscaledNow() - shown.startTime < Moment;
    });
    if (row == rows.end()) {
        AddRow(engine::Format(format, amount), color);
        rows[0].format = format;
        rows[0].sum = amount;
        rows[0].message.clear();
        return;
    }
    row->sum += amount;
    row->text->SetText(engine::Format(format, row->sum));
    FitPlate(*row->text, WidestPlate);
}

void HUDText::Clear() {
    for (HUDRow& row : rows) ReleaseText(row);
}

static Ref<ITutorialDialog> Tutorials() { return ServiceLocator::Get<ITutorialDialog>(false); }

/// In pixels from the lower edge: what stands at the top centre ends there.
static float HighestPlace(float gap) {
    const auto tutorials = Tutorials();
    const auto bottom = tutorials ? tutorials->BottomOfText() : std::nullopt;
    return bottom && *bottom > engine::Canvas::ScreenSize().y / 2 // else it is no line at the top
               ? std::min(TopCentreItem::Bottom(), *bottom - gap)
               : TopCentreItem::Bottom();
}

/// What he read while he played does not follow him into a menu. The result of a quest is about it.
void HUDText::ForgetPlay() {
    const auto views = frontend ? frontend->ViewsManager() : nullptr;
    const auto view = views ? views->GetActiveView() : nullptr;
    const bool isOver = IsGameOver();
    for (HUDRow& row : rows) // the bill comes with the next screen
        if (isOver) ReleaseText(row);
    const bool isAtMenu = view && !view->IsGameplayView();
    if (std::exchange(m_IsAtMenu, isAtMenu) == isAtMenu || !isAtMenu ||
        view->GetViewType() == PanelType::QuestCompleted)
        return;
    for (HUDRow& row : rows)
        if (Time::UnscaledNow() - row.startTime > Moment) ReleaseText(row);
}

void HUDText::OnFrame(float) {
    ForgetPlay();
    const float halfHeight = PlateOf(*text).Height() * 0.5f;
    const bool isInLine = IsInLine();
    const float pixels = engine::Canvas::Of(Sceneling())->ScaleFactor(), base = Sceneling()->Position().y;
    const float highest = HighestPlace(0);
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
        // It fades before it reaches what stands above
        const float room = (highest - base) / pixels - (y + halfHeight);
        const float alpha = alphaCurve.At(age) * (isInLine ? 1 : engine::Clamp01(1 + room / halfHeight));
        row.text->SetColor({row.color.r, row.color.g, row.color.b, alpha});
        ShowPlate(*row.text, alpha);
        PlateOf(*row.text).Sceneling()->SetLocalScale({scale, scale, 1});
        // It stands beside the aim, and a long one not beyond the edge of the screen
        const float beyond = TopCentreItem::Margin + PlateOf(*row.text).Width() - Sceneling()->Position().x / pixels;
        PlateOf(*row.text).Sceneling()->SetLocalPosition({std::max(beyond, 0.0f), y, 0});
    }
    if (isInLine) PlaceInLine();
}

bool HUDText::IsInLine() const {
    const auto views = frontend ? frontend->ViewsManager() : nullptr; // none while its scene is set up
    const auto view = views ? views->GetActiveView() : nullptr;
    const auto tutorials = Tutorials();
    return view && (m_IsAlwaysInLine || !view->IsGameplayView() || (tutorials && tutorials->IsDialogVisible()) ||
                    InputModeProvider::IsMobilePlatform()); // both sides of its aim are full of buttons
}

/// Between the buttons and sums in the corners of a screen, in as many lines as that takes.
void HUDText::PlaceInLine() {
    // Of the screen
    const auto view = frontend->ViewsManager()->GetActiveView();
    const bool isHud = !m_IsAlwaysInLine && view->IsGameplayView();
    const float free = view->GetViewType() == PanelType::QuestCompleted ? 0.96f // nothing is in its corners
                       : isHud && InputModeProvider::IsMobilePlatform() ? 0.36f
                                                                        : 0.5f;
    const auto canvas = engine::Canvas::Of(Sceneling());
    const float scale = canvas->ScaleFactor(), gap = TopCentreItem::Gap * scale;
    const float middle = engine::Canvas::ScreenSize().x / 2, room = engine::Canvas::ScreenSize().x * free;
    const auto widthOf = [&](const HUDRow& row) { return PlateOf(*row.text).Width() * scale; };
    float top = HighestPlace(gap);
    engine::Rect all{middle, top, 0, 0}; // of them

    for (size_t first = 0, next = 0; first < rows.size() && rows[first].text; first = next) {
        float width = -gap;
        while (next < rows.size() && rows[next].text && (next == first || width + gap + widthOf(rows[next]) <= room))
            width += gap + widthOf(rows[next++]);
        float right = middle + width / 2;
        const float height = PlateOf(*rows[first].text).Height() * scale;
        all = {std::min(all.x, middle - width / 2), top - height, std::max(all.width, width), all.height + height};
        if (first > 0) all.height += gap;
        for (size_t i = first; i < next; ++i) {
            const RectTransform& plate = PlateOf(*rows[i].text);
            plate.Sceneling()->SetPosition(canvas->PointAt({right, top - plate.Height() * scale / 2}));
            right -= widthOf(rows[i]) + gap;
        }
        top -= height + gap;
    }
    if (view->IsGameplayView() || all.width == 0) return;
    const engine::Vector2 way = m_Place.WayFrom(all, *Sceneling());
    for (const HUDRow& row : rows)
        if (row.text) PlateOf(*row.text).Sceneling()->Translate(canvas->PointAt(way) - canvas->PointAt({}));
}

// --- HUDStaticText

void HUDStaticText::Show(std::string message, float duration) {
    text->SetText(Softened(std::move(message)));
    FitPlate(*text, WidestPlate);
    timer = duration;
    m_Age = m_Waited = 0;
    m_IsOfPlay = !IsMenuShown();
    SetAlpha(*text, 0);
    Sceneling()->SetActive(true);
}

void HUDStaticText::OnUpdate(float) {
    constexpr float LongestWait = 5;                                         // seconds: later it is no news
    const bool isLeftBehind = m_IsOfPlay && m_Age > Moment && IsMenuShown(); // as the rows above
    const bool isWaiting = FindComponent<TopCentreItem>()->IsOutranked();
    if (timer < 0 || isLeftBehind || m_Waited > LongestWait || IsGameOver()) return Sceneling()->SetActive(false);
    m_Age += Time::UnscaledDelta();
    m_Waited = isWaiting ? m_Waited + Time::UnscaledDelta() : 0;
    if (isWaiting) return;
    timer -= Time::UnscaledDelta();
    const float alpha = text->GetColor().a, step = fadeDuration > 0 ? Time::UnscaledDelta() / fadeDuration : 1;
    SetAlpha(*text, engine::Clamp(alpha + (timer > fadeDuration ? step : -step), 0, 1));
    ShowPlate(*text, text->Alpha());
}

void HUDStaticText::OnLateFrame(float) {
    if (!IsMenuShown() || Sceneling()->LocalScale().x == 0) return;
    const engine::Vector2 way = m_Place.WayFrom(RectTransform::Of(Sceneling())->WorldRect(), *Sceneling());
    const auto canvas = engine::Canvas::Of(Sceneling());
    Sceneling()->Translate(canvas->PointAt(way) - canvas->PointAt({}));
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
        textName->Sceneling()->SetLocalPosition({});
    }
    timer -= Time::UnscaledDelta();
    if (timer > 0) return textName->Sceneling()->Translate({0, Time::UnscaledDelta() * animSpeed, 0});
    current.reset();
    if (!queue.empty()) return;
    Sceneling()->SetActive(false);
}

}
