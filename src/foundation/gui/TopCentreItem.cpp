#include "foundation/gui/TopCentreItem.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::TopCentreItem) {
    ENGINE_FIELD(m_Order);
    ENGINE_FIELD(m_IsLasting);
}

namespace App {

using engine::Ref, engine::RectTransform, engine::Vector3;

static engine::List<Ref<TopCentreItem>> s_Shown;

void TopCentreItem::OnObjectEnabled() { s_Shown.AddUnique(this); }
void TopCentreItem::OnObjectDisabled() {
    s_Shown.Remove(this);
    Sceneling()->SetLocalScale(Vector3::One);
}

float TopCentreItem::NeededHeight() const {
    const auto object = Sceneling();
    const auto isSeen = [](const Ref<engine::Sceneling>& child) {
        const auto text = child->FindComponent<engine::Text>();
        return child->IsActiveSelf() && (!text || !text->GetText().empty());
    };
    bool isEmpty = object->ChildCount() > 0;
    for (int i = 0; i < object->ChildCount(); ++i) isEmpty &= !isSeen(object->Child(i));
    if (const auto plate = FindComponent<engine::Image>()) plate->SetEnabled(!isEmpty);
    return isEmpty ? 0 : RectTransform::Of(object)->Height() + m_RoomBelow + Gap;
}

void TopCentreItem::Arrange(float scale, float lowest) {
    const auto order = [](const auto& item) { return item->m_Order; };
    if (!std::ranges::is_sorted(s_Shown, {}, order)) std::ranges::stable_sort(s_Shown, {}, order); // it asks for memory
    const engine::Vector2 screen = engine::Canvas::ScreenSize();
    float y = screen.y - engine::SafeArea::Margins().w - Margin * scale;
    float missing = (1 - lowest) * screen.y - y;
    for (const auto& item : s_Shown) missing += item->NeededHeight() * scale;
    for (int i = s_Shown.Count(); i-- > 0;) {
        const auto& item = s_Shown[i];
        const bool givesWay = item->m_IsLasting && missing > 0 && item->NeededHeight() > 0;
        if (givesWay) missing -= item->NeededHeight() * scale;
        item->Sceneling()->SetLocalScale(givesWay ? Vector3::Zero : Vector3::One);
    }
    for (const auto& item : s_Shown) {
        if (item->Sceneling()->LocalScale() == Vector3::Zero) continue;
        const auto rect = RectTransform::Of(item->Sceneling());
        const engine::Vector2 pivot = rect->Pivot(), size = rect->Size() * scale;
        const engine::Vector2 place{screen.x / 2 + (pivot.x - 0.5f) * size.x, y - (1 - pivot.y) * size.y};
        item->Sceneling()->SetPosition(engine::Canvas::Of(item->Sceneling())->PointAt(place));
        y -= item->NeededHeight() * scale;
    }
    s_Bottom = y;
}

}
