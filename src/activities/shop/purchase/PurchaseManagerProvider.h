#pragma once
#include "activities/shop/purchase/PurchaseManagerBase.h"

namespace App {

/// Hands a vendor item to the first of its managers that can sell it.
class PurchaseManagerProvider {
public:
    virtual ~PurchaseManagerProvider() = default;

    void Initialize(const PurchaseServices& services);
    // While the screen serves purchases.
    void Register();
    void Unregister();
    /// Null when no manager sells such products.
    const PurchaseManagerResult* Resolve(const VendorItem& item, ActionState action);

    template <class T>
    engine::Ref<T> GetManager() const {
        for (const auto& manager : m_Managers)
            if (const PurchaseManagerBase& found = *manager; typeid(found) == typeid(T))
                return static_cast<T*>(manager.get());
        return {};
    }

protected:
    virtual void CreateManagers();
    template <class... T>
    void Add() {
        (m_Managers.push_back(std::make_unique<T>()), ...);
    }

private:
    std::vector<std::unique_ptr<PurchaseManagerBase>> m_Managers; ///< in resolution order
};

class FarmingPurchaseManagerProvider final : public PurchaseManagerProvider {
    void CreateManagers() override;
};

}
