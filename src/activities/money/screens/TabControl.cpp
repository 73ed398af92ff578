/*
 * Fills a tab with caption, mark and click handler, and may be called again for the same tab.
 */
#include "activities/money/screens/TabControl.h"

#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::TabControl) {
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_Caption);
    ENGINE_FIELD(m_Mark);
}

void App::TabControl::Show(std::string caption, bool isSelected, std::function<void()> onClick) {
    m_Caption->SetText(std::move(caption));
    m_Mark->SetActive(isSelected);
    // Without this, every further call would leave the older handlers on the click.
    m_Button->Clicked().Clear();
    m_Button->Clicked().Add(this, onClick);
}
