#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace App {

class Agent;
class ICompanionMaster;

/// Fights for its master: its victims turn hostile to both.
class ICompanion {
public:
    virtual ~ICompanion() = default;
    virtual engine::Ref<ICompanionMaster> Master() const = 0;
};

class ICompanionMaster {
public:
    virtual ~ICompanionMaster() = default;
    virtual engine::Ref<App::Agent> Agent() = 0;
    /// Adds to the list.
    virtual void GetCompanions(engine::List<engine::Ref<ICompanion>>& companions) = 0;
};

}
