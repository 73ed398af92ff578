#pragma once
#include "engine/render/Renderer.h"

namespace engine {

struct LodLevel {
    ENGINE_RECORD(LodLevel)
    float height = 0.5f; ///< minimum fraction of the screen's height, 0..1
    List<Ref<Renderer>> renderers;
};

/// Shows one of several levels of detail, by its height on the screen.
class LodGroup final : public Builtin {
    ENGINE_TYPE(LodGroup)
public:
    bool RunsOnDisplay() const override { return true; }
    const List<LodLevel>& Levels() const { return m_Levels; }
    void SetLevels(List<LodLevel> levels); ///< finest first
    float Size() const { return m_Size; }  ///< metres
    void SetSize(float meters) { m_Size = meters; }

    /// The level for a view, or one beyond the last when it is too small to be seen.
    int LevelFor(const View& view) const;

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void Link(bool isOn);

    List<LodLevel> m_Levels;
    float m_Size = 1;
};

}
