/*
 * Holds the data an interface editing tool works with: what refers to elements by selector, what
 * is folded, paged and scrolled, and which colours it draws with. A solver lists its references as
 * items and finds their targets through a provider. Colours and options are each written once as a
 * table, which is expanded here into members and again in the source file into descriptions, so
 * that the two cannot drift apart. DrawOptions gathers most of the small records into one asset.
 */
#pragma once
#include "engine/ui/Layout.h"
#include "foundation/gui/customization/TitleGuiConfig.h"
#include "foundation/records/SelectableClothesKindButton.h"

namespace App {

// What the tool that edits titles' interfaces keeps beside the configurations. The game does not look at it.

enum class SelectorNameStyle : int32_t { Raw, IdNamed, AllNamed };

// One reference as shown to the user: a label, the selector that finds the target, and the way to
// hand back another selector.
struct GuiReferenceItem {
    std::string name;
    engine::List<SelectorPartDefinition> selector;
    // Takes a complete selector, not a single part. An empty function throws when called, so test
    // it first where it may be unset.
    std::function<void(const engine::List<SelectorPartDefinition>&)> setSelectorCallback;
};

// Turns a selector into an object of the scene, which keeps solvers independent of how elements
// are looked up.
class IReferenceProvider {
public:
    virtual ~IReferenceProvider() = default;
    virtual engine::Ref<engine::Sceneling> GetTransform(const engine::List<SelectorPartDefinition>& selector) const = 0;
};

// Something that refers to elements by selector and can have those references filled in.
class IGuiReferencesSolver {
public:
    virtual ~IGuiReferencesSolver() = default;
    virtual engine::Ref<engine::Sceneling> transform() const = 0;
    // The provider comes with each call, so the same solver can be run against different sets of
    // elements.
    virtual void Solve(const IReferenceProvider& provider) = 0;
    virtual engine::List<GuiReferenceItem> GetReferenceItems() = 0;
};

// A mark without functions of its own. The virtual destructor makes it polymorphic, so a dynamic
// cast can ask an object for it.
class IRemovableGuiComponent {
public:
    virtual ~IRemovableGuiComponent() = default;
};

/// What the tool needs to find in the clothes shop.
class ClothesShopDependencies final : public engine::Component {
    ENGINE_TYPE(ClothesShopDependencies)
public:
    engine::List<engine::Ref<SelectableClothesKindButton>> selectableClothesKindButtons;
    engine::Ref<engine::VerticalLayoutGroup> categoryVerticalLayoutGroup, itemsVerticalLayoutGroupControl;
};

struct ElementMeta {
    ENGINE_RECORD(ElementMeta)
    int32_t instanceId = 0, index = 0;
    // A new entry starts with the flag set.
    bool fold = true;
    // The fields are plain values, so changes to the copy do not reach the original.
    ElementMeta Clone() const { return *this; }
};

// The shared shape of a keyed value. The concrete structs below give each value type a plain name
// under which it can be described.
template <class TValue>
struct CommonBakeMeta {
    int32_t key = 0;
    TValue value{};
};
struct BoolBakeMeta : CommonBakeMeta<bool> {
    ENGINE_RECORD(BoolBakeMeta)
};
struct IntBakeMeta : CommonBakeMeta<int32_t> {
    ENGINE_RECORD(IntBakeMeta)
};

// Metas under a text key, while each meta inside has a number as its key. Nothing here keeps keys
// unique.
template <class TMeta>
struct AbstractBakeMetaGroup {
    std::string key;
    engine::List<TMeta> metas;
    // Replaces the whole list; nothing is merged by key.
    void SetMetas(const engine::List<TMeta>& newMetas) { metas = newMetas; }
    const engine::List<TMeta>& GetMetas() const { return metas; }
};
struct BoolBakeMetaGroup : AbstractBakeMetaGroup<BoolBakeMeta> {
    ENGINE_RECORD(BoolBakeMetaGroup)
};
struct IntBakeMetaGroup : AbstractBakeMetaGroup<IntBakeMeta> {
    ENGINE_RECORD(IntBakeMetaGroup)
};

struct PaginationStates {
    ENGINE_RECORD(PaginationStates)
    int32_t startIndex = 0, perPage = 0;
};

#define APP_GUI_COLORS(X)                                     \
    X(secondLineBackground, 0.45f, 0.45f, 0.45f)              \
    X(selectedText, 1, 235 / 255.0f, 4 / 255.0f)              \
    X(notSelectedHierarchyText, 1, 1, 1)                      \
    X(selectedHierarchyText, 1, 235 / 255.0f, 4 / 255.0f)     \
    X(selectedHierarchyBackground, 0.75f, 0, 0.25f)           \
    X(selectedHierarchyParentBackground, 0.55f, 0.025f, 0.2f) \
    X(notSelectedHierarchyBackground, 0.3f, 0.05f, 0.1f)      \
    X(variantGroupText, 0.7f, 1, 1)                           \
    X(selectorText, 1, 235 / 255.0f, 4 / 255.0f)              \
    X(invalidSelectorText, 1, 0.5f, 0)                        \
    X(block, 0.3f, 0.3f, 1)                                   \
    X(blockButtonBackground, 0.4f, 0.4f, 1)                   \
    X(overridenInputBackground, 1, 0, 0.8f)                   \
    X(overridenPartialInputBackground, 0, 1, 0)               \
    X(overridenSecondLineInputBackground, 1, 0, 0.8f)         \
    X(linkBackground, 1, 0, 0.8f)                             \
    X(suppressingBackground, 1, 0, 0.8f)                      \
    X(referenceBlock, 0, 1, 1)                                \
    X(referenceItem, 0, 0, 0.7f)                              \
    X(referenceItemIcon, 0.4f, 0.5f, 0.6f)                    \
    X(validText, 0, 1, 0)                                     \
    X(invalidText, 1, 0, 0)                                   \
    X(elementIdBackground, 0, 0, 1)                           \
    X(variantBackground, 0.7f, 1, 1)                          \
    X(variantSecondLineBackground, 0.7f, 1, 1)

// Each row becomes a member with an alpha of 1. The macro is undefined afterwards because the
// source file gives the same name another meaning.
struct GuiColors {
    ENGINE_RECORD(GuiColors)
#define APP_COLOR(name, r, g, b) engine::Color name{r, g, b, 1};
    APP_GUI_COLORS(APP_COLOR)
#undef APP_COLOR
};

// Two full sets with the same initial colours; they differ only once the asset's data says so.
class EditorGuiSkins final : public engine::Asset {
    ENGINE_TYPE(EditorGuiSkins)
public:
    GuiColors darkSkinColors, lightSkinColors;
};

// Each row is type, name and initial value. An empty last place is allowed and gives the type's
// own default. A type with a comma outside parentheses, such as a map of two types, would be split
// into two arguments and needs an alias first.
#define APP_DRAW_OPTIONS(X)                                         \
    X(int32_t, HierarchyViewIndex, 0)                               \
    X(int32_t, CustomizationListViewIndex, 0)                       \
    X(int32_t, ParamsViewIndex, 0)                                  \
    X(int32_t, VariantsViewIndex, 0)                                \
    X(int32_t, ReferencesViewIndex, 0)                              \
    X(int32_t, BakingViewIndex, 0)                                  \
    X(bool, mapped, false)                                          \
    X(int32_t, titleIndex, 0)                                       \
    X(bool, lockBaseCustomization, false)                           \
    X(SelectorNameStyle, selectorNameStyle, SelectorNameStyle::Raw) \
    X(engine::List<ElementMeta>, elementMetas, )                    \
    X(bool, elementMetasAreFresh, true)                             \
    X(engine::Vector2, styleListScrollPosition, )                   \
    X(engine::Vector2, hierarchyScrollPosition, )                   \
    X(engine::Vector2, variantsScrollPosition, )                    \
    X(engine::Vector2, referencesScrollPosition, )                  \
    X(engine::Vector2, paramsScrollPosition, )                      \
    X(engine::Vector2, bakingScrollPosition, )                      \
    X(int32_t, selectedView, 0)                                     \
    X(PaginationStates, customizationBlockListPagination, )         \
    X(bool, bakeGroupsAreFresh, true)                               \
    X(engine::List<BoolBakeMetaGroup>, boolMetaGroups, )            \
    X(engine::List<IntBakeMetaGroup>, intMetaGroups, )              \
    X(engine::Held<EditorGuiSkins>, guiSkins, )

class DrawOptions final : public engine::Asset {
    ENGINE_TYPE(DrawOptions)
public:
// The row for titleIndex becomes int32_t titleIndex{0}, and one with an empty place, such as
// boolMetaGroups, ends in {}.
#define APP_OPTION(Type, name, initial) Type name{initial};
    APP_DRAW_OPTIONS(APP_OPTION)
#undef APP_OPTION
};

}
