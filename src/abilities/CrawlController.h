#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Lets somebody crawl who cannot walk any more.
class CrawlController final : public AgentComponent {
    ENGINE_TYPE(CrawlController)
public:
    void Stop();
};

}
