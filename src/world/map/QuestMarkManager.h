#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/map/HUDRadarItem.h"

namespace engine {
class Renderer;
}

namespace App {

/// A point that a quest marks; the HUD shows a marker over it. In use exactly while its own object is active.
class QuestMark final : public engine::Component, public IHUDRadarItem {
    ENGINE_TYPE(QuestMark)
public:
    engine::Vector3 HUDPosition() const override { return Sceneling()->Parent()->Position() + Offset; }
    engine::Ref<engine::Sceneling> Target() const override { return Sceneling(); }
    engine::Held<engine::Blueprint> Blueprint() const override { return hudRadarBlueprint; }
    float Scale() const override { return CustomScale; }

    engine::Vector3 Offset; ///< from its parent; does not turn with it, as a mark over a bent head would swing about
    float CustomScale = 1;

private:
    engine::Held<engine::Blueprint> hudRadarBlueprint;
};

/// A fixed pool of quest marks. A request is dropped when all are in use, or when its parent already carries one.
class QuestMarkManager final : public GameplayManager {
    ENGINE_TYPE(QuestMarkManager)
public:
    static constexpr int Capacity = 25;

    int GetOrder() const override { return 10; }
    /// The mark follows `newParent`, which may be missing.
    void AddQuestMark(engine::Vector3 position, const engine::Ref<engine::Sceneling>& newParent, float scaleMultiplier);
    /// `yOffset` metres above the renderer's bounds.
    void AddQuestMark(const engine::Ref<engine::Renderer>& renderer, float yOffset, float scaleMultiplier);
    void RemoveQuestMark(const engine::Ref<engine::Sceneling>& fromParent);
    void ResetQuestMarks();
    engine::Ref<QuestMark> FindAvaiable();

private:
    void OnInitialize() override { CreateCache(); }
    void OnDeinitialize() override { DestroyCache(); }
    void CreateCache();
    void DestroyCache();
    void UnregisterQuestMark(const engine::Ref<QuestMark>& mark);

    engine::Held<engine::Blueprint> questMarkBlueprint;
    engine::List<engine::Ref<QuestMark>> m_cache;
};

}
