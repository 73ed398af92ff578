"""Explosions, and the effects that inflating weapons leave."""

import fx
from confetti import confetti, wool

OUTPUT = 'templates/explosions'

BLAST_SECONDS = 2.6
DISEASE = "Assets/templates/status/disease.blueprint.json"
FROZEN = "Assets/templates/status/frozen.blueprint.json"

save = fx.saver(OUTPUT)


def explosion(name, layers, sound, kind="Explosion", seconds=BLAST_SECONDS, **fields):
    """Inactive, so that it does not flash up while its pool makes it."""
    components = {kind: {"m_Lifetime": seconds, **fields}, "AudioSource": fx.source(f"blasts/{sound}", 200)}
    fx.save(
        f"{OUTPUT}/{name}",
        "Its weapon says how far it reaches.",
        fx.effect(*layers, components=components, active=False),
    )


def scorch(radius):
    """A mark that fades before the explosion ends."""
    values = {"_MainTex": fx.picture("scorch"), "_TintColor": [1, 1, 1, 1], "_Lit": 1}
    material = fx.write(
        f"{OUTPUT}/scorch.material", "", {"shader": "Particle", "keywords": ["TINTED"], "values": values}
    )
    mark = fx.decal(radius * 1.1)
    mark["components"]["Decal"]["m_Materials"] = [material]
    mark["components"]["EffectControl"] = {"m_IsVisible": False}
    mark["components"]["ColorFade"] = {
        "m_Property": "_TintColor",
        "m_StartLevel": 1,
        "m_FadeOutDelay": 5,
        "m_FadeOutSpeed": 0.5,
    }
    return mark


def frost(radius):
    return [
        fx.flash(radius * 1.6, "ice", 0.2),
        fx.debris(26, radius * 2, "ice", radius * 0.12, "Shard", up=True, Angle=75, materials=[fx.EMISSIVE]),
        fx.smoke(radius * 0.45, "steam", 10, 1.5, 0.6),
        fx.dust_ring(radius, "steam"),
        fx.motes(radius * 0.6, "white", 30, 0.3, "flake", 1.6, Wind=[0, -0.4, 0]),
        fx.shock_ring(radius, "ice", 0.5),
        fx.light("ice", 6, radius * 2.5, flash=0.5, at=(0, 1, 0)),
    ]


def blasts():
    for name, radius, sound in (
        ("small", 2.5, "explosion_1"),
        ("medium", 4.5, "explosion_2"),
        ("large", 7, "explosion_3"),
    ):
        explosion(name, [fx.blast(radius), scorch(radius)], sound, seconds=7, m_CanBreakTree=name != "small")
    explosion("plasma", [fx.blast(4, "plasma", "void"), scorch(4)], "explosion_1", seconds=7)
    explosion("freezing", frost(4), "freeze", "FreezingExplosion", m_StatusEffectRef=FROZEN)
    cloud = fx.smoke(
        2.6,
        "toxic",
        seconds=2,
        alpha=0.5,
        rate=14,
        Loops=False,
        Duration=5,
        Burst=8,
        Radius=2.2,
        Wind=[0, 0.15, 0],
        at=(0, 0.6, 0),
    )
    explosion(
        "gas",
        [cloud, fx.dust_ring(3, "toxic")],
        "hiss",
        "GasExplosion",
        7,
        m_IsPeriodic=True,
        m_Interval=0.5,
        m_StatusEffectBlueprint=DISEASE,
    )

    for name, radius in ("burst", 4.5), ("burst_small", 1.6):
        sound = fx.sound("blasts/explosion_2", radius * 40)
        save(
            name,
            "The look and sound of an explosion, without its damage.",
            fx.blast(radius),
            sound,
            components=fx.pooled(BLAST_SECONDS),
        )


def special_blasts():
    wave = {
        "Damage": 60,
        "Force": 60,
        "IsAllowedDetectFragmentablePart": True,
        "IsAllowedDetectVegetation": True,
    }
    save(
        "frost_wave",
        "An expanding blast of frost; its user sets it off.",
        frost(10),
        fx.sound("blasts/freeze", 120),
        components={"ProgressiveExplosion": wave},
    )


def inflations():
    tyre = save(
        "tyre_burst",
        "",
        fx.flash(2),
        fx.smoke(0.9, "steam"),
        fx.debris(8, 6, "ink", 0.18, up=True),
        fx.sound("blasts/explosion_1", 80),
        components=fx.pooled(3),
    )
    smoke = save("tyre_smoke", "", fx.smoke(0.45, rate=4, alpha=0.6), components={})
    car = {
        "sizeCurve": [[0, 0], [0.5, 0.45], [0.8, 0.35], [1.4, 0.9], [1.7, 0.8], [2.4, 1.4], [3, 1.8]],
        "explosionBlueprint": tyre,
        "smokeBlueprint": smoke,
        "targetMask": ["Default", "Impact", "Enemy"],
        "sounds": {"HumanImpacts": fx.clips("blasts/flesh_1", "blasts/flesh_2")},
    }
    save(
        "inflate_car",
        "Blows up a car's wheels.",
        components={"CarExplosion": car, "AudioSource": fx.source("blasts/pump_loop", 40, loops=True)},
    )

    # The effect stands 9 cm beside the neck's joint.
    neck = (0.09, 0.06, 0)
    gore = [
        *confetti(75, 5, 0.06, 1.6),
        wool(8, 3, 0.25),
        fx.node("trickle", None, *confetti(speed=1.5, size=0.04, name="drop", rate=15, Loops=False, Duration=3)),
    ]
    head = {
        "extraBlood": "#gore",
        "meshRenderer": "#stump/MeshRenderer",
        "audioHeadPumping": "#pumping",
        "headPulse": [[0, 0.5], [0.35, 1.5], [0.5, 1.2], [0.75, 1.7], [1, 0.5]],
    }
    save(
        "inflate_head",
        "Blows up somebody's head.",
        fx.node("gore", None, *gore, at=neck, up=True, active=False),
        fx.model("Assets/meshes/shots.glb#Stump", name="stump", at=neck),
        fx.sound("blasts/pump_loop", 25, loops=True, name="pumping"),
        components={"HeadExplosion": head, "AudioSource": fx.source("blasts/squelch", 40)},
    )


if __name__ == "__main__":
    blasts()
    special_blasts()
    inflations()
