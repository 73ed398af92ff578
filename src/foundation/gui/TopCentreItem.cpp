#include "foundation/gui/TopCentreItem.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::TopCentreItem) {
    ENGINE_FIELD(m_Order);
    ENGINE_FIELD(m_Rank);
    ENGINE_FIELD(m_IsLasting);
}

namespace App {

using engine::Ref, engine::RectTransform, engine::Vector3;

static engine::List<Ref<TopCentreItem>> s_Shown;

/// The hero's bars and his money at the upper left, in canvas units from the corner. On a narrow canvas, wide items
/// stand below them.
constexpr engine::Vector2 CornerCards[] = {{358, 92}, {310, 136}};

void TopCentreItem::OnObjectEnabled() { s_Shown.AddUnique(this); }
void TopCentreItem::OnObjectDisabled() {
    s_Shown.Remove(this);
    m_IsOutranked = false;
    Sceneling()->SetLocalScale(Vector3::One);
}

float TopCentreItem::NeededHeight() const {
    const auto object = Sceneling();
    const auto isSeen = [](const Ref<engine::Sceneling>& child) {
        const auto text = child->FindComponent<engine::Text>();
        const bool hasOwnPlace{child->FindComponent<TopCentreItem>()};
        return child->IsActiveSelf() && !hasOwnPlace && (!text || !text->GetText().empty());
    };
    bool isEmpty = object->ChildCount() > 0;
    for (int i = 0; i < object->ChildCount(); ++i) isEmpty &= !isSeen(object->Child(i));
    if (const auto plate = FindComponent<engine::Image>()) plate->SetEnabled(!isEmpty);
    return isEmpty ? 0 : RectTransform::Of(object)->Height() + m_RoomBelow + Gap;
}

void TopCentreItem::ChooseBanner() {
    Ref<TopCentreItem> first;
    for (const auto& item : s_Shown) {
        const bool isBanner = item->m_Rank > 0 && !item->m_IsGauge && item->NeededHeight() > 0;
        item->m_IsOutranked = isBanner && first && first->m_Rank >= item->m_Rank;
        if (!isBanner || item->m_IsOutranked) continue;
        if (first) first->m_IsOutranked = true;
        first = item;
    }
}

void TopCentreItem::Arrange(float scale, float lowest) {
    const auto order = [](const auto& item) { return item->m_Order; };
    if (!std::ranges::is_sorted(s_Shown, {}, order)) std::ranges::stable_sort(s_Shown, {}, order); // it asks for memory
    const engine::Vector2 screen = engine::Canvas::ScreenSize();
    const engine::Vector4 margins = engine::SafeArea::Margins();
    const bool hasBars = lowest < 1;
    const auto topOf = [&](const Ref<TopCentreItem>& item, float below) {
        if (!item->FindComponent<engine::Image>()) return below; // a text is narrower than its frame
        const float left = (screen.x - RectTransform::Of(item->Sceneling())->Width() * scale) / 2;
        for (const engine::Vector2& card : CornerCards)
            if (hasBars && left < margins.x + card.x * scale)
                below = std::min(below, screen.y - margins.w - card.y * scale);
        return below;
    };
    ChooseBanner();
    float y = screen.y - margins.w - Margin * scale, end = y;
    for (const auto& item : s_Shown)
        if (const float height = item->NeededHeight() * scale; height > 0 && !item->m_IsOutranked)
            end = topOf(item, end) - height;
    float missing = (1 - lowest) * screen.y - end;
    for (int i = s_Shown.Count(); i-- > 0;) {
        const auto& item = s_Shown[i];
        const bool givesWay = item->m_IsLasting && missing > 0 && item->NeededHeight() > 0 && !item->m_IsOutranked;
        if (givesWay) missing -= item->NeededHeight() * scale;
        item->Sceneling()->SetLocalScale(givesWay || item->m_IsOutranked ? Vector3::Zero : Vector3::One);
    }
    for (const auto& item : s_Shown) {
        if (item->Sceneling()->LocalScale() == Vector3::Zero) continue;
        const float height = item->NeededHeight() * scale;
        if (height > 0) y = topOf(item, y);
        const auto rect = RectTransform::Of(item->Sceneling());
        const engine::Vector2 pivot = rect->Pivot(), size = rect->Size() * scale;
        const engine::Vector2 place{screen.x / 2 + (pivot.x - 0.5f) * size.x, y - (1 - pivot.y) * size.y};
        item->Sceneling()->SetPosition(engine::Canvas::Of(item->Sceneling())->PointAt(place));
        y -= height;
    }
    s_Bottom = y;
}

}
