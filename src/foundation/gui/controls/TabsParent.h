#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Button;
}

namespace App {

struct Tab {
    ENGINE_RECORD(Tab)
    engine::Ref<engine::Button> tabButton; ///< content binds what it opens to its click
    engine::Event<> tabSelectedAction;
};

/// Buttons of which one is chosen.
class TabsParent final : public engine::Component {
    ENGINE_TYPE(TabsParent)
public:
    void OnTabSelected(Tab& tab);
    /// As if the player had pressed it.
    void SelectFirstTab();

    engine::Held<engine::Sprite> NonActiveTabSprite, ActiveTabSprite;
    engine::List<Tab> Tabs;

private:
    void OnObjectCreated() override;
};

}
