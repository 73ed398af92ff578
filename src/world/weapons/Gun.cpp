/*
 * Plays one clip through an audio source each time `Fire` is called, which is also registered as
 * an operation under that name. The source is looked up on creation, so `Fire` must not come
 * earlier.
 */
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/records/GunType.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

namespace App {

/// A gun model that only makes a sound.
class Gun final : public engine::Component {
    ENGINE_TYPE(Gun)
public:
    void Fire() {
        audioSource->SetClip(fireClip);
        // Without a clip the shot is silent.
        if (fireClip) audioSource->PlayOneShot(fireClip);
    }

private:
    void OnObjectCreated() override { audioSource = GetComponentSafe<engine::AudioSource>(this); }

    GunType gunType = GunType::Unknown;
    engine::Held<engine::AudioClip> fireClip;
    engine::Ref<engine::AudioSource> audioSource;
};

}

ENGINE_DESCRIBE(App::Gun) {
    ENGINE_FIELD(gunType);
    ENGINE_FIELD(fireClip);
    type.Operation("Fire", &Gun::Fire);
}
