#pragma once
#include "engine/core/DateTime.h"
#include "engine/storage/Preferences.h"
#include "foundation/save/SaveProperties.h"
#include "foundation/save/cloud/CloudSaveEntity.h"

namespace App {

/// How a time is stored. The text has no zone: each value says which clock it belongs to.
enum class TimeEncoding : uint8_t {
    Compact,          ///< "yyyyMMddHHmmss", local clock
    InvariantGeneral, ///< "MM/dd/yyyy HH:mm:ss"
    LocalGeneral      ///< the general form, universal clock
};

struct TimeText {
    static std::string Write(engine::DateTime time, TimeEncoding encoding);
    /// Nothing when the text does not parse. The digits are taken as they stand, on `clock`.
    static std::optional<engine::DateTime> Read(std::string_view text, TimeEncoding encoding,
                                                engine::DateTime::Clock clock = engine::DateTime::Clock::Universal);
};

namespace detail {

/// Merges the cloud copy of a slot if it has been waiting for its entity to load.
void MergePendingCloudSlot(SaveEntities& saveEntities, SlotType slotType);
void DumpActivityValues(const std::string& entityKey, const std::string& settingsID, const std::string& values);
std::string DumpText(const AbstractSaveEntity& entity, const char* name);

}

/// What a value becomes when the cloud's progress is merged or preferred.
enum class MergeRule : uint8_t {
    Newer, ///< the cloud's, when the player prefers it or it was saved later
    Union, ///< loses nothing: a list gets what it lacks, and a flag stays set in a merge
    Local, ///< stays this device's
    Cloud  ///< the cloud's in any case
};

/// Values of an activity, of one of its authored items or of something that the player owns. The constructor of the
/// derived class names each value once with `Keep`; loading, saving, deleting, dumping and the cloud merge follow from
/// that.
template <class TSaveEntity>
class ActivitySaveEntity : public CloudSaveEntity<TSaveEntity> {
public:
    ActivitySaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction = {})
        : CloudSaveEntity<TSaveEntity>(parentKey, key, std::move(savedAction)), SettingsID(key) {}

    std::string SettingsID; ///< the last part of its key

    /// Of a root that its feature loads late: also applies a cloud copy that was waiting.
    void LoadLate(SaveEntities& saveEntities, SlotType slotType) {
        this->Load();
        detail::MergePendingCloudSlot(saveEntities, slotType);
    }
    bool IsChanged() const override {
        return this->m_IsChanged || std::ranges::any_of(m_Values, [](const Value& value) {
                   return value.property && value.property->IsChanged();
               });
    }
    void Dump() override {
        std::string values;
        for (const Value& value : m_Values) values += detail::DumpText(*this, value.name.c_str());
        detail::DumpActivityValues(this->EntityKey, SettingsID, values);
    }

protected:
    /// A bool, number, enum, string or list that is stored under `name`: a member, or what a function finds in the
    /// entity.
    template <class Member>
        requires std::invocable<Member, TSaveEntity&>
    void Keep(std::string name, Member member,
              std::remove_cvref_t<std::invoke_result_t<Member, TSaveEntity&>> defaultValue = {},
              MergeRule rule = MergeRule::Newer) {
        using T = decltype(defaultValue);
        using Stored = std::conditional_t<std::is_enum_v<T>, int, T>;
        std::invoke(member, Self()) = defaultValue;
        m_Values.push_back({name, [=, this] { std::invoke(member, Self()) = T(this->Get(name, Stored(defaultValue))); },
                            [=, this] { this->SaveParam(name, Stored(std::invoke(member, Self()))); },
                            [=, this](TSaveEntity& cloud) {
                                MergeKept(std::invoke(member, Self()), std::invoke(member, cloud), rule);
                            },
                            [=, this] { std::invoke(member, Self()) = SampleOf<T>(); }});
    }
    /// `fallback` gives the time when the text is missing or does not parse.
    template <class Member>
        requires std::is_invocable_r_v<engine::DateTime&, Member, TSaveEntity&>
    void Keep(std::string name, Member member, TimeEncoding encoding,
              engine::DateTime (*fallback)() = &engine::DateTime::UtcNow, MergeRule rule = MergeRule::Newer) {
        using Clock = engine::DateTime::Clock;
        const Clock clock = encoding == TimeEncoding::Compact ? Clock::Local : Clock::Universal;
        m_Values.push_back(
            {name,
             [=, this] {
                 std::invoke(member, Self()) =
                     TimeText::Read(this->GetString(name), encoding, clock).value_or(fallback());
             },
             [=, this] { this->SaveParam(name, TimeText::Write(std::invoke(member, Self()), encoding)); },
             [=, this](TSaveEntity& cloud) {
                 MergeKept(std::invoke(member, Self()), std::invoke(member, cloud), rule);
             },
             [=, this] { std::invoke(member, Self()) = engine::DateTime::Of(2001, 2, 3, 4, 5, 6, 0, clock); }});
    }
    /// A `SaveProperty` member, under its own name.
    template <std::derived_from<SavePropertyBase> T>
    void Keep(T TSaveEntity::* member, MergeRule rule = MergeRule::Newer) {
        T& property = Self().*member;
        m_Values.push_back({property.EntityKey, [&property] { property.Load(); }, [&property] { property.Save(); },
                            [=, this, &property](TSaveEntity& cloud) {
                                auto value = property.Value();
                                MergeKept(value, (cloud.*member).Value(), rule);
                                property.SetValue(value);
                            },
                            [&property] { property.SetValue(SampleOf<std::decay_t<decltype(property.Value())>>()); },
                            &property});
    }
    /// A value in a form of its own, which stays this device's.
    void Keep(std::string name, std::function<void()> load, std::function<void()> save) {
        m_Values.push_back({name, std::move(load), std::move(save), [](TSaveEntity&) {}, [] {}});
    }
    /// The same for a member that a newer cloud replaces.
    template <class T>
    void Keep(std::string name, T TSaveEntity::* member, std::function<void()> load, std::function<void()> save) {
        m_Values.push_back(
            {name, std::move(load), std::move(save),
             [=, this](TSaveEntity& cloud) { MergeKept(Self().*member, cloud.*member, MergeRule::Newer); }, [] {}});
    }

    void LoadData() override {
        for (const Value& value : m_Values) value.load();
    }
    void SaveData() override {
        for (const Value& value : m_Values) value.save();
    }
    void DeleteData() override {
        for (const Value& value : m_Values) value.property ? value.property->Delete() : this->DeleteParam(value.name);
    }
    void OnCreateMockData() override {
        for (const Value& value : m_Values) value.fill();
        this->NotifyChanged();
    }
    void OnCloudDataMerge(TSaveEntity& cloudData) override {
        if (cloudData.SettingsID == SettingsID) CloudSaveEntity<TSaveEntity>::OnCloudDataMerge(cloudData);
    }
    void OnCloudResolveType_Merge(TSaveEntity& cloudData) override { MergeCloudData_Internal(cloudData); }
    void OnCloudResolveType_PreferCloud(TSaveEntity& cloudData) override { MergeCloudData_Internal(cloudData); }
    /// Each value as its rule says.
    virtual void MergeCloudData_Internal(TSaveEntity& cloudData) {
        for (const Value& value : m_Values) value.merge(cloudData);
    }

private:
    struct Value {
        std::string name;
        std::function<void()> load, save;
        std::function<void(TSaveEntity& cloud)> merge;
        std::function<void()> fill; ///< with something that is no default
        SavePropertyBase* property = nullptr;
    };
    TSaveEntity& Self() { return static_cast<TSaveEntity&>(*this); }

    template <class T>
    void MergeKept(T& own, const T& cloud, MergeRule rule) {
        const T before = own;
        if (rule == MergeRule::Cloud) own = cloud;
        if (rule == MergeRule::Newer && MergeHelper::IsCloudPreferred(this->CloudInfoData)) own = cloud;
        if (rule == MergeRule::Union) {
            const bool isMerge = this->CloudInfoData->ResolveType() == CloudResolveType::Merge;
            if constexpr (std::is_same_v<T, bool>)
                own = cloud || (isMerge && own);
            else if constexpr (requires { own.AddUnique(cloud[0]); })
                for (const auto& item : cloud) own.AddUnique(item);
        }
        if (!(own == before)) this->NotifyChanged();
    }
    template <class T>
    static T SampleOf() {
        if constexpr (std::is_same_v<T, std::string>)
            return "sample";
        else if constexpr (std::is_same_v<T, engine::List<std::string>>)
            return {"one", "two"};
        else if constexpr (std::is_same_v<T, engine::List<int>>)
            return {1, 2};
        else
            return T(3);
    }

    std::vector<Value> m_Values;
};

/// The root of an activity with one child per authored item. It stays empty and unloaded until its feature calls
/// `LoadChildren`. `TChild` is constructed from (parent key, key, saved callback) and has a `SettingsID`.
template <class TSaveEntity, class TChild>
class ActivityListSaveEntity : public CloudSaveEntity<TSaveEntity> {
public:
    using CloudSaveEntity<TSaveEntity>::CloudSaveEntity;
    using Child = std::shared_ptr<TChild>;

    /// In the order of the authored items.
    const engine::List<Child>& Children() const { return m_Children; }
    Child FindChild(std::string_view settingsID) const {
        const Child* found = m_Children.Find([&](const Child& child) { return child->SettingsID == settingsID; });
        return found ? *found : nullptr;
    }
    /// Creates the children that are missing, loads all of them and applies a cloud copy that was waiting.
    void LoadChildren(const engine::List<std::string>& keys, SaveEntities& saveEntities, SlotType slotType) {
        for (const std::string& key : keys)
            if (!FindChild(key)) m_Children.Add(MakeChild(key));
        this->Load();
        detail::MergePendingCloudSlot(saveEntities, slotType);
    }
    bool CanLoad() const override { return !m_Children.IsEmpty(); }
    void Dump() override {
        for (const Child& child : m_Children) child->Dump();
    }

protected:
    void OnChildSavedAction() {
        this->IsSaveDirty = true;
        if (this->PropertySavedAction) this->PropertySavedAction();
    }
    void LoadData() override {
        for (const Child& child : m_Children) child->Load();
    }
    void SaveData() override {
        for (const Child& child : m_Children) child->Save();
    }
    void DeleteData() override {
        for (const Child& child : m_Children) child->Delete();
        this->Store().DeletePrefix(this->EntityKey + ">"); // also what its feature has not loaded in this run
        if (m_Children.IsEmpty()) this->SetIsLoaded(true); // nothing left to load; the cloud must know
    }
    void OnCloudResolveType_Merge(TSaveEntity& cloudData) override { MergeChildren(cloudData); }
    void OnCloudResolveType_PreferCloud(TSaveEntity& cloudData) override { MergeChildren(cloudData); }

    engine::List<Child> m_Children;

private:
    Child MakeChild(const std::string& key) {
        const PrefStoreExt::Scope scope(this->Store());
        return std::make_shared<TChild>(this->EntityKey, key, [this] { OnChildSavedAction(); });
    }
    /// No feature loads the cloud copy, so its children are read here, for the keys that this device knows.
    void MergeChildren(ActivityListSaveEntity& cloudData) {
        for (const Child& child : m_Children) {
            const Child cloud = cloudData.MakeChild(child->SettingsID);
            if (!cloud->IsStored()) continue;
            cloud->Load();
            child->MergeCloudData(cloud.get(), this->CloudInfoData);
        }
    }
};

}
