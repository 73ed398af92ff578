/*
 * Wires a text and a plus and minus button to each tweakable number of the quality scheme. The
 * list TWEAKED_VALUES is expanded several times with a different TWEAKED, once for each job:
 * description, listeners, their removal, and display. A click changes the scheme in place and then
 * rewrites the texts.
 */
#include "frontend/devtools/QualitySchemeTweakerTool.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"

// The entry maxHumans, for instance, is described as maxHumans, maxHumansPlus and maxHumansMinus,
// so content has to use these names.
ENGINE_DESCRIBE(App::QualitySchemeTweakerTool) {
#define TWEAKED(text, part, field, step)                             \
    type.Field(#text, &QualitySchemeTweakerTool::text);              \
    type.Field(#text "Plus", &QualitySchemeTweakerTool::text##Plus); \
    type.Field(#text "Minus", &QualitySchemeTweakerTool::text##Minus);
    TWEAKED_VALUES(TWEAKED)
#undef TWEAKED
}

namespace App {

void QualitySchemeTweakerTool::OnFirstFrame() {
    m_qualitySchemeManager = ServiceLocator::Get<QualitySchemeManager>();
    m_humanSpawner = ServiceLocator::Get<HumanSpawner>();
    m_vehicleSpawner = ServiceLocator::Get<VehicleSpawner>();
    const auto change = [this](auto& value, int by) {
        // The step is cast to the field's own type and the result stops at zero: 5 with a step of
        // -10 gives 0, not -5.
        value = std::max(value + std::decay_t<decltype(value)>(by), std::decay_t<decltype(value)>());
        Refresh();
    };
// The lambdas copy `change`, a local that is gone once this method returns. part() is called at
// the click, so the step goes to the scheme that the manager returns then.
#define TWEAKED(text, part, field, step)                                           \
    AddClickListener(text##Plus, this, [=, this] { change(part().field, step); }); \
    AddClickListener(text##Minus, this, [=, this] { change(part().field, -step); });
    TWEAKED_VALUES(TWEAKED)
#undef TWEAKED
    ServiceLocator::SubscribeMessage(MessageID::GUI::GUICreated, this, &QualitySchemeTweakerTool::OnGuiCreated);
}

void QualitySchemeTweakerTool::OnObjectDestroyed() {
#define TWEAKED(text, part, field, step) \
    RemoveAllListeners(text##Plus);      \
    RemoveAllListeners(text##Minus);
    TWEAKED_VALUES(TWEAKED)
#undef TWEAKED
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::GUICreated, this, &QualitySchemeTweakerTool::OnGuiCreated);
}

void QualitySchemeTweakerTool::Refresh() {
#define TWEAKED(text, part, field, step) text->SetText(engine::FormatFixed("{0}", part().field));
    TWEAKED_VALUES(TWEAKED)
#undef TWEAKED
}

}
