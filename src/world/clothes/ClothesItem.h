#pragma once
#include "engine/scene/Component.h"
#include "world/clothes/IClothesItem.h"

namespace App {

class IRunningQuest;

/// A piece that is shown by activating its own object.
class SceneClothesItem : public engine::Component, public IClothesItem {
    ENGINE_TYPE(SceneClothesItem)
public:
    int Price() const override { return price; }
    int Order() const override { return order; }
    engine::Held<engine::Material> Material() const override { return material; }
    bool IsActiveItem() const override;
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    void SetActive(bool isActive, const engine::Ref<engine::Renderer>& renderer) override;
    void SetPrice(int newPrice) override { price = newPrice; }

private:
    int price = 0, order = 0;
    engine::Held<engine::Material> material; ///< may be missing
};

/// An ordinary piece: authored below a character, or the template of a catalogue entry.
class ClothesItem final : public SceneClothesItem {
    ENGINE_TYPE(ClothesItem)
public:
    /// An authored piece looks its entry up on first use.
    Entry Settings() override;
    const std::string& Id() const override { return tid; }
    App::ClothesKind ClothesKind() const override { return kind; }
    bool IsLocked() override;
    bool IsQuestItem() override;
    void Initialize(const Entry& settings, const engine::Ref<GameplayDirector>& director) override;

private:
    std::string settingsID; ///< may be empty
    std::string tid;
    App::ClothesKind kind{};

    Entry m_Settings;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<IRunningQuest> m_QuestManager; ///< missing in the menu
};

/// Belongs to a piece of another kind, and has no catalogue entry.
class ClothesItemPart final : public SceneClothesItem, public IClothesItemPart {
    ENGINE_TYPE(ClothesItemPart)
public:
    const std::string& Id() const override { return id; }
    App::ClothesKind ClothesKind() const override { return clothesKind; }
    App::ClothesKind ParentClothesKind() const override { return parentClothesKind; }
    // These throw.
    Entry Settings() override;
    void Initialize(const Entry&, const engine::Ref<GameplayDirector>&) override { Settings(); }

private:
    std::string id;
    App::ClothesKind parentClothesKind{}, clothesKind{};
};

}
