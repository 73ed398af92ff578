"""The gun truck: a pickup whose turret carries four weapons in turn."""

import fx
from blasts.thrown_meshes import save_clips
from firearms import shots
from firearms.kit import damage
from firearms.shots import BULLET, clip, template
from vehicle_prices import vehicle_prices
from vehicles.heavy_kit import animator, state, to

OUTPUT = 'vehicles'

TRUCK_NAME = 60057  # ids of texts
WEAPONS = {  # model: its name, its damage
    "TurretBarrels": (60053, damage(30, 30)),
    "TurretPod": (60054, damage(220, 600, "Explosion")),
    "TurretFreezer": (60055, damage(20, 40, "Ability")),
    "TurretHorn": (60056, damage(0, 0, "Ability")),
}


def records():
    for name, (text, hurts) in WEAPONS.items():
        icon = f"Assets/weapons/icons/{name}.asset"
        named = {
            "id": f"Weapon.{name}",
            "m_NameID": text,
            "m_Icon": icon,
            "m_AssetReferenceSprite": icon,
        }
        yield {**named, "m_WeaponDamage": hurts, "m_Range": 300, "m_AmmoSettings": {"m_IsInfinite": True}}


def mounted(name, kind, fields, *children, length=1):
    components = {kind: {"m_WeaponSettingsID": f"Weapon.{name}", **fields}, "AudioSource": fx.source(None, 120)}
    return fx.node(
        name, components, shots.part(name, name=f"{name}Model"), fx.node(f"{name}Muzzle", at=(0, 0, length)), *children
    )


def launcher(name, missile, sound, flash, *children, length=1, **fields):
    flash = shots.save(f"turret_{flash[0]}", "", *shots.flash_layers(*flash), components=fx.pooled(0.3))
    common = {
        "MissileOuter": [f"#{name}Muzzle"],
        "Missile": missile,
        "SoundGun": [clip(sound)],
        "SoundReloading": clip("reload"),
        "SoundReloaded": clip("reload_done"),
        "takeWeaponClip": clip("arm"),
        "Muzzle": flash,
        "MuzzleLifeTime": 0.3,
        "CrosshairTexture": "Assets/weapons/mark_cross.png",
        "AmmoReserve": 2_000_000_000,  # nothing refills it
        "range": 300,
    }
    return mounted(name, "WeaponLauncher", {**common, **fields}, *children, length=length)


def machine_gun():
    casing = shots.save("casing", "", shots.part("Casing", size=1.5), components={"Body": {"m_Mass": 0.5}})
    port = fx.node("port", at=(0.18, 0.05, 0.1), rotation=(-35, 90, 0))
    spin = {"TorqueObject": "#TurretBarrelsModel", "TorqueSpeedAxis": [0, 0, 1200]}
    shells = {"Shell": casing, "ShellOuter": ["#port"], "ShellOutForce": 90, "ShellLifeTime": 0.7}
    rounds = dict(Ammo=100, AmmoMax=100, ReloadTime=2, FireRate=0.04, Spread=1.5, isAutomat=True)
    return launcher(
        "TurretBarrels",
        template("projectiles/ray_shot"),
        "mounted_gun",
        ("flash", 0.9),
        port,
        length=1.1,
        **rounds,
        **spin,
        **shells,
    )


def pod_controller():
    """The tubes kick at each shot, and slide back into their rack while they are loaded."""
    slides = {"rest": (1, (0, 0)), "kick": (0.5, (0, -0.2, -0.08, 0, 0, 0)), "load": (3, (0, -0.5, -0.5, -0.5, 0))}
    moved = ("TurretPodModel", "secondPod")
    clips = {
        name: (seconds, {part: ("translation", [(0, 0, z) for z in keys]) for part in moved})
        for name, (seconds, keys) in slides.items()
    }
    save_clips(f"{fx.CONTENT}/clips/turret_pod.glb", clips)
    clip = "Assets/clips/turret_pod.glb#{}".format
    load = to("Load", "reload")
    states = [
        state("Rest", clip("rest"), load, to("Kick", "shoot", seconds=0)),
        state("Kick", clip("kick"), load, to("Rest", "!shoot", seconds=0.1)),
        state("Load", clip("load"), to("Rest", "!reload")),
    ]
    return animator("turret_pod", {"Bool": "shoot reload"}, states)


def missile_pod():
    homing = {"MoverMissile": {"Speed": 45}, "Body": {"m_UsesGravity": False}}
    missile = shots.save(
        "turret_missile", "", *shots.exhaust(-0.3), components=homing, base=template("projectiles/shell")
    )
    rounds = dict(Ammo=4, AmmoMax=4, ReloadTime=3, FireRate=0.35)
    seeker = dict(Seeker=True, TimeToLock=1, DistanceLock=80, AimDirection=0.95, ShowHUD=False)
    twin = fx.effect(shots.part("TurretPod", at=(0, 0.32, 0)), fx.node("ProjectileOuter", at=(0, 0.32, 0.9)))
    twin = fx.save("vehicles/gun_truck_second_pod", "", twin)
    pair = fx.node("secondPod", {"PairWeapon": {"replacementBlueprint": twin}})
    parts = {"pairWeapon": "#secondPod/PairWeapon", "weaponAnimator": "#TurretPod/Animator"}
    pod = launcher("TurretPod", missile, "Rpg", ("fire", 1.2), pair, length=0.9, **rounds, **seeker, **parts)
    pod["components"]["Animator"] = {"m_Controller": pod_controller(), "m_HasRootMotion": False}
    return pod


def frost_cannon():
    freezing = {
        "frozenEffect": template("status/ice"),
        "effectBlueprint": template("overlays/frost"),
        "explosion": "#wave/ProgressiveExplosion",
        "m_FlightEffect": "#flight",
        "m_ExplosionAudioClip": clip("SnowGun"),
        "m_ImpactScheme": "Assets/templates/impacts/Scheme.asset",
    }
    flight = fx.node("flight", None, shots.orb("ice", 0.35), fx.glow(1.2, "ice"), fx.trail(0.3, "ice"))
    wave = fx.node("wave", base=template("explosions/frost_wave"), active=False)
    components = {"FreezingBullet": freezing, "MoverBullet": {"Speed": 40, "Lifetime": 6}, **shots.weightless(0.2)}
    ball = shots.save("turret_frost", "", flight, wave, components=components, **BULLET)
    return launcher("TurretFreezer", ball, "SnowGun", ("ice", 1.2), Ammo=3, AmmoMax=3, ReloadTime=2.5, FireRate=0.5)


def gift_horn():
    def shower(color):
        thrown = dict(rate=9, Angle=12, Radius=0.05, Gravity=0.8, PlaysByItself=False, name=f"{color}Parcels")
        gifts = fx.debris(0, 13, color, 0.35, "Assets/weapons/guns.glb#Gift", 2.5, **thrown)
        return fx.node(f"{color}Gifts", {"GiftEmitterGameplayEffect": {}}, gifts, active=False)

    colors = ("laser", "heal", "sky")
    showers = {"m_Particles": [f"#{color}Gifts/GiftEmitterGameplayEffect" for color in colors]}
    return mounted(
        "TurretHorn", "SleightGiftEmitterWeapon", showers, fx.node("mouth", None, *map(shower, colors), at=(0, 0, 0.95))
    )


def main():
    weapons = {
        "WeaponController": {"TargetTag": ["Enemy", "Car"], "HandleWeaponActivation": True, "ShowCrosshair": True}
    }
    handle = {"PlayerGunHandle": {"buttonName": "TankMinigun", "VehicleType": "Tank"}}
    turret = fx.node(
        "turret",
        {**handle, **weapons},
        shots.part("Turret", name="turretModel"),
        machine_gun(),
        missile_pod(),
        frost_cannon(),
        gift_horn(),
        at=(0, 2.1, -1.3),
    )
    post = shots.part("Post", name="post", at=(0, 2.1, -1.3))
    manager = {"ArmedCarManager": {"m_GunHandle": "#turret/PlayerGunHandle", "m_Weapons": "#turret/WeaponController"}}
    # The camera looks over the turret, which would otherwise cover the crosshair.
    hub = {"VehicleComponents": {"cameraViewSetting": {"distance": 9.2, "height": 3.3}}}
    truck = fx.save(
        "vehicles/gun_truck",
        "",
        fx.effect(post, turret, components=manager | hub, base="Assets/vehicles/pickup.blueprint.json"),
    )

    fx.write("Settings/WeaponSettings.asset.d/gun_truck.json", "", {"items": list(records())})
    record = {
        "prices": vehicle_prices(60000),
        "id": "Vehicle.GunTruck",
        "type": "Car",
        "nameLocalizeID": TRUCK_NAME,
        "motorSoundsID": "Motor.Car",
    }
    looks = {"deformableBlueprint": truck, "blueprintReference": truck}
    fx.write("Settings/VehicleSettings.asset.d/gun_truck.json", "", {"futuristicCars": [{**record, **looks}]})

    table = {"Records": [{"m_Category": "Futuristic", "m_Vehicle": record["id"], "m_Probability": 1}]}
    spot = fx.node(
        "gunTruck",
        {"VehicleSpawnPoint": {"m_SpawnTable": table, "bounds": {"center": [0, 0.9, 0], "size": [2, 1.4, 5]}}},
        at=(-20, 0.14, -67.8),
        rotation=(0, 270, 0),
    )
    fx.write(
        "city/Parking.blueprint.json.d/gun_truck.json", "A short walk from where the hero starts.", fx.effect(spot)
    )


if __name__ == "__main__":
    main()
