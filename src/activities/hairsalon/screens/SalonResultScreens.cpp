/*
 * Drives two result screens, one for a single result and one for the total of a completed game. A
 * shared view holds the stars, the reward and the buttons, and a shared controller template
 * connects the buttons to Ok and Reward, which the concrete controllers define. OnShow calls
 * ShowResult, which binds the advert offer that Reward later asks. Ok goes back to the HUD through
 * Accept and hands on the record, while Reward pays extra only once an advert has been completed.
 */
#include "activities/hairsalon/HairCutResults.h"
#include "activities/hairsalon/SalonLevels.h"
#include "activities/loot/CollectServices.h"
#include "activities/money/screens/ActivityScreen.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/SmallControls.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/services/ads/RewardedAdOffer.h"

namespace App::HairDresser {

/// Stars, a reward, and the offer of an advert for more.
class SalonResultView : public BaseView {
    ENGINE_TYPE(SalonResultView)
public:
    static constexpr int RewardTextID = 6006;
    static void Caption(engine::Text& label, int textID) {
        label.SetText(engine::Format("{0}:", Feedback::Text(textID)));
    }
    // No space goes between number and unit, so 250 with the default unit reads 250₡.
    static void Value(engine::Text& label, int amount, const std::string& unit = "₡") {
        label.SetText(engine::Format("{0}{1}", amount, unit));
    }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }
    void ShowAdButton(bool isShown) { rewardAdsButton->Sceneling()->SetActive(isShown); }

    // Empty until SalonResultController::OnInitialize sets them, which must happen before an input
    // fires.
    std::function<void()> Ok, Reward;
    engine::Ref<StarsControl> starsControl;
    engine::Ref<engine::Text> rewardTextCaption, rewardTextValue, rewardCaptionAdText;
    engine::Ref<engine::Button> okButton, rewardAdsButton;
    engine::Ref<engine::Image> rewardAdImage;

private:
    void OnHide(bool suspend) override {
        BaseView::OnHide(suspend);
        // ShowResult starts the stars again at the next show, so none may be left over from this
        // one.
        starsControl->Hide();
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(okButton, Ok);
        inputs.OnClick(m_input->Yes, okButton);
        // Refusing is not a choice here: No presses the OK button just as Yes does.
        inputs.OnClick(m_input->No, okButton);
        inputs.OnClick(rewardAdsButton, Reward);
        // The key calls Reward directly, past the button, so a hidden or disabled button does not
        // stop it. The controllers' Reward methods therefore check for themselves whether an
        // advert is allowed.
        inputs.OnClick(m_input->AltGUI2, Reward);
    }
};

class HairDressingResultView final : public SalonResultView {
    ENGINE_TYPE(HairDressingResultView)
public:
    PanelType GetViewType() const override { return PanelType::HairDressingResult; }

    engine::Ref<engine::Text> privateBonusTextCaption, privateBonusTextValue;
    engine::Ref<engine::Text> experienceTextCaption, experienceTextValue;
};

class HairDressingCompletedGameResultView final : public SalonResultView {
    ENGINE_TYPE(HairDressingCompletedGameResultView)
public:
    PanelType GetViewType() const override { return PanelType::HairDressingCompletedGameResult; }
};

template <class View, class Context>
class SalonResultController : public BaseController<View, Context> {
protected:
    void OnInitialize() override {
        BaseController<View, Context>::OnInitialize();
        // The view belongs to a base that depends on the template parameters, so it has to be
        // reached through this. The lambdas call virtual methods, so the concrete controller's
        // version runs.
        this->view->Ok = [this] { Ok(); };
        this->view->Reward = [this] { Reward(); };
    }
    virtual void Ok() = 0;
    virtual void Reward() = 0;

    void ShowResult(int stars) {
        // Bind comes before Refresh, so that the state read is that of this screen's advert item.
        m_Offer.Bind(m_AdInGameSettingsItemID);
        const AdItemState state = m_Offer.Refresh();
        View::Caption(*this->view->rewardTextCaption, View::RewardTextID);
        this->view->starsControl->Show(stars);
        // Waiting counts as well, so the button can appear before an advert is ready; in a state
        // other than these three it is hidden.
        this->view->ShowAdButton(state == AdItemState::Waiting || state == AdItemState::Ready ||
                                 state == AdItemState::Reward);
    }
    /// Returns to the HUD and hands the record to the salon.
    void Accept(const engine::Payload& record) {
        Feedback::Play(clickSound);
        this->viewsManager->ShowView(PanelType::HairDresseingGame);
        ServiceLocator::SendMessage(MessageID::HairDressing::ResultAccept, this, record);
    }

    std::string m_AdInGameSettingsItemID;
    engine::Held<engine::AudioClip> clickSound;
    RewardedAdOffer m_Offer;
};

class HairDressingResultViewController final
    : public SalonResultController<HairDressingResultView, ResultViewDataContext> {
    ENGINE_TYPE(HairDressingResultViewController)
    static constexpr int TipTextID = 11013, ExperienceTextID = 11014, UnitTextID = 4043, DoubledTextID = 4034;

    void OnShow(bool) override {
        // ShowResult decides on the advert button from the offer alone, so the star check below
        // has to follow it and may take the button away again.
        ShowResult(context->StarsCount);
        view->Caption(*view->privateBonusTextCaption, TipTextID);
        view->Caption(*view->experienceTextCaption, ExperienceTextID);
        // Set anew at every show, so a doubling used on the last result does not block this one.
        // With the default of 4, three stars give no offer and four do.
        m_CanUpdateState = context->StarsCount >= minRequiredStarsForReward;
        if (!m_CanUpdateState) view->ShowAdButton(false);
    }
    void OnRefresh(bool) override {
        // The amounts are read from the context on each refresh, so what Reward changes there
        // appears without a further call.
        view->Value(*view->rewardTextValue, context->RewardMoney);
        view->Value(*view->privateBonusTextValue, context->PrivateBonus);
        view->Value(*view->experienceTextValue, context->Experience, Feedback::Text(UnitTextID));
        // Stops once the doubling is used or was not earned, so that the offer no longer updates a
        // button that was hidden on purpose.
        if (m_CanUpdateState)
            m_Offer.UpdateControls(view->rewardAdsButton, view->rewardCaptionAdText, nullptr, nullptr,
                                   view->rewardAdImage, PropertiesSetType::None);
    }
    void Ok() override {
        // The record is handed over before the advert is tried, so accepting does not wait for it.
        Accept(GetContext());
        AdsUtils::TryInterstetialAd(gameplayDirector);
    }
    void Reward() override {
        if (!m_CanUpdateState || !m_Offer.CanWatch()) return;
        m_Offer.Watch(this, [this](AdsShowResultType result) {
            // The callback comes later, so the flag is checked again: the first completed advert
            // clears it, and a further callback does nothing.
            if (result != AdsShowResultType::Completed || !m_CanUpdateState) return;
            // Earn has to come before the context is changed, because it takes the single amounts.
            // A reward of 50 earns 50 more, and the record then stands at 100.
            ServiceLocator::Get<LevelManager>()->Earn(context->RewardMoney, context->Experience, context->PrivateBonus);
            context->AddRewards(context->RewardMoney);
            context->AddExperience(context->Experience);
            context->AddPrivateBonus(context->PrivateBonus);
            Feedback::Play(rewardSound);
            Feedback::ShowText(this, Feedback::Colored(Feedback::Text(DoubledTextID), Feedback::Green));
            m_CanUpdateState = false;
            view->ShowAdButton(false);
        });
    }

    uint8_t minRequiredStarsForReward = 4;
    engine::Held<engine::AudioClip> rewardSound; ///< may be missing
    bool m_CanUpdateState = true;                ///< the result can still be doubled
};

class HairDressingCompletedGameResultController final
    : public SalonResultController<HairDressingCompletedGameResultView, engine::Payload> {
    ENGINE_TYPE(HairDressingCompletedGameResultController)
    void OnShow(bool) override {
        // One record is held twice: m_Total keeps its type for the methods here, while context
        // carries it as a plain Payload.
        context = m_Total = ServiceLocator::Get<HairCutResultManager>()->CheckTotalResult();
        ServiceLocator::Get<LevelManager>()->Pay(m_Total->RewardMoney);
        ShowResult(m_Total->StarsCount);
        // Lifts the lock that Reward leaves behind after a completed advert, so that a new total
        // can be doubled.
        view->rewardAdsButton->SetInteractable(true);
    }
    void OnRefresh(bool) override { view->Value(*view->rewardTextValue, m_Total->RewardMoney); }
    void Ok() override { Accept(m_Total); }
    /// Pays the reward a second time.
    void Reward() override {
        if (!view->rewardAdsButton->IsInteractable() || !m_Offer.CanWatch()) return;
        // Locked before the advert starts, so a second click or key press is refused while it
        // runs. Only an advert that was not completed unlocks it; after the payment it stays
        // locked until the next show.
        view->rewardAdsButton->SetInteractable(false);
        m_Offer.Watch(this, [this](AdsShowResultType result) {
            if (result != AdsShowResultType::Completed) return view->rewardAdsButton->SetInteractable(true);
            // OnShow has already paid the total, so a reward of 300 adds another 300 here. m_Total
            // is not changed, and the screen goes on showing 300.
            ServiceLocator::Get<CollectServices>()->GetCollectService<CurrencyCollectService>()->Collect(
                RewardBaseData(m_Total->RewardMoney, CurrencyType::GameMoney), true);
        });
    }

    std::shared_ptr<CompletedGameResultDataContext> m_Total;
};

}

ENGINE_DESCRIBE(App::HairDresser::SalonResultView) {
    ENGINE_FIELD(starsControl);
    ENGINE_FIELD(rewardTextCaption);
    ENGINE_FIELD(rewardTextValue);
    ENGINE_FIELD(okButton);
    ENGINE_FIELD(rewardAdsButton);
    ENGINE_FIELD(rewardCaptionAdText);
    ENGINE_FIELD(rewardAdImage);
}
ENGINE_DESCRIBE(App::HairDresser::HairDressingResultView) {
    ENGINE_FIELD(privateBonusTextCaption);
    ENGINE_FIELD(privateBonusTextValue);
    ENGINE_FIELD(experienceTextCaption);
    ENGINE_FIELD(experienceTextValue);
}
// Empty because this view adds no controls to those of SalonResultView.
ENGINE_DESCRIBE(App::HairDresser::HairDressingCompletedGameResultView) {}
// The template base has no description of its own, so the advert item and the click sound are
// listed for both concrete controllers.
ENGINE_DESCRIBE(App::HairDresser::HairDressingResultViewController) {
    ENGINE_FIELD(minRequiredStarsForReward);
    ENGINE_FIELD(m_AdInGameSettingsItemID);
    ENGINE_FIELD(clickSound);
    ENGINE_FIELD(rewardSound);
}
ENGINE_DESCRIBE(App::HairDresser::HairDressingCompletedGameResultController) {
    ENGINE_FIELD(m_AdInGameSettingsItemID);
    ENGINE_FIELD(clickSound);
}
