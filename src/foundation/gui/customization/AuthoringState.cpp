/*
 * Describes the editing tool's records and assets field by field under their own names. The long
 * lists come from the tables in the header, so an entry added there is described here without
 * further work.
 */
#include "foundation/gui/customization/AuthoringState.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::SelectorNameStyle) { type.values = {{"Raw", 0}, {"IdNamed", 1}, {"AllNamed", 2}}; }
ENGINE_DESCRIBE(App::ElementMeta) {
    ENGINE_FIELD(instanceId);
    ENGINE_FIELD(index);
    ENGINE_FIELD(fold);
}
ENGINE_DESCRIBE(App::ClothesShopDependencies) {
    ENGINE_FIELD(selectableClothesKindButtons);
    ENGINE_FIELD(categoryVerticalLayoutGroup);
    ENGINE_FIELD(itemsVerticalLayoutGroupControl);
}
// For types with exactly two fields; the member names serve as the described names as well.
#define APP_PAIR(Name, first, second)       \
    ENGINE_DESCRIBE(App::Name) {            \
        type.Field(#first, &Name::first);   \
        type.Field(#second, &Name::second); \
    }
APP_PAIR(BoolBakeMeta, key, value)
APP_PAIR(IntBakeMeta, key, value)
APP_PAIR(BoolBakeMetaGroup, key, metas)
APP_PAIR(IntBakeMetaGroup, key, metas)
APP_PAIR(PaginationStates, startIndex, perPage)
APP_PAIR(EditorGuiSkins, darkSkinColors, lightSkinColors)
ENGINE_DESCRIBE(App::GuiColors){
// Only the name is used; the colour parts matter just to the header, where they become initial
// values.
#define APP_COLOR(name, r, g, b) type.Field(#name, &GuiColors::name);
    APP_GUI_COLORS(APP_COLOR)} ENGINE_DESCRIBE(App::DrawOptions) {
// Type and initial value are dropped here in the same way.
#define APP_OPTION(Type, name, initial) type.Field(#name, &DrawOptions::name);
    APP_DRAW_OPTIONS(APP_OPTION)
}
