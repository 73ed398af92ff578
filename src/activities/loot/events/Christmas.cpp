/*
 * Runs the gift rounds around the event's tree and the finale after them. A CheckGifts message
 * makes the generator test its conditions, draw loot and start a runlet that lays the gifts one by
 * one. Once the repeat limit is reached, SpawnFire turns the light to night, and when it is dark
 * the fireworks and the tree's launch begin. The end of the fireworks turns the light back. One
 * flag keeps rounds from overlapping, another lets the finale begin once.
 */
#include "activities/loot/boxes/RandomDropLootGenerator.h"
#include "activities/loot/events/ChristmasTreeTriggerZone.h"
#include "activities/loot/events/GameEventRounds.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/interaction/ScenelingActivators.h"
#include "world/projectiles/effects/SceneVisuals.h"
#include "world/rendering/RotateLight.h"

namespace App {

using engine::Ref;

/// The tree, which takes off in the finale.
class ChristmasTreeRocket final : public engine::Component {
    ENGINE_TYPE(ChristmasTreeRocket)
public:
    void Activated() {
        m_StartDelayTimer.Run(m_StartDelay);
        fx_fire->SetActive(true);
        // The colliders go off before the climb, so the moving tree can't hit or push anything.
        engine::List<Ref<engine::Collider>> colliders;
        Sceneling()->FindAll(colliders);
        for (const auto& collider : colliders) collider->SetEnabled(false);
    }

private:
    void OnFrame(float deltaTime) override {
        if (!m_StartDelayTimer.Done()) return;
        constexpr float TargetHeight = 50, Acceleration = 2; // metres in the world; metres per second squared
        // Speed grows first, then height. From height 0, half of 2 m/s² times t² reaches 50 m
        // after about 7.1 seconds.
        m_Speed += Acceleration * deltaTime;
        engine::Vector3 position = Sceneling()->Position();
        // The clamp makes the last step land exactly on the target, so the explosion appears at
        // that height however long the frame was.
        position.y = std::min(position.y + m_Speed * deltaTime, TargetHeight);
        Sceneling()->SetPosition(position);
        if (position.y < TargetHeight) return;
        m_Explosion->Instantiate(position, {})->Destroy(m_DestroyDelay);
        // The tree vanishes at once, while its object and the explosion are both destroyed
        // m_DestroyDelay later.
        Sceneling()->SetActive(false);
        Sceneling()->Destroy(m_DestroyDelay);
    }

    float m_StartDelay = 2, m_DestroyDelay = 3; ///< seconds
    engine::Held<engine::Blueprint> m_Explosion;
    Ref<engine::Sceneling> fx_fire; ///< the exhaust

    float m_Speed = 0;
    DurationTimer m_StartDelayTimer{TimeType::Unscaled};
};

/// Lays a round of gifts around the tree whenever the player asks and the timer has elapsed. After the last round
/// night falls for the fireworks.
class ChristmasGiftGenerator final : public GameEventRoundsBase {
    ENGINE_TYPE(ChristmasGiftGenerator)
public:
    // Replaces the base's default of 1.
    ChristmasGiftGenerator() { m_RequiredFreePositions = 3; }

private:
    void OnInitialize() override {
        // The base must go first: it finds the settings that CheckGifts reads.
        GameEventRoundsBase::OnInitialize();
        ServiceLocator::SubscribeMessage(MessageID::Gifts::CheckGifts, this, &ChristmasGiftGenerator::CheckGifts);
    }
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Gifts::CheckGifts, this, &ChristmasGiftGenerator::CheckGifts);
    }
    void CheckGifts(const engine::Payload&, const engine::Payload&) {
        // The running round is tested first, so a request during it is ignored without a notice.
        // The free places come before the repeat limit, so too few of them also hold back the
        // finale.
        if (!m_IsRunletDone || !CheckFreePositions() || !CheckHasBegun(m_GameEventSettingsItem->StartAction())) return;
        // A round is counted before its gifts are laid. If the game ended in between, the next
        // request comes here and starts the finale.
        if (IsRepeatLimitReached()) return SpawnFire();
        // This stays behind the other checks because it counts and saves the round.
        if (!TryBeginRound()) return;
        const RandomDropLootGenerator generator(*m_GameplayDirector->GameConfig());
        StartRunlet(SpawningItems(generator.GetLoots(*SettingsManager::LootBoxSettings()->Find(m_LootBoxID))));
    }
    engine::Runlet SpawningItems(LootRows gifts) {
        m_IsRunletDone = false;
        for (const LootTableItem* gift : gifts) {
            co_await engine::RealSeconds(1);
            SpawnAtFreePosition(gift->LootItemSettingsItem());
        }
        m_IsRunletDone = true;
        // The last round is already in the count, so the finale follows its last gift without
        // another request.
        if (IsRepeatLimitReached()) SpawnFire();
    }

    void SpawnFire() {
        if (std::exchange(m_HasFinaleBegun, true)) return; // a second one would remember the night as the day's light
        DirectorRegistration::DestroyAll(*m_GameplayDirector, m_DeactiveOnFireWorks);
        // Saved before the show starts, so an event whose finale was interrupted doesn't run again
        // at the next load.
        Terminate();
        const auto light = ServiceLocator::Get<RotateLight>();
        // Without a rotating light there is no turn to wait for, so the show starts directly.
        if (!light) return OnDarknessFallCompleted();
        m_BeforeFireWorksLightRotation = light->RotateAngle();
        // The turn takes m_MidnightDuration seconds, in which the generator may disappear; hence
        // the test of self.
        RotateLight::RotateToAngleClosestInTime(m_MidnightRotationAngle, m_MidnightDuration, [self = Ref(this)] {
            if (self) self->OnDarknessFallCompleted();
        });
    }
    void OnDarknessFallCompleted() {
        // The handler is set before the fireworks are activated, so their end can't be missed.
        m_FireWorks->FindComponent<FireworksChristmas>()->OnEndFireWork = {this,
                                                                           &ChristmasGiftGenerator::OnFireWorkEnd};
        m_FireWorks->SetActive(true);
        if (m_ChristmasTreeRocket) m_ChristmasTreeRocket->Activated();
    }
    void OnFireWorkEnd(const Ref<FireworksChristmas>& show) {
        RotateLight::RotateToAngleClosestInTime(m_BeforeFireWorksLightRotation, m_MidnightDuration);
        DirectorRegistration::ActivateAll(*m_GameplayDirector, m_ActivateAfterFireWorks);
        show->OnEndFireWork = {};
    }

    std::string m_LootBoxID; ///< whose table draws the gifts
    Ref<engine::Sceneling> m_FireWorks;
    Ref<ChristmasTreeRocket> m_ChristmasTreeRocket;
    // The second list is destroyed, not merely deactivated, when the finale begins.
    engine::List<Ref<engine::Sceneling>> m_ActivateAfterFireWorks, m_DeactiveOnFireWorks;
    float m_MidnightDuration = 5;        ///< seconds that the light takes to turn
    float m_MidnightRotationAngle = 300; ///< degrees

    // The angle in degrees that SpawnFire remembers and OnFireWorkEnd restores.
    float m_BeforeFireWorksLightRotation = 0;
    bool m_HasFinaleBegun = false;
};

}

ENGINE_DESCRIBE(App::ChristmasTreeTriggerZone) {}
ENGINE_DESCRIBE(App::ChristmasTreeRocket) {
    ENGINE_FIELD(m_StartDelay);
    ENGINE_FIELD(m_DestroyDelay);
    ENGINE_FIELD(m_Explosion);
    ENGINE_FIELD(fx_fire);
}
ENGINE_DESCRIBE(App::ChristmasGiftGenerator) {
    ENGINE_FIELD(m_LootBoxID);
    ENGINE_FIELD(m_FireWorks);
    ENGINE_FIELD(m_ChristmasTreeRocket);
    ENGINE_FIELD(m_ActivateAfterFireWorks);
    ENGINE_FIELD(m_DeactiveOnFireWorks);
    ENGINE_FIELD(m_MidnightDuration);
    ENGINE_FIELD(m_MidnightRotationAngle);
}
