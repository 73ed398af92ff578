#pragma once
#include "activities/casino/wheel/WheelEffects.h"

namespace App {

class GuiParticles;
class IVendorProduct;

/// A prize as it stands on a sector.
struct InstantedItemHolder {
    engine::Ref<IVendorProduct> SettingsItem;
    float WinPropability = 0; ///< threshold, 0..1
    engine::Held<engine::Sprite> Sprite;
};

class WheelSector final : public engine::Component {
    ENGINE_TYPE(WheelSector)
public:
    engine::Ref<WheelTextSector> Sector() const { return FindInChildren<WheelTextSector>(true); }
    const App::InstantedItemHolder& InstantedItemHolder() const { return m_InstantedItemHolder; }
    void Initialize(const App::InstantedItemHolder& holder, bool isTitleShown);
    void Deinitialize() { Initialize({}, false); }

private:
    engine::Ref<engine::Image> m_SpriteRenderer;
    App::InstantedItemHolder m_InstantedItemHolder;
};

enum class SpinDir : int32_t { Counter, ClockWise };

/// Turns the reel until a given sector stands under the pointer, and shows the win. Sector 0 starts there, and a
/// positive turn brings the next one.
class LuckyWheelController final : public engine::Component {
    ENGINE_TYPE(LuckyWheelController)
public:
    /// Ignored while a spin runs.
    void StartSpin(const engine::Ref<WheelSector>& target);
    void CancelSpin();
    void DeactiveWinItemPreview();
    const engine::Ref<WheelSector>& WheelWinSector() const { return m_WheelWinSector; }
    void Validate();

    std::function<void(const engine::Ref<WheelSector>&)> OnWinResult;

private:
    void OnObjectCreated() override;
    void RotateWheel(int nextSector);
    /// Turns by `degrees` along the spin direction, and then goes on with `next`.
    void Turn(float degrees, float seconds, engine::Ease ease, float delay, bool flapsPointer,
              std::function<void()> next);
    float GetAngleToNextSector(int nextSector) const;
    int Direction() const { return spinDir == SpinDir::ClockWise ? -1 : 1; }
    void ShowResult();

    Table::Node Reel, winSectorParent, m_WinItemPreviewGO;
    engine::Ref<WheelPointerBehaviour> pointerAnimator;
    engine::Ref<WheelLampsController> lampsController;
    Table::Template winSectorBlueprint;
    float inRotTime = 0.2f, mainRotTime = 1, outRotTime = 0.2f, spinStartDelay = 0; ///< seconds
    float inRotAngle = 5, outRotAngle = 5;                                          ///< degrees
    engine::Ease mainRotEase = engine::Ease::Linear;
    int spinSpeedMultiplier = 1; ///< extra full turns
    SpinDir spinDir = SpinDir::Counter;
    engine::Ref<engine::Image> m_SpriteRendererWinItem;
    engine::Ref<GuiParticles> m_CoinProcAnim; ///< may be missing
    LampsFlash lampsFlashAtStart = LampsFlash::Random, lampsFlashDuringSpin = LampsFlash::Sequence,
               lampsFlashEnd = LampsFlash::All;
    Table::Sound spinSound, m_AudioClipCommonWin, m_AudioClipLegendaryWin;
    engine::List<Table::Template> m_CommonWin, m_LegendaryWin;

    engine::List<engine::Ref<WheelSector>> m_Sectors;
    engine::Ref<WheelSector> m_WheelWinSector;
    Table::Node m_WinLight;
    int currSectorIDx = 0; ///< under the pointer
    bool m_IsSpinning = false;
};

}
