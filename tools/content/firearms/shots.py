"""Muzzle flashes, and the shots and effects that belong to one gun class. Each function writes a template and returns its address."""

import fx
from confetti import confetti, wool

SOLID = ["Default", "Impact", "Enemy", "Climbable", "Ground", "NotClimb", "NPC", "Dynamic"]
BULLET = dict(layer="Bullet", tag="Bullet")

template = fx.template


def clip(name):
    return fx.clips(name if "/" in name else f"guns/{name}")[0]


def part(mesh, **more):
    return fx.model(f"Assets/weapons/guns.glb#{mesh}", **more)


def shot_model(mesh, **more):
    return fx.model(f"Assets/meshes/shots.glb#{mesh}", **more)


save = fx.saver("weapons/effects")


def orb(color, size, **more):
    return fx.model(
        "Sphere", fx.emissive_material(f"weapons/effects/{color}", fx.lighter(color, 0.3), 2.5), size, **more
    )


def jet(name, color, speed, size, seconds, look, rate=90, angle=5, **more):
    """A stream along +z that swells, and stops at what it meets."""
    stream = dict(
        Angle=angle,
        Radius=0.02,
        Speed=fx.span(speed, 0.15),
        Size=fx.span(size),
        Lifetime=fx.span(seconds, 0.2),
        Spin=[-120, 120],
    )
    stops = dict(Collides=True, CollidesWith=["Climbable", "Ground", "NotClimb"], Bounce=0.05)
    swelling = [[0, 0.08], [0.5, 0.6], [0.85, 1], [1, 0.4]]
    return fx.particles(name, color=color, rate=rate, SizeOverLife=swelling, Look=look, **{**stream, **stops, **more})


def flames(speed, size, seconds, **more):
    """Rolling clouds of fire that cool to soot at the end of the jet."""
    cooling = [
        [0, 1, 0.9, 0.45],
        [0.3, 1, 0.7, 0.16],
        [0.65, 1, 0.5, 0.1],
        [0.88, 0.92, 0.28, 0.08],
        [1, 0.16, 0.15, 0.17],
        [0.3, 1],
        [0.6, 0.35],
        [1, 0],
    ]
    look = fx.look("billow", brightness=2.2)
    return jet(
        "flames",
        "white",
        speed,
        size,
        seconds,
        look,
        110,
        **{"ColorOverLife": cooling, "Turbulence": size, "Spread": 0.4, **more},
    )


def torch(speed, size, seconds):
    """A tight blue gas flame."""
    burning = [[0, 0.6, 0.85, 1], [0.3, 0.15, 0.4, 1], [0.75, 0.25, 0.25, 1], [1, 1, 0.5, 0.15], [0.6, 1], [1, 0]]
    look = fx.look("glow", brightness=1.6)
    return jet(
        "flames", "white", speed, size, seconds, look, 200, 2, ColorOverLife=burning, Facing="Along", Stretch=0.04
    )


def flash_layers(color, size):
    if color == "steam":
        return [fx.smoke(size * 0.5, color, 5, 0.22, 0.6, Source="Cone", Speed=[1, 4])]
    tongue = dict(
        Angle=7,
        Radius=0.01,
        Speed=[size * 3, size * 12],
        Size=fx.span(size * 0.4),
        Lifetime=0.06,
        SizeOverLife=fx.SHRINK,
    )
    return [
        fx.flash(size, color, 0.07),
        fx.particles("tongue", 5, color, Look=fx.look("glow", brightness=2.5), **tongue),
        fx.sparks(3, 9, color, 0.02, 0.15, Source="Cone"),
    ]


def muzzle_flash(color, size):
    name = f"muzzle_{color}_{round(size * 100)}"
    return save(name, "", *flash_layers(color, size), components={"MuzzleEffect": {"m_Duration": 0.25}})


def exhaust(z):
    flames = fx.fire(0.3, rate=90, at=(0, 0, z), Wind=None, Lifetime=[0.06, 0.14], Look=fx.look("puff", brightness=2))
    return [flames, fx.smoke(0.4, "steam", seconds=0.6, alpha=0.6, per_metre=3, at=(0, 0, z))]


def trigger(radius):
    return {
        "SphereCollider": {"m_Radius": radius, "m_IsTrigger": True},
        "Body": {"m_IsKinematic": True, "m_IsInterpolated": False},
    }


def weightless(radius):
    return {
        "SphereCollider": {"m_Radius": radius},
        "Body": {"m_UsesGravity": False, "m_Frozen": ["Rotation"], "m_Detection": "Continuous"},
    }


def rocket(kind, **flight):
    components = {kind: {"layerMask": SOLID, **flight}, **trigger(0.3)}
    return save(kind, "", shot_model("Rocket", size=0.6), exhaust(-0.4), components=components, **BULLET)


def plasma_ball(name):
    ball = {"maximumDistance": 150, "explosion": f"#{name}Burst", "rocket": f"#{name}Glow"}
    glow = fx.node(
        f"{name}Glow",
        None,
        orb("plasma", 0.5, name=f"{name}Core"),
        fx.glow(2, "plasma", name=f"{name}Halo"),
        fx.trail(0.6, "plasma", name=f"{name}Trail"),
    )
    burst = save("plasma_burst", "", fx.blast(6, "plasma", "void"), fx.sound("blasts/explosion_2", 120))
    burst = fx.node(f"{name}Burst", base=burst, active=False)
    return fx.node(name, {"PlasmaLauncherBullet": ball, **weightless(0.45)}, glow, burst, active=False, **BULLET)


def gas_canister():
    zone = {"SmokeTrigger": {}, **trigger(3.5), "AudioSource": fx.source("blasts/hiss", 40, plays=True)}
    gas = fx.smoke(
        2.4,
        "cream",
        seconds=2,
        alpha=0.45,
        rate=14,
        Burst=6,
        Loops=False,
        Duration=6,
        Radius=1.8,
        Wind=[0, 0.25, 0],
        at=(0, 0.8, 0),
    )
    fields = {
        "impactParticle": save("tear_gas", "People choke in it.", gas, components=zone, layer="IgnoreRaycast"),
        "projectileParticle": save("tear_gas_trail", "", fx.smoke(0.3, "cream", seconds=0.7, alpha=0.6, per_metre=4)),
        "grenadeGroundHit": clip("blasts/clunk"),
    }
    body = {"SphereCollider": {"m_Radius": 0.08}, "Body": {"m_Detection": "Continuous", "m_AngularDrag": 4}}
    return save(
        "tear_gas_canister", "", shot_model("Canister"), components={"RiotGunProjectile": fields, **body}, **BULLET
    )


def parasite():
    burst = save(
        "parasite_burst",
        "",
        fx.spray(30, 4, "plum", Source="Sphere"),
        fx.smoke(0.5, "coral", 5, 0.6),
        components=fx.gameplay_effect(1.5),
    )
    fields = {"explodeClip": clip("blasts/squelch"), "explosionBlueprint": burst, "m_BulletSpeed": 45}
    # The class places a parasite of scale 0.15 beside the middle of the head; the model reaches over its top from there.
    look = part("Parasite", size=6, at=(0, 0.62, -0.3), rotation=(0, 80, 0))
    return save(
        "parasite", "", look, components={"ParasiteGunBullet": fields}, scale=[0.15] * 3, active=False, **BULLET
    )


def frog_ball():
    fields = {
        "frogClip": clip("blasts/croak"),
        "trailRenderer": "#trail/Trail",
        "frogBlueprint": template("projectiles/frog_creature"),
        "explosionBlueprint": save(
            "frog_splat",
            "",
            fx.spray(24, 4, "leaf", up=True, Angle=70),
            fx.smoke(0.8, "mint", 5, 0.7),
            fx.sound("blasts/squelch"),
        ),
    }
    body = {
        "SphereCollider": {"m_Radius": 0.16},
        "Body": {"m_Detection": "Continuous", "m_MaxAngularSpeed": 20},
        "AudioSource": fx.source(reach=30),
    }
    look = shot_model("FrogBody", at=(0, -0.12, 0))
    return save(
        "frog_ball",
        "",
        look,
        fx.trail(0.2, fx.rgba("leaf", 0.5)),
        components={"FrogGunBullet": fields, **body},
        **BULLET,
    )


def path_trail(name, speed, *layers):
    return save(name, "The path of a hitscan shot.", *layers, components={"PathTrailRenderer": {"speed": speed}})


def dart_trail(color):
    return path_trail(
        f"dart_{color}", 120, fx.trail(0.07, color, 0.4), fx.motes(0.05, color, size=0.14, seconds=0.6, per_metre=2)
    )


def bees(name, **more):
    flying = dict(Source="Sphere", Size=[0.035, 0.06], Turbulence=2.5, Look=fx.look("Disc"), SizeOverLife=fx.SHRINK)
    return fx.particles(name, color="amber", other="ink", **{**flying, **more})


def bee_trail():
    return path_trail("bee_trail", 45, bees("bees", per_metre=12, Radius=0.15, Speed=0.4, Lifetime=0.7))


def swarm():
    cloud = bees("bees", rate=160, Radius=0.45, Speed=0.3, Lifetime=0.9, IsLocal=True, at=(0, 0.1, 0))
    return save("swarm", "", cloud, fx.sound("guns/bees_loop", 25, loops=True), components={"Bees": {}})


def disease():
    fumes = fx.smoke(0.5, "toxic", seconds=1, alpha=0.4, rate=7, at=(0, 1.3, 0))
    flies = fx.motes(0.5, "plum", size=0.12, shape="bubble", rate=10, at=(0, 1.3, 0))
    return save("infection", "", fumes, flies, components={"InfectorDisease": {}})


def dance():
    ball = fx.model(
        "Ball",
        fx.emissive_material("weapons/effects/mirror", "concrete", 1.2),
        0.4,
        components={"RotateObject": {"axis": [0, 1, 0], "rate": 120}},
    )
    lights = fx.motes(
        0.3, "plasma", size=0.25, rate=25, Speed=[0.5, 1.5], Wind=[0, -1.5, 0], OtherColor=fx.rgba("heal")
    )
    return save("dance", "A mirror ball over a dancer.", ball, lights, components={"DanceStatusEffect": {}})


def blood():
    return save("blood_burst", "", *confetti(42), wool(6))


def acid_blob():
    fields = {
        "bloodParticleBlueprint": blood(),
        "left": [-0.25, 0, 0],
        "right": [0.25, 0, 0],
        "raycastDistanceFactor": 1.2,
    }
    look = [
        fx.spray(color="acid", speed=0.8, size=0.14, per_metre=6, seconds=0.4),
        fx.smoke(0.45, "acid", seconds=0.4, alpha=0.7, per_metre=4),
    ]
    return save(
        "acid_blob",
        "",
        look,
        fx.trail(0.3, "acid", 0.15),
        components={"AcidBullet": fields, "AudioSource": fx.source("powers/acid_splash")},
        **BULLET,
    )


def electric_bullet():
    sparks = fx.sparks(color="electric", speed=3, rate=70, Source="Sphere", Radius=0.4)
    impact = fx.flash(1.6, "electric"), fx.sparks(24, 5, "electric", Source="Sphere")
    fields = {
        "effectBlueprint": save(
            "electrocution", "", sparks, fx.glow(1.6, "electric"), fx.arcs(1.9), components=fx.gameplay_effect(5)
        ),
        "impactBlueprintRef": save("electric_impact", "", *impact, components={"ImpactEffect": {}}),
        "leftBall": "#left",
        "rightBall": "#right",
        "lightningPivotTransform": "#arc",
        "expansionCurve": [[0, 0.1], [1, 1]],
        "sound": clip("blasts/zap"),
        "forwardSpeed": 25,
    }
    zigzag = [[x / 8 - 0.5, 0.07 * (-1) ** x * (0 < x < 8), 0] for x in range(9)]
    arc = fx.line(0.06, "electric", 1, name="arc")
    arc["components"]["Line"]["m_Points"] = zigzag
    balls = [
        fx.node(side, None, fx.glow(0.25, "electric", name=f"{side}Core"), fx.glow(0.6, "electric", name=f"{side}Halo"))
        for side in ("left", "right")
    ]
    return save("electric_bullet", "", balls, arc, components={"ElectricBullet": fields}, active=False, **BULLET)
