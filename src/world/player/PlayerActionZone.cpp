/*
 * Turns a shop's surroundings into a quiet zone while it is active: enemies inside ignore their
 * targets, and the hero stands still without control. The zone passes its calls to a resolver,
 * which passes them on to one controller for each effect. Activate creates and initializes the
 * resolver, so it has to come before the first Update. Deactivate undoes what the controllers
 * changed.
 */
#include "world/player/PlayerActionZone.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/modules/AITransitions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerActionShoppingResolver.h"
#include "world/player/PlayerController.h"
#include "world/population/HumanSpawner.h"

ENGINE_DESCRIBE(App::PlayerActionZone::Box) {
    ENGINE_FIELD(m_Center);
    ENGINE_FIELD(m_Size);
}
ENGINE_DESCRIBE(App::PlayerActionZone) { ENGINE_FIELD(m_Bounds); }

namespace App {

using engine::Ref;

namespace {

/// Nobody inside has targets.
class PeaceZoneController final : public IActionController {
    ControllerType Type() const override { return ControllerType::PeaceZoneController; }
    void Initialize(const Ref<GameplayDirector>& director, const engine::Bounds& bounds) override {
        m_Bounds = bounds;
        m_HumanSpawner = director->GetManager<HumanSpawner>();
    }
    // A timer of no length lets the next Update search at once; after that it searches once a
    // second.
    void Activate() override { m_Timer.Run(0); }
    void Update(float) override {
        if (!m_Timer.Done()) return;
        if (m_HumanSpawner)
            for (const auto& enemy : m_HumanSpawner->SpawnedEnemies())
                if (enemy && m_Bounds.Contains(enemy->Position()) && m_AffectedEnemies.AddUnique(enemy))
                    Ignore(*enemy, true);
        m_Timer.Run(1);
    }
    void Deactivate() override {
        // Goes by the list, not by the bounds, so enemies who have left the zone are released too.
        // Those no longer spawned are skipped.
        for (const auto& enemy : m_AffectedEnemies)
            if (enemy && enemy->IsSpawned()) Ignore(*enemy, false);
        // An enemy left in the list would not count as new, and the next activation would pass him
        // over.
        m_AffectedEnemies.Clear();
        m_Timer.Stop();
    }
    static void Ignore(const EnemyAgent& enemy, bool ignore) {
        if (auto* targets = enemy.TargetsManager()) targets->IgnoreTargets(ignore);
        // People on the module switcher go by the wanted stars instead.
        const auto switcher = enemy.GetVehicle() ? nullptr : enemy.GetAgentComponent<AITransitions>();
        if (switcher) switcher->SetIsStopAggressive(ignore);
    }

    engine::Bounds m_Bounds;
    Ref<HumanSpawner> m_HumanSpawner;
    DurationTimer m_Timer;
    engine::List<Ref<EnemyAgent>> m_AffectedEnemies;
};

/// Stops the hero's modes and blocks his input.
class PlayerStayOnPositionController final : public IActionController {
    ControllerType Type() const override { return ControllerType::PlayerStayOnPositionController; }
    void Initialize(const Ref<GameplayDirector>& director, const engine::Bounds&) override {
        m_GameplayDirector = director;
    }
    void Activate() override {
        const auto player = m_GameplayDirector->Player();
        player->CharacterControl()->Paralyze(0.1f);
        // Lasts until Deactivate, unlike the 0.1 passed to Paralyze.
        player->PlayerController()->controlled = false;
        player->CharacterModesHandler()->TryStopAll();
    }
    void Update(float) override {}
    void Deactivate() override { m_GameplayDirector->Player()->PlayerController()->controlled = true; }

    Ref<GameplayDirector> m_GameplayDirector;
};

}

// --- The resolver

void PlayerActionShoppingResolver::Initialize(const Ref<GameplayDirector>& director, const engine::Bounds& bounds) {
    // Later calls return here, so the controllers keep the director and bounds of the first one.
    if (std::exchange(m_IsInitialize, true)) return;
    m_Controllers = {std::make_shared<PeaceZoneController>(), std::make_shared<PlayerStayOnPositionController>()};
    m_Controllers.RemoveAll(
        [](const auto& controller) { return std::ranges::count(m_ActivatedControllerTypes, controller->Type()) == 0; });
    for (const auto& controller : m_Controllers) controller->Initialize(director, bounds);
}

void PlayerActionShoppingResolver::Activate() {
    for (const auto& controller : m_Controllers) controller->Activate();
    m_IsActivate = true;
}

void PlayerActionShoppingResolver::Deactivate() {
    for (const auto& controller : m_Controllers) controller->Deactivate();
    m_IsActivate = false;
}

void PlayerActionShoppingResolver::Update(float time) {
    if (!m_IsActivate) return;
    for (const auto& controller : m_Controllers) controller->Update(time);
}

// --- The zone

PlayerActionZone::PlayerActionZone() = default;
// Defined where PlayerActionShoppingResolver is a complete type, which the unique_ptr needs to
// delete it.
PlayerActionZone::~PlayerActionZone() = default;

void PlayerActionZone::OnInitialize() {
    // Despite the name these are world coordinates, fixed at initialization: the box does not
    // follow the object if it moves later, nor does it turn with it.
    m_BoundsRelative = engine::Bounds::Around(Position() + m_Bounds.m_Center, m_Bounds.m_Size);
}

void PlayerActionZone::Activate() {
    if (!m_PlayerActionShoppingResolver)
        m_PlayerActionShoppingResolver = std::make_unique<PlayerActionShoppingResolver>();
    // Repeated with each activation, but only the first has an effect.
    m_PlayerActionShoppingResolver->Initialize(gameplayDirector, m_BoundsRelative);
    m_PlayerActionShoppingResolver->Activate();
    m_IsActive = true;
}

void PlayerActionZone::Deactivate() {
    // Without this check a zone that was never active would give the hero his control back, though
    // something else may have taken it.
    if (!m_IsActive) return;
    m_PlayerActionShoppingResolver->Deactivate();
    m_IsActive = false;
}

// Passes the current time, not the frame's length; both controllers ignore the value.
void PlayerActionZone::Update(float) { m_PlayerActionShoppingResolver->Update(float(engine::Time::Now())); }

}
