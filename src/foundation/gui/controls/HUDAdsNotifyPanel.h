#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace App {

class AdItemLoadingInfo;

struct AdsNotifySettings {
    ENGINE_RECORD(AdsNotifySettings)
    float Duration() const { return m_Duration; }
    int MessageID() const { return m_MessageID; }

    float m_Duration = 3; ///< real seconds
    int m_MessageID = 4142;
};

/// Counts down to an advert that the player did not ask for.
class HUDAdsNotifyPanel final : public engine::Component {
    ENGINE_TYPE(HUDAdsNotifyPanel)
public:
    using Advert = std::shared_ptr<AdItemLoadingInfo>;

    void Initialize(std::optional<AdsNotifySettings> settings) { m_Settings = settings; }
    const AdsNotifySettings& Settings() const { return m_Settings ? *m_Settings : m_DefaultSettings; }
    /// A countdown that is running starts over.
    void Activate(Advert advert);
    void Deactive();

    std::function<void(const Advert&)> OnAdsNotifyEnd;

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void ShowTime() const;

    AdsNotifySettings m_DefaultSettings;
    engine::Ref<engine::Text> m_Message, m_Time;

    std::optional<AdsNotifySettings> m_Settings;
    Advert m_AdItemLoadingInfo;
    float m_Timer = 0; ///< seconds left
    bool m_IsActivate = false;
};

/// Stays active, so that the advert service can find the hidden panel through it.
class HUDAdsControlsHolder final : public engine::Component {
    ENGINE_TYPE(HUDAdsControlsHolder)
public:
    const engine::Ref<App::HUDAdsNotifyPanel>& HUDAdsNotifyPanel() const { return m_HUDAdsNotifyPanel; }

private:
    void OnObjectCreated() override;

    engine::Ref<App::HUDAdsNotifyPanel> m_HUDAdsNotifyPanel; ///< may be missing
};

}
