/*
 * Declares the slot and rename screens of the dog shop, the contexts they talk to, and two plain
 * panels for the same tasks. A context is what a controller reads its data from and reports the
 * result to, so the screens need no knowledge of the shop itself. The views hold widgets and
 * public callbacks; the controllers fill those callbacks and translate between button indices and
 * DogSlot. The panels work without a controller and hand their result to a function given to
 * Initialize.
 */
#pragma once
#include "foundation/gui/BaseView.h"
#include "foundation/gui/PanelType.h"
#include "foundation/records/DogSlot.h"
#include "world/gui/BaseController.h"

namespace engine {
class InputField;
class Text;
}

namespace App {

class Dog;

class IDogEquipContext {
public:
    virtual ~IDogEquipContext() = default;
    // Searched for the holder of each slot whenever the equip screen is shown. It is returned by
    // reference, so the list must outlive the call.
    virtual const engine::List<engine::Ref<Dog>>& Dogs() const = 0;
    // Gets the slot computed from the pressed button. The back button comes through here as well,
    // as DogSlot(0).
    virtual void EquipSelected(DogSlot slot) = 0;
};

class IDogRenameContext {
public:
    virtual ~IDogRenameContext() = default;
    virtual std::string Name() const = 0;
    // Called on each way out of the rename screen with the field's text as it stands, so an
    // implementer has to cope with an unchanged or empty name.
    virtual void SetName(const std::string& name) = 0;
};

/// Beside a `Button`: one slot; its child "TextDescription" names the holder.
class DogEquipButton final : public engine::Component {
    ENGINE_TYPE(DogEquipButton)
public:
    std::string Description() const;
    void SetDescription(const std::string& text);

    // Passes the button itself, so that one handler can serve a whole list and find the index.
    // While it is empty, clicks are ignored.
    std::function<void(const engine::Ref<DogEquipButton>&)> Click;

private:
    void OnObjectCreated() override;
    void OnClicked();
    engine::Ref<engine::Text> DescriptionText() const;
};

/// The three slots, to put the shop's dog into one.
class DogEquipView final : public BaseView {
    ENGINE_TYPE(DogEquipView)
public:
    PanelType GetViewType() const override { return PanelType::DogEquip; }
    bool IsGameplayView() const override { return false; }

    engine::List<std::string> Data; ///< who holds each slot
    // Set this after filling Data; without it the buttons keep their old texts.
    bool DataChanged = false;
    std::function<void(int)> Select; ///< the slot's index, or -1 for back; may be empty

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool) override;
    void Choose(int index);

    engine::Ref<engine::Button> buttonBack;
    engine::List<engine::Ref<DogEquipButton>> buttons;
};

class DogEquipViewController final : public BaseController<DogEquipView, IDogEquipContext> {
    ENGINE_TYPE(DogEquipViewController)
private:
    void OnShow(bool) override;
    // Drops the callback that captured this controller, so a press after hiding does nothing.
    // OnShow sets it again.
    void OnHide(bool) override { view->Select = {}; }
    void LoadData();
    void OnSlotSelected(int index);

    int emptyTextID = 0;
};

/// Closing it renames the dog; there is no cancel.
class DogRenameView final : public BaseView {
    ENGINE_TYPE(DogRenameView)
public:
    PanelType GetViewType() const override { return PanelType::DogRename; }
    bool IsGameplayView() const override { return false; }

    // Set once in the controller's OnInitialize and called without a check for empty, so it must
    // be in place before the first press.
    std::function<void(const std::string&)> Close;
    StringVar initialName{{}};

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool) override;

    engine::Ref<engine::Button> closeButton;
    engine::Ref<engine::InputField> inputField;
};

class DogRenameViewController final : public BaseController<DogRenameView, IDogRenameContext> {
    ENGINE_TYPE(DogRenameViewController)
private:
    void OnInitialize() override;
    // Read on each show, so the field starts with the present name of whichever dog the context
    // has selected.
    void OnShow(bool) override { view->initialName.SetValue(context->Name()); }
    void OnClose(const std::string& name);
};

/// The choice of a slot as a plain panel. No screen uses it.
class DogEquipDialog final : public engine::Component {
    ENGINE_TYPE(DogEquipDialog)
public:
    /// Only the first call counts.
    void Initialize(std::function<void(DogSlot)> onResult);
    void Show() { Sceneling()->SetActive(true); }
    void Close() { Sceneling()->SetActive(false); }
    // The same shift by one as in DogEquipViewController: the first button, index 0, gives
    // DogSlot(1).
    static DogSlot IndexToDogSlot(int index) { return DogSlot(index + 1); }

private:
    void OnEquipButtonClick(const engine::Ref<DogEquipButton>& button) {
        // Called unchecked, because Initialize stores the callback before it connects the buttons.
        // The panel does not hide itself after a choice; whoever receives the result calls
        // Close().
        result(IndexToDogSlot(buttons.IndexOf(button)));
    }
    // Going back is reported through the same callback, with None in place of a slot.
    void OnButtonBackClick() { result(DogSlot::None); }

    int emptyTextID = 0;
    engine::Ref<engine::Button> buttonBack;
    engine::List<engine::Ref<DogEquipButton>> buttons;
    std::function<void(DogSlot)> result;
    std::string emptyText;
};

/// The name field as a plain panel. No screen uses it.
class DogRenameDialog final : public engine::Component {
    ENGINE_TYPE(DogRenameDialog)
public:
    void Initialize(std::function<void(const std::string&)> onClosed);
    void Show(const std::string& name);

private:
    void OnButtonBackClicked();

    engine::Ref<engine::Button> backButton;
    engine::Ref<engine::InputField> inputField;
    // Gets the field's text when the back button is pressed; may be empty.
    std::function<void(const std::string&)> closed;
};

}
