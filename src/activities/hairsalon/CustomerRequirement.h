#pragma once
#include "activities/hairsalon/HairCutResults.h"

namespace App::HairDresser {

class Customer;

using HairItem = engine::Ref<HairDressingClothesItem>;
using HairItems = engine::List<HairItem>;

/// What a customer asks for.
class CustomerRequirement {
public:
    void Initialize(const App::HairDefinition& definition, int seconds) {
        hairDefinition = definition;
        waitingTime = seconds;
    }
    const App::HairDefinition& HairDefinition() const { return hairDefinition; }
    int WaitingTime() const { return waitingTime; }
    std::string GetRequirementText() const;

private:
    App::HairDefinition hairDefinition;
    int waitingTime = 60; ///< seconds
};

class CustomerRequirementProvider final : public SalonPiece<> {
    ENGINE_TYPE(CustomerRequirementProvider)
public:
    CustomerRequirement GetRequirement(const Customer& customer) const { return GetRandomRequirement(customer); }
    /// The traits of one of his haircuts of this level that he does not wear.
    CustomerRequirement GetRandomRequirement(const Customer& customer) const;
    int GetWaitingTime() const { return waitingTime; }

private:
    int waitingTime = 60; ///< seconds, at every level
};

/// Narrows a customer's haircuts down to a set number of each rating.
struct HairItemsByCustomerRequirementProvider {
    struct ResultWithItem {
        HairItem Item;
        std::shared_ptr<ResultViewDataContext> Result;
        friend bool operator==(const ResultWithItem&, const ResultWithItem&) = default;
    };
    using Pairs = engine::List<ResultWithItem>;

    static HairItems Get(const HairItems& items, const CustomerRequirementSettings& settings,
                         HairCutResultManager& resultManager, const CustomerRequirement& requirement);
    static Pairs GetResultWithItems(const HairItems& items, HairCutResultManager& resultManager,
                                    const CustomerRequirement& requirement);
    /// Takes them out of `free`.
    static Pairs GetItemsBySettings(Pairs& free, const RequirementByStar& record);
    /// Tops the offer up to its wanted size, and with a haircut that is free of charge.
    static void Check(Pairs& results, const Pairs& free, const CustomerRequirementSettings& settings);
};

}
