/*
 * Finds the consent panel in the scene, fills it and keeps it closed. At initialization
 * ConsentAdsManager looks for the panel below its own object, hands it the game configuration and
 * a message id from the ads settings, then switches off the panel's object and canvas.
 * IsConsentReady takes its answer from AdsUtils, not from the panel, and on a yes also detaches
 * the panel's buttons. A scene may do without the panel, so later code tests for it.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"

// The game's own consent panel. It is prepared but stays hidden: the platform's form asks instead.

namespace App {

class ContentsAdsBase : public engine::Component {
    ENGINE_TYPE(ContentsAdsBase)
public:
    engine::Ref<engine::Button> ButtonAccept, ButtonDecline;
    engine::Ref<engine::Text> TextMessage;

    virtual bool CanShow() const { return false; }
    // Needs Initialize first: the configuration is null until then and is not tested here.
    App::GameTitle GameTitle() const { return m_GameConfig->GameTitle(); }
    void Initialize(const engine::Ref<IGameConfig>& gameConfig, int messageID) {
        m_GameConfig = gameConfig;
        TextMessage = Named<engine::Text>("Message");
        ButtonAccept = Named<engine::Button>("ButtonAccept");
        ButtonDecline = Named<engine::Button>("ButtonDecline");
        // An id of 0 means no message is configured, and the text already in the scene stays.
        if (TextMessage && messageID > 0) TextMessage->SetText(LocalizationManager::GetLocalizedText(messageID));
    }
    void SetActiveGUI(bool isActive) {
        // Searched for at the first call and then remembered; a search that found nothing is
        // repeated at the next call.
        if (!m_Canvas) m_Canvas = FindInChildren<engine::Canvas>(true);
        if (m_Canvas) m_Canvas->Sceneling()->SetActive(isActive);
    }

private:
    // Null when no child has that name, so the text and the buttons must be tested before use.
    template <class T>
    engine::Ref<T> Named(const char* name) const {
        const auto child = Sceneling()->FindDeep(name);
        return child ? child->FindComponent<T>() : nullptr;
    }

    engine::Ref<engine::Canvas> m_Canvas;
    engine::Ref<IGameConfig> m_GameConfig;
};

class ContentsAdsUniversal final : public ContentsAdsBase {
    ENGINE_TYPE(ContentsAdsUniversal)
    bool CanShow() const override { return AdsUtils::IsAdsEnabled(); }
};
class ContentsBrolvecAds final : public ContentsAdsBase {
    ENGINE_TYPE(ContentsBrolvecAds)
    bool CanShow() const override { return AdsUtils::IsBrolvecAdsEnabled(); }
};
class ContentsPlindtAds final : public ContentsAdsBase {
    ENGINE_TYPE(ContentsPlindtAds)
};
class ContentsVelmoads final : public ContentsAdsBase {
    ENGINE_TYPE(ContentsVelmoads)
};

class ConsentAdsManager final : public GameplayManager {
    ENGINE_TYPE(ConsentAdsManager)
public:
    static constexpr float AUTO_ACCPET_DURATION = 60; ///< seconds

    // More than a question: each call that finds consent granted also clears the button handlers
    // and hides the canvas. Without a panel the answer is the same, with nothing to close.
    bool IsConsentReady() {
        if (!AdsUtils::IsGrantedConsent()) return false;
        if (!m_PrivacyAds) return true;
        for (const auto& button : {m_PrivacyAds->ButtonAccept, m_PrivacyAds->ButtonDecline})
            if (button) button->Clicked().Clear();
        m_PrivacyAds->SetActiveGUI(false);
        return true;
    }
    void TryActivate() {}
    void Deactivate() { Sceneling()->SetActive(false); }

private:
    void OnInitialize() override {
        // The message comes from the Brolvec entry although the panel is the universal one.
        // Without such an entry the id passed on is 0.
        const auto* item = m_Settings.Items().Find([](const PrivacyConsentAdsSettingsItem& each) {
            return each.AdsProviderType() == AdsProviderType::Brolvec;
        });
        m_PrivacyAds = FindInChildren<ContentsAdsUniversal>(true);
        if (!m_PrivacyAds) return;
        m_PrivacyAds->Initialize(m_GameplayDirector->GameConfig(), item ? item->MessageID() : 0);
        m_PrivacyAds->Sceneling()->SetActive(false);
        m_PrivacyAds->SetActiveGUI(false);
    }

    PrivacyConsentAdsSettings m_Settings;
    engine::Ref<ContentsAdsBase> m_PrivacyAds;
};

}

ENGINE_DESCRIBE(App::ContentsAdsBase) {}
ENGINE_DESCRIBE(App::ContentsAdsUniversal) {}
ENGINE_DESCRIBE(App::ContentsBrolvecAds) {}
ENGINE_DESCRIBE(App::ContentsPlindtAds) {}
ENGINE_DESCRIBE(App::ContentsVelmoads) {}
// The panel is not listed, as OnInitialize looks it up anew.
ENGINE_DESCRIBE(App::ConsentAdsManager) { ENGINE_FIELD(m_Settings); }
