#pragma once
#include "engine/assets/Asset.h"
#include "foundation/settings/Setting.h"

namespace App {

/// The base of every record of every catalogue.
class SettingsItem : public engine::Object {
    ENGINE_TYPE(SettingsItem)
public:
    const std::string& ID() const { return id; }
    void SetID(std::string value) { id = std::move(value); }
    bool IsDisabled() const { return isDisabled; } ///< only the catalogues that say so skip disabled records
    void SetIsDisabled(bool value) { isDisabled = value; }

private:
    std::string id;
    bool isDisabled = false;
};

class ISettingsAsset {
public:
    virtual ~ISettingsAsset() = default;
    /// Adds every record, in the asset's order.
    virtual void GetSettings(engine::List<engine::Ref<SettingsItem>>& into) = 0;
};

/// An authored list of records of one kind. Describe a catalogue with `DescribeItems(type)`.
template <class T>
class SettingsAsset : public engine::Asset, public ISettingsAsset {
public:
    engine::List<T>& Items() { return items; }
    const engine::List<T>& Items() const { return items; }
    /// The first record with this ID, to the letter; nothing when there is none. It logs nothing in either case.
    engine::Ref<T> Find(std::string_view id, [[maybe_unused]] bool isLogError = false) {
        return items.Find([&](const T& item) { return item.ID() == id; });
    }
    engine::Ref<T> operator[](std::string_view id) { return Find(id, true); }
    void GetSettings(engine::List<engine::Ref<SettingsItem>>& into) override {
        for (T& item : items) into.Add(&item);
    }

protected:
    template <class Catalogue>
    static void DescribeItems(engine::TypeBuilder<Catalogue>& type) {
        type.Field("items", &SettingsAsset::items);
    }

    engine::List<T> items;
};

}
