"""The look of every hand gun, by its gun type, and of the parts that move or fly."""

from firearms.kit import BORE, Model


def handgun(slide="steel", grip="ink", length=0.17):
    gun = Model().grip(grip).slab((-0.035, length), (0.052, 0.095), 0.032, slide)
    gun.slab((-0.02, length - 0.02), (0.036, 0.056), 0.028, "ink").slab(
        (length - 0.02, length - 0.01), (0.09, 0.105), 0.008, "ink"
    )
    return gun.barrel((length, length + 0.012), 0.01)


def long_gun(body="slate", front=0.2, furniture="ink", height=0.11, width=0.046, stock=0.26, solid=True):
    """Grip, receiver and stock."""
    gun = Model().grip(furniture).slab((-0.07, front), (0.035, height), width, body).hold(0.27)
    return gun.stock(furniture, stock, solid) if stock else gun


def ray_pistol(body, glow, bulb=0.042):
    gun = Model().grip().turned([(-0.06, 0.015), (-0.03, bulb), (0.05, bulb), (0.11, 0.018)], body)
    return gun.rings((0.12, 0.19), 3, 0.034, body, glow, end=0.022).barrel((0.1, 0.22), 0.01, "steel")


def cannon(body, radius=0.06, length=0.5, band="ink", mouth=1.2):
    """A fat barrel on two grips."""
    y = 0.045 + radius
    gun = Model().grip().foregrip(0.26, 0.05)
    gun.turned([(-0.16, radius * 0.5, band), (-0.13, radius), (length - 0.08, radius)], body, y=y)
    return gun.barrel((length - 0.08, length), radius * 1.05, band, radius * mouth, y=y)


def shoulder_tube(color, radius=0.05, band="ink"):
    gun = Model().grip().foregrip(0.22, 0.06)
    gun.turned([(-0.5, radius * 1.5, band), (-0.38, radius), (0.4, radius)], color, y=0.11)
    gun.slab((-0.03, 0.25), (0.045, 0.115 - radius), 0.03, band)
    return gun.slab((0.05, 0.12), (0.11, 0.21), 0.02, band, x=0.04)


def rocket_box(color, band):
    gun = Model().grip().foregrip(0.22, 0.06).slab((-0.35, 0.42), (0.05, 0.23), 0.18, color)
    gun.slab((0.3, 0.35), (0.044, 0.236), 0.19, band).slab((-0.3, -0.25), (0.044, 0.236), 0.19, band)
    return gun.cluster((0.42, 0.46), 0.036, 4, 0.062, y=0.14)


def animal_gun(skin, belly, size=0.085):
    """A creature's head as the muzzle."""
    gun = long_gun(belly, 0.25, "bark", stock=0.2).tube((0.02, 0.34), 0.05, skin, y=0.09)
    gun.ball((0, 0.1, 0.39), (size, size * 0.85, size * 1.1), skin)
    return gun.barrel((0.44, 0.49), 0.036, belly, y=0.085)


def ears(gun, color, z=0.37, y=0.15, height=0.07):
    for x in (-0.05, 0.05):
        gun.rod((x, y, z), (x * 1.4, y + height, z), 0.028, color, tip=0.003)
    return gun


def bow(gun, z, span, color):
    for x in (-span, span):
        gun.rod((0, 0.09, z), (x * 0.6, 0.09, z - 0.02), 0.014, color).rod(
            (x * 0.6, 0.09, z - 0.02), (x, 0.09, z - 0.11), 0.012, color, 0.006
        )
        gun.rod((x, 0.09, z - 0.11), (0, 0.115, 0.06), 0.003, "cream")
    return gun


def claws(gun, z, color):
    for x, y in ((0, 1), (-0.87, -0.5), (0.87, -0.5)):
        points = [(x * r, 0.11 + y * r, z + ahead) for r, ahead in ((0.05, 0), (0.125, 0.09), (0.07, 0.21))]
        gun.rod(points[0], points[1], 0.014, color).rod(points[1], points[2], 0.014, color, 0.004)
    return gun


def speaker(gun, z, radius, y, color):
    gun.turned([(z - 0.12, radius * 0.3), (z - 0.05, radius * 0.55), (z, radius)], color, y=y, sides=12)
    return gun.barrel((z, z + 0.012), radius, "steel", y=y).ball((0, y, z + 0.01), radius * 0.28, color)


def striped(gun, z, radii, colors, y):
    step = (z[1] - z[0]) / (len(radii) - 1)
    return gun.turned([(z[0] + i * step, r, colors[i % len(colors)]) for i, r in enumerate(radii)], colors[0], y=y)


def firearms():
    yield "Pistol", handgun()
    yield "M92", handgun("amber", "bark", 0.19)
    revolver = (
        Model()
        .grip("wood")
        .slab((-0.03, 0.09), (0.04, 0.1), 0.026, "concrete")
        .tube((0.015, 0.075), 0.03, "steel", y=0.068, sides=6)
    )
    yield "Revolver", revolver.slab((0.09, 0.25), (0.085, 0.1), 0.012, "concrete").barrel(
        (0.08, 0.26), 0.014, "concrete", y=0.08
    )
    uzi = (
        long_gun("ink*1.6", 0.15, stock=0)
        .magazine(-0.025, 0.2, "steel", 10, 0.035)
        .handle((-0.02, 0.03), 0.125, "amber")
    )
    yield "Uzi", uzi.barrel((0.15, 0.22), 0.012).hold(0.02, -0.01)
    smg = (
        long_gun(stock=0.22, solid=False)
        .slab((0.18, 0.31), (0.035, 0.1), 0.052, "ink")
        .magazine(0.12, 0.17, lean=-18, depth=0.035)
    )
    yield "MP5", smg.barrel((0.31, 0.38), 0.012).slab((0.29, 0.305), (0.1, 0.135), 0.02, "ink").hold(0.24)
    smart = long_gun("white", 0.33, "navy", 0.125, stock=0.18).slab(
        (0.05, 0.3), (0.085, 0.1), 0.05, "sky", material="LampBlue"
    )
    yield "SmartSMG", smart.scope((0.02, 0.18), 0.16, "navy").magazine(0.11, 0.11, "navy").barrel(
        (0.33, 0.38), 0.022, "navy"
    )
    rifle = long_gun().tube((0.2, 0.43), 0.028, "ink").magazine(0.11, 0.15, "steel").handle((0, 0.15), 0.15)
    yield "Cq16", rifle.barrel((0.43, 0.6), 0.011).slab((0.44, 0.46), (0.08, 0.15), 0.012, "ink")
    rugged = (
        long_gun("ink*1.5", furniture="wood")
        .slab((0.2, 0.38), (0.04, 0.11), 0.05, "wood")
        .magazine(0.11, 0.1, "terracotta")
    )
    rugged.slab((0.135, 0.19), (-0.14, -0.04), 0.026, "terracotta", lean=-32).tube((0.38, 0.48), 0.01, "ink", y=0.1)
    yield "Qk47", rugged.barrel((0.38, 0.6), 0.011)
    carbine = long_gun("sand", 0.38, "sand*0.7", stock=0.22).magazine(0.11, 0.13).scope((0.02, 0.19)).foregrip(0.29)
    yield "Carbine", carbine.barrel((0.38, 0.52), 0.02)
    pump = (
        long_gun("ink*1.5", 0.16, "wood", 0.1)
        .tube((0.16, 0.55), 0.013, "slate", y=0.048)
        .tube((0.22, 0.39), 0.026, "wood", y=0.045)
    )
    yield "Shotgun", pump.barrel((0.16, 0.62), 0.016, "slate", y=0.082).hold(0.29, 0.02)
    yield "D46Shotgun", long_gun("red", 0.36, height=0.125).drum(0.15, 0.075, "ink").handle((0, 0.3), 0.16).barrel(
        (0.36, 0.48), 0.024
    )
    sniper = (
        long_gun("moss", 0.4, "moss", 0.095, stock=0.3)
        .scope((-0.02, 0.26))
        .magazine(0.1, 0.07)
        .tube((0.4, 0.78), 0.013, "ink")
    )
    yield "M98", sniper.barrel((0.78, 0.85), 0.022).rod((0, 0.05, 0.38), (0, 0.02, 0.62), 0.008, "steel")
    minigun = (
        Model()
        .grip()
        .tank((-0.14, 0.26), 0.07, "slate", 0.11)
        .drum(0.12, 0.08, "moss", width=0.12)
        .handle((0.02, 0.2), 0.23)
    )
    yield "Minigun", minigun.cluster((0.26, 0.78), 0.013, 6, 0.038, "steel", 0.11).rings(
        (0.42, 0.72), 2, 0.058, "ink", y=0.11
    ).hold(0.3, 0.05)


def more_firearms():
    service = handgun("ink*1.6", "wood", 0.2).slab((-0.05, -0.03), (0.07, 0.105), 0.01, "steel")
    yield "Browning", service.slab((0.075, 0.2), (0.03, 0.05), 0.03, "steel")
    compact = Model().grip("ink").slab((-0.08, 0.26), (0.07, 0.125), 0.046, "slate")
    compact.slab((0.05, 0.2), (-0.03, 0.08), 0.044, "ink*1.5", lean=-24).magazine(0.1, 0.2, "ink", 0, 0.032)
    compact.stock("ink", 0.24, solid=False).slab((-0.02, 0.1), (0.125, 0.145), 0.02, "coral")
    yield "Vector", compact.barrel((0.16, 0.33), 0.013, y=0.06).hold(0.2, -0.02)
    folding = long_gun("moss*0.8", 0.2, "bark", 0.1, stock=0).magazine(-0.02, 0.19, "ink", 8, 0.036)
    for x in (-0.026, 0.026):
        folding.rod((x, 0.11, -0.06), (x, 0.11, 0.2), 0.006, "steel")
    folding.slab((0.19, 0.205), (0.06, 0.125), 0.06, "steel").foregrip(0.16, 0.05, "bark")
    yield "SR2M", folding.barrel((0.2, 0.31), 0.014)
    bullpup = (
        Model()
        .grip("moss*0.7")
        .slab((-0.34, 0.16), (0.02, 0.1), 0.05, "moss")
        .slab((-0.36, -0.34), (-0.03, 0.1), 0.045, "ink")
    )
    bullpup.slab((-0.34, -0.12), (-0.03, 0.05), 0.044, "moss", lean=0).magazine(-0.2, 0.2, "cream*0.7", 8)
    bullpup.scope((0.0, 0.2), 0.16, "ink").foregrip(0.24, 0.06, "moss*0.7").slab((0.15, 0.27), (0.05, 0.1), 0.03, "ink")
    yield "AUG", bullpup.barrel((0.26, 0.5), 0.011)
    infantry = long_gun("ink*1.3", 0.4, "ink", stock=0.28, solid=False).magazine(0.1, 0.16, "sky", -14)
    infantry.handle((-0.02, 0.26), 0.17).slab((0.0, 0.08), (0.15, 0.19), 0.03, "ink*1.3")
    yield "G36", infantry.slab((0.22, 0.38), (0.03, 0.06), 0.05, "slate").barrel((0.4, 0.56), 0.012)
    lever = Model().grip("wood").slab((-0.06, 0.14), (0.03, 0.105), 0.034, "amber").stock("wood", 0.32)
    for start, end in (
        ((0.02, -0.03), (0.05, -0.09)),
        ((0.05, -0.09), (-0.03, -0.11)),
        ((-0.03, -0.11), (-0.07, -0.06)),
    ):
        lever.rod((0, start[1], start[0]), (0, end[1], end[0]), 0.007, "steel")
    lever.slab((0.14, 0.36), (0.035, 0.075), 0.04, "wood").tube((0.14, 0.6), 0.011, "ink*1.5", y=0.055)
    yield "Peacekeeper", lever.barrel((0.14, 0.68), 0.012, "ink*1.5", y=0.088).rings(
        (0.42, 0.56), 2, 0.018, "amber", y=0.075
    ).hold(0.25)
    squad = (
        long_gun("sand*0.8", 0.36, "ink", 0.115, stock=0.28)
        .drum(0.14, 0.07, "moss", -0.03, 0.09)
        .handle((0.08, 0.24), 0.17)
    )
    for x in (-1, 1):
        squad.rod((0, 0.06, 0.5), (x * 0.05, -0.1, 0.56), 0.007, "steel")
    yield "SIG", squad.tube((0.36, 0.5), 0.02, "slate").barrel((0.5, 0.66), 0.012)
    marksman = (
        Model()
        .grip("wood")
        .slab((-0.34, 0.3), (0.05, 0.1), 0.044, "ink*1.5")
        .slab((-0.33, -0.07), (-0.02, 0.055), 0.04, "wood")
    )
    marksman.slab((-0.355, -0.335), (-0.04, 0.11), 0.045, "ink").magazine(-0.16, 0.1, "ink", 0).scope(
        (-0.08, 0.2), 0.16
    )
    marksman.slab((0.1, 0.32), (0.02, 0.055), 0.046, "wood").rod((0, 0.095, 0.29), (0, 0.095, 0.52), 0.008, "ink")
    yield "WA2000", marksman.barrel((0.3, 0.62), 0.014, "ink*1.5").turned([(0.6, 0.02), (0.68, 0.024)], "ink").hold(
        0.24
    )


def launchers():
    rpg = shoulder_tube("bark", 0.035).turned(
        [(0.4, 0.025), (0.5, 0.065), (0.56, 0.065), (0.74, 0.008)], "moss", y=0.11
    )
    rpg.muzzle = (0, 0.11, 0.76)
    yield "Rpg", rpg
    yield "Guardian", shoulder_tube("sand", 0.06).barrel((0.4, 0.55), 0.075, "slate", y=0.11).scope(
        (-0.05, 0.2), 0.21, "slate"
    )
    salvo = Model().grip().foregrip(0.22, 0.05).slab((-0.03, 0.25), (0.04, 0.08), 0.03, "ink")
    salvo.cluster((-0.35, 0.5), 0.04, 4, 0.056, "moss", 0.14)
    yield "RocketLauncher", salvo.rings((-0.25, 0.38), 3, 0.105, "amber", y=0.14)
    yield "M202", rocket_box("slate", "red").scope((0, 0.2), 0.27)
    revolving = (
        long_gun("moss", 0.08, solid=False)
        .tube((0.08, 0.23), 0.075, "slate", y=0.05, sides=6)
        .slab((0.04, 0.3), (0.12, 0.14), 0.03, "ink")
    )
    yield "GrenadeLauncher", revolving.barrel((0.23, 0.5), 0.034, "moss", y=0.09).foregrip(0.31, 0.06)
    yield "Thumper", long_gun("ink", 0.12, "wood").slab((0.12, 0.33), (0.02, 0.06), 0.055, "wood").barrel(
        (0.1, 0.46), 0.036, "leaf", y=0.085
    )
    riot = long_gun("navy", 0.14, "amber").drum(0.16, 0.07, "white", 0.03).barrel((0.14, 0.45), 0.038, "navy", y=0.085)
    yield "RiotGun", riot.rings((0.3, 0.42), 3, 0.042, "white", y=0.085).foregrip(0.31, 0.05)
    plasma = cannon("plum", 0.07, 0.52, "ink").rings((0.05, 0.36), 5, 0.08, "sky", "LampBlue", 0.115)
    yield "PlasmaLauncher", plasma.slab((-0.1, 0.3), (0.19, 0.215), 0.02, "white")
    pulser = (
        long_gun("indigo", 0.3, "white", 0.13, stock=0.2)
        .ball((0, 0.14, 0.1), 0.055, "coral")
        .rings((0.32, 0.46), 4, 0.05, "red", "LampRed", end=0.028)
    )
    yield "Pulser", pulser.barrel((0.3, 0.5), 0.016, "white")
    yield "SonicGun", speaker(
        long_gun("teal", 0.37, height=0.13, width=0.07, stock=0.2).handle((0, 0.2), 0.18), 0.48, 0.12, 0.09, "teal"
    )
    yield "Eliminator", speaker(ray_pistol("white", "LampBlue"), 0.28, 0.075, BORE, "red")
    yield "Crossbow", bow(
        long_gun("wood", 0.5, "wood", 0.1, 0.036).barrel((0.1, 0.56), 0.007, "steel", y=0.11), 0.48, 0.3, "ink"
    )
    harpoon = (
        long_gun("blue", 0.5, "ink", 0.1)
        .tank((0.08, 0.34), 0.03, "amber", 0.008)
        .barrel((0.1, 0.66), 0.008, "steel", y=0.105)
    )
    yield "KittyGun", harpoon.tube((0.62, 0.72), 0.028, "steel", 0.002, y=0.105, sides=4).hold(0.27, -0.02)


def energy_weapons():
    yield "ElectricPistol", ray_pistol("amber", "LampBlue").ball((0.022, BORE, 0.212), 0.014, "sky").ball(
        (-0.022, BORE, 0.212), 0.014, "sky"
    )
    lasermatic = long_gun("white", 0.4, "red", 0.12, stock=0.2).slab(
        (0.02, 0.38), (0.07, 0.085), 0.05, "red", material="LampRed"
    )
    yield "Lasermatic", lasermatic.magazine(0.1, 0.08, "red").barrel((0.4, 0.52), 0.02, "steel", 0.008)
    laser = (
        cannon("chalk", 0.06, 0.45, "red", 0.6)
        .rings((0.5, 0.68), 4, 0.06, "red", "LampRed", 0.105, 0.03)
        .handle((-0.05, 0.2), 0.22)
    )
    yield "BigLaser", laser.barrel((0.45, 0.74), 0.014, "steel", y=0.105)
    fuser = cannon("ink*1.6", 0.05, 0.42, "leaf", 0.7).rings((0.02, 0.3), 6, 0.06, "leaf", "LampGreen", 0.095)
    yield "Fuser", fuser.slab((0.3, 0.6), (0.14, 0.16), 0.03, "steel").slab((0.3, 0.6), (0.03, 0.05), 0.03, "steel")
    gravity = cannon("slate", 0.065, 0.34, "steel", 0.8).tube((0.02, 0.2), 0.072, "amber", y=0.11, material="LampAmber")
    yield "GravityGun", claws(gravity.handle((-0.08, 0.24), 0.23), 0.3, "steel")
    techno = (
        Model().grip().slab((-0.1, 0.36), (0.04, 0.22), 0.11, "plum").handle((0, 0.26), 0.27, "steel").foregrip(0.26)
    )
    for z, color in ((0.01, "mint"), (0.23, "coral")):
        techno.drum(z, 0.07, color, 0.13, 0.125).drum(z, 0.03, "ink", 0.13, 0.135)
    yield "TechnoGun", techno.barrel((0.36, 0.44), 0.03, "steel", 0.05, y=0.13)
    heaven = long_gun("white", 0.2, "amber", stock=0.2).turned([(0.2, 0.014), (0.42, 0.02), (0.52, 0.045)], "amber")
    for step in range(3):
        heaven.slab((-0.04 + step * 0.045, step * 0.045), (0.1, 0.24 - step * 0.04), 0.07, "white", lean=-30)
    yield "HeavenGun", heaven.barrel((0.52, 0.56), 0.045, "amber", 0.085)
    snow = cannon("sky", 0.05, 0.46, "white", 1.6).ball((0, 0.2, 0.05), 0.075, "white")
    yield "SnowGun", snow.rings((0.2, 0.32), 3, 0.06, "blue", y=0.095)


def sprayers():
    flame = (
        long_gun("slate", 0.3, stock=0)
        .tank((0.07, 0.3), 0.055, "red", -0.025)
        .tube((0.3, 0.56), 0.02, "steel")
        .hold(0.33, 0.04)
    )
    yield "Flamethrower", flame.barrel((0.56, 0.68), 0.036, "ink").rod(
        (0, 0.02, 0.5), (0, 0.045, 0.71), 0.007, "amber"
    ).handle((0, 0.2), 0.16)
    torch = (
        Model()
        .grip("amber")
        .tank((-0.14, 0.16), 0.06, "blue", 0.11, "steel")
        .tube((0.16, 0.42), 0.014, "amber", y=0.11)
    )
    yield "Terminator", torch.barrel((0.42, 0.5), 0.018, "steel", 0.032, y=0.11).hold(0.26, 0.09)
    bottle = Model().grip().tank((-0.16, 0.3), 0.075, "red", 0.12, "red*0.8").tube((0.02, 0.14), 0.077, "white", y=0.12)
    yield "FireExtinguisher", bottle.tube((0.3, 0.36), 0.02, "steel", y=0.12).barrel(
        (0.36, 0.55), 0.018, "ink", 0.06, y=0.12
    ).hold(0.24, 0.045)
    yield "ToxicGun", long_gun("amber", 0.3, stock=0.2).tank((0, 0.24), 0.05, "leaf", 0.16).barrel(
        (0.3, 0.5), 0.015, "slate", 0.035
    )
    acid = cannon("moss", 0.045, 0.48, "amber", 0.6).ball((0, 0.19, 0.08), 0.065, "leaf*1.6")
    yield "AcidGun", acid.rings((0.2, 0.34), 3, 0.052, "leaf", "LampGreen", 0.09)
    spitter = long_gun("ink*1.6", 0.3, "leaf", stock=0.2).tank((0.08, 0.3), 0.045, "leaf*1.5", -0.01).hold(0.33, 0.04)
    yield "Vulcan", spitter.cluster((0.3, 0.56), 0.014, 3, 0.024, "steel").rings((0.36, 0.5), 2, 0.045, "leaf")
    vacuum = (
        Model().grip().tank((-0.16, 0.2), 0.085, "coral", 0.13, "white").handle((-0.08, 0.12), 0.26).hold(0.28, 0.09)
    )
    vacuum.tube((0.2, 0.46), 0.032, "steel", y=0.13).rings((0.22, 0.42), 6, 0.04, "ink", y=0.13)
    yield "VacuumGun", vacuum.barrel((0.46, 0.6), 0.035, "coral", 0.1, y=0.13)
    pump = (
        long_gun("blue", 0.3, "amber", stock=0.2)
        .drum(0.06, 0.045, "white", 0.15, 0.025)
        .slab((0.057, 0.063), (0.15, 0.185), 0.03, "red")
    )
    yield "InflateBeam", pump.ball((0, 0.085, 0.36), 0.07, "coral").barrel((0.4, 0.54), 0.02, "amber", 0.008, y=0.085)
    bubbles = ray_pistol("mint", "LampAmber").tank((-0.03, 0.09), 0.03, "coral", 0.14, "white")
    yield "BubbleGun", bubbles.ball((0, 0.1, 0.27), 0.04, "sky*1.4").ball((0, 0.155, 0.24), 0.022, "sky*1.4")
    balloons = (
        handgun("coral", "amber")
        .barrel((0.17, 0.22), 0.016, "white", 0.03)
        .rod((0, 0.09, 0), (0, 0.16, -0.01), 0.003, "white")
    )
    yield "BalloonGun", balloons.ball((0, 0.21, -0.01), (0.048, 0.06, 0.048), "red")


def oddities():
    syringe = (
        Model()
        .grip("white")
        .tube((-0.04, 0.17), 0.032, "mint")
        .rings((-0.04, 0.17), 2, 0.04, "steel")
        .tube((-0.12, -0.04), 0.008, "steel")
    )
    yield "VX102", syringe.rings((-0.12, -0.12), 1, 0.034, "red").barrel((0.17, 0.34), 0.008, "steel", 0.002)
    cracker = (
        long_gun("brick", 0.36, "ink", stock=0.2)
        .ball((0, 0.16, 0.12), (0.06, 0.062, 0.07), "chalk")
        .slab((0.11, 0.18), (0.1, 0.14), 0.06, "chalk")
    )
    cracker.ball((0.045, 0.165, 0.16), 0.02, "ink").ball((-0.045, 0.165, 0.16), 0.02, "ink")
    yield "HeadCracker", cracker.rings((0.38, 0.46), 3, 0.035, "amber", "LampAmber").barrel((0.36, 0.5), 0.014)
    infector = long_gun("chalk", 0.34, "plum", stock=0.2).barrel((0.34, 0.58), 0.012, "steel", 0.004)
    for z in (0.02, 0.1, 0.18):
        infector.rod((0, 0.1, z), (0, 0.19, z - 0.03), 0.02, "leaf*1.4").rod(
            (0, 0.19, z - 0.03), (0, 0.21, z - 0.037), 0.023, "plum"
        )
    yield "Infector", infector
    hive = striped(
        Model().grip("bark").foregrip(0.26, 0.07, "bark"),
        (-0.1, 0.36),
        (0.03, 0.07, 0.09, 0.095, 0.09, 0.075, 0.05, 0.03),
        ("amber", "ink"),
        0.125,
    )
    hive.ball((0.05, 0.24, 0.08), (0.02, 0.05, 0.08), "white").ball((-0.05, 0.24, 0.08), (0.02, 0.05, 0.08), "white")
    yield "BeeGun", hive.barrel((0.36, 0.46), 0.02, "bark", 0.035, y=0.125)
    nest = long_gun("plum", 0.4, "brick", stock=0.2).rings((0.02, 0.2), 4, 0.055, "brick")
    for z in (0.0, 0.08, 0.16):
        nest.rod((0, 0.11, z), (0, 0.2, z - 0.05), 0.016, "cream", 0.002)
    yield "ParasiteGun", nest.barrel((0.4, 0.48), 0.03, "plum", 0.06)
    yield "FrogGun", animal_gun("leaf", "mint").eyes(0.39, 0.175, 0.045, 0.028)
    yield "KittyGunAuto", animal_gun("moss", "sand").eyes(0.39, 0.175, 0.045, 0.024).drum(0.15, 0.07, "sand")
    yield "PigGun", ears(animal_gun("skin_c", "lip"), "lip").eyes(0.45, 0.135, 0.04, 0.016)
    boar = (
        ears(animal_gun("bark", "slate"), "bark", height=0.05)
        .eyes(0.45, 0.135, 0.04, 0.016)
        .tank((0, 0.22), 0.04, "leaf", 0.17)
    )
    for x in (-0.05, 0.05):
        boar.rod((x, 0.06, 0.44), (x * 1.3, 0.14, 0.53), 0.012, "white", 0.002)
    yield "CatGun", boar


def parts():
    """What is not a hand gun: creatures, mounted guns, the view through a scope."""
    parasite = Model().ball((0, 0, 0), (0.075, 0.06, 0.1), "coral").eyes(0.07, 0.035, 0.025, 0.02)
    for x, z in ((1, 0.05), (-1, 0.05), (1, -0.05), (-1, -0.05)):
        parasite.rod((x * 0.05, 0, z), (x * 0.13, 0.02, z * 1.6), 0.014, "plum").rod(
            (x * 0.13, 0.02, z * 1.6), (x * 0.12, -0.1, z * 2), 0.014, "plum", 0.003
        )
    yield "Parasite", parasite.rod((0, 0, -0.08), (0, 0.04, -0.22), 0.025, "plum", 0.003)
    yield "Casing", Model().tube((-0.025, 0.025), 0.01, "amber", y=0, sides=6)
    yield "Gift", Model().slab((-0.5, 0.5), (-0.4, 0.4), 1, "white").slab(
        (-0.52, 0.52), (-0.42, 0.46), 0.2, "amber"
    ).slab((-0.1, 0.1), (-0.42, 0.46), 1.04, "amber")
    yield "Turret", Model().slab((-0.3, 0.25), (-0.12, 0.14), 0.34, "slate").drum(0, 0.17, "ink", 0, 0.5).slab(
        (0.22, 0.26), (-0.15, 0.24), 0.6, "moss"
    )
    yield "Post", Model().slab((-0.07, 0.07), (-1.3, -0.1), 0.14, "ink").slab(
        (-0.25, 0.25), (-1.3, -1.05), 0.5, "slate"
    )
    barrels = Model().cluster((0.25, 1.1), 0.02, 6, 0.055, "steel", 0).rings((0.5, 1.0), 2, 0.085, "ink", y=0)
    yield "TurretBarrels", barrels.tube((-0.3, 0.3), 0.09, "slate", y=0)
    pod = Model().slab((-0.3, 0.55), (-0.13, 0.13), 0.3, "moss").slab((0.4, 0.46), (-0.14, 0.14), 0.32, "red")
    yield "TurretPod", pod.cluster((0.55, 0.6), 0.05, 4, 0.09, y=0)
    freezer = Model().barrel((0.2, 0.95), 0.08, "sky", 0.12, y=0).rings((0.35, 0.75), 4, 0.12, "sky", "LampBlue", 0)
    yield "TurretFreezer", freezer.tube((-0.3, 0.2), 0.09, "slate", y=0)
    yield "TurretHorn", striped(
        Model(), (0.2, 0.9), (0.07, 0.07, 0.08, 0.09, 0.11, 0.14, 0.2), ("red", "white"), 0
    ).barrel((0.9, 0.92), 0.2, "leaf", y=0)


def guns():
    return {
        name: model
        for family in (firearms, more_firearms, launchers, energy_weapons, sprayers, oddities)
        for name, model in family()
    }
