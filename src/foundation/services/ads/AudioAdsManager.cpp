/*
 * Plays audio adverts at intervals and keeps an icon on screen while one runs. After Init the
 * timer drives OnFrame, which attempts an advert and starts the next wait; the service's Closed
 * event ends the playing state. LinkIcon rebuilds the icon when playing starts or ends and when a
 * scene has loaded, at the place that AudioAdUnit and SorvaniLinkManager publish through static
 * fields.
 */
#include "foundation/services/ads/AudioAdsManager.h"
#include "engine/core/Describe.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/GUIBehaviour.h"

namespace App {

using engine::AudioAdverts, engine::Ref;

/// Tells on which canvas, and where on it, the icon of an audio advert belongs.
class SorvaniLinkManager final : public engine::Component {
    ENGINE_TYPE(SorvaniLinkManager)
public:
    static inline Ref<engine::Canvas> _canvas;
    static inline Ref<engine::RectTransform> _rectIcon;

private:
    void OnObjectCreated() override { _canvas = FindComponent<engine::Canvas>(); }
};

/// A spot of the HUD for that icon; the one that was shown last has it.
class AudioAdUnit final : public GUIBehaviour {
    ENGINE_TYPE(AudioAdUnit)
private:
    void OnInitialize() override {
        if (const auto image = FindComponent<engine::Image>()) image->SetEnabled(false);
        if (QuimmetAudioBlueprint)
            QuimmetAudioBlueprint->Instantiate(Sceneling())->SetLocalPose({}, {}, engine::Vector3::One);
    }
    // Only the target changes here; an icon already shown moves when LinkIcon runs next.
    void OnObjectEnabled() override { SorvaniLinkManager::_rectIcon = FindComponent<engine::RectTransform>(); }

    engine::Held<engine::Blueprint> QuimmetAudioBlueprint; ///< may be missing
};

void AudioAdsManager::OnInitilize() {
    if (!m_IsDontDestroy) return;
    // The kept instance wins, so a copy arriving with a later scene removes itself.
    if (const auto kept = DontDestroyOnLoadManager::GetComponent<AudioAdsManager>(); kept && kept.Get() != this)
        return Sceneling()->Destroy();
    Sceneling()->SetParent({});
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void AudioAdsManager::Init() {
    AudioAdverts::Closed().Add(this, [this](const std::string&) {
        audioplaying = false;
        LinkIcon();
    });
    engine::Platform::Paused().Add(this, [] { AudioAdverts::SetPaused(true); });
    engine::Platform::Resumed().Add(this, [] { AudioAdverts::SetPaused(false); });
    AudioAdverts::Initialize(APP_KEY);
    timer.Run(FirstTime);
}

void AudioAdsManager::OnFrame(float) {
    if (!timer.Done()) return;
    ShowAudioAd();
    // The wait restarts whether or not an advert came up, so attempts fall about 50, 170 and 290
    // seconds after Init.
    timer.Run(SecondTime);
}

void AudioAdsManager::ShowAudioAd() {
    if (audioAdOff || audioplaying || !AudioAdverts::IsAvailable(ICON_PLACEMENT_ID)) return;
    AudioAdverts::Show(ICON_PLACEMENT_ID);
    // Holds off further attempts until Closed arrives.
    audioplaying = true;
    LinkIcon();
}

void AudioAdsManager::SceneLoaded(const LoadedSceneData& data) {
    // A scene on the list blocks new adverts and removes the icon, but this does not stop an
    // advert that is playing.
    audioAdOff = m_AudioOffInSceneIDs.Contains(data.SceneID());
    LinkIcon();
}

void AudioAdsManager::LinkIcon() {
    // The old icon goes first, so repeated calls leave one at most.
    if (const auto icon = std::exchange(m_Icon, {})) icon->Destroy();
    const auto& spot = SorvaniLinkManager::_rectIcon;
    if (audioplaying && !audioAdOff && m_IconBlueprint && spot && SorvaniLinkManager::_canvas)
        m_Icon = m_IconBlueprint->Instantiate(spot->Sceneling());
}

}

ENGINE_DESCRIBE(App::SorvaniLinkManager) {}
ENGINE_DESCRIBE(App::AudioAdUnit) { ENGINE_FIELD(QuimmetAudioBlueprint); }
ENGINE_DESCRIBE(App::AudioAdsManager) {
    ENGINE_FIELD(m_AudioOffInSceneIDs);
    ENGINE_FIELD(APP_KEY);
    ENGINE_FIELD(ICON_PLACEMENT_ID);
    ENGINE_FIELD(m_IsDontDestroy);
    ENGINE_FIELD(m_IconBlueprint);
}
