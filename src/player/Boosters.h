/*
 * Declares the booster data: a manager holds a list of shared Booster entries, and each entry
 * points to polymorphic IBoosterData, which the text lookup also takes.
 */
#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// A booster that the player owns.
class IBoosterData {
public:
    virtual ~IBoosterData() = default;
};

struct Booster {
    // Null until assigned, as a default Booster carries no data.
    std::shared_ptr<IBoosterData> Data;
};

class BoosterAttributesManager final : public BaseBehaviour {
    ENGINE_TYPE(BoosterAttributesManager)
public:
    engine::List<std::shared_ptr<Booster>> ActiveBoosters;
};

struct BoosterTextProvider {
    static std::string GetActivatedText(const std::shared_ptr<IBoosterData>& data);
};

}
