#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class AudioSource;
}

namespace App {

enum class GarageDoorsState : int32_t { Opening = 0, Closing = 1, Opened = 2, Closed = 3 };

/// Slides between where it is authored and its open position.
class GarageDoors final : public engine::Component {
    ENGINE_TYPE(GarageDoors)
public:
    /// Only from `Closed`.
    void Open();
    /// Only from `Opened`.
    void Close() {
        if (State == GarageDoorsState::Opened) State = GarageDoorsState::Closing;
    }

    GarageDoorsState State = GarageDoorsState::Closed;
    engine::Event<> OnClosed, OnStartOpening;

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void Move(bool isOpening, float deltaTime);

    float speed = 1; ///< metres per second
    engine::Ref<engine::Sceneling> openedPostionTransform;
    engine::Ref<engine::Animator> a; ///< may be missing; the door waits while its "PlayingAnim" is set
    engine::Vector3 openedPosition, closedPosition;
    engine::Ref<engine::AudioSource> audioSource;
};

}
