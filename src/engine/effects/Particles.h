#pragma once
#include "engine/effects/EffectMaterial.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"

namespace engine {

/// A range sampled for each particle. Written in content as [low, high] or one number.
struct Between {
    float low = 0, high = 0;
    Between() = default;
    Between(float both) : low(both), high(both) {}
    Between(float low, float high) : low(low), high(high) {}
    float Pick() const;
};

template <>
struct CustomValue<Between> {
    static constexpr const char* name = "one number or two";
    static std::string ToText(const Between& between);
    static void FromText(Between& between, std::string_view json);
};

/// One system's particle collisions in one frame. Sent to the system's object, and to the object hit with the system's
/// object in `object`.
struct ParticleContact {
    struct Point {
        Vector3 position, normal, velocity;
    };
    Ref<engine::Sceneling> object;
    std::span<const Point> points; ///< for the length of the call
};

/// A particle system. All settings may be changed while it plays.
class Particles final : public Renderer {
    ENGINE_TYPE(Particles)
public:
    enum class Source : uint8_t {
        Point,
        Sphere,
        Hemisphere, ///< outwards; the half ball opens forward
        Cone,
        Circle,
        Box, ///< forward; a circle is perpendicular to that and emits outwards
        Mesh ///< from the vertices of a mesh, along its normals
    };
    enum class Facing : uint8_t {
        Camera,
        Along,
        Ground,
        Object
    }; ///< Along: stretched along its way; Object: across +z
    enum class AtEnd : uint8_t { Nothing, SwitchOff, Destroy };

    Particles() {
        SetFollowsBones();
        SetCastsShadows(false);
    }
    ~Particles() override;

    void Play(bool withChildren = true);
    /// Stops emitting; live particles remain unless cleared.
    void Stop(bool withChildren = true, bool clears = false);
    void Pause(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Emit(int count);
    /// Emits one particle at a world position, overriding the system's settings.
    void EmitAt(Vector3 position, Vector3 velocity, std::optional<float> size = {}, std::optional<Color> color = {},
                std::optional<float> lifetime = {});

    bool IsPlaying() const { return m_IsPlaying; }
    bool IsPaused() const { return m_IsPaused; }
    /// Emitting, or some particles are still alive.
    bool IsAlive(bool withChildren = true) const;
    int Count() const { return int(m_Particles.size()); }
    /// A live particle in world space; its id is stable.
    struct Flying {
        uint32_t number;
        Vector3 position;
    };
    void FindFlying(std::vector<Flying>& into) const;
    float PlayTime() const { return m_Time; }
    /// Raised when it has stopped and the last particle has died.
    Event<Ref<Particles>> Stopped;

    // Emission
    float m_Duration = 5; ///< seconds of emission per loop
    bool m_Loops = true;
    bool m_PlaysByItself = true;                        ///< at every activation of its object
    bool m_IsPrewarmed = false;                         ///< a looping system starts as if it had run for one loop
    float m_Delay = 0;                                  ///< seconds before the first
    float m_Rate = 10;                                  ///< a second
    float m_RatePerMetre = 0;                           ///< of its own movement
    float m_LeastSpeed = 0;                             ///< metres a second, for the rate per metre
    int m_Burst = 0;                                    ///< particles emitted at the start of each loop
    int m_Most = 1000;                                  ///< maximum of live particles
    Between m_Lifetime = 2, m_Speed = 3, m_Size = 0.3f; ///< seconds, metres per second, metres
    Between m_Rotation = {0, 360}, m_Spin = 0;          ///< degrees; degrees per second
    Color m_Color = Color::White, m_OtherColor = Color::White; ///< any between the two

    // Where from
    Source m_Source = Source::Cone;
    float m_Radius = 0.5f;
    float m_Thickness = 1; ///< 0: from the shell, 1: from the whole volume
    float m_Angle = 20;    ///< half angle of a cone, degrees
    Vector3 m_Box = Vector3::One;
    Ref<Renderer> m_Mesh; ///< a mesh or skinned renderer

    // Over lifetime
    bool m_IsLocal = false;    ///< simulated in local space
    bool m_IsUnscaled = false; ///< uses unscaled time
    float m_Gravity = 0;       ///< fraction of the world's
    float m_Drag = 0;          ///< fraction of the speed lost in a second
    Vector3 m_Wind;            ///< metres per second, added to all speeds
    float m_Turbulence = 0;    ///< metres a second
    float m_Orbit = 0;         ///< degrees per second about its object's forward axis
    float m_Pull = 0;          ///< metres per second towards its object
    Curve m_SizeOverLife;      ///< factor over 0..1; 1 when empty
    Gradient m_ColorOverLife;

    // Collisions with colliders
    bool m_Collides = false;
    LayerMask m_CollidesWith{LayerMask::Everything};
    float m_Bounce = 0.4f; ///< fraction of the speed kept
    float m_Spread = 0;    ///< fraction of the speed that goes on along the surface, to all sides
    float m_LostOnHit = 0; ///< fraction of the lifetime; 1 ends it
    AtEnd m_AtEnd = AtEnd::Nothing;

    // Rendering; a material on the renderer overrides the look
    EffectLook m_Look;
    Held<engine::Mesh> m_Shape; ///< draws tumbling copies of this mesh, about a metre across, instead of quads
    Facing m_Facing = Facing::Camera;
    float m_Stretch = 0.05f;       ///< Along: metres for each metre a second
    float m_MostWidth = 0;         ///< Along: share of the distance to the camera, so that near ones stay thin; 0: any
    int m_Columns = 1, m_Rows = 1; ///< cells of the texture sheet, played over the lifetime from the upper left

    Bounds LocalBounds() const override { return {}; }
    Bounds WorldBounds() const override { return m_Bounds; }
    void Collect(DrawList& list, const View& view) override;
    static void StepAll(float seconds, float unscaledSeconds);

private:
    struct Particle {
        Vector3 position, velocity;
        Color color;
        float age, lifetime, size, rotation, spin;
        uint32_t number;
    };
    struct Hit {
        Ref<engine::Sceneling> object;
        ParticleContact::Point point;
    };

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override;
    template <class F>
    void Each(bool withChildren, F&& call) const;
    void Join();
    void Step(float seconds);
    void Advance(float seconds);
    void Move(float seconds);
    void Collide(Particle& particle, Vector3 way);
    void Throw(int count, float seconds);
    void FindStart(Vector3& position, Vector3& direction) const;
    Vector3 Swing(Vector3 position, float seconds) const;
    void CollectMeshes(DrawList& list) const;
    void FindBounds();
    void TellHits();
    void End();

    std::vector<Particle> m_Particles;
    std::vector<Hit> m_Hits;
    Bounds m_Bounds;
    bool m_IsIn = false, m_IsPlaying = false, m_IsPaused = false, m_IsListed = false;
    float m_Time = 0;    ///< seconds since it was started, without the delay
    float m_Waiting = 0; ///< of the delay
    float m_Owed = 0;    ///< fractional particles carried to the next frame
    Vector3 m_LastPlace;
    bool m_IsFresh = false; ///< started, and has not emitted yet
    uint32_t m_Thrown = 0;  ///< so far
};

}
