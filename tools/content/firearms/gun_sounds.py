"""The sounds of guns: a few voices, tuned for each gun type."""

import sys
import zlib

import numpy as np

from sounds import RATE, fall, finished, mix, noise, room, times, tone, write

OUTPUT = 'sounds/guns'


def report(pitch, seconds, crack=1.0):
    """Gunpowder: a thump, a crack, and the echo of the street."""

    def make(rng):
        t = times(seconds * 1.8)
        x = tone(t, pitch * 2.5, pitch * 0.6, 0.02) * fall(t, seconds * 0.6, 0.001)
        x += 1.5 * noise(len(t), rng, pitch, pitch * 22, -2) * fall(t, seconds, 0.0005)
        x += crack * noise(len(t), rng, 2000, 9000) * fall(t, 0.04, 0.0003)
        return room(np.tanh(2.5 * x), rng, seconds, 0.2)

    return make


def launch(pitch, seconds, hiss=1.0):
    """A hollow pop and a rush of gas."""

    def make(rng):
        t = times(seconds)
        pop = tone(t, pitch * 2, pitch, 0.03) * fall(t, 0.25, 0.002)
        return np.tanh(1.5 * pop + hiss * 2 * noise(len(t), rng, pitch * 2, pitch * 24, -2) * fall(t, seconds, 0.02))

    return make


def zap(start, end, seconds, warble=0, grit=0.15):
    """A gliding tone with overtones; `warble` makes it croak, buzz or bubble, in hertz."""

    def make(rng):
        t = times(seconds)
        x = sum(tone(t, start * k, end * k, seconds / 4) / k for k in (1, 2, 3, 5))
        x = x * (0.6 + 0.4 * np.cos(2 * np.pi * warble * t)) + grit * 3 * noise(len(t), rng, end, 6000)
        return np.tanh(1.5 * x * fall(t, seconds * 1.3, 0.004))

    return make


def hum(pitch, warble, hiss):
    """Two seconds that loop; the pitch and the warble are whole hertz."""

    def make(rng):
        t = times(2)
        x = sum(np.sin(2 * np.pi * pitch * k * t + k * np.sin(2 * np.pi * warble * t)) / k for k in range(1, 6))
        return (1 - hiss) * x + hiss * 4 * noise(len(t), rng, pitch, pitch * 25, -2)

    return make


def clicks(*moments):
    """Metal parts: (time, pitch) of each."""

    def make(rng):
        x, t = np.zeros(len(times(moments[-1][0] + 0.2))), times(0.1)
        for at, pitch in moments:
            mix(x, (noise(len(t), rng, pitch, pitch * 4) + 0.4 * tone(t, pitch)) * fall(t, 0.06, 0.0005), at)
        return x

    return make


def dance_music(rng):
    beat, bars = 60 / 132, 2
    x, t = np.zeros(len(times(beat * 4 * bars))), times(beat / 2)
    for step, note in enumerate((0, 0, 12, 0, 3, 3, 15, 3, -2, -2, 10, -2, 5, 5, 7, 10)):
        pitch, at = 110 * 2 ** (note / 12), step * beat / 2
        mix(x, sum(tone(t, pitch * k) / k for k in range(1, 9)) * fall(t, 0.4), at, 0.35)
        mix(
            x,
            noise(len(t), rng, 5000, 12000) * fall(t, 0.1) * 0.6
            if step % 2
            else tone(t, 170, 48, 0.025) * fall(t, 0.35),
            at,
        )
    return np.tanh(1.4 * x)


SOUNDS = {
    "Pistol": report(190, 0.25),
    "M92": report(220, 0.22),
    "Browning": report(160, 0.3),
    "Revolver": report(120, 0.5),
    "Uzi": report(260, 0.12, 0.6),
    "MP5": report(220, 0.15, 0.5),
    "SR2M": report(240, 0.14, 0.4),
    "Vector": report(280, 0.1, 0.7),
    "SmartSMG": zap(1500, 420, 0.12, grit=0.5),
    "Cq16": report(170, 0.22, 1.4),
    "Qk47": report(130, 0.28, 1.2),
    "G36": report(185, 0.19),
    "AUG": report(180, 0.2, 1.2),
    "Carbine": report(200, 0.16, 0.3),
    "Peacekeeper": report(105, 0.5, 1.3),
    "SIG": report(140, 0.2, 1.5),
    "WA2000": report(100, 0.6, 1.6),
    "Shotgun": report(85, 0.55),
    "D46Shotgun": report(100, 0.35),
    "M98": report(95, 0.8, 2),
    "Minigun": report(150, 0.09, 0.8),
    "Rpg": launch(80, 1.0),
    "Guardian": launch(95, 1.2),
    "RocketLauncher": launch(65, 1.3, 1.4),
    "M202": launch(75, 1.1, 1.3),
    "GrenadeLauncher": launch(120, 0.35, 0.3),
    "Thumper": launch(150, 0.3, 0.2),
    "RiotGun": launch(170, 0.5, 0.5),
    "PlasmaLauncher": zap(700, 70, 0.7, 30),
    "Pulser": zap(1100, 160, 0.35, 45),
    "SonicGun": zap(160, 38, 0.9, 14, 0.05),
    "Eliminator": zap(300, 70, 0.5, 22, 0.05),
    "Crossbow": zap(260, 130, 0.18, 60, 0.3),
    "KittyGun": launch(260, 0.25, 0.7),
    "ElectricPistol": zap(900, 500, 0.35, 70, 0.6),
    "Lasermatic": zap(2400, 500, 0.16, grit=0),
    "GravityGun": zap(520, 50, 0.6, grit=0.3),
    "HeavenGun": zap(523, 1046, 0.8, 6, 0),
    "SnowGun": launch(330, 0.6, 1.2),
    "ToxicGun": zap(180, 380, 0.25, 28, 0.4),
    "AcidGun": zap(130, 300, 0.4, 20, 0.5),
    "Vulcan": zap(240, 460, 0.15, 35, 0.5),
    "BubbleGun": zap(400, 1100, 0.12, grit=0),
    "BalloonGun": zap(500, 1300, 0.3, 40, 0.1),
    "VX102": launch(520, 0.3, 0.8),
    "HeadCracker": zap(200, 900, 0.45, 18),
    "Infector": zap(800, 220, 0.3, 25, 0.4),
    "BeeGun": zap(210, 250, 0.7, 11, 0.05),
    "ParasiteGun": zap(1300, 700, 0.35, 32, 0.3),
    "FrogGun": zap(150, 110, 0.3, 26, 0),
    "KittyGunAuto": zap(200, 150, 0.2, 34, 0),
    "PigGun": zap(420, 760, 0.35, 48, 0.2),
    "CatGun": zap(120, 80, 0.45, 36, 0.3),
    "mounted_gun": report(110, 0.18),
    "arm": clicks((0, 900), (0.09, 1500)),
    "dry": clicks((0, 1500), (0.1, 2600)),
    "reload": clicks((0, 1400), (0.14, 700), (0.55, 900)),
    "reload_done": clicks((0, 1100), (0.11, 1800)),
    "lock": zap(1500, 1500, 0.12, grit=0),
    "pull": zap(60, 420, 0.5, 16),
    "gulp": zap(600, 90, 0.3, 12, 0),
    "power_up": zap(200, 1200, 0.2),
    "power_down": zap(1000, 120, 0.3),
    "BigLaser_loop": hum(220, 9, 0.05),
    "Fuser_loop": hum(140, 23, 0.2),
    "InflateBeam_loop": hum(330, 6, 0.5),
    "Flamethrower_loop": hum(50, 7, 0.9),
    "Terminator_loop": hum(130, 3, 0.92),
    "FireExtinguisher_loop": hum(400, 1, 1),
    "VacuumGun_loop": hum(160, 2, 0.55),
    "TechnoGun_loop": dance_music,
    "bees_loop": hum(230, 5, 0.08),
}


CREST = 0.5  # sharper cracks would only reach the limiter


def main(folder):
    for name, make in SOUNDS.items():
        rng, loops = np.random.default_rng(zlib.crc32(name.encode())), name.endswith("_loop")
        is_part = loops or name.islower() and name not in ("mounted_gun", "dry")  # an empty gun is heard in a fight
        x = finished(make(rng), rng, -9 if is_part else -4, loop=loops)
        write(f"{folder}/{name}.ogg", CREST * np.tanh(x / CREST))


if __name__ == "__main__":
    main(sys.argv[1])
