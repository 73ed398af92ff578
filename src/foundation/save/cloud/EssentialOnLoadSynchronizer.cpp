/*
 * Subscribes one surviving component to the cloud's events and keeps the latest answer of each for
 * later polling. Creation claims the single instance, subscribes, then detaches the object from
 * its scene so that it outlives it. The handlers just overwrite stored values, which stay until
 * ResetState drops them.
 */
#include "foundation/save/cloud/EssentialOnLoadSynchronizer.h"
#include "engine/core/Describe.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"

ENGINE_DESCRIBE(App::EssentialOnLoadSynchronizer) {}

namespace App {

using engine::Cloud;

engine::Ref<EssentialOnLoadSynchronizer> EssentialOnLoadSynchronizer::m_Instance;

void EssentialOnLoadSynchronizer::OnObjectCreated() {
    // A later copy destroys its object before it subscribes, so only the first one records news.
    if (m_Instance) return Sceneling()->Destroy();
    m_Instance = this;
    Initialize();
    Sceneling()->SetParent({}); // its parent goes with its scene
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void EssentialOnLoadSynchronizer::Initialize() {
    Cloud::UserChanged().AddUnique(this, &EssentialOnLoadSynchronizer::OnUserChange);
    Cloud::Synchronized().AddUnique(this, &EssentialOnLoadSynchronizer::OnSynchronizeComplete);
    Cloud::TextsChanged().AddUnique(this, &EssentialOnLoadSynchronizer::OnSavedDataChange);
    m_IsInitialized = true;
}

void EssentialOnLoadSynchronizer::Deinitialize() {
    Cloud::UserChanged().RemoveAll(this);
    Cloud::Synchronized().RemoveAll(this);
    Cloud::TextsChanged().RemoveAll(this);
    m_IsInitialized = false;
}

void EssentialOnLoadSynchronizer::ResetState() {
    // Emptying the optionals makes the Completed queries answer false again; the subscriptions
    // stay in place.
    m_SynchronizeResult.reset();
    m_User.reset();
    m_UserChangeError.clear();
    m_SavedDataChange.reset();
}

void EssentialOnLoadSynchronizer::OnUserChange(engine::CloudUser user, std::string error) {
    m_User = std::move(user);
    m_UserChangeError = std::move(error);
}

}
