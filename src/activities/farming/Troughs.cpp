/*
 * Lets the player refill a pen's food and shows how full the trough is. An interaction starts the
 * pouring animation and a timer; when that runs out, the pen of the parent field is refilled, the
 * animation ends and a sound plays. Separately, the filler moves and scales the food between its
 * empty and full pose.
 */
#include "activities/farming/Troughs.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Ref.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::RefillFoodTrigger) {
    ENGINE_FIELD(hudPosition);
    ENGINE_FIELD(hudRadarBlueprint);
}
ENGINE_DESCRIBE(App::TroughFiller) {
    ENGINE_FIELD(TargetLocalPosition);
    ENGINE_FIELD(TargetScale);
    ENGINE_FIELD(FillFrequency);
}

namespace App {

engine::Bounds RefillFoodTrigger::FeedingBounds() const { return FindComponent<engine::Collider>()->WorldBounds(); }

engine::Ref<Field> RefillFoodTrigger::ParentField() const { return FindInParents<Field>(true); }

void RefillFoodTrigger::RegisterInteraction() {
    Register();
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, this);
}

void RefillFoodTrigger::UnregisterInteraction() {
    // Leaving in the middle of pouring ends the animation here and stops the timer, so FoodRefill
    // is not reached and the player is not left pouring.
    if (endAnimationTimer.Running()) SetRefilling(false);
    endAnimationTimer.Stop();
    Unregister();
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemUnregistered, this);
}

void RefillFoodTrigger::OnInteract(const InteractiveAction&) {
    constexpr float PouringSeconds = 1.5f;
    SetRefilling(true);
    endAnimationTimer.Run(PouringSeconds);
}

void RefillFoodTrigger::OnFrame(float) {
    if (!endAnimationTimer.Done()) return;
    // Stopped before the refill so that one interaction refills the pen once.
    endAnimationTimer.Stop();
    ParentField()->Enclosure()->FoodRefill(true, true);
    SetRefilling(false);
    FindComponent<engine::AudioSource>()->Play();
}

void RefillFoodTrigger::SetRefilling(bool isRefilling) const {
    if (const auto player = GameplayDirector()->Player())
        player->PlayerAnimatorHandler()->SetRefillingFood(isRefilling);
}

void TroughFiller::OnObjectCreated() {
    // The authored pose is kept as the empty end, so it must be read before the first fill step
    // moves the object.
    initLocalPosition = Sceneling()->LocalPosition();
    initScale = Sceneling()->LocalScale();
    fillTimer.Run(FillFrequency);
}

void TroughFiller::OnFrame(float) {
    if (!fillTimer.Done()) return;
    // Limits Fill so the food cannot leave its path. At 0.25 it stands a quarter of the way from
    // the empty to the full position and scale; at 1.3 it stays at full.
    const float level = std::clamp(Fill, 0.0f, 1.0f);
    Sceneling()->SetLocalPosition(initLocalPosition + (TargetLocalPosition - initLocalPosition) * level);
    Sceneling()->SetLocalScale(initScale + (TargetScale - initScale) * level);
    fillTimer.Run(FillFrequency);
}

}
