"""What a hit leaves on each surface: an effect that bursts along +z, and a mark."""

import fx
from confetti import confetti, wool

OUTPUT = 'templates/impacts'

SECONDS = 1.2
OUTWARDS = dict(Source="Cone", Angle=30, Radius=0.03)

SURFACES = {  # name: (layers, sounds, mark as (picture, size, colour), instances made in advance)
    "Concrete": (
        [
            fx.smoke(0.4, "concrete", 4, 0.7, Speed=[0.6, 2.5], **OUTWARDS),
            fx.debris(4, 4, size=0.05, seconds=0.6, Collides=False),
            fx.sparks(3, 5, seconds=0.2),
        ],
        ["blasts/concrete_1", "blasts/concrete_2"],
        ("hole", 0.2, (0.55, 0.55, 0.55, 1)),
        12,
    ),
    "Metal": (
        [
            fx.flash(0.6, seconds=0.08),
            fx.sparks(14, 5, size=0.03, seconds=0.4),
            fx.smoke(0.22, "steel", 2, 0.5, 0.5, **OUTWARDS),
        ],
        ["blasts/metal_1", "blasts/metal_2"],
        ("hole", 0.13, (0.8, 0.82, 0.86, 1)),
        8,
    ),
    "Body": (
        # Also seen across a street
        [fx.flash(0.5, seconds=0.08), *confetti(15, 3.2, 0.055, 0.7), wool(3, 1.6, 0.18)],
        ["blasts/flesh_1", "blasts/flesh_2"],
        None,
        8,
    ),
    "Foliage": (
        [
            fx.motes(
                0.15,
                "leaf",
                9,
                0.15,
                "leaf",
                0.85,
                OtherColor=fx.rgba("moss"),
                Speed=[1, 3],
                Drag=3,
                Wind=[0, -0.9, 0],
                Look=fx.look("leaf", lit=1),
            )
        ],
        ["blasts/foliage"],
        None,
        3,
    ),
    "Glass": (
        [
            fx.motes(0.05, "sky", 10, 0.09, "shard", 0.7, Source="Hemisphere", Speed=[1, 3.5], Gravity=1, Wind=None),
            fx.motes(0.2, "white", 3, 0.2, seconds=0.2),
        ],
        ["blasts/glass_1", "blasts/glass_2"],
        ("crack", 0.35, (0.95, 0.98, 1, 0.85)),
        3,
    ),
    "Water": (
        [
            fx.spray(18, 4, "steam", 0.07, 0.7, Angle=12),
            fx.smoke(0.4, "steam", 3, 0.6, 0.6, **OUTWARDS),
            fx.shock_ring(0.8, "steam", 0.9, Facing="Object"),
        ],
        ["splash_1", "splash_2"],
        None,
        3,
    ),
    "Dirt": (
        [
            fx.smoke(0.45, "wood", 4, 0.7, Speed=[0.6, 3], **OUTWARDS),
            fx.debris(6, 4, "bark", 0.06, seconds=0.7, Collides=False, Angle=25),
        ],
        ["blasts/dirt"],
        ("splat", 0.25, (0.25, 0.17, 0.12, 0.9)),
        3,
    ),
}


def impact(name, layers, sounds):
    """For the impact manager, and for the smart pooler too."""
    components = {
        "ImpactEffect": {"m_Lifetime": SECONDS, "m_Sounds": fx.clips(*sounds)},
        "AudioSource": fx.source(reach=60),
        **fx.pooled(SECONDS),
    }
    return fx.save(f"{OUTPUT}/{name}", "An impact.", fx.effect(*layers, components=components))


def mark(name, picture, size, color):
    values = {"_MainTex": fx.picture(picture), "_TintColor": color, "_Lit": 1}
    material = fx.write(
        f"{OUTPUT}/{name}_mark.material", "", {"shader": "Particle", "keywords": ["TINTED"], "values": values}
    )
    quad = {"m_Size": [size] * 3, "m_IsProjected": False, "m_Color": [1, 1, 1, 1], "m_Materials": [material]}
    fading = {"DecalEffect": {"m_AnimateShader": True, "m_ColorGradient": [[0, 1], [0.8, 1], [1, 0]]}}
    return fx.save(
        f"{OUTPUT}/{name}_mark",
        "A mark that fades.",
        fx.effect(fx.node("quad", {"Decal": quad}, rotation=(0, 180, 0)), components=fading),
    )


def main():
    records, effects = [], {}
    for surface, (layers, sounds, look, amount) in SURFACES.items():
        name = surface.lower()
        effects[name] = impact(name, layers, sounds)
        record = {"ImpactType": surface, "EffectBlueprintRef": effects[name], "PreCacheAmount": amount}
        records.append({**record, "DecalBlueprintRef": mark(name, *look)} if look else record)
    fx.write(
        "Settings/GameSettings.asset.d/impacts.json", "What shots leave on each surface.", {"ImpactEffects": records}
    )

    scheme = {f"{'blood' if name == 'body' else name}ImpactBlueprint": address for name, address in effects.items()}
    fx.write(
        f"{OUTPUT}/Scheme.asset",
        "",
        {"type": "ProjectileImpactScheme", **scheme, "glassImpactFxBlueprint": effects["glass"]},
    )

    impact(
        "laser",
        [fx.flash(0.9, "laser"), fx.sparks(12, 4, "laser", 0.04, 0.4), fx.smoke(0.3, count=2, seconds=0.7, alpha=0.5)],
        ["blasts/metal_2"],
    )
    impact("acid", [fx.spray(22, 3.5, "acid", 0.09, Angle=65), fx.smoke(0.6, "acid", 5, 0.85, 0.5)], ["blasts/hiss"])
    impact("holy", [fx.flash(1.6, "holy", 0.25), fx.motes(0.4, "holy", 12, seconds=0.8)], [])
    geyser = [
        fx.spray(130, 8, "steam", 0.3, 0.75, Angle=24, Radius=0.8),
        fx.smoke(1.8, "white", 22, 0.75, 0.9, Source="Cone", Angle=12, Speed=[2, 16]),
        fx.shock_ring(4.5, "white", 1, at=(0, 0, 0.25)),
    ]
    impact("big_splash", geyser, ["splash_3"])
    pooled = fx.effect(geyser, fx.sound("splash_3"), components=fx.pooled(2), up=True)
    fx.save("templates/explosions/splash", "Over a charge that goes off under water.", pooled)


if __name__ == "__main__":
    main()
