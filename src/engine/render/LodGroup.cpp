/*
 * Ties renderers to the levels of a group and picks a level for each view. Enabling, disabling and
 * `SetLevels` all go through `Link`, which writes the group and a mask of levels into the
 * renderers; `LevelFor` then only compares heights.
 */
#include "engine/render/LodGroup.h"

#include "engine/render/DrawList.h"
#include "engine/render/Quality.h"

ENGINE_DESCRIBE(engine::LodLevel) {
    ENGINE_FIELD(height);
    ENGINE_FIELD(renderers);
}

ENGINE_DESCRIBE(engine::LodGroup) {
    ENGINE_FIELD(m_Levels);
    ENGINE_FIELD(m_Size);
}

namespace engine {

void LodGroup::OnObjectEnabled() { Link(true); }
void LodGroup::OnObjectDisabled() { Link(false); }

void LodGroup::SetLevels(List<LodLevel> levels) {
    // The old renderers can only be found while the old list is still here.
    Link(false);
    m_Levels = std::move(levels);
    if (Sceneling()->IsActive()) Link(true);
}

void LodGroup::Link(bool isOn) {
    for (int level = 0; level < m_Levels.Count(); ++level)
        for (const Ref<Renderer>& renderer : m_Levels[level].renderers) {
            if (!renderer) continue;
            // A renderer new to this group starts with an empty mask; one in levels 0 and 1 ends
            // with 0b11.
            if (renderer->m_Group != this) renderer->m_GroupLevels = 0;
            renderer->m_Group = isOn ? this : nullptr;
            if (isOn) renderer->m_GroupLevels |= 1u << level;
        }
}

int LodGroup::LevelFor(const View& view) const {
    const Vector3 scale = Sceneling()->Scale();
    const float size = m_Size * std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
    const float distance = view.isOrthographic && !view.isShadow
                               ? 1
                               : std::max(0.01f, Distance(view.detailPosition, Sceneling()->Position()));
    const float height =
        size / distance * view.detailFactor * Quality::Current().detailBias / DrawList::Coarseness(distance);
    // With minimum heights of 0.5 and 0.2, a height of 0.3 gives level 1, and 0.1 gives 2, one
    // past the last.
    int level = 0;
    while (level < m_Levels.Count() && height < m_Levels[level].height) ++level;
    return level;
}

}
