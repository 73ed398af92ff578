#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace App {

class PlatformElement;
class SharedGuiManager;

/// An element that many screens share. Each screen switches on what it needs when it is shown.
struct AbstractGuiItem {
    ENGINE_RECORD(AbstractGuiItem)
    AbstractGuiItem() = default;
    AbstractGuiItem(const AbstractGuiItem&) = delete;
    virtual ~AbstractGuiItem();

    bool Active() const { return active; }
    /// While a screen makes room for the next one, what it switches off stays visible until the next one has said
    /// what it needs: nothing flickers.
    void SetActive(bool isActive);
    /// Hides what waits for it.
    void DispatchDeactivation();
    void ReleaseDirty() { dirty = false; }

    virtual void OnSetActive(bool isActive) = 0;
    virtual bool GetActiveSelf() const = 0;
    virtual bool IsEmpty() const = 0;

private:
    engine::Ref<SharedGuiManager> sharedGuiManager;
    bool active = false;               ///< what screens asked for last
    bool dirty = false;                ///< switched on since the last change of screens
    bool addedToDeactiveStack = false; ///< still visible
    bool initialized = false;
};

struct AnyGuiItem : AbstractGuiItem {
    ENGINE_RECORD(AnyGuiItem)
    engine::Ref<engine::Sceneling> uiTransform; ///< may be missing

    void OnSetActive(bool isActive) override;
    bool GetActiveSelf() const override;
    bool IsEmpty() const override { return !uiTransform; }
    template <class T>
    engine::Ref<T> GetSnippet() const {
        return uiTransform ? uiTransform->FindComponent<T>() : engine::Ref<T>();
    }
};

/// Shown only on platforms that have it.
struct PlatformGuiItem : AbstractGuiItem {
    ENGINE_RECORD(PlatformGuiItem)
    engine::Ref<PlatformElement> m_platformElement; ///< may be missing

    void OnSetActive(bool isActive) override;
    bool GetActiveSelf() const override;
    bool IsEmpty() const override;
    template <class T>
    engine::Ref<T> GetSnippet() const {
        return IsEmpty() ? engine::Ref<T>() : Element()->template FindComponent<T>();
    }

private:
    engine::Ref<engine::Sceneling> Element() const;
};

struct TextGuiItem : AbstractGuiItem {
    ENGINE_RECORD(TextGuiItem)
    engine::Ref<engine::Text> textUI; ///< may be missing

    void OnSetActive(bool isActive) override;
    bool GetActiveSelf() const override;
    bool IsEmpty() const override;
    const std::string& Text() const { return text; }
    void SetText(std::string newText);

private:
    std::string text;
};

class AbstractSharedGui : public engine::Component {
    ENGINE_TYPE(AbstractSharedGui)
public:
    /// Those that start hidden.
    virtual engine::List<AbstractGuiItem*> GetAllItems() = 0;
};

/// Keeps the elements visible that the old and the new screen both show.
class SharedGuiManager final : public engine::Component {
    ENGINE_TYPE(SharedGuiManager)
public:
    void Initialize(const engine::Ref<AbstractSharedGui>& sharedGui);
    /// Switches off all that was switched on since the last change of screens.
    void DeativateDirtyItems();
    void DispatchDeactivation();
    bool DeactivationSuspended() const { return m_DeactivationSuspended; }
    void SetDeactivationSuspended(bool isSuspended) { m_DeactivationSuspended = isSuspended; }

    void AddDirtyItem(AbstractGuiItem* item) { dirtyItems.AddUnique(item); }
    void AddToDeactive(AbstractGuiItem* item) { itemsToDeactivate.AddUnique(item); }
    void RemoveFromDeactive(AbstractGuiItem* item) { itemsToDeactivate.Remove(item); }
    /// It is destroyed.
    void Forget(AbstractGuiItem* item);

private:
    bool m_DeactivationSuspended = false;
    engine::List<AbstractGuiItem*> itemsToDeactivate, dirtyItems;
};

#define APP_SHARED_ITEMS(ANY, PLATFORM) \
    ANY(crimeMeterSnippet)              \
    ANY(playerLevelSnippet)             \
    ANY(scoreSnippet)                   \
    ANY(jxCoinsSnippet)                 \
    PLATFORM(leftJoystick)              \
    PLATFORM(rightJoystick)             \
    ANY(weaponSnippet_mobile)           \
    ANY(weaponSnippet_pc)               \
    PLATFORM(pauseButton)               \
    PLATFORM(vehicleControlButtons)     \
    PLATFORM(vehicleButton)             \
    ANY(miniMap)                        \
    ANY(crosshair)                      \
    PLATFORM(flyButton)                 \
    ANY(grenadeBarSnippet)              \
    ANY(grenadeButton)                  \
    PLATFORM(laserButton)               \
    ANY(fastMissionSnippet)             \
    ANY(questInfo)                      \
    PLATFORM(playersGuideButton)        \
    ANY(dogsReviveOverView)             \
    ANY(interactiveMenuControl)         \
    PLATFORM(vehicleShopButton)         \
    ANY(bossStatsSnippet)               \
    ANY(farmingFieldSnippet)            \
    ANY(oxygenSnippet)                  \
    ANY(hintsBarManager)                \
    ANY(stickyRocketSnippet)            \
    ANY(playerStatsSnippet_mobile)      \
    ANY(playerStatsSnippet_pc)

/// The elements that the game's screens share.
class SharedGui final : public AbstractSharedGui {
    ENGINE_TYPE(SharedGui)
public:
#define APP_ANY(name) AnyGuiItem name;
#define APP_PLATFORM(name) PlatformGuiItem name;
    APP_SHARED_ITEMS(APP_ANY, APP_PLATFORM)
#undef APP_ANY
#undef APP_PLATFORM

    engine::List<AbstractGuiItem*> GetAllItems() override;
    /// For this device.
    AnyGuiItem& PlayerStatsSnippet();
    AnyGuiItem& WeaponSnippet();
};

}
