/*
 * Lets a wounded character crawl for a random time and then kills him, unless he dies or despawns
 * earlier. Run starts two timers and switches the component on; OnUpdate then watches the timers,
 * keeps him from fighting and makes him scream. SetRunning is the one place that changes the
 * running flag, the animator and the blackboard, so the three stay in step.
 */
#include "world/abilities/CrawlController.h"
#include "engine/math/Random.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/FearData.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/gameplay/GameHelper.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"

ENGINE_DESCRIBE(App::CrawlController) {
    ENGINE_FIELD(minCrawlDuration);
    ENGINE_FIELD(waitMaxCrawlForwardStart);
    ENGINE_FIELD(maxCrawlDuration);
}

namespace App {

using engine::Random, engine::Time;

void CrawlController::Run(const engine::Ref<engine::Sceneling>& attacker) {
    m_Attacker = attacker;
    // With the default values death comes after 7 to 10 seconds and the forward crawl after 0 to
    // 4, so he gets to move before he dies.
    crawlTimer.Run(Random::Range(minCrawlDuration, maxCrawlDuration));
    crawlForwardTimer.Run(Random::Range(0.0f, waitMaxCrawlForwardStart));
    SetRunning(true);
    if (const auto entity = owner.As<IAIEntityBT>()) {
        const auto target = entity->GetTarget();
        // Without a target the source of the fear is placed at his own position.
        entity->SetFear({FearType::CripplingDamage, target ? target->Sceneling()->Position() : Position(), target,
                         float(Time::Now())});
    }
}

void CrawlController::Stop() {
    crawlTimer.Stop();
    crawlForwardTimer.Stop();
    // Timers may be stopped repeatedly, but the animator and blackboard are written only if a
    // crawl was really under way.
    if (isRunning) SetRunning(false);
}

void CrawlController::SetRunning(bool running) {
    isRunning = running;
    SetEnabled(running);
    humanOwner->PlayerAnimatorHandler()->SetCrawl(running);
    // Cleared on start as well as on stop: he first lies still until crawlForwardTimer is done.
    humanOwner->PlayerAnimatorHandler()->SetCrawlForward(false);
    if (const auto entity = owner.As<IAIEntityBT>(); entity && entity->Blackboard())
        entity->Blackboard()->SetValue(EnemyBlackboardKey::IsCrawling, running);
}

void CrawlController::OnUpdate(float) {
    if (owner->IsAlive() && crawlTimer.Done())
        owner->Health()->Kill(m_Attacker.IsEmpty() ? GameHelper::PlayerObject() : m_Attacker, DamageTypes::None, 0);
    // The kill above may already have led through OnDied to Stop, and then nothing below may touch
    // the animator again.
    if (!isRunning) return;
    const auto& handler = humanOwner->PlayerAnimatorHandler();
    // The last condition makes this happen once per crawl, not on each update.
    if (crawlForwardTimer.Done() && !crawlTimer.Done() && !handler->CrawlForward()) {
        handler->SetCrawl(true);
        handler->SetCrawlForward(true);
    }
    if (const auto& fight = humanOwner->AdvancedFightController(); fight && fight->Running()) {
        if (const auto entity = owner.As<IAIEntityBT>()) entity->TargetsManager()->Clear();
        fight->Stop();
    }
    if (const auto screams = FindComponent<ThrowOutVictimSounds>();
        screams && Time::PhysicsNow() >= lastScreamTime + 2) {
        // The time is noted even if a scream is still playing, so the next look comes two seconds
        // later either way.
        lastScreamTime = Time::PhysicsNow();
        if (!screams->IsScreaming()) screams->Play();
    }
}

}
