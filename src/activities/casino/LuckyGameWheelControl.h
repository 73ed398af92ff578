#pragma once
#include "activities/casino/TableParts.h"
#include "foundation/app/scene/SceneObject.h"
#include "foundation/gui/ListenerScope.h"

namespace App {

class GameplayDirector;
class LuckyGamePurchaseManager;
class LuckyGameShopSettingsItem;
class LuckyWheelGameManager;
class VendorItem;

/// The prize wheel's screen. It pauses the game and takes over its input. One instance survives scene changes.
class LuckyGameWheelControl final : public SceneObject {
    ENGINE_TYPE(LuckyGameWheelControl)
public:
    /// Neither shown nor requested.
    bool IsAvailable(const engine::Ref<GameplayDirector>&) const { return !m_IsRequested; }
    bool IsRequested() const { return m_IsRequested; }
    bool IsDisplayed() const { return bool(m_LuckyWheelGameManager); }
    /// `delay` is in seconds; `onClose` may be empty.
    void TryShowAsync(const engine::Ref<GameplayDirector>& director,
                      const engine::Ref<LuckyGameShopSettingsItem>& settings, std::function<void()> onClose,
                      float delay);

private:
    int GetOrder() const override { return 5; }
    void OnInitilize() override;
    void OnFrame(float) override;
    void Show();
    void Close();
    bool HasSceneGone() const;
    void RequestSpin();
    void TrySpin();
    void SetButtonsInteractable(bool isInteractable);
    void SetButtonText();
    void SetPrice();
    void SetCountDown();

    Table::Node m_Window, m_SpawnPoint;
    Table::Button m_ButtonClose, m_ButtonSpin;
    Table::Label m_TextSpin, m_TextNewItemsCountDown;
    engine::Ref<engine::Image> m_ImagePrice; ///< may be missing

    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<LuckyGameShopSettingsItem> m_Settings;
    engine::Ref<LuckyWheelGameManager> m_LuckyWheelGameManager;
    std::shared_ptr<LuckyGamePurchaseManager> m_LuckyGamePurchaseManager;
    std::shared_ptr<VendorItem> m_VendorItem;
    std::function<void()> m_OnClose;
    ListenerScope m_Inputs{this};
    float m_CurrentTimeScale = 1; ///< restored on closing
    float m_Time = 0;             ///< seconds since the last refresh
    bool m_IsRequested = false, m_IsRequiredPause = false, m_IsSpinning = false;
    bool m_IsSpawned = false;  ///< the prizes are in place
    bool m_UsesCamera = false; ///< it has switched the canvas camera on
};

}
