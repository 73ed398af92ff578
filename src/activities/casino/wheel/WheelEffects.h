#pragma once
#include "activities/casino/TableParts.h"
#include "engine/ui/Tween.h"

// Everything here runs on real time: the game stands still behind the wheel.
namespace App {

enum class LampsFlash : int32_t { Random, All, Sequence, NoneEnabled, NoneDisabled };

/// The ring of lamps: every image below it is one.
class WheelLampsController final : public engine::Component {
    ENGINE_TYPE(WheelLampsController)
public:
    void EnableLamp(int index, float duration, std::function<void()> done = {});
    void EnableAll() { SetAll(true); }
    void DisableAll() { SetAll(false); }
    bool IndexOk(int index) const { return index >= 0 && index < lampsOn.Count(); }
    void CancelTween();

    LampsFlash lampFlash = LampsFlash::Random; ///< takes effect with the next round

private:
    void OnFirstFrame() override;
    void SetAll(bool isLit);
    engine::Runlet Flash();

    engine::Held<engine::Sprite> lampOn;
    engine::List<engine::Ref<engine::Image>> lampsOn; ///< the lit overlays
    int enabledCount = 0;                             ///< fades that are running
};

/// Pulses the colours of images and texts.
class WheelColorFlasher {
public:
    WheelColorFlasher(engine::Object* owner, const engine::List<engine::Ref<engine::Graphic>>& elements, float period);
    void FlashingAlpha();
    /// `colorOf` takes the recorded colour and a multiplier of 0..1.
    void Flashing(std::function<engine::Color(engine::Color, float)> colorOf);
    /// Restores the recorded colours.
    void Cancel();

private:
    engine::Object* m_Owner;
    std::vector<std::pair<engine::Ref<engine::Graphic>, engine::Color>> m_Recorded;
    float period; ///< seconds
};

/// Flaps and clicks while the sectors pass.
class WheelPointerBehaviour final : public engine::Component {
    ENGINE_TYPE(WheelPointerBehaviour)
public:
    /// `speed` is the wheel's last step in degrees; 0 puts the pointer at rest.
    void Flap(float speed);
    void Hithandler();

private:
    Table::Sound pointerHit;
    float m_Phase = 0; ///< of one flap, 0..1
};

/// A sector's title, and the effects of a win on it.
class WheelTextSector final : public engine::Component {
    ENGINE_TYPE(WheelTextSector)
public:
    Table::Label Text() const { return Table::LabelOf(Sceneling()); }
    void SetText(std::string text) const;
    /// The effects appear at the origin of `parent`.
    void PlayHit(const Table::Node& parent, const engine::List<Table::Template>& effects);
    void DestroyParticle();

private:
    void OnFrame(float) override;
    void OnObjectDestroyed() override { DestroyParticle(); }

    float destroyTime = 3; ///< seconds
    Table::Nodes m_InstantedItems;
    float m_Time = 0;
    bool m_IsActiveCountDown = false;
};

/// Marks the winning sector until it is destroyed.
class WheelWinSectorBehaviour : public engine::Component {
    ENGINE_TYPE(WheelWinSectorBehaviour)
protected:
    void OnFirstFrame() override;
    void OnObjectDestroyed() override { Cancel(); }
    virtual void PlayWin() {}
    virtual void Cancel();

private:
    engine::Ref<WheelTextSector> WinSector;
};

class WheelWinLightSector final : public WheelWinSectorBehaviour {
    ENGINE_TYPE(WheelWinLightSector)
private:
    void PlayWin() override;
    void Cancel() override;

    std::shared_ptr<WheelColorFlasher> cF;
};

}
