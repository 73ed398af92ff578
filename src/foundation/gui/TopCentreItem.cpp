#include "foundation/gui/TopCentreItem.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Text.h"
#include "foundation/input/InputModeProvider.h"

ENGINE_DESCRIBE(App::TopCentreItem) {
    ENGINE_FIELD(m_Order);
    ENGINE_FIELD(m_IsTapped);
}

namespace App {

using engine::Ref, engine::RectTransform;

static engine::List<Ref<TopCentreItem>> s_Shown;

/// The hero's bars and his money at the upper left, in canvas units from the corner. On a narrow canvas, wide items
/// stand below them.
struct CornerCard {
    float right, top, bottom;
};
constexpr CornerCard BesideMap[] = {{390, 0, 96}, {442, 104, 152}}, AboveMap[] = {{358, 0, 92}, {310, 92, 136}};
/// The buttons below the money of touch screens: items stand beside them. A car has one, and a radio at the right.
constexpr CornerCard Tiles{490, 186, 272}, TileInCar{290, 186, 272};
constexpr float MoneyRight = 404; ///< without a gap
constexpr float RadioLeft = 296;  ///< from the right

void TopCentreItem::OnObjectEnabled() { s_Shown.AddUnique(this); }
void TopCentreItem::OnObjectDisabled() { s_Shown.Remove(this); }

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
    return isEmpty ? 0 : RectTransform::Of(object)->Height() + Gap;
}

void TopCentreItem::Arrange(float scale, bool hasBars, bool isInCar) {
    const auto order = [](const auto& item) { return item->m_Order; };
    if (!std::ranges::is_sorted(s_Shown, {}, order)) std::ranges::stable_sort(s_Shown, {}, order); // it asks for memory
    const engine::Vector2 screen = engine::Canvas::ScreenSize();
    const engine::Vector4 margins = engine::SafeArea::Margins();
    const std::span<const CornerCard> cards = InputModeProvider::IsMobilePlatform() ? BesideMap : AboveMap;
    const CornerCard& tiles = isInCar ? TileInCar : Tiles;
    const float top = screen.y - margins.w, right = screen.x - margins.z;
    const auto topOf = [&](const Ref<TopCentreItem>& item, float below, float height) {
        if (!item->FindComponent<engine::Image>()) return below; // a text is narrower than its frame
        const float left = (screen.x - RectTransform::Of(item->Sceneling())->Width() * scale) / 2;
        for (const CornerCard& card : cards)
            if (hasBars && left < margins.x + card.right * scale && below - height < top - card.top * scale)
                below = std::min(below, top - card.bottom * scale);
        return below;
    };
    float y = top - Margin * scale;
    for (const auto& item : s_Shown) {
        const float height = item->NeededHeight() * scale;
        if (height > 0) y = topOf(item, y, height);
        const auto rect = RectTransform::Of(item->Sceneling());
        const engine::Vector2 pivot = rect->Pivot(), size = rect->Size() * scale;
        float middle = screen.x / 2;
        if (hasBars && InputModeProvider::IsMobilePlatform() && item->m_IsTapped)
            middle = std::max(middle, margins.x + MoneyRight * scale + size.x / 2);
        if (hasBars && InputModeProvider::IsMobilePlatform() && item->FindComponent<engine::Image>() &&
            y > top - tiles.bottom * scale && y - height < top - tiles.top * scale) {
            const float left = margins.x + tiles.right * scale;
            if (isInCar && left + size.x > right - RadioLeft * scale)
                y = top - tiles.bottom * scale; // there is no room between them
            else
                middle = std::min(std::max(middle, left + size.x / 2), right - size.x / 2);
        }
        const engine::Vector2 place{middle + (pivot.x - 0.5f) * size.x, y - (1 - pivot.y) * size.y};
        item->Sceneling()->SetPosition(engine::Canvas::Of(item->Sceneling())->PointAt(place));
        y -= height;
    }
}

}
