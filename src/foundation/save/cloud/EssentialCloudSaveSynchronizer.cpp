/*
 * Moves the save slots between the device and the cloud and decides when one side may overwrite
 * the other. Reading fills `m_LoadedCloudData` and has `CloudSaveSlots` build its copy.
 * `ResolveCloudData` then finds both sides in agreement, fills an empty cloud, or asks the player,
 * whose answer arrives in `OnCloudResolveType`. `SaveCloudData` refuses to upload until the cloud
 * has been read, and while an answer is owed it lets only a call for the settings slot through.
 */
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/contexts/CloudSaveResolverViewContext.h"
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "foundation/save/cloud/EssentialOnLoadSynchronizer.h"
#include "foundation/save/cloud/ICloudDataSynchronizer.h"

namespace App {

using engine::Cloud;

namespace {

/// Each group of saves has a key of the cloud. Uploads end within the call, so nothing can change under them.
class EssentialCloudSaveSynchronizer final : public engine::Object, public ICloudDataSynchronizer {
public:
    explicit EssentialCloudSaveSynchronizer(SaveEntities& saveEntities)
        : m_SaveEntities(saveEntities),
          m_EssentialOnLoadSynchronizer(DontDestroyOnLoadManager::GetComponent<EssentialOnLoadSynchronizer>()) {}

    App::CloudSaveSlots& CloudSaveSlots() override { return m_CloudSave; }
    void Initialize() override;
    void Deinitialize() override;
    void Synchronize() override { Cloud::Synchronize(); }
    std::future<void> LoadAllAndDeserializeCloudDataAsync() override;
    SettingsSlot* GetCloudSettingsSlot() override;
    bool SaveCloudData(bool isForce, bool isInitSaveTime, SlotType slotType) override;
    // `Default` stands for all slots, so the caller's slot type does not narrow this one. The work
    // is done when it returns.
    bool SaveCloudDataAsync(bool isForce, bool isInitSaveTime, SlotType) override {
        return SaveCloudData(isForce, isInitSaveTime, SlotType::Default);
    }
    void ResolveCloudData() override;
    void SetIsDirty() override { m_IsDirty = true; }
    void CancelWaitingForConfirmResolver() override { m_IsWaitingForConfirmResolver = false; }
    bool IsInitialized() const override { return m_IsInitialized; }
    bool IsAvailableUser() const override {
        return Cloud::IsAvailable() && Cloud::User().account == engine::CloudUser::Account::Available;
    }
    bool IsWaitingForConfirmResolver() const override { return m_IsWaitingForConfirmResolver; }

private:
    void Load(SlotType slotType);
    engine::List<SlotBase*> FillRequiredSaveSlots(bool isForce, bool isInitSaveTime, SlotType slotType);
    void OnCloudResolveType(CloudResolveType result);

    SaveEntities& m_SaveEntities;
    engine::Map<std::string, std::string> m_LoadedCloudData; ///< by key
    bool m_IsDirty = false;                                  ///< something was saved since the last upload
    bool m_IsCloudDataLoaded = false;                        ///< uploads wait for it
    App::CloudSaveSlots m_CloudSave;
    engine::Ref<EssentialOnLoadSynchronizer> m_EssentialOnLoadSynchronizer;
    bool m_IsInitialized = false;
    bool m_IsWaitingForConfirmResolver = false;
    bool m_IsUnanswered = false; ///< until the player says which side is right, the cloud keeps its own
};

void EssentialCloudSaveSynchronizer::Initialize() {
    if (!m_EssentialOnLoadSynchronizer) return;
    m_EssentialOnLoadSynchronizer->Initialize();
    m_IsInitialized = true;
}

void EssentialCloudSaveSynchronizer::Deinitialize() {
    if (m_EssentialOnLoadSynchronizer) m_EssentialOnLoadSynchronizer->Deinitialize();
    m_IsInitialized = false;
}

// --- Reading

void EssentialCloudSaveSynchronizer::Load(SlotType slotType) {
    const std::string key = GetSlotName(slotType);
    if (const std::string text = Cloud::Text(key); !text.empty()) m_LoadedCloudData.Set(key, text);
}

std::future<void> EssentialCloudSaveSynchronizer::LoadAllAndDeserializeCloudDataAsync() {
    std::promise<void> done;
    for (const auto& value : engine::EnumTypeOf<SlotType>().values) Load(SlotType(value.number));
    m_CloudSave.Deserialize(m_SaveEntities, m_LoadedCloudData);
    m_IsCloudDataLoaded = true;
    done.set_value();
    return done.get_future();
}

// Can be called ahead of the full reading: uploads stay locked, since `m_IsCloudDataLoaded` is not
// set here. The whole copy is rebuilt from the texts read so far, so what pointed into the former
// one is gone.
SettingsSlot* EssentialCloudSaveSynchronizer::GetCloudSettingsSlot() {
    Load(SlotType::Settings);
    m_CloudSave.Deserialize(m_SaveEntities, m_LoadedCloudData);
    return &m_CloudSave.SettingsSlot;
}

// --- Which side is right

void EssentialCloudSaveSynchronizer::ResolveCloudData() {
    const CloudInfoData* info = m_CloudSave.CloudInfoData.get();
    // Stamps of 500 on both sides are taken as agreement, and nobody is asked; 500 against 400
    // asks. Without data in the `CloudInfo` slot there is no stamp to compare, so the player is
    // asked as well.
    if (m_IsCloudDataLoaded && info &&
        (!m_CloudSave.CloudInfoSlot.HasData() || info->InfoLocal->SaveTimeStamp != info->InfoCloud->SaveTimeStamp)) {
        // Set before the message goes out, so that an answer given within the call is not
        // overwritten.
        m_IsWaitingForConfirmResolver = m_IsUnanswered = true;
        ServiceLocator::SendMessage(
            MessageID::Cloud::ShowCloudResolveView, this,
            std::make_shared<CloudSaveResolverViewContext>(
                &m_CloudSave, [self = engine::Ref<EssentialCloudSaveSynchronizer>(this)](CloudResolveType result) {
                    if (self) self->OnCloudResolveType(result); // the player may have turned the cloud off meanwhile
                }));
        return;
    }
    if (m_IsCloudDataLoaded) {
        if (!info) SaveCloudData(true, true, SlotType::Default);
        ServiceLocator::SendMessage(MessageID::Cloud::DataLoaded, this, !info);
    }
    ServiceLocator::SendMessage(MessageID::Cloud::ResolveDataCompleted, this);
}

void EssentialCloudSaveSynchronizer::OnCloudResolveType(CloudResolveType result) {
    m_IsUnanswered = false;
    m_CloudSave.CloudInfoData->SetCloudResolveType(result);
    // Recorded first, because each merge strikes its slot off again; a slot not loaded yet keeps
    // its item and is merged later by that choice.
    m_SaveEntities.MergeCloudInfoSaveEntity.InitAndSave(result, m_CloudSave);
    bool isMerged = true;
    // `&=` still makes the call after a failure, so one bad slot does not keep the others from
    // being merged.
    for (const SlotBase* slot : m_CloudSave.Slots) isMerged &= slot->MergeCloudData(m_SaveEntities, m_CloudSave, false);
    // After a failure the cloud keeps what it has, and the player is asked again at the next start.
    m_IsUnanswered = !isMerged;
    // A failed merge skips the upload. Otherwise everything loaded goes up with a new stamp that
    // is then equal on both sides, which spares the question next time.
    isMerged = isMerged && SaveCloudData(true, true, SlotType::Default);
    ServiceLocator::SendMessage(MessageID::Cloud::DataLoaded, this, isMerged);
    ServiceLocator::SendMessage(MessageID::Cloud::ResolveDataCompleted, this, false);
    m_IsWaitingForConfirmResolver = false;
}

// --- Writing

engine::List<SlotBase*> EssentialCloudSaveSynchronizer::FillRequiredSaveSlots(bool isForce, bool isInitSaveTime,
                                                                              SlotType slotType) {
    engine::List<SlotBase*> required;
    for (SlotBase* slot : m_CloudSave.Slots) {
        const bool isMeant =
            slot != &m_CloudSave.CloudInfoSlot && (slotType == SlotType::Default || slotType == slot->SlotType());
        // `Serialize` uses the entities unchecked, so slots that are not loaded are passed over
        // even when forced.
        if (isMeant && slot->IsLoaded(m_SaveEntities) && (isForce || slot->IsDirty(m_SaveEntities))) required.Add(slot);
    }
    // The stamp travels only in company: alone it would claim a newer save without any progress
    // behind it.
    if (!required.IsEmpty() && isInitSaveTime) required.Add(&m_CloudSave.CloudInfoSlot);
    return required;
}

bool EssentialCloudSaveSynchronizer::SaveCloudData(bool isForce, bool isInitSaveTime, SlotType slotType) {
    if ((!isForce && !m_IsDirty) || !m_IsCloudDataLoaded || (m_IsUnanswered && slotType != SlotType::Settings))
        return false;
    try {
        const auto required = FillRequiredSaveSlots(isForce, isInitSaveTime, slotType);
        // The new stamp has to be in place before `Serialize` reads the stored values.
        if (!required.IsEmpty() && isInitSaveTime) m_SaveEntities.CloudInfoSaveEntity.InitAndSave();
        engine::Map<std::string, std::string> texts;
        // All texts are finished before the first is handed over, so a slot that throws here
        // leaves the cloud as it was.
        for (const SlotBase* slot : required) texts.Set(GetSlotName(slot->SlotType()), slot->Serialize(m_SaveEntities));
        for (const auto& [key, text] : texts) Cloud::SetText(key, text);
        if (!texts.IsEmpty()) Cloud::Synchronize();
        // Cleared only after the hand-over; an exception before it leaves the marks for the next
        // try.
        for (const SlotBase* slot : required) slot->DismissIsSaveDirty(m_SaveEntities);
        // Asked afresh, as a call for one slot can leave others dirty: after `Settings` alone, a
        // changed `Farming` keeps this true.
        m_IsDirty = m_CloudSave.Slots.Find(
            [&](const SlotBase* slot) { return slot != &m_CloudSave.CloudInfoSlot && slot->IsDirty(m_SaveEntities); });
        return true;
    } catch (const std::exception& error) {
        engine::Log::Error("Nothing went to the cloud: {0}", error.what());
        return false;
    }
}

}

// The result keeps a reference, so `saves` has to outlive it.
std::unique_ptr<ICloudDataSynchronizer> CreateCloudSynchronizer(SaveEntities& saves) {
    return std::make_unique<EssentialCloudSaveSynchronizer>(saves);
}

}
