"""Every hand gun: its template, its catalogue record, and where it lies in the city."""

import fx
from firearms import gun_sounds, models, shots
from firearms.kit import damage, prices
from firearms.shots import SOLID, clip, template

OUTPUT = 'weapons'

STARTING_GUN = "Pistol"
DEAREST_PICKUP = 1200  # of what lies on the pavements for nothing
SCOPES = {"M98": 30, "WA2000": 30, "AUG": 36, "Carbine": 34, "Crossbow": 34}  # field of view, degrees
# He stands to the left of the crosshair, seen down to the belt.
AIMING = {
    "m_IsAllowedCustomIK": True,
    "m_IsAlloweLookAtTarget": True,
    "m_CameraOffset": [0.5, -0.2, 0.25],
    "m_CameraDistance": 2.0,
}
PAIN = {
    sex: fx.clips(*[f"voices/{who}_pain_{n}" for n in (1, 2, 3)])
    for sex, who in (("painMale", "man"), ("painFemale", "woman"))
}
MODELS = models.guns()
RECORDS = []


STRONG = 10000  # a price


def within_reach(price):
    """A dearer gun is the next wish, not one for another week."""
    first = 3000  # of those that cost more than an hour's first money
    return price if price <= first else round(first * (price / first) ** 0.75 / 100) * 100


def record(name, text, category, price, hurts, clip_size, every, reload=1.8, reach=100, clips=5, drain=0, **fields):
    """`text`: the id of its name. `every`: seconds between attacks. `clips`: in the reserve. `drain`: rounds per second,
    for continuous fire. Other keywords are fields of the record without their "m_"."""
    icon = f"Assets/weapons/icons/{name}.asset"
    price = within_reach(price)
    reserve = fields.pop("reserve", clip_size * clips)
    ammo = {
        "m_ClipSize": clip_size,
        # An advert may give any gun to a newcomer, and the strongest shall not win his next ten fights.
        "m_InitialAmmo": reserve if price < STRONG else min(reserve, 2 * clip_size),
        "m_ShopAmmo": max(1, reserve * 2 // 5),
        "m_Prices": prices(max(50, price // 200 * 10)),
    }
    ammo["m_AmmoIcon"] = "Assets/gui/icons/Bullet.asset"
    if drain:
        ammo.update(m_ConsumeOverTime=True, m_ConsumePerSecond=drain)
    if fields.pop("infinite", False):
        ammo["m_IsInfinite"] = True
        del ammo["m_Prices"]  # nobody sells what it doesn't need
    RECORDS.append(
        {
            "id": f"Weapon.{name}",
            "m_WeaponCategory": category,
            "m_GunType": name,
            "m_GunLoad": {"gunType": name, "ammo": clip_size, "reserveAmmo": reserve},
            "m_NameID": text,
            "m_Icon": icon,
            "m_AssetReferenceSprite": icon,
            "m_BlueprintRef": f"Assets/weapons/guns/{name}.blueprint.json",
            "m_IsAllowedAimingShooting": True,
            "m_AimingShootingSettings": AIMING,
            "m_WeaponDamage": hurts,
            "m_Range": reach,
            "m_AttackSpeed": every,
            "m_ReloadDuration": reload,
            "m_IsAutomat": True,  # else a held trigger would stay dead after each blow that the shooter takes
            **{"m_" + key: value for key, value in fields.items()},
            "m_AmmoSettings": ammo,
            "m_Prices": prices(price),
            "m_RestrictedRunningModes": ["Climb", "Swim", "Rope"],
        }
    )


def save(name, kind, fields, *children, at_muzzle=()):
    """The template: the model, a muzzle with `at_muzzle` below it, a point for the left hand, and the weapon's class."""
    model = MODELS[name]
    loop = f"{name}_loop" in gun_sounds.SOUNDS and kind != "TechnoGun"
    source = fx.source(clip(f"{name}_loop") if loop else None, 90, loops=loop)
    weapon = {"m_WeaponSettingsID": f"Weapon.{name}", "m_ArmSound": clip("arm"), **fields}
    nodes = [
        shots.part(name),
        fx.node("muzzle", None, *at_muzzle, at=model.muzzle),
        fx.node("leftHand", at=model.palm),
    ]
    fx.save(f"weapons/guns/{name}", "", fx.effect(*nodes, *children, components={kind: weapon, "AudioSource": source}))


def firearm(name, kind, fields, *children, flash=None, **more):
    """`flash`: (colour, size) of the muzzle flash."""
    common = {
        "m_AttackPosition": "#muzzle",
        "m_ReloadSound": clip("reload"),
        "m_ReloadDoneSound": clip("reload_done"),
        "m_DryFireSound": clip("dry"),
        "m_LeftHandPosition": "#leftHand",
    }
    if name in gun_sounds.SOUNDS:
        common["m_AttackSound"] = clip(name)
    if flash:
        common["m_MuzzleEffectBlueprintRef"] = shots.muzzle_flash(*flash)
    save(name, kind, {**common, **fields}, fx.node("aim", {"AimShot": {}}), *children, **more)


def projectile_gun(name, projectile, flash, *children, kind="ProjectileWeapon", **fields):
    """Call after the gun's `record`: enough projectiles for half a second of fire are made in advance."""
    settings = RECORDS[-1]
    ready = settings.get("m_NumberOfAttacks", 1) * max(1, round(0.5 / settings["m_AttackSpeed"]))
    address = projectile if projectile.startswith("Assets/") else template(f"projectiles/{projectile}")
    firearm(
        name,
        kind,
        {"m_ProjectileBlueprintRef": address, "m_PreCacheProjectiles": ready, **fields},
        *children,
        flash=flash,
    )


def bullet_guns():
    small, large = ("flash", 0.45), ("flash", 0.75)
    pellets = dict(NumberOfAttacks=8, IsPelletsProjectile=True, reach=45)
    for name, text, category, price, hurts, clip_size, every, dispersion, projectile, flash, more in (
        ("Pistol", 60000, "Pistols", 800, damage(30, 15, ai=8), 12, 0.25, 0.5, "bullet", small, dict(reload=1.4)),
        ("M92", 60001, "Pistols", 2400, damage(28, 15, ai=7.5), 24, 0.16, 1, "bullet", small, {}),
        ("Browning", 60058, "Pistols", 900, damage(38, 18, ai=12), 13, 0.28, 0.4, "bullet", small, dict(reload=1.5)),
        (
            "Revolver",
            60002,
            "Pistols",
            2000,
            damage(70, 45, ai=15),
            6,
            0.55,
            0.3,
            "heavy_bullet",
            large,
            dict(reload=2.2),
        ),
        ("Uzi", 60003, "SMGs", 1200, damage(15, 9, ai=6), 32, 0.07, 2.5, "bullet", small, dict(reload=1.5, reach=60)),
        ("MP5", 60004, "SMGs", 3000, damage(20, 12, ai=6), 30, 0.09, 1.5, "bullet", small, dict(reload=1.6, reach=80)),
        ("SR2M", 60059, "SMGs", 3800, damage(22, 14, ai=6), 30, 0.09, 1.2, "bullet", small, dict(reload=1.7, reach=90)),
        (
            "Vector",
            60060,
            "SMGs",
            4500,
            damage(16, 10, ai=4.5),
            26,
            0.06,
            1.8,
            "bullet",
            small,
            dict(reload=1.5, reach=60),
        ),
        ("Cq16", 60005, "Rifles", 6000, damage(32, 22, ai=9), 30, 0.1, 1, "bullet", large, dict(reach=150)),
        ("Qk47", 60006, "Rifles", 5500, damage(36, 28, ai=10.5), 30, 0.12, 1.8, "bullet", large, dict(reach=150)),
        ("G36", 60061, "Rifles", 5000, damage(28, 20, ai=9), 30, 0.1, 0.9, "bullet", large, dict(reach=150)),
        ("AUG", 60062, "Rifles", 7000, damage(34, 22, ai=9), 30, 0.1, 0.7, "bullet", large, dict(reach=200)),
        ("Carbine", 60007, "Rifles", 7500, damage(65, 25, ai=13.5), 20, 0.18, 0.4, "bullet", small, dict(reach=200)),
        (
            "Peacekeeper",
            60063,
            "Rifles",
            3200,
            damage(85, 50, ai=25.5),
            8,
            0.75,
            0.3,
            "heavy_bullet",
            large,
            dict(reload=2.6, reach=200),
        ),
        (
            "SIG",
            60064,
            "Rifles",
            9500,
            damage(42, 26, ai=9),
            75,
            0.1,
            1.8,
            "heavy_bullet",
            large,
            dict(reload=3.2, reach=150, clips=3),
        ),
        (
            "WA2000",
            60065,
            "Rifles",
            16000,
            damage(215, 80, ai=36, CutLimbsChance=0.2),
            6,
            0.45,
            0.3,
            "sniper_ray",
            large,
            dict(reload=2.2, reach=450),
        ),
        (
            "Shotgun",
            60008,
            "Shotguns",
            3500,
            damage(16, 10, ai=5),
            6,
            0.8,
            5,
            "pellet",
            small,
            dict(reload=2.2, **pellets),
        ),
        (
            "D46Shotgun",
            60009,
            "Shotguns",
            9000,
            damage(15, 9, ai=3),
            16,
            0.3,
            6,
            "pellet",
            small,
            pellets,
        ),
        (
            "M98",
            60010,
            "Rifles",
            12000,
            damage(420, 120, ai=60, CutLimbsChance=0.4),
            5,
            1.1,
            0.3,
            "sniper_ray",
            large,
            dict(reload=2.5, reach=500),
        ),
        (
            "Minigun",
            60011,
            "Heavy",
            30000,
            damage(15, 25, ai=4.5),
            200,
            0.04,
            3,
            "heavy_bullet",
            large,
            dict(reload=3, clips=3),
        ),
        (
            "SmartSMG",
            60012,
            "SMGs",
            15000,
            damage(44, 12, ai=6.75),
            36,
            0.1,
            6,
            "smart_bullet",
            ("electric", 0.45),
            dict(ProjectileSpeed=60, reach=70),
        ),
    ):
        record(
            name,
            text,
            category,
            price,
            hurts,
            clip_size,
            every,
            **{"Dispersion": dispersion, "ProjectileSpeed": 200, **more},
        )
        if name == "M92":
            twin = {"OffHandWeapon": {"m_ProjectilePosition": "#twinMuzzle"}}
            twin = fx.node(
                "twin",
                twin,
                shots.part(name, name="twinModel"),
                fx.node("twinMuzzle", at=MODELS[name].muzzle),
                at=(-0.08, 0, 0),
            )
            projectile_gun(name, projectile, flash, twin)
        elif name == "Pistol":
            # In everybody's hands: officers shoot among passers-by.
            steady = {"Min": -dispersion, "Max": dispersion}
            projectile_gun(name, projectile, flash, m_DispersionOverride={"X": steady, "Y": steady, "Z": steady})
        elif name == "SmartSMG":
            projectile_gun(name, projectile, flash, m_Guidance=True, m_IsMovingTargetTracking=True, m_MaxTargetAngle=20)
        else:
            projectile_gun(name, projectile, flash)


def special_projectile_guns():
    """One gun for each kind of projectile."""
    puff, exhaust = ("steam", 0.6), ("fire", 1.2)
    explodes = dict(IgnoreImpactEffect=True)
    for name, text, category, price, hurts, clip_size, every, speed, projectile, flash, more in (
        (
            "Rpg",
            60013,
            "Heavy",
            20000,
            damage(300, 600, "Explosion", blast=(6, 14), ai=55),
            1,
            0.6,
            45,
            "rocket",
            exhaust,
            dict(clips=10, reach=200, **explodes),
        ),
        (
            "Guardian",
            60014,
            "Heavy",
            28000,
            damage(320, 600, "Explosion", blast=(6, 14), ai=55),
            2,
            0.9,
            35,
            "missile",
            exhaust,
            dict(reach=250, **explodes),
        ),
        (
            "Thumper",
            60015,
            "Heavy",
            9000,
            damage(20, 10, "Acid", blast=(5, 0)),
            3,
            0.8,
            28,
            "gas_canister",
            puff,
            explodes,
        ),
        (
            "Pulser",
            60016,
            "Rifles",
            18000,
            damage(180, 110, "Electricity", blast=(3, 7), ai=17.5),
            10,
            0.4,
            55,
            "plasma",
            ("plasma", 0.75),
            explodes,
        ),
        (
            "Eliminator",
            60017,
            "Pistols",
            11000,
            damage(25, 25, "Punch", HitForce=40),
            6,
            0.7,
            35,
            "sonic",
            ("sky", 0.75),
            dict(reach=25),
        ),
        (
            "Lasermatic",
            60018,
            "Rifles",
            16000,
            damage(56, 20, "Laser", IgniteChance=0.05, ai=7),
            40,
            0.12,
            200,
            "laser_ray",
            ("laser", 0.45),
            dict(reach=150),
        ),
        (
            "SnowGun",
            60019,
            "Heavy",
            17000,
            damage(10, 30, "Ability", blast=(4, 0)),
            4,
            0.9,
            35,
            "freezing",
            ("ice", 0.75),
            {**explodes, "IsEventItem": True},
        ),
        (
            "ToxicGun",
            60020,
            "SMGs",
            12000,
            damage(15, 25, "Acid"),
            12,
            0.35,
            35,
            "toxic",
            ("toxic", 0.45),
            dict(reach=50),
        ),
        (
            "Vulcan",
            60021,
            "Heavy",
            22000,
            damage(84, 35, "Acid", ai=7.5),
            24,
            0.2,
            40,
            "acid",
            ("acid", 0.45),
            dict(reach=60),
        ),
        ("Crossbow", 60022, "Rifles", 7000, damage(110, 20), 1, 0.4, 70, "arrow", None, dict(clips=20, reload=1.2)),
        (
            "BalloonGun",
            60023,
            "Pistols",
            6000,
            damage(0, 0, "Ability"),
            8,
            0.4,
            40,
            "balloon",
            puff,
            dict(reach=60, IgnoreImpactEffect=True),
        ),
        ("HeavenGun", 60024, "Rifles", 24000, damage(1, 1, "Ability"), 5, 0.9, 200, "heaven", ("holy", 0.75), {}),
        (
            "KittyGunAuto",
            60025,
            "SMGs",
            14000,
            damage(45, 70, "AnimalAttack"),
            10,
            0.3,
            28,
            "frog",
            puff,
            dict(reach=60),
        ),
        (
            "CatGun",
            60026,
            "Shotguns",
            13000,
            damage(25, 20, "Acid"),
            4,
            0.9,
            25,
            "pig_gas",
            ("toxic", 0.45),
            dict(reach=50),
        ),
        (
            "BubbleGun",
            60027,
            "Pistols",
            1500,
            damage(24, 8, "Ability"),
            30,
            0.15,
            16,
            "bubble",
            None,
            dict(reach=25, Dispersion=3, IgnoreImpactEffect=True),
        ),
    ):
        record(name, text, category, price, hurts, clip_size, every, ProjectileSpeed=speed, **more)
        kind = "ExplodableProjectileWeapon" if name in ("Rpg", "Guardian") else "ProjectileWeapon"
        projectile_gun(name, projectile, flash, kind=kind, **({"m_Guidance": True} if name == "Guardian" else {}))


def ray_guns():
    def ray_gun(name, kind, particles, ray=None, **fields):
        group = fx.node("particles", {"ParticlesGroup": {}}, *particles, active=False)
        firearm(name, kind, {**fields, **({"m_RayEffect": "#ray"} if ray else {})}, at_muzzle=[group, ray])

    continuous = dict(every=0, drain=10, clips=4, IgnoreImpactEffect=True)
    record(
        "BigLaser",
        60028,
        "Heavy",
        26000,
        damage(320, 260, "Laser", per_second=True, ai=40),
        100,
        reach=80,
        **continuous,
    )
    ray_gun("BigLaser", "LaserWeapon", [fx.glow(0.6, "laser")], fx.beam(0.16, "laser", 80, name="ray", active=False))
    record(
        "Terminator",
        60029,
        "SMGs",
        8000,
        damage(3, 120, "Burn", per_second=True, IsHeat=True),
        100,
        reach=6,
        **continuous,
    )
    ray_gun("Terminator", "Flamethrower", [shots.torch(16, 0.8, 0.36)], m_SphereCastRadius=0.12)
    record(
        "FireExtinguisher",
        60030,
        "SMGs",
        500,
        damage(4, 0, "Ability", per_second=True, crime=0.5),
        100,
        reach=3,  # it fells whoever it reaches
        **continuous,
    )
    foam = shots.jet(
        "foam", fx.rgba("white", 0.7), 8, 1, 0.42, fx.look("puff", lit=1), 60, 7, ColorOverLife=fx.FADE_OUT
    )
    ray_gun("FireExtinguisher", "FireExtinguisher", [foam], m_SphereCastRadius=0.12)


def launchers():
    blast = {"targetMask": SOLID}
    rockets = {**blast, "impactBlueprint": template("explosions/burst_small")}
    record(
        "RocketLauncher",
        60031,
        "Heavy",
        32000,
        damage(200, 220, "Explosion", ai=22.5),
        8,
        1,
        reload=2.5,
        reach=150,
    )
    curved = shots.rocket("RocketLauncherBullet", path=[[0, 1.2], [0.25, 0.5], [0.5, 0]])
    firearm(
        "RocketLauncher",
        "RocketLauncher",
        {**rockets, "rocketLauncherBullet": curved, "humanForceMultiplier": 1.2},
        flash=("fire", 1.2),
    )

    record("M202", 60032, "Heavy", 45000, damage(280, 400, "Explosion", ai=32.5), 4, 1, reload=2.5, reach=200)
    mark = fx.particles(
        "ring",
        color="laser",
        rate=2.1,
        Source="Point",
        Speed=0,
        Size=1,
        Lifetime=0.5,
        IsLocal=True,
        SizeOverLife=[[0, 1.4], [0.35, 1], [1, 1]],
        Look={"picture": "Assets/effects/lock.png", "brightness": 2.5},
    )
    markers = [{**mark, "name": f"marker{n}", "active": False} for n in range(4)]
    homing = {
        "rocketLauncherBullet": shots.rocket("RM202Bullet", preciseNavigation=True),
        "markers": [f"#marker{n}" for n in range(4)],
        "aimSound": clip("lock"),
    }
    firearm("M202", "M202", {**rockets, **homing, "humanForceMultiplier": 1.2}, markers, flash=("fire", 1.2))

    record(
        "GrenadeLauncher",
        60033,
        "Heavy",
        18000,
        damage(170, 350, "Explosion", ai=27.5),
        6,
        0.7,
        reload=2.6,
        clips=3,
        reach=45,
    )
    impacts = {
        "HumanImpacts": fx.clips("powers/body_impact_1", "powers/body_impact_2"),
        "VehicleImpacts": fx.clips("powers/vehicle_impact_1"),
    }
    firearm(
        "GrenadeLauncher",
        "GrenadeLauncher",
        {**blast, "bulletBlueprint": template("projectiles/launcher_shell"), "sounds": impacts},
        flash=("steam", 0.6),
    )

    record(
        "PlasmaLauncher",
        60034,
        "Heavy",
        36000,
        damage(420, 400, "Explosion", ai=80),
        4,
        1.1,
        reload=2.4,
        reach=150,
    )
    balls = [shots.plasma_ball(f"ball{n}") for n in range(4)]
    firearm(
        "PlasmaLauncher",
        "PlasmaLauncher",
        {**blast, "bullets": [f"#ball{n}" for n in range(4)]},
        balls,
        flash=("plasma", 1.2),
    )

    record("RiotGun", 60035, "Shotguns", 7000, damage(0, 60, "Acid", crime=0.5), 5, 0.9, reach=30)
    firearm(
        "RiotGun",
        "RiotGun",
        {"bulletBlueprint": shots.gas_canister(), "bulletSpeed": 950, **PAIN},
        flash=("steam", 0.6),
    )

    record("ParasiteGun", 60036, "Rifles", 15000, damage(20, 20, "Bite"), 1, 0.5, reload=1.5, clips=15, reach=120)
    loaded = shots.part("Parasite", name="parasite", size=0.7, at=(0, 0.16, 0.36))
    projectile_gun("ParasiteGun", shots.parasite(), None, loaded, kind="ParasiteGun", kranionBullet="#parasite")

    record("FrogGun", 60037, "Shotguns", 16000, damage(60, 120, "AnimalAttack"), 4, 0.7, reach=50)
    firearm("FrogGun", "FrogGun", {"frogBulletBlueprint": shots.frog_ball()}, flash=("steam", 0.6))

    record("SonicGun", 60038, "Heavy", 25000, damage(45, 120, "Punch"), 5, 1.2, reach=20)
    rings = fx.shock_ring(1.8, "sky", 0.35, Facing="Object", per_metre=0.8)
    wave = fx.node(
        "wave",
        {"SonicGunBullet": {"shotSpeed": 40}, "SonicGunTrigger": {}, **shots.trigger(1.6)},
        rings,
        active=False,
        layer="IgnoreRaycast",
    )
    sonic = {
        "sonicGunTrigger": "#wave/SonicGunTrigger",
        "sonicGunBullet": "#wave/SonicGunBullet",
        "sparks": ["#idle/Particles"],
        "sparksFire": "#burst/Particles",
    }
    firearm("SonicGun", "SonicGun", sonic, wave, at_muzzle=[fx.glow(0.25, "sky", name="idle"), burst("sky")])


def burst(color):
    return fx.sparks(24, 6, color, 0.03, 0.3, name="burst", PlaysByItself=False)


def charge_gun(name, kind, fields, *children, **more):
    save(name, kind, {"leftHandPosition": "#leftHand", "reloadClip": clip("reload"), **fields}, *children, **more)


def gravity_gun():
    record("GravityGun", 60039, "Heavy", 40000, damage(120, 250, "Punch"), 1, 0, clips=25, reach=15)
    line = fx.line(0.16, "amber")
    line["components"]["Line"]["m_Points"] = [[0, 0, 0]] * 32
    effect = {
        "lineRenderer": "#line/Line",
        "lineRendererOriginPositionTransform": "#beam",
        "lineRendererTargetPositionTransform": "#holdPoint",
        "grapplingHookEffectActive": True,
        "frequency": 2,
        "strength": 2,
        "curve": ["Loop", [0, 0, 6, 6], [0.25, 1, 0, 0], [0.5, 0, -6, -6], [0.75, -1, 0, 0], [1, 0, 6, 6], "Loop"],
        "magnitudeOverTime": [[0, 0.25], [1, 0.1]],
        "magnitudeOverDistance": [[0, 0], [0.5, 1], [1, 0.6]],
    }
    beam = fx.node(
        "beam", {"GravityGunEffect": effect}, line, fx.glow(0.7, "amber"), fx.arcs(0.9, "amber"), active=False
    )
    fields = {
        "gravityGunEffect": "#beam",
        "sparks": ["#idle/Particles"],
        "sparksFire": "#burst/Particles",
        "fireClip": clip("GravityGun"),
        "pullClip": clip("pull"),
        "dryFireClip": clip("dry"),
        "bulletPosition": "#holdPoint",
        "objectPoint": "#carrier",
        "glass": fx.glow_material("weapons/effects/see_through", "sky", 0.25, noise=0.1),
    }
    points = fx.node("holdPoint", at=(0, 0, 1.2)), fx.node("carrier")
    charge_gun(
        "GravityGun",
        "GravityGun",
        fields,
        *points,
        at_muzzle=[beam, fx.glow(0.2, "amber", name="idle"), burst("amber")],
    )


def oddities():
    head, car = template("explosions/inflate_head"), template("explosions/inflate_car")
    remarks = fx.clips("voices/man_hey", "voices/man_wow")
    record("VX102", 60040, "Pistols", 9000, damage(0, 0, "Explosion"), 1, 0.5, clips=15, reach=50)
    syringe = {
        "watchYourHeadClip": remarks,
        "fireClip": [clip("VX102")],
        "headExplosionBlueprint": head,
        "carExplosionBlueprint": car,
    }
    charge_gun("VX102", "Syringe", {**syringe, "trailBlueprint": shots.dart_trail("heal"), "bulletOut": "#muzzle"})

    record("HeadCracker", 60041, "Rifles", 19000, damage(5, 40), 4, 0.9)
    cracker = {
        "m_HeadExplosionBlueprint": head,
        "m_TrailBlueprint": shots.dart_trail("ember"),
        "m_AdditionalAttackSounds": remarks,
    }
    firearm("HeadCracker", "HeadCracker", cracker, flash=("ember", 0.45))

    record("Infector", 60042, "Rifles", 17000, damage(0, 0, "Internal"), 5, 0.8)
    firearm(
        "Infector",
        "Infector",
        {"m_TrailBlueprint": shots.dart_trail("toxic"), "m_DiseaseBlueprintRef": shots.disease()},
        flash=("toxic", 0.45),
    )

    record(
        "BeeGun", 60043, "Shotguns", 16000, damage(150, 0, "AnimalAttack"), 4, 0.9, reach=50, IgnoreImpactEffect=True
    )
    firearm("BeeGun", "BeeGun", {"beeBlueprint": shots.swarm(), "trailBlueprint": shots.bee_trail()})

    record("KittyGun", 60044, "Rifles", 12000, damage(90, 60), 1, 0.4, reload=1.3, clips=20)
    thrown = {"layerMask": SOLID, "hitForceBulletHumanMultiplier": 1.2}
    firearm(
        "KittyGun", "ParticleWeapon", {**thrown, "particleBullet": template("projectiles/bolt")}, flash=("steam", 0.6)
    )

    record("PigGun", 60045, "Shotguns", 14000, damage(35, 90, "Acid"), 6, 0.6, reach=60)
    pig = {
        **thrown,
        "hitForceBulletHumanMultiplier": 0.5,
        "hitForceBulletVehicleMultiplier": 0.6,
        "particleBullet": template("projectiles/choke_ball"),
        **PAIN,
    }
    firearm("PigGun", "PigGun", pig, flash=("toxic", 0.45))

    record("AcidGun", 60046, "Heavy", 21000, damage(300, 200, "Acid", ai=50), 6, 0.7, reach=25)
    firearm("AcidGun", "AcidGun", {"bulletBlueprint": shots.acid_blob()}, flash=("acid", 0.45))

    record("ElectricPistol", 60047, "Pistols", 6500, damage(20, 40, "Electricity"), 8, 0.5, reach=50)
    projectile_gun("ElectricPistol", shots.electric_bullet(), ("electric", 0.45))


def continuous_weapons():
    record("Flamethrower", 60048, "Heavy", 20000, damage(6, 150, "Burn", per_second=True), 100, 0, reserve=10, reach=12)
    volume = {
        "TriggerStaySensor": {},
        "BoxCollider": {"m_Center": [0, 0, 0.5], "m_Size": [1, 1, 1], "m_IsTrigger": True},
        "Body": shots.trigger(0)["Body"],
    }
    # Beside the muzzle, which is stretched to the flame's length
    flames = shots.flames(19, 1.4, 0.6, PlaysByItself=False)
    white_hot = [[0, 1, 0.95, 0.7], [1, 1, 0.6, 0.15], [0.4, 0.9], [1, 0]]
    core = shots.jet(
        "core",
        "white",
        19,
        0.8,
        0.3,
        fx.look("glow", brightness=1.4),
        70,
        3,
        ColorOverLife=white_hot,
        PlaysByItself=False,
    )
    fire = fx.node("fire", {"ParticlesGroup": {}}, flames, core, at=MODELS["Flamethrower"].muzzle)
    flame = {
        "flameParticles": "#fire/ParticlesGroup",
        "flameOuter": "#muzzle",
        "flameCollider": "#volume/TriggerStaySensor",
        "fireClip": clip("Flamethrower_loop"),
    }
    charge_gun(
        "Flamethrower",
        "FlamethrowerWeapon",
        {**flame, "layerMask": ["Climbable", "Ground", "NotClimb"], "maxDistance": 12},
        fire,
        at_muzzle=[fx.node("volume", volume, active=False, layer="IgnoreRaycast")],
    )

    record(
        "Fuser",
        60049,
        "Rifles",
        50000,
        damage(14, 25, "Electricity"),
        1,
        0,
        clips=0,
        reach=15,
        infinite=True,
        IgnoreImpactEffect=True,
    )
    beam = {
        "beam": "#beam",
        "attackPosition": "#muzzle",
        "leftHandPosition": "#leftHand",
        "range": 15,
        "ActivatedSound": clip("power_up"),
        "DeactivatedSound": clip("power_down"),
    }
    bolts = {
        "m_Width": 0.09,
        "m_Jitter": 0.12,
        "m_Step": 1.0,
        "m_Color": fx.rgba("heal"),
        "m_Strands": 3,
        "m_Look": fx.look("beam", brightness=2),
    }
    arc = {
        "LightningBeam": {**bolts, "m_MaxLength": 15, "m_Layers": SOLID},
        "Lightning": {},
        "BoxCollider": {"m_Center": [0, 0, 7.5], "m_Size": [0.5, 0.5, 15], "m_IsTrigger": True},
        "Body": shots.trigger(0)["Body"],
    }
    ray = fx.node("beam", arc, fx.glow(0.7, "heal"), active=False, layer="IgnoreRaycast")
    save("Fuser", "BeamWeapon", beam, at_muzzle=[ray])

    continuous = dict(every=0, drain=10, clips=4, IgnoreImpactEffect=True)
    record("InflateBeam", 60050, "SMGs", 18000, damage(0, 10, "Ability", per_second=True), 100, reach=35, **continuous)
    inflate = {
        "lighting": "#glow",
        "path": "#line/Line",
        "audioTarget": "#burstSound/AudioSource",
        "audioExplosion": fx.clips("blasts/pop", "blasts/squelch"),
        "bloodParticleBlueprint": shots.blood(),
        "carExplosionBlueprint": template("explosions/inflate_car"),
        "loopSound": clip("InflateBeam_loop"),
    }
    at_muzzle = [
        fx.glow(0.6, "coral", active=False),
        fx.line(0.14, "coral", active=False),
        fx.node("burstSound", {"AudioSource": fx.source()}),
    ]
    firearm("InflateBeam", "InflateBeamWeapon", inflate, at_muzzle=at_muzzle)

    record("VacuumGun", 60051, "Heavy", 35000, damage(0, 0, "Punch"), 100, reach=25, **continuous)
    draft = dict(
        PlaysByItself=False,
        Angle=17,
        Radius=1.3,
        Speed=[-13, -10],
        Size=[0.02, 0.035],
        Lifetime=0.35,
        IsLocal=True,
        Facing="Along",
        Stretch=0.1,
        ColorOverLife=fx.FADE_IN_OUT,
    )
    suction = fx.particles(
        "suction", color="sky", other="white", rate=140, Look=fx.look("Disc"), at=(0, 0, 4.2), **draft
    )
    firearm(
        "VacuumGun", "VacuumGun", {"m_Effect": "#suction/Particles", "m_FinishSound": clip("gulp")}, at_muzzle=[suction]
    )

    record(
        "TechnoGun",
        60052,
        "SMGs",
        22000,
        damage(5, 40, "Electricity", per_second=True, crime=0.5),
        100,
        reach=20,
        **continuous,
    )
    bolt = {
        "m_Width": 0.12,
        "m_Jitter": 0.12,
        "m_Step": 1.0,
        "m_Color": fx.rgba("plasma"),
        "m_Look": fx.look("beam", brightness=2),
    }
    lightning = fx.node("beam", {"LightningBeam": bolt}, active=False)
    floor = fx.shock_ring(9, "plasma", 0.9, rate=2.2, OtherColor=fx.rgba("heal"), at=(0, -1.1, 0))
    area = fx.node("area", None, floor, fx.motes(3, "plasma", rate=30, OtherColor=fx.rgba("heal")), active=False)
    music = fx.node("music", {"AudioSource": fx.source(clip("TechnoGun_loop"), 60, loops=True)})
    techno = {
        "m_Beam": "#beam/LightningBeam",
        "m_AreaEffect": "#area",
        "m_StatusEffectBlueprintRef": shots.dance(),
        "m_MusicAudio": "#music/AudioSource",
    }
    firearm("TechnoGun", "TechnoGun", techno, area, music, at_muzzle=[lightning])


def scopes():
    black = fx.emissive_material("weapons/effects/scope", "black", 0.3)
    views = [
        shots.part(
            "ScopeView",
            material=black,
            name=f"scope{name}",
            at=(0, 0, 0.3),
            components={"FpsWeapon": {"type": name, "fieldOfView": degrees}},
            active=False,
        )
        for name, degrees in SCOPES.items()
    ]
    camera = fx.node(
        "camera",
        {"RecoilWithCamera": {"playerCamera": "#camera/Camera", "cameraRecoilStrength": -0.9}},
        fx.node("scopes", {"FpsWeaponManager": {}}, views),
    )
    fx.write("frame/GameCamera.blueprint.json.d/guns.json", "Recoil, and the views through scopes.", fx.effect(camera))


def pickup(name, place):
    low, high = MODELS[name].shape.bounds()
    look = {
        "look": {
            "children": fx.children(shots.part(name, name=f"model{name}", at=[float(v) for v in -(low + high) / 2]))
        }
    }
    load = {"CollectableGunLoad": {"m_GunType": name, "autoDestroyTime": 0}}
    x, z = place
    return fx.node(f"gun{name}", load, base=template("pickups/pickup"), tag="GunLoad", at=(x, 0.13, z), changes=look)


def event_pickups():
    """The hero keeps such a gun until the event is over."""
    fx.write("events/Christmas.blueprint.json.d/guns.json", "", fx.effect(pickup("SnowGun", (0, 6.5))))


def city_pickups():
    """Along the pavements of the starting island: what costs less than an hour's pay, and ammunition for what the hero
    has from the start. Every other gun is for sale, in boxes, or in somebody's hands."""
    cheap = [
        record
        for record in sorted(RECORDS, key=lambda r: r["m_Prices"]["m_Prices"][0]["quantity"])
        if record["m_Prices"]["m_Prices"][0]["quantity"] <= DEAREST_PICKUP
        and record["m_GunType"] != STARTING_GUN
        and not record.get("m_IsEventItem")
    ]
    places = [(42, -54), (-78, 54), (102, 114)]  # the dearer, the farther from where the hero starts
    assert len(cheap) <= len(places), "no place is left for a gun"
    pickups = [pickup(record["m_GunType"], place) for record, place in zip(cheap, places)]
    load = {"CollectableGunLoad": {"m_GunType": STARTING_GUN, "autoDestroyTime": 0}}
    for n, (x, z) in enumerate(
        [(-42, -54), (78, -54), (-102, 6), (42, 6), (102, 54), (-18, 66), (42, 126), (-78, 126)]
    ):
        pickups.append(fx.node(f"ammunition{n + 1}", load, base=template("pickups/ammunition"), at=(x, 0.13, z)))
    fx.write("city/Pickups.blueprint.json.d/guns.json", "", fx.effect(pickups))


def main():
    for family in (
        bullet_guns,
        special_projectile_guns,
        ray_guns,
        launchers,
        gravity_gun,
        oddities,
        continuous_weapons,
    ):
        family()
    fx.write("Settings/WeaponSettings.asset.d/guns.json", "", {"items": RECORDS})
    preset = [{"weaponID": f"Weapon.{STARTING_GUN}"}]
    fx.write("Settings/Vandrel.asset.d/guns.json", "What a new profile starts with.", {"weapons": {"weapons": preset}})
    scopes()
    city_pickups()
    event_pickups()


if __name__ == "__main__":
    main()
