#pragma once
#include "world/map/HUDRadarItem.h"

namespace App {

class PlayerAgent;

/// A place that the player has marked on the map. The HUD leads him there, and the mark ends when he arrives.
class WayMark final : public engine::Component, public IHUDRadarItem {
    ENGINE_TYPE(WayMark)
public:
    engine::Vector3 HUDPosition() const override;
    engine::Ref<engine::Sceneling> Target() const override { return Sceneling(); }
    engine::Held<engine::Blueprint> Blueprint() const override { return hudRadarBlueprint; }
    float Scale() const override { return 1; }

    /// It stays through visits to other scenes until it is removed.
    void Remember() const;
    void Remove();

private:
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    bool IsAboveOrOnWayUp(const PlayerAgent& hero) const;

    engine::Held<engine::Blueprint> hudRadarBlueprint;
    float m_ArrivalDistance = 12; ///< metres on the ground
    bool m_HasLeft = false;       ///< a place that he marks where he stands waits for his return
};

/// Puts the remembered mark back when the city starts.
class WayMarkKeeper final : public engine::Component {
    ENGINE_TYPE(WayMarkKeeper)
private:
    void OnFirstFrame() override;

    engine::Held<engine::Blueprint> m_Blueprint;
};

}
