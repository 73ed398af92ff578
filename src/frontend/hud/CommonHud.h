/*
 * Declares the part of the HUD that reports events, with its handlers and the state they need
 * between calls. Widgets are looked up once and kept, while hero and vehicle subscriptions change
 * as he spawns, enters and leaves. The last seen amounts of money live here because the save
 * reports only that something changed.
 */
#pragma once
#include "foundation/gui/CollectTexts.h"
#include "foundation/gui/GUIBehaviour.h"

namespace engine {
class Payload;
}

namespace App {

class CollectableItem;
class HUDHitIndicator;
class HUDLevelUp;
class HUDStaticText;
class HUDText;
class PlayerAgent;
class PlayerSaveEntity;
class VehicleComponents;
enum class CurrencyType : int32_t;
enum class DamageTypes : int32_t;

/// Tells the player on the screen what just happened.
class CommonHud final : public GUIBehaviour, public CollectTexts {
    ENGINE_TYPE(CommonHud)
public:
    // Depends on the active scene's type alone, so it can be asked without a HUD.
    static bool IsRequiredPlayerModel();

private:
    using P = const engine::Payload&;

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnRun() override;
    void OnUpdate(float deltaTime) override;

    // Usable only in the .cpp, below its definition, since the type is deduced there.
    static const auto& Answers();
    void OnShowText(P sender, P data);
    void OnShowStaticText(P sender, P data);
    void OnExperienceGained(P sender, P data);
    void OnLevelUp(P sender, P data);
    void OnHairDresserLevelUp(P sender, P data);
    void OnDogLevelUp(P sender, P data);
    void OnVehicleEnter(P sender, P data);
    void OnVehicleLeave(P sender, P data);
    void OnPlayerSpawned(P sender, P data);
    void OnItemCollected(const engine::Ref<CollectableItem>& item);
    void OnDamage(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor);
    void Score_PropertySaved();
    void JxcoinsQuantity_PropertySaved();
    // `last` is one of the two remembered amounts and is overwritten with `now`.
    void ShowChange(CurrencyType type, int& last, int now);
    void AttachHero(const engine::Ref<PlayerAgent>& hero);
    void DetachHero(const engine::Ref<PlayerAgent>& hero);
    void PlaceTexts(bool isPlaying, bool isTalk) const;

    // Each may be missing
    engine::Ref<HUDText> hudText;
    // As content put them, beside the aim
    engine::Vector2 m_TextsPlace;
    float m_TextsPivot = 1;
    engine::Ref<HUDStaticText> hudStaticText;
    engine::Ref<HUDLevelUp> hudLevelUp;
    engine::Ref<HUDHitIndicator> hudHitIndicator;

    engine::Ref<PlayerSaveEntity> playerSave;
    // Remembered because the leave message does not name it; null while he is on foot.
    engine::Ref<VehicleComponents> vehicle; ///< whose damage is shown as his own
    int lastMoney = 0, lastJxCoins = 0;
};

}
