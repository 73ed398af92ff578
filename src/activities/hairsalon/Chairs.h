/*
 * Models the salon's chairs and the managers that hand them out. A chair gives the places and
 * directions for customer, camera and barber and carries its own occupancy state; a manager reads
 * that state to offer free chairs. Finding a chair doesn't reserve it: the caller has to call
 * Occupy, and later Release.
 */
#pragma once
#include "activities/hairsalon/SalonPiece.h"
#include "foundation/util/extensions/CollectionExtensions.h"

namespace App::HairDresser {

enum class ChairState : uint8_t { Release = 0, Occupy = 1 };

/// Occupied from the moment a customer is sent to it until he has stood up again.
class ChairBase : public SalonPiece<> {
    ENGINE_TYPE(ChairBase)
public:
    uint8_t Id() const { return id; }
    engine::Vector3 StayPosition() const { return stayTransform->Position(); }
    engine::Vector3 SitPosition() const { return sitTransform->Position(); }
    /// Of unit length, or zero.
    engine::Vector3 SitDirection() const;
    engine::Vector3 CameraPosition() const { return cameraPosition->Position(); }
    // Opposite to the customer's direction, so the camera looks at his face: sitting towards {0,
    // 0, 1} gives {0, 0, -1}.
    engine::Vector3 CameraDirection() const { return -SitDirection(); }
    void Occupy() { State = ChairState::Occupy; }
    void Release() { State = ChairState::Release; }

    // The one record of occupancy; the managers keep no list of free chairs beside it.
    ChairState State = ChairState::Release;

private:
    uint8_t id = 0;
    engine::Ref<engine::Sceneling> stayTransform; ///< where a customer arrives, and stands up to
    engine::Ref<engine::Sceneling> sitTransform, cameraPosition;
    engine::Vector3 sittingDirection{0, 0, 1}; ///< in world space
};

class BarberChair final : public ChairBase {
    ENGINE_TYPE(BarberChair)
public:
    engine::Vector3 BarberPosition() const { return barberActionPosition->Position(); }
    // The barber faces the same way as the customer.
    engine::Vector3 BarberDirection() const { return SitDirection(); }

private:
    engine::Ref<engine::Sceneling> barberActionPosition;
};

class WaitingChair final : public ChairBase {
    ENGINE_TYPE(WaitingChair)
};

template <class TChair>
class ChairManagerBase : public SalonPiece<> {
public:
    // Frees every chair whoever sits there, so it belongs at the start of a round.
    void Restart() {
        for (const auto& chair : chairs) chair->Release();
    }
    void OnStartInitialize() override {
        Restart();
        SalonPiece::OnStartInitialize();
    }
    // Chairs that are inactive or disabled are passed over, since waiting for them could hold up
    // the start for good.
    bool IsChildsInitialized() const override {
        return !chairs.Find(
            [](const auto& chair) { return chair->IsActiveAndEnabled() && !chair->IsOnStartInitialized(); });
    }
    bool HasFreeChair() const { return chairs.Find(IsFree); }
    engine::List<engine::Ref<TChair>> GetFreeChairs() const {
        // The occupied chairs are removed from this local list; the manager's own stays whole.
        auto free = chairs;
        free.RemoveAll(std::not_fn(IsFree));
        return free;
    }
    // Two calls in a row may return the same chair unless it is occupied in between. HasFreeChair
    // tells beforehand whether there is one.
    engine::Ref<TChair> GetRandomFreeChair() const { return GetRandomElement(GetFreeChairs()); }
    engine::Ref<TChair> GetFreeChair() const { return GetRandomFreeChair(); }

protected:
    engine::List<engine::Ref<TChair>> chairs;

private:
    static bool IsFree(const engine::Ref<TChair>& chair) { return chair->State == ChairState::Release; }
};

class BarberChairManager final : public ChairManagerBase<BarberChair> {
    ENGINE_TYPE(BarberChairManager)
};
class WaitingChairManager final : public ChairManagerBase<WaitingChair> {
    ENGINE_TYPE(WaitingChairManager)
};

}
