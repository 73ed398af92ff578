/*
 * Declares the revive screen: an entry component, the view that holds the entries, and the
 * controller that fills them and takes the payment. The view knows nothing of dogs or money; it
 * offers its entries through Controls() and reports closing through a callback. The controller
 * reads the dogs from its IDogReviveContext and hands revivals back to it.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Vector.h"
#include "foundation/gui/BaseView.h"
#include "foundation/gui/PanelType.h"
#include "world/dogs/IDogReviveContext.h"
#include "world/gui/BaseController.h"

namespace engine {
class Text;
}

namespace App {

class ShopSounds;

/// One entry of the revive screen.
class DogReviveControl final : public engine::Component {
    ENGINE_TYPE(DogReviveControl)
public:
    const engine::Ref<engine::Button>& Button() const { return m_Button; }
    /// The fee is red without the funds.
    void Configure(const std::string& id, const std::string& text, int fee, bool hasFunds);
    // Call this before reusing an entry, so that no old ID or callback is left on it.
    void Clear();

    std::string ID; ///< of the dog's settings
    // Gets the entry itself, whose ID tells the controller which dog is meant. May be empty.
    std::function<void(const engine::Ref<DogReviveControl>&)> Revive;

private:
    void OnObjectCreated() override;
    void OnClicked();

    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Text> m_TextName, m_TextPrice;
    // Empty until the first Configure, which fills it from the price label.
    std::optional<engine::Color> m_PriceColorOrg;
};

/// The dead dogs, each with its fee.
class DogReviveView final : public BaseView {
    ENGINE_TYPE(DogReviveView)
public:
    PanelType GetViewType() const override { return PanelType::DogRevive; }
    bool IsGameplayView() const override { return false; }
    const engine::List<engine::Ref<DogReviveControl>>& Controls() const { return m_Controls; }
    // Public because the controller calls it after changing which entries are active.
    void SelectFirstEntry() const;

    std::function<void()> Close;

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;

    engine::Ref<engine::Button> buttonClose;
    // It has that role just while more than one dog is dead; otherwise it is an ordinary entry.
    engine::List<engine::Ref<DogReviveControl>> m_Controls; ///< the last one revives all
};

class DogReviveViewController final : public BaseController<DogReviveView, IDogReviveContext> {
    ENGINE_TYPE(DogReviveViewController)
private:
    void OnInitialize() override;
    // Refills the entries on resuming too, as dogs and money may have changed in between.
    void OnShow(bool) override { LoadControls(); }
    void OnHide(bool) override;

    engine::List<engine::Ref<Dog>> DeadDogs() const;
    void LoadControls();
    bool CanPay(int fee) const;
    // Returns whether the fee was taken.
    bool Pay(int fee);
    void PlayClickSound() const;
    void OnRevive(const engine::Ref<DogReviveControl>& entry);
    void OnReviveAll();
    void OnClose();

    engine::Held<engine::AudioClip> m_ClickSound;
    engine::Ref<ShopSounds> m_Sounds; ///< may be missing
};

}
