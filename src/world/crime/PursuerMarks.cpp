/*
 * Keeps one mark for each pursuer of the hero: a map icon, and for people on foot also a sign
 * above them. Four times a second the pursuers are gathered afresh and compared with the existing
 * marks; outdated marks are taken down before new ones are made. Each frame the signs are then
 * moved, scaled and coloured. Signs are borrowed from a pool, so a mark has to go through its
 * Remove before it is dropped, or its icon and sign would stay behind.
 */
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AttackRhythm.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/Opponents.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/hits/Hits.h"
#include "world/map/MapIcon.h"
#include "world/population/HumanSpawner.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/vehicles/aircraft/HelicopterAIManager.h"

namespace App {

using engine::Ref;

/// Whoever flees or fights sees who is after him: on the map, and by a sign over each head.
class PursuerMarks final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(PursuerMarks)
public:
    bool CanUpdate() const override { return bool(m_People); }
    void Update(float deltaTime) override {
        constexpr float Interval = 0.25f; // seconds; the icons follow by themselves
        if (!m_Timer.InProgress()) {
            m_Timer.Run(Interval);
            UpdateMarks();
        }
        // Runs each frame, since people and camera move between two looks. By reference, because
        // the size is carried over from frame to frame.
        for (Mark& one : m_Marks) PlaceSign(one, deltaTime);
    }

private:
    struct Pursuer {
        Ref<engine::Sceneling> object;
        // Null means that there is an icon but no sign.
        Ref<EnemyAgent> person; ///< on foot, and not marked by a quest already
        // Compares both fields, so somebody who gets into a car becomes another pursuer: his old
        // mark goes, and one for the car takes its place. The same happens when a quest puts its
        // own sign on him.
        bool operator==(const Pursuer&) const = default;
    };
    struct Mark {
        Pursuer pursuer;
        Zt::Map::NativeMapIcon icon;
        Ref<GameplayEffect> sign;
        float size = 1;

        /// Amber, and as solid from near as from afar.
        void Highlight(bool isOn) const {
            static const engine::Name color("_Color"), near("_Near");
            const auto shape = sign ? sign->Sceneling()->FindInChildren<engine::Renderer>() : nullptr;
            // The presence of the colour serves as the memory of the current state, so calling
            // this each frame costs little and changes values just at a switch.
            if (!shape || shape->Values().Has(color) == isOn) return;
            if (isOn) {
                shape->Values().SetColor(color, {1, 0.75f, 0.1f, 1});
                shape->Values().SetFloat(near, 0);
            } else {
                shape->Values().Remove(color);
                shape->Values().Remove(near);
            }
        }
        // Takes down what is visible but leaves the entry in m_Marks to the caller. Scale and
        // colour are put back before Deactivate, while the sign still belongs to this mark.
        void Remove() const {
            icon.OnDisable();
            if (!sign) return;
            sign->Sceneling()->SetLocalScale({1, 1, 1}); // others take it from the pool
            Highlight(false);
            sign->Deactivate();
        }
    };

    void OnInitialize() override { m_People = m_GameplayDirector->GetManager<HumanSpawner>(); }
    void OnDeinitialize() override {
        for (const Mark& one : m_Marks) one.Remove();
        m_Marks.Clear();
    }

    void UpdateMarks() {
        FindPursuers();
        // The predicate also does the taking down, so icon and sign go in the same step as the
        // entry. A mark whose object no longer exists goes too.
        m_Marks.RemoveAll([this](const Mark& one) {
            if (one.pursuer.object && m_Pursuers.Contains(one.pursuer)) return false;
            one.Remove();
            return true;
        });
        const auto effects = m_GameplayDirector->GetManager<EffectsManager>();
        for (const auto& pursuer : m_Pursuers) {
            // Known pursuers keep their mark, so its size and colour carry on instead of starting
            // over at each look.
            if (m_Marks.Find([&](const Mark& one) { return one.pursuer == pursuer; })) continue;
            // The reference is used up within this round; the next Add may move the list's
            // elements.
            Mark& mark = m_Marks.Add({pursuer, {m_Icon, pursuer.object}});
            mark.icon.OnEnable();
            // Without effects, or for a vehicle, the sign stays empty, which Highlight, Remove and
            // PlaceSign allow for.
            if (pursuer.person && effects) mark.sign = effects->GetEffect(m_Sign);
            if (mark.sign) mark.sign->Activate(pursuer.object->Position());
        }
    }

    /// Those on foot, the vehicles of others, helicopters, and animals that bite.
    void FindPursuers() {
        const auto hero = m_GameplayDirector->Player();
        // Cleared before the hero is tested, so that without a hero UpdateMarks takes all marks
        // down.
        m_Pursuers.Clear();
        if (!hero) return;
        for (const auto& one : m_People->SpawnedEnemies()) {
            if (!one->IsAlive() || !one->TargetsManager()->HasTarget(hero)) continue;
            // An officer counts as soon as the hero is among his targets. Others must also be
            // unafraid and have the hero as their present target.
            if (!one.Is<CopEnemyAgent>() && (one->IsScared() || one->GetTarget() != Ref<IAttackableObject>(hero)))
                continue;
            const auto vehicle = one->GetVehicle();
            const bool hasSign =
                !vehicle && !one->Component::Sceneling()->FindChild(m_Sign->Root()->Name()); // of a quest
            const Pursuer pursuer{vehicle ? vehicle->Sceneling() : one->Component::Sceneling(),
                                  hasSign ? one : nullptr};
            // People in one vehicle give equal entries, with the same object and no person, so
            // three officers in a car make a single mark.
            if (!m_Pursuers.Contains(pursuer)) m_Pursuers.Add(pursuer);
        }
        engine::List<Ref<HelicopterAI>> helicopters;
        if (const auto manager = m_GameplayDirector->GetManager<HelicopterAIManager>())
            manager->GetSpawnedHelicopters(helicopters);
        // The person is left null, so helicopters, like the animals below, get just an icon.
        for (const auto& helicopter : helicopters) m_Pursuers.Add({helicopter->Sceneling()});
        m_Animals.Clear();
        engine::Scenes::FindAllByTag(Tags::Animal, m_Animals);
        for (const auto& animal : m_Animals)
            if (const auto health = HealthOf(animal); health && !health->Dead() && IsOpponentOf(animal, hero))
                m_Pursuers.Add({animal});
    }

    /// Whose blow the hero has to expect next.
    static bool IsStriking(const EnemyAgent& person) {
        // Somebody without a fight controller counts as not striking, and so does one who has been
        // knocked over, whatever his rhythm says.
        const auto fists = person.AdvancedFightController();
        return fists && AttackRhythm::IsAboutToStrike(*fists) && !person.RagdollHelper()->Ragdolled();
    }

    /// As large from afar as from near; also over somebody who lies. Whoever strikes stands out.
    void PlaceSign(Mark& mark, float deltaTime) const {
        constexpr float Striking = 2, Growth = 12;                 // times the size; of it in a second
        constexpr float Height = 1, Near = 4, Far = 40, Full = 10; // metres above his chest, and from the camera
        // Ends in null for marks without a sign or a person; these are then left alone.
        const auto chest = mark.sign && mark.pursuer.person ? mark.pursuer.person->Health()->GetTargetBone() : nullptr;
        const auto camera = m_GameplayDirector->Camera();
        if (!chest || !camera) return;
        const engine::Vector3 place = chest->Position() + engine::Vector3::Up * Height;
        const float away = Distance(place, camera->Sceneling()->Position());
        const bool isStriking = IsStriking(*mark.pursuer.person);
        // Passes from 1 to 2 in a twelfth of a second, about five frames at 60 a second, so the
        // sign swells instead of jumping.
        mark.size = engine::MoveTowards(mark.size, isStriking ? Striking : 1, Growth * deltaTime);
        mark.Highlight(isStriking);
        mark.sign->Sceneling()->SetPosition(place);
        // Scale grows with distance, which cancels perspective. At 10 metres it is 1, at 20 it is
        // 2, or 4 for somebody who strikes. Below 4 metres it stays at 0.4 and beyond 40 at 4, so
        // outside these limits the sign looks larger or smaller again.
        mark.sign->Sceneling()->SetLocalScale(engine::Vector3::One *
                                              (mark.size * engine::Clamp(away, Near, Far) / Full));
    }

    engine::Held<Zt::Map::MapIconDataform> m_Icon;
    engine::Held<engine::Blueprint> m_Sign;
    engine::List<Mark> m_Marks;
    // Rebuilt at each look, while m_Marks lasts and is matched against it.
    engine::List<Pursuer> m_Pursuers;
    engine::List<Ref<engine::Sceneling>> m_Animals;
    Ref<HumanSpawner> m_People;
    DurationTimer m_Timer;
};

}

ENGINE_DESCRIBE(App::PursuerMarks) {
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_Sign);
}
