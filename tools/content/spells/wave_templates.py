"""Templates of the powers that strike an area at once: earth, creatures, things from the sky, skulls and water."""
import fx
from spell_parts import (
    BODIES,
    FOLDER,
    IMPACTS,
    SOLID,
    clip,
    falling,
    figure,
    glow,
    grow,
    hidden,
    noise,
    power,
    rubble,
    save,
    shape,
    spin,
    splash,
    trigger,
)

OUTPUT = "abilities/spells"

STRIKE = {"Jx_Zfx4_ReplaceModelOnCollision": {}}  # marks the part that a timed strike shows


def wave(name, kind, voice, fields, *layers, **more):
    power(name, kind, voice, {"targetMask": BODIES, "sounds": IMPACTS, **fields}, *layers, **more)


def flag_animator(name, flag, clip_address):
    states = [
        {"name": "Still", "transitions": [{"to": flag, "when": [flag], "seconds": 0}]},
        {"name": flag, "motion": {"clip": clip_address}},
    ]
    controller = {
        "type": "AnimatorController",
        "parameters": [{"name": flag, "kind": "Bool"}],
        "layers": [{"name": "Base Layer", "machine": {"states": states}}],
    }
    return fx.write(f"animators/{name}.json", "", controller)


def earth():
    charge = fx.vortex(1.6, "amber", 60, 0.16, up=True, at=(0, 1.3, 0), Loops=False, Duration=1.3)
    effect = save("GroundHitEffect", "Pavement that shatters under a fist.", figure("shatter"), fx.flash(7), *rubble(6))
    wave("GroundHit", "AbilityGroundHit", "charge", {"effectBlueprint": effect}, charge)

    animator = {
        "ClipPlayer": None,
        "Animator": {
            "m_Controller": flag_animator("earthquake", "Earthquake", "Assets/meshes/summons/fissure.glb#Earthquake")
        },
    }
    dust = hidden(
        "quakeDust",
        fx.smoke(2.5, "dust", 14, 2, 0.5, Radius=5),
        fx.debris(20, 9, "bark", 0.35, up=True, Radius=4, at=(0, 0.5, 0)),
        fx.shake(1.8, 2.2, 80),
        noise("rumble"),
    )
    starter = {"AbilityEarthquakeEffect": {"earthquakeFX": "#quakeDust", "earthquakeAnim": "#fissure"}}
    effect = save(
        "EarthquakeEffect",
        "Glowing rifts and heaving blocks of earth.",
        figure("fissure", components=animator),
        dust,
        components=starter,
    )
    wave(
        "Earthquake",
        "AbilityEarthquake",
        "rumble",
        {"effectBlueprint": effect, "power": "EarthquakeDamagePower", "radius": "EarthquakeRadius"},
    )

    seed = falling("Rock3", 0.5, (0, 2.2, 0), (0, -3, 0), [figure("spikes"), *rubble(7, "terracotta*0.7")])
    wave(
        "GroundBurst",
        "AbilityGroundBurst",
        "cast",
        {"effectBlueprint": "#effect", "impactRadius": 12, "killRadius": 6},
        hidden("effect", seed),
    )

    cube = figure(
        "slam_cube",
        changes={
            "Cube": {"components": {"MeshRenderer": {"m_Materials": [glow("leap_cube", "white", alpha=1, noise=0.1)]}}}
        },
    )
    slam = {
        "cubeChargeFX": "#charge", "groundSlamFX": "#slam", "groundShatterAnim": "#shatter", "slamCubeAnim": "#slam_cube", "cameraShake": "#shake",
        "slamLight": "#light/Light", "groundSlamAudio": "#/AudioSource", "fadeStart": 8,
    }  # fmt: skip
    effect = save(
        "GreatLeapEffect", "The landing of a great leap.",
        cube, figure("shatter", scale=[1.3, 1, 1.3], active=False), hidden("charge", fx.motes(1.5, "ice", 24, 0.4, at=(0, 2, 0))),
        hidden("slam", fx.flash(10, "ice"), fx.shock_ring(11, "ice", 0.7), fx.dust_ring(8), fx.debris(26, 12, "slate*1.5", 0.45, up=True, at=(0, 0.4, 0), Radius=2)),
        fx.shake(2, 0.9) | {"active": False}, fx.light("ice", 0, 16, at=(0, 2, 0)),
        components={"GreatLeapEffect": slam, "AudioSource": fx.source(clip("shockwave"), 120)},
    )  # fmt: skip
    watcher = hidden(
        "watcher",
        components={
            "GreatLeapController": {},
            "AudioSource": {"m_Clip": clip("stones_fall"), "m_PlaysByItself": False, "m_Volume": 0.5},
        },
    )
    fields = {
        "effectBlueprint": effect,
        "leapController": "#watcher/GreatLeapController",
        "power": "GreatLeapDamagePower",
        "radius": "GreatLeapRadius",
    }
    wave(
        "GreatLeap",
        "AbilityGreatLeap",
        "leap",
        fields,
        watcher,
        fx.dust_ring(3),
        fx.trail(0.9, "ice", 0.5, at=(0, 0.8, 0)),
    )


def creatures():
    circle = lambda color, size: shape(
        "Runes", fx.emissive_material(f"{FOLDER}/runes_{color}", color, 1.6), size, components=spin(25), at=(0, 0.06, 0)
    )
    breath = fx.fireball(
        3,
        rate=70,
        name="breath",
        Source="Cone",
        Angle=9,
        Radius=0.1,
        Speed=[11, 16],
        Drag=1,
        Wind=[0, 0, 0],
        Lifetime=[0.45, 0.7],
        Loops=False,
        Delay=3.3,
        Duration=1.6,
    )
    dragon = figure("dragon", changes={"Mouth": {"children": fx.children(breath)}})
    flames = fx.fire(2.4, rate=110, Source="Circle", Radius=6.5, up=True, Loops=False, Duration=2)
    strike = hidden(
        "strike",
        flames,
        fx.fireball(7),
        fx.decal(15),
        fx.shock_ring(10, "fire"),
        fx.light("fire", 9, 24, flash=2, at=(0, 2, 0)),
        fx.shake(1.2),
        noise("fire_burst"),
        components=STRIKE,
    )
    burning = save("DragonFire", "Follows a victim of the dragon.", fx.fire(1))
    wave(
        "Dragon",
        "AbilityDragon",
        "dragon_roar",
        {"effectBlueprint": "#effect", "fireBlueprint": burning},
        hidden("effect", dragon, circle("fire", 12), strike),
    )

    rising = fx.debris(
        name="rising",
        rate=30,
        speed=6,
        color="bark",
        size=0.3,
        up=True,
        Radius=1.5,
        Loops=False,
        Duration=0.9,
        at=(0, 0.4, 2),
    )
    golem = figure("golem", rotation=(0, 180, 0), at=(0, 0, 2.5))
    strike = hidden("strike", figure("shatter"), *rubble(8), components=STRIKE)
    fields = {"effectBlueprint": "#effect", "replaceModelOnCollision": "#strike/Jx_Zfx4_ReplaceModelOnCollision"}
    wave("Golem", "AbilityGolem", "golem_roar", fields, hidden("effect", golem, rising, circle("amber", 8), strike))


def from_the_sky():
    wake = [fx.fireball(5, per_metre=3, seconds=0.7, Speed=[0, 2]), fx.smoke(2.2, per_metre=0.7, seconds=1.5)]
    impact = [*fx.blast(8), shape("Crater", size=2.2), shape("LavaCracks", size=16), noise("rock_impact")]
    meteor = falling("Meteor", 4, (13, 19, 26), (-8.6, -12.6, -17.2), impact, wake)
    for name, kind in (("Meteor", "AbilityLargeMeteor"), ("MeteorAI", "AbilityLargeMeteorAI")):
        wave(
            name,
            kind,
            "meteor_fall",
            {"effectBlueprint": "#effect"},
            hidden("effect", meteor),
            components={"Explosion": {}},
        )

    rain = fx.debris(
        name="rain", rate=38, speed=17, color="steel", size=1.0, shape="Assets/meshes/powers.glb#Boulder", seconds=2.2,
        Angle=3, Radius=5, Gravity=0.15, Speed=[15, 19], Bounce=0.15, Loops=False, Duration=1.6, rotation=(0, 180, 0), at=(0, 1, 15),
    )  # fmt: skip
    stone = falling(
        "Rock2",
        2,
        (0, 0, 15),
        (0, 0, -17),
        [*rubble(7), fx.smoke(3, "dust", rate=12, Radius=5, Loops=False, Duration=1.5), shape("Crater")],
        pitch=-45,
    )
    wave("StoneFall", "AbilityStoneFall", "stones_fall", {"effectBlueprint": "#effect"}, hidden("effect", stone, rain))


def skulls():
    burst = save(
        "SkullBurst",
        "Where a skull hits.",
        fx.flash(6, "fire"),
        fx.fireball(3.5),
        fx.sparks(30, 10),
        fx.light("fire", 5, 9),
        noise("fire_burst"),
        components={"SkullLifeTime": {"LifeTime": 1.3}},
    )
    launch = save(
        "SkullLaunch",
        "Where the skulls start.",
        fx.shock_ring(2, "fire", Facing="Object"),
        fx.sparks(24, 9),
        components={"SkullLifeTime": {"LifeTime": 1.1}},
    )
    flight = {"layerMask": SOLID, "explosionBlueprint": burst, "FXSpawn": launch, "Normal": True, "Speed": 16}
    skull = save(
        "Skull", "A flaming skull.",
        shape("Skull", size=1.9, components=spin(420)), fx.fire(0.9, per_metre=9, rate=0, Wind=[0, 1, 0], Lifetime=[0.2, 0.35]), fx.glow(2.4, "fire"),
        components={**trigger(0.45), "SkullSpawner": flight}, layer="IgnoreRaycast",
    )  # fmt: skip
    wave("SkullDash", "AbilitySkullDash", "skull_scream", {"effectBlueprint": skull})


def water():
    liquid = glow("water", "#3aa0e8", alpha=0.85, additive=0, brightness=1.1, rim=0.25, noise=0.45, scale=1.6)
    drops = fx.spray(rate=50, speed=2, size=0.16, Source="Sphere", Radius=1.1)
    spill = fx.spray(80, 11, size=0.35, seconds=0.9, Angle=30, rotation=(-14, 0, 0), at=(0, 0.3, 0))
    fields = {
        "preparationClip": clip("water_loop"), "throwClip": clip("water_rush"), "_WaterBallParticleSystem": "#spray/Particles",
        "_SpeedCurve": [[0, 0], [0.5, 0.4], [1, 1]], "_Speed": 2,
        "SplashBlueprint": save("WaterSplash", "Where a water ball lands.", *splash(4)), "SpillBlueprint": save("WaterSpill", "Water that runs on.", spill),
    }  # fmt: skip
    swirl = shape("Ring", glow("foam", "white", alpha=0.8, additive=0), 3.1, components=spin(300, (0.6, 0.3, 0.8)))
    ball = save(
        "WaterBall", "", shape("Sphere", liquid, 2.5, components=grow()), swirl, drops, fx.trail(1.6, "water", 0.25),
        components={**trigger(1.1), "WaterBall": fields, "AudioSource": fx.source(reach=40)}, layer="IgnoreRaycast",
    )  # fmt: skip
    wave("WaterBending", "AbilityWaterBending", "water_rush", {"effectBlueprint": ball})

    body = fx.particles(
        "body", color="#2f8fe0", other="#58b6f2", per_metre=7, Source="Point", Speed=0, Size=[1.0, 1.15], Lifetime=0.5,
        SizeOverLife=[[0, 0.8], [0.3, 1], [1, 0.1]], Shape=fx.mesh("Sphere"),
    )  # fmt: skip
    puddle = fx.node(
        "puddle",
        None,
        shape("Disc", liquid, 3.5, at=(0, 0.05, 0)),
        fx.spray(rate=50, speed=4, size=0.14, up=True, Radius=1),
    )
    path = {
        "trigger": "#/Trigger", "puddle": "#puddle", "splash": "#splash", "head": "#serpentHead", "groundParticles": ["#pool"], "speed": 28,
        "xCurve": [[0, -1.5], [0.18, 0.3], [0.36, 2], [0.54, 1], [0.7, -0.6]],
        "yCurve": [[0, 0], [0.3, 1.4], [0.55, 3.2], [0.7, 3.4]],
        "zCurve": [[0, 0.6], [0.18, 1.7], [0.36, 0], [0.54, -2], [0.7, -2.4]],
    }  # fmt: skip
    snake = save(
        "WaterSerpent", "The snake of the water-snake power.",
        shape("SerpentHead", size=1.7), body, fx.spray(per_metre=3, speed=2, size=0.14), puddle, hidden("splash", *splash(3)),
        hidden("pool", fx.decal(6, "splat", (0.2, 0.45, 0.7, 0.6))), components={**trigger(1), "WaterBendingPath": path}, layer="IgnoreRaycast",
    )  # fmt: skip
    wave("WaterSnake", "AbilityWaterSnake", "water_rush", {"effectBlueprint": snake})

    bent = fx.node(
        "body",
        {
            "MeshRenderer": {"m_Materials": [liquid]},
            "SplineBender": {"m_Source": "Assets/meshes/powers.glb#SerpentBody"},
        },
        at=(0, 0.6, 0),  # its curve runs at ground level and dips below it
    )
    coiled = {
        "_ContortAlong": "#body/SplineBender",
        "_PuddleParticle": "#puddle/Particles",
        "_SplashParticle": "#splash/Particles",
        "_AnimSpeed": 25,
    }
    fountains = [
        fx.spray(name=name, rate=80, speed=speed, size=0.2, up=True) for name, speed in (("puddle", 3), ("splash", 8))
    ]
    save(
        "WaterSerpentCoiled",
        "A snake that slides along a random coil; no power uses it.",
        bent,
        *fountains,
        components={"WaterSnake": coiled},
    )


if __name__ == "__main__":
    for family in (earth, creatures, from_the_sky, skulls, water):
        family()
