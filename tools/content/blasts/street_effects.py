"""Effects of the street, of the hero's speed and of the view under water."""

import fx

OUTPUT = 'templates/effects'

SEA_LEVEL = 17.6  # of the city

save = fx.saver(OUTPUT)


def glass():
    """What a hit shows on a pane that holds, and on one that breaks. Both face along the shot."""
    splinters = lambda count: fx.debris(
        count, 3, "ice*1.1", 0.07, "Shard", 0.9, Source="Sphere", materials=[fx.EMISSIVE]
    )
    crack = fx.decal(0.35, "crack", fx.rgba("white", 0.8), rotation=(0, 0, 0))
    addresses = {
        "GlassImpactEffectAddress": save("glass_crack", "", crack, splinters(4), components=fx.pooled(8)),
        "GlassImpactParticlesAddress": save(
            "glass_burst", "", splinters(22), fx.flash(0.7, "ice"), components=fx.pooled(1.5)
        ),
    }
    fx.write("Settings/GameSettings.asset.d/glass.json", "", {"Effects": addresses})


def hydrant():
    jet = fx.spray(
        rate=260,
        color=fx.rgba("steam", 0.85),
        other="water",
        size=0.17,
        seconds=1.5,
        Source="Cone",
        Angle=6,
        Speed=[7.5, 9.5],
        up=True,
        Loops=False,
        Duration=18,
    )
    # Only a few of the drops look for somebody to knock over.
    probes = fx.spray(
        rate=15,
        size=0.2,
        seconds=0.4,
        Source="Sphere",
        Radius=0.1,
        Speed=0,
        Wind=[0, 8, 0],
        Gravity=0,
        Collides=True,
        CollidesWith=["Player", "Enemy", "Impact", "NPC"],
        Loops=False,
        Duration=18,
    )
    lift = {
        "HydrantWaterForce": {"upwardForce": 140},
        "BoxCollider": {"m_Center": [0, 1.8, 0], "m_Size": [0.8, 3.6, 0.8], "m_IsTrigger": True},
    }
    water = save(
        "hydrant",
        "The jet of a broken hydrant.",
        jet,
        fx.smoke(0.9, "steam", alpha=0.3, rate=6, at=(0, 3.2, 0)),
        fx.node("lift", lift, layer="IgnoreRaycast"),
        fx.sound("blasts/water_loop", 35, True),
        components={"HydrantWaterEffect": {"deactivationTime": 20}, **probes["components"]},
    )
    fx.write("Settings/GameSettings.asset.d/hydrant.json", "", {"Effects": {"HydrantWaterEffectAddress": water}})


def wreck():
    look = fx.effect(fx.blast(5.5), fx.sound("blasts/explosion_2", 180), components=fx.gameplay_effect(3))
    blast = fx.save("templates/explosions/wreck", "A car or ship blows up.", look)
    glass = fx.write(
        "sounds/blasts/Glass.asset",
        "",
        {"type": "AudioClipsDataform", "clips": fx.clips(*[f"blasts/glass_{n}" for n in (1, 2, 3)])},
    )
    manager = {"EffectsManager": {"wreckExplosionBlueprint": blast, "glassExplosionClips": glass}}
    fx.write("frame/GameScene.blueprint.json.d/wrecks.json", "", {"children": {"director": {"components": manager}}})


def speed_lines():
    lines = fx.particles(
        "speedLines",
        0,
        fx.rgba("white", 0.35),
        rate=45,
        Angle=0,
        Radius=2.5,
        Thickness=0.5,
        Speed=22,
        Size=0.03,
        Lifetime=0.35,
        IsLocal=True,
        Facing="Along",
        Stretch=0.07,
        ColorOverLife=fx.FADE_IN_OUT,
        Look=fx.look("Disc"),
        at=(0, 0, 4),
        rotation=(0, 180, 0),
        active=False,
    )
    fx.write(
        "templates/hero.blueprint.json.d/speed-lines.json",
        "",
        {
            "components": {"SpeedParticlesManager": {"partiklyAir": "#rush"}},
            "children": fx.children(fx.node("rush", None, lines, at=(0, 1, 0))),
        },
    )


def fireworks():
    def emitter(number, color):
        stars = fx.sparks(
            110,
            16,
            color,
            0.6,  # seen from fifty metres and more
            1.6,
            name=f"firework{number}",
            Source="Sphere",
            Gravity=0.25,
            Drag=1.5,
            Loops=True,
            Duration=1.4 + 0.23 * number,
            at=(number * 5 - 10, 22 + number % 2 * 5, 0),
            active=False,
        )
        stars["components"].update({"FireworkEmitter": {}, "AudioSource": fx.source("blasts/pop", 150, plays=True)})
        return stars

    save(
        "fireworks",
        "A show of two minutes.",
        [emitter(n, color) for n, color in enumerate(("laser", "holy", "heal", "ice", "plasma"))],
        components={"FireworksChristmas": {}},
    )


def underwater():
    """What the game's camera shows and sounds like below the surface."""
    bubbles = fx.motes(
        5,
        "water",
        size=0.07,
        shape="bubble",
        seconds=3,
        rate=25,
        name="nearBubbles",
        Speed=0,
        Wind=[0, 0.7, 0],
        at=(0, 0, 4),
    )
    specks = fx.motes(
        18,
        fx.rgba("steam", 0.5),
        size=0.07,
        shape="glow",
        seconds=4,
        rate=150,
        name="specks",
        Speed=0,
        Wind=None,
        Source="Box",
        Box=[36, 5, 36],
        at=(0, -3, 0),
    )
    off = {"m_IsEnabled": False}
    switch = {
        "mPp": "#normalView/MobilePostProcessing",
        "mPpWater": "#waterView/MobilePostProcessing",
        "UnderWaterVolume": "#waterView/UnderwaterVolume",
        "UnderwaterEffect": "#underwater",
        "StaticUnderwaterEffects": "#specks",
        "colorEffect": [0.75, 0.92, 1],
        "Bloom": True,
        "trigger_top_Y_pos": SEA_LEVEL - 2.6,
        "useWaterBodiesBursted": True,
    }
    view = {"ImageFiltering": True, "BloomAmount": 0.25, "RestingBloom": 0.25}
    camera = {
        "components": {
            "ImageEffectCam": switch,
            "DesaturateEffect": off,
            "AudioLowPass": {"m_Cutoff": 900, **off},
            "AudioReverb": {"m_Level": 0.45, **off},
        },
        "children": fx.children(
            fx.node("normalView", {"MobilePostProcessing": {**view, **off}}),
            fx.node("waterView", {"MobilePostProcessing": {**view, **off, "Distortion": True}, "UnderwaterVolume": {}}),
            fx.node("underwater", None, bubbles, specks, active=False),
        ),
    }
    fx.write("frame/GameCamera.blueprint.json.d/underwater.json", "", {"children": {"camera": camera}})


if __name__ == "__main__":
    glass()
    hydrant()
    wreck()
    speed_lines()
    fireworks()
    underwater()
