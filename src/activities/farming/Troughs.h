/*
 * Declares the spot where a pen's food is refilled, which is both an interactive object and an
 * item on the radar, and the visible food that follows a fill level. The two do not refer to each
 * other: the trigger works through the enclosure of its parent field, and the filler only reads
 * the level it is given.
 */
#pragma once
#include "engine/math/Shapes.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/interaction/InteractiveObject.h"
#include "world/map/HUDRadarItem.h"

namespace App {

class Field;

/// Where the player pays for a pen's food.
class RefillFoodTrigger final : public InteractiveObject, public IHUDRadarItem {
    ENGINE_TYPE(RefillFoodTrigger)
public:
    engine::Bounds FeedingBounds() const;
    engine::Ref<Field> ParentField() const;
    void RegisterInteraction();
    // Also cancels a pouring still under way, so no refill follows.
    void UnregisterInteraction();

    engine::Vector3 HUDPosition() const override { return hudPosition->Position(); }
    engine::Ref<engine::Sceneling> Target() const override { return Sceneling(); }
    engine::Held<engine::Blueprint> Blueprint() const override { return hudRadarBlueprint; }
    float Scale() const override { return 1; }

private:
    void OnInteract(const InteractiveAction&) override;
    void OnFrame(float) override;
    void SetRefilling(bool isRefilling) const;

    engine::Ref<engine::Sceneling> hudPosition;
    engine::Held<engine::Blueprint> hudRadarBlueprint;
    // Runs from the interaction until the food is poured; the refill happens when it is done.
    DurationTimer endAnimationTimer;
};

/// The food in a trough. It is authored empty and rises with `Fill`.
class TroughFiller final : public engine::Component {
    ENGINE_TYPE(TroughFiller)
public:
    float Fill = 0; ///< 0..1

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    engine::Vector3 TargetLocalPosition, TargetScale; ///< when full
    float FillFrequency = 0.1f;                       ///< seconds
    // The pose at creation, used as the empty end of the movement.
    engine::Vector3 initLocalPosition, initScale;
    DurationTimer fillTimer;
};

}
