/*
 * Holds the data by which one title's interface departs from the common one, and the components
 * that mark what may change. A config is a list of blocks, and a block pairs a selector with the
 * customizations it owns. A CustomizableElement carries an id, groups and a variant, the same
 * kinds of values that selector parts and variant options hold. AbstractTitleGuiConfig leaves
 * partials and global settings to its subclass, and TitleGuiConfig answers from its own fields.
 */
#pragma once
#include "engine/assets/Asset.h"
#include "foundation/gui/customization/Customizations.h"

namespace App {

enum class SelectorPartType : int32_t { Id, Group, Version };

/// An element matches a selector when it matches each of its parts.
struct SelectorPartDefinition {
    ENGINE_RECORD(SelectorPartDefinition)
    SelectorPartType type = SelectorPartType::Id;
    int32_t elementId = 0;
    std::string group, version;

    SelectorPartDefinition() = default;
    // Explicit, so a bare number does not turn into a part unnoticed; `type` keeps its default,
    // Id.
    explicit SelectorPartDefinition(int32_t elementId) : elementId(elementId) {}
    SelectorPartDefinition Clone() const { return *this; }
    bool IsValid() const;
};

/// Changes what a selector finds.
struct CustomizationBlock {
    ENGINE_RECORD(CustomizationBlock)
    engine::List<SelectorPartDefinition> selector{SelectorPartDefinition(0)};
    // The block owns these; an entry may be null and is skipped by the search below.
    engine::List<std::unique_ptr<AbstractCustomization>> customizations;
    bool keepEvenEmpty = false;
    std::string objectNameWhenCreated;
    int64_t createdAt = 0; ///< ticks

    /// The first of exactly this class; nothing without one.
    template <class T>
    T* TryGetCustomization() {
        // Type descriptors are compared by address, so an object of a class derived from T is
        // passed over and the static_cast meets exactly a T.
        for (const auto& customization : customizations)
            if (customization && &customization->DescribedType() == &T::StaticType())
                return static_cast<T*>(customization.get());
        return nullptr;
    }
};

struct VariantsOptionDefinition {
    ENGINE_RECORD(VariantsOptionDefinition)
    std::string group, letter;
    VariantsOptionDefinition() = default;
    VariantsOptionDefinition(std::string group, std::string letter)
        : group(std::move(group)), letter(std::move(letter)) {}
};

/// How one title's interface differs from the common one.
class AbstractTitleGuiConfig : public engine::Asset {
    ENGINE_TYPE(AbstractTitleGuiConfig)
public:
    engine::List<CustomizationBlock> blocks;
    engine::List<VariantsOptionDefinition> variants;

    virtual engine::List<engine::Held<AbstractTitleGuiConfig>> GetPartials() const = 0;
    virtual const GlobalCustomization& GetGlobalCustomization() const = 0;
    virtual std::unique_ptr<GlobalCustomization> CreateGlobalCustomization() const = 0;
    // `newSize` must not be negative, since the cast would turn -1 into the largest size_t.
    void ResizeBlocks(int newSize) { blocks.Resize(size_t(newSize)); }
};

class TitleGuiConfig final : public AbstractTitleGuiConfig {
    ENGINE_TYPE(TitleGuiConfig)
public:
    // Filled from the start, because GetGlobalCustomization dereferences it without a check; it
    // must not become null.
    std::unique_ptr<GlobalCustomization> globalCustomization = std::make_unique<GlobalCustomization>();
    engine::List<engine::Held<TitleGuiConfig>> partials; ///< shared by several titles

    engine::List<engine::Held<AbstractTitleGuiConfig>> GetPartials() const override;
    const GlobalCustomization& GetGlobalCustomization() const override { return *globalCustomization; }
    std::unique_ptr<GlobalCustomization> CreateGlobalCustomization() const override {
        return std::make_unique<GlobalCustomization>();
    }
};

/// An element that titles may change.
class CustomizableElement final : public engine::Component {
    ENGINE_TYPE(CustomizableElement)
public:
    int32_t elementId = 0;
    engine::List<std::string> groups;
    bool isVariant = false;
    std::string variantGroup, variantLetter;
};

/// The top of an interface that was made from these configurations.
class GuiRoot final : public engine::Component {
    ENGINE_TYPE(GuiRoot)
};

class GuiCustomizationConfigsContainer final : public engine::Component {
    ENGINE_TYPE(GuiCustomizationConfigsContainer)
public:
    engine::Held<AbstractTitleGuiConfig> baseTitleConfig;
    engine::List<engine::Held<AbstractTitleGuiConfig>> titleConfigs, partialConfigs;
};

class CustomizationPlayModeAwaker final : public engine::Component {
    ENGINE_TYPE(CustomizationPlayModeAwaker)
public:
    static std::function<void()> OnAwake;

private:
    void OnObjectCreated() override {
        // An empty std::function throws when it is called, so nothing happens until a hook is set.
        if (OnAwake) OnAwake();
    }
};

}
