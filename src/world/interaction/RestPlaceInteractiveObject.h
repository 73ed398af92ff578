#pragma once
#include "engine/core/Payload.h"
#include "world/interaction/FurnitureInteractiveObject.h"
#include "world/interaction/IRestContext.h"

namespace engine {
class AudioClip;
class AudioSource;
}

namespace App {

class CameraManager;
class CrimeManager;
class PlayerAgent;
class RestPosition;
class SpawnPoint;

/// Where the hero sits down, lies down or eats while the camera shows the place.
class RestPlaceInteractiveObject : public FurnitureInteractiveObject, public IRestContext {
    ENGINE_TYPE(RestPlaceInteractiveObject)
public:
    struct SoundData {
        ENGINE_RECORD(SoundData)
        RestType Type = RestType::SitDown;
        engine::Held<engine::AudioClip> Clip;
        bool IsLoop = false;
    };

    bool IsSpawnPositionSet() const override { return restPlaceProvider && restPlaceProvider->IsSpawnPositionSet(); }
    bool IsResting() const override { return bool(selectedPosition); }
    bool CanSaveSpawnPosition() const override { return canSaveSpawnPosition; }
    bool IsCameraFollow() const override { return false; }
    bool IsOfferedTo(const Agent& agent) const override; ///< while a seat is free
    /// On any free seat of this kind; without one nothing happens.
    void Rest(RestType restType) override;
    void StopRest() override;
    void SetSpawnPosition() override;
    void CleanSpawnPosition() override;
    void GetRestTypes(engine::List<RestType>& types) const override;
    /// Once a second, applies the place's benefits.
    void UpdateRest();

    engine::Ref<SpawnPoint> RestPlaceSpawnPoint; ///< where its owner lets the hero wake up; may be missing
    engine::Ref<engine::Sceneling> CameraPosition;

protected:
    void OnInitialized() override;
    void OnDeinitialized() override { Unregister(); }

private:
    engine::Ref<PlayerAgent> Player() const;
    void SetRestState(const engine::Ref<PlayerAgent>& player, RestType type, bool isResting);
    void PlaySound(RestType type);
    void ShowText(int textID);
    void OnPlayerGone();
    void OnKnockedDown(bool isRagdolled);
    void OnViewChanged(const engine::Payload&, const engine::Payload& view);
    void EndRest(const engine::Ref<PlayerAgent>& player);

    bool canSaveSpawnPosition = false;
    engine::List<SoundData> sounds;
    engine::List<engine::Ref<RestPosition>> restPositions;
    engine::Vector3 standPosition; ///< before he rested; local, as the place may move
    engine::Ref<CrimeManager> crimeManager;
    engine::Ref<CameraManager> cameraManager;
    float healPercentual = 0.05f;                 ///< of all hit points, a second
    float criminalityLosePercentual = 0.05f;      ///< of the worst record, a second
    engine::Ref<RestPosition> selectedPosition;   ///< nothing while nobody rests
    engine::Ref<engine::AudioSource> audioSource; ///< may be missing
    bool wasShotControllerRunnig = false, wasMeleeWeaponControllerRunnig = false;
    engine::Ref<IRestPlaceProvider> restPlaceProvider; ///< its owner, when that is one
};

/// In a train, for its passengers: who sat down through the wall would be left outside when he got up.
class PublicTrainRestPlaceInteractiveObject final : public RestPlaceInteractiveObject {
    ENGINE_TYPE(PublicTrainRestPlaceInteractiveObject)
public:
    bool IsCameraFollow() const override { return true; }
    bool IsOfferedTo(const Agent& agent) const override;
};

class PublicRestPlaceInteractiveObject final : public RestPlaceInteractiveObject {
    ENGINE_TYPE(PublicRestPlaceInteractiveObject)
};

}
