#include "activities/quests/Quest.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/rendering/ContactShadow.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Hides the passers-by and the vehicles that happen to stand in the picture of a dialogue, before whom it is about,
/// and the last effects of what went before. The quest's own NPC and vehicle stay. Stands beside the picture's camera.
class EmptyStage final : public engine::Component {
    ENGINE_TYPE(EmptyStage)
private:
    static constexpr float HalfWidth = 1.4f; ///< metres around the line of sight
    static constexpr float Behind = 1.5f;    ///< metres past what it looks at

    void OnObjectEnabled() override {
        const auto picture = FindComponent<CameraSimpleLerp>();
        if (!picture || !picture->pointA || !picture->LookAtTarget) return;
        const Vector3 eye = picture->pointA->Position(), seen = picture->LookAtTarget->Position();
        std::array<Ref<engine::Collider>, 128> found;
        const int count = engine::Physics::FindInCapsule(found, eye, seen + (seen - eye).Unit() * Behind, HalfWidth);
        const auto quest = Sceneling()->FindInParents<Quest>();
        const auto speaker = quest ? quest->Data().NPC() : nullptr;
        for (const auto& collider : std::span(found).first(size_t(count))) {
            const auto somebody = collider->Sceneling()->FindInParents<Agent>();
            const auto vehicle = collider->Sceneling()->FindInParents<VehicleComponents>();
            const auto hero = somebody.As<PlayerAgent>();
            const auto driven = hero ? hero->GetVehicle() : nullptr;
            const bool isCast = driven ? driven->IsQuestLocked : hero ? !m_HidesHero : somebody && somebody == speaker;
            if (isCast || (!somebody && (!vehicle || vehicle->IsQuestLocked))) continue;
            Hide(*(somebody ? somebody->Sceneling() : vehicle->Sceneling()));
        }
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        if (director) HideDead(*director, seen, speaker);
        HideStillShapes(eye);
        const auto hero = m_HidesHero && director ? director->Player() : nullptr;
        if (hero && !hero->GetVehicle()) Hide(*hero->Sceneling()); // in the background he would stop in mid-step
        // So would a flash hang in the air.
        engine::List<Ref<GameplayEffect>> effects;
        engine::Scenes::FindAll(effects);
        for (const auto& effect : effects)
            if (effect->IsBrief()) HideParts<engine::Renderer>(*effect->Sceneling());
        engine::List<Ref<Poolable>> shortLived;
        engine::Scenes::FindAll(shortLived);
        for (const auto& one : shortLived)
            if (one->AutoPushTime() > 0) HideParts<engine::Renderer>(*one->Sceneling());
    }
    /// Whoever was just beaten may speak here as a figure, while his own body still flies through the air.
    void HideDead(const GameplayDirector& director, Vector3 around, const Ref<Agent>& speaker) {
        constexpr float Reach = 25; // metres
        const auto people = director.GetManager<HumanSpawner>();
        if (!people) return;
        for (const auto& person : HumanSpawner::Agents(people->SpawnedEnemies()))
            if (person && person != speaker && !person->IsAlive() && Distance(person->Position(), around) < Reach)
                Hide(*person->Sceneling());
    }
    /// Where the hero is not near, those who always stand somewhere are shapes, which are made to be seen from afar.
    void HideStillShapes(Vector3 eye) {
        constexpr float Reach = 26; // metres
        engine::List<Ref<StreetActivityPoint>> places;
        engine::Scenes::FindAll(places);
        for (const auto& place : places)
            if (!place->IsForNewcomers() && Distance(place->Position(), eye) < Reach)
                HideParts<engine::Renderer>(*place->Sceneling());
    }
    void Hide(engine::Sceneling& object) {
        HideParts<engine::Renderer>(object);
        HideParts<ContactShadow>(object);
    }
    template <typename Part>
    void HideParts(engine::Sceneling& object) {
        engine::List<Ref<Part>> parts;
        object.FindAllInChildren(parts);
        for (const auto& part : parts)
            if (part->IsEnabled()) {
                part->SetEnabled(false);
                m_Hidden.push_back(part);
            }
    }
    void OnObjectDisabled() override {
        for (const auto& part : std::exchange(m_Hidden, {}))
            if (part) part->SetEnabled(true);
    }

    std::vector<Ref<engine::Component>> m_Hidden;
    bool m_HidesHero = false; ///< on foot he is not in it, wherever he happens to stand
};

}

ENGINE_DESCRIBE(App::EmptyStage) { ENGINE_FIELD(m_HidesHero); }
