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
    engine::Ref<HUDRadarItem> GetActiveItem(const engine::Ref<IHUDRadarItem>& owner) const;

    /// Where the player has to go: the nearest goal of a quest or a job, else his own mark.
    std::optional<engine::Vector3> Goal() const { return m_Goal; }

    // Between a rectangle's pivot point and its centre.
    static engine::Vector3 GetCenterPosition(engine::Vector3 point, engine::Vector2 size, engine::Vector2 pivot);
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
    int GetIndexOfCachedItem(const engine::Held<engine::Blueprint>& blueprint) const;
    void ReturnToCache(engine::Ref<HUDRadarItem> item);
    void UpdateItem(HUDRadarItem& item, float deltaTime, float angle) const;
    void KeepOnScreen(HUDRadarItem& item, float deltaTime);
    bool IsAtHand(const HUDRadarItem& item) const;
    void HideCovered(HUDRadarItem& item);
    void FadeCovered(float deltaTime);
    /// What a goal's marker covers, in pixels; `side` is where it points.
    engine::Rect BadgeAt(engine::Vector2 place, engine::Vector2 side) const;
    engine::Vector3 CalculateScreenPosition(const HUDRadarItem& item) const;

    engine::List<engine::Ref<HUDRadarItem>> activeItems, cachedItems;
    engine::Ref<engine::Camera> m_Camera;
    std::optional<engine::Vector3> m_Goal;
    std::vector<engine::Rect> m_Badges; ///< of this frame
    std::vector<HUDRadarItem*> m_Names; ///< of this frame: what is no goal, the nearest first
};

}
