#pragma once
#include "foundation/save/EntityManagers.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/save/SaveRecords.h"

namespace App {

/// An activity's single record below the player's entity, loaded on first use.
template <class TSaveEntity, class TData>
class PlayerRecordEntity : public RecordSaveEntity<TSaveEntity, TData> {
public:
    using Manager = SaveEntityManagerBase<TSaveEntity>;
    using Maker = typename JoinedSave<Manager>::Maker;

    explicit PlayerRecordEntity(const SavePlace& place)
        : RecordSaveEntity<TSaveEntity, TData>(place.parentKey, true, place.onSaved) {}
    /// For the entity's `Maker`.
    static std::unique_ptr<Manager> Make(const SavePlace& place) {
        return std::make_unique<Manager>(std::make_unique<TSaveEntity>(place), place.listener);
    }
    TData& Data() { return this->m_Data; }
};

}
