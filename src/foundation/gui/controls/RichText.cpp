#include "foundation/gui/controls/RichText.h"

#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/scene/Sceneling.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::RichText) {
    ENGINE_FIELD(m_Growth);
    ENGINE_FIELD(m_Period);
}

namespace App {

void RichText::SetText(std::string_view text) {
    constexpr std::string_view Open = "<incr>", Close = "</incr>";
    m_IsGrowing = text.starts_with(Open) && text.ends_with(Close);
    if (m_IsGrowing) text = text.substr(Open.size(), text.size() - Open.size() - Close.size());
    FindComponent<engine::Text>()->SetText(std::string(text));
}

void RichText::OnFrame(float) {
    const float wave = m_IsGrowing ? float(std::sin(engine::Time::UnscaledNow() * 2 * std::numbers::pi / m_Period)) : 0;
    Sceneling()->SetLocalScale(engine::Vector3::One * (1 + m_Growth * wave));
}

}
