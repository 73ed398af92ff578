#pragma once
#include "engine/core/Payload.h"
#include "foundation/app/ConstantName.h"

namespace App {

enum class PanelType : int32_t;
class ButtonAction;
class InputActions;
class MvcApp;

/// What opens which screen. The game never opens one itself: it sends a message, or the player presses a button.
/// Features add their own routes before the first scene: `static const bool added = ScreenRoutes::Add(...)`.
class ScreenRoutes {
public:
    using Answer = std::function<void(MvcApp& app, const engine::Payload& sender, const engine::Payload& data)>;
    struct Message {
        const ConstantName& id;
        Answer answer;
    };
    /// Only where there is a world to come back to, not in menus.
    struct Button {
        ButtonAction InputActions::* button;
        void (*press)(MvcApp& app);
    };
    /// What happens when the player uses something in the world. The first that returns true ends the search.
    using Interaction = std::function<bool(MvcApp& app, const engine::Payload& object)>;

    static bool Add(Message route); ///< replaces the earlier route of the same id
    static bool Add(Button route);
    static bool Add(Interaction route);

    /// Shows a screen, with what `context` takes from the message.
    using ContextOf = engine::Payload (*)(const engine::Payload& sender, const engine::Payload& data);
    static Answer Show(PanelType type, ContextOf context = nullptr);
    static Answer ShowNested(PanelType type, ContextOf context = nullptr);

    // Contexts
    static engine::Payload Data(const engine::Payload&, const engine::Payload& data) { return data; }
    /// The sender if it is a T, else nothing.
    template <class T>
    static engine::Payload Sender(const engine::Payload& sender, const engine::Payload&) {
        return sender.Is<T>() ? sender : engine::Payload();
    }
    template <class T>
    static engine::Payload DataAs(const engine::Payload&, const engine::Payload& data) {
        return data.Is<T>() ? data : engine::Payload();
    }

    static const std::vector<Message>& Messages();
    static const std::vector<Button>& Buttons();
    static void Interact(MvcApp& app, const engine::Payload& object);
};

}
