"""Pieces that the templates of the area and summoning powers share."""
import itertools

import fx

FOLDER = "abilities/spells"
BODIES = ["Impact", "Enemy"]
SOLID = ["Default", "Impact", "Enemy", "Climbable", "Ground", "NotClimb", "NPC"]


def clip(name):
    return f"Assets/sounds/powers/{name}.ogg"


def sounds(*names):
    return [clip(name) for name in names]


IMPACTS = {
    "HumanImpacts": sounds("body_impact_1", "body_impact_2"),
    "VehicleImpacts": sounds("vehicle_impact_1", "vehicle_impact_2"),
}


def with_unique_ids(node, taken):
    """An id stands once in a file, at whatever depth: later ones are numbered."""
    children = {}
    for key, child in node.get("children", {}).items():
        free = next(name for n in itertools.count(1) for name in [key if n == 1 else f"{key}_{n}"] if name not in taken)
        taken.add(free)
        children[free] = with_unique_ids(child, taken)
    return node | {"children": children} if children else node


def save(name, comment, *layers, components=None, **more):
    return fx.save(
        f"{FOLDER}/{name}", comment, with_unique_ids(fx.effect(*layers, components=components, **more), set())
    )


def power(name, kind, voice, fields, *layers, components=None):
    """The template of a power: its component, its activation sound and its children."""
    own = {kind: {**({"ActivationSound": clip(voice)} if voice else {}), **fields}, "AudioSource": fx.source(reach=90)}
    return save(name, "", *layers, components={**own, **(components or {})})


def hidden(name, *layers, components=None, **placing):
    return fx.node(name, components, *layers, active=False, **placing)


def shape(mesh, material=None, size=1, name=None, **more):
    return fx.model(f"Assets/meshes/powers.glb#{mesh}", material, size, name or mesh[0].lower() + mesh[1:], **more)


def figure(file, name=None, **more):
    """An animated mesh of creatures.py; it plays its first clip whenever it is shown."""
    return fx.node(name or file, more.pop("components", None), base=f"Assets/meshes/summons/{file}.glb", **more)


def noise(name, **more):
    return fx.sound(clip(name), 120, name=name, **more)


def spin(degrees, axis=(0, 1, 0)):
    return {"RotateObject": {"axis": list(axis), "rate": degrees}}


def grow(speed=6):
    return {"Jx_FX_ScaleUp": {"ScaleSpeed": speed}}


def glow(name, color, **values):
    return fx.glow_material(f"{FOLDER}/{name}", color, **values)


def trigger(radius):
    """A sensor that code moves."""
    return {
        "Body": {"m_IsKinematic": True, "m_IsInterpolated": False},
        "SphereCollider": {"m_Radius": radius, "m_IsTrigger": True},
        "Trigger": {},
    }


def rubble(radius, color="slate*1.5"):
    """Dust, stones, a ring and a shake: something heavy has hit the ground."""
    return [
        fx.dust_ring(radius),
        fx.debris(24, radius * 1.6, color, 0.07 * radius, up=True, at=(0, 0.4, 0), Radius=radius * 0.25),
        fx.shock_ring(radius * 1.3, "cream", 0.5),
        fx.shake(1.4, 0.8, 70),
        noise("rock_impact"),
    ]


def splash(size):
    return [
        fx.spray(90, size * 3, size=0.3, seconds=1.2, up=True, Angle=50, Radius=size * 0.3),
        fx.smoke(size * 0.6, "steam", 10, 1.0, 0.6),
        fx.shock_ring(size * 1.8, "water", 0.6),
        noise("water_crash"),
    ]


def falling(mesh, size, start, velocity, impact, wake=(), pitch=0):
    """The model whose first collision is a power's strike. `pitch` is that of the effect above it."""
    components = {
        "Body": {"m_Mass": 200, "m_UsesGravity": False, "m_Frozen": ["Rotation"], "m_Detection": "Continuous"},
        "SphereCollider": {"m_Radius": 0.3},
        "LaunchOnShow": {"m_Velocity": list(velocity)},
        "Jx_Zfx4_ReplaceModelOnCollision": {"PhysicsObjects": "#pieces"},
    }
    pieces = hidden("pieces", *impact, at=(0, -0.25 * size, 0))
    model = shape(mesh, size=size, name="faller", components=components, at=start, layer="IgnoreRaycast")
    return model | {
        "children": fx.children(fx.node("upright", None, pieces, *wake, rotation=(-pitch, 0, 0), scale=[1 / size] * 3))
    }
