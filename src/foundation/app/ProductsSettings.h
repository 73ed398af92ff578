/*
 * Holds the icon textures of the builds as nested records. The asset lists titles, each title has
 * an Android and an iOS part, and both lead through icon types to pairs of a size and a texture.
 * Android has a single list of icon types, iOS one for each platform kind. The lists are plain, so
 * finding an entry means walking through them, and nothing here keeps an entry from appearing
 * twice.
 */
#pragma once
#include "foundation/settings/GameTitle.h"
#include "foundation/util/data/SettingsBase.h"

namespace App {

// Starts at 1, so a plain 0 is none of these values.
enum class IconType : int32_t { Round = 1, Legacy = 2, Adaptive = 3 };
enum class IconSizeType : int32_t {
    xxxhdpi_192x192px = 1,
    xxhdpi_144x144px = 2,
    xhdpi_96x96px = 3,
    hdpi_72x72 = 4,
    mdpi_48x48 = 5,
    ldpi_36x36 = 6
};

// One texture for one Android size. The accessor has the name of the enumeration and hides it
// inside the struct, which is why the type is written with `App::`; the records below do the same.
struct IconSizeTypeSettings {
    ENGINE_RECORD(IconSizeTypeSettings)
    App::IconSizeType IconSizeType() const { return iconSizeType; }
    const engine::AssetLink<engine::Texture>& Icon() const { return icon; }

    App::IconSizeType iconSizeType = App::IconSizeType::xxxhdpi_192x192px;
    engine::AssetLink<engine::Texture> icon;
};

// The sizes of one Android icon type. An empty list means that the type has no textures.
struct IconTypeSettings {
    ENGINE_RECORD(IconTypeSettings)
    App::IconType IconType() const { return iconType; }
    const engine::List<IconSizeTypeSettings>& IconSettings() const { return iconSettings; }

    App::IconType iconType = App::IconType::Round;
    engine::List<IconSizeTypeSettings> iconSettings;
};

struct AndroidSettings : SettingsBase {
    ENGINE_RECORD(AndroidSettings)
    const engine::List<App::IconTypeSettings>& IconTypeSettings() const { return iconTypeSettings; }

    engine::List<App::IconTypeSettings> iconTypeSettings;
};

enum class IOSIconType : int32_t { IPhone = 1, IPad = 2, AppStore = 3 };
// Unlike the other enumerations here, this one starts at 0, so a zeroed value means Application.
// GetIcons has a case for each of them.
enum class IOSPlatformIconKind : int32_t {
    Application = 0,
    Settings = 1,
    Notification = 2,
    Spotlight = 3,
    Marketing = 4
};
// The names matter beyond this list: IsTargetSize compares them with a text made from width and
// height, so a new size has to keep the form "px_", width, "x", height.
enum class IOSIconSizeType : int32_t {
    px_1024x1024 = 10,
    px_180x180 = 20,
    px_167x167 = 30,
    px_152x152 = 40,
    px_120x120 = 50,
    px_87x87 = 60,
    px_80x80 = 70,
    px_76x76 = 80,
    px_60x60 = 90,
    px_58x58 = 100,
    px_40x40 = 110,
    px_29x29 = 120,
    px_20x20 = 130
};

struct IOSIconSizeTypeEX {
    static bool IsTargetSize(IOSIconSizeType size, int width, int heigth);
};

// The iOS counterpart of IconSizeTypeSettings, with sizes from its own enumeration.
struct IOSIconSizeTypeSettings {
    ENGINE_RECORD(IOSIconSizeTypeSettings)
    IOSIconSizeType IconSizeType() const { return m_IconSizeType; }
    const engine::AssetLink<engine::Texture>& Icon() const { return m_Icon; }

    IOSIconSizeType m_IconSizeType = IOSIconSizeType::px_1024x1024;
    engine::AssetLink<engine::Texture> m_Icon;
};

// The icons of one iOS icon type. The platform kind is not stored here: it follows from the list
// of IOSSettings that holds the record.
struct IOSIconSettings {
    ENGINE_RECORD(IOSIconSettings)
    App::IOSIconType IOSIconType() const { return m_IOSIconType; }
    const engine::List<App::IOSIconSizeTypeSettings>& IOSIconSizeTypeSettings() const {
        return m_IOSIconSizeTypeSettings;
    }

    App::IOSIconType m_IOSIconType = App::IOSIconType::IPhone;
    engine::List<App::IOSIconSizeTypeSettings> m_IOSIconSizeTypeSettings;
};

struct IOSSettings : SettingsBase {
    ENGINE_RECORD(IOSSettings)
    using Icons = engine::List<IOSIconSettings>;
    const Icons& ApplicationIcons() const { return m_ApplicationIcons; }
    const Icons& SpotLightIcons() const { return m_SpotLightIcons; }
    const Icons& SettingsIcons() const { return m_SettingsIcons; }
    const Icons& NotificationsIcons() const { return m_NotificationsIcons; }
    const Icons& MarketingIcons() const { return m_MarketingIcons; }
    /// Nothing for a kind that does not exist.
    const Icons* GetIcons(IOSPlatformIconKind kind) const;

    // A further list needs a value in IOSPlatformIconKind, a case in GetIcons and a field in the
    // description, or it cannot be reached by kind or filled from content.
    Icons m_ApplicationIcons, m_SpotLightIcons, m_SettingsIcons, m_NotificationsIcons, m_MarketingIcons;
};

// Everything for one title. Both platform parts are held by value, so they exist even when content
// leaves them empty.
struct ProductTitleSettings {
    ENGINE_RECORD(ProductTitleSettings)
    App::GameTitle GameTitle() const { return gameTitle; }
    const App::AndroidSettings& AndroidSettings() const { return androidSettings; }
    const App::IOSSettings& IOSSettings() const { return iOSSettings; }

    // Stays Unspecified until content names a title, so an unfinished entry does not pass for a
    // real one.
    App::GameTitle gameTitle = App::GameTitle::Unspecified;
    App::AndroidSettings androidSettings;
    App::IOSSettings iOSSettings;
};

/// The icons of every title on every platform, for the preparation of its build. The game itself reads none of it.
class ProductsSettings final : public engine::Asset {
    ENGINE_TYPE(ProductsSettings)
public:
    // Names the asset's own file, so moving that file means changing this text as well.
    static constexpr const char* SETTINGS_PATH =
        "Assets/Scripts/App/Util/ProductNameItems/Dataforms/ProductsSettings.asset";
    const engine::List<ProductTitleSettings>& ProductNameSettings() const { return productNameSettings; }

private:
    engine::List<ProductTitleSettings> productNameSettings;
};

}
