/*
 * Runs screens that are put together from described fields rather than from code of their own.
 * When one is shown, it switches on the shared elements it names and selects its first control; a
 * forced refresh then gives an empty title its text. Screens outside gameplay also tie the No
 * action to the controller, which asks the views manager for the way back.
 */
#include "world/gui/Screen.h"
#include "engine/core/Describe.h"
#include "engine/core/Value.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::Screen) {
    ENGINE_FIELD(m_ViewType);
    ENGINE_FIELD(m_IsGameplay);
    ENGINE_FIELD(m_LocksCursor);
    ENGINE_FIELD(m_SharedItems);
    ENGINE_FIELD(m_Title);
    ENGINE_FIELD(m_FirstSelected);
}
ENGINE_DESCRIBE(App::ScreenController) {
    type.Operation("Back", &ScreenController::Back);
    type.Operation("Open", &ScreenController::Open);
}

namespace App {

/// Without a text, "VehicleShopView" becomes "Vehicle Shop".
static std::string NameOf(PanelType type) {
    // A localized text wins; the name of the enum value is taken apart only when that text is
    // empty.
    if (const std::string& title = LocalizationManager::GetLocalizedText(LocalizationManager::GetEnumTextID(type));
        !title.empty())
        return title;
    std::string name = engine::EnumText(type), words;
    // Each ending is tried once, in this order. A name that is nothing but an ending stays whole,
    // so the title cannot become empty here.
    for (const char* ending : {"MiniGame", "Minigame", "View"})
        if (name.ends_with(ending) && name != ending) name.resize(name.size() - std::strlen(ending));
    for (size_t i = 0; i < name.size(); ++i) {
        // A capital starts a word after a small letter, or before one, which keeps runs of
        // capitals together: "ATMShop" becomes "ATM Shop".
        if (i && std::isupper(name[i]) &&
            (std::islower(name[i - 1]) || (i + 1 < name.size() && std::islower(name[i + 1]))))
            words += ' ';
        words += name[i];
    }
    return words;
}

void Screen::OnShow(bool resume) {
    GameViewBase::OnShow(resume);
    for (const std::string& name : m_SharedItems) {
        // The lookup goes by the described field name, so renaming a field in SharedGui breaks the
        // screens that list it. An unknown name raises an error, after the elements before it are
        // already active.
        const engine::Field* field = SharedGui::StaticType().FindField(name);
        if (!field) engine::Raise("No shared element is called " + name);
        // The cast checks nothing: a listed field must hold an AbstractGuiItem.
        auto& item = *static_cast<AbstractGuiItem*>(field->In(shared.Get()));
        item.SetActive(true);
    }
    if (m_FirstSelected) SelectFirst(m_FirstSelected);
}

void Screen::OnRefresh(bool force) {
    // Other screens skip the base refresh and get only their title.
    if (m_IsGameplay) GameViewBase::OnRefresh(force);
    if (force && m_Title && m_Title->GetText().empty()) m_Title->SetText(NameOf(m_ViewType));
}

void Screen::OnRegisterInputs() {
    GameViewBase::OnRegisterInputs();
    if (const auto controller = GetController().As<ScreenController>(); controller && !m_IsGameplay && m_input)
        inputs.OnClick(m_input->No, [controller] { controller->Back(); });
}

void ScreenController::Open(PanelType type) { viewsManager->ShowNestedView(type); }

void ScreenController::Back() {
    // Both calls act as well as answer, so their order is the order of preference, and each later
    // step runs only if the one before returned false.
    if (!viewsManager->BackNestedView() && !viewsManager->ShowLastGameplayView())
        viewsManager->ShowView(viewsManager->DefaultViewType());
}

}
