"""The effect kit: layers (fire, smoke, sparks, ...) from which an effect template is written in a few lines.

    import fx
    fx.save("templates/effects/zap", "A short blue discharge.",
            fx.effect(fx.flash(2, "ice"), fx.sparks(30, color="ice"), fx.shock_ring(3, "ice"), fx.light("ice", flash=0.3)))

Every layer is a plain dict in the syntax of template files, so it can go into any "children"; `children(...)` names a
list of them. Sizes are metres. Colours are names of COLORS or of the palette, "#rrggbb", or (r, g, b[, a]).

Particle layers play once when they get a count, and loop when they get `rate=` (a second) or `per_metre=`. They leave
along +z (the normal of an impact, the barrel of a gun); `up=True` turns them to the sky. All layers take `name=`,
`at=(x, y, z)`, `rotation=`, `active=`; particle layers also any field of `engine::Particles` without its "m_", such as
`Gravity=1, Delay=0.2, IsLocal=True, Source="Mesh", Orbit=360, Pull=4`. See docs/effects.md.
"""

import json
import os
import re

from palette import HEX

CONTENT = os.path.normpath(os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content"))

COLORS = {
    "fire": "#ff8a1f",
    "flash": "#ffd98c",
    "ember": "#ffb347",
    "smoke": "#4c4e57",
    "steam": "#eef1f4",
    "dust": "#c9bba3",
    "ice": "#8fd9ff",
    "electric": "#7fb2ff",
    "water": "#a8dcf2",
    "acid": "#8fe62e",
    "toxic": "#a3c93a",
    "blood": "#a3171c",
    "plasma": "#d957ff",
    "void": "#5a2a9e",
    "laser": "#ff3326",
    "holy": "#ffe9a3",
    "heal": "#6bf29a",
    "black": "#15151a",
}

# Drawn by fx_assets.py: white pictures for `particles`, `decal`, `line` and `trail`, and meshes of about a metre
PICTURES = "puff billow flame glow flare ring beam shard bubble flake leaf swirl scorch hole crack splat arcs".split()
MESHES = "Ball Chunk Shard Plank Sphere".split()

FADE_OUT = [[0, 1], [0.5, 0.8], [1, 0]]
FADE_IN_OUT = [[0, 0], [0.15, 1], [0.6, 0.75], [1, 0]]
GROW = [[0, 0.35], [0.3, 1], [1, 1.5]]
SHRINK = [[0, 1], [0.7, 0.8], [1, 0]]
SWELL_AND_GO = [[0, 0.35], [0.2, 1], [0.6, 0.8], [1, 0]]


# ---- colours


def rgba(color, alpha=None):
    if isinstance(color, str):
        name, _, factor = color.partition("*")
        code = name if name.startswith("#") else COLORS.get(name) or HEX[name]
        color = [min(1, int(code[i : i + 2], 16) / 255 * float(factor or 1)) for i in (1, 3, 5)]
    color = list(color) + [1] * (4 - len(color))
    return color[:3] + [color[3] if alpha is None else alpha]


def lighter(color, share=0.5):
    color = rgba(color)
    return [c + (1 - c) * share for c in color[:3]] + color[3:]


def darker(color, share=0.3):
    color = rgba(color)
    return [c * (1 - share) for c in color[:3]] + color[3:]


def heat(color="fire"):
    """A gradient from white-hot through the colour to its embers."""
    r, g, b, _ = rgba(color)
    if color == "fire":
        return [[0, 1, 0.95, 0.62], [0.22, 1, 0.74, 0.2], [0.55, 0.96, 0.38, 0.12], [1, 0.42, 0.13, 0.1]]
    return [[0, *lighter(color, 0.75)[:3]], [0.35, r, g, b], [1, r * 0.4, g * 0.4, b * 0.4]]


# ---- objects and files


def node(name, components=None, *layers, at=None, rotation=None, up=False, **more):
    """An object; `more` takes the other members of template objects: base, tag, layer, scale, active, changes."""
    made = {"name": name, **more}
    if at:
        made["position"] = list(at)
    if up or rotation:
        made["rotation"] = [-90, 0, 0] if up else list(rotation)
    if components:
        made["components"] = components
    if layers:
        made["children"] = children(*layers)
    return made


def children(*layers):
    """Layers, or lists of them, by their ids. A name that comes again is numbered: smoke, smoke2."""
    result = {}
    for layer in layers:
        for each in layer if isinstance(layer, list) else [layer] if layer else []:
            each = dict(each)
            name = key = each.pop("name")
            number = 1
            while key in result:
                number += 1
                key = f"{name}{number}"
            result[key] = each
    return result


def effect(*layers, components=None, **more):
    """The root of a template. Add `pooled(seconds)` or `gameplay_effect(seconds)` to its components as its user needs."""
    root = node("", components, *layers, **more)
    del root["name"]
    return root


def pooled(seconds):
    """Components of a `SmartPooler` effect that goes back by itself."""
    return {"Poolable": {"autoPushTime": seconds}}


def gameplay_effect(seconds=0):
    """Components of an `EffectsManager` effect; 0 stays until it is deactivated."""
    return {"GameplayEffect": {"deactivationTime": seconds}}


def _rounded(value):
    if isinstance(value, dict):
        return {key: _rounded(item) for key, item in value.items()}
    if isinstance(value, (list, tuple)):
        return [_rounded(item) for item in value]
    if isinstance(value, float):
        value = round(float(value), 4)
        return int(value) if value.is_integer() else value
    return value


def _text(value, indent=""):
    flat = json.dumps(value, ensure_ascii=False)
    if not isinstance(value, dict) or len(indent) + len(flat) <= 100:
        return flat
    inner = indent + "  "
    return "{\n" + ",\n".join(f"{inner}{json.dumps(k)}: {_text(v, inner)}" for k, v in value.items()) + f"\n{indent}}}"


def write(path, comment, value):
    """Writes JSON below content/ and answers its address."""
    import __main__

    script = re.sub(r".*tools/content/", "", os.path.abspath(getattr(__main__, "__file__", __file__)))
    file = os.path.join(CONTENT, path)
    os.makedirs(os.path.dirname(file), exist_ok=True)
    with open(file, "w") as out:
        out.write(f"// Generated by tools/content/{script}. {comment}".rstrip() + f"\n{_text(_rounded(value))}\n")
    return "Assets/" + path


def save(path, comment, root):
    """Writes a template, such as "templates/effects/zap", and answers its address."""
    return write(path + ".blueprint.json", comment, root)


def saver(folder):
    """Saves templates of one folder from their layers: save = fx.saver("templates/effects"); save("zap", "", fx.flash(2))."""
    return lambda name, comment, *layers, **more: save(f"{folder}/{name}", comment, effect(*layers, **more))


def template(path):
    """The address of one below templates/."""
    return f"Assets/templates/{path}.blueprint.json"


def pieces(file):
    """Places pieces of a mesh file: mesh = fx.pieces("meshes/props.glb"); mesh("Bench", "seat", at=(0, 0, 2))."""
    return lambda piece, name, *layers, components=None, **placing: node(
        name, components, *layers, base=f"Assets/{file}#{piece}", **placing
    )


# ---- particles


def picture(name):
    assert name in PICTURES, f"no picture {name}"
    return f"Assets/effects/{name}.png"


def look(shape, additive=False, brightness=1, lit=0):
    """`shape` is one of PICTURES, or Full, Ball, Disc, Ring or Star."""
    made = {"picture": picture(shape)} if shape.islower() else {"shape": shape}
    made.update({"isAdditive": True} if additive else {})
    made.update({"brightness": brightness} if brightness != 1 else {})
    return {**made, "lit": lit} if lit else made


def particles(name, count=0, color="white", other=None, rate=0, per_metre=0, materials=None, components=None, **fields):
    """The layer that all others are made of. A count is ignored when it gets a rate."""
    placing = {key: fields.pop(key) for key in list(fields) if key[0].islower()}
    if rate or per_metre:
        timing = {"Rate": rate, **({"RatePerMetre": per_metre} if per_metre else {})}
    else:
        timing = {"Loops": False, "Duration": 0.05, "Rate": 0, "Burst": count}
    fields = {**timing, "Color": rgba(color), "OtherColor": rgba(other or color), **fields}
    system = {"m_" + key: value for key, value in fields.items() if value is not None}
    if materials:
        system["m_Materials"] = materials
    return node(name, {"Particles": system, **(components or {})}, **placing)


def _layer(more, **defaults):
    return particles(**{**defaults, **more})


def span(value, spread=0.35):
    return [value * (1 - spread), value * (1 + spread)]


def flash(size=2, color="flash", seconds=0.14, **more):
    """A soft ball of light with rays, for an instant."""
    return _layer(
        more,
        name="flash",
        count=1,
        color=color,
        Source="Point",
        Speed=0,
        Size=size,
        Lifetime=seconds,
        SizeOverLife=[[0, 0.7], [0.3, 1], [1, 0.8]],
        ColorOverLife=FADE_OUT,
        Look=look("flare", True, 2.5),
    )


def glow(size=1, color="flash", **more):
    """A steady, slightly flickering halo that moves with its object."""
    return _layer(
        more,
        name="glow",
        rate=12,
        color=rgba(color, 0.5),
        Source="Point",
        Speed=0,
        Size=span(size, 0.1),
        Lifetime=0.3,
        IsLocal=True,
        IsPrewarmed=True,
        Duration=0.3,
        ColorOverLife=FADE_IN_OUT,
        Look=look("glow", True, 1.6),
    )


def fire(size=1, color="fire", **more):
    """Flames that rise from an area `size` across. It loops; `rate=0, count=n` makes one gush."""
    return _layer(
        more,
        name="fire",
        rate=40,
        Source="Sphere",
        Radius=size * 0.35,
        Speed=[0, size * 0.3],
        Size=span(size * 0.65),
        Lifetime=[0.4, 0.75],
        Rotation=[-15, 15],
        Wind=[0, 0.7 + size, 0],
        Turbulence=0.4 * size,
        SizeOverLife=SWELL_AND_GO,
        ColorOverLife=heat(color),
        Look=look("flame", brightness=1.5),
    )


def fireball(size=3, color="fire", count=18, seconds=0.8, **more):
    """Rolling clouds of fire that burst out to `size` across, glow, and cool to soot."""
    cooling = [[key[0] * 0.7, *key[1:]] for key in heat(color)] + [[1, 0.16, 0.15, 0.17]]
    return _layer(
        more,
        name="fireball",
        count=count,
        Source="Sphere",
        Radius=size * 0.1,
        Speed=[size * 0.8, size * 2.6],
        Drag=5,
        Wind=[0, size * 0.35, 0],
        Size=span(size * 0.55, 0.4),
        Lifetime=span(seconds, 0.6),
        Spin=[-60, 60],
        SizeOverLife=[[0, 0.35], [0.2, 1], [1, 1.15]],
        ColorOverLife=cooling + [[0.55, 1], [1, 0]],
        Look=look("billow", brightness=2.2),
    )


def smoke(size=1, color="smoke", count=8, seconds=1.8, alpha=0.8, **more):
    """Lit puffs that swell, rise and thin out: smoke, dust, steam, gas."""
    return _layer(
        more,
        name="smoke",
        count=count,
        color=rgba(color, alpha),
        other=rgba(lighter(color, 0.18), alpha),
        Source="Sphere",
        Radius=size * 0.25,
        Speed=[size * 0.3, size * 1.3],
        Drag=2.5,
        Wind=[0.1, 0.4 + size * 0.3, 0],
        Size=span(size),
        Lifetime=span(seconds, 0.3),
        Spin=[-35, 35],
        SizeOverLife=GROW,
        ColorOverLife=FADE_IN_OUT,
        Look=look("puff", lit=1),
    )


def dust_ring(radius=3, color="dust", count=18, **more):
    """Dust that rolls outwards over the ground."""
    rolling = dict(name="dust", up=True, Source="Circle", Thickness=0, Speed=span(radius * 2.4, 0.2), Drag=3)
    return smoke(radius * 0.4, color, count, 1.3, 0.6, **{**rolling, "Wind": [0, 0.25, 0], **more})


def sparks(count=20, speed=8, color="ember", size=0.05, seconds=0.6, **more):
    """Bright streaks that fly off and fall, and are thin also beside the camera."""
    return _layer(
        more,
        name="sparks",
        count=count,
        color=color,
        other=lighter(color, 0.6),
        Source="Hemisphere",
        Radius=0.03,
        Speed=span(speed, 0.6),
        Gravity=0.8,
        Drag=1,
        Size=span(size),
        Lifetime=span(seconds, 0.5),
        Facing="Along",
        Stretch=0.04,
        MostWidth=0.007,
        SizeOverLife=SHRINK,
        Look=look("Disc", brightness=2.6),
    )


def spray(count=14, speed=4, color="water", size=0.08, seconds=0.6, **more):
    """Soft, thin drops in a cone: water, blood, acid. Flat discs would look like paper."""
    return _layer(
        more,
        name="spray",
        count=count,
        color=color,
        other=lighter(color, 0.4),
        Angle=35,
        Radius=size,
        Speed=span(speed, 0.6),
        Gravity=1,
        Size=span(size, 0.5),
        Lifetime=span(seconds),
        Facing="Along",
        Stretch=0.035,
        MostWidth=0.01,
        SizeOverLife=SHRINK,
        Look=look("Ball", brightness=1.2, lit=0.5),
    )


def debris(count=10, speed=7, color="concrete", size=0.2, shape="Chunk", seconds=1.4, **more):
    """Solid pieces that tumble and bounce. `shape` is one of MESHES or the address of any mesh."""
    return _layer(
        more,
        name="debris",
        count=count,
        color=color,
        other=darker(color),
        Angle=55,
        Radius=size,
        Speed=span(speed, 0.5),
        Gravity=1.3,
        Size=span(size, 0.5),
        Lifetime=span(seconds, 0.3),
        Spin=[-500, 500],
        Collides=True,
        CollidesWith=["Ground", "Climbable", "NotClimb"],
        Bounce=0.3,
        SizeOverLife=[[0, 1, 0, 0], [0.8, 1, 0, 0], [1, 0, -5, 0]],
        Shape=mesh(shape),
    )


def motes(radius=1, color="holy", count=16, size=0.18, shape="flare", seconds=1, **more):
    """Small things that drift and twinkle in a ball: magic, or with `shape` bubbles, flakes and leaves."""
    return _layer(
        more,
        name="motes",
        count=count,
        color=color,
        other=lighter(color),
        Source="Sphere",
        Radius=radius,
        Speed=[0, radius * 0.6],
        Wind=[0, 0.4, 0],
        Turbulence=0.5,
        Size=span(size, 0.5),
        Lifetime=span(seconds),
        Spin=[-90, 90],
        SizeOverLife=SWELL_AND_GO,
        Look=look(shape, shape in ("flare", "glow"), 1.8 if shape in ("flare", "glow") else 1.1),
    )


def shock_ring(radius=4, color="flash", seconds=0.4, **more):
    """A ring that races outwards. It lies on the ground; `Facing="Object"` stands it across +z, "Camera" faces the eye."""
    return _layer(
        more,
        name="ring",
        count=1,
        color=color,
        Source="Point",
        Speed=0,
        Size=radius * 2,
        Lifetime=seconds,
        Facing="Ground",
        at=(0, 0.1, 0) if "Facing" not in more else None,
        SizeOverLife=[[0, 0.05, 2.4, 2.4], [1, 1, 0.1, 0.1]],
        ColorOverLife=FADE_OUT,
        Look=look("ring", brightness=1.5),
    )


def vortex(radius=2, color="void", rate=50, size=0.25, **more):
    """Streaks that circle +z and are drawn in."""
    return _layer(
        more,
        name="vortex",
        rate=rate,
        color=color,
        other=lighter(color),
        Source="Sphere",
        Radius=radius,
        Thickness=0.3,
        Speed=0,
        Orbit=300,
        Pull=radius * 1.1,
        IsLocal=True,
        Size=span(size),
        Lifetime=0.85,
        ColorOverLife=FADE_IN_OUT,
        Look=look("glow", brightness=1.8),
    )


def arcs(size=1.5, color="electric", rate=14, **more):
    """Crackling discharges, played from a sheet of four."""
    sheet = {"SheetAnimation": {"m_Columns": 2, "m_Rows": 2, "m_FramesPerSecond": 22}}
    return _layer(
        more,
        name="arcs",
        rate=rate,
        color=color,
        other=lighter(color, 0.6),
        Source="Sphere",
        Radius=size * 0.2,
        Speed=0,
        Size=span(size, 0.25),
        Lifetime=0.2,
        Rotation=[0, 360],
        IsLocal=True,
        materials=[ARCS],
        components=sheet,
    )


def embers(radius=3, seconds=9):
    """What glows on the ground where its parent blew up. It stays behind and destroys itself, so not for pooled effects."""
    afterglow = {"m_color": rgba("fire"), "m_strenght": 5, "m_range": radius * 3}
    fading = {"voxelLight": "#afterglow/VoxelLight", "fadeOutSpeed": 5 / (seconds - 1)}
    return node(
        "embers",
        {"Deparent": {}, "Jx_FX_LifeTime": {"LifeTime": seconds, "FadeTime": 2}},
        motes(radius, "ember", size=0.25, shape="glow", rate=20, name="cinders", Source="Circle", Speed=0, up=True),
        node("afterglow", {"VoxelLight": afterglow, "LightFadeOut": fading}, at=(0, 1, 0)),
    )


def sprouting(name, height, seconds, *layers, **placing):
    """Layers that shoot out of the ground when they are shown, and sink back a second before `seconds` are over."""
    components = {
        "TentacleEffect": {"m_Length": height, "m_GrowSpeed": height * 7},
        "Jx_FX_LifeTime": {"IsCacheMode": True, "LifeTime": seconds},
    }
    return node(name, components, node(name + "Upright", None, *layers, rotation=(90, 0, 0)), up=True, **placing)


def blast(radius=4, color="fire", soot="smoke"):
    """All the layers of an explosion that reaches so far. They are over after 2.5 seconds."""
    bright = "flash" if color == "fire" else lighter(color)
    return [
        flash(radius * 2.2, bright, 0.2),
        fireball(radius * 0.95, color),
        smoke(radius * 0.45, soot, 12, 1.7, Delay=0.3, Radius=radius * 0.25, at=(0, radius * 0.15, 0)),
        sparks(36, radius * 3.2, "ember" if color == "fire" else color, 0.09, 0.9, up=True),
        debris(9, radius * 2, "slate", 0.05 * radius, up=True),
        shock_ring(radius * 1.2, bright),
        dust_ring(radius),
        light(color, 9, radius * 3, flash=0.5, at=(0, 1, 0)),
        shake(min(1.6, radius * 0.22), 0.7, radius * 12),
    ]


# ---- lines, marks, lights, sounds


def trail(width=0.2, color="flash", seconds=0.25, additive=False, flat=False, name="trail", **placing):
    """A ribbon behind a moving object. `flat` lays it along the object's x axis instead of facing the camera."""
    band = {
        "m_Width": width,
        "m_Time": seconds,
        "m_Distance": 0.25,
        "m_Color": rgba(color),
        "m_WidthAlong": [[0, 1], [1, 0.15]],
        "m_ColorAlong": [[0, 1], [1, 0]],
        "m_Look": look("beam", additive, 1.8),
        **({"m_IsFlat": True} if flat else {}),
    }
    return node(name, {"Trail": band}, **placing)


def line(width=0.1, color="laser", length=0, additive=False, name="line", near=0, **placing):
    """A glowing line. Code sets its two points in the world; with a `length` it runs along its own +z instead."""
    shown = look("beam", additive, 2) | ({"near": near} if near else {})
    band = {"m_Width": width, "m_Color": rgba(color), "m_Look": shown}
    band.update({"m_Points": [[0, 0, 0], [0, 0, length]], "m_IsLocal": bool(length), "m_SortingOrder": int(additive)})
    return node(name, {"Line": band}, **placing)


TARGET_LAYERS = ["Default", "Impact", "Enemy", "Climbable", "Ground", "NotClimb", "NPC"]


def beam(width=0.4, color="laser", length=30, overlay=None, hit=None, layers=TARGET_LAYERS, name="beam", **placing):
    """A beam along +z that stops at what it meets (an `IBeamEffect`), with `hit` layers there and an overlay on it."""
    hit = hit or [
        sparks(color=color, rate=90, speed=8, size=0.07),
        glow(width * 5, color),
        flash(width * 6, lighter(color), rate=16, Rotation=[0, 90]),
        smoke(width * 2, rate=6, seconds=1, alpha=0.45),
    ]
    behaviour = {
        "EffectOnHit": f"#{name}Hit",
        "GoLight": f"#{name}Light",
        "IsCenterLightPosition": True,
        "LineRenderers": [f"#{name}Halo/Line", f"#{name}Core/Line"],
        **({"EffectOnHiBlueprint": overlay} if overlay else {}),
    }
    return node(
        name,
        {"EffectControl": {"m_MoveDistance": length, "m_LayerMask": layers}},
        node(name + "Emitter", {"LineProjectileCollisionBehaviour_Optimized": behaviour}),
        line(width, color, name=name + "Halo"),
        line(width * 0.4, lighter(color, 0.8), additive=True, name=name + "Core"),
        glow(width * 2.5, color, name=name + "Muzzle"),
        node(name + "Hit", None, *[{**each, "name": name + each["name"].title()} for each in hit]),
        light(color, 2, 8, name=name + "Light"),
        **placing,
    )


def decal(size=2, shape="scorch", color=(0.05, 0.05, 0.06, 0.85), name="mark", **placing):
    """A mark projected onto the ground below (or along +z, with a `rotation`); nothing shows in mid-air."""
    mark = {"m_Size": [size, size, max(1.0, size * 0.6)], "m_Color": rgba(color), "m_NeedsSurface": True}
    return node(name, {"Decal": {**mark, "m_Look": look(shape, lit=1)}}, **{"rotation": (90, 0, 0), **placing})


def light(color="fire", intensity=3, reach=8, flash=0, name="light", **placing):
    """A point light: steady, or flashing for `flash` seconds each time it is shown."""
    components = {"Light": {"m_Color": rgba(color), "m_Intensity": intensity, "m_Range": reach}}
    if flash:
        components = {"VoxelLight": {"m_color": rgba(color), "m_strenght": 0, "m_range": reach}}
        components["ExplosionFlashLight"] = {
            "duration": flash,
            "strengthOverTime": [[0, 0, 0, 0], [0.1, intensity, 0, -2 * intensity], [1, 0, 0, 0]],
            "colorOverTime": [[0, *lighter(color)[:3]], [1, *rgba(color)[:3]]],
        }
    return node(name, components, **placing)


def shake(magnitude=1, seconds=0.7, reach=50):
    """Shakes the camera each time it is shown, the less the nearer the camera is to `reach` metres away."""
    settings = {"Magnitude": magnitude, "Duration": seconds, "DistanceForce": reach, "Speed": 45}
    return node("shake", {"Jx_Zfx4_CameraShake": settings})


def source(clip=None, reach=60, loops=False, plays=False, volume=1):
    """The fields of a positional `AudioSource`. `clip` is an address, or a path below sounds/ without its ending."""
    made = {"m_PlaysByItself": plays, "m_SpatialBlend": 1, "m_MinDistance": max(2, reach / 12), "m_MaxDistance": reach}
    made.update({"m_Clip": clips(clip)[0]} if clip else {})
    made.update({"m_Volume": volume} if volume != 1 else {})
    return {**made, "m_Loops": True} if loops else made


def clips(*names):
    return [name if name.startswith("Assets/") else f"Assets/sounds/{name}.ogg" for name in names]


def sound(clip, reach=60, loops=False, volume=1, name="sound"):
    """Plays each time it is shown."""
    return node(name, {"AudioSource": source(clip, reach, loops, True, volume)})


# ---- meshes and materials

ARCS = "Assets/effects/arcs.material"
EMISSIVE = "Assets/effects/emissive.material"  # solid and self-lit, in the colours of the mesh or of the particles


def mesh(name):
    return name if name.startswith("Assets/") else f"Assets/effects/shapes.glb#{name}"


def model(shape, material=None, size=1, name="model", components=None, **placing):
    """One of MESHES or any mesh, with one material in place of its own."""
    renderer = {"MeshRenderer": {"m_Materials": [material], "m_CastsShadows": False}} if material else {}
    scale = [size] * 3 if isinstance(size, (int, float)) else list(size)
    return node(name, {**renderer, **(components or {})}, base=mesh(shape), scale=scale, **placing)


def glow_material(
    path, color, alpha=0.7, additive=0.5, brightness=1.5, rim=0.5, noise=0.4, scale=2, flow=(0, 1, 0), **values
):
    """Translucent, self-lit, brighter at its silhouette, with drifting blotches. Fade it by "_Alpha" or "_Cutoff"."""
    fixed = {"_Color": rgba(color, alpha), "_Alpha": 1, "_Additive": additive, "_Brightness": brightness, "_Rim": rim}
    blotches = {"_Noise": noise, "_NoiseScale": scale, "_Flow": list(flow)}
    return write(path + ".material", "", {"shader": "Glow", "values": {**fixed, **blotches, **values}})


def dissolve_material(path, color=None, edge="fire", scale=5, **values):
    """Lit and solid; burns away as "_Cutoff" goes from 0 to 1. Without a colour it keeps those of the mesh."""
    fixed = {"_Color": rgba(color or (1, 1, 1)), "_VertexColor": 0 if color else 1, "_Cutoff": 0, "_NoiseScale": scale}
    edge_light = [c * c * 4 for c in rgba(edge)[:3]]
    return write(
        path + ".material", "", {"shader": "Dissolve", "values": {**fixed, "_EdgeColor": edge_light, **values}}
    )


def emissive_material(path, color, brightness=2):
    return write(
        path + ".material", "", {"shader": "Emissive", "values": {"_Color": rgba(color), "_Brightness": brightness}}
    )


def overlay(path, color, fade_out=1.0, **glow_values):
    """Writes an `AddMaterialOnHitEffect` template with its material, and answers the template's address."""
    material = glow_material(path, color, **{"_Inflate": 0.006, **glow_values})
    components = {
        "AddMaterialOnHitEffect": {
            "packSettings": "#/EffectControl",
            "Material": material,
            "UsePointMatrixTransform": True,  # or a beam would light up a whole house
            "TransformScale": [1.5, 1.5, 1.5],
            "deactivationTime": fade_out,
        },
        "EffectControl": {},
        "FloatFade": {"m_Property": "_Alpha", "m_FadeInSpeed": 4, "m_FadeOutSpeed": 1 / fade_out},
    }
    return save(path, "A coat over the meshes of what was hit.", effect(components=components))
