/*
 * Lets polling code ask how the cloud's user change and synchronization went, without handling
 * events itself. The interface holds the questions, and the component answers them from optionals
 * that its event handlers fill. An empty optional means no answer has come yet, so a success query
 * is false both before the answer and after a failure. Read the matching Completed query first to
 * tell the two apart.
 */
#pragma once
#include "engine/platform/Cloud.h"
#include "engine/scene/Component.h"

namespace App {

/// What the loading screen wants to know of the cloud.
class IOnLoadCloudSynchronizer {
public:
    virtual ~IOnLoadCloudSynchronizer() = default;
    virtual bool IsSynchronizeOnLoad() const = 0;
    virtual bool IsChangeUserCompleted() const = 0;
    virtual bool IsChangeUserSuccess() const = 0;
    virtual bool IsSynchronizeCompleted() const = 0;
    virtual bool IsSynchronizeSuccess() const = 0;
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;
    /// Forgets all answers so far.
    virtual void ResetState() = 0;
};

/// Remembers the cloud's news across scene changes.
class EssentialOnLoadSynchronizer final : public engine::Component, public IOnLoadCloudSynchronizer {
    ENGINE_TYPE(EssentialOnLoadSynchronizer)
public:
    bool IsSynchronizeOnLoad() const override { return true; }
    bool IsChangeUserCompleted() const override { return m_User.has_value(); }
    bool IsChangeUserSuccess() const override {
        // The left side guards the dereference. A stored user with any other account state counts
        // as completed but not as a success.
        return m_User && m_User->account == engine::CloudUser::Account::Available;
    }
    bool IsSynchronizeCompleted() const override { return m_SynchronizeResult.has_value(); }
    bool IsSynchronizeSuccess() const override { return m_SynchronizeResult.value_or(false); }
    void Initialize() override;
    void Deinitialize() override;
    void ResetState() override;

private:
    void OnObjectCreated() override;
    void OnUserChange(engine::CloudUser user, std::string error);
    void OnSynchronizeComplete(bool isSuccess) { m_SynchronizeResult = isSuccess; }
    void OnSavedDataChange(engine::Cloud::Change reason, std::vector<std::string> keys) {
        m_SavedDataChange.emplace(reason, std::move(keys));
    }

    static engine::Ref<EssentialOnLoadSynchronizer> m_Instance;
    bool m_IsInitialized = false;
    // Three states: empty while waiting, then true or false; a later event overwrites the earlier
    // result.
    std::optional<bool> m_SynchronizeResult;
    std::optional<engine::CloudUser> m_User;
    std::string m_UserChangeError;
    std::optional<std::pair<engine::Cloud::Change, std::vector<std::string>>> m_SavedDataChange;
};

}
