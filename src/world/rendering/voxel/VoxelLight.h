#pragma once
#include "engine/scene/Component.h"

namespace App {

enum class lightType : int32_t { Point, Spot };
enum class lightRendering : int32_t {
    Always,
    DayNight ///< fades in as the sun sets
};

/// A point or spot light in the light volume. Whoever changes a field calls `UpdateData` afterwards.
class VoxelLight final : public engine::Component {
    ENGINE_TYPE(VoxelLight)
public:
    void UpdateData();
    void SetStrenght(float value);
    int Index() const { return m_index; }
    void SetIndex(int index) { m_index = index; }

    bool Registered = false; ///< handed over to the registry
    engine::Color m_color = engine::Color::White;
    lightRendering m_rendering = lightRendering::Always;
    lightType m_type = lightType::Point;
    float m_range = 5;    ///< metres, above 0
    float m_angle = 0.5f; ///< the squared sine of half a spot's opening angle, in (0, 1]
    float m_strenght = 1;
    bool m_HasBulb = true;  ///< one can see where it comes from; not so with the light of a window
    float m_BulbsApart = 0; ///< metres between two lamps that shine as one, such as a car's

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    int m_index = 0;
};

}
