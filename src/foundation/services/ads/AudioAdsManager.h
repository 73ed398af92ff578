#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/loading/ISceneLoaderListener.h"
#include "foundation/app/scene/SceneObject.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

/// Tries to play a spoken advert every two minutes, in the scenes that allow it.
class AudioAdsManager final : public SceneObject, public ISceneLoaderListener {
    ENGINE_TYPE(AudioAdsManager)
public:
    /// Starts the service and the timer.
    void Init();
    bool HasStarted() const { return timer.Running(); }
    bool IsPlaying() const { return audioplaying; }
    void ShowAudioAd();

    void SceneLoading(const SceneData&) override {}
    void SceneLoaded(const LoadedSceneData& data) override;
    void SceneUnloading(const SceneData&) override {}
    void SceneUnloaded(const SceneData&) override {}

private:
    static constexpr float FirstTime = 50, SecondTime = 120; ///< seconds to the first attempt, and between attempts

    int GetOrder() const override { return InitOrder::Managers; }
    void OnInitilize() override;
    void OnFrame(float) override;
    /// Shows the icon at the HUD's spot for it exactly while an advert plays.
    void LinkIcon();

    engine::List<std::string> m_AudioOffInSceneIDs;
    std::string APP_KEY, ICON_PLACEMENT_ID;
    bool m_IsDontDestroy = true;
    engine::Held<engine::Blueprint> m_IconBlueprint; ///< may be missing

    engine::Ref<engine::Sceneling> m_Icon;

    bool audioAdOff = false, audioplaying = false;
    DurationTimer timer{TimeType::Unscaled};
};

}
