/*
 * Offers the marketing campaigns for one business and hands the chosen one back to the screen that
 * asked. On show the controller picks the campaigns the context allows, prices them by the
 * business's reward and sorts them, and the view makes a row of each. A choice is checked against
 * the player's money, stored in the context's Output and passed to its OnBuyedItem callback, which
 * does the actual purchase. The rows are made from AvailableItems as it stands when the view is
 * shown, so the offers must be there by then.
 */
#include "activities/money/screens/ActivityScreen.h"
#include "activities/money/stocks/InvestmentsSaveDataManager.h"
#include "activities/money/stocks/screens/MarketingSelectionViewContext.h"
#include "activities/shop/ShopFeedback.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/buttons/ButtonWithCurrencyInfo.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

using engine::Ref;
using CampaignOffer = MarketingSelectionViewContext::OutputParameters;

class MarketingItemControl final : public engine::Component {
    ENGINE_TYPE(MarketingItemControl)
public:
    void Initialize(const CampaignOffer& offer, std::function<void()> onBuyButtonClick) {
        constexpr int EarningsTextID = 182211, DurationTextID = 182212;
        const MarketingSettingsItem& item = *offer.MarketingSettingsItem;
        m_Title->SetText(Feedback::Text(item.NameID()));
        // The value is written as a percentage gain: 20 gives "+20%" after the earnings label.
        m_Description->SetText(engine::Format(
            "{0}\n\n{1}: +{2}%\n{3}: {4}", Feedback::Text(item.DescriptionID()), Feedback::Text(EarningsTextID),
            item.Value(), Feedback::Text(DurationTextID), item.DurationSettings().GetFormattedText()));
        m_Image->SetSprite(item.Icon());
        m_BuyButtonWithCurrencyInfo->Initialize(offer.PriceSettings);
        // Rows are filled again on a later show, and an old handler left in place would choose a
        // second time.
        Button()->Clicked().Clear();
        Button()->Clicked().Add(this, onBuyButtonClick);
    }
    const Ref<engine::Button>& Button() const { return m_BuyButtonWithCurrencyInfo->Button(); }

private:
    Ref<engine::Text> m_Title, m_Description;
    Ref<engine::Image> m_Image;
    Ref<ButtonWithCurrencyInfo> m_BuyButtonWithCurrencyInfo;
};

class MarketingSelectionView final : public ActivityView<PanelType::MarketingSelection> {
    ENGINE_TYPE(MarketingSelectionView)
public:
    engine::List<CampaignOffer> AvailableItems;
    std::function<void(const CampaignOffer&)> Choose;

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        FillRows(m_Rows, AvailableItems.Count(), m_Blueprint, m_List, [this](MarketingItemControl& row, int i) {
            // The handler keeps the index and looks the offer up on the click, so AvailableItems
            // must keep its order while the rows are on screen.
            row.Initialize(AvailableItems[size_t(i)], [this, i] { Choose(AvailableItems[size_t(i)]); });
        });
        // With no offers there is no row of this show to select.
        if (!AvailableItems.IsEmpty()) SelectFirst(m_Rows[0]->Button());
    }

    engine::Held<engine::Blueprint> m_Blueprint;
    Ref<engine::Sceneling> m_List;
    engine::List<Ref<MarketingItemControl>> m_Rows;
};

class MarketingSelectionViewController final
    : public BaseController<MarketingSelectionView, MarketingSelectionViewContext> {
    ENGINE_TYPE(MarketingSelectionViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { viewsManager->BackNestedView(); };
        view->Choose = [this](const CampaignOffer& offer) { Choose(offer); };
    }
    void OnShow(bool) override {
        // Cleared before the context is tested, so that without one the offers of the last show
        // don't come back.
        view->AvailableItems.Clear();
        if (!context) return;
        const auto investments = ServiceLocator::Get<InvestmentsSaveDataManager>();
        investments->Initialize(gameplayDirector);
        // One reward is the base for the prices of all offers; the price provider combines it with
        // each campaign.
        const int reward = investments->GetInvestmentPeriodReward(context->InvestmentID);
        // An empty AllowedTypes lets every kind through. HideItemIDs takes out a campaign even if
        // its kind is allowed.
        for (const MarketingSettingsItem& item : SettingsManager::MarketingSettings()->Items())
            if ((context->AllowedTypes.IsEmpty() || context->AllowedTypes.Contains(item.MarketingType())) &&
                !context->HideItemIDs.Contains(item.ID()))
                view->AvailableItems.Add({SettingsManager::MarketingSettings()->Find(item.ID()),
                                          MarketingItemPriceProvider::GetPriceSettings(reward, item)});
        // Campaigns of equal order keep their sequence from the settings: orders 2, 1, 1 become
        // the two 1s as listed, then the 2.
        std::ranges::stable_sort(view->AvailableItems.Span(), {},
                                 [](const CampaignOffer& offer) { return offer.MarketingSettingsItem->Order(); });
    }
    void Choose(const CampaignOffer& offer) {
        constexpr int NoMoneyTextID = 4099;
        // With too little money the screen stays open and Output is left alone; the player gets
        // the refusal, and a message asks for the purchase screen.
        if (!CurrencyManager::HasEnoughCurrency(gameplayDirector->Saves()->playerSave, offer.PriceSettings)) {
            ShopFeedback::PlayNoMoney();
            Feedback::ShowRefusal(this, NoMoneyTextID);
            return ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, this);
        }
        // The order matters: the callback reads the choice from Output, so that is set first, and
        // the screen goes back only after the callback has finished.
        context->Output = offer;
        context->OnBuyedItem(*context);
        viewsManager->BackNestedView();
    }
};

}

// These references are filled from outside the code; the rows' offers and handlers come from
// Initialize().
ENGINE_DESCRIBE(App::MarketingItemControl) {
    ENGINE_FIELD(m_Title);
    ENGINE_FIELD(m_Description);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_BuyButtonWithCurrencyInfo);
}
ENGINE_DESCRIBE(App::MarketingSelectionView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(m_Blueprint);
    ENGINE_FIELD(m_List);
}
ENGINE_DESCRIBE(App::MarketingSelectionViewController) {}
