/*
 * Removes buttons from a column and checks that those below move up into the freed positions.
 */
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "frontend/hud/controls/ButtonPositionsOrganizer.h"
#include "util/SmallScene.h"

struct ButtonColumn : SmallScene {};

TEST_F(ButtonColumn, LaterButtonsCloseTheGapAndSkipDestroyedOnes) {
    engine::List<App::ButtonPosition> column;
    const auto add = [&](const char* name, float y) {
        const auto object = engine::Sceneling::Create(name);
        object->AddComponent<engine::RectTransform>()->SetAnchoredPosition({0, y});
        App::ButtonPosition position;
        position.buttonControl = object->AddComponent<engine::Button>();
        column.Add(position);
        return object;
    };
    const auto height = [](const auto& object) { return engine::RectTransform::Of(object)->AnchoredPosition().y; };
    const auto a = add("A", 10), b = add("B", 20), c = add("C", 30), d = add("D", 40);
    App::ButtonPositionsOrganizer organizer;
    organizer.Initialize(column);

    const auto stranger = add("E", 50);
    // A button that is not in the column is left alone and not destroyed.
    organizer.RemoveButton(stranger);
    EXPECT_TRUE(stranger);

    c->DestroyNow();
    // A's slot at 10 goes to B and B's slot at 20 to D. The destroyed C takes no slot; if it did,
    // D would end at 30.
    organizer.RemoveButton(a);
    EXPECT_FALSE(a);
    EXPECT_FLOAT_EQ(height(b), 10);
    EXPECT_FLOAT_EQ(height(d), 20);

    organizer.RemoveButton(b); // uses the slots as they are now
    EXPECT_FLOAT_EQ(height(d), 10);
}
