#pragma once

namespace engine {

/// Rendering quality settings; changes apply from the next frame.
struct Quality {
    enum class Shadows : uint8_t { Off, Hard, All };

    int level = 3; ///< 0..5, what the player chose; `SetLevel` fills in the rest
    int tier = 2;  ///< what the device can do: 0 weak, 1 middling, 2 strong
    Shadows shadows = Shadows::All;
    float shadowDistance = 45;   ///< metres up to which shadows are fine; coarser ones reach to the horizon
    int shadowResolution = 1024; ///< texels across the shadow map
    int antiAliasing = 0;        ///< samples: 0, 2, 4, 8
    float detailBias = 1;        ///< 2 keeps finer levels of detail twice as far
    float geometryScale = 1;     ///< below 1, objects count as smaller: coarser meshes, culled sooner
    float farScale = 1;          ///< of cameras' distances by layer
    int mipLimit = 0;            ///< finest mips left out
    int anisotropy = 1;          ///< 1..16
    float resolutionScale = 1;   ///< of the world, never of the canvas
    bool smoothsEdges = false;   ///< in the finished picture, which costs far less than samples
    bool hasImageEffects = true; ///< bloom and the like
    int frameRate = 0;           ///< frames per second, 0 as many as the screen shows

    int relief = 0; ///< steps below all this that hold the frame rate; see FrameRateKeeper

    static Quality& Current();
    static int MostRelief();
    /// The three that relief changes, as they are to be used.
    float ResolutionScale() const;
    float GeometryScale() const;
    bool SmoothsEdges() const;
    /// Sets everything that belongs to a level.
    static void SetLevel(int level);
};

}
