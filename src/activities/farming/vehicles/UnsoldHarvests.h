#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class CropTrailer;
class Field;
class GrownPlantSettingsItem;

/// Remembers each harvest from the cut to the silo. One whose trailer is gone is sold without the player, so neither
/// the next harvest nor the end of the game loses a load.
class UnsoldHarvests final : public engine::Component {
    ENGINE_TYPE(UnsoldHarvests)
public:
    static engine::Ref<UnsoldHarvests> Instance();

    /// `trailer` is there to take the crop of `field`.
    void Add(const engine::Ref<Field>& field, const GrownPlantSettingsItem& crop,
             const engine::Ref<CropTrailer>& trailer);
    void OnSold(const engine::Ref<CropTrailer>& trailer);

private:
    void OnFrame(float) override;
    bool IsAbandoned(const engine::Ref<Field>& field) const;
    void Sell(const engine::Ref<Field>& field);

    engine::Ref<Field> m_Field; ///< whose crop the trailer is for
    engine::Ref<CropTrailer> m_Trailer;
    DurationTimer m_Grace; ///< runs while a harvest has no trailer: another one may be on its way
};

}
