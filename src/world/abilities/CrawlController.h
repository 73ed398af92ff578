#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"

namespace App {

/// Makes a badly wounded character crawl until he dies some seconds later.
class CrawlController final : public UpdatableAgentComponent {
    ENGINE_TYPE(CrawlController)
public:
    /// Without an attacker the hero is to blame.
    void Run(const engine::Ref<engine::Sceneling>& attacker = {});
    void Stop();
    bool Running() const { return isRunning; }

private:
    void OnInitialize(const engine::Ref<Agent>&) override { SetEnabled(false); }
    void OnUpdate(float) override;
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override { Stop(); }
    void OnDespawned() override { Stop(); }
    void SetRunning(bool running);

    float minCrawlDuration = 7, maxCrawlDuration = 10; ///< seconds
    float waitMaxCrawlForwardStart = 4;                ///< seconds that he lies still at most
    bool isRunning = false;
    DurationTimer crawlTimer{TimeType::Fixed}, crawlForwardTimer{TimeType::Fixed};
    engine::Ref<engine::Sceneling> m_Attacker; ///< may be gone by the time of the death
    double lastScreamTime = -100;              ///< physics time
};

}
