"""The weapon kit: parts from which a model is put together, icons drawn from the same shapes, and catalogue records.

A model's origin is the middle of the right-hand grip; +z is forward and +y up. Sizes are metres."""

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

from palette import HEX, MATERIALS
from shapes import Shape, beam, blob, box, lathe, turn
from sheet import save_sprite

BORE = 0.075  # height of the barrel above the middle of the grip
ICON = 192  # pixels
ALONG_Z = turn(x=90)


class Model:
    """Every method adds a part and returns the model. `muzzle` and `palm` (of the left hand) are points on it."""

    def __init__(self):
        self.shape = Shape()
        self.muzzle = (0, BORE, 0)
        self.palm = (0, -0.01, 0.02)

    def add(self, shape, **placing):
        self.shape.add(shape, **placing)
        return self

    def slab(self, z, y, width, color, x=0, lean=0, material="World"):
        """A bevelled box between two z and two y; `lean` tilts its bottom backwards, in degrees."""
        size = np.array((width, y[1] - y[0], z[1] - z[0]))
        part = box(size, (0, -size[1] / 2, 0), color, material=material, bevel=min(0.007, min(size) / 4))
        return self.add(part, at=(x, sum(y) / 2, sum(z) / 2), rotate=turn(x=lean))

    def turned(self, profile, color, y=BORE, x=0, sides=10, material="World"):
        """A round part along z, from (z, radius) or (z, radius, colour of the band that follows)."""
        rings = [(ring[1], ring[0], *ring[2:]) for ring in profile]
        return self.add(lathe(rings, sides, color, material=material), at=(x, y, 0), rotate=ALONG_Z)

    def tube(self, z, radius, color, end=None, **placing):
        return self.turned([(z[0], radius), (z[1], end or radius)], color, **placing)

    def barrel(self, z, radius, color="ink", end=None, y=BORE, x=0):
        """A tube with a dark bore; the muzzle is in front of it."""
        self.muzzle = (0, y, z[1] + 0.02)
        self.tube((z[1], z[1] + 0.002), (end or radius) * 0.7, "ink*0.2", y=y, x=x)
        return self.tube(z, radius, color, end, y=y, x=x)

    def cluster(self, z, radius, count, around, color="ink", y=BORE):
        """Barrels in a circle."""
        for angle in np.radians(45 + np.arange(count) * 360 / count):
            self.barrel(z, radius, color, y=y + around * np.sin(angle), x=around * np.cos(angle))
        self.muzzle = (0, y, z[1] + 0.02)
        return self

    def rings(self, z, count, radius, color, material="World", y=BORE, end=None):
        for at, size in zip(np.linspace(*z, count), np.linspace(radius, end or radius, count)):
            self.tube((at - 0.009, at + 0.009), size, color, y=y, material=material)
        return self

    def ball(self, at, size, color):
        return self.add(blob(np.broadcast_to(size, 3), at, color, rough=0))

    def rod(self, start, end, radius, color, tip=None):
        return self.add(beam(start, end, radius, 6, color, end=tip))

    def grip(self, color="ink"):
        self.slab((-0.022, 0.022), (-0.06, 0.055), 0.032, color, lean=14)
        return self.slab((0.02, 0.075), (0.004, 0.012), 0.012, "ink").slab((0.068, 0.076), (0.008, 0.05), 0.012, "ink")

    def stock(self, color, length=0.26, solid=True):
        self.slab((-length, -length + 0.025), (-0.03, 0.1), 0.04, "ink")
        if solid:
            return self.slab((-length + 0.02, -0.05), (0.015, 0.085), 0.036, color, lean=-8)
        self.rod((0, 0.08, -0.04), (0, 0.08, -length), 0.009, color)
        return self.rod((0, 0.05, -0.04), (0, -0.02, -length), 0.009, color)

    def magazine(self, z, length, color="ink", lean=-10, depth=0.055):
        return self.slab((z, z + depth), (0.04 - length, 0.05), 0.026, color, lean=lean)

    def drum(self, z, radius, color, y=-0.02, width=0.07):
        disc = lathe([(radius, -width / 2), (radius, width / 2)], 12, color)
        return self.add(disc, at=(0, y, z), rotate=turn(z=90))

    def tank(self, z, radius, color, y, band="ink"):
        ends = [(z[0], radius / 2), (z[0] + 0.02, radius), (z[0] + 0.04, radius, color)]
        return self.turned([*ends, (z[1] - 0.04, radius), (z[1] - 0.02, radius), (z[1], radius / 2)], band, y=y)

    def scope(self, z, y=0.15, color="ink"):
        self.turned([(z[0], 0.022), (z[0] + 0.04, 0.015), (z[1] - 0.06, 0.015), (z[1], 0.028)], color, y=y)
        self.tube((z[1], z[1] + 0.003), 0.022, "sky", y=y)
        return self.slab((z[0] + 0.06, z[1] - 0.08), (y - 0.065, y), 0.016, color)

    def handle(self, z, y, color="ink"):
        """A carrying handle on top."""
        for at in z:
            self.rod((0, y - 0.065, at), (0, y, at), 0.008, color)
        return self.rod((0, y, z[0] - 0.008), (0, y, z[1] + 0.008), 0.01, color)

    def hold(self, z, y=0.03):
        """Where the left palm lies."""
        self.palm = (0, y, z)
        return self

    def foregrip(self, z, y=0.04, color="ink"):
        return self.slab((z - 0.017, z + 0.017), (y - 0.1, y), 0.03, color, lean=6).hold(z, y - 0.05)

    def eyes(self, z, y, apart, size):
        for x in (-apart, apart):
            self.ball((x, y, z), size, "white").ball((x * 1.25, y, z + size * 0.6), size * 0.55, "ink")
        return self


# ---- icons


def face_color(color, material):
    if material != "World":
        return np.array(MATERIALS[material]["color"][:3]) ** (1 / 2.2)
    name, _, factor = color.partition("*")
    return np.array([int(HEX[name][i : i + 2], 16) / 255 for i in (1, 3, 5)]) * float(factor or 1) ** 0.45


def icon(shape, oversampling=3):
    """The shape from its side, muzzle to the upper right, with the dark rim that all goods have."""
    size, rim = ICON * oversampling, 6 * oversampling
    points = np.asarray(shape.points, float) @ (turn(z=24) @ turn(x=10) @ turn(y=76)).T
    low, high = points.min(0), points.max(0)
    points = (points - (low + high) / 2) * (size - 3 * rim) / max((high - low)[:2]) * (1, -1, 1) + (
        size / 2,
        size / 2,
        0,
    )
    colors, depths = np.zeros((size, size, 3)), np.full((size, size), -np.inf)
    rows, columns = np.mgrid[:size, :size]
    for face, color, material, _ in shape.faces:
        corners = points[list(face)]
        normal = -sum(np.cross(corners[i] - corners[0], corners[i + 1] - corners[0]) for i in range(1, len(face) - 1))
        if normal[2] <= 1e-6:
            continue
        normal /= np.linalg.norm(normal)
        (left, top), (right, bottom) = corners.min(0)[:2].astype(int), corners.max(0)[:2].astype(int) + 2
        mask = Image.new("1", (right - left, bottom - top))
        ImageDraw.Draw(mask).polygon([tuple(corner[:2] - (left, top)) for corner in corners], fill=1)
        area = np.s_[top:bottom, left:right]
        depth = (normal @ corners[0] - normal[0] * columns[area] - normal[1] * rows[area]) / normal[2]
        depth = np.clip(depth, corners[:, 2].min(), corners[:, 2].max())
        nearer = np.array(mask) & (depth > depths[area])
        depths[area][nearer] = depth[nearer]
        # Dark metal is lifted, so that it stands out against the rim.
        colors[area][nearer] = (0.16 + 0.88 * face_color(color, material)) * (0.8 + 0.3 * normal @ (-0.2, -0.75, 0.6))
    covered = np.isfinite(depths)
    colors[~covered] = face_color("ink*0.5", "World")
    blurred = Image.fromarray(covered.astype(np.uint8) * 255).filter(ImageFilter.GaussianBlur(rim / 2))
    pixels = np.dstack([np.clip(colors, 0, 1), np.array(blurred) > 10])
    return pixels.reshape(ICON, oversampling, ICON, oversampling, 4).mean((1, 3))


def save_icons(folder, shapes):
    """Writes a picture and a sprite of each of the named shapes, below content/FOLDER."""
    for name, shape in shapes.items():
        save_sprite(f"{folder}/{name}", icon(shape), 3)


# ---- catalogue records


def prices(amount):
    shops = (("Default", amount), ("Mobile", round(amount * 1.125 / 10) * 10))
    return {"m_Prices": [{"currencyType": "GameMoney", "quantity": n, "m_ShopType": shop} for shop, n in shops]}


def damage(human, vehicle, kind="Shot", ai=None, per_second=False, blast=None, crime=1, **human_fields):
    """`ai`: what the weapon does to people in an AI's hands. `blast`: (radius, force) of its projectile's explosion."""
    to_humans = {"m_Damage": human, "m_AIDamageOverride": ai or human * 0.25, "m_DamageType": kind}
    made = {
        "m_HumanDamage": {**to_humans, **{"m_" + key: value for key, value in human_fields.items()}},
        "m_VehicleDamage": {"m_Damage": vehicle, "m_AIDamageOverride": vehicle * 0.3, "m_DamageType": kind},
        "m_CrimeMultiplier": crime,
    }
    if per_second:
        made["m_IsDamagePerSecond"] = True
    if blast:
        made["m_ApplyExplosion"] = True
        made["m_Explosion"] = {"m_Radius": blast[0], "m_Force": blast[1], "m_UpwardModifier": 1}
    return made
