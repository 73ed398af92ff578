#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

class ExoskeletonBase;
class ExoskeletonHolder;
class ExoskeletonManager;
class ExoskeletonSettingsItem;

/// Equips, arms, disarms and unequips the one exoskeleton that a character wears.
class ExoskeletonComponentBase : public AgentComponent {
    ENGINE_TYPE(ExoskeletonComponentBase)
public:
    using Item = engine::Ref<ExoskeletonSettingsItem>;
    using Callback = std::function<void(const engine::Ref<ExoskeletonBase>&)>;

    /// At once from the cache, else when it is loaded; a later `Equip` or `Unequip` cancels the wait. Nothing happens,
    /// and nobody is told, when that one is worn already.
    void Equip(const Item& settings, bool arm, Callback doneCallback = {});
    void Unequip();
    void Arm();
    void Disarm();
    /// Shows or hides it together with its holders.
    void SetActiveCurrentExoskeleton(bool isActive);
    void GetHolders(std::string_view exoskeletonID, engine::List<engine::Ref<ExoskeletonHolder>>& result) const;
    bool CheckHumanOwner() const;
    /// Runs no hook.
    void SetCurrentExoskeleton_Internal(const engine::Ref<ExoskeletonBase>& exoskeleton) {
        m_CurrentExoskeleton = exoskeleton;
    }

    const engine::Ref<ExoskeletonBase>& CurrentExoskeleton() const { return m_CurrentExoskeleton; }
    /// Those for which this body has a holder, owned or not.
    const engine::List<Item>& AvailableExoskeletons() const { return m_AvailableExoskeletons; }
    bool IsEquipping() const { return m_IsEquipping; }
    bool IsWorn() const { return bool(m_CurrentExoskeleton); }
    std::string Name() const; ///< of the worn one, for the player

protected:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    virtual void GetAvailableExoskeletons(engine::List<Item>& list) = 0;
    virtual void OnEquipped(const engine::Ref<ExoskeletonBase>&) {}
    virtual void OnUnequipping(const engine::Ref<ExoskeletonBase>&) {}
    virtual void OnUnequipped(const engine::Ref<ExoskeletonBase>&) {}

private:
    void Wear(const engine::Ref<ExoskeletonBase>& exoskeleton, bool arm, const Callback& doneCallback);
    void ConfigureExoskeleton(const engine::Ref<ExoskeletonBase>& exoskeleton);
    void OnInstantiateExoskeleton(const engine::Ref<ExoskeletonBase>& exoskeleton);

    bool m_IsEquipping = false;
    int m_Request = 0; ///< number of the latest equip or unequip; a load for an earlier one goes back to the cache
    engine::Ref<ExoskeletonManager> m_ExoskeletonManager; ///< without one nothing can be worn
    engine::List<engine::Ref<ExoskeletonHolder>> m_AvailableHolders;
    engine::List<Item> m_AvailableExoskeletons;
    engine::Ref<ExoskeletonBase> m_CurrentExoskeleton;
};

class PlayerExoskeletonsComponent final : public ExoskeletonComponentBase {
    ENGINE_TYPE(PlayerExoskeletonsComponent)
private:
    void GetAvailableExoskeletons(engine::List<Item>& list) override;
    void OnEquipped(const engine::Ref<ExoskeletonBase>& exoskeleton) override;
    void OnUnequipping(const engine::Ref<ExoskeletonBase>& exoskeleton) override;
};

}
