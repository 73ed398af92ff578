#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}

namespace App {

class InputHelper;

/// An action in the list of keys.
struct InputBindingRowDefinition {
    ENGINE_RECORD(InputBindingRowDefinition)
    std::string InputAction;
};

struct InputBindingGroupRowDefinition {
    ENGINE_RECORD(InputBindingGroupRowDefinition)
    int groupNameID = 0; ///< text
    engine::List<InputBindingRowDefinition> bindings;
};

/// The heading of a group of keys.
class InputBindingGroupRow final : public engine::Component {
    ENGINE_TYPE(InputBindingGroupRow)
public:
    void Initialize(const InputBindingGroupRowDefinition& definition);
    /// After the language changed.
    void RefreshText();

private:
    engine::Ref<engine::Text> groupName;
    InputBindingGroupRowDefinition m_definition;
};

/// One action and its keys. The list takes its parts into its columns.
class InputBindingRow final : public engine::Component {
    ENGINE_TYPE(InputBindingRow)
public:
    void Initialize(const InputBindingRowDefinition& definition);
    const engine::Ref<App::InputHelper>& InputHelper() const { return inputHelper; }

private:
    void ShowTouchControls(const std::string& actionName);

    engine::Ref<App::InputHelper> inputHelper;
    engine::List<engine::Ref<engine::Image>> touchControls; ///< pictures of what a finger presses; hints have none
};

/// The columns of the list.
class InputGroupContent final : public engine::Component {
    ENGINE_TYPE(InputGroupContent)
public:
    engine::Ref<engine::Sceneling> Column_Description, Column_Primary, Column_Secondary;
};

/// A key that a screen shows beside a text of its own.
class InputBinding final : public engine::Component {
    ENGINE_TYPE(InputBinding)
public:
    void Init() {}
    std::string inputAction;
    engine::Ref<App::InputHelper> inputHelper;
};

}
