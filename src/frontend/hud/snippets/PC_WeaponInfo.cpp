/*
 * Draws the clip of the current weapon as a row of pictures. They are cloned from a template once,
 * and later refreshes only switch, style and colour them. UpdateAmmoTypeUI handles a change of
 * weapon: which pictures are on, their sprite, scale and spacing. UpdateAmmoAmountUI colours the
 * same pictures by the rounds left. Both take the length of the row from VisibleBullets, so they
 * agree on which pictures are in use.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "frontend/hud/snippets/BaseSnippet.h"

namespace App {

using engine::Color, engine::Ref;

/// How the row looks for one ammunition icon.
struct BulletDisplayer {
    ENGINE_RECORD(BulletDisplayer)
    std::string BulletItem;           ///< the name of the icon
    engine::Vector2 BulletSpriteSize; ///< scale of a bullet
    engine::Vector2 LayoutGroupSpacing;
    int XOffset = 0;           ///< right padding, canvas units
    float BulletLineWidth = 0; ///< canvas units
};

struct AmmoAmountDisplayer {
    ENGINE_RECORD(AmmoAmountDisplayer)
    int MaxMagSize = 30;       ///< larger clips are scaled down to this many bullets
    // Compared with the bullets shown, not the rounds: at 30 percent a row of 30 turns to the low
    // colour at 9 bullets.
    float LowAmmoPercent = 30; ///< 0..100
    Ref<engine::GridLayoutGroup> BulletsLayoutGroup;
    Ref<engine::Image> BulletTemplateImg;
    Color NormalBulletColor{1, 1, 1, 1}, LowAmmoBulletColor{1, 0, 0, 1}, BulletConsumedColor{0, 0, 0, 1};
    engine::List<BulletDisplayer> BulletDisplayers;
    // Filled by OnInitialize with MaxMagSize clones, which is why it is not among the described
    // fields.
    engine::List<Ref<engine::Image>> BulletImages;
};

/// The clip as a row of bullets.
class PC_WeaponInfo final : public BaseSnippet {
    ENGINE_TYPE(PC_WeaponInfo)
private:
    void OnInitialize() override {
        AmmoAmountDisplayer& row = m_AmmoDisplayer;
        if (!row.BulletTemplateImg) return;
        for (int i = 0; i < row.MaxMagSize; ++i)
            row.BulletImages.Add(row.BulletTemplateImg->Sceneling()
                                     ->Clone(row.BulletsLayoutGroup->Sceneling())
                                     ->FindComponent<engine::Image>());
        // The template is not in BulletImages, so no later update would hide it.
        row.BulletTemplateImg->SetEnabled(false);
        m_BulletsLayoutGroupRct = row.BulletsLayoutGroup->FindComponent<engine::RectTransform>();
    }

    void OnRefresh(bool) override {
        const WeaponVars& weapon = vars->player.weapon;
        // A change of weapon runs both updates, while a shot only recolours the row.
        if (VarIsDirty(weapon.hasWeapon, weapon.name)) UpdateAmmoTypeUI(weapon);
        if (VarIsDirty(weapon.hasWeapon, weapon.name, weapon.ammo, weapon.ammoReserve)) UpdateAmmoAmountUI(weapon);
    }

    static bool UsesAmmo(const WeaponVars& weapon) { return weapon.hasWeapon.Value() && !weapon.isMeleeWeapon.Value(); }
    // With 30 pictures, a clip of 12 shows 12 and a clip of 100 shows 30. A negative size counts
    // as 0.
    int VisibleBullets(const WeaponVars& weapon) const {
        return std::clamp(weapon.clipSize.Value(), 0, m_AmmoDisplayer.BulletImages.Count());
    }

    void UpdateAmmoTypeUI(const WeaponVars& weapon) {
        const AmmoAmountDisplayer& row = m_AmmoDisplayer;
        // All go dark first, so that the early returns below leave an empty row instead of the
        // bullets of the last weapon.
        for (const auto& bullet : row.BulletImages) bullet->SetEnabled(false);
        if (!UsesAmmo(weapon)) return;
        const auto settings = SettingsManager::WeaponSettings()->Find(weapon.id.Value());
        if (!settings || !settings->AmmoSettings().AmmoIcon()) return;
        const auto& icon = settings->AmmoSettings().AmmoIcon();
        // The look is found by the name of the icon, and the first match wins. An icon without an
        // entry shows no bullets.
        const auto look = std::ranges::find(row.BulletDisplayers, icon->Name(), &BulletDisplayer::BulletItem);
        if (look == row.BulletDisplayers.end()) return;
        for (int i = 0; i < VisibleBullets(weapon); ++i) {
            const auto& bullet = row.BulletImages[i];
            bullet->SetSprite(icon);
            bullet->SetEnabled(true);
            bullet->Sceneling()->SetLocalScale({look->BulletSpriteSize.x, look->BulletSpriteSize.y, 1});
        }
        m_BulletsLayoutGroupRct->SetSizeDelta({look->BulletLineWidth, m_BulletsLayoutGroupRct->SizeDelta().y});
        row.BulletsLayoutGroup->SetSpacing(look->LayoutGroupSpacing);
        // Read, changed and written back, so that the other three sides keep their padding.
        engine::Vector4 padding = row.BulletsLayoutGroup->Padding();
        padding.z = float(look->XOffset);
        row.BulletsLayoutGroup->SetPadding(padding);
    }

    void UpdateAmmoAmountUI(const WeaponVars& weapon) {
        const AmmoAmountDisplayer& row = m_AmmoDisplayer;
        const int count = VisibleBullets(weapon);
        // A count of 0 has to leave here, before the division by it.
        if (!UsesAmmo(weapon) || count == 0) return;
        // A clip of 100 on 30 pictures makes about 3.33 rounds per bullet, so 50 rounds show as 15
        // bullets. The clamp holds ammo beyond the clip to a full row.
        const float roundsPerBullet = float(weapon.clipSize.Value()) / count;
        const int loaded = std::clamp(int(std::nearbyint(weapon.ammo.Value() / roundsPerBullet)), 0, count);
        const Color color = row.LowAmmoPercent / 100 * count >= loaded ? row.LowAmmoBulletColor : row.NormalBulletColor;
        // The row empties from its start: with 30 bullets and 9 loaded, 0 to 20 get the consumed
        // colour and 21 to 29 the other one.
        for (int i = 0; i < count; ++i)
            row.BulletImages[i]->SetColor(i < count - loaded ? row.BulletConsumedColor : color);
    }

    AmmoAmountDisplayer m_AmmoDisplayer;
    Ref<engine::RectTransform> m_BulletsLayoutGroupRct;
};

}

ENGINE_DESCRIBE(App::BulletDisplayer) {
    ENGINE_FIELD(BulletItem);
    ENGINE_FIELD(BulletSpriteSize);
    ENGINE_FIELD(LayoutGroupSpacing);
    ENGINE_FIELD(XOffset);
    ENGINE_FIELD(BulletLineWidth);
}
ENGINE_DESCRIBE(App::AmmoAmountDisplayer) {
    ENGINE_FIELD(MaxMagSize);
    ENGINE_FIELD(LowAmmoPercent);
    ENGINE_FIELD(BulletsLayoutGroup);
    ENGINE_FIELD(BulletTemplateImg);
    ENGINE_FIELD(NormalBulletColor);
    ENGINE_FIELD(LowAmmoBulletColor);
    ENGINE_FIELD(BulletConsumedColor);
    ENGINE_FIELD(BulletDisplayers);
}
ENGINE_DESCRIBE(App::PC_WeaponInfo) { ENGINE_FIELD(m_AmmoDisplayer); }
