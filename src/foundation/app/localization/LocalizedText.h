#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace App {

/// Shows the text of an id on the text element beside it; with the id 0 that element's own text.
class LocalizedText final : public engine::Component {
    ENGINE_TYPE(LocalizedText)
public:
    int TextID() const { return m_TextID; }
    void SetTextID(int textID) { m_TextID = textID; }
    void SetIsUpperCase(bool isUpperCase) { m_IsUpperCase = isUpperCase; }
    /// What stands for {0}; an empty value leaves the text as it is. Shown with the next update.
    void SetDisplayTextValue(std::string value) { m_DisplayTextValue = std::move(value); }

    void GetDisplayTextUpdate();
    void ReloadText() { GetDisplayTextUpdate(); }
    /// After a change of language: on the screens and in the world.
    static void ReloadAll();
    /// Inactive ones too.
    static void ReloadAllBelow(const engine::Ref<engine::Sceneling>& root);
    void SetTextDirty() { m_DisplayText.clear(); }

private:
    void OnObjectCreated() override {
        if (!IsEnabled()) GetDisplayTextUpdate();
    } // once, even when it is off
    void OnObjectEnabled() override { GetDisplayTextUpdate(); }

    int m_TextID = 0;
    bool m_IsUpperCase = false;
    engine::Ref<engine::Text> tmpText; ///< found beside it when not set
    std::string m_DisplayText;         ///< shown last, before it was put into upper case
    std::string m_DisplayTextValue;
    std::string m_OwnText, m_ShownText; ///< the element's own text, kept while ours stands in its place
};

}
