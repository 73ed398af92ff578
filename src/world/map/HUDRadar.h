/*
 * Pairs registered world objects with markers on the HUD: messages lead to ShowRadarItem and
 * HideRadarItem, which move markers between an active and a cached list, and the late frame places
 * the active ones.
 */
#pragma once
#include "engine/core/Payload.h"
#include "world/map/HUDRadarItem.h"

namespace engine {
class Camera;
}

namespace App {

/// Keeps one marker over each registered world object. Markers are pooled by template.
class HUDRadar final : public engine::Component {
    ENGINE_TYPE(HUDRadar)
public:
    static constexpr engine::Vector2 PIVOT_CENTER{0.5f, 0.5f};

    void ShowRadarItem(const engine::Ref<IHUDRadarItem>& owner);
    void HideRadarItem(const engine::Ref<IHUDRadarItem>& owner);
    // Searches the active markers one by one; the result is empty when the owner has none.
    engine::Ref<HUDRadarItem> GetActiveItem(const engine::Ref<IHUDRadarItem>& owner) const;

    // Between a rectangle's pivot point and its centre.
    static engine::Vector3 GetCenterPosition(engine::Vector3 point, engine::Vector2 size, engine::Vector2 pivot);
    // Undoes GetCenterPosition, since a negated size turns the shift round: with size {100, 40}
    // and pivot {0, 0}, the centre {50, 20} leads back to {0, 0}.
    static engine::Vector3 GetPivotPosition(engine::Vector3 point, engine::Vector2 size, engine::Vector2 pivot) {
        return GetCenterPosition(point, -size, pivot);
    }

private:
    void OnObjectCreated() override { Initialize(); }
    void OnFirstFrame() override;
    void OnLateFrame(float deltaTime) override;
    void Initialize();
    void OnRadarItemRegistered(const engine::Payload& sender, const engine::Payload& data);
    void OnRadarItemUnregistered(const engine::Payload& sender, const engine::Payload& data);
    engine::Ref<HUDRadarItem> GetOrCreateRadarItem(const engine::Ref<IHUDRadarItem>& owner);
    engine::Ref<HUDRadarItem> CreateRadarItem(const engine::Held<engine::Blueprint>& blueprint);
    // Gives -1 when no marker of this template is pooled.
    int GetIndexOfCachedItem(const engine::Held<engine::Blueprint>& blueprint) const;
    void ReturnToCache(engine::Ref<HUDRadarItem> item);
    void UpdateItem(HUDRadarItem& item, float deltaTime, float angle) const;
    engine::Vector3 CalculateScreenPosition(const HUDRadarItem& item) const;

    // A cached marker has no owner and is found again by its template.
    engine::List<engine::Ref<HUDRadarItem>> activeItems, cachedItems;
    // Fetched on first need, and again when the reference has become empty.
    engine::Ref<engine::Camera> m_Camera;
};

}
