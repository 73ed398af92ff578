"""Thrown weapons: their templates, their records in the catalogue, and what the hero needs to throw them.

A throw is an impulse of 2 newton seconds, so the mass of each says how far it flies.
"""

import fx
from confetti import confetti

OUTPUT = 'templates/thrown'

VICTIMS = ["Default", "Impact", "Enemy", "NPC"]
IMPACTS = {
    "HumanImpacts": fx.clips("powers/body_impact_1", "powers/body_impact_2"),
    "VehicleImpacts": fx.clips("powers/vehicle_impact_1", "powers/vehicle_impact_2"),
}

template = fx.template


def clip(name):
    return fx.clips(name)[0]


def model(mesh, **more):
    return fx.model(f"Assets/meshes/thrown.glb#{mesh}", **more)


save = fx.saver(OUTPUT)


def thrown(name, comment, components, *layers, mass=0.12, size=(0.1, 0.12, 0.1), touch=0.1, reach=30, **body):
    """A box that tumbles, within a trigger."""
    physical = {
        "Body": {"m_Mass": mass, "m_AngularDrag": 3, "m_Detection": "Continuous", **body},
        "BoxCollider": {"m_Size": list(size), "m_Surface": {"friction": 1.2}},
        **({"SphereCollider": {"m_Radius": touch, "m_IsTrigger": True}} if touch else {}),
        "AudioSource": fx.source(reach=reach),
        **({"WeaponInfo": {"gunType": name}} if name.endswith("Grenade") else {}),
    }
    return save(name, comment, *layers, components={**physical, **components}, layer="Bullet", tag="Bullet")


def streak(color, *more):
    return fx.node("effect", None, fx.trail(0.07, fx.rgba(color, 0.6), 0.3), fx.glow(0.35, color), *more)


def follow_up(name, seconds, **placing):
    """A layer of a pooled effect that creates a one-off template some seconds after each showing."""
    life = {"IsCacheMode": True, "LifeTime": seconds, "SpawnAfterDead": template(f"effects/{name}")}
    return fx.node(name, {"Jx_FX_LifeTime": life}, **placing)


def grenades():
    clatter = {"GrenadeTrigger": {}, "GrenadeSounds": {"groundHitClips": fx.clips("blasts/clunk")}}
    common = {"m_Effect": "#effect", "m_WaterSplashBlueprintRef": template("impacts/big_splash")}
    fuse = {"Grenade": {**common, "m_ExplosionBlueprintRef": template("explosions/medium")}}
    blink = fx.particles(
        "blink",
        color="laser",
        rate=3,
        Source="Point",
        Speed=0,
        Size=0.6,
        Lifetime=0.12,
        IsLocal=True,
        Look=fx.look("glow", brightness=2.5),
    )
    beeping = streak("steam", blink, fx.sound("blasts/beep_loop", 40, loops=True))
    thrown("Grenade", "", {**fuse, **clatter}, model("Grenade"), beeping)

    def arcs(radius, **more):
        return fx.sparks(
            color="electric",
            size=0.07,
            seconds=0.12,
            speed=6,
            Source="Sphere",
            Radius=radius,
            Gravity=0,
            Turbulence=40,
            Stretch=0.07,
            **more,
        )

    discharge = save(
        "discharge",
        "",
        fx.flash(10, "electric", 0.25),
        fx.shock_ring(7, "electric", 0.45),
        fx.sparks(70, 16, "electric", 0.1, up=True),
        arcs(3.5, rate=500, Loops=False, Duration=0.6),
        fx.light("electric", 9, 16, flash=0.6, at=(0, 1, 0)),
        fx.shake(0.5, 0.4, 40),
        fx.sound("powers/thunder", 120),
        follow_up("chain_lightning", 0.05, at=(0, 1.5, 0)),
        components=fx.pooled(3),
    )
    sparks = fx.node(
        "paralysis",
        None,
        arcs(0.45, rate=70),
        fx.glow(1.4, "electric", name="halo"),
        fx.sound("powers/electric_loop", 15, True, 0.4),
        active=False,
    )
    shock = {
        "Explosive": True,
        "ExplosionRadius": 7,
        "HitedActive": False,
        "TimeActive": 1.7,
        "Effect": discharge,
        "paralyseSparks": ["#paralysis"] * 12,
    }
    thrown(
        "ElectricGrenade",
        "Stuns.",
        {"Grenade": common, "DamageElectric": shock, **clatter},
        model("ElectricGrenade"),
        streak("electric"),
        sparks,
    )

    pulling = dict(Loops=False, Duration=3.6, at=(0, 1, 0))
    hole = save(
        "black_hole",
        "Draws in for four seconds, then bursts.",
        fx.particles(
            "core",
            1,
            "black",
            Source="Point",
            Speed=0,
            Size=1.5,
            Lifetime=4,
            at=(0, 1, 0),
            SizeOverLife=[[0, 0], [0.08, 0.9], [0.92, 1.1], [1, 0]],
            Shape=fx.mesh("Sphere"),
            materials=[fx.EMISSIVE],
        ),
        fx.particles(
            "swirl",
            0,
            fx.rgba("violet", 0.8),
            "plasma",
            rate=5,
            Source="Point",
            Speed=0,
            Size=6,
            Lifetime=0.9,
            Spin=240,
            SizeOverLife=[[0, 1], [1, 0.25]],
            ColorOverLife=fx.FADE_IN_OUT,
            Look=fx.look("swirl", brightness=1.4),
            **pulling,
        ),
        fx.vortex(7, "plasma", 160, 0.3, up=True, **pulling),
        fx.shock_ring(
            9,
            "violet",
            0.9,
            rate=2,
            Loops=False,
            Duration=3.3,
            SizeOverLife=[[0, 1], [1, 0.05]],
            ColorOverLife=fx.FADE_IN_OUT,
        ),
        fx.flash(12, "plasma", 0.25, Delay=4, at=(0, 1, 0)),
        fx.shock_ring(11, "plasma", 0.5, Delay=4),
        follow_up("air_blast", 3),
        components=fx.pooled(6),
    )
    gravity = {
        "m_Effect": "#effect",
        "m_LifeTime": 8,
        "iniSound": clip("powers/void_loop"),
        "explosionSound": clip("powers/shockwave"),
        "sounds": IMPACTS,
        "targetMask": VICTIMS + ["Dynamic"],
        "effectBlueprint": hole,
        "grenadeTransform": "#center",
    }
    thrown(
        "GravityGrenade",
        "",
        {"GravityGrenade": gravity, "DamageGravity": {}},
        model("GravityGrenade"),
        streak("plasma"),
        fx.node("center", at=(0, 1, 0)),
        touch=0.15,
        reach=80,
    )


def molotov():
    radius = 10  # metres; as far as it burns
    area = dict(up=True, Source="Circle", Radius=radius * 0.85, Loops=False, Duration=9)
    mark = save("scorch", "", fx.decal(radius * 2, rotation=None))
    sounds = {"impactsGlass": fx.clips(*[f"blasts/glass_{n}" for n in (1, 2, 3)]), "Fire": clip("blasts/ignite")}
    patch = {
        "DecalInstanced": {"DecalBlueprint": mark, "Fire": "#flames/Particles", "Exlosion": "#burst"},
        "AudioSource": fx.source("blasts/fire_loop", 40, True, True),
    }
    low = fx.look("flame", brightness=1.5) | {"near": 5}  # or they would fill the view of who stands there
    burning = fx.node(
        "burning",
        patch,
        fx.fire(1.1, name="flames", rate=450, Speed=0, Wind=[0, 0.6, 0], Look=low, **area),
        fx.smoke(2.5, alpha=0.45, rate=14, Speed=0, at=(0, 1.2, 0), **area),
        fx.node(
            "burst",
            {"AudioSource": fx.source(), "MolotovSoundBreak": sounds},  # in this order: it plays at once
            fx.fireball(6, count=24, seconds=0.5),
            fx.sparks(30, 8),
            fx.debris(8, 5, "moss", 0.07, "Shard"),
        ),
        fx.light("fire", 3, 18, at=(0, 1.2, 0)),
        active=False,
    )
    bottle = fx.node("bottle", None, model("Molotov"), fx.fire(0.2, name="rag", rate=70, at=(0, 0.19, 0)))
    components = {
        "Molotov": {"m_LifeTime": 11, "m_UnbreakedPartices": "#rag"},
        "MolotovExplosion": {
            "minimalExplosionImpulse": 0.1,
            "unbreakedObject": "#bottle",
            "explosionObject": "#burning",
        },
    }
    thrown("Molotov", "", components, bottle, burning, mass=0.05, size=(0.09, 0.22, 0.09), touch=0)


def trap_model():
    def jaw(name, heading):
        return fx.node(name, None, model("TrapJaw", name=name + "Ring", rotation=(0, heading, 0)))

    return [model("TrapPlate", name="plate"), jaw("leftJaw", 0), jaw("rightJaw", 180)]


def traps():
    common = {
        "targetMask": VICTIMS,
        "unbreakedObject": "#intact",
        "explosionObject": "#burst",
        "activationClip": clip("blasts/click"),
        "collisionClip": clip("blasts/clunk"),
        "sounds": IMPACTS,
    }
    mine = {
        **common,
        "damage": 160,
        "explosionRadius": 8,
        "explosionClip": clip("blasts/explosion_3"),
        "distanceClip": clip("blasts/beep"),
    }
    lamp = fx.glow(0.35, "laser", rate=2, Lifetime=0.2, at=(0, 0.09, 0))
    thrown(
        "ProximityMine",
        "",
        {"Explosive": mine, "Resetor": {}},
        fx.node("intact", None, model("ProximityMine"), lamp),
        fx.node("burst", None, fx.blast(5.5), active=False),
        mass=0.22,
        size=(0.28, 0.07, 0.28),
        touch=0.35,
        reach=120,
    )

    trap = {
        **common,
        "activatedByDistance": False,
        "explosionRadius": 4,
        "multiplier": 1.5,
        "upMultiplier": 0.7,
        "animator": "#intact/Animator",
        "explosionClip": clip("blasts/snap"),
        "deformationClip": clip("blasts/metal_1"),
    }
    jaws = fx.node("intact", {"Animator": {"m_Controller": "Assets/animators/bear_trap.json"}}, trap_model())
    blood = fx.node("burst", None, *confetti(24, 3, up=True, at=(0, 0.15, 0)), active=False)
    thrown(
        "BearTrap", "", {"BearTrap": trap, "Resetor": {}}, jaws, blood, mass=0.25, size=(0.46, 0.07, 0.5), touch=0.35
    )


def shuriken():
    star = {
        "bulletBlueprint": "#model",
        "lineRendererBlueprint": save("star_path", "", fx.line(0.025, fx.rgba("steam", 0.5))),
        "impactHumanBlueprint": save("blood", "", *confetti(18)),
        "impactNonHumanBlueprint": save("star_sparks", "", fx.sparks(10, 4, rotation=(0, 180, 0)), fx.flash(0.4)),
        "soundImpactHuman": fx.clips("blasts/flesh_1", "blasts/flesh_2"),
        "soundImpactNonHuman": fx.clips("blasts/metal_1", "blasts/metal_2"),
        "SoundWeapon": fx.clips("blasts/whoosh"),
    }
    save(
        "Shuriken",
        "",
        model("Shuriken"),
        components={"ThrowingWeapon": star, "AudioSource": fx.source(), "SoundSpawn": {"pitchRandomMultiplier": 1.15}},
        layer="Bullet",
    )


def sticky_rocket():
    nozzle = dict(at=(0, 0, 0.35))
    exhaust = fx.node(
        "exhaust",
        None,
        fx.fire(
            0.4,
            rate=120,
            Source="Cone",
            Angle=6,
            Radius=0.02,
            Speed=[5, 8],
            Wind=None,
            IsLocal=True,
            Lifetime=[0.08, 0.16],
            Look=fx.look("puff", brightness=2),
            **nozzle,
        ),
        fx.glow(1.2, "fire", **nozzle),
        fx.smoke(0.6, "steam", seconds=1, alpha=0.6, rate=20, per_metre=3, at=(0, 0, 0.9)),
        active=False,
    )
    charge = {
        "Explosive": True,
        "ExplosionRadius": 4,
        "ExplosionForce": 12000,
        "tagsForMultiplier": ["Vehicle"],
        "HitedActive": False,
        "TimeActive": 3,
        "Effect": template("explosions/burst"),
    }
    components = {
        # With less, one doesn't move a parked car
        "StickyRocket": {"m_Exhaust": "#exhaust", "thrustForceOnCars": 9000},
        "Damage": charge,
        "AudioSource": fx.source("blasts/rocket_loop", 70, True),
    }
    save("StickyRocket", "", model("StickyRocket"), exhaust, components=components, layer="Bullet")
    ghost = fx.glow_material(f"{OUTPUT}/ghost", "heal", 0.6, noise=0)
    return save("sticky_preview", "Where a rocket would go.", model("StickyRocket", material=ghost))


def spear():
    def trigger(length):
        return {
            "BoxCollider": {"m_Center": [0, 0, 1.55 - length / 2], "m_Size": [0.3, 0.3, length], "m_IsTrigger": True}
        }

    slots = [
        fx.node(f"slot{n}", {"AudioSource": fx.source(reach=30)}, at=(0, 0, z), rotation=(0, 180, 90 + 25 * n))
        for n, z in enumerate((0.75, 1, 1.25))
    ]
    weapon = {
        "spearThrowDetection": "#flight/SpearThrowDetection",
        "spearSlots": [{"m_Transform": "#" + slot["name"]} for slot in slots],
        "bloodBlueprint": template("thrown/blood"),
        "throwForce": 300,
        "throwSounds": fx.clips("blasts/whoosh"),
        "impactSounds": fx.clips("blasts/dirt"),
        "weaponMeshCollider": ["#/BoxCollider"],
    }
    blade = {"BoxCollider": {"m_Center": [0, 0, 0.9], "m_Size": [0.6, 0.6, 1.7], "m_IsTrigger": True}}
    shaft = save(
        "spear_shaft",
        "The spear that is seen: in the hand, in flight or stuck.",
        model("Spear"),
        slots,
        fx.node("flight", {"SpearThrowDetection": {}, **trigger(1.2)}, layer="Bullet", active=False),
        components={
            "SpearWeapon": weapon,
            "MeleeWeaponTrigger": {},
            **blade,
            "Body": {"m_Mass": 13.5, "m_IsKinematic": True, "m_Frozen": ["Rotation"]},
            "AudioSource": fx.source(),
        },
        layer="Bullet",
    )
    held = {
        "spearBlueprint": shaft,
        "targetMask": VICTIMS,
        "swingSounds": fx.clips("blasts/whoosh"),
        "humanHitSounds": fx.clips("blasts/squelch"),
        "nonHumanHitSounds": fx.clips("blasts/metal_1", "blasts/metal_2"),
        **{f"{state}Grip": "#grip" for state in ("idle", "run", "attack")},
        "remoteAttackGrip": "#throwGrip",
    }
    save(
        "Spear",
        "",
        fx.node("grip", rotation=(-90, 0, 0)),
        fx.node("throwGrip"),
        components={"Spear": held, "AudioSource": fx.source(reach=30)},
    )


def prices(price):
    return {
        "m_Prices": [
            {"currencyType": "GameMoney", "quantity": round(price * factor), "m_ShopType": shop}
            for shop, factor in (("Default", 1), ("Mobile", 1.2))
        ]
    }


def record(kind, text, price, human, vehicle, damage_type="Explosion", **fields):
    icon = "Assets/goods/Grenade.asset" if kind == "Grenade" else f"Assets/goods/thrown/{kind}.asset"
    return {
        "id": f"Weapon.{kind}",
        "m_WeaponCategory": "Grenades",
        "m_GunType": kind,
        "m_NameID": text,
        "m_Icon": icon,
        "m_AssetReferenceSprite": icon,
        "m_BlueprintRef": template(f"thrown/{kind}"),
        "m_WeaponDamage": {
            "m_HumanDamage": {"m_Damage": human, "m_DamageType": damage_type},
            "m_VehicleDamage": {"m_Damage": vehicle, "m_DamageType": damage_type},
        },
        "m_Range": 30,
        "m_AmmoSettings": {"m_ClipSize": 3, "m_ShopAmmo": 3, "m_Prices": prices(price)},
        "m_Prices": prices(price),
        "m_RestrictedRunningModes": ["Climb", "Swim", "Rope"],
        **fields,
    }


def catalogue():
    items = [
        {"id": "Weapon.Grenade", "m_BlueprintRef": template("thrown/Grenade")},
        record("Molotov", 62000, 120, 15, 25, "Burn"),
        record("ElectricGrenade", 62001, 250, 40, 60, "Electricity"),
        record("GravityGrenade", 62002, 600, 60, 150),
        record("ProximityMine", 62003, 300, 160, 160),
        record("BearTrap", 62004, 200, 60, 60, "Punch"),
        record("Shuriken", 62005, 60, 45, 10, "Punch", m_Range=45),
        record("StickyRocket", 62006, 350, 120, 250),
        record(
            "Spear",
            62007,
            1800,
            40,
            30,
            "Punch",
            m_WeaponCategory="Melee",
            m_Range=2.6,
            m_AmmoSettings={"m_IsInfinite": True},
            m_RestrictedRunningModes=["Car", "Climb", "Swim", "Rope"],
        ),
    ]
    fx.write("Settings/WeaponSettings.asset.d/thrown.json", "", {"items": items})


def hero(preview):
    def in_hand(kind):
        look = trap_model() if kind == "BearTrap" else model(kind, name=f"held{kind}Model")
        return fx.node(
            f"held{kind}",
            {"GrenadeMesh": {"grenadeType": kind}},
            look,
            at=(0.09, -0.05, 0),
            rotation=(90, 0, 0),
            active=False,
        )

    kinds = "Grenade Molotov ElectricGrenade GravityGrenade ProximityMine BearTrap Shuriken".split()
    throw = {
        "throwLocalizeID": 62008,
        "plantStickyLocalizeID": 62009,
        "lockOffPhaseClips": fx.clips("blasts/click"),
        "lockOffTime": 0.05,
        "throwPhaseClips": fx.clips("blasts/whoosh"),
        "throwTime": 0.3,
    }
    fx.write(
        "templates/hero.blueprint.json.d/thrown.json",
        "",
        {
            "components": {"GrenadeThrowController": throw, "StickyRocketController": {"previewBlueprint": preview}},
            "changes": {"RightHand": {"children": fx.children(*map(in_hand, kinds))}},
        },
    )


def city_pickups():
    """On the pavement across the street from where the hero starts."""
    # Nothing at his feet: the first lesson says "Walk to the star".
    kinds = "Grenade Molotov Spear BearTrap ElectricGrenade ProximityMine StickyRocket GravityGrenade Shuriken".split()
    pickups = []
    for kind, x in zip(kinds, (14, 22, -46, 38, -14, -22, -30, -38, 46)):
        size = {"Spear": 0.7, "BearTrap": 0.8, "Grenade": 1.4, "Shuriken": 1.4}.get(
            kind, 1.1
        )  # the template enlarges it
        look = trap_model() if kind == "BearTrap" else model(kind, name=f"model{kind}")
        shown = {"look": {"children": fx.children(fx.node(f"shown{kind}", None, look, scale=[size] * 3))}}
        load = {"CollectableGunLoad": {"m_GunType": kind, "autoDestroyTime": 0}}
        pickups.append(
            fx.node(
                f"thrown{kind}", load, base=template("pickups/pickup"), tag="GunLoad", at=(x, 0.13, -68), changes=shown
            )
        )
    fx.write("city/Pickups.blueprint.json.d/thrown.json", "", fx.effect(pickups))


def puddle():
    pool = fx.node(
        "pool",
        None,
        fx.model("Ball", fx.glow_material(f"{OUTPUT}/puddle", "toxic", 0.85, 0.1), (2.2, 0.06, 2.2)),
        fx.motes(0.7, "toxic", shape="bubble", rate=10),
    )
    save(
        "toxic_puddle",
        "",
        pool,
        components={
            "ToxicPuddle": {"puddleAnimator": "#/Animator"},
            "Animator": {"m_Controller": "Assets/animators/puddle.json"},
        },
        active=False,
    )


if __name__ == "__main__":
    grenades()
    molotov()
    traps()
    shuriken()
    spear()
    puddle()
    catalogue()
    city_pickups()
    hero(sticky_rocket())
