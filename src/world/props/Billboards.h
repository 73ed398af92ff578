#pragma once
#include "engine/core/Event.h"
#include "engine/platform/Adverts.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/services/ads/IBillboards.h"

namespace engine {
class Camera;
}

namespace App {

/// A surface that the billboard service fills with a picture.
class AdvertPlacement final : public engine::Component {
    ENGINE_TYPE(AdvertPlacement)
public:
    bool HasClickInteraction() const { return m_HasClickInteraction; }
    /// Tells the service of a tap near the middle.
    void Interact() const;

    static inline bool IsPaused = false;              ///< no new adverts are asked for
    static inline engine::Ref<engine::Camera> Viewer; ///< whose distance counts; the main camera without one
    engine::Event<> PlaybackStarted, ChannelEmpty;

private:
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    void Request();
    void Release();
    void Show(const engine::BillboardAdverts::Content& content);

    bool m_HasClickInteraction = true;
    bool m_IsShrunkToFit = true; ///< which channel it is on
    std::string m_Place;         ///< as the service knows it; empty until asked for
    float m_UntilCheck = 0;      ///< seconds
};

/// Adds the billboards to a scene or a train; a device that is short of memory gets none in the city.
class CreateNativeAds final : public GameplayObject {
    ENGINE_TYPE(CreateNativeAds)
private:
    void OnInitialize() override;
    void OnDeinitialize() override;

    engine::Held<engine::Blueprint> QuimmetBlueprint, OstrelBlueprint; ///< may be missing, like their places
    engine::Ref<engine::Sceneling> SpawnpointQuimmet, SpawnpointOstrel;
    engine::List<engine::Ref<engine::Sceneling>> m_Instances;
};

/// Starts the billboard service with limits that suit the graphics quality.
class QuimmetInit final : public GameplayManager, public IBillboards {
    ENGINE_TYPE(QuimmetInit)
public:
    static inline bool QuimmetOnPlacementLoaded = false; ///< by the service's last answer

    void Init(const SaveEntities& saves) override;
    /// The director's, else the main one.
    engine::Ref<engine::Camera> Camera() const;
    void OnGamePhaseChange(const engine::Ref<engine::Camera>& camera) const { AdvertPlacement::Viewer = camera; }
    bool IsReady() const { return engine::BillboardAdverts::IsInitialized() && IsInitialized(); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnRun() override;

    engine::List<engine::Ref<engine::Collider>> videoTriggers; ///< switched on with the first advert
    bool menu = false;                                         ///< there the advertisement provider starts the service
};

}
