/*
 * Runs the button that leads to the loot scene, and a separate indicator of how many boxes the
 * player owns. The button picks a box to show from the player's save and the shop prices, and does
 * so again whenever the score is saved or the start boxes have been handed out. A click, an input
 * signal or the timer after the start boxes leads to one yes/no dialog, and a Yes loads the loot
 * scene with the way back recorded. The indicator stands apart and polls the save.
 */
#include "activities/startup/StartUpCheckerService.h"
#include "activities/startup/StartUpCheckers.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/PortalData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Ref;

struct LootBoxTextureByType {
    ENGINE_RECORD(LootBoxTextureByType)
    RarityType rarityType{};
    engine::Held<engine::Sprite> sprite;
};

class LootBoxTextures final : public engine::Asset {
    ENGINE_TYPE(LootBoxTextures)
public:
    // Null when the list has no entry for the rarity, which callers must check; the pointer refers
    // into the list.
    const LootBoxTextureByType* GetLootBoxTexture(RarityType rarity) const {
        return lootBoxTextures.Find([&](const LootBoxTextureByType& each) { return each.rarityType == rarity; });
    }

private:
    engine::List<LootBoxTextureByType> lootBoxTextures;
};

/// Leads to the loot scene. It shows the best box that the player owns or can afford, and pulses when that changes.
class LootSceneEnterButton final : public GUIBehaviour {
    ENGINE_TYPE(LootSceneEnterButton)
private:
    PlayerSaveEntity& PlayerSave() const { return frontend->Scene()->Saves()->playerSave; }
    LootSystemSaveData& LootSave() const {
        return PlayerSave().LootSystemSaveEntityManager.Entity().LootSystemSaveData();
    }

    void OnInitialize() override {
        // May still be null after the search, so each use of the effect checks it.
        if (!uiScaleEffect) uiScaleEffect = FindInChildren<UIScaleEffect>(true);
        context->OnViewResult.Add(this, &LootSceneEnterButton::OnDialogResult);
        const auto service = ServiceLocator::Get<StartUpCheckerService>();
        const auto checker = service ? service->GetStartUpChecker<LootRewardStartUpChecker>() : nullptr;
        // Listens only while the start boxes are still to come; once they were received there is
        // nothing to wait for.
        if (checker && !LootSave().LootRewardSystemSaveData().HasReceivedStartLootRewards())
            checker->OnExecuted.Add(this, &LootSceneEnterButton::OnStartBoxesChecked);
        PlayerSave().Score.PropertySavedEvent.Add(this, &LootSceneEnterButton::SetTextureByOwnedBox);
        ServiceLocator::SubscribeMessage(MessageID::InputSignal::EnterLootScene, this,
                                         [this](const engine::Payload&, const engine::Payload&) { AskToEnter(); });
        SetTextureByOwnedBox();
    }
    void OnDeinitialize() override {
        PlayerSave().Score.PropertySavedEvent.RemoveAll(this);
        // The context is shared with the dialog, which may hold it longer than this button lives,
        // so no listener may stay behind.
        context->OnViewResult.Clear();
    }
    void OnObjectEnabled() override {
        // Kept in a member so that disabling removes the listener from the very object it was
        // added to.
        m_input = ServiceLocator::GetInput();
        if (m_input) m_input->LootScene.AddOnClickListener(this, &LootSceneEnterButton::AskToEnter);
    }
    void OnObjectDisabled() override {
        if (m_input) m_input->LootScene.RemoveOnClickListener(this, &LootSceneEnterButton::AskToEnter);
    }
    void OnUpdate(float) override {
        if (!receiveBoxTimer.Done()) return;
        // Stopped before asking; a timer that stayed done would ask again in every frame.
        receiveBoxTimer.Stop();
        Ask(4114);
    }

    /// Nothing when the player owns none and can afford none.
    std::optional<RarityType> GetBox() const {
        // An owned box comes before anything in the shop, whatever its price.
        if (const auto top = LootSave().OwnedLootBoxesSaveData().GetTopBox()) return top->Rarity();
        std::optional<RarityType> best;
        int bestPrice = 0;
        for (const LootBoxSettingsItem& box : SettingsManager::LootBoxSettings()->Items()) {
            const ShopPriceSettings* price =
                box.BoxByUse() == BoxByUse::Shop ? box.Prices().Item(ShopType::Default) : nullptr;
            // Keeps the dearest box that the score can pay for. With prices 100, 300 and 500 and a
            // score of 350, 100 is taken, then 300, and 500 is skipped. Only a lower price is
            // passed over, so of two equal prices the later item wins.
            if (!price || price->Quantity() < bestPrice || price->Quantity() > PlayerSave().Score.Value()) continue;
            best = box.Rarity();
            bestPrice = price->Quantity();
        }
        return best;
    }
    void SetTextureByOwnedBox() {
        const std::optional<RarityType> box = GetBox();
        // Without a box the effect is not started and the common sprite is shown; a rarity with no
        // texture entry leaves the image as it is.
        if (box && uiScaleEffect) uiScaleEffect->Activate(0, true, 0);
        if (const auto* texture = textures->GetLootBoxTexture(box.value_or(RarityType::Common)))
            (image ? image : FindComponent<engine::Image>())->SetSprite(texture->sprite);
    }
    void OnStartBoxesChecked(Ref<LootRewardStartUpChecker> checker) {
        // Listens for one run only. If the checker did not execute in this launch, no boxes were
        // just handed out, and neither the sprite nor the timer is touched.
        checker->OnExecuted.RemoveAll(this);
        if (!checker->ExecutedInThisLaunchGame) return;
        SetTextureByOwnedBox();
        // OnUpdate asks its question when this has run out.
        receiveBoxTimer.Run(2);
    }

    void AskToEnter() {
        // Only a locked input action holds the question back; with no input object at all it is
        // still asked.
        if (!m_input || !m_input->LootScene.IsLocked()) Ask(4113); // the quick menu asks, too
    }
    // Both questions reuse the one context, so the text and the view to return to are set anew
    // each time, the view being the one active at that moment.
    void Ask(int textID) {
        context->SetMessage(textID);
        context->SetShowViewAfterClosing(frontend->ViewsManager()->GetActiveView(), true);
        ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, context);
    }
    void OnDialogResult() {
        // The context reports every result, and anything but Yes leaves the player where they are.
        if (context->Result != DialogResult::Yes) return;
        ServiceLocator::SendMessage(MessageID::LootSystem::OnEnterButtonClick, this, context);
        const std::string& here = frontend->Scene()->GameData()->CurrentScene();
        const auto player = frontend->GameplayDirector()->Player();
        // The portal data names the current scene as the origin. With a player in it, position and
        // rotation are added, so the return can lead to the same spot; without one, only the
        // scenes are known.
        frontend->SceneLoadManager()->LoadScene(
            player ? PortalData(here, m_LootSceneID, player->Position(), player->Sceneling()->Rotation())
                   : PortalData(here, m_LootSceneID),
            true);
        if (uiScaleEffect) uiScaleEffect->Deactivate();
    }

    std::string m_LootSceneID;
    Ref<engine::Image> image;         ///< the button's own unless set
    Ref<UIScaleEffect> uiScaleEffect; ///< the first below unless set
    engine::Held<LootBoxTextures> textures;

    std::shared_ptr<YesNoViewContext> context = std::make_shared<YesNoViewContext>();
    DurationTimer receiveBoxTimer; ///< since the start boxes were handed out
    Ref<InputActions> m_input;
};

/// The number of boxes that the player owns.
class LootBoxCountIndicatorControl final : public GUIBehaviour {
    ENGINE_TYPE(LootBoxCountIndicatorControl)
private:
    void OnUpdate(float) override {
        const int count = LootSystemManager::GetTotalCount(frontend->Scene()->Saves()->playerSave);
        // Polled every frame, but the text is rebuilt only when the number differs from the last
        // one shown.
        if (std::exchange(m_Shown, count) != count) text->SetText(std::to_string(count));
    }

    Ref<engine::Text> text;
    // No real count is -1, so even a first count of 0 is written.
    int m_Shown = -1;
};

}

ENGINE_DESCRIBE(App::LootBoxTextureByType) {
    ENGINE_FIELD(rarityType);
    ENGINE_FIELD(sprite);
}
ENGINE_DESCRIBE(App::LootBoxTextures) { ENGINE_FIELD(lootBoxTextures); }
ENGINE_DESCRIBE(App::LootSceneEnterButton) {
    ENGINE_FIELD(m_LootSceneID);
    ENGINE_FIELD(image);
    ENGINE_FIELD(uiScaleEffect);
    ENGINE_FIELD(textures);
    type.Operation("AskToEnter", &LootSceneEnterButton::AskToEnter);
}
ENGINE_DESCRIBE(App::LootBoxCountIndicatorControl) { ENGINE_FIELD(text); }
