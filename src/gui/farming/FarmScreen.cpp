/*
 * Fills the rows of farm lists and formats the pen texts. A row connects its buttons once and
 * looks up the current action at each click, so lists can refill rows without connecting them
 * again.
 */
#include "gui/farming/FarmScreen.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "engine/assets/Asset.h"
#include "engine/core/Describe.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::FarmRow) {
    ENGINE_FIELD(smallIcon);
    ENGINE_FIELD(texts);
    ENGINE_FIELD(buttons);
    ENGINE_FIELD(progress);
}

namespace App {

void FarmRow::OnObjectCreated() {
    for (size_t i = 0; i < buttons.size(); ++i)
        m_Listeners.OnClick(buttons[i], [this, i] {
            // The copy keeps the action alive while it runs, since it may refill this very row and
            // replace its slot.
            if (const auto action = m_Actions.at(i)) action();
        });
}

void FarmRow::Show(const engine::Held<engine::Sprite>& sprite, std::initializer_list<std::string> values) {
    smallIcon->SetSprite(sprite);
    smallIcon->SetEnabled(bool(sprite));
    size_t i = 0;
    // There must be at least as many texts as values.
    for (const std::string& value : values) texts[i++]->SetText(value);
}

void FarmRow::SetButton(size_t index, std::function<void()> onClick) {
    buttons[index]->Sceneling()->SetActive(bool(onClick));
    m_Actions.at(index) = std::move(onClick);
}

std::string FoodStatusText(Field& pen, int textID) {
    // The cast cuts off decimals: a level of 0.876 gives 87.
    const int percent = int(pen.SaveEntity->GetFoodLevel() * 100);
    return FarmText(textID, percent, pen.SaveEntity->FoodLastsTime());
}

std::string CapacityText(Field& pen, int textID) {
    return FarmText(textID, pen.Enclosure()->CurrentAnimalCount(), pen.Enclosure()->MaxCapacity);
}

}
