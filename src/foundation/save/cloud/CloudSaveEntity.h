#pragma once
#include "foundation/save/SaveEntity.h"

namespace App {

class CloudInfoSaveEntity;
class MergeCloudInfoSaveEntity;
class SaveEntities;
enum class SlotType : int32_t;

/// What becomes of progress that differs between the device and the cloud.
enum class CloudResolveType : int32_t { None = 0, Merge = 1, PreferCloud = 2, PreferLocal = 3 };

/// The player's answer, and what is known of both sides. The cloud's may be missing.
struct CloudInfoData {
    CloudResolveType m_ResolveType = CloudResolveType::None;
    CloudInfoSaveEntity* InfoLocal = nullptr;
    CloudInfoSaveEntity* InfoCloud = nullptr;
    MergeCloudInfoSaveEntity* MergeLocal = nullptr;
    MergeCloudInfoSaveEntity* MergeCloud = nullptr;
    std::optional<bool> IsCloudNewer; ///< for what is merged long after the answer: what the stamps said then

    CloudResolveType ResolveType() const { return m_ResolveType; }
    void SetCloudResolveType(CloudResolveType resolveType) { m_ResolveType = resolveType; }
};

/// An entity that is mirrored to the cloud.
class CloudSaveEntityBase : public AbstractSaveEntity {
public:
    using AbstractSaveEntity::AbstractSaveEntity;

    bool IsSaveDirty = false;                          ///< saved since it was uploaded last
    const App::CloudInfoData* CloudInfoData = nullptr; ///< while a merge runs

    CloudSaveEntityBase* CloudEntity() override { return this; }
    /// Of entities by id, the cloud gets only those that say something.
    virtual bool IsForCloud() const { return true; }

protected:
    void OnNotifyPropertySaved() override {
        IsSaveDirty = true;
        AbstractSaveEntity::OnNotifyPropertySaved();
    }
};

template <class TSaveEntity>
class CloudSaveEntity : public CloudSaveEntityBase {
public:
    using CloudSaveEntityBase::CloudSaveEntityBase;

    /// Without a cloud copy nothing happens.
    void MergeCloudData(TSaveEntity* cloudData, const App::CloudInfoData* cloudInfoData) {
        CloudInfoData = cloudInfoData;
        struct Merging {
            const App::CloudInfoData*& info;
            ~Merging() { info = nullptr; }
        } const merging{CloudInfoData};
        if (cloudData) OnCloudDataMerge(*cloudData);
    }
    /// Lists of entities below this one, within its own merge.
    template <class T>
    void MergeCloudData(engine::List<std::shared_ptr<T>>& localData, engine::List<std::shared_ptr<T>>& cloudData,
                        const std::function<bool(const T& local, const T& cloud)>& isEquals,
                        const std::function<std::shared_ptr<T>(const T& cloud, int index)>& createNewLocal = {},
                        bool isCreateWithAdd = false, bool isRemoveLocal = false);

protected:
    virtual void OnCloudDataMerge(TSaveEntity& cloudData) {
        if (!CloudInfoData) return;
        if (CloudInfoData->ResolveType() == CloudResolveType::Merge) OnCloudResolveType_Merge(cloudData);
        if (CloudInfoData->ResolveType() == CloudResolveType::PreferCloud) OnCloudResolveType_PreferCloud(cloudData);
    }
    virtual void OnCloudResolveType_Merge(TSaveEntity&) {}
    virtual void OnCloudResolveType_PreferCloud(TSaveEntity&) {}
};

struct MergeHelper {
    /// For entities that are loaded late: the cloud's copy still waits for them.
    static bool IsRequiredMerge(const SaveEntities& saveEntities, SlotType slotType);
    /// The cloud's value is to be taken: always when the player prefers it, in a merge when it was saved later.
    static bool IsCloudPreferred(const CloudInfoData* cloudData);
    template <class T>
    static T MergeValue(const T& local, const T& cloud, const CloudInfoData* cloudData) {
        return IsCloudPreferred(cloudData) ? cloud : local;
    }
    /// The whole of one side.
    template <class T>
    static engine::List<T> MergeArrayValue(const engine::List<T>& local, const engine::List<T>& cloud,
                                           const CloudInfoData* cloudData) {
        return MergeValue(local, cloud, cloudData);
    }
    /// Empty when the cloud has no such list.
    template <class T>
    static void PreferCloudData(engine::List<T>& localData, const engine::List<T>* cloudData) {
        localData = cloudData ? *cloudData : engine::List<T>();
    }

    /// Lists of entities. `PreferCloud` uses the cloud list up. `createNewLocal` (cloud item, index) may be left out.
    template <class T>
    static void MergeCloudData(engine::List<std::shared_ptr<T>>& localData, engine::List<std::shared_ptr<T>>& cloudData,
                               const std::function<bool(const T& local, const T& cloud)>& isEquals,
                               const CloudInfoData* cloudInfoData,
                               const std::function<std::shared_ptr<T>(const T& cloud, int index)>& createNewLocal = {},
                               bool isCreateWithAdd = false, bool isRemoveLocal = false) {
        if (!cloudInfoData) return;
        const auto partner = [&](const std::shared_ptr<T>& local) {
            return cloudData.Find(
                [&](const std::shared_ptr<T>& cloud) { return local && cloud && isEquals(*local, *cloud); });
        };
        if (cloudInfoData->ResolveType() == CloudResolveType::Merge) {
            for (const auto& local : localData)
                if (const auto* cloud = partner(local)) local->MergeCloudData(cloud->get(), cloudInfoData);
        } else if (cloudInfoData->ResolveType() == CloudResolveType::PreferCloud) {
            for (size_t i = localData.size(); i-- > 0;) {
                const auto* found = partner(localData[i]);
                if (found) {
                    const auto cloud = *found;
                    localData[i]->MergeCloudData(cloud.get(), cloudInfoData);
                    cloudData.Remove(cloud);
                } else if (isRemoveLocal)
                    localData.RemoveAt(i);
            }
            if (!createNewLocal) return;
            while (!cloudData.IsEmpty()) {
                const auto cloud = cloudData.Last();
                const auto local = createNewLocal(*cloud, cloudData.Count() - 1);
                local->MergeCloudData(cloud.get(), cloudInfoData);
                if (!isCreateWithAdd) localData.AddUnique(local);
                cloudData.Remove(cloud);
            }
        }
    }
};

template <class TSaveEntity>
template <class T>
void CloudSaveEntity<TSaveEntity>::MergeCloudData(
    engine::List<std::shared_ptr<T>>& localData, engine::List<std::shared_ptr<T>>& cloudData,
    const std::function<bool(const T& local, const T& cloud)>& isEquals,
    const std::function<std::shared_ptr<T>(const T& cloud, int index)>& createNewLocal, bool isCreateWithAdd,
    bool isRemoveLocal) {
    MergeHelper::MergeCloudData(localData, cloudData, isEquals, CloudInfoData, createNewLocal, isCreateWithAdd,
                                isRemoveLocal);
}

}
