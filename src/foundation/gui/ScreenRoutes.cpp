/*
 * Keeps three lists of routes, for messages, buttons and interactions, which features fill through
 * Add. Messages and buttons are handed out for others to read, while Interact walks the
 * interactions itself. Show and ShowNested build answers that pass a screen request on to the
 * ViewsManager.
 */
#include "foundation/gui/ScreenRoutes.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"

namespace App {

using engine::Payload;

// A static inside a function is made on first use, so Add works from the static initialisers of
// other files, whatever their order.
static std::vector<ScreenRoutes::Message>& AllMessages() {
    static std::vector<ScreenRoutes::Message> routes;
    return routes;
}
static std::vector<ScreenRoutes::Button>& AllButtons() {
    static std::vector<ScreenRoutes::Button> routes;
    return routes;
}
static std::vector<ScreenRoutes::Interaction>& AllInteractions() {
    static std::vector<ScreenRoutes::Interaction> routes;
    return routes;
}

const std::vector<ScreenRoutes::Message>& ScreenRoutes::Messages() { return AllMessages(); }
const std::vector<ScreenRoutes::Button>& ScreenRoutes::Buttons() { return AllButtons(); }

// The result is constant; it lets a static variable's initialiser make the call.
bool ScreenRoutes::Add(Message route) {
    AllMessages().push_back(std::move(route));
    return true;
}

bool ScreenRoutes::Add(Button route) {
    AllButtons().push_back(route);
    return true;
}

bool ScreenRoutes::Add(Interaction route) {
    AllInteractions().push_back(std::move(route));
    return true;
}

// Asks in the order of adding. If no interaction returns true, nothing further happens.
void ScreenRoutes::Interact(MvcApp& app, const Payload& object) {
    for (const Interaction& answer : AllInteractions())
        if (answer(app, object)) return;
}

ScreenRoutes::Answer ScreenRoutes::Show(PanelType type, ContextOf context) {
    // Copies the type and the function pointer, so the answer can outlive this call. The context
    // is taken when the message arrives.
    return [=](MvcApp& app, const Payload& sender, const Payload& data) {
        app.ViewsManager()->ShowView(type, context ? context(sender, data) : Payload());
    };
}

ScreenRoutes::Answer ScreenRoutes::ShowNested(PanelType type, ContextOf context) {
    return [=](MvcApp& app, const Payload& sender, const Payload& data) {
        app.ViewsManager()->ShowNestedView(type, context ? context(sender, data) : Payload());
    };
}

}
