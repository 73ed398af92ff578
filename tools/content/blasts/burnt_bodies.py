"""The body without its skin that fire and acid leave, and the effects on skeletons."""

import json
import re
import sys

import figures
import fx

OUTPUT = 'meshes'

FLESH, SINEW = "red*0.62", "coral*0.85"


def flayed():
    def strands(ring, column):
        return SINEW if column % 3 == 1 else FLESH if ring % 4 else "red*0.45"

    look = figures.in_jacket(FLESH, "red*0.45", FLESH, FLESH, FLESH)
    look.update(
        loose=0, trousers=0, slim=0.012, build=0.8, volume=0.002, sole=FLESH, trunk=strands, leg=strands, arm=strands
    )
    del look["extras"]
    return figures.figure(look)


def falling_parts():
    """Those of every human: the new bones take the place of his own."""
    with open(f"{fx.CONTENT}/templates/human.blueprint.json") as file:
        parts = json.loads(re.sub(r"(^|\s)//.*", "", file.read()))["changes"]
    for part in parts.values():
        if part.get("tag") == "RagdollPart":
            part["components"]["BodyPartHitZone"] = {}
    return parts


def flames(name, color, **source):
    """The scripts that let them die down set sizes of 2 and less; the curves bring those to a body's scale."""

    def scaled(curve, factor):
        return [[time, value * factor] for time, value in curve]

    return [
        fx.fire(
            0.5,
            color,
            name=name + "Flames",
            rate=45,
            Wind=[0, 0.7, 0],
            SizeOverLife=scaled(fx.SWELL_AND_GO, 0.16),
            **source,
        ),
        fx.smoke(0.3, name=name + "Smoke", rate=4, alpha=0.5, SizeOverLife=scaled(fx.GROW, 3), **source),
    ]


def muscle_body():
    def burning(name, color, sound):
        animator = {"FireEffectAnimator": {"fire": f"#{name}Flames/Particles", "smoke": f"#{name}Smoke/Particles"}}
        return fx.node(
            name, {**animator, "AudioSource": fx.source(sound, 20, True, True)}, flames(name, color), at=(0, 1.25, 0)
        )

    set_up = {
        "avatar": "Assets/meshes/muscles.glb",
        "meshRendererGO": "#Body",
        "fireEffect": "#fire/FireEffectAnimator",
        "acidEffect": "#acid/FireEffectAnimator",
    }
    body = fx.effect(
        burning("fire", "fire", "blasts/fire_loop"),
        burning("acid", "acid", "powers/acid_loop"),
        components={"MuscleBodySetUp": set_up},
        base="Assets/meshes/muscles.glb",
        changes=falling_parts(),
    )
    address = fx.save("templates/muscles", "What is seen of somebody whose skin has burnt away.", body)
    fx.write(
        "templates/person.blueprint.json.d/burning.json",
        "",
        {"components": {"HumanFireManager": {"muscle": address}, "hideDistance": {}, "CrawlController": {}}},
    )


def skeletons():
    embers = fx.glow_material("templates/skeletons/Embers", "fire", 0.5, noise=0.9, scale=9)
    red = {
        "RedSkeletonEffect": {
            "meshUpdater": "#embers/MeshEffect",
            "EffectMesh": "#Body",
            "Fire": ["#boneFlames/Particles", "#boneSmoke/Particles"],
        }
    }
    glowing = {
        "Body": {
            "components": {"SkinnedRenderer": {"m_Materials": ["Assets/templates/skeletons/Charred.material", embers]}}
        }
    }
    charred = fx.effect(
        fx.node("embers", {"MeshEffect": {}}, flames("bone", "fire", Source="Mesh")), components=red, changes=glowing
    )
    fx.write("templates/skeletons/charred.blueprint.json.d/embers.json", "", charred)

    arcs = fx.sparks(
        color="electric", rate=120, size=0.035, speed=2.5, seconds=0.12, Source="Mesh", Gravity=0, Stretch=0.06
    )
    current = {"ElectrifiedSkeletonEffect": {"effectMesh": "#Body", "meshUpdater": "#current/MeshEffect"}}
    fx.write(
        "templates/skeletons/electric.blueprint.json.d/current.json",
        "",
        fx.effect(fx.node("current", {"MeshEffect": {}}, arcs), components=current),
    )


if __name__ == "__main__":
    figures.write("muscles", flayed(), sys.argv[1])
    muscle_body()
    skeletons()
