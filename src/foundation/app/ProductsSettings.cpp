/*
 * Describes the icon enumerations and records to the engine, and answers two questions about iOS
 * icons: whether a size value stands for given pixels, and which list belongs to a platform kind.
 * The tables repeat the names and numbers of the header by hand, so a change to an enumerator has
 * to be made in both places.
 */
#include "foundation/app/ProductsSettings.h"
#include "engine/core/Text.h"

ENGINE_DESCRIBE_ENUM(App::IconType) { type.values = {{"Round", 1}, {"Legacy", 2}, {"Adaptive", 3}}; }
// The first three names end in "px" and the others do not, just like the enumerators.
ENGINE_DESCRIBE_ENUM(App::IconSizeType) {
    type.values = {{"xxxhdpi_192x192px", 1}, {"xxhdpi_144x144px", 2}, {"xhdpi_96x96px", 3},
                   {"hdpi_72x72", 4},        {"mdpi_48x48", 5},       {"ldpi_36x36", 6}};
}
ENGINE_DESCRIBE_ENUM(App::IOSIconType) { type.values = {{"IPhone", 1}, {"IPad", 2}, {"AppStore", 3}}; }
ENGINE_DESCRIBE_ENUM(App::IOSPlatformIconKind) {
    type.values = {{"Application", 0}, {"Settings", 1}, {"Notification", 2}, {"Spotlight", 3}, {"Marketing", 4}};
}
// The numbers are no sizes: 50 belongs to 120x120. The pixels are found only in the names, which
// IsTargetSize reads.
ENGINE_DESCRIBE_ENUM(App::IOSIconSizeType) {
    type.values = {{"px_1024x1024", 10}, {"px_180x180", 20}, {"px_167x167", 30}, {"px_152x152", 40}, {"px_120x120", 50},
                   {"px_87x87", 60},     {"px_80x80", 70},   {"px_76x76", 80},   {"px_60x60", 90},   {"px_58x58", 100},
                   {"px_40x40", 110},    {"px_29x29", 120},  {"px_20x20", 130}};
}
ENGINE_DESCRIBE(App::IconSizeTypeSettings) {
    ENGINE_FIELD(iconSizeType);
    ENGINE_FIELD(icon);
}
ENGINE_DESCRIBE(App::IconTypeSettings) {
    ENGINE_FIELD(iconType);
    ENGINE_FIELD(iconSettings);
}
ENGINE_DESCRIBE(App::AndroidSettings) { ENGINE_FIELD(iconTypeSettings); }
ENGINE_DESCRIBE(App::IOSIconSizeTypeSettings) {
    ENGINE_FIELD(m_IconSizeType);
    ENGINE_FIELD(m_Icon);
}
ENGINE_DESCRIBE(App::IOSIconSettings) {
    ENGINE_FIELD(m_IOSIconType);
    ENGINE_FIELD(m_IOSIconSizeTypeSettings);
}
ENGINE_DESCRIBE(App::IOSSettings) {
    ENGINE_FIELD(m_ApplicationIcons);
    ENGINE_FIELD(m_SpotLightIcons);
    ENGINE_FIELD(m_SettingsIcons);
    ENGINE_FIELD(m_NotificationsIcons);
    ENGINE_FIELD(m_MarketingIcons);
}
ENGINE_DESCRIBE(App::ProductTitleSettings) {
    ENGINE_FIELD(gameTitle);
    ENGINE_FIELD(androidSettings);
    ENGINE_FIELD(iOSSettings);
}
ENGINE_DESCRIBE(App::ProductsSettings) { ENGINE_FIELD(productNameSettings); }

namespace App {

// Compares texts: 180 and 180 make "px_180x180", the name listed for 20. Another spelling in the
// table would therefore break the match. All listed sizes are square, so unequal sides match none
// of them.
bool IOSIconSizeTypeEX::IsTargetSize(IOSIconSizeType size, int width, int heigth) {
    return engine::EnumText(size) == engine::FormatFixed("px_{0}x{1}", width, heigth);
}

// The pointer leads into this object and is valid only as long as the object is.
const IOSSettings::Icons* IOSSettings::GetIcons(IOSPlatformIconKind kind) const {
    switch (kind) {
    case IOSPlatformIconKind::Application: return &m_ApplicationIcons;
    case IOSPlatformIconKind::Settings: return &m_SettingsIcons;
    case IOSPlatformIconKind::Notification: return &m_NotificationsIcons;
    case IOSPlatformIconKind::Spotlight: return &m_SpotLightIcons;
    case IOSPlatformIconKind::Marketing: return &m_MarketingIcons;
    }
    // Reached only by a number outside 0 to 4, such as one cast from an int.
    return nullptr;
}

}
