/*
 * A click on a tab button leads to OnTabSelected, which sets the sprite of every tab and then
 * raises the chosen tab's action. SelectFirstTab goes through the same click, so whatever else
 * listens to the button hears it too.
 */
#include "foundation/gui/controls/TabsParent.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

ENGINE_DESCRIBE(App::Tab) { ENGINE_FIELD(tabButton); }
ENGINE_DESCRIBE(App::TabsParent) {
    ENGINE_FIELD(NonActiveTabSprite);
    ENGINE_FIELD(ActiveTabSprite);
    ENGINE_FIELD(Tabs);
}

namespace App {

void TabsParent::OnObjectCreated() {
    for (int i = 0; i < Tabs.Count(); ++i)
        Tabs[i].tabButton->Clicked().Add(this, [this, i] { OnTabSelected(Tabs[i]); });
}

void TabsParent::SelectFirstTab() { Tabs[0].tabButton->Click(); }

void TabsParent::OnTabSelected(Tab& selected) {
    // Tabs are told apart by address, so the argument must be an element of Tabs itself; a copy
    // would match none and leave all of them inactive.
    for (const Tab& tab : Tabs)
        tab.tabButton->FindComponent<engine::Image>()->SetSprite(&tab == &selected ? ActiveTabSprite
                                                                                   : NonActiveTabSprite);
    selected.tabSelectedAction.Raise();
}

}
