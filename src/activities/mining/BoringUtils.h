#pragma once
#include "activities/mining/BoringGameSettings.h"
#include "engine/core/Payload.h"
#include "engine/math/Vector.h"
#include "engine/scene/Sceneling.h"

namespace App {

class BoringGameSaveEntity;
class PlayerSaveEntity;

struct BoringUtils {
    static constexpr int MinerAgentType = 1; ///< index in the navigation settings

    static engine::Vector3 RandomUnitOnCircle(engine::Vector3 centre, float radius);
    static engine::Vector3 RandomUnitInCircle(engine::Vector3 centre, float radius);
    static bool HasEnoughMoney(int price);
    /// Whether a miner can stand there and no other has reserved it. Snaps `position` to the navigation mesh.
    static bool TestDestination(engine::Vector3& position);
    /// Seconds between two pick strokes at a speed rating.
    static float MinerWait(int speed);

    static const BoringGameSettings& Settings();
    // Of the running scene
    static BoringGameSaveEntity& Save();
    static PlayerSaveEntity& Wallet();
    static void ShowText(const engine::Payload& sender, int textID);

    /// Enables or disables every component of a class below an object.
    template <class T>
    static void ToggleAll(const engine::Ref<engine::Sceneling>& root, bool isEnabled) {
        engine::List<engine::Ref<T>> found;
        root->FindAllInChildren(found, true);
        for (const auto& component : found) component->SetEnabled(isEnabled);
    }
};

}
