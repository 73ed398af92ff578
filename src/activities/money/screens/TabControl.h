#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}

namespace App {

/// A button with a caption, of which one in a list is marked.
class TabControl final : public engine::Component {
    ENGINE_TYPE(TabControl)
public:
    void Show(std::string caption, bool isSelected, std::function<void()> onClick);
    const engine::Ref<engine::Button>& Button() const { return m_Button; }

private:
    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Text> m_Caption;
    engine::Ref<engine::Sceneling> m_Mark;
};

}
