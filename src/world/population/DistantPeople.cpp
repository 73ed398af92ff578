#include "engine/core/Describe.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/population/ArrivalFader.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace App {

using engine::Held, engine::Quaternion, engine::Ref, engine::Vector3;

/// People as they are seen from the air, from roofs and down long streets: simple shapes. Beyond the reach of the
/// spawner they stroll or stand on the navigation mesh, and fade out where that has its people. They also stand in for
/// real ones who are so far away that their figures are not drawn.
class DistantPeople final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(DistantPeople)
public:
    struct Look {
        ENGINE_RECORD(Look)
        std::string m_Figure;                    ///< the address of a real one's mesh
        Held<engine::Mesh> m_Standing, m_Stride; ///< the shapes
    };

    int GetOrder() const override { return InitOrder::VehicleSpawners; }
    // The stock stays empty where OnRun found no city, and then nothing here runs. FindSpare
    // relies on this, as it divides by the size of the stock.
    bool CanUpdate() const override { return !m_People.empty() && m_GameplayDirector->Player(); }
    void Update(float seconds) override {
        const auto own = m_GameplayDirector->Camera();
        const auto camera = own && own->IsEnabled() ? own : engine::Camera::Main();
        if (!camera) return;
        m_Eye = camera->Sceneling()->Position();
        m_View = camera->Sceneling()->Forward().Flat().Unit();
        constexpr float Usual = 60, Scope = 2; // degrees, times as large
        // The ratio of the tangents is the magnification: a field of view of 60 degrees gives 1,
        // one of 20 gives about 3.3. The latter is above 2, so shapes nearer than about 164 metres
        // are hidden; up to 2 the limit is 0 and hides nobody.
        const float zoom =
            std::tan(Usual * engine::ToRadians / 2) / std::tan(camera->FieldOfView() * engine::ToRadians / 2);
        m_NearestInScope = zoom > Scope ? Nearest * zoom : 0;
        constexpr float Interval = 0.04f, Cut = 15, Jump = 60; // seconds, metres
        // The exchange hands out the old eye and stores the new one. More than 15 metres in a
        // frame counts as a cut, more than 60 as a jump, after which the stock is sent out anew.
        const float moved = Distance(std::exchange(m_LastEye, m_Eye), m_Eye);
        const bool hasJumped = moved > Jump;
        for (Person& person : m_People) {
            if (!person.isOut) continue;
            Walk(person, seconds);
            Show(person, seconds, moved > Cut);
        }
        StandIn();
        if ((m_UntilRefill -= seconds) > 0 && !hasJumped) return;
        m_UntilRefill = Interval;
        // Usually one try at a time, which spreads the navigation queries and rays over the
        // frames. After a jump there are as many tries as people, so that the new view is not
        // empty.
        for (size_t i = hasJumped ? m_People.size() : 1; i > 0; --i) Refill();
    }

private:
    static constexpr float Nearest = 50;   ///< metres from the eye: any nearer, one would see that it is only a shape
    static constexpr float Farthest = 270; ///< metres
    static constexpr float Pace = 1.3f;    ///< metres a second

    struct Shape {
        Ref<engine::Sceneling> object;
        Ref<engine::MeshRenderer> renderer;
        const Look* look = nullptr;
        Veil veil;
        float walked = 0; ///< metres

        void Wear(const Look& other) {
            look = &other;
            renderer->SetMesh(other.m_Standing);
        }
        /// Whether he has begun another step.
        bool MoveTo(Vector3 place, Quaternion heading) {
            constexpr float Step = 0.75f; // metres
            // The mesh changes only when the way passes a multiple of 0.75 metres: from 0.7 to 0.8
            // the step number goes from 0 to 1, and odd steps show the stride.
            const float before = std::exchange(walked, walked + Distance(place, object->Position()));
            object->SetPose(place, heading);
            if (int(before / Step) == int(walked / Step)) return false;
            renderer->SetMesh(int(walked / Step) % 2 ? look->m_Stride : look->m_Standing);
            return true;
        }
    };

    struct Person : Shape {
        Vector3 goal;
        float pause = 0; ///< seconds for which he stands
        float opacity = 1;
        bool isSwimmer = false, isOut = false, isLeaving = false;
    };

    void OnRun() override {
        m_Spawner = m_GameplayDirector->GetManager<HumanSpawner>();
        m_Arrivals = m_GameplayDirector->GetManager<ArrivalFader>();
        if (!m_Spawner || !m_Arrivals || !ServiceLocator::Get<RoadsContainer>(false) || m_Street.IsEmpty())
            return; // no city
        // An unknown area could give a negative index, by which a shift is undefined; it then
        // falls back to bit 0.
        m_Beach = 1u << std::max(engine::Navigation::FindArea("Beach"), 0);
        // With a share of 2.2 and 30 real people allowed, 66 are made. The vector keeps this size
        // afterwards.
        m_People.resize(size_t(m_Share * float(m_Spawner->MaxHumanCount())));
        for (size_t i = 0; i < m_People.size(); ++i) {
            Person& person = m_People[i];
            Make(person);
            // Every fourth is a swimmer if there are looks for them: numbers 0, 4 and 8 take the
            // swimmers' looks 0, 1 and 2, and so on in a circle.
            person.isSwimmer = i % 4 == 0 && !m_Swimmers.IsEmpty();
            person.Wear(person.isSwimmer ? m_Swimmers[int(i / 4) % m_Swimmers.Count()]
                                         : m_Street[int(i) % m_Street.Count()]);
            person.veil.Prepare(person.object);
        }
        m_StandIns.resize(size_t(m_Spawner->MaxHumanCount()));
        for (Shape& shape : m_StandIns) {
            Make(shape);
            shape.Wear(m_Street[0]);
            shape.veil.Prepare(shape.object);
        }
    }

    void Make(Shape& shape) {
        shape.object = engine::Sceneling::Create("distant person", Sceneling());
        shape.object->SetActive(false);
        shape.renderer = shape.object->AddComponent<engine::MeshRenderer>();
        shape.renderer->SetCastsShadows(false);
        shape.renderer->SetProminent(true);
    }
    void OnDeinitialize() override {
        m_People.clear();
        m_StandIns.clear();
    }

    engine::NavFilter Ground(const Person& person) const {
        return {NavMeshAgents::Humanoid(), person.isSwimmer ? m_Beach : 1u << std::max(NavMeshAreas::Walkable(), 0),
                engine::NavFilter::AreasOwn};
    }

    float Draw(float from, float to) const {
        // Scales the generator's whole range to 0 to 1 before it blends between the two bounds.
        return engine::Lerp(from, to, float(m_Chance() - m_Chance.min()) / float(m_Chance.max() - m_Chance.min()));
    }

    // --- On the pavement

    void Walk(Person& person, float seconds) const {
        // Goes on falling below zero while he walks, which does no harm, as ChooseGoal sets it
        // anew.
        if ((person.pause -= seconds) > 0) return;
        const Vector3 place = person.object->Position(), way = (person.goal - place).Flat();
        const float length = way.Length();
        if (length < 0.1f) {
            person.renderer->SetMesh(person.look->m_Standing);
            return ChooseGoal(person);
        }
        // The share of the way is capped at 1, so a long frame ends at the goal and not beyond it:
        // 0.26 metres of pace on 0.2 metres of way give 1.
        const Vector3 next = place + way * std::min(Pace * seconds / length, 1.0f);
        // The height is corrected only when a new step begins, which saves a navigation query in
        // the other frames. In between he keeps his height, as the way is flat.
        if (!person.MoveTo(next, Quaternion::Look(way))) return;
        if (const auto ground = engine::Navigation::Nearest(next, 2, Ground(person))) // which may slope
            person.object->SetPosition({next.x, ground.position.y, next.z});
    }

    /// Along the pavement rather than across it: of some directions, the one that leads farthest. Or he stays.
    void ChooseGoal(Person& person) const {
        constexpr float Longest = 40, Shortest = 3, Wall = 0.5f; // metres
        constexpr int Directions = 5;
        const Vector3 place = person.object->Position();
        const engine::NavFilter filter = Ground(person);
        // Staying is the default: pause and goal already describe it, so any return or failed
        // search below leaves him standing for 3 to 14 seconds before he chooses again.
        person.pause = Draw(3, 14);
        person.goal = place;
        if (Draw(0, 1) < (person.isSwimmer ? 0.7f : 0.25f)) return;
        float longest = Shortest;
        for (int i = 0; i < Directions; ++i) {
            const Vector3 way = Quaternion::Euler(0, Draw(0, 360), 0) * Vector3::Forward;
            const engine::NavHit edge = engine::Navigation::Ray(place, place + way * Longest, filter);
            // Stops half a metre before the edge: a hit at 12 metres allows 11.5, and no hit the
            // full 40.
            const float length = edge ? edge.distance - Wall : Longest;
            // Written as a negation so that a distance that is not a number is refused as well.
            // Since the longest starts at 3, shorter walks are not taken.
            if (!(length > longest) || !std::isfinite(length)) continue;
            if (const auto goal = engine::Navigation::Nearest(place + way * length, 2, filter)) {
                longest = length;
                person.goal = goal.position;
                person.pause = 0;
            }
        }
    }

    // --- For real ones

    /// Nothing for one who is drawn himself.
    const Look* LookOf(const EnemyAgent& agent) const {
        Ref<engine::SkinnedRenderer> first; // a fine one, and a coarse one for some distance
        for (const auto& renderer : agent.Renderers) {
            const auto figure = renderer.As<engine::SkinnedRenderer>();
            if (!figure || !figure->Sceneling()->IsActive()) continue;
            // One visible renderer is enough to leave the agent to himself; otherwise he would
            // appear twice.
            if (figure->IsVisible()) return nullptr;
            if (!first) first = figure;
        }
        if (!first || !first->SharedMesh()) return nullptr;
        for (const auto* looks : {&m_Street, &m_Swimmers, &m_Others})
            for (const Look& look : *looks)
                if (look.m_Figure == first->SharedMesh()->Address()) return &look;
        return nullptr;
    }

    void StandIn() {
        constexpr float Closest = 32; // metres from the eye
        size_t used = 0;
        // Shapes are handed out anew in each frame, in the order of the agents, so the same shape
        // may serve another agent in the next one.
        for (const auto& agent : m_Spawner->SpawnedEnemies()) {
            if (!agent || Distance(agent->Position(), m_Eye) < Closest || !IsInPicture(agent->Position(), 0) ||
                !agent->IsAlive() || agent->GetVehicle())
                continue;
            const Look* look = LookOf(*agent);
            if (!look) continue;
            // One that is added here has no look yet, which the comparison below takes for a
            // change, so it is dressed before it moves.
            if (used == m_StandIns.size()) Make(m_StandIns.emplace_back());
            Shape& shape = m_StandIns[used++];
            if (shape.look != look) shape.Wear(*look);
            shape.MoveTo(agent->Position(), agent->Sceneling()->Rotation());
            shape.object->SetActive(true);
            // Takes over the opacity of the real one, so that the two match when one replaces the
            // other.
            shape.veil.Show(shape.object, m_Arrivals->Density(*agent->Component::Sceneling()));
        }
        // Whatever was not needed this time may still be showing from the last frame.
        for (; used < m_StandIns.size(); ++used) m_StandIns[used].object->SetActive(false);
    }

    // --- Coming and going

    /// Where the spawner has its people, or so near that one would see what he is.
    bool IsAmongPeople(Vector3 place, float margin) const {
        const auto reach = float(m_GameplayDirector->QualityScheme()->GetScheme().humanSpawn.DespawnDistance);
        return Distance(place, m_Eye) < Nearest + margin ||
               Distance(place, m_GameplayDirector->Player()->Position()) < reach + margin;
    }

    /// After a cut to another picture nobody fades out: the game may stand still meanwhile.
    void Show(Person& person, float seconds, bool isCut) const {
        constexpr float Duration = 0.8f; // seconds
        const Vector3 place = person.object->Position();
        if (Distance(place, m_Eye) > 1.2f * Farthest) return Remove(person);
        // Hidden by the scope, he remains out and keeps walking, and appears again when the view
        // widens.
        person.object->SetActive(Distance(place, m_Eye) > m_NearestInScope);
        // Once set it holds until Remove, so nobody turns back halfway through fading when the
        // player moves to and fro at the limit.
        person.isLeaving |= IsAmongPeople(place, 0);
        if (!person.isLeaving && person.opacity >= 1) return;
        // Whoever is solid and outside the picture can go without a fade.
        if (person.isLeaving && (isCut || (person.opacity >= 1 && !IsInPicture(place, 0)))) return Remove(person);
        person.opacity = engine::MoveTowards(person.opacity, person.isLeaving ? 0 : 1, seconds / Duration);
        if (person.opacity <= 0 && person.isLeaving) return Remove(person);
        person.veil.Show(person.object, person.opacity);
    }

    static void Remove(Person& person) {
        person.veil.Lift();
        person.object->SetActive(false);
        person.isOut = person.isLeaving = false;
    }

    bool IsInPicture(Vector3 place, float margin) const {
        constexpr float HalfAngle = 46; // degrees
        // Only the horizontal angle counts, so looking up or down does not change who is in the
        // picture.
        return Angle((place - m_Eye).Flat(), m_View) < HalfAngle + margin;
    }

    /// Sends one that nobody sees to a place that the player sees.
    void Refill() {
        constexpr int Samples = 6;
        constexpr float Reach = 9, Apart = 2.5f; // metres
        constexpr float Small = 110;             // metres: there he comes into sight at once
        Person* spare = FindSpare();
        if (!spare) return;
        const engine::NavFilter filter = Ground(*spare);
        const float street = engine::Environment::Current().groundHeight;
        for (int i = 0; i < Samples; ++i) {
            // The root of an even draw between the squares spreads people evenly over the area,
            // not crowded near the eye: half of them land beyond about 194 metres.
            const float distance = std::sqrt(Draw(Nearest * Nearest, Farthest * Farthest));
            const Vector3 way = Quaternion::Euler(0, Draw(-44, 44), 0) * m_View * distance;
            const auto ground = engine::Navigation::Nearest({m_Eye.x + way.x, street, m_Eye.z + way.z}, Reach, filter);
            // The margin of 6 metres keeps him from having to leave again as soon as he or the
            // player takes a few steps.
            if (!ground || IsAmongPeople(ground.position, 6) || IsCrowded(ground.position, Apart) ||
                !IsInPlainView(m_GameplayDirector, ground.position, 0, 1.1f * Farthest))
                continue;
            // He may still be out somewhere behind the player, so his veil and flags are reset
            // before he gets his new place.
            Remove(*spare);
            spare->object->SetPose(ground.position, Quaternion::Euler(0, Draw(0, 360), 0));
            spare->object->SetActive(true);
            spare->isOut = true;
            spare->opacity = Distance(ground.position, m_Eye) < Small ? 0 : 1;
            ChooseGoal(*spare);
            // With no time passed this only applies the starting opacity, so that one who begins
            // at 0 is not seen solid for a frame.
            return Show(*spare, 0, false);
        }
    }

    bool IsCrowded(Vector3 place, float apart) const {
        return std::ranges::any_of(m_People, [&](const Person& other) {
            return other.isOut && Distance(other.object->Position(), place) < apart;
        });
    }

    Person* FindSpare() {
        constexpr float Margin = 8; // degrees
        constexpr int Looks = 4;
        for (int i = 0; i < Looks; ++i) {
            // Goes on where the last search ended, so everyone gets his turn while a call looks at
            // no more than 4.
            m_Next = (m_Next + 1) % m_People.size();
            Person& person = m_People[m_Next];
            // Eight degrees beyond the picture's edge, so that a small turn of the camera does not
            // catch him vanishing.
            if (!person.isOut || !IsInPicture(person.object->Position(), Margin)) return &person;
        }
        return nullptr;
    }

    engine::List<Look> m_Street, m_Swimmers, m_Others;
    float m_Share = 2.2f; ///< how many there are for each real one that the quality allows

    std::vector<Person> m_People;
    std::vector<Shape> m_StandIns;
    Ref<HumanSpawner> m_Spawner;
    Ref<ArrivalFader> m_Arrivals;
    mutable std::minstd_rand m_Chance; ///< its own: what is far away changes nothing near by
    Vector3 m_Eye, m_LastEye, m_View;
    float m_NearestInScope = 0; ///< metres: a scope would show that they are only shapes
    uint32_t m_Beach = 0;       ///< the area's bit
    size_t m_Next = 0;
    float m_UntilRefill = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::DistantPeople::Look) {
    ENGINE_FIELD(m_Figure);
    ENGINE_FIELD(m_Standing);
    ENGINE_FIELD(m_Stride);
}
ENGINE_DESCRIBE(App::DistantPeople) {
    ENGINE_FIELD(m_Street);
    ENGINE_FIELD(m_Swimmers);
    ENGINE_FIELD(m_Others);
    ENGINE_FIELD(m_Share);
}
