/*
 * Pages through illustrated tips, by buttons on the screen or by input actions, and wraps round at
 * both ends. Show builds a list of pages, hooks up the inputs and opens the first page; SetPage
 * fills the texts and asks for a picture, which may arrive later. SetPage and Hide both raise the
 * counter showings, by which a late picture is recognised and dropped. Initialize belongs before
 * Show, since it sets the game title that filters the pages and finds the camera that renders
 * views.
 */
#include "foundation/gui/controls/PlayersGuideControl.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/GuideViewCamera.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::PlayersGuideControl) {
    ENGINE_FIELD(textTitle);
    ENGINE_FIELD(textDescription);
    ENGINE_FIELD(textPages);
    ENGINE_FIELD(image);
    ENGINE_FIELD(buttonPrev);
    ENGINE_FIELD(buttonNext);
    ENGINE_FIELD(viewsCameraBlueprint);
    ENGINE_FIELD(lockInputActions);
}

namespace App {

using engine::Ref;

namespace {

constexpr int NumberTextID = 8000; ///< "Tip {0}: ", before the title

void SetText(const Ref<engine::Text>& text, const std::string& value) {
    if (text) text->SetText(value);
}

}

void PlayersGuideControl::Initialize(GameTitle title) {
    if (isInitialized) return;
    isInitialized = true;
    gameTitle = title;
    // The camera is shared through its Instance, so the blueprint is used only when there is none
    // yet.
    if (!GuideViewCamera::Instance() && viewsCameraBlueprint)
        if (const auto camera = viewsCameraBlueprint->Instantiate()->FindInChildren<GuideViewCamera>(true))
            camera->Initialize();
    viewsCamera = GuideViewCamera::Instance();
}

void PlayersGuideControl::LoadPages(const PageList* source, bool shuffle) {
    pages.Clear();
    // A null source means the tips from the game settings, while an empty list stays empty. If no
    // page is left, SetPage hides the control.
    if (source) {
        for (const IPlayersGuidePage* page : *source) AddPage(page);
    } else if (const auto settings = SettingsManager::GameSettings()) {
        for (const PlayersGuide::Page& page : settings->PlayersGuide.Pages()) AddPage(&page);
    }
    // Done before the camera is given the pages, so that it gets them in the order in which they
    // will be shown.
    if (shuffle) Shuffle(pages);
    imageData.Clear();
    // One empty slot for each page keeps both lists the same length, so pageIndex fits either.
    for (int i = 0; i < pages.Count(); ++i) imageData.Add({}); // loaded when first shown
    if (viewsCamera) viewsCamera->TryGenerateInitialCache(pages);
}

// Leaves out null entries and pages that exclude this platform or this game.
void PlayersGuideControl::AddPage(const IPlayersGuidePage* page) {
    if (!page || page->NotSupportedPlatforms().Contains(PlatformTypeHelper::GetPlatformType()) ||
        page->UnsuportedGames().Contains(gameTitle))
        return;
    // The fields are put into a page of its own, so the source list need not be kept after
    // loading.
    PlayersGuide::Page copy;
    copy.m_ImageRef = page->ImageRef();
    copy.m_TitleID = page->TitleID();
    copy.m_DescriptionID = page->DescriptionID();
    copy.m_ViewRef = page->ViewRef();
    copy.m_ViewType = page->ViewType();
    pages.Add(std::move(copy));
}

void PlayersGuideControl::Show(const PageList* source, bool shuffle) {
    LoadPages(source, shuffle);
    Sceneling()->SetActive(true);
    for (const auto& [button, leaf] : {std::pair(buttonPrev, &PlayersGuideControl::OnButtonPrevClicked),
                                       {buttonNext, &PlayersGuideControl::OnButtonNextClicked}}) {
        if (!button) continue;
        // Without this, a second Show would add the listener again and one click would turn two
        // pages. It removes listeners added elsewhere, too.
        button->Clicked().Clear();
        button->Clicked().Add(this, leaf);
        button->Sceneling()->SetActive(pages.Count() > 1);
    }
    if (textPages) textPages->Sceneling()->SetActive(pages.Count() > 1);
    // Taking the listeners off first keeps a Show without a Hide in between from doubling them.
    UnregisterInputs();
    RegisterInputs();
    SetPage(0);
}

void PlayersGuideControl::SetPage(int newPageIndex) {
    const int count = pages.Count();
    // Hide also takes off the listeners that Show has just added.
    if (count == 0) return Hide();
    // With five pages, index 5 gives 0 and index -1 gives 4.
    pageIndex = newPageIndex >= count ? 0 : newPageIndex < 0 ? count - 1 : newPageIndex;
    const PlayersGuide::Page& page = pages[pageIndex];
    // The callbacks below keep this number and act only while it is still the current one.
    const int showing = ++showings;
    if (viewsCamera && page.ViewRef().IsSet()) {
        SetPicture({});
        // The view may be ready after this control is gone, hence the Ref in the capture, or after
        // another page was opened, hence the number.
        viewsCamera->GetRenderedView(page, [self = Ref(this), showing](const engine::Held<engine::Sprite>& sprite) {
            if (self && self->showings == showing) self->SetPicture(sprite);
        });
    } else {
        // An empty slot takes the old picture off the screen until the new one is loaded.
        SetPicture(imageData[pageIndex]);
        if (!imageData[pageIndex])
            page.ImageRef().LoadAsync().Then(this, [this, showing](const engine::Held<engine::Sprite>& sprite) {
                // pageIndex is read only now, but an equal number means that the same page is
                // still open and its slot exists. A picture that comes too late is not stored, so
                // the next visit to its page asks for it again.
                if (showings == showing) SetPicture(imageData[pageIndex] = sprite);
            });
    }
    SetText(textTitle, engine::Format(LocalizationManager::GetLocalizedText(NumberTextID), pageIndex + 1) +
                           LocalizationManager::GetLocalizedText(page.TitleID()));
    SetText(textDescription,
            LocalizationManager::ReplaceNewLines(LocalizationManager::GetLocalizedText(page.DescriptionID())));
    SetText(textPages, engine::Format("{0} / {1}", pageIndex + 1, count));
}

void PlayersGuideControl::SetPicture(const engine::Held<engine::Sprite>& sprite) {
    if (!image) return;
    image->SetSprite(sprite);
    image->SetEnabled(bool(sprite)); // without one it would be a white board
}

void PlayersGuideControl::Hide() {
    Sceneling()->SetActive(false);
    // Makes pictures still on their way out of date; their callbacks would otherwise reach into
    // lists that are emptied below.
    ++showings;
    for (const Ref<engine::Button>& button : {buttonPrev, buttonNext})
        if (button) button->Clicked().Clear();
    UnregisterInputs();
    SetPicture({});
    imageData.Clear(); // the next scene change frees them; doing it here would stall the screen that follows
    pages.Clear();
}

void PlayersGuideControl::RegisterInputs() {
    // With lockInputActions set, only the buttons on the screen turn the pages.
    if (lockInputActions) return;
    // Kept after the first lookup, so UnregisterInputs takes the listeners off the same object
    // that got them.
    if (!input) input = ServiceLocator::GetInput();
    if (!input) return;
    input->AltGUI_LB.AddOnClickListener(this, &PlayersGuideControl::OnButtonPrevClicked);
    input->AltGUI_RB.AddOnClickListener(this, &PlayersGuideControl::OnButtonNextClicked);
    input->Joystick.AddOnStickClickListener({this, &PlayersGuideControl::OnButtonPrevClicked},
                                            Axes2UsedDirection::Left);
    input->Joystick.AddOnStickClickListener({this, &PlayersGuideControl::OnButtonNextClicked},
                                            Axes2UsedDirection::Right);
}

// Mirrors RegisterInputs: each listener is removed with the method and direction it was added
// with, so a change to one needs the same change to the other.
void PlayersGuideControl::UnregisterInputs() {
    if (lockInputActions || !input) return;
    input->AltGUI_LB.RemoveOnClickListener(this, &PlayersGuideControl::OnButtonPrevClicked);
    input->AltGUI_RB.RemoveOnClickListener(this, &PlayersGuideControl::OnButtonNextClicked);
    input->Joystick.RemoveOnStickClickListener({this, &PlayersGuideControl::OnButtonPrevClicked},
                                               Axes2UsedDirection::Left);
    input->Joystick.RemoveOnStickClickListener({this, &PlayersGuideControl::OnButtonNextClicked},
                                               Axes2UsedDirection::Right);
}

}
