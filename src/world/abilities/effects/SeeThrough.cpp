/*
 * Fades a creature's body to half density while it stands between the camera and the hero, and
 * back once it is out of the way. Each late frame tests the line of sight against the boxes of the
 * meshes and moves the density a little towards its goal. Below full density the meshes are drawn
 * with translucent copies of their materials; at full density their own come back and the copies
 * are dropped.
 */
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/MaterialOverride.h"

namespace App {

using engine::Ref, engine::Vector3;

/// The body of a summoned creature. It turns translucent while it hides the hero from the camera.
class SeeThrough final : public engine::Component {
    ENGINE_TYPE(SeeThrough)
private:
    void OnFirstFrame() override { Sceneling()->FindAllInChildren(m_Parts, true); }
    void OnObjectDisabled() override { SetDensity(1); }
    void OnLateFrame(float deltaTime) override {
        constexpr float Faintest = 0.5f, FadeTime = 0.15f; // seconds
        // The step is a share of the full range, so the way from 1 to 0.5 takes 0.075 seconds,
        // half of FadeTime.
        SetDensity(engine::MoveTowards(m_Density, IsInTheWay() ? Faintest : 1, deltaTime / FadeTime));
    }

    bool IsInTheWay() const {
        constexpr float Chest = 1.2f;                          // metres
        constexpr float WithoutFins = 0.7f, BeforeHero = 0.8f; // shares
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto hero = director ? director->Player() : nullptr;
        const auto camera = director ? director->Camera() : nullptr;
        if (!hero || !camera) return false;
        const Vector3 eye = camera->Sceneling()->Position(), way = hero->Position() + Vector3::Up * Chest - eye;
        return m_Parts.Find([&](const Ref<engine::MeshRenderer>& part) {
            if (!part) return false;
            // In its own space, as a body that leans fills little of its box in the world.
            const engine::Bounds box = part->LocalBounds();
            const Vector3 from = part->Sceneling()->PointToLocal(eye),
                          ray = part->Sceneling()->PointToLocal(eye + way) - from;
            const auto hit = engine::Bounds::Around(box.Center(), box.Size() * WithoutFins).Hit({from, ray.Unit()});
            // Both lengths are in the part's own space, so they can be compared. If the hero's
            // chest is 10 metres from the camera, a hit nearer than 8 counts; a creature beside or
            // behind him does not.
            return hit && *hit < ray.Length() * BeforeHero;
        });
    }

    void SetDensity(float density) {
        // Most of the time the density is settled, and then nothing is written.
        if (std::exchange(m_Density, density) == density) return;
        if (density >= 1) {
            m_Look.Restore();
            return m_Materials.clear();
        }
        // Apply asks Translucent for the replacements, which fills m_Materials for the loop below.
        // It is done once per fade, not at each step.
        if (!m_Look.IsActive()) m_Look.Apply(Sceneling(), [this](const auto& own) { return Translucent(own); });
        for (const auto& [own, drawn] : m_Materials) {
            engine::Color color = own->MainColor();
            // Starts from the untouched colour of the own material, so steps do not multiply up:
            // an alpha of 0.8 at density 0.5 is drawn as 0.4.
            color.a *= density;
            drawn->SetMainColor(color);
        }
    }

    engine::Held<engine::Material> Translucent(const engine::Held<engine::Material>& own) {
        if (!own) return m_Material;
        const engine::Held<engine::Material> drawn = own->Copy();
        // The copy keeps the look of the own material and takes just the drawing order and state
        // from the translucent one.
        drawn->SetQueue(m_Material->Queue());
        drawn->SetState(m_Material->State());
        drawn->EnableKeyword("HOLLOW", true);
        m_Materials.emplace_back(own, drawn);
        return drawn;
    }

    engine::Held<engine::Material> m_Material; ///< translucent
    engine::List<Ref<engine::MeshRenderer>> m_Parts;
    MaterialOverride m_Look;
    std::vector<std::pair<engine::Held<engine::Material>, engine::Held<engine::Material>>> m_Materials; ///< own, drawn
    float m_Density = 1;                                                                                ///< 1 is solid
};

}

ENGINE_DESCRIBE(App::SeeThrough) {
    ENGINE_FIELD(m_Material);
    type.Order(engine::Hook::LateFrame, 1000); // after the cameras have moved
}
